import { game } from '../core/game.ts';
import { ControlConfig } from '../core/PanelConfig.ts';
import { ActiveEnteranceCtrl } from './activity/ActiveEnteranceCtrl.ts';
import { ActivityListCtrl } from './activity/ActivityListCtrl.ts';
import { SevenDaySginInCtrl } from './activity/SevenDaySginInCtrl.ts';
import { CreateBuildingCtrl } from './building/CreateBuildingCtrl.ts';
import { EntertainmentBuildingCtrl } from './building/EntertainmentBuildingCtrl.ts';
import { UpgradeBuildingCtrl } from './building/UpgradeBuildingCtrl.ts';
import { CardInfoCtrl } from './card/CardInfoCtrl.ts';
import { CardListCtrl } from './card/CardListCtrl.ts';
import { ContainDialogCtrl } from './common/ContainDialogCtrl.ts';
import { CostDialogCtrl } from './common/CostDialogCtrl.ts';
import { DialogCtrl } from './common/DialogCtrl.ts';
import { FriendInfoCtrl } from './common/FriendInfoCtrl.ts';
import { FunctionOpenCtrl } from './common/FunctionOpenCtrl.ts';
import { InputCtrl } from './common/InputCtrl.ts';
import { LevelBreakCtrl } from './common/LevelBreakCtrl.ts';
import { RewardDialogCtrl } from './common/RewardDialogCtrl.ts';
import { SelectDialogCtrl } from './common/SelectDialogCtrl.ts';
import { SpeedUpCtrl } from './common/SpeedUpCtrl.ts';
import { StarUpCtrl } from './common/StarUpCtrl.ts';
import { PlotDialogCtrl } from './dialogue/PlotDialogCtrl.ts';
import { FurnaceSynthesisCtrl } from './item/FurnaceSynthesisCtrl.ts';
import { SynthesisCtrl } from './item/SynthesisCtrl.ts';
import { PannockCtrl } from './load/PannockCtrl.ts';
import { ActivityLotteryCtrl } from './lottery/ActivityLotteryCtrl.ts';
import { LimitLotteryCtrl } from './lottery/LimitLotteryCtrl.ts';
import { BigEventCtrl } from './map/BigEventCtrl.ts';
import { GameArrowCtrl } from './minigame/GameArrowCtrl.ts';
import { GameBubbleCtrl } from './minigame/GameBubbleCtrl.ts';
import { GameCardCtrl } from './minigame/GameCardCtrl.ts';
import { GameClickCtrl } from './minigame/GameClickCtrl.ts';
import { SelectGameCtrl } from './minigame/SelectGameCtrl.ts';
import { BountyOrderCtrl } from './order/BountyOrderCtrl.ts';
import { GoodsOrderCtrl } from './order/GoodsOrderCtrl.ts';
import { OrderHelpCtrl } from './order/OrderHelpCtrl.ts';
import { SelectCardCtrl } from './order/SelectCardCtrl.ts';
import { ShipOrderCtrl } from './order/ShipOrderCtrl.ts';
import { CDKInputCtrl } from './other/CDKInputCtrl.ts';
import { ContactOfficialCtrl } from './other/ContactOfficialCtrl.ts';
import { GamePlayCtrl } from './other/GamePlayCtrl.ts';
import { SettingCtrl } from './other/SettingCtrl.ts';
import { ShareCodeCtrl } from './other/ShareCodeCtrl.ts';
import { BackpackCtrl } from './player/BackpackCtrl.ts';
import { BigIndexCtrl } from './player/BigIndexCtrl.ts';
import { MailCtrl } from './player/MailCtrl.ts';
import { RoleCtrl } from './player/RoleCtrl.ts';
import { SelectCareerCtrl } from './player/SelectCareerCtrl.ts';
import { SelectSkinCtrl } from './player/SelectSkinCtrl.ts';
import { ProductCtrl } from './product/ProductCtrl.ts';
import { BountyRankCtrl } from './rank/BountyRankCtrl.ts';
import { BuildingRankCtrl } from './rank/BuildingRankCtrl.ts';
import { HonorRankCtrl } from './rank/HonorRankCtrl.ts';
import { RankCtrl } from './rank/RankCtrl.ts';
import { AlbumCtrl } from './school/AlbumCtrl.ts';
import { InventCtrl } from './school/InventCtrl.ts';
import { SchoolCtrl } from './school/SchoolCtrl.ts';
import { ConsecutiveRechargeCtrl } from './shop/ConsecutiveRechargeCtrl.ts';
import { CumulativeActiveCtrl } from './shop/CumulativeActiveCtrl.ts';
import { FirstRechargeCtrl } from './shop/FirstRechargeCtrl.ts';
import { PrivilegeCtrl } from './shop/PrivilegeCtrl.ts';
import { PrivilegeDailyCtrl } from './shop/PrivilegeDailyCtrl.ts';
import { RechargeCtrl } from './shop/RechargeCtrl.ts';
import { ShopCtrl } from './shop/ShopCtrl.ts';
import { BlacklistCtrl } from './social/BlacklistCtrl.ts';
import { ChatCtrl } from './social/ChatCtrl.ts';
import { FriendCtrl } from './social/FriendCtrl.ts';
import { StallCtrl } from './stall/StallCtrl.ts';
import { CycleTaskCtrl } from './task/CycleTaskCtrl.ts';
import { TaskListCtrl } from './task/TaskListCtrl.ts';
import { VisitTaskCtrl } from './task/VisitTaskCtrl.ts';
import { VisitTaskListCtrl } from './task/VisitTaskListCtrl.ts';
import { ServerVipCtrl } from './vip/ServerVipCtrl.ts';
import { VipCtrl } from './vip/VipCtrl.ts';
import './guide/start.ts';

