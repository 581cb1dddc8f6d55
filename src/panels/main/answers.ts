import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { ArgsOf, PanelKey } from '../../core/PanelConfig.ts';
import { MOVING, spoken, text } from '../../core/words.ts';
import type { Requests } from '../../net/proto.gen.ts';
import type { Hearing } from '../Panel.ts';
import { changeLook } from './figure.ts';
import type { MainUICtrl } from './MainUICtrl.ts';
import { MainUIMethod } from './MainUIMethod.ts';
import { showSense } from './senses.ts';

export function answersFor(main: MainUICtrl): Hearing {
  function open<K extends PanelKey>(request: keyof Requests, key: K, args?: ArgsOf<K>): void {
    if (!main.isLate(request)) main.open(key, args);
  }
  const drawTask = () => {
    MainUIMethod.initMainTaskUI(main.panel);
    if (!game.AccessHandler.isAccessibility) game.RookieManager.checkMainTaskCard(main);
  };
  const drawChat = () => MainUIMethod.initChat(main.panel);
  const drawRole = () => MainUIMethod.initRoleUI(main.panel);

  return {
    // The map asks for the orders, too.
    S2C_PushOrdersTask({ data }) {
      if (main.openOrder) open('C2S_GetOrdersList', 'GoodsOrder', data);
      main.openOrder = false;
    },

    // These come only on request.
    S2C_OpenMysteriousShop: ({ data }) => open('C2S_OpenMysteriousShop', 'Shop', data),
    S2C_OpenActiveShop: ({ data }) => open('C2S_OpenActiveShop', 'Shop', data),
    S2C_GetRankFirstInfo() {
      const isEmpty = !game.RankManager.getHonorRankList().length;
      if (game.AccessHandler.isAccessibility && isEmpty) main.refuse('', spoken(Say.hallOfHonourEmpty));
      else open('C2S_GetRankFirstInfo', 'HonorRank');
    },
    S2C_GetProfessionStats: () => main.isLate('C2S_GetProfessionStats') || main.open('SelectCareer', {}, []),
    S2C_TongBaoShop_Open: () => open('C2S_TongBaoShop_Open', 'Recharge', [2]),
    S2C_RechargeRecord: () => main.offerGift(),
    S2C_getEventInfo: () => open('C2S_getEventInfo', 'BigEvent'),
    S2C_GetInviteInfo: ({ data }) => main.isLate('C2S_GetInviteInfo') || main.openOver('ShareCode', data),

    // These change only the picture and the spoken lists.
    S2C_FinishMainTask: drawTask,
    S2C_PushMainTaskInfo: drawTask,
    S2C_WorldChat: drawChat,
    S2C_PrivateChat: drawChat,
    S2C_SystemChat: drawChat,
    S2C_BroadcastCityMessage: drawChat,
    S2C_GetWorldChatMessage: drawChat,
    S2C_PushEnergyInfo: drawRole,
    S2C_PushScoreInfo: drawRole,
    // The wardrobe closed before the answer, or a lent look has ended.
    S2C_ChangeImage: changeLook,
    S2C_ChangeHeadImage: drawRole,
    S2C_ChangeHeadFrame: drawRole,
    S2C_ChangePackageInfo: () => MainUIMethod.initCurrency(main.panel),
    S2C_TerrainUnlock() {
      game.BuildingManager.getUtil('Home')?.createMudAnim(main.plot);
      game.TipsManager.showTip(text(Show.landBeingCleared, main.plot));
      main.sayOutcome(spoken(Say.landBeingCleared, main.plot));
      showSense(main);
      main.tellAfterwards();
    },
    S2C_Scene_FixBuilding() {
      game.TipsManager.showTip(Show.repairBegins);
      main.sayOutcome(spoken(Say.repairBegins));
      main.tellAfterwards();
    },
    S2C_pushLimitLotteryInfo: () => main.refresh(),
    S2C_pushVisitTaskInfo: () => main.refresh(),
    S2C_PlotTaskList: () => main.refresh(),
    S2C_EnterGameResponse: () => main.refresh(),
    S2C_PushProfessionInfo: () => main.refresh(),
    // The cause of the new level has words of its own.
    S2C_UpdateRoleExp: () => main.refresh(),

    // Buildings.
    S2C_BuildingChangePosition: ({ data }) => data.building_info && main.home?.confirmed(data.building_info),
    S2C_ConstructionStop: () =>
      // A reward may have opened over this screen by then.
      game.TTSManager.publicTTS(Say.ribbonCut, () => main.isInFront && main.firstTTS(undefined, ...MOVING)),

    // Rewards come last, because they may open a panel.
    S2C_PushRecharge() {
      main.openIconReward = true;
    },
    S2C_PushReward(event) {
      MainUIMethod.initCurrency(main.panel);
      const mode = main.openIconReward ? 2 : 1;
      main.openIconReward = false;
      game.Utilities.showRewardInfo(event, main, mode);
    },
  };
}
