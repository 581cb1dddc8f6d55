import { JSToNativeType, JsToNativeBySync, type ShellMessage } from '../../core/bridge.ts';
import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';
import { RechargeConfig } from '../../core/RechargeConfig.ts';
import type { Tables } from '../../core/tables.gen.ts';

type Offer = Tables['RechargeCfg'];

/** The payment side's answer about an order. */
interface Order {
  readonly orderNo: string;
  /** The store needs it to begin the payment. */
  readonly clientSdkInfo: string;
}

interface Store {
  /** The number of the store in an order. */
  readonly payChannel: number;
  readonly message: ShellMessage;
  readonly details: (offer: Offer, order: Order) => object;
  /** The words for a payment that goes on outside the game. */
  readonly spoken?: number;
}

const payStation: Store = {
  payChannel: 1,
  message: JSToNativeType.OpenBrowser,
  details: (_, { clientSdkInfo }) => {
    const page = game.LoginManager.isReview ? RechargeConfig.XshellUrl_Review : RechargeConfig.XshellUrl;
    return { _url: page + encodeURIComponent(clientSdkInfo), para: clientSdkInfo };
  },
  spoken: Say.paymentOpensInBrowser,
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

/** The store from which the app came; undefined if it takes no payments. */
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

/** Hands the payment over to the store. Only the server reports the result. */
export function handOff(offer: Offer, order: Order): void {
  const { message, details, spoken: said } = store() ?? {};
  if (message && details) JsToNativeBySync(message, details(offer, order));
  if (said) game.TTSManager.publicTTS(said);
}
