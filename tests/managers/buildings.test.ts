import { beforeEach, expect, test, vi } from 'vitest';
import { game } from '../../src/core/game.ts';
import type { Answers } from '../../src/net/proto.gen.ts';
import { idleReward, rankShare } from '../../src/rules/buildings.ts';
import { startManagers, tell } from './startManagers.ts';
import '../../src/managers/services.ts';

const now = Date.UTC(2026, 2, 5, 12) / 1000;

/** Costs this many coins of which the player has 100, and opens at a contribution of which the player has 30. */
const step = (coins: number, contribution = 30) => ({
  functionType: [20],
  functionParam: [contribution],
  costType: [1],
  costId: [102],
  costCount: [coins],
  otherCareerCostParam: `1,102,${coins * 10}`,
});

const kind = (id: number, type: number, more: object = {}) => ({
  id,
  type,
  score: 10,
  careerId: [101, 102],
  produceLineList: [],
  prePositionBuilding: [],
  ...more,
});
const level = (id: number, more: object) => ({ id, score: 5, limitlotteryId: [], storyRewardType: [], ...more });
const line = (id: number, contribution: number) => ({ id, initQueue: 1, cardCount: 1, ...step(0, contribution) });
const product = (id: number, productsDifficulty: number, more: object = {}) => ({
  id,
  itemId: id,
  time: 60,
  productsType: 1,
  recipeId: [],
  productsDifficulty,
  ...more,
});

beforeEach(async () => {
  await startManagers({
    CurrencyCfg: [{ id: 102 }],
    Building: [
      kind(1001, 3),
      kind(1002, 1),
      kind(1003, 2),
      kind(1008, 1, { produceLineList: [100801, 100802, 100803], productList: [1, 2, 3, 4, 5, 6] }),
      kind(1026, 1, { careerId: [102] }),
    ],
    BuildingInit: [{ id: 1003, x: 14, y: 30 }],
    BuildingLevel: [
      level(1001001, step(100)),
      level(1001002, step(100)),
      level(1002001, step(100)),
      level(1002002, step(100)),
      level(1008001, { ...step(100), storyRewardType: [1] }),
      level(1008002, { ...step(101), storyRewardType: [1], limitlotteryId: [7] }),
      level(1008003, { ...step(100, 31), storyRewardType: [1] }),
      level(1008004, step(100)),
      level(1026001, step(10)),
      level(1026002, step(11)),
      level(1026003, step(11)),
    ],
    BuildingProduceLine: [line(100801, 0), line(100802, 30), line(100803, 31)],
    BuildingProduceQueue: [
      { id: 1, produceLineId: 100801, queueCount: 2, ...step(100) },
      { id: 2, produceLineId: 100801, queueCount: 3, ...step(101) },
    ],
    ProductsCostCfg: [
      product(1, 5),
      product(2, 4),
      product(3, 4),
      product(4, 1, { recipeId: [90, 91] }),
      product(5, 1, { productsType: 2, functionType: [20], functionParam: [31] }),
      product(6, 9, { recipeId: [92] }),
    ],
    ItemCfg: [9, 2, 3, 4, 5, 6].map((order, i) => ({ id: i + 1, order })),
    CardLevel: [{ id: 1, cardId: 7, level: 4, cardSkillId: [1] }],
    CardStarLevel: [{ id: 1, cardId: 7, level: 2, cardSkillId: [2] }],
    CardSkillTree: [
      { id: 1, cardId: 7, skillType: 1, starLevelId: 4 },
      { id: 2, cardId: 7, skillType: 2, starLevelId: 2 },
    ],
    CardSkill: [
      { id: 1, skillEffectId: [1, 2] },
      { id: 2, skillEffectId: [1] },
    ],
    CardSkillEffect: [
      { id: 1, skillType: 1, skillParam: [0.1] },
      { id: 2, skillType: 2, skillParam: [0.25] },
    ],
    CardSkillText: [],
    Card: [{ id: 7 }],
    TempCardCfg: [{ id: 2001, upPercentage: 0.05 }],
    RankConf: [
      { id: 101, rankType: 1, buildingIdList: [], serverId: [] },
      { id: 114, rankType: 6, buildingIdList: [1008], serverId: [9] },
      { id: 115, rankType: 6, buildingIdList: [1001, 1008], serverId: [] },
    ],
    RankTitle: [
      { id: 1, range: [1, 1] },
      { id: 2, range: [2, 3] },
      { id: 3, range: [4, 50] },
      { id: 5, range: [101, -1] },
    ],
  });
  tell('S2C_RoleCurrencyInfo', { currency_list: [{ currency_id: 102, currency_count: 100 }] });
  tell('S2C_UpdateContribute', { contribute: 30 });
  tell('S2C_PushProfessionInfo', {
    profession_info: [
      { profession: 101, sort: 1 },
      { profession: 102, sort: 2 },
    ],
  });
  tell('S2C_CardList', { card_list: [{ card_id: 7, level: 4, star_level: 2, score: 30 }] });
});

