import { afterEach, expect, test } from 'vitest';
import { row } from '../../server/turn/tables.ts';
import { game } from '../../src/core/game.ts';
import { useRandom } from '../../src/engine/index.ts';
import type { Player } from '../harness/player.ts';
import { PANCAKES, RICE_BALL, SCHOOL } from '../harness/things.ts';
import { openTo, phone, playerAt } from '../start/phone.ts';
import { Ear, toHandOver } from './ear.ts';
import { Eye } from './eye.ts';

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

/** Seconds that a dish takes. */
const timeOf = (dish: number): number => row('ProductsCostCfg', dish).time;

// ---- by ear ----

/** Goes back to the main screen, and on from there. */
async function go(ear: Ear, ...entries: RegExp[]): Promise<void> {
  if (!(await ear.go(...entries))) throw new Error(`${ear.player.panel} has not all of ${entries}, but ${ear.here}`);
}

const enter = (ear: Ear, building: RegExp, ...entries: RegExp[]) =>
  go(ear, /^Buildings/, /^All buildings/, building, ...entries);

/** Goes on from where the player is. */
async function choose(ear: Ear, ...entries: RegExp[]): Promise<void> {
  if (!(await ear.open(...entries))) throw new Error(`${ear.player.panel} has not all of ${entries}, but ${ear.here}`);
}

async function finish(ear: Ear, done: number): Promise<void> {
  expect(task()).toBe(done);
  await go(ear, /^Main task.*done,double tap to collect/);
  expect(task()).toBe(done + 1);
}

async function study(ear: Ear, times: number): Promise<void> {
  await enter(ear, /^School/, /^School of/, /^Lessons/);
  for (let i = 0; i < times; i++) await choose(ear, /double tap to study/, /double tap to collect the points/);
}

async function research(ear: Ear): Promise<void> {
  await enter(ear, /^School/, /^School of/, /^Research/);
  await rub(ear.player);
  await choose(ear, /^It worked/);
}

async function build(ear: Ear, house: RegExp, seconds: number): Promise<void> {
  await go(ear, /^Buildings/, /^Build something new/, /^Food/, house, house);
  await ear.player.wait(1000 * seconds);
  await enter(ear, /double tap to cut the ribbon/);
}

const employ = (ear: Ear, house: RegExp, card: RegExp) => enter(ear, house, /^Line 1,staff/, card);

async function make(ear: Ear, house: RegExp, product: RegExp, seconds: number, times = 1): Promise<void> {
  await enter(ear, house);
  for (let i = 0; i < times; i++) {
    await choose(ear, /^Line 1,products/, product);
    await ear.player.wait(1000 * seconds);
    await choose(ear, /^Line 1,products,1 done/, /ready,double tap to collect/);
    await ear.back();
  }
}

async function deliver(ear: Ear, times: number): Promise<void> {
  await enter(ear, /^Order Board/);
  for (let i = 0; i < times; i++) await choose(ear, ...toHandOver(ear.here));
}

const invite = (ear: Ear, card: RegExp) => go(ear, /^Staff/, /^Staff by score/, card, /^About/, /^Invite/);

const KITCHEN = /^Snack Kitchen/;
const GARDEN = /^Kitchen Garden/;
const FARM = /^Farmyard/;
const BENCH = /^Sugar Bench/;

