import { PanelConfig, type PanelKey } from '../../src/core/PanelConfig.ts';
import { S2CMsgDefine } from '../../src/net/proto.gen.ts';
import { newBoard } from '../../tests/harness/games.ts';
import type { Row } from '../bench.ts';
import { counting, type Phone, Site } from './page/phone.ts';
import { megabytes } from './page/textures.ts';

const house = (kind: number) => `[game.SceneManager.getBuildingDataById(${kind})?.id ?? 0]`;

const stranger = {
  roleId: 7,
  name: 'Wandering Cook',
  level: 9,
  totalScore: 999,
  contribute: 9,
  imageId: 1,
  breakthrough_level: 1,
  building_list: [],
  profession_info: [],
  role_type: 0,
};

/** The opening arguments of panels, as code for the page. All others need none. */
const given: { readonly [K in PanelKey]?: string } = {
  Invent: '[101]',
  Product: house(1008),
  UpgradeBuilding: house(1008),
  School: '[101]',
  SelectGame: '[101]',
  EntertainmentBuilding: house(1043),
  Backpack: '101',
  Dialog: "[1, ['Sell', 'Really?']]",
  Dialog_2: '[3, { data: game.ItemManager.getItem(101001) }]',
  RewardDialog:
    '[{ reward_currency: [], reward_item: [{ item_id: 101001, item_count: 12 }], reward_sub_attributes: [] }]',
  Input: "[2, ['x']]",
  SpeedUp: '[6e5, game.ServerTimeManager.serverTime, 0, () => {}]',
  FriendInfo: `[${JSON.stringify(stranger)}, 0]`,
  ErrorDialog: '3',
  CostDialog: '[game.ItemManager.getListByArray({ types: [1], ids: [101001], counts: [9999] }), 2]',
  StarUp: '[game.CardManager.getCard(1001), { ...game.CardManager.getCard(1001), star: 3, score: 999 }]',
  SelectDialog: "[{ id: 203002, count: 1, table: game.JsonTool.getExcelData('ItemCfg', 203002) }, 1]",
  VisitTask: '1',
  PlotDialog: '{ dialogId: 1_100_010 }',
  FunctionOpen: '[1, 6]',
  ContainDialog: '[201002]',
  CardList: '[]',
  CardInfo: '[0, 0, 0]',
  SelectCard: '[1, { index: 0 }]',
  Recharge: '[1]',
  ConsecutiveRecharge: '[1, true]',
  TaskList: 'true',
  CycleTask: '[1]',
  Rank: '[101, 102, 103, 104, 109, 110, 111]',
  BuildingRank: '[1008]',
  GamePlay: '[1004]',
  ShareCode: "{ invite_count: 3, invite_url: 'x' }",
  ActiveEnterance: '[]',
  ActivityList: '{ type: 0 }',
  FurnaceSynthesis: '[game.SynthesisManager.getRecipeListByTabId(2)[0]]',
  GameArrow: '[201, 2]',
  GameCard: `[101, 5, 701, 60, '${JSON.stringify(newBoard(1, 2))}']`,
  GameBubble: '[901, 4, []]',
  GameClick: '[101, 10001, 3]',
};

/** All panels except those before the town, which `start` measures, and the choice of a craft, which comes once. */
const panels = (Object.keys(PanelConfig) as PanelKey[]).filter(
  (key) => !['Init', 'Load', 'SelectCareer'].includes(key),
);

/** The server's messages for panels that would otherwise be empty. */
const news: readonly (readonly [message: number, record: object])[] = [
  [S2CMsgDefine.S2C_pushVisitTaskInfo, { task_list: [{ id: 2, plot: true, value: 0, pos: 1, taskType: 0 }] }],
  [
    S2CMsgDefine.S2C_ReceivePrivilegeReward,
    { privilege_list: [{ privilege_id: 1, expired_time: 9e9, receive_reward: false }] },
  ],
];

const hear = `for (const [message, record] of ${JSON.stringify(news)})
  game.MessageManager.handleServerMessage(message, record);
`;

/** The milliseconds that the page's main thread has worked. */
async function worked({ devtools }: Phone): Promise<number> {
  const { metrics } = await devtools.send('Performance.getMetrics');
  return 1000 * (metrics.find(({ name }) => name === 'ThreadTime')?.value ?? 0);
}

