import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { answers } from '../../../server/host/answers.ts';
import { refuse } from '../../../server/turn/refusal.ts';
import { GlobalConfig } from '../../../src/core/GlobalConfig.ts';
import { game } from '../../../src/core/game.ts';
import { JsonTool } from '../../../src/core/JsonTool.ts';
import type { PanelKey } from '../../../src/core/PanelConfig.ts';
import { StringUtil } from '../../../src/core/StringUtil.ts';
import { type Label, type List, type Node, stage } from '../../../src/engine/index.ts';
import type { Building } from '../../../src/map/Building.ts';
import { expectConsole } from '../../harness/console.ts';
import { Player } from '../../harness/player.ts';
import { home, swipeTo } from './town.ts';

afterEach(() => vi.restoreAllMocks());

const step = () => game.RookieManager.curRookieIndex;
const hands = () => game.RookieManager.cursorList;
const other = (name: string) => stage.find(`root.Scene2D.Other.${name}`) as Node;

const tips = () => {
  const box = stage.find('root.Scene2D.Other')?.child('TipsBox');
  return box?.visible ? (box.child('Des') as Label).text : '';
};

/** What was heard, without the word "new" after entries. */
const heard = (player: Player) => player.heard().replaceAll('，new', '');

/** Swipes to these entries and opens them. */
async function open(player: Player, ...entries: string[]): Promise<void> {
  for (const entry of entries) {
    player.heard();
    await swipeTo(player, entry);
    await player.doubleTap();
  }
}

/** Opens a panel from the main screen at this step of the guide. Returns everything that is heard. */
async function start(player: Player, at: number, key: PanelKey = 'MainUI', args: unknown = []): Promise<string> {
  game.PanelManager.closeAllPanel();
  await player.wait(3000);
  player.heard();
  game.RookieManager.curRookieIndex = at;
  game.PanelManager.openPanel(key, args as never, 'MainUI');
  await player.wait(15_000);
  return heard(player);
}

/** Adds steps that the game's own table leaves out: the next step of each, and those that are only spoken. */
function write(steps: Readonly<Record<number, number>>, spokenOnly: readonly number[] = []): void {
  const { findRow } = JsonTool.prototype;
  const { getString } = StringUtil.prototype;
  /** Higher than the ids of any table. */
  const words = 5_000_000;
  vi.spyOn(game.JsonTool, 'findRow').mockImplementation(((table: 'Rookie', id: number) => {
    if (table !== 'Rookie' || !(id in steps)) return findRow.call(game.JsonTool, table, id);
    const text = spokenOnly.includes(id) ? 0 : words + id;
    return { id, nextId: steps[id], text, ttstext: words + id, ttsPlayLock: false, yAxis: 0 };
  }) as never);
  vi.spyOn(game.StringUtil, 'getString').mockImplementation((table, id, ...values) => {
    const step = Number(id) - words;
    const isStep = step > 0 && step < 30_000;
    return isStep ? [`Step ${step}`, ...values].join(',') : getString.call(game.StringUtil, table, id, ...values);
  });
}

// ---- where it begins, waits and ends ----

test('for a new player all but the main task is dark, and taps reach nothing else', async () => {
  const player = await Player.sighted({ guide: 10001, task: 1000001 });
  expect([other('LightBox').visible, tips()]).toEqual([true, 'Welcome! Tap the task.']);
  const { width, height } = other('LightBox');
  const task = player.node('BottomUI.TaskBox.TaskBtn');
  const isDark = (x: number, y: number) => {
    const place = task.toStage(x, y);
    return stage.root.hit(place.x, place.y)?.name === 'LightBox';
  };
  const { width: wide, height: high } = task;
  expect([width, height, isDark(0, 0), isDark(wide, high), isDark(50, -20), isDark(50, high + 20)]).toEqual([
    ...[720, 1560],
    ...[false, false, true, true],
  ]);
  await expect(player.tap('BottomUI.Bg.List_1.0.Button_List_1')).rejects.toThrow('LightBox');
  const landSign = () => home().getUnlockButton()?.visible;
  expect(landSign()).toBe(false);
  // The player may take any time to read.
  await player.wait(30_000);
  await player.tap('BottomUI.TaskBox.TaskBtn');
  expect(player.sent().slice(0, 2)).toEqual(['C2S_Role_SetGuide', 'C2S_FinishMainTask']);
  expect([player.asked('C2S_Role_SetGuide'), other('LightBox').visible]).toEqual([{ guideId: 10063 }, false]);
  expect(landSign()).toBe(true);
});

