import { afterEach, expect, test } from 'vitest';
import { place } from '../../server/host/place.ts';
import type { Turn } from '../../server/turn/turn.ts';
import { game } from '../../src/core/game.ts';
import type { PanelKey } from '../../src/core/PanelConfig.ts';
import { type Label, type List, stage, useRandom } from '../../src/engine/index.ts';
import type { Building } from '../../src/map/Building.ts';
import type { Player } from '../harness/player.ts';
import { home } from '../panels/main/town.ts';
import { openTo, phone, playerAt } from '../start/phone.ts';

afterEach(() => useRandom());

/** After the tutorial the player chooses sugar as a craft. */
async function arrive(mode: 0 | 1): Promise<Player> {
  useRandom(() => 0);
  return openTo(playerAt({ avatar: 102, name: 'Pat', tutorial: 4, guide: 0 }), `${phone}&istouch=${mode}`);
}

const task = () => game.RoleManager.getMainTaskInfo()?.currTaskId ?? 0;
const step = () => game.RookieManager.curRookieIndex;
const stored = () => game.RoleManager.rookieId;

/** Panels that interrupt the player, and go on with a touch. */
const passing: readonly (PanelKey | undefined)[] = ['RewardDialog', 'FunctionOpen', 'PlotDialog'];

/** The player does what the main task asks for; other tests play that. */
function accomplish(turn: Turn): void {
  const { MainTaskCfgData: wanted } = game.RoleManager.getMainTaskInfo() ?? {};
  if (!wanted) return;
  const { taskType, param1, param2, param3 } = wanted;
  const { role, did, now } = turn;
  const recipe = { receive_reward: false, time: now, unlock_recipe_count: 1 };
  const deeds: Readonly<Record<number, () => unknown>> = {
    2: () => did('study', 3),
    3: () => role.recipes.push({ recipe_id: 110002 + 2 * role.recipes.length, ...recipe }),
    4: () => did('deliver', 10001),
    7: () => did('play', 3, true),
    15: () => place({ buildings: { [param2]: param1 } })(turn),
    28: () => did('harvest', param3, 1, param2),
    67: () => did('view', param2),
    71: () =>
      role.buildings
        .find(({ building_id }) => building_id === param3)
        ?.produce_line[0]?.stationed_card_list.push({ card_id: 1001, is_hire: false }),
  };
  for (let i = 0; i < param1; i++) deeds[taskType]?.();
}

// ---- by ear ----

/** Waits until all has been said. */
async function listen(player: Player): Promise<string> {
  await player.wait(9000);
  return player.heard();
}

/** Swipes to each of these entries in turn, and opens it. */
async function open(player: Player, ...entries: string[]): Promise<void> {
  for (const entry of entries) {
    const passed: string[] = [];
    do {
      if (passed.length > 30) throw new Error(`${player.panel} has no ${entry}, but\n${passed.join('\n')}`);
      player.heard();
      await player.swipe('right');
      passed.push(player.heard());
    } while (!new RegExp(`^${entry}`).test(passed.at(-1) ?? ''));
    await player.doubleTap();
    await player.wait(9000);
  }
}

async function close(player: Player): Promise<void> {
  while (passing.includes(player.panel)) {
    await player.doubleTap();
    await player.wait(9000);
  }
}

/** Hands in one main task after the other, until this one is there. Returns what was heard last. */
async function comeTo(player: Player, next: number): Promise<string> {
  let heard = '';
  while (task() < next) {
    const before = task();
    for (let levels = 0; levels < 5; levels++) await player.swipe('up');
    player.servers.game.act('pat', accomplish);
    await player.wait(9000);
    await open(player, 'Main task');
    await close(player);
    heard = player.heard();
    expect(task(), heard).toBe(before + 1);
  }
  expect([player.panel, task()]).toEqual(['MainUI', next]);
  return heard;
}

