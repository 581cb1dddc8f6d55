import { game } from '../core/game.ts';
import type { Heard } from '../net/heard.ts';
import { type Answers, S2CMsgDefine } from '../net/proto.gen.ts';

type Hear = (heard: never) => void;

/** A manager's operation and the messages that it hears. */
const to = <K extends keyof Answers>(hear: (heard: Heard<K>) => void, ...messages: K[]): [Hear, K[]] => [
  hear,
  messages,
];

/** Each message with the operations that hear it, called from top to bottom. */
const hearers = [
  to(([m]) => game.ServerTimeManager.updateTimeStamp(m), 'S2C_HeartbeatResponse'),
  to(() => game.LoginManager.onEnterGame(), 'S2C_EnterGameResponse'),
  to(([m]) => game.LoginManager.onErrorCode(m), 'S2C_ErrorResponse'),
  to(([m]) => game.LoginManager.updatePannockInfo(m), 'S2C_TutorialGuide'),

  to(([m]) => game.ItemManager.updateCurrencies(m), 'S2C_RoleCurrencyInfo', 'S2C_ChangePackageInfo'),
  to(
    ([m]) => game.ItemManager.updateItems(m),
    'S2C_RoleItemPackageInfo',
    'S2C_RoleWarehouseInfo',
    'S2C_WarehouseAddNum',
    'S2C_ChangePackageInfo',
  ),
  to(
    (m) => game.ItemManager.updateWarehouseInfo(...m),
    'S2C_RoleItemPackageInfo',
    'S2C_RoleWarehouseInfo',
    'S2C_WarehouseAddNum',
  ),

  to(
    (m) => game.RoleManager.updateRoleInfo(...m),
    'S2C_InitRoleImage',
    'S2C_InitRoleProfession',
    'S2C_ChangePackageInfo',
    'S2C_RoleInfoResponse',
    'S2C_UpdateContribute',
    'S2C_UpdateRoleExp',
    'S2C_RoleExtraInfo',
    'S2C_RoleDecorationInfo',
    'S2C_ChangeName',
    'S2C_RoleBreakthroughLevel',
    'S2C_ChangeImage',
    'S2C_ChangeHeadImage',
    'S2C_Role_SetShieldStat',
    'S2C_Role_BuyEnergy',
    'S2C_Role_SetGameIntro',
    'S2C_UpdateLocation',
    'S2C_ChangeHeadFrame',
    'S2C_ChangeChatBubble',
    'S2C_EnergyReceiveReward',
  ),
  to((m) => game.RoleManager.updateOtherInfo(...m), 'S2C_ReferralNpc'),
  to(([m, id]) => game.RoleManager.updateMainTaskInfo(m, id), 'S2C_PushMainTaskInfo', 'S2C_FinishMainTask'),
  to(([m]) => game.RoleManager.updatePlotTaskInfo(m), 'S2C_PlotTaskList', 'S2C_FinishPlotTask'),
  to(([m]) => game.RoleManager.updateEnergyInfo(m), 'S2C_PushEnergyInfo'),
  to(([m]) => game.RoleManager.updateScoreInfo(m), 'S2C_PushScoreInfo'),
  to(
    (m) => game.RoleManager.updateAppearanceInfo(...m),
    'S2C_AddImage',
    'S2C_AddeHeadImage',
    'S2C_AddHeadFrame',
    'S2C_AddChatBubble',
  ),
  to(([m]) => game.RoleManager.updateRookieId(m), 'S2C_Role_SetGuide'),
  to(
    (m) => game.LoginManager.updateAccountInfo(...m),
    'S2C_TutorialGuide',
    'S2C_InitRoleImage',
    'S2C_ReferralNpc',
    'S2C_InitRoleName',
    'S2C_InitRoleProfession',
    'S2C_RoleInfoResponse',
  ),

  to(
    (m) => game.CardManager.updateCardInfo(...m),
    'S2C_ChangePackageInfo',
    'S2C_CardList',
    'S2C_PushUnlockStory',
    'S2C_ReceiveStoryReward',
    'S2C_GetAllCardHire',
    'S2C_CardHire',
    'S2C_CardRefreshLast',
  ),
  to(
    (m) => game.CareerManager.updateCareerInfo(...m),
    'S2C_ChangePackageInfo',
    'S2C_PushProfessionInfo',
    'S2C_GetProfessionStats',
    'S2C_ProfessionUpLevel',
    'S2C_LearnSubAttributes',
    'S2C_FinishLearnSubAttributes',
    'S2C_LearnSpeedUp',
  ),
  to((m) => game.CareerManager.updateFirstProductsInfo(...m), 'S2C_Congratulate', 'S2C_GetFirstProductsInfo'),
  to((m) => game.CareerManager.updateUnlockRecipeList(...m), 'S2C_UnlockRecipe', 'S2C_PushUnlockRecipe'),

  to(
    (m) => game.SceneManager.updateSceneInfo(...m),
    'S2C_PushSceneInfo',
    'S2C_TerrainUnlock',
    'S2C_BuildingConstruction',
    'S2C_ConstructionStop',
    'S2C_BuildingUpLevel',
    'S2C_BuildingChangePosition',
    'S2C_BuildingSpeedUp',
    'S2C_ProductProduction',
    'S2C_ProductHarvest',
    'S2C_SpeedUpProduction',
    'S2C_UnlockProductionQueue',
    'S2C_CardStationed',
    'S2C_CardStationedCancel',
    'S2C_PushBuildingInfo',
    'S2C_Scene_FixBuilding',
    'S2C_BuildingLevelReward',
    'S2C_UnlockProduceLine',
    'S2C_BuildingAFKReward',
    'S2C_GetRankList',
  ),

  to((m) => game.TaskManager.updateDayTaskInfo(...m), 'S2C_PushCycleDayTaskInfo', 'S2C_AddRandomCycleTask'),
  to((m) => game.TaskManager.updateWeekTaskInfo(...m), 'S2C_PushCycleWeekTaskInfo'),
  to(
    (m) => game.TaskManager.updateCycleTaskInfo(...m),
    'S2C_UpdateCycleTaskInfo',
    'S2C_ReceiveCycleTaskReward',
    'S2C_ReceiveCycleTaskActiveReward',
  ),
  to((m) => game.TaskManager.updateTaskActiveInfo(...m), 'S2C_PushCycleTaskActive'),
  to((m) => game.TaskManager.updateTaskInfo(...m), 'S2C_pushVisitTaskInfo'),

  to(
    (m) => game.OrderManager.updateOrderInfo(...m),
    'S2C_GetBountyTask',
    'S2C_RefreshBountyTask',
    'S2C_PushBountyTask',
    'S2C_PushBountyTaskCount',
    'S2C_BountyTaskStart',
    'S2C_BountyTaskRefresh',
    'S2C_BountyTaskSpeedup',
    'S2C_BountyTaskReceiveReward',
    'S2C_BountyTaskResults',
    'S2C_GetOrdersList',
    'S2C_GetOrder',
    'S2C_OrdinaryOrdersRecord',
    'S2C_RefreshOrders',
    'S2C_OrdersEveryDayReward',
    'S2C_GetShippingOrdersList',
    'S2C_Shipment',
    'S2C_CargoShipSpeedup',
    'S2C_OrdersSeekHelp',
    'S2C_OrdersHelp',
    'S2C_OrdersSeekHelpRecord',
    'S2C_GetSeekHelpOrders',
    'S2C_PushOrdersTaskCount',
    'S2C_PushOrdersTask',
    'S2C_OrdersNpcListMessage',
    'S2C_OrdersNpcFavorReward',
    'S2C_PushOrdersNpcInfo',
  ),
  to(([m]) => game.OrderManager.notifyOrderHelpRecord(m), 'S2C_OrdersHelpNotice'),

  to(
    (m) => game.MiniGameManager.updateGameInfo(...m),
    'S2C_DistractingGameInfo',
    'S2C_DistractingGame_Cost',
    'S2C_MetronomeGameInfo',
    'S2C_SingleMetronomeGameInfo',
  ),
  to((m) => game.MiniGameManager.updateFlopGameInfo(...m), 'S2C_FlopGame_Info'),
  to((m) => game.MiniGameManager.updateCarveTapGameInfo(...m), 'S2C_CarveTapGame_Info'),
  to((m) => game.BigEventManager.updateBigEventInfo(...m), 'S2C_getEventInfo'),
  to(
    (m) => game.ServerManager.updateInfo(...m),
    'S2C_GetGlobalCurrency',
    'S2C_GetHotGraph',
    'S2C_BroadcastCityMessage',
  ),
  to((m) => game.SynthesisManager.updateInfo(...m), 'S2C_PushCombinationRecord', 'S2C_CombinationRequest'),

  to((m) => game.ShopManager.updateCommonShopInfo(...m), 'S2C_OpenCommonShop', 'S2C_CommonShopBuy'),
  to((m) => game.ShopManager.updateActiveShopInfo(...m), 'S2C_OpenActiveShop', 'S2C_ActiveShopBuy'),
  to((m) => game.ShopManager.updateFriendShopInfo(...m), 'S2C_Friend_OpenShop', 'S2C_FriendShopBuy'),
  to(
    (m) => game.ShopManager.updateMysteriousShopInfo(...m),
    'S2C_OpenMysteriousShop',
    'S2C_MysteriousShopBuy',
    'S2C_MysteriousShopRefresh',
  ),
  to((m) => game.ShopManager.updateTongBaoShopInfo(...m), 'S2C_TongBaoShop_Open', 'S2C_TongBaoShop_Buy'),
  to(([m]) => game.ShopManager.updateIsFirstBuyGift(m.firstBuyGift), 'S2C_RoleInfoResponse'),
  to(() => game.ShopManager.updateIsFirstBuyGift(true), 'S2C_Role_FirstBuyGift'),
  to(
    (m) => game.RechargeManager.updateRechargeInfo(...m),
    'S2C_GetContinuousTopUp',
    'S2C_GetContinuousReward',
    'S2C_DirectPurchase_Record',
    'S2C_BuildRechargeOrders',
    'S2C_PushRecharge',
  ),
  to(([m]) => game.RechargeManager.updateRechargeRecordInfo(m), 'S2C_RechargeRecord'),
  to(([m]) => game.WinningsManager.hear(m), 'S2C_PushReward'),
  to((m) => game.StallManager.updateStallInfo(...m), 'S2C_GetAllSaleShopInfo'),
  to(
    (m) => game.ActivityManager.updateActivityInfo(...m),
    'S2C_Activity_Info',
    'S2C_Activity_Detail',
    'S2C_RechargeRecord',
    'S2C_ReceivePrivilegeReward',
    'S2C_PrivilegeFunctionInfo',
    'S2C_RoleSignInSevenInfo',
    'S2C_SignInSeven_Sign',
    'S2C_SignInSeven_Extra',
  ),

  to(
    (m) => game.FriendManager.updateFriendInfo(...m),
    'S2C_Friend_List',
    'S2C_Friend_Apply',
    'S2C_Friend_Agree',
    'S2C_Friend_Delete',
    'S2C_Friend_OpenSearch',
    'S2C_Friend_SendCoin',
    'S2C_Friend_BatchSendCoin',
    'S2C_Friend_ReciveCoin',
    'S2C_Friend_BatchGetCoin',
    'S2C_Friend_GetBlackList',
    'S2C_Friend_AddBlack',
    'S2C_Friend_RemoveBlack',
    'S2C_friendApplyNotice',
  ),
  to(
    (m) => game.ChatManager.updateChatInfo(...m),
    'S2C_WorldChat',
    'S2C_PrivateChat',
    'S2C_SystemChat',
    'S2C_GetWorldChatMessage',
    'S2C_GetPrivateChatMessage',
    'S2C_DelPrivateChatMessage',
    'S2C_BroadcastCityMessage',
  ),
  to((m) => game.RankManager.updateRankInfo(...m), 'S2C_GetRankList', 'S2C_GetRankFirstInfo', 'S2C_Worship'),
  to(([m]) => game.MailManager.initMails(m.mail_list), 'S2C_GetMailList'),
  to(([m]) => game.MailManager.updateMails(m.mail_info ? [m.mail_info] : []), 'S2C_ReadMail'),
  to(([m]) => game.MailManager.updateMails(m.mail_list), 'S2C_MailRewardReceive'),
  to(([m]) => game.MailManager.removeMails(m.remove_id_list), 'S2C_MailRemove'),
  to((m) => game.LotteryManager.updateLimitLotteryInfo(...m), 'S2C_pushLimitLotteryInfo'),
  to(
    (m) => game.LotteryManager.updateActivityLotteryInfo(...m),
    'S2C_PushActivityLotteryInfo',
    'S2C_ActivityLottery',
    'S2C_ActivityLotteryCountReward',
    'S2C_ActivityLotteryRecord',
  ),
];

const byId = new Map<number, Hear[]>();
for (const [hear, messages] of hearers)
  for (const name of messages) {
    const id = S2CMsgDefine[name];
    byId.set(id, [...(byId.get(id) ?? []), hear]);
  }

/** Hands each message of the server to the managers that keep it. The others are for the panels alone. */
export class MessageManager {
  handleServerMessage(id: number, record: object): void {
    for (const hear of byId.get(id) ?? []) hear([record, id] as never);
  }
}