test.each(['sighted', 'blind'] as const)(
  '%s: if the server refuses the first reward, the player can request it again',
  async (way) => {
    const player = await Player[way]({ guide: 10001, task: 1000001 });
    if (way === 'blind') await swipeTo(player, 'Main task');
    const collect = () => (way === 'blind' ? player.doubleTap() : player.tap('BottomUI.TaskBox.TaskBtn'));
    for (const line of ['error_code', 'the disk is full']) expectConsole(line);
    player.servers.isFull = true;
    await collect();
    player.servers.isFull = false;
    await player.wait(30_000);
    expect([step(), tips()]).toEqual([10001, 'Welcome! Tap the task.']);
    player.sent();
    await collect();
    expect(player.sent()).toContain('C2S_FinishMainTask');
  },
);

test.each([
  ['C2S_GetOrdersList', { guide: 10021, task: 1000006 }, ['Buildings', 'All buildings', 'Order Board']],
  [
    'C2S_BuildingConstruction',
    { guide: 10100, task: 1000007, level: 2, buildings: {} },
    ['Buildings', 'Build something new', 'Food', 'Snack Kitchen', 'Snack Kitchen'],
  ],
  [
    'C2S_Recruit_Card',
    { guide: 10038, task: 1000019, cards: { 1001: 1 } },
    ['Staff', 'Staff by score', 'Chestnut', 'About', 'Invite'],
  ],
] as const)('after a refusal or a lost reply the guide leads to %s once more', async (request, role, way) => {
  expectConsole('error_code');
  const answer = vi.spyOn(answers, request);
  answer.mockImplementationOnce(() => refuse('not now'));
  const listener = await Player.blind(role);
  await open(listener, ...way);
  await listener.wait(9000);
  expect([step() < 0, game.RoleManager.rookieId]).toEqual([false, role.guide]);
  listener.sent();
  await listener.doubleTap();
  expect(listener.sent()).toContain(request);

  answer.mockImplementationOnce(() => {});
  const viewer = await Player.sighted(role);
  for (const _ of ['lost', 'answered']) {
    for (let i = 0; i < 5 && !viewer.sent().includes(request); i++) {
      await viewer.fingers.longPress(50, hands()[0]?.toStage(56, 56));
      await viewer.wait(1000);
    }
    await viewer.wait(9000);
  }
  expect(answer).toHaveBeenCalledTimes(4);
});

test('if the server refuses only to store the step, the guide goes on', async () => {
  expectConsole('error_code');
  const storing = vi.spyOn(answers, 'C2S_Role_SetGuide');
  storing.mockImplementationOnce(() => refuse('not now'));
  const player = await Player.sighted({ guide: 10001, task: 1000001 });
  await player.tap('BottomUI.TaskBox.TaskBtn');
  await player.wait(1000);
  expect([step(), tips()]).toEqual([10063, "First, let's see the school. Tap anywhere."]);

  const friend = await Player.sighted({ guide: 10038, task: 1000019, cards: { 1001: 1 } });
  while (hands().length) {
    await friend.fingers.longPress(50, hands()[0]?.toStage(56, 56));
    await friend.wait(2000);
  }
  storing.mockImplementationOnce(() => refuse('not now'));
  await friend.tap('Gain.CloseBtn');
  await friend.wait(1000);
  expect([step(), tips()]).toEqual([10043, 'Your team is growing. The rest is up to you!']);
});