test.each([0, 600])(
  'by ear the guide leads from the first tap to the first new staff card, with a delay of %i ms',
  async (delay) => {
    const player = await arrive(1);
    player.servers.line.delay = delay;
    await player.doubleTap();
    await player.doubleTap();
    // The greeting names the craft at its end.
    await player.wait(12_000);
    await player.doubleTap();
    expect(await listen(player)).toMatch(
      /\nWelcome to town! Swipe right until you hear your main task, then double tap\.$/,
    );

    await open(player, 'Main task');
    await close(player);
    expect(await listen(player)).toMatch(/First, let's find the school\. Double tap to go on\.$/);
    await player.doubleTap();
    await open(player, 'Buildings', 'All buildings', 'School', 'School of', 'Lessons');
    expect([step(), stored()]).toEqual([10070, -6]);
    for (let i = 0; i < 3; i++) {
      await player.doubleTap();
      await player.wait(5000);
      await player.doubleTap();
      await player.wait(2000);
      await close(player);
    }
    expect(await listen(player)).toMatch('Well done!');
    expect(step()).toBe(-6);
    // One more double tap, by habit, pays for no fourth lesson.
    player.sent();
    await player.doubleTap();
    expect([player.heard(), player.sent()]).toEqual([expect.stringMatching(/^Pouring,costs 50 Coins/), []]);

    expect(await comeTo(player, 1000006)).toMatch('Somebody is hungry!');
    expect([step(), stored()]).toEqual([10021, 10021]);
    await open(player, 'Buildings', 'All buildings', 'Order Board');
    expect([player.panel, step(), stored()]).toEqual(['GamePlay', -4, -4]);
    await player.swipe('up');
    await open(player, 'All orders', '.*you have it all', 'Deliver');
    await close(player);

    await comeTo(player, 1000007);
    expect([step(), stored()]).toEqual([10100, 10100]);
    await open(player, 'Buildings', 'Build something new', 'Food', 'Snack Kitchen', 'Snack Kitchen');
    expect(await listen(player)).toMatch(/\nSnack Kitchen,/);
    expect([player.panel, step(), stored()]).toEqual(['MainUI', -8, -8]);
    await player.doubleTap();
    expect(await listen(player)).toMatch('You cut the ribbon.');

    expect(await comeTo(player, 1000010)).toMatch(/Your kitchen cooks.*\nOrders bring.*\nTake your time/);
    await player.doubleTap();
    await player.wait(2000);
    expect([step(), stored()]).toEqual([-7, -7]);

    await comeTo(player, 1000019);
    expect([step(), stored()]).toEqual([10038, 10038]);
    await open(player, 'Staff', 'Staff by score', 'Chestnut', 'About', 'Invite');
    await player.swipe('up');
    expect(await listen(player)).toMatch('Your team is growing');
    expect([player.panel, step(), stored()]).toEqual(['CardInfo', -3, -3]);
  },
);

// ---- by sight ----

async function press(player: Player, ...places: string[]): Promise<void> {
  for (const place of places) {
    await player.tap(place);
    await player.wait(2000);
  }
}

/** Touches the middle of the screen, where there is nothing but text. */
async function read(player: Player): Promise<void> {
  await player.fingers.longPress(50);
  await player.wait(500);
}

/** Presses where the hand points, this many times. The guide's words never hide it. */
async function follow(player: Player, times = 1): Promise<void> {
  for (let i = 0; i < times; i++) {
    const [hand] = game.RookieManager.cursorList;
    if (!hand) throw new Error(`No hand on ${player.panel} at ${step()}`);
    const place = hand.toStage(hand.width / 2, hand.height / 2);
    const box = stage.find('root.Scene2D.Other.TipsBox');
    const isHidden = !!box?.visible && place.y > box.y && place.y < box.y + box.height;
    expect(isHidden, `hand behind "${tips()}"`).toBe(false);
    await player.fingers.longPress(50, place);
    await player.wait(2000);
  }
}

/** Hands in one main task after the other, until this one is there. */
async function handIn(player: Player, next: number): Promise<void> {
  while (task() < next) {
    const before = task();
    player.servers.game.act('pat', accomplish);
    await player.wait(4000);
    await press(player, 'BottomUI.TaskBox.TaskBtn');
    while (player.panel === 'FunctionOpen') {
      // The task's reward waits until the news have been read.
      expect(player.toasts()).toEqual([]);
      const isLottery = player.node('LimitLottery').visible;
      await press(player, isLottery ? 'LimitLottery.BackButton' : 'FunctionOpen.Bottom.BackButton');
    }
    expect([player.panel, task()]).toEqual(['MainUI', before + 1]);
  }
}

/** The box of the guide. */
const tips = () => {
  const box = stage.find('root.Scene2D.Other.TipsBox');
  return box?.visible ? (box.child('Des') as Label).text : '';
};

test('by sight the guide leads from the first tap to the first new staff card', async () => {
  const player = await arrive(0);
  await press(player, 'Agreement.Bottom.ConfirmButton', 'Main.StartBtn', 'SelecCareer.ChooseButton');
  await player.wait(3000);
  expect(tips()).toBe('Welcome! Tap the task.');
  await follow(player);
  expect([task(), tips()]).toEqual([1000002, "First, let's see the school. Tap anywhere."]);
  await read(player);
  expect(tips()).toBe('Tap the school.');
  await follow(player, 2);
  expect([player.panel, tips(), stored()]).toEqual(['School', 'Study three times: enough for your first recipe.', -6]);
  await follow(player, 2);
  expect(tips()).toBe('Study: 1 of 3.');
  await follow(player, 4);
  expect(tips()).toBe('Well done! Close the lessons, then tap Research.');
  await read(player);
  expect([step(), tips()]).toEqual([-6, '']);
  await press(player, 'Study.CloseButton');
  expect(player.node('Main.Detail.Need.Box_3.ExeBtn').gray).toBe(false);
  await press(player, 'BackButton');

  await handIn(player, 1000006);
  expect([step(), stored(), tips()]).toEqual([10021, 10021, 'Somebody is hungry. Tap the order board.']);
  await follow(player);
  expect(player.panel).toBe('GamePlay');
  await press(player, 'GamePlay.BackButton');
  expect([player.panel, tips()]).toEqual(['GoodsOrder', 'Choose an order and deliver it.']);
  await press(player, 'Order.Bg_2.Reward.submitBtn');
  expect([step(), tips()]).toEqual([-4, '']);
  await press(player, 'Order.BackButton');

  await handIn(player, 1000007);
  expect(tips()).toBe('Time for a kitchen. Tap Build.');
  await follow(player);
  expect(tips()).toBe('Choose the Snack Kitchen.');
  await follow(player);
  expect(tips()).toBe('It costs nothing. Build it!');
  await follow(player);
  const tools = (home().getCurBuilding() as Building).sprite.child('List') as List;
  await player.tap(tools.cellAt(0)?.child('Button_BuildingList'));
  expect(home().getCurBuilding()).toBeDefined();
  await player.tap(tools.cellAt(2)?.child('Button_BuildingList'));
  await player.wait(1000);
  expect([player.panel, step(), tips()]).toEqual([
    'MainUI',
    10103,
    'Your first kitchen! Cut the ribbon when it is done.',
  ]);
  await read(player);
  expect([step(), stored()]).toEqual([-8, -8]);
  await player.wait(11_000);
  await player.tap(home().getBuildingByDataId(1008)?.sprite.child('Ribbon_Cutting_Button'));
  await player.wait(5000);

  await handIn(player, 1000010);
  for (const words of ['Your kitchen cooks, you decide what.', 'Orders bring coins', 'Take your time.']) {
    expect(tips()).toMatch(words);
    await read(player);
  }
  expect([step(), stored()]).toEqual([-7, -7]);

  await handIn(player, 1000019);
  expect(tips()).toBe('Somebody wants to work with you. Tap Staff.');
  await follow(player, 3);
  await press(player, 'Gain.CloseBtn');
  expect([stored(), tips()]).toEqual([-3, 'Your team is growing. The rest is up to you!']);
  await read(player);
  expect([player.panel, step(), tips()]).toEqual(['CardInfo', -3, '']);
});