/** The town has these buildings. */
const town = (...building_info: object[]) => tell('S2C_PushSceneInfo', { building_info });
const kitchen = (more: object = {}) => ({ building_seq_id: 1, building_id: 1008, level: 1, ...more });

test('a building without a position gets the initial one of its kind', () => {
  const at = (building_id: number, location?: object) => {
    town({ building_seq_id: 1, building_id, location });
    return game.SceneManager.getBuildingInfoById(1)?.gridPos;
  };
  expect(at(1003, { x: 5, y: 6 })).toEqual({ x: 5, y: 6 });
  expect(at(1003, { x: 0, y: 6 })).toEqual({ x: 14, y: 30 });
  expect(at(1003)).toEqual({ x: 14, y: 30 });
  expect(at(1008, { x: 0, y: 6 })).toEqual({ x: -1, y: 6 });
});

test('a production queue is sorted by state, and a product whose time is over counts as finished', () => {
  const item = (produce_state: number, create_time: number, more: object = {}) => ({
    products_id: 1,
    produce_state,
    create_time,
    ...more,
  });
  const queueOf = (...produce_queue: object[]) => {
    town(kitchen({ produce_line: [{ produce_queue }] }));
    const [line] = game.SceneManager.getBuildingInfoById(1)?.productionLine ?? [];
    return line?.productQueue.map(({ state, createTime }) => [state, createTime / 1000]);
  };
  const running = { produce_time: now - 59 };
  expect(queueOf(item(2, 5), item(3, 3), item(1, 9, running), item(3, 1))).toEqual([
    [1, 9],
    [3, 1],
    [3, 3],
    [2, 5],
  ]);
  expect(queueOf(item(1, 1, { produce_time: now - 60 }), item(1, 2, { ...running, speed_up_time: 1 }))).toEqual([
    [2, 1],
    [2, 2],
  ]);
});

test('staff on a production line save time and add to the yield, hired helpers only save time', () => {
  const stationed_card_list = [{ card_id: 7 }, { card_id: 2001, is_hire: true }];
  town(kitchen({ produce_line: [{ produce_line_id: 100801, stationed_card_list }] }));
  const [line] = game.SceneManager.getBuildingInfoById(1)?.productionLine ?? [];
  expect(line?.cardSpeedUpPer).toBeCloseTo(0.25);
  expect(line?.yieldPercentage).toBe(0.25);
  expect(game.SceneManager.getFollowScore(1)).toBe(30);
  expect(game.SceneManager.getFollowScore(2)).toBe(0);
});

test('the speed-up setting of a building is kept until the whole town is sent again', () => {
  const wish = () => game.SceneManager.getBuildingInfoById(1)?.isSpeedUp;
  town(kitchen());
  game.SceneManager.chanageBuildingSpeedUpState(1, true);
  tell('S2C_ProductHarvest', { building_info: kitchen(), harvest_state: true });
  expect(wish()).toBe(true);
  town(kitchen());
  expect(wish()).toBeUndefined();
});