/** Milliseconds of work on a slow phone from the tap to the panel's second frame. */
async function open(phone: Phone, key: PanelKey): Promise<number> {
  // The street stall begins with a story.
  const front = key === 'Pannock' ? 'PlotDialog' : key;
  // The server may have sent other news meanwhile.
  await phone.page.evaluate(`${hear}game.PanelManager.closeAllPanel();`);
  await phone.page.waitForTimeout(150);
  const before = await worked(phone);
  const opened = await phone.page.evaluate(`(async () => {
    game.PanelManager.openPanel('${key}', ${given[key] ?? 'undefined'}, 'MainUI', []);
    for (let i = 0; i < 40; i++) {
      await new Promise(requestAnimationFrame);
      if (i && game.PanelManager.curCtrl?.name === '${front}') break;
    }
    stand();
    return game.PanelManager.curCtrl?.name;
  })()`);
  const time = 4 * ((await worked(phone)) - before);
  await phone.page.evaluate('go()');
  if (opened !== front) throw new Error(`${key} does not open, but ${opened}`);
  await phone.page.waitForTimeout(200);
  return time;
}

/** The limits for an opening, in milliseconds. */
const most = { first: 80, second: 45 };

const openings = ['first', 'second'] as const;

/** Opens every panel twice, for a player who has seen all help pages. Tells the slowest, and all that are too slow. */
export async function tour(): Promise<Row[]> {
  const site = await Site.open();
  const best = { first: new Map<PanelKey, number>(), second: new Map<PanelKey, number>() };
  const isSlow = (key: PanelKey) => openings.some((time) => (best[time].get(key) ?? 0) > most[time]);
  let textures = 0;
  let fonts = 0;
  let wanted: readonly PanelKey[] = panels;
  // Others use the machine, too, so slow openings are measured again.
  for (let visit = 0; visit < 3 && wanted.length; visit++) {
    const phone = await site.visit({ first: counting });
    await phone.page.evaluate(`
      game.RoleManager.getRoleInfo().gameIntro = game.JsonTool.getExcelData('GameIntro').map(({ tipsGroup }) => tipsGroup);
    `);
    await phone.page.waitForTimeout(30_000);
    for (const time of openings)
      for (const key of wanted)
        best[time].set(key, Math.min(best[time].get(key) ?? Number.POSITIVE_INFINITY, await open(phone, key)));
    // Pictures out of use leave the graphics card with a later frame, which a resting screen draws within a second.
    await phone.page.waitForTimeout(2000);
    textures = Math.max(textures, await megabytes(phone.page));
    fonts += [...phone.asked.keys()].filter((file) => file.includes('SourceHan')).length;
    await phone.page.close();
    wanted = wanted.filter(isSlow);
  }
  await site.close();
  const rows = openings.flatMap((time) =>
    [...best[time]]
      .sort(([, a], [, b]) => b - a)
      .filter(([, value], i) => !i || value > most[time])
      .map(([key, value]) => ({
        name: `${key} opens for the ${time} time on a slow phone, ms`,
        value,
        limit: most[time],
      })),
  );
  return [
    ...rows,
    { name: 'megabytes of textures after all panels', value: textures, limit: 140 },
    { name: 'Chinese fonts that English panels load', value: fonts, limit: 0 },
  ];
}

/** Frames a second, and calls to the graphics card. */
async function rates({ page }: Phone): Promise<{ frames: number; calls: number }> {
  const look = () => page.evaluate(() => ({ ...window.drawn, time: performance.now() }));
  const before = await look();
  await page.waitForTimeout(5000);
  const after = await look();
  const seconds = (after.time - before.time) / 1000;
  return { frames: (after.frames - before.frames) / seconds, calls: (after.calls - before.calls) / seconds };
}

/** The frames that a phone draws while nobody touches it, and behind the screen curtain. */
export async function atRest(): Promise<Row[]> {
  const site = await Site.open();
  const phone = await site.visit({ first: counting });
  const rows: Row[] = [];
  for (const key of ['Setting', 'CardList', 'GoodsOrder', 'Mail'] as const) {
    await phone.page.evaluate(`game.PanelManager.openPanel('${key}', ${given[key] ?? 'undefined'}, 'MainUI', [])`);
    // By then the client draws less, because nobody seems to look.
    await phone.page.waitForTimeout(7000);
    rows.push({ name: `frames a second of ${key}, untouched`, value: (await rates(phone)).frames, limit: 1.3 });
  }
  const shell = 'window.NativeShell = { call: (name) => (name === "gameinit" ? location.search.slice(1) : null) };';
  const blind = await site.visit({ ear: true, first: counting + shell });
  await blind.page.evaluate('game.AccessHandler.a11yMask = true');
  // Panels are made in advance first.
  await blind.page.waitForTimeout(30_000);
  const { calls } = await rates(blind);
  await site.close();
  return [...rows, { name: 'calls a second to the graphics card behind the screen curtain', value: calls, limit: 3 }];
}