test('by ear a new player gets from the first main task to the Noodle House', async () => {
  const player = await arrive(1);
  await player.doubleTap();
  await player.doubleTap();
  await player.wait(8000);
  const ear = new Ear(player);
  await choose(ear, /^Choose your craft/);

  await finish(ear, 1000001);
  await study(ear, 3);
  await finish(ear, 1000002);
  await research(ear);
  await finish(ear, 1000003);
  await go(ear, /^Buildings/, /^Build something new/, /^Leisure/);
  await finish(ear, 1000004);
  await study(ear, 5);
  await finish(ear, 1000005);
  await deliver(ear, 1);
  // The next order that can be delivered is read at once.
  expect(ear.here).toMatch(/,you have it all,/);
  expect(await ear.find(/^The next order comes in 1 minute \d+ seconds/)).toBeDefined();
  await finish(ear, 1000006);
  await build(ear, KITCHEN, 10);
  await finish(ear, 1000007);
  await employ(ear, KITCHEN, /^Auntie Plum/);
  await finish(ear, 1000008);
  await make(ear, KITCHEN, /^Pancakes/, timeOf(PANCAKES), 2);
  await finish(ear, 1000009);

  await deliver(ear, 2);
  await choose(ear, /^Orders of the day/);
  await make(ear, KITCHEN, /^Bowl of Rice/, 60, 2);
  await deliver(ear, 1);
  await finish(ear, 1000010);
  await build(ear, GARDEN, 20);
  await finish(ear, 1000011);
  await employ(ear, GARDEN, /^Cousin Wren/);
  await make(ear, GARDEN, /^Rice Ears/, 60);
  await finish(ear, 1000012);
  await enter(ear, KITCHEN, /^Upgrade/, /^Upgrade/);
  await finish(ear, 1000013);
  // The skill games have tests of their own.
  await player.change(({ did }) => did('play', 3, true));
  await finish(ear, 1000014);

  await make(ear, GARDEN, /^Greens/, 60);
  await make(ear, KITCHEN, /^Rice Ball/, timeOf(RICE_BALL), 2);
  await make(ear, KITCHEN, /^Bowl of Rice/, 60, 2);
  await deliver(ear, 4);
  await player.wait(120_000);
  await deliver(ear, 1);
  await finish(ear, 1000015);
  await build(ear, FARM, 60);
  await finish(ear, 1000016);
  await research(ear);
  await finish(ear, 1000017);
  await enter(ear, /^Town Theatre/, /Double tap to repair it/, /^Town Theatre/);
  expect(player.panel).toBe('EntertainmentBuilding');
  await finish(ear, 1000018);
  await invite(ear, /^Chestnut/);
  await finish(ear, 1000019);
  await go(ear, /^Staff/, /^Staff by score/, /^Chestnut/, /^About/, /^Practice/, /^Give/, /^now level 2,Give/);
  await finish(ear, 1000020);

  await build(ear, BENCH, 60);
  await employ(ear, BENCH, /^Cousin Finch/);
  await employ(ear, FARM, /^Chestnut/);
  await make(ear, FARM, /^Honey/, 180);
  await make(ear, BENCH, /^Sugar Rabbit/, 60);
  await finish(ear, 1000021);
  await make(ear, GARDEN, /^Rice Ears/, 60);
  await finish(ear, 1000022);
  await study(ear, 2);
  await enter(ear, /^School/, /^School of/, /^Level up/, /^Level up now/);
  await player.wait(3000);
  await finish(ear, 1000023);
  await invite(ear, /^Old Bamboo/);
  await finish(ear, 1000024);
  await build(ear, /^Noodle House/, 120);
  await finish(ear, 1000025);
});

// ---- by sight ----

/** When the previous main task was handed in. */
let since = 0;

/** A player waits for it six minutes at most. */
async function handIn(eye: Eye, done: number): Promise<void> {
  expect(task()).toBe(done);
  const now = eye.player.time.now();
  expect((now - since) / 60_000, `minutes for ${done}`).toBeLessThan(6);
  since = now;
  await eye.press('BottomUI.TaskBox.TaskBtn');
  expect([eye.player.panel, task()]).toEqual(['MainUI', done + 1]);
}

/** Takes some lessons: each is begun and collected at the same button. */
async function learn(eye: Eye, times: number): Promise<void> {
  await eye.visit(SCHOOL);
  await eye.press('Main.Function.StudyBtn');
  for (let i = 0; i < 2 * times; i++) await eye.press('Study.Bg.List_4.0.Bottom.Button_List_4');
}

async function findOut(eye: Eye): Promise<void> {
  await eye.press('Main.Detail.Need.Box_3.ExeBtn');
  await rub(eye.player);
  await eye.press('Picture.CloseBtn', 'BackButton');
}

async function meet(eye: Eye, page: 'SelectBtn_1' | 'SelectBtn_2', name: string): Promise<void> {
  await eye.press('BottomUI.Bg.List_1.0.Button_List_1', page);
  await eye.press(`${eye.row('List.List_2', name)}.Button_List_2`);
}

async function recruit(eye: Eye, name: string): Promise<void> {
  await meet(eye, 'SelectBtn_2', name);
  await eye.press('RecruitBtn', 'Gain.CloseBtn', 'BackButton', 'BackButton');
}