test('each message redraws what it has changed on the map, the building itself last', () => {
  const shown: unknown[][] = [];
  const note =
    (name: string) =>
    (...values: unknown[]) =>
      void shown.push([name, ...values.filter((value) => typeof value === 'number')]);
  const node = { completeCallback: note('complete') };
  const operations = [
    'initPossibleGrids',
    'initUnlockWalkGrids',
    'initUnlockButton',
    'updateBuildingList',
    'createLevelPrefab',
    'startBuildingAnim',
    'showRepaired',
  ];
  const util = Object.fromEntries(operations.map((name) => [name, note(name)]));
  const home = { ...util, getBuildingById: (id: number) => (id === 1 ? node : undefined) };
  vi.spyOn(game.BuildingManager, 'getUtil').mockReturnValue(home as never);
  for (const name of ['updateBuilding', 'updateEntertainmentState'] as const)
    vi.spyOn(game.BuildingManager, name).mockImplementation(note(name));
  const after = (name: keyof Answers, record: object) => {
    shown.length = 0;
    tell(name, record);
    return shown;
  };
  const plots = [['initPossibleGrids'], ['initUnlockWalkGrids'], ['initUnlockButton']];
  const building_info = kitchen({ state: 2 });
  const drawn = ['updateBuilding', 1];

  expect(after('S2C_PushSceneInfo', { building_info: [kitchen()] })).toEqual([...plots, ['updateBuildingList']]);
  expect(after('S2C_TerrainUnlock', { unlock_terrain_id_list: [1003] })).toEqual(plots);
  expect(after('S2C_ConstructionStop', { building_info })).toEqual([['complete'], ['createLevelPrefab'], drawn]);
  expect(after('S2C_BuildingSpeedUp', { building_info })).toEqual([['startBuildingAnim'], drawn]);
  expect(after('S2C_BuildingUpLevel', { building_info })).toEqual([
    ['createLevelPrefab'],
    ['startBuildingAnim'],
    drawn,
  ]);
  expect(after('S2C_Scene_FixBuilding', { building_info })).toEqual([['showRepaired'], drawn]);
  expect(after('S2C_CardStationed', { building_info })).toEqual([drawn]);
  expect(after('S2C_CardStationed', {})).toEqual([]);
  expect(after('S2C_BuildingConstruction', { building_info: kitchen({ building_seq_id: 2 }) })).toEqual([
    ['updateBuilding', 2],
  ]);
  expect(after('S2C_PushBuildingInfo', { building_info: [kitchen(), kitchen({ building_seq_id: 9 })] })).toEqual([
    drawn,
  ]);
  expect(after('S2C_BuildingLevelReward', { building_seq_id: 1, reward_record: [1] })).toEqual([
    ['updateEntertainmentState', 1],
  ]);
  expect(after('S2C_BuildingAFKReward', { building_seq_id: 1 })).toEqual([['createLevelPrefab'], drawn]);
  expect(after('S2C_BuildingAFKReward', { building_seq_id: 9 })).toEqual([]);
  expect(after('S2C_GetRankList', { building_id: 1008 })).toEqual([['createLevelPrefab']]);
});

test('a building level that opens a lottery is announced over the panel in front', () => {
  const openOver = vi.fn();
  vi.spyOn(game.PanelManager, 'curCtrl', 'get').mockReturnValue({ openOver, openArgs: [3] } as never);
  town(kitchen());
  tell('S2C_BuildingUpLevel', { building_info: kitchen() });
  expect(openOver.mock.calls).toEqual([]);
  tell('S2C_BuildingUpLevel', { building_info: kitchen({ level: 2 }) });
  expect(openOver.mock.calls).toEqual([['FunctionOpen', [2, -1, 7], [3]]]);
});

test('the player sees and hears that a full warehouse takes no harvest', () => {
  const { calls } = vi.spyOn(game.SoundManager, 'playEffectById').mockReturnValue().mock;
  const { calls: said } = vi.spyOn(game.TTSManager, 'publicTTS').mockReturnValue().mock;
  const { calls: shown } = vi.spyOn(game.TipsManager, 'showTip').mockReturnValue().mock;
  town(kitchen());
  tell('S2C_ProductHarvest', { building_info: kitchen(), harvest_state: true });
  expect([calls, said, shown]).toEqual([[], [], []]);
  tell('S2C_ProductHarvest', { building_info: kitchen() });
  expect([calls, said, shown]).toEqual([[[10011]], [[10125]], [[10134]]]);
});

