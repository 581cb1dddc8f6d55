import type { Answers } from '../../src/net/proto.gen.ts';
import { currencyList, itemLists } from '../counts.ts';
import { refuse } from '../refusal.ts';
import { energyOf, type Role, recoverEnergy } from '../role.ts';
import type { Answering } from '../turn.ts';

const nothing = () => ({});

/**
 * All that an entering player is told, in this order. The last message lets the player in, and the client then looks
 * at all the others; so a message without news is sent as well.
 */
const state: { readonly [K in keyof Answers]?: (role: Role, now: number) => Partial<Answers[K]> } = {
  S2C_RoleInfoResponse: ({ info }) => info,
  S2C_RoleExtraInfo: ({ extra }) => extra,
  S2C_RoleDecorationInfo: ({ looks }) => looks,
  S2C_RoleCurrencyInfo: ({ currencies }) => ({ currency_list: currencyList(currencies) }),
  S2C_PushEnergyInfo: energyOf,
  S2C_PushScoreInfo: () => ({ score_info: [1, 2, 3, 4, 5].map((score_type) => ({ score_type, score: 0 })) }),
  S2C_PrivilegeFunctionInfo: nothing,
  S2C_RechargeRecord: ({ recharge }) => recharge,
  S2C_PushProfessionInfo: ({ careers }) => ({ profession_info: careers }),
  S2C_PushUnlockRecipe: ({ recipes }) => ({ unlock_recipe_list: recipes }),
  S2C_CardList: ({ cards }) => ({ card_list: cards }),
  S2C_PushUnlockStory: nothing,
  S2C_GetAllCardHire: nothing,
  S2C_RoleItemPackageInfo: ({ items }) => ({ item_list: itemLists(items).item_list }),
  S2C_RoleWarehouseInfo: ({ items }) => ({ warehouse_item_list: itemLists(items).warehouse_item_list }),
  S2C_PushMainTaskInfo: ({ mainTask }) => mainTask,
  S2C_PlotTaskList: ({ storyTasks }) => ({ task_id_list: storyTasks }),
  S2C_PushSceneInfo: ({ buildings, terrains }) => ({ building_info: buildings, unlock_terrain_id_list: terrains }),
  S2C_PushOrdersTaskCount: (_, now) => ({ task_count_info: { task_count: 50, check_time: now } }),
  S2C_OrdinaryOrdersRecord() {
    const none = { all_finish_count: 0, profession_finish_info: [] };
    return { day_record: none, week_record: none, month_record: none };
  },
  S2C_RoleSignInSevenInfo: nothing,
  S2C_PushCycleDayTaskInfo: nothing,
  S2C_PushCycleWeekTaskInfo: nothing,
  S2C_Activity_Info: nothing,
  S2C_PushBountyTaskCount: nothing,
  S2C_pushVisitTaskInfo: nothing,
  S2C_pushLimitLotteryInfo: nothing,
  S2C_PushActivityLotteryInfo: nothing,
  S2C_PushCombinationRecord: nothing,
  S2C_EnterGameResponse: nothing,
};

export const entering: Answering = {
  C2S_EnterGameRequest({ role, now, send }, { relink }) {
    if (!role.careers.length) refuse('no such account');
    if (!relink) {
      role.info.lastLoginTime = role.login;
      role.login = now;
    }
    recoverEnergy(role, now);
    for (const [name, tell] of Object.entries(state)) send(name as keyof Answers, tell(role, now));
  },

  // What the client asks for next. Whoever builds one of these features gives it a file and its answer there.
  C2S_GetMailList: ({ send }) => send('S2C_GetMailList'),
  C2S_GetFirstProductsInfo: ({ send }) => send('S2C_GetFirstProductsInfo'),
  C2S_GetGlobalCurrency({ send }) {
    const values = [201, 202, 203].map((currency_id) => ({ currency_id, count: 0, level: 1, result: 0, hotspot: 0 }));
    send('S2C_GetGlobalCurrency', { level: 1, global_currency_list: values });
  },
  C2S_DirectPurchase_Open: ({ send }) => send('S2C_DirectPurchase_Record'),
  C2S_GetBountyTask: ({ send }) => send('S2C_GetBountyTask'),
  C2S_GetContinuousTopUp: ({ send }) => send('S2C_GetContinuousTopUp'),
  C2S_GetWorldChatMessage: ({ send }) => send('S2C_GetWorldChatMessage'),
  C2S_GetPrivateChatMessage: ({ send }) => send('S2C_GetPrivateChatMessage'),
};