test('by sight a new player gets from the first main task to the Noodle House', async () => {
  const player = await arrive(0);
  const eye = new Eye(player);
  await eye.press('Agreement.Bottom.ConfirmButton', 'Main.StartBtn', 'SelecCareer.ChooseButton');
  await player.wait(3000);
  since = player.time.now();

  await handIn(eye, 1000001);
  await learn(eye, 3);
  await eye.press('Study.CloseButton');
  await findOut(eye);
  await handIn(eye, 1000002);
  await handIn(eye, 1000003);
  await eye.press('RightUI.List_5.1.Button_List_5', 'RightUI.List_1.1.Button_List_1');
  await eye.press('RightUI.Bg_2.List_2.0.Button_List_2', 'TopUI.BackButton');
  await handIn(eye, 1000004);
  await learn(eye, 5);
  await eye.press('Study.CloseButton', 'BackButton');
  await handIn(eye, 1000005);
  await eye.deliver();
  await handIn(eye, 1000006);
  await eye.build('Snack Kitchen', 10);
  await handIn(eye, 1000007);
  await eye.employ(1008, 'Auntie Plum');
  await handIn(eye, 1000008);
  await eye.make(1008, 'Pancakes', timeOf(PANCAKES), 2);
  await handIn(eye, 1000009);

  await eye.deliver();
  await eye.make(1008, 'Bowl of Rice', 60, 2);
  await eye.deliver();
  await handIn(eye, 1000010);
  await eye.build('Kitchen Garden', 20);
  await handIn(eye, 1000011);
  await eye.employ(1009, 'Cousin Wren');
  await eye.make(1009, 'Rice Ears', 60);
  await handIn(eye, 1000012);
  await eye.visit(1008);
  await eye.press('OpenUpgradeBtn', 'UpgradeBtn');
  await player.wait(3000);
  await eye.press('BackButton');
  await handIn(eye, 1000013);
  await player.change(({ did }) => did('play', 3, true));
  await handIn(eye, 1000014);

  const errands = [
    () => eye.deliver(),
    () => eye.make(1008, 'Pancakes', timeOf(PANCAKES), 2),
    () => eye.deliver(),
    () => eye.make(1008, 'Bowl of Rice', 60, 2),
    () => eye.deliver(),
    () => eye.make(1009, 'Greens', 60),
    () => eye.make(1008, 'Rice Ball', timeOf(RICE_BALL), 2),
    () => eye.deliver(),
  ];
  for (const run of errands) if (!game.TaskManager.isMainTaskFinish()) await run();
  await handIn(eye, 1000015);
  await eye.build('Farmyard', 60);
  await handIn(eye, 1000016);
  await eye.visit(SCHOOL);
  await findOut(eye);
  await handIn(eye, 1000017);
  await eye.visit(1001);
  await player.tap(eye.over(1001, 'BubbleBox', 'BuildingFixButton'));
  await eye.press('ConsumeBox.ConfirmButton');
  await player.wait(3000);
  await handIn(eye, 1000018);
  await recruit(eye, 'Chestnut');
  await handIn(eye, 1000019);
  await meet(eye, 'SelectBtn_1', 'Chestnut');
  await eye.press('Info.Box_1.UpgradeBtn', 'Experience.ConfirmBtn', 'Experience.ConfirmBtn');
  await eye.press('Experience.CloseButton', 'BackButton', 'BackButton');
  await handIn(eye, 1000020);

  await eye.build('Sugar Bench', 60);
  await eye.employ(1025, 'Cousin Finch');
  await eye.employ(1010, 'Chestnut');
  await eye.make(1010, 'Honey', 180);
  await eye.make(1025, 'Sugar Rabbit', 60);
  await handIn(eye, 1000021);
  await eye.make(1009, 'Rice Ears', 60);
  await handIn(eye, 1000022);
  await learn(eye, 2);
  await eye.press('Study.CloseButton', 'Main.Function.OpenUpgradeBtn', 'Upgrade.Bg.Info.UpgradeBtn');
  await player.wait(3000);
  await eye.press('UpgradeResult.ConfirmBtn', 'Study.CloseButton', 'BackButton');
  await handIn(eye, 1000023);
  await recruit(eye, 'Old Bamboo');
  await handIn(eye, 1000024);
  await eye.build('Noodle House', 120);
  await handIn(eye, 1000025);
});