/** The controllers of the screens. The first ones are in `first.ts`. */
const controllers: typeof ControlConfig = {
  Pannock: PannockCtrl,
  SelectSkin: SelectSkinCtrl,
  Mail: MailCtrl,
  Dialog: DialogCtrl,
  Dialog_2: DialogCtrl,
  RewardDialog: RewardDialogCtrl,
  SelectDialog: SelectDialogCtrl,
  ContainDialog: ContainDialogCtrl,
  CostDialog: CostDialogCtrl,
  SpeedUp: SpeedUpCtrl,
  Input: InputCtrl,
  FunctionOpen: FunctionOpenCtrl,
  LevelBreak: LevelBreakCtrl,
  StarUp: StarUpCtrl,
  CardList: CardListCtrl,
  CardInfo: CardInfoCtrl,
  GamePlay: GamePlayCtrl,
  Setting: SettingCtrl,
  CDKInput: CDKInputCtrl,
  ShareCode: ShareCodeCtrl,
  ContactOfficial: ContactOfficialCtrl,
  Friend: FriendCtrl,
  PlotDialog: PlotDialogCtrl,
  SelectCareer: SelectCareerCtrl,
  Product: ProductCtrl,
  School: SchoolCtrl,
  Album: AlbumCtrl,
  Invent: InventCtrl,
  CreateBuilding: CreateBuildingCtrl,
  UpgradeBuilding: UpgradeBuildingCtrl,
  EntertainmentBuilding: EntertainmentBuildingCtrl,
  TaskList: TaskListCtrl,
  VisitTask: VisitTaskCtrl,
  VisitTaskList: VisitTaskListCtrl,
  CycleTask: CycleTaskCtrl,
  ActivityList: ActivityListCtrl,
  SevenDaySginIn: SevenDaySginInCtrl,
  GoodsOrder: GoodsOrderCtrl,
  ShipOrder: ShipOrderCtrl,
  ActiveEnterance: ActiveEnteranceCtrl,
  Backpack: BackpackCtrl,
  BigIndex: BigIndexCtrl,
  Role: RoleCtrl,
  Synthesis: SynthesisCtrl,
  FurnaceSynthesis: FurnaceSynthesisCtrl,
  Shop: ShopCtrl,
  Stall: StallCtrl,
  Rank: RankCtrl,
  HonorRank: HonorRankCtrl,
  BountyRank: BountyRankCtrl,
  BuildingRank: BuildingRankCtrl,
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
