import { describe, expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import type { PlatformInfo } from '../../src/core/needs.ts';
import { clock, device, stage } from '../../src/engine/index.ts';
import { expectConsole } from '../harness/console.ts';
import { useFiles, useTables } from '../harness/files.ts';
import { Player } from '../harness/player.ts';
import '../harness/exact.ts';

const phone = 'sdkId=1&ai=pannock_oversea&channel=google&vemo_language=en&istouch=1&ticket=pat';

/** The client's posts to the account service, and their addresses. */
const logins = ({ devices }: Player) =>
  devices.requests
    .filter(({ method }) => method === 'post')
    .map(({ url, body }) => ({ host: new URL(url).host, ...JSON.parse(body ?? '') }));

const channel = (id: number, release: string, debug = release) => {
  const address = (host: string) => `http://${host}/login/accountLogin`;
  return { id, releaseLoginUrl: address(release), debugLoginUrl: address(debug) };
};

test('a phone logs in with its ticket, at the address for its store', async () => {
  useTables({ LoginChannelCfg: [channel(3, 'three'), channel(11, 'eleven', 'review')] });
  const player = new Player();
  await player.open('sdkId=1&ai=pannock_oversea&channel=google&vemo_language=en&istouch=1&ticket=a%26b%2Bc+d');
  expect(logins(player)).toEqual([
    {
      host: 'eleven',
      login_type: 1,
      sdkId: 11,
      ai: 'pannock_oversea',
      vemo_language: 'en',
      device: '',
      fct: '',
      ticket: 'a&b+c+d',
      version: 1004,
      a11y: true,
    },
  ]);
});

test.each([
  ['a store that reviews the app', '&isReview=1', 'review'],
  ['a page that names a known server', '&httpUrl=local:81', 'local:81'],
  ['a page that names an unknown server, which must not get the ticket', '&httpUrl=thief:81', 'eleven'],
])('the login address for %s', async (_, more, host) => {
  const ServerInfoConfig = [{ id: 1, serverId: 1, host: 'local', httpPort: 81, https: false }];
  useTables({ LoginChannelCfg: [channel(11, 'eleven', 'review')], ServerInfoConfig });
  const player = new Player();
  await player.open(phone + more);
  expect(logins(player)).toMatchObject([{ host }]);
});

test.each<[string, Partial<PlatformInfo>, string?]>([
  ['', { sdkId: 1, appId: 'pannock', language: 'zh', ticket: '', country: 'CN', isReview: false }],
  ['ai=pannock_oversea&channel=google', { sdkId: 1, appId: 'pannock_oversea', channel: 'google' }],
  ['sdkId=1&ai=pannock&channel=ioscn&ticket=a', { sdkId: 7 }],
  ['sdkId=1&ai=pannock&channel=other&ticket=a', { sdkId: 5 }, 'VEMO平台登录:channel错误:other'],
  ['sdkId=1&ai=pannock_oversea&ticket=a', { sdkId: 8 }, 'VEMO_Overseas平台登录:channel错误:'],
  ['sdkId=1&ai=else&channel=google', { sdkId: 1 }, '平台登录:appId错误:else'],
  ['ticket=a&=b&&device&ticket=c=d&isReview=1', { ticket: 'c=d', device: '', isReview: true }],
  ['ticket=100%&isReview=true', { ticket: '100%', isReview: false }],
])('the start-up string "%s" describes the platform', async (text, platform, fault) => {
  if (fault) expectConsole(fault);
  await new Player().open(text);
  expect(game.LoginManager.getPlatformInfo()).toMatchObject(platform);
});

describe('the first panel', () => {
  test('opens once the tables and the login are there and three seconds have passed, checked every 200 ms', async () => {
    useFiles((read) => async (url) => {
      if (url.endsWith('ResourceUI.json')) await new Promise<void>((resolve) => clock.after(500, resolve));
      return read(url);
    });
    const player = new Player();
    const { request } = device;
    device.request = async (asked) => {
      await new Promise<void>((resolve) => clock.after(500, resolve));
      return request(asked);
    };
    await player.open(phone);
    await player.wait(3199);
    expect([player.panel, game.LoginManager.isHttpLogined, player.heard()]).toEqual(['Init', true, '']);
    await player.wait(1);
    expect(player.panel).toBe('Load');
  });

  test('on a slow connection, has the name of the game ready for the next screen', async () => {
    useFiles((read) => async (url) => {
      const late = /load\/Load\.|prefabs\/all/.test(url) ? 4000 : url.includes('image/name/') ? 500 : 0;
      if (late) await new Promise<void>((resolve) => clock.after(late, resolve));
      return read(url);
    });
    const player = new Player();
    await player.open(phone);
    await player.wait(4200);
    expect([player.panel, player.node('Name').isComing]).toEqual(['Load', false]);
  });

  test('says from time to time in play by ear that it is still loading', async () => {
    useFiles((read) => async (url) => {
      if (/load\/Load\.|prefabs\/all/.test(url)) await new Promise<void>((resolve) => clock.after(8000, resolve));
      return read(url);
    });
    const player = new Player();
    await player.open(phone);
    await player.wait(7900);
    expect([player.panel, player.heard()]).toEqual(['Init', 'Loading\nLoading']);
    await player.wait(3000);
    expect([player.panel, player.heard()]).toEqual(['Load', expect.stringMatching(/^Notice,/)]);
  });

  test('waits for three seconds but for no login without a phone shell', async () => {
    const player = new Player();
    await player.open();
    await player.wait(2999);
    expect(player.panel).toBe('Init');
    await player.wait(1);
    expect([player.panel, logins(player)]).toEqual(['Load', []]);
  });

  test('says that the first tables are missing, also to a player who comes back, and any tap tries again', async () => {
    expectConsole('资源加载失败');
    let online = false;
    useFiles((read) => async (url) => (online || !url.includes('/excel/') ? read(url) : undefined));
    const player = new Player();
    await player.open(phone);
    expect(player.texts()).toEqual([expect.stringContaining('Tap the screen to try again')]);
    expect(player.heard()).toContain('Tap the screen to try again');
    for (const event of ['blur', 'focus']) stage.raise(event);
    await player.wait(1000);
    expect(player.heard()).toContain('Tap the screen to try again');
    online = true;
    await player.doubleTap();
    expect(player.texts()).toEqual(['Play by eye or by ear']);
    await player.wait(3200);
    expect([player.panel, logins(player).length]).toEqual(['Load', 1]);
  });

  test('logs in again if the login failed while its files kept a slow connection busy', async () => {
    expectConsole('[HTTP Error]');
    let isBusy = true;
    useFiles((read) => async (url) => {
      if (/load\/Load\.|prefabs\/all/.test(url)) {
        await new Promise<void>((resolve) => clock.after(20_000, resolve));
        isBusy = false;
      }
      return read(url);
    });
    const player = new Player();
    const { answer } = player.devices;
    player.devices.answer = async (request) => {
      if (!isBusy) return answer(request);
      await new Promise<void>((resolve) => clock.after(request.timeout, resolve));
      throw new Error('timeout');
    };
    await player.open(phone);
    await player.wait(22_000);
    expect([player.panel, player.heard()]).toEqual(['Load', expect.not.stringContaining('maintenance')]);
  });

  test('reports the missing network, not the account service, which is out of reach as well', async () => {
    expectConsole('[HTTP Error]');
    expectConsole('资源加载失败');
    const player = new Player();
    useFiles((read) => async (url) => (/load\/Load\.|prefabs\/all/.test(url) ? undefined : read(url)));
    player.devices.answer = async () => Promise.reject(new Error('offline'));
    await player.open(phone);
    await player.wait(1000);
    expect([player.panel, player.heard()]).toEqual(['Init', expect.stringContaining('Tap the screen to try again')]);
  });
});

test.each(['istouch=1', 'istouch=0'])(
  'a network that fails after the first tables is reported, and a tap tries again: %s',
  async (mode) => {
    for (const part of ['prefab', 'sound', 'json']) expectConsole(`Error during ${part} loading`);
    expectConsole('音效通道创建失败');
    expectConsole('[HTTP Error]');
    let online = true;
    useFiles((read) => async (url) => {
      if (!online) throw new Error('offline');
      // The first tables are the last to arrive.
      if (url.endsWith('ResourceMusic.json')) online = false;
      return read(url);
    });
    const player = new Player();
    const { answer } = player.devices;
    player.devices.answer = async (request) => {
      if (online) return answer(request);
      throw new Error('offline');
    };
    await player.open(phone.replace('istouch=1', mode));
    await player.wait(5000);
    expect(player.texts()).toEqual([expect.stringContaining('Tap the screen to try again')]);
    expect(player.heard()).toContain('Tap the screen to try again');
    online = true;
    await player.doubleTap();
    await player.wait(3200);
    expect([player.panel, logins(player).length]).toEqual(['Load', 2]);
  },
);

describe('a login that fails', () => {
  test.each([
    ['no service', { status: 503, text: '{"code":5}' }, 'Server under maintenance', '[HTTP Error]'],
    ['a refusal', { status: 200, text: '{"code":5}' }, 'Pass login failed code:5', 'httpLogin refused'],
    ['an old client', { status: 200, text: '{"code":16}' }, 'Version mismatch', 'httpLogin refused'],
    ['a code that is a text', { status: 200, text: '{"code":"1"}' }, 'Pass login failed code:1', 'refused'],
    ['an answer that says nothing', { status: 200, text: 'null' }, 'Pass login failed code:undefined', 'refused'],
    ['nobody let in', { status: 200, text: '{"code":1,"data":{"result":0}}' }, 'Pass login failed code:1', 'refused'],
  ])('%s: the player hears why and tries again', async (_, answer, why, fault) => {
    expectConsole(fault);
    if (answer.text.includes('result')) expectConsole('更新账号信息失败');
    const player = new Player();
    const { devices, servers } = player;
    devices.answer = async () => ({ ...answer, headers: {} });
    await player.open(phone);
    await player.wait(5000);
    expect([player.panel, player.texts(), player.heard()]).toEqual([
      'ErrorDialog',
      ['Notification', why, 'Confirm'],
      `${why},Double tap to confirm`,
    ]);

    await player.doubleTap();
    expect([player.panel, player.heard()]).toEqual(['ErrorDialog', `Loading\n${why},Double tap to confirm`]);

    devices.answer = (request) => servers.answer(request);
    await player.doubleTap();
    await player.wait(1000);
    expect([player.panel, player.heard()]).toEqual(['Load', expect.stringContaining('Notice,Welcome')]);
  });

  test.each([
    ['the disk is full', 'pat', /^The game cannot be saved .* disk may be full\. Free some space there/],
    ['the address ends without a name', '', /^Your name is missing at the end of the address/],
  ])('%s: the player hears and sees what to do', async (_, name, advice) => {
    expectConsole('httpLogin refused');
    if (name) expectConsole('the disk is full');
    const player = new Player();
    player.servers.isFull = true;
    await player.open(phone.replace(/pat$/, name));
    await player.wait(5000);
    expect([player.texts()[1], player.heard()]).toEqual([expect.stringMatching(advice), expect.stringMatching(advice)]);
    player.servers.isFull = false;
    await player.doubleTap();
    await player.wait(1000);
    expect(player.panel).toBe(name ? 'Load' : 'ErrorDialog');
  });
});