test('when the window gets wider, all but the task stays dark', async () => {
  onTestFinished(() => void stage.fit(720, 1560));
  const player = await Player.sighted({ guide: 10001, task: 1000001 });
  stage.fit(1440, 900);
  expect([20, 1248, 2476].map((x) => stage.root.hit(x, 700)?.name)).toEqual(['LightBox', 'LightBox', 'LightBox']);
  await player.tap('BottomUI.TaskBox.TaskBtn');
  expect(other('LightBox').visible).toBe(false);
});

test('if the player has moved the town, the next tap brings back what the guide points at', async () => {
  const player = await Player.sighted({ guide: 10021, task: 1000006 });
  const hand = () => (hands()[0] as Node).toStage(56, 56);
  const there = hand();
  await player.fingers.drag({ x: 600, y: 700 }, { x: 100, y: 700 });
  await player.wait(2000);
  expect(hand().x).toBeLessThan(there.x - 300);
  await player.tap('BottomUI.Bg.List_1.0.Button_List_1');
  await player.wait(1000);
  expect([step(), hands().length, hand()]).toEqual([10021, 1, there]);
});

test('the guide points at the new card, though the list was scrolled on an earlier visit', async () => {
  const player = await Player.sighted({ cards: { 1001: 1 } });
  await player.openOver('CardList');
  player.node<List>('List.List_2').scrollTo(9);
  await start(player, 10040, 'CardList');
  expect(hands().length).toBe(1);
});

test('when the connection ends for good, the guide covers nothing of the message', async () => {
  expectConsole('Received Error Message');
  expectConsole('Maximum reconnection attempts reached');
  const player = await Player.sighted({ guide: 10001, task: 1000001 });
  player.servers.game.say('S2C_ErrorResponse', { error_code: 130 });
  await player.wait(1000);
  expect([player.panel, tips(), hands(), step()]).toEqual(['ErrorDialog', '', [], 0]);
  await player.tap('TextBox.ConfirmButton');
  expect(player.panel).toBe('Load');
});

test.each([
  ['Chestnut has already come', { guide: 10038, task: 1000019, cards: { 1009: 1 } }, -3],
  ['the kitchen is already built', { guide: 10100, task: 1000007, buildings: { 1008: 1 } }, -8],
])('after a restart, the guide lets the player go on freely if %s', async (_, role, after) => {
  for (const sense of ['sighted', 'blind'] as const) {
    await Player[sense](role);
    expect([step(), game.RoleManager.rookieId, tips()]).toEqual([after, after, '']);
  }
});

test('after a restart, the guide leads to the new staff card though the server has not stored the part before', async () => {
  await Player.sighted({ guide: -8, task: 1000019, cards: { 1001: 1 } });
  expect([step(), tips()]).toEqual([10038, 'Somebody wants to work with you. Tap Staff.']);
});

test('the guide goes on with the lessons after the connection was lost, and leads there after a restart', async () => {
  const player = await Player.sighted({ guide: 10063, task: 1000002 });
  await start(player, 10069, 'School', [101]);
  await player.tap('Main.Function.StudyBtn');
  await player.wait(1000);
  const place = () => [player.panel, step(), tips(), hands().length];
  const before = place();
  player.servers.game.close();
  player.servers.restart();
  await player.wait(12_000);
  expect([game.RoleManager.rookieId, place()]).toEqual([-6, before]);

  await Player.sighted({ guide: -6, task: 1000002 });
  expect([step(), tips()]).toEqual([10063, "First, let's see the school. Tap anywhere."]);
});

