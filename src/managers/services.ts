import { type Made, register } from '../core/game.ts';
import { ActivityManager } from './activities/ActivityManager.ts';
import { LotteryManager } from './activities/LotteryManager.ts';
import { cardManager } from './cards/CardManager.ts';
import { CareerManager } from './careers/CareerManager.ts';
import { BigEventManager } from './games/BigEventManager.ts';
import { MiniGameManager } from './games/MiniGameManager.ts';
import { itemManager } from './items/ItemManager.ts';
import { SynthesisManager } from './items/SynthesisManager.ts';
import { WinningsManager } from './items/WinningsManager.ts';
import { LoginManager } from './login/LoginManager.ts';
import { ServerManager } from './login/ServerManager.ts';
import { MessageManager } from './MessageManager.ts';
import { OrderManager } from './orders/OrderManager.ts';
import { redPointManager } from './RedPointManager.ts';
import { RoleManager } from './role/RoleManager.ts';
import { RechargeManager } from './shops/RechargeManager.ts';
import { ShopManager } from './shops/ShopManager.ts';
import { StallManager } from './shops/StallManager.ts';
import { VipManager } from './shops/VipManager.ts';
import { ChatManager } from './social/ChatManager.ts';
import { FriendManager } from './social/FriendManager.ts';
import { MailManager } from './social/MailManager.ts';
import { RankManager } from './social/RankManager.ts';
import { RookieManager } from './tasks/RookieManager.ts';
import { TaskManager } from './tasks/TaskManager.ts';
import { SceneManager } from './town/SceneManager.ts';

/** The services of this room. Each is made when it is first asked for. */
const services = {
  ActivityManager: () => new ActivityManager(),
  BigEventManager: () => new BigEventManager(),
  CardManager: cardManager,
  CareerManager: () => new CareerManager(),
  ChatManager: () => new ChatManager(),
  FriendManager: () => new FriendManager(),
  ItemManager: itemManager,
  LoginManager: () => new LoginManager(),
  LotteryManager: () => new LotteryManager(),
  MailManager: () => new MailManager(),
  MessageManager: () => new MessageManager(),
  MiniGameManager: () => new MiniGameManager(),
  OrderManager: () => new OrderManager(),
  RankManager: () => new RankManager(),
  RechargeManager: () => new RechargeManager(),
  RedPointManager: redPointManager,
  RoleManager: () => new RoleManager(),
  RookieManager: () => new RookieManager(),
  SceneManager: () => new SceneManager(),
  ServerManager: () => new ServerManager(),
  ShopManager: () => new ShopManager(),
  StallManager: () => new StallManager(),
  SynthesisManager: () => new SynthesisManager(),
  TaskManager: () => new TaskManager(),
  VipManager: () => new VipManager(),
  WinningsManager: () => new WinningsManager(),
};
register(services);

type Services = Made<typeof services>;
type Own<K extends keyof Services> = Services[K];

declare module '../core/game.ts' {
  interface Game extends Services {}
}
declare module '../core/needs.ts' {
  interface ChatManager extends Own<'ChatManager'> {}
  interface RookieManager extends Own<'RookieManager'> {}
  interface LoginManager extends Own<'LoginManager'> {}
  interface RoleManager extends Own<'RoleManager'> {}
  interface ItemManager extends Own<'ItemManager'> {}
  interface RechargeManager extends Own<'RechargeManager'> {}
  interface WinningsManager extends Own<'WinningsManager'> {}
}
