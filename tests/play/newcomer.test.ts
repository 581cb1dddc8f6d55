import { afterEach, expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import type { PanelKey } from '../../src/core/PanelConfig.ts';
import { type List, useRandom } from '../../src/engine/index.ts';
import type { Building } from '../../src/map/Building.ts';
import type { Player } from '../harness/player.ts';
import { cornerOf, home } from '../panels/main/town.ts';
import { openTo, phone, playerAt } from '../start/phone.ts';

afterEach(() => useRandom());

/** After the tutorial the player chooses sugar as a craft. Whatever chance decides goes well. */
async function arrive(mode: 0 | 1): Promise<Player> {
  useRandom(() => 0);
  return openTo(playerAt({ avatar: 102, name: 'Pat', tutorial: 4 }), `${phone}&istouch=${mode}`);
}

const task = () => game.RoleManager.getMainTaskInfo()?.currTaskId;

/** Rubs the sugar until the picture is made. */
async function rub(player: Player): Promise<void> {
  await player.wait(2500);
  for (let i = 0; i < 34; i++) await player.swipe(i % 2 ? 'left' : 'right');
  await player.wait(2000);
}

// ---- by ear ----

/** What comes in between, and goes on with a double tap. */
const passing: readonly (PanelKey | undefined)[] = ['RewardDialog', 'FunctionOpen', 'PlotDialog', 'Dialog'];

/** Swipes to each of these entries in turn, and opens it. */
async function choose(player: Player, ...entries: RegExp[]): Promise<void> {
  for (const entry of entries) {
    const passed: string[] = [];
    for (let heard = player.heard(); !entry.test(heard.split('\n').at(-1) ?? ''); heard = player.heard()) {
      if (passed.push(heard) > 30) throw new Error(`${player.panel} has no ${entry}, but\n${passed.join('\n')}`);
      await player.swipe('right');
    }
    await player.doubleTap();
    await player.wait(1500);
    for (let i = 0; i < 30 && passing.includes(player.panel); i++) {
      await player.doubleTap();
      await player.wait(1000);
    }
    if (player.panel === 'GamePlay') await player.swipe('up');
  }
}

/** Goes back to the main screen, and on from there. */
async function go(player: Player, ...entries: RegExp[]): Promise<void> {
  for (let levels = 0; levels < 8; levels++) await player.swipe('up');
  expect(player.panel).toBe('MainUI');
  await choose(player, ...entries);
}

const enter = (player: Player, building: RegExp, ...entries: RegExp[]) =>
  go(player, /^Buildings/, /^All buildings/, building, ...entries);

async function finish(player: Player, done: number): Promise<void> {
  expect(task()).toBe(done);
  await go(player, /^Main task.*done,double tap to collect/);
  expect(task()).toBe(done + 1);
}

async function study(player: Player, times: number): Promise<void> {
  await enter(player, /^School/, /^School of/, /^Lessons/);
  for (let i = 0; i < times; i++) await choose(player, /double tap to study/, /double tap to collect the points/);
}

async function research(player: Player): Promise<void> {
  await enter(player, /^School/, /^School of/, /^Research/);
  await rub(player);
  await choose(player, /^It worked/);
}

async function build(player: Player, house: RegExp, seconds: number): Promise<void> {
  await go(player, /^Buildings/, /^Build something new/, /^Production/, house, house);
  await player.wait(1000 * seconds);
  await enter(player, /double tap to cut the ribbon/);
}

const employ = (player: Player, house: RegExp, card: RegExp) => enter(player, house, /^Place 1,staff/, card);

async function make(player: Player, house: RegExp, product: RegExp, seconds: number, times = 1): Promise<void> {
  await enter(player, house, /^Place 1,products/);
  for (let i = 0; i < times; i++) {
    await choose(player, /^Free place/, product);
    await player.wait(1000 * seconds);
    await choose(player, /ready,double tap to collect/);
  }
}

async function deliver(player: Player, times: number): Promise<void> {
  await enter(player, /^Order Board/);
  for (let i = 0; i < times; i++) await choose(player, /^All orders/, /^Order for.*you have it all/, /^Hand over/);
}

const invite = (player: Player, card: RegExp) => go(player, /^Staff/, /^By score/, card, /^About/, /^Invite/);

const KITCHEN = /^Snack Kitchen/;
const GARDEN = /^Kitchen Garden/;
const FARM = /^Farmyard/;
const BENCH = /^Sugar Bench/;

test('by ear a new player comes from the first main task to a noodle house', async () => {
  const player = await arrive(1);
  await player.doubleTap();
  await player.doubleTap();
  await player.wait(100);
  await choose(player, /^Choose your craft/);

  await finish(player, 1000001);
  await study(player, 3);
  await finish(player, 1000002);
  await research(player);
  await finish(player, 1000003);
  await go(player, /^Buildings/, /^Build something new/, /^Leisure/);
  await finish(player, 1000004);
  await study(player, 5);
  await finish(player, 1000005);
  await deliver(player, 1);
  await choose(player, /^All orders/);
  expect(player.heard()).toMatch(/^The next order is on its way,/);
  await finish(player, 1000006);
  await build(player, KITCHEN, 10);
  await finish(player, 1000007);
  await employ(player, KITCHEN, /^Auntie Plum/);
  await finish(player, 1000008);
  await make(player, KITCHEN, /^Pancakes/, 40, 2);
  await finish(player, 1000009);

  await deliver(player, 2);
  await choose(player, /^Orders of the day/);
  await make(player, KITCHEN, /^Bowl of Rice/, 60, 2);
  await deliver(player, 1);
  await finish(player, 1000010);
  await build(player, GARDEN, 20);
  await finish(player, 1000011);
  await employ(player, GARDEN, /^Cousin Wren/);
  await make(player, GARDEN, /^Rice Ears/, 60);
  await finish(player, 1000012);
  await enter(player, KITCHEN, /^Upgrade/, /^Upgrade/);
  await finish(player, 1000013);
  // The skill games have tests of their own.
  player.servers.game.act('pat', ({ did }) => did('play', 3, true));
  await finish(player, 1000014);

  await make(player, GARDEN, /^Greens/, 60);
  await make(player, KITCHEN, /^Rice Ball/, 240, 2);
  await make(player, KITCHEN, /^Bowl of Rice/, 60, 2);
  await deliver(player, 4);
  await player.wait(120_000);
  await deliver(player, 1);
  await finish(player, 1000015);
  await build(player, FARM, 60);
  await finish(player, 1000016);
  await research(player);
  await finish(player, 1000017);
  await enter(player, /^Town Theatre/, /Double tap to repair it/, /^Town Theatre/);
  expect(player.panel).toBe('EntertainmentBuilding');
  await finish(player, 1000018);
  await invite(player, /^Chestnut/);
  await finish(player, 1000019);
  await go(player, /^Staff/, /^By score/, /^Chestnut/, /^About/, /^Practice/, /^Give/, /^now level 2,Give/);
  await finish(player, 1000020);

  await build(player, BENCH, 60);
  await employ(player, BENCH, /^Cousin Finch/);
  await employ(player, FARM, /^Chestnut/);
  await make(player, FARM, /^Honey/, 180);
  await make(player, BENCH, /^Sugar Rabbit/, 60, 2);
  await finish(player, 1000021);
  await make(player, GARDEN, /^Rice Ears/, 60);
  await finish(player, 1000022);
  await study(player, 2);
  await enter(player, /^School/, /^School of/, /^Level up/, /^Level up now/);
  await player.wait(3000);
  await finish(player, 1000023);
  await invite(player, /^Old Bamboo/);
  await finish(player, 1000024);
  await build(player, /^Noodle House/, 120);
  await finish(player, 1000025);
});

// ---- by sight ----

async function press(player: Player, ...places: string[]): Promise<void> {
  for (const place of places) {
    await player.tap(place);
    await player.wait(1500);
  }
}

async function visit(player: Player, building: number): Promise<void> {
  await player.fingers.longPress(50, cornerOf(building));
  await player.wait(1500);
}

async function handIn(player: Player, done: number): Promise<void> {
  expect(task()).toBe(done);
  await press(player, 'BottomUI.TaskBox.TaskBtn');
  if (player.panel === 'FunctionOpen') await press(player, 'FunctionOpen.Bottom.BackButton');
  expect([player.panel, task()]).toEqual(['MainUI', done + 1]);
}

async function learn(player: Player, times: number): Promise<void> {
  await visit(player, 1031);
  await press(player, 'Main.Function.StudyBtn');
  for (let i = 0; i < 2 * times; i++) await press(player, 'Study.Bg.List_4.0.Bottom.Button_List_4');
  await press(player, 'Study.CloseButton');
}

test('by sight a new player comes from the first main task to the first pancakes', async () => {
  const player = await arrive(0);
  await press(player, 'Agreement.Bottom.ConfirmButton', 'Main.StartBtn', 'SelecCareer.ChooseButton');
  await player.wait(3000);

  await handIn(player, 1000001);
  await learn(player, 3);
  await press(player, 'Main.Detail.Need.Box_3.ExeBtn');
  await rub(player);
  await press(player, 'Picture.CloseBtn', 'Picture.CloseBtn', 'BackButton');
  await handIn(player, 1000002);
  await handIn(player, 1000003);
  await press(player, 'RightUI.List_5.1.Button_List_5', 'RightUI.List_1.1.Button_List_1');
  await press(player, 'RightUI.Bg_2.List_2.0.Button_List_2', 'TopUI.BackButton');
  await handIn(player, 1000004);
  await learn(player, 5);
  await press(player, 'BackButton');
  await handIn(player, 1000005);
  await visit(player, 1004);
  await press(player, 'Order.Bg_2.Reward.submitBtn', 'Order.BackButton');
  await handIn(player, 1000006);

  await press(player, 'RightUI.List_5.1.Button_List_5', 'RightUI.Bg_2.List_2.0.Button_List_2');
  await press(player, 'BuildingInfo.CreateButton');
  const tools = (home().getCurBuilding() as Building).sprite.child('List') as List;
  await player.tap(tools.cellAt(2)?.child('Button_BuildingList'));
  await player.wait(11_000);
  await player.tap(home().getBuildingByDataId(1008)?.sprite.child('Ribbon_Cutting_Button'));
  // The town's gains are shown meanwhile.
  await player.wait(5000);
  await handIn(player, 1000007);

  await visit(player, 1008);
  const line = 'Production.List_8.0.UnLockBox';
  await press(player, 'GamePlay.BackButton', `${line}.Button_List_8`);
  await press(player, 'Post.Bg_2.List_7.0.Button_List_7', 'Post.CloseButton', 'Production.BackButton');
  await handIn(player, 1000008);
  await visit(player, 1008);
  for (let i = 0; i < 2; i++) {
    await press(player, `${line}.ProductListBtn`, 'ProductList.List_12.1.Button_List_12');
    await press(player, 'ProductList.ProductBtn', 'ProductList.CloseButton');
    await player.wait(40_000);
    await press(player, `${line}.ProductListBtn`);
  }
  await press(player, 'Production.BackButton');
  await handIn(player, 1000009);
});