test.each(['sighted', 'blind'] as const)(
  '%s: if the reply to the last lesson is lost, the guide leads to no other',
  async (way) => {
    const player = await Player[way]({ guide: 10063, task: 1000002 });
    const isBlind = way === 'blind';
    await start(player, isBlind ? 10067 : 10069, 'School', [101]);
    if (isBlind) await player.doubleTap();
    await (isBlind ? player.doubleTap() : player.tap('Main.Function.StudyBtn'));
    await player.wait(9000);
    player.servers.game.close();
    player.servers.game.act('pat', ({ did }) => {
      for (const skill of [3, 3, 3]) did('study', skill);
    });
    await player.wait(12_000);
    player.sent();
    player.heard();
    if (isBlind) await player.doubleTap();
    expect([player.sent(), hands(), isBlind ? player.heard() : tips()]).toEqual([
      [],
      [],
      expect.stringMatching(/^Well done!/),
    ]);
  },
);

test('with the guide switched off, no step begins', async () => {
  GlobalConfig.EnableGuide = false;
  try {
    await Player.sighted({ guide: 10021, task: 1000006 });
    expect([step(), tips(), hands()]).toEqual([-100_000, '', []]);
  } finally {
    GlobalConfig.EnableGuide = true;
  }
});

test('the guide returns with a single hand when a panel over it closes, and repeats its current part after a reconnection', async () => {
  const player = await Player.sighted({ guide: 10021, task: 1000006 });
  await player.openOver('FunctionOpen', 1, 2);
  expect([tips(), hands()]).toEqual(['', []]);
  await player.tap('FunctionOpen.Bottom.BackButton');
  expect([tips(), hands().length]).toEqual(['Somebody is hungry. Tap the order board.', 1]);

  game.RookieManager.curRookieIndex = 10024;
  player.servers.game.close();
  player.servers.restart();
  await player.wait(12_000);
  expect([player.panel, step(), hands().length]).toEqual(['MainUI', 10021, 1]);

  // The game notices a dead connection only by the missing heartbeat.
  expectConsole('心跳超时，强制重连');
  await player.openOver('Shop');
  player.servers.game.cut();
  game.SenderService.C2S_GetMailList();
  await player.wait(12_000);
  expect([player.panel, step(), hands().length]).toEqual(['MainUI', 10021, 1]);
});

test('on a slow connection the guide loads late, and waits until the main screen opens', async () => {
  const here = vi.spyOn(game, 'Guide', 'get').mockReturnValue(undefined);
  const player = await Player.blind({ guide: 10001, task: 1000001 });
  await open(player, 'Buildings', 'All buildings');
  here.mockRestore();
  await open(player, 'School');
  expect([player.panel, player.heard()]).toEqual(['School', expect.stringMatching(/^School of/)]);
  await player.swipe('up');
  await player.wait(5000);
  expect([player.panel, step(), heard(player)]).toEqual(['MainUI', 10001, expect.stringContaining('Welcome to town!')]);
});

test('each step leads to the next one in the table, but by sight those that are only spoken are skipped', async () => {
  await Player.sighted({ guide: 10021, task: 1000006 });
  const after = (id: number) => {
    game.RookieManager.curRookieIndex = 1;
    game.Guide?.nextRookieId(id);
    return step();
  };
  write({ 10029: 10030, 10030: 10031, 10031: 10032, 10047: 10048, 10048: 99999 }, [10030, 10031, 10048]);
  expect([after(0), after(10029), after(10047), after(5)]).toEqual([10001, 1, 1, 1]);
  write({ 10029: 10030, 10030: 10031, 10031: 0 }, [10030]);
  expect(after(10029)).toBe(10031);
  await Player.blind({ guide: 10021, task: 1000006 });
  write({ 10029: 10030, 10030: 10031, 10047: 99999 }, [10030]);
  expect([after(10029), after(10047)]).toEqual([10030, 99999]);
});

// ---- by ear ----

