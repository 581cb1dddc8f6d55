import { game, newGame } from '../../src/core/game.ts';
import type { Tables } from '../../src/core/tables.gen.ts';
import { clock, device } from '../../src/engine/index.ts';
import type { Answers } from '../../src/net/proto.gen.ts';
import { TestDevices } from '../../tests/harness/devices.ts';
import { TestTime } from '../../tests/harness/time.ts';
import { heard } from '../../tests/managers/heard.ts';
import type { Row } from '../bench.ts';
import { costOf, timesOf } from '../cost.ts';
import '../../src/services.ts';

const many = <T>(length: number, make: (i: number) => T): T[] => Array.from({ length }, (_, i) => make(i));

const tooDear = { costType: [1, 2], costId: [102, 3], costCount: [5, 9999] };

/** Half of the rows are too expensive, the others aren't open yet, so that every rule looks at all rows. */
const offer = (i: number) => ({
  costType: [1, 2],
  costId: [102, 3],
  costCount: [5, i % 2 ? 9999 : 1],
  functionType: [1, 19],
  functionParam: [1, 101],
  functionParam2: [0, i % 2 ? 1 : 99],
});
const nothing = { costType: [], costId: [], costCount: [] };

/** A thousand rows in each table that notices read. */
const tables: { [K in keyof Tables]?: (i: number) => object } = {
  FunctionOpen: () => ({ functionType: [1], functionParam: [1] }),
  RoleLevelCfg: (level) => ({ level, levelReward: 1, energyMax: 999 }),
  Card: offer,
  CardLevel: (i) => ({ cardId: i % 200, level: 1 + Math.floor(i / 200), needExp: 9999, ...offer(i) }),
  CardStarLevel: (i) => ({ cardId: i % 200, level: 1 + Math.floor(i / 200), ...offer(i) }),
  CardStoryCfg: (i) => ({ cardId: i % 200, order: 1 + Math.floor(i / 200), functionType: [1], functionParam: [99] }),
  Building: (i) => ({
    type: 1 + (i % 3),
    unlock: 1,
    careerId: [101],
    prePositionBuilding: [],
    time: 9e9,
    ...offer(i),
  }),
  BuildingLevel: (i) => ({ time: 9e9, ...offer(i) }),
  TerrainUnlock: offer,
  OrdersEveryDayRewardCfg: () => ({ finishCount: 999 }),
  OrdersCfg: () => tooDear,
  PlotTaskCfg: () => ({ taskType: 30, ...tooDear }),
  VisitTaskCfg: () => tooDear,
  CareerLevel: (i) => ({
    careerId: 101,
    level: i,
    formulaList: [i],
    subAttributesMax: 0,
    functionType: [1],
    functionParam: [99],
  }),
  RecipeCfg: (i) => ({ professionId: 101, illustratedType: 1, ...offer(i) }),
  SubAttributeCfg: () => ({ gameType: 1, gameId: [1] }),
  SubAttributeSchoolCfg: (i) => ({ subAttributesId: i % 10, professionLevel: Math.floor(i / 10), ...nothing }),
  ItemCfg: (i) => ({ id: i < 1000 ? i : 107003, itemType: 101 + (i % 9), canUse: 0 }),
  RechargeReward: () => ({ rechargeAmount: 9e9 }),
  ConsumptionReward: () => ({ consumeCount: 9e9 }),
  ActivityCfg: () => ({ invokeId: many(20, (i) => i + 1) }),
  RoleBreakthroughLevelCfg: () => ({ functionType: [1, 9], functionParam1: [99, 9e9] }),
  CurrencyCfg: () => ({}),
};

const said: { [K in keyof Answers]?: object } = {
  S2C_RoleInfoResponse: {
    server_id: 1,
    role_id: 1,
    level: 50,
    guideId: 1,
    breakthrough_level: 1,
    receive_energy_time: 9e9,
  },
  S2C_RoleExtraInfo: { level_reward_record: many(1000, (i) => i) },
  S2C_RoleItemPackageInfo: { item_list: many(200, (i) => ({ item_id: i + 1, item_count: 5 })) },
  S2C_RoleCurrencyInfo: { currency_list: many(20, (i) => ({ currency_id: 100 + i, currency_count: 99 })) },
  S2C_CardList: { card_list: many(199, (i) => ({ card_id: i + 1, level: 1 })) },
  S2C_PushSceneInfo: {
    building_info: many(60, (i) => ({ building_seq_id: i + 1, building_id: i + 1, level: 1, state: 1 })),
  },
  S2C_PushProfessionInfo: {
    profession_info: [101, 102].map((profession) => ({
      profession,
      profession_level: 1,
      sub_attributes: many(10, (i) => ({ sub_attribute_id: i + 1 })),
    })),
  },
  S2C_PushUnlockRecipe: {
    unlock_recipe_list: many(1000, (i) => ({ recipe_id: i + 1, time: 1, receive_reward: true })),
  },
  S2C_GetFirstProductsInfo: { first_products_list: many(1000, (i) => ({ recipe_id: i + 1, receive_reward: true })) },
  S2C_GetMailList: { mail_list: many(100, (i) => ({ mail_id: i + 1, receive_reward: true })) },
  S2C_PlotTaskList: { task_id_list: many(50, (i) => i + 1) },
  S2C_pushVisitTaskInfo: { task_list: many(20, (i) => ({ id: i + 1, plot: true })) },
  S2C_GetShippingOrdersList: {
    cargo_ship_list: many(3, (i) => ({ cargo_ship_id: i + 1, orders_list: many(4, () => ({ orders_id: 1 })) })),
  },
  S2C_Activity_Info: { TotalCharge: many(5, (i) => ({ id: i + 1 })), TotalCost: many(5, (i) => ({ id: i + 1 })) },
};

/** The main screen's questions after every change: all notices, for a player who has nearly everything. */
export async function notices(): Promise<Row[]> {
  clock.use(new TestTime());
  newGame();
  new TestDevices();
  const { read } = device;
  device.read = async (url) => {
    const row = tables[/excel\/(\w+)\.json/.exec(url)?.[1] as keyof Tables];
    if (!row) return read(url);
    const rows = many(1000, (i) => ({ id: i + 1, ...row(i + 1) }));
    return new TextEncoder().encode(JSON.stringify(Object.fromEntries(rows.map((each) => [each.id, each]))));
  };
  await game.JsonTool.loadConfigJsonFiles();
  await game.JsonTool.loadOtherJsonFiles();
  for (const [name, record] of Object.entries(said)) {
    const [message, id] = heard(name as keyof Answers, record);
    game.MessageManager.handleServerMessage(id, message);
  }
  game.RedPointManager.openActivityList = true;
  const career = game.CareerManager.getCareerById(101);
  const about: Readonly<Record<number, unknown>> = { 36: 1, 40: career, 41: career, 42: 1 };
  const ask = () => many(47, (i) => game.RedPointManager.checkRedPoint(i + 1, about[i + 1]));
  if (ask().includes(true)) throw new Error('A notice is due, so its rule stops early');
  const value = costOf(timesOf(300, ask));
  clock.use();
  return [{ name: 'all 47 notices of a long game, ms', value, limit: 2 }];
}
