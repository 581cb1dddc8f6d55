import { game } from '../core/game.ts';
import { ControlConfig } from '../core/PanelConfig.ts';
import { FriendInfoCtrl } from './common/FriendInfoCtrl.ts';
import { ActivityLotteryCtrl } from './lottery/ActivityLotteryCtrl.ts';
import { LimitLotteryCtrl } from './lottery/LimitLotteryCtrl.ts';
import { BigEventCtrl } from './map/BigEventCtrl.ts';
import { GameArrowCtrl } from './minigame/GameArrowCtrl.ts';
import { GameBubbleCtrl } from './minigame/GameBubbleCtrl.ts';
import { GameCardCtrl } from './minigame/GameCardCtrl.ts';
import { GameClickCtrl } from './minigame/GameClickCtrl.ts';
import { SelectGameCtrl } from './minigame/SelectGameCtrl.ts';
import { BountyOrderCtrl } from './order/BountyOrderCtrl.ts';
import { OrderHelpCtrl } from './order/OrderHelpCtrl.ts';
import { SelectCardCtrl } from './order/SelectCardCtrl.ts';
import { ConsecutiveRechargeCtrl } from './shop/ConsecutiveRechargeCtrl.ts';
import { CumulativeActiveCtrl } from './shop/CumulativeActiveCtrl.ts';
import { FirstRechargeCtrl } from './shop/FirstRechargeCtrl.ts';
import { PrivilegeCtrl } from './shop/PrivilegeCtrl.ts';
import { PrivilegeDailyCtrl } from './shop/PrivilegeDailyCtrl.ts';
import { RechargeCtrl } from './shop/RechargeCtrl.ts';
import { BlacklistCtrl } from './social/BlacklistCtrl.ts';
import { ChatCtrl } from './social/ChatCtrl.ts';
import { ServerVipCtrl } from './vip/ServerVipCtrl.ts';
import { VipCtrl } from './vip/VipCtrl.ts';
import './guide/start.ts';
import './index.ts';

/** Controllers that aren't needed in the first minute. They load after the first screens, which then come sooner. */
const controllers: typeof ControlConfig = {
  ActivityLottery: ActivityLotteryCtrl,
  SelectGame: SelectGameCtrl,
  GameArrow: GameArrowCtrl,
  GameCard: GameCardCtrl,
  GameClick: GameClickCtrl,
  GameBubble: GameBubbleCtrl,
  BigEvent: BigEventCtrl,
  BountyOrder: BountyOrderCtrl,
  OrderHelp: OrderHelpCtrl,
  SelectCard: SelectCardCtrl,
  LimitLottery: LimitLotteryCtrl,
  Recharge: RechargeCtrl,
  FirstRecharge: FirstRechargeCtrl,
  Privilege: PrivilegeCtrl,
  PrivilegeDaily: PrivilegeDailyCtrl,
  CumulativeActive: CumulativeActiveCtrl,
  ConsecutiveRecharge: ConsecutiveRechargeCtrl,
  Vip: VipCtrl,
  ServerVip: ServerVipCtrl,
  Chat: ChatCtrl,
  Blacklist: BlacklistCtrl,
  FriendInfo: FriendInfoCtrl,
};

Object.assign(ControlConfig, controllers);
game.PanelManager.later = undefined;