test('by ear: gestures are refused until a step has been read, and a swipe up repeats it', async () => {
  const player = await Player.blind({ guide: 10001, task: 1000001 });
  await player.wait(5000);
  game.PanelManager.openPanel('MainUI', []);
  player.heard();
  player.played();
  await player.swipe('up');
  expect([player.heard(), player.played()]).toEqual(['', ['refuse']]);
  await player.wait(5000);
  await player.swipe('up');
  expect([player.heard(), player.played()]).toEqual([
    'Welcome to town! Swipe right until you hear your main task, then double tap.',
    ['refuse'],
  ]);
  // A player doesn't wait for words that are known already.
  await player.swipe('right');
  expect(player.heard()).toBe('Town');
});

test('a player who finds the school alone skips the steps that lead there', async () => {
  const listener = await Player.blind({ guide: 10063, task: 1000002 });
  await open(listener, 'Buildings', 'All buildings', 'School');
  expect([listener.panel, step()]).toEqual(['School', 10067]);

  const player = await Player.sighted({ guide: 10063, task: 1000002 });
  const { sprite } = home().getBuildingByDataId(1031) as Building;
  game.BuildingManager.setViewPortByBuildingId(1031);
  await player.fingers.longPress(50, sprite.toStage(0, -100));
  expect([player.panel, step()]).toEqual(['School', 10069]);
  const student = await Player.sighted({ task: 1000003 });
  await start(student, 10090, 'School', [101]);
  await student.tap('BackButton');
  expect([student.panel, step()]).toEqual(['MainUI', -6]);
});

test('by ear: after touch exploration or the help has led elsewhere, the guide says how to go on', async () => {
  const player = await Player.blind({ guide: 10063, task: 1000002 });
  await player.wait(5000);
  await player.doubleTap();
  await player.wait(5000);
  await player.explore(home().getBuildingByDataId(1003)?.sprite);
  player.heard();
  await player.swipe('up');
  expect(heard(player)).toMatch(/^Next, double tap Buildings\. Now: Buildings,/);
  await open(player, 'Buildings');
  await player.explore('BottomUI.Bg.List_1.1.Button_List_1');
  player.heard();
  await player.doubleTap();
  expect(heard(player)).toBe('Next, double tap Buildings. Now: Friends');
  await open(player, 'Buildings', 'All buildings', 'School');
  expect([player.panel, step()]).toEqual(['School', 10067]);
  await player.openOver('GamePlay', 1031);
  await player.swipe('down');
  expect([player.panel, step()]).toEqual(['MainUI', 20001]);
});

test('a tap brings the first kitchen back into view, and the guide goes on only when it is built', async () => {
  const player = await Player.sighted({ guide: 10100, task: 1000007, level: 2, buildings: {} });
  const middle = () => hands()[0]?.toStage(56, 56) ?? { x: -1, y: -1 };
  for (let i = 0; i < 3; i++) {
    await player.fingers.longPress(50, middle());
    await player.wait(1000);
  }
  expect([player.panel, step()]).toEqual(['CreateBuilding', 10103]);
  home().getDragHandler().setScale(0.75, { x: 200, y: 200 });
  const isSeen = () => middle().x > 0 && middle().x < stage.width && middle().y > 0 && middle().y < stage.height;
  expect(isSeen()).toBe(false);
  await player.fingers.longPress(50, { x: 10, y: 10 });
  expect([isSeen(), tips()]).toEqual([true, '']);
  await player.fingers.longPress(50, middle());
  await player.wait(1000);
  expect([player.panel, tips()]).toEqual(['MainUI', 'Your first kitchen! Cut the ribbon when it is done.']);
  await player.wait(12_000);
  player.sent();
  await player.tap(home().getBuildingByDataId(1008)?.sprite.child('Ribbon_Cutting_Button'));
  expect([step(), tips(), player.sent().slice(0, 2)]).toEqual([-8, '', ['C2S_Role_SetGuide', 'C2S_ConstructionStop']]);
});

