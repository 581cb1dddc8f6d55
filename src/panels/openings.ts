import type { RewardInfo } from '../core/needs.ts';
import type { CardRecord } from '../managers/cards/CardManager.ts';
import type { ItemRecord } from '../managers/items/ItemManager.ts';
import type { Recipe } from '../managers/items/SynthesisManager.ts';
import type { S2C_GetInviteInfo, S2C_GetShippingOrdersList } from '../net/proto.gen.ts';
import type { ActivityListArgs } from './activity/ActivityListCtrl.ts';
import type { CardInfoArgs } from './card/CardInfoCtrl.ts';
import type { CardListArgs } from './card/CardListCtrl.ts';
import type { ErrorCode } from './common/ErrorDialogCtrl.ts';
import type { FriendInfoArgs } from './common/FriendInfoCtrl.ts';
import type { InputArgs } from './common/InputCtrl.ts';
import type { PlotArgs } from './dialogue/PlotDialogCtrl.ts';
import type { PannockArgs } from './load/PannockCtrl.ts';
import type { GameArrowArgs } from './minigame/GameArrowCtrl.ts';
import type { GameBubbleArgs } from './minigame/GameBubbleCtrl.ts';
import type { GameCardArgs } from './minigame/GameCardCtrl.ts';
import type { GameClickArgs } from './minigame/GameClickCtrl.ts';
import type { SelectGameArgs } from './minigame/SelectGameCtrl.ts';
import type { GoodsOrderArgs } from './order/GoodsOrderCtrl.ts';
import type { SelectCardArgs } from './order/SelectCardCtrl.ts';
import type { Inventory } from './player/belongings.ts';
import type { SchoolArgs } from './school/SchoolPanel.ts';
import type { CostArgs } from './shared/costArgs.ts';
import type { DialogArgs } from './shared/dialogArgs.ts';
import type { SpeedUpArgs } from './shared/speedUp.ts';
import type { ConsecutiveRechargeArgs } from './shop/ConsecutiveRechargeCtrl.ts';
import type { RechargeArgs } from './shop/RechargeCtrl.ts';
import type { ChatArgs } from './social/ChatCtrl.ts';
import type { Page } from './task/cycleTasks.ts';

declare module '../core/PanelConfig.ts' {
  interface Openings {
    Pannock: PannockArgs;
    Dialog: DialogArgs;
    Dialog_2: DialogArgs;
    CostDialog: CostArgs;
    SpeedUp: SpeedUpArgs;
    Input: InputArgs;
    /** Things, the heads of players, and a new card. */
    RewardDialog: readonly [RewardInfo, heads?: readonly number[], card?: number];
    SelectDialog: readonly [gift: ItemRecord, count: number];
    CardList: CardListArgs;
    CardInfo: CardInfoArgs;
    StarUp: readonly [before: CardRecord, after: CardRecord];
    FriendInfo: FriendInfoArgs;
    Chat: ChatArgs;
    FunctionOpen: readonly [type: 1 | 2, level: number, lottery?: number];
    GamePlay: readonly [uiId: number, isFirst?: boolean];
    PlotDialog: PlotArgs;
    ContainDialog: readonly [dropId: number];
    ShareCode: S2C_GetInviteInfo;
    Product: readonly [building: number];
    School: SchoolArgs;
    Invent: readonly [career: number];
    UpgradeBuilding: readonly [building: number];
    EntertainmentBuilding: readonly [building: number];
    /** Only set when the player comes from the main screen. */
    TaskList: true;
    /** The visitor's place. */
    VisitTask: number;
    CycleTask: readonly [page?: Page];
    ActivityList: ActivityListArgs;
    GoodsOrder: GoodsOrderArgs;
    SelectCard: SelectCardArgs;
    ShipOrder: S2C_GetShippingOrdersList;
    /** The focus on each level. */
    ActiveEnterance: readonly number[];
    Backpack: Inventory;
    Recharge: RechargeArgs;
    FurnaceSynthesis: readonly [Recipe];
    SelectGame: SelectGameArgs;
    GameArrow: GameArrowArgs;
    GameCard: GameCardArgs;
    GameClick: GameClickArgs;
    GameBubble: GameBubbleArgs;
    ConsecutiveRecharge: ConsecutiveRechargeArgs;
    /** The boards to show. */
    Rank: readonly number[];
    BuildingRank: readonly [building: number];
    /** The place in the list of open limited lotteries. */
    LimitLottery: number;
    ErrorDialog: ErrorCode | { readonly errorCode?: ErrorCode; readonly errorMsg?: unknown };
  }
}
