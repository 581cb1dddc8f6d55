import type { Answers } from '../../src/net/proto.gen.ts';

/**
 * The messages for an entering player, in this order. The last one lets the player in, and the client then uses all the
 * others; so messages without a feature are sent, too, empty.
 */
export const entryMessages = [
  'S2C_RoleInfoResponse',
  'S2C_RoleExtraInfo',
  'S2C_RoleDecorationInfo',
  'S2C_RoleCurrencyInfo',
  'S2C_PushEnergyInfo',
  'S2C_PushScoreInfo',
  'S2C_PrivilegeFunctionInfo',
  'S2C_RechargeRecord',
  'S2C_PushProfessionInfo',
  'S2C_PushUnlockRecipe',
  'S2C_MetronomeGameInfo',
  'S2C_CardList',
  'S2C_PushUnlockStory',
  'S2C_GetAllCardHire',
  'S2C_RoleItemPackageInfo',
  'S2C_RoleWarehouseInfo',
  'S2C_PushMainTaskInfo',
  'S2C_PlotTaskList',
  'S2C_PushSceneInfo',
  'S2C_PushOrdersTaskCount',
  'S2C_OrdinaryOrdersRecord',
  'S2C_Friend_List',
  'S2C_Friend_OpenSearch',
  'S2C_Friend_GetBlackList',
  'S2C_RoleSignInSevenInfo',
  'S2C_PushCycleDayTaskInfo',
  'S2C_PushCycleWeekTaskInfo',
  'S2C_Activity_Info',
  'S2C_PushBountyTaskCount',
  'S2C_pushVisitTaskInfo',
  'S2C_pushLimitLotteryInfo',
  'S2C_PushActivityLotteryInfo',
  'S2C_PushCombinationRecord',
  'S2C_GetOrdersList',
  'S2C_GetShippingOrdersList',
  'S2C_OrdersNpcListMessage',
  'S2C_PushOrdersTask',
  'S2C_GetAllSaleShopInfo',
  'S2C_GetRankFirstInfo',
  'S2C_EnterGameResponse',
] as const satisfies (keyof Answers)[];

export type EntryMessage = (typeof entryMessages)[number];

/**
 * In a client that was disconnected for a moment, these messages would open panels or count as answers. So they aren't
 * sent; features hear the event `back` and send single records.
 */
export const openers: ReadonlySet<EntryMessage> = new Set([
  'S2C_GetOrdersList',
  'S2C_GetShippingOrdersList',
  'S2C_OrdersNpcListMessage',
  'S2C_GetRankFirstInfo',
]);