test('if the player has scrolled away from the first lesson, the next tap brings the hand back to it', async () => {
  const player = await Player.sighted({ guide: 10063, task: 1000002 });
  await start(player, 10069, 'School', [101]);
  await player.tap('Main.Function.StudyBtn');
  await player.wait(1000);
  const place = () => hands()[0]?.toStage(56, 56);
  const before = place();
  player.node<List>('Study.Bg.List_4').scrollTo(4);
  expect(place()).not.toEqual(before);
  await player.tap('Study.CloseButton');
  await player.wait(1000);
  expect([player.panel, step(), place()]).toEqual(['School', 10070, before]);
});

test('a tap on the sign over a building leads there only if the guide does, too', async () => {
  const player = await Player.sighted({ guide: 10063, task: 1000002 });
  const press = async () => {
    game.BuildingManager.updateOrderBubbleState(true);
    player.played();
    await player.tap(home().getBuildingByDataId(1004)?.sprite.child('Building_School'));
    expect(player.played()).not.toContain('refuse');
    await player.wait(1000);
    return player.panel;
  };
  await start(player, 10064);
  expect(await press()).toBe('MainUI');
  await start(player, 10021);
  expect([await press(), step(), tips()]).toEqual(['GamePlay', 10024, '']);
  await player.tap('GamePlay.BackButton');
  expect([player.panel, step(), tips()]).toEqual(['GoodsOrder', 10024, 'Choose an order and deliver it.']);
  player.sent();
  await player.tap('Order.Bg_2.Reward.submitBtn');
  expect([player.sent()[0], step(), tips()]).toEqual(['C2S_OrdersReceiveReward', -4, '']);
});

// ---- steps that the game's own table leaves out ----

test('by ear: the guide leads to the studio and to the stall', async () => {
  const player = await Player.blind({ guide: 10063, task: 1000002 });
  write({ 10010: 10014, 10014: 10029, 10029: 10044, 10044: 10045, 10045: 10055, 10055: 10056 });
  expect(await start(player, 10018)).toMatch(
    /There is news\.\nStep 10010,Sugar Painting Studio,Buildings,[^\n]*\nStep 10014,Buildings,[^\n]*$/,
  );
  expect([step(), tips()]).toEqual([10014, 'Step 10010,Sugar Painting Studio']);
  expect(await start(player, 10029)).toMatch(
    /There is news\.\nStep 10029,Buildings,[^\n]*\nStep 10044,Buildings,[^\n]*$/,
  );

  write({ 10051: 10052, 10052: 10053, 10053: 10054, 10054: 10055, 10055: 10056, 10056: 10057 });
  expect(await start(player, 10060)).toMatch(
    /Step 10051,Sugar Painting Studio,Buildings,[^\n]*\nStep 10052,Buildings,[^\n]*\nStep 10053,Buildings,[^\n]*$/,
  );
  await open(player, 'Buildings', 'All buildings', 'Sugar Painting Studio');
  expect([player.panel, step()]).toEqual(['Invent', 10056]);

  write({ 10047: 20002, 20002: 10048, 10048: 10049, 10049: 10050, 10050: 0 });
  expect(await start(player, 10047)).toMatch(/Step 20002,Buildings,[^\n]*$/);
  await open(player, 'Buildings', 'All buildings', 'Stall');
  expect(player.asked('C2S_Role_SetGuide')).toEqual({ guideId: -5 });
  await player.wait(9000);
  expect([step(), player.heard()]).toEqual([-5, expect.stringContaining('Step 10050')]);
});