test.each([
  ['with the coins and the contribution', 1008, 1, true],
  ['with a coin too few', 1008, 2, false],
  ['with a contribution too low', 1008, 3, false],
  ['at its highest level', 1008, 4, false],
  ['in the second career, which pays ten times as much', 1026, 1, true],
  ['in the second career with too few coins for that', 1026, 2, false],
  ['without further levels', 1002, 1, false],
  ['while it lies in ruins', 1001, 1, false],
])('whether a building can be upgraded %s', (_, building_id, level, rises) => {
  town({ building_seq_id: 1, building_id, level });
  expect(game.SceneManager.checkLevelUp(1)).toBe(rises);
  expect(game.SceneManager.checkLevelUp(9)).toBe(false);
});

test('a production building offers the lines, staff and queue places that can be added', () => {
  const can = (produce_line: object[], building_id = 1008) => {
    town(kitchen({ building_id, produce_line }));
    const { checkExpand, checkDispatch, checkExtraQueue } = game.SceneManager;
    return [checkExpand, checkDispatch, checkExtraQueue].map((check) => check(1));
  };
  const first = { produce_line_id: 100801 };
  const second = { produce_line_id: 100802, stationed_card_list: [{ card_id: 7 }] };
  expect(can([first])).toEqual([true, true, true]);
  expect(can([{ ...first, queue_count: 1, stationed_card_list: [{ card_id: 7 }] }, second])).toEqual([
    false,
    false,
    false,
  ]);
  expect(can([{ ...first, queue_count: 2 }, second])).toEqual([false, true, false]);
  expect(can([first], 1003)).toEqual([false, false, false]);
});

test('a production line is busy while a product in its queue is being made', () => {
  const produce_line = [1, 3].map((produce_state, i) => ({
    produce_line_id: 100801 + i,
    produce_queue: [{ produce_state }],
  }));
  town(kitchen({ produce_line }));
  const works = (line: number, id = 1) => game.SceneManager.isBuildingProducing(id, line);
  expect([works(100801), works(100802), works(100803), works(100801, 9)]).toEqual([true, false, false, false]);
});

test('products have the order of their building, with those that are unlocked and easy enough first', () => {
  tell('S2C_PushUnlockRecipe', { unlock_recipe_list: [{ recipe_id: 91, time: 1 }] });
  const ids = (capacity: number) => game.SceneManager.getProductListById(1008, capacity).map(({ id }) => id);
  expect(ids(5)).toEqual([2, 3, 4, 1, 5, 6]);
  expect(ids(4)).toEqual([4, 1, 2, 3, 5, 6]);
  expect(ids(0)).toEqual([1, 2, 3, 4, 5, 6]);
});

test('a building level that was reached has a reward until it is collected', () => {
  const waits = (level: number, reward_record: number[]) => {
    town(kitchen({ level, reward_record }));
    const building = game.SceneManager.getBuildingInfoById(1);
    return building && game.SceneManager.hasEntertainmentReward(building);
  };
  expect([waits(3, [1, 2, 3]), waits(3, [1, 3]), waits(4, [1, 2, 3]), waits(1, [])]).toEqual([
    false,
    true,
    false,
    true,
  ]);
});

test('each rank of a building has a title, and the last one is for buildings without a rank', () => {
  const { getBuildingRankTitleId, getBuildingRankData } = game.SceneManager;
  expect([0, 1, 3, 4, 60, 250].map(getBuildingRankTitleId)).toEqual([5, 1, 2, 3, 0, 5]);
  expect([1001, 1008, 1003].map((id) => getBuildingRankData(id)?.id)).toEqual([115, 115, undefined]);
});

test('an idle reward grows in full periods, for eight hours at most', () => {
  const after = (minutes: number) => idleReward(minutes * 60_000, 600, 2);
  expect([-1, 29.9, 30, 8 * 60, 9 * 60].map(after)).toEqual([0, 4, 6, 96, 96]);
});

test('a share is rounded up to hundredths, and never zero', () => {
  expect([rankShare(12_341, 100_000), rankShare(7, 10_000), rankShare(0, 50), rankShare(5, 0)]).toEqual([
    12.35, 0.07, 0.01, 0.01,
  ]);
});
