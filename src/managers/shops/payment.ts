import { JSToNativeType, JsToNativeBySync, type ShellMessage } from '../../core/bridge.ts';
import { game } from '../../core/game.ts';
import { RechargeConfig } from '../../core/RechargeConfig.ts';
import type { Tables } from '../../core/tables.gen.ts';

type Offer = Tables['RechargeCfg'];

/** What the payment side says of an order. */
interface Order {
  readonly orderNo: string;
  /** Lets the store's payment begin. */
  readonly clientSdkInfo: string;
}

interface Store {
  /** Its number in an order. */
  readonly payChannel: number;
  /** What the phone shell is told, and with which details. */
  readonly message: ShellMessage;
  readonly details: (offer: Offer, order: Order) => object;
  /** What is said when the payment goes on outside the game. */
  readonly spoken?: number;
}

const payStation: Store = {
  payChannel: 1,
  message: JSToNativeType.OpenBrowser,
  details: (_, { clientSdkInfo }) => {
    const page = game.LoginManager.isReview ? RechargeConfig.XshellUrl_Review : RechargeConfig.XshellUrl;
    return { _url: page + encodeURIComponent(clientSdkInfo), para: clientSdkInfo };
  },
  spoken: 11265,
};

/** The shell passes the order's number on in place of the role. */
const apple: Store = {
  payChannel: 4,
  message: JSToNativeType.iOSPay,
  details: ({ productId }, { orderNo }) => ({
    rechargeCfgId: String(productId),
    amount: '1',
    serverId: String(game.RoleManager.getServerId()),
    userid: String(game.LoginManager.getAccountInfo().accountId),
    roleId: orderNo,
    uid: orderNo,
  }),
};

const stores: Readonly<Record<string, Store>> = {
  vemo: payStation,
  google: {
    payChannel: 2,
    message: JSToNativeType.GooglePay,
    details: ({ googleProductId: productId }, { orderNo: orderId, clientSdkInfo: profileId }) => ({
      productId,
      orderId,
      profileId,
      isConsumable1: false,
    }),
  },
  rustore: {
    payChannel: 3,
    message: JSToNativeType.RustorePay,
    details: ({ rustoreProductId: productId }, { orderNo: orderId }) => ({ orderId, productId }),
  },
  iosen: apple,
  ioscn: apple,
};

/** The store from which the app came, as far as it takes payments. */
const store = (): Store | undefined => stores[game.LoginManager.getPlatformInfo().channel ?? ''];

export const payChannel = (): number => store()?.payChannel ?? 1;

export function readOrder(paramInfo = ''): Order | undefined {
  try {
    const order: unknown = JSON.parse(paramInfo);
    return order && typeof order === 'object' ? (order as Order) : undefined;
  } catch {
    return undefined;
  }
}

/** The store asks the player for the money. Only the server tells what came of it. */
export function handOff(offer: Offer, order: Order): void {
  const { message, details, spoken: said } = store() ?? {};
  if (message && details) JsToNativeBySync(message, details(offer, order));
  if (said) game.TTSManager.publicTTS(said);
}
