import type { PlatformInfo } from '../../core/needs.ts';
import { device } from '../../engine/index.ts';

declare module '../../core/needs.ts' {
  interface PlatformInfo {
    /** "pannock" is the app of the home market, "pannock_oversea" that of all others. */
    appId: string;
    device: string;
    fct: string;
    /** Proves the player's identity to the account service. */
    ticket: string;
    /** The store from which the app came. */
    channel: string;
    country: string;
    /** A store is reviewing the app. */
    isReview: boolean;
  }
}

/** The login channel without a platform: players log in by a name of their own. */
export const TEST_PLATFORM = 1;

/** The login channel of each store. An unknown store has the first one of its app. */
const stores = [
  { appId: 'pannock', platform: 'VEMO', channel: 'vemochina', sdkId: 5 },
  { appId: 'pannock', platform: 'VEMO', channel: 'ioscn', sdkId: 7 },
  { appId: 'pannock_oversea', platform: 'VEMO_Overseas', channel: 'vemo', sdkId: 8 },
  { appId: 'pannock_oversea', platform: 'VEMO_Overseas', channel: 'google', sdkId: 11 },
  { appId: 'pannock_oversea', platform: 'VEMO_Overseas', channel: 'rustore', sdkId: 9 },
  { appId: 'pannock_oversea', platform: 'VEMO_Overseas', channel: 'iosen', sdkId: 3 },
] as const;

const platforms = { android: '平台登录:onAndroid', ios: '平台登录:onIOS', desktop: '平台未知登录:desktop' };

/** Splits a start-up string into keys and values: "ai=pannock&channel=ioscn". */
export function readStartUp(text: string): ReadonlyMap<string, string> {
  const values = new Map<string, string>();
  for (const piece of text.split('&')) {
    const [key = '', ...value] = piece.split('=');
    if (key) values.set(key, decoded(value.join('=')));
  }
  return values;
}

/** Values that were not encoded stay as they are. */
function decoded(value: string): string {
  try {
    return decodeURIComponent(value);
  } catch {
    return value;
  }
}

export function platformOf(startUp: ReadonlyMap<string, string>): PlatformInfo {
  const value = (key: string, otherwise = '') => startUp.get(key) || otherwise;
  const appId = value('ai', 'pannock');
  const channel = value('channel');
  return {
    sdkId: value('sdkId') ? loginChannel(appId, channel) : TEST_PLATFORM,
    appId,
    language: value('vemo_language', 'zh'),
    device: value('device'),
    fct: value('fct'),
    ticket: value('ticket'),
    channel,
    country: value('country', 'CN'),
    isReview: value('isReview') === '1',
  };
}

function loginChannel(appId: string, channel: string): number {
  console.log(platforms[device.system.name]);
  const own = stores.filter((store) => store.appId === appId);
  const store = own.find((store) => store.channel === channel);
  if (store) return store.sdkId;
  if (own[0]) console.error(`${own[0].platform}平台登录:channel错误:${channel}`);
  else console.error(`平台登录:appId错误:${appId}`);
  return own[0]?.sdkId ?? TEST_PLATFORM;
}