test('by ear: the guide leads to the lessons, through a game, and back', async () => {
  const player = await Player.blind({ guide: 10063, task: 1000002 });
  write(Object.fromEntries(Array.from({ length: 24 }, (_, i) => [10067 + i, 10068 + i])));
  /** Opens an entry; then the guide is at that step. */
  const enter = async (entry: string, at: number) => {
    await open(player, entry);
    await player.wait(2000);
    expect(step()).toBe(at);
  };
  await start(player, 10067, 'School', [101]);
  await enter('School of', 10068);
  player.heard();
  await player.doubleTap();
  expect([step(), player.heard()]).toEqual([10069, expect.stringMatching(/^Step 10069,/)]);
  await enter('Lessons', 10070);
  game.RookieManager.curRookieIndex = 10071;
  await player.doubleTap();
  expect(step()).toBe(10072);
  await player.swipe('right');
  player.heard();
  await player.swipe('down');
  expect([step(), player.heard(), player.played().at(-1)]).toEqual([
    10072,
    expect.stringMatching(/^Step 10072,/),
    'refuse',
  ]);
  await player.swipe('up');
  expect([step(), player.heard()]).toEqual([10073, expect.stringMatching(/^Step 10073,/)]);
  await enter('Skill games', 10074);
  expect(player.panel).toBe('SelectGame');
  for (const at of [10075, 10076]) {
    await player.doubleTap();
    await player.wait(500);
    expect(step()).toBe(at);
  }
  player.heard();
  await player.doubleTap();
  await player.wait(1000);
  expect([player.panel, step(), player.heard()]).toEqual([
    ...['GameArrow', 10078],
    expect.stringMatching(/Step 10077,\nTouch when you hear/),
  ]);

  expect(await start(player, 10078, 'SelectGame', [101, false])).toMatch(/Step 10079.*\nStep 10080.*\nStep 10081/);
  await player.swipe('down');
  expect([player.panel, step()]).toEqual(['SelectGame', 10081]);
  await player.swipe('up');
  expect([player.panel, step()]).toEqual(['MainUI', 10082]);

  expect(await start(player, 10084, 'School', [101])).toMatch(/Step 10085.*\nStep 10086/);
  expect(step()).toBe(10086);
  expect(await start(player, 10089, 'School', [101])).toMatch(/\nStep 10090[^\n]*$/);
  expect(step()).toBe(-4);
});

test('by sight: the guide leads through a game and to a recipe', async () => {
  const player = await Player.sighted({ guide: 10063, task: 1000002 });
  write(Object.fromEntries(Array.from({ length: 24 }, (_, i) => [10067 + i, 10068 + i])));
  const tap = async (place: string, at: number) => {
    await player.tap(place);
    await player.wait(1000);
    expect([step(), tips()]).toEqual([at, `Step ${at}`]);
  };
  await start(player, 10068, 'School', [101]);
  await tap('BackButton', 10069);
  await player.tap('Main.Function.StudyBtn');
  game.RookieManager.curRookieIndex = 10071;
  await tap('Study.CloseButton', 10072);
  await tap('Study.CloseButton', 10073);
  await player.tap('Main.Function.PlayBtn');
  await player.wait(1000);
  expect([player.panel, step(), tips()]).toEqual(['SelectGame', 10074, '']);
  await player.tap('List_1.0.Button_List_1');
  game.RookieManager.curRookieIndex = 10076;
  await player.tap('Main.List_2.0.Main.ChallengeBtn');
  await player.wait(500);
  expect([player.panel, tips()]).toEqual(['GameArrow', 'Step 10077']);
  await player.fingers.longPress(50);
  expect([step(), tips()]).toEqual([10078, '']);

  await start(player, 10079, 'SelectGame', [101, false]);
  await tap('BackButton', 10080);
  await tap('BackButton', 10081);
  expect([other('LightBox').visible, hands().length]).toEqual([true, 1]);
  await player.tap('BackButton');
  expect([player.panel, step()]).toEqual(['MainUI', 10082]);

  await start(player, 10088, 'School', [101]);
  await player.tap('Main.Detail.Need.Box_3.ExeBtn');
  expect([step(), player.asked('C2S_Role_SetGuide')]).toEqual([10088, { guideId: -4 }]);
  game.RookieManager.onClick(game.PanelManager.curCtrl as never, 'School_Recipe_Game');
  expect([step(), tips()]).toEqual([10089, 'Step 10089']);
});
