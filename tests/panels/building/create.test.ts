import { expect, test, vi } from 'vitest';
import { tellSurely } from '../../../server/features/winnings.ts';
import type { Place } from '../../../server/host/place.ts';
import { game } from '../../../src/core/game.ts';
import { clock, type List, type Node, stage } from '../../../src/engine/index.ts';
import type { Building } from '../../../src/map/Building.ts';
import type { BuildingUtil } from '../../../src/map/BuildingUtil.ts';
import type { BuildingInfoMessage } from '../../../src/net/proto.gen.ts';
import { item } from '../../../src/rules/things.ts';
import { expectConsole } from '../../harness/console.ts';
import { toMidnight } from '../../harness/midnight.ts';
import { Player } from '../../harness/player.ts';
import { KITCHEN, LAMP, PAVILION, TIMBER } from '../../harness/things.ts';
import { rebuild } from '../../map/living.ts';

/** Has only the buildings that everybody starts with. */
const newcomer: Place = { level: 3, task: 1000007, coins: 500, buildings: {}, items: {} };

const home = () => game.BuildingManager.getUtil('Home') as BuildingUtil;
const inHand = () => home().getCurBuilding() as Building;
const standing = (id: number) => game.SceneManager.getBuildingDataById(id);

/** Opens the catalogue of buildings over the main screen. */
async function open(player: Player): Promise<Player> {
  game.PanelManager.openPanel('CreateBuilding', undefined, 'MainUI');
  await player.wait(0);
  return player;
}

/** The names of the first two houses in the catalogue. */
const houses = (player: Player) => [0, 1].map((house) => player.texts(`RightUI.Bg_2.List_2.${house}`)[0]);

/** Taps one of the buttons over the building that is being placed: 0 cancels, 1 flips it, 2 confirms. */
const use = (player: Player, tool: number) => {
  const cell = (inHand().sprite.child('List') as List).cellAt(tool) as Node;
  return player.tap(cell.child('Button_BuildingList'));
};

/** By sight: chooses a house and puts it on the map, without confirming yet. */
async function place(player: Player, house = 0): Promise<void> {
  await player.tap(`RightUI.Bg_2.List_2.${house}.Button_List_2`);
  await player.tap('BuildingInfo.CreateButton');
}

// ---- by ear ----

test('by ear, the player builds the first kitchen, and an extra double tap sends no second request', async () => {
  const player = await open(await Player.blind(newcomer));
  expect(player.heard()).toBe('What shall we build? Your buildings score 60,Food，new');
  await player.doubleTap();
  expect(player.heard()).toBe('Snack Kitchen，new');
  await player.doubleTap();
  expect(player.heard()).toBe(
    'Snack Kitchen,takes 10 seconds,double tap to build it,Swipe up to go back,about it,' +
      'Pancakes, rice and whatever the street is hungry for.',
  );
  player.sent();
  const answer = player.servers.game.hold('S2C_BuildingConstruction');
  await player.doubleTap();
  await player.doubleTap();
  expect([player.sent(), player.played().at(-1)]).toEqual([['C2S_BuildingConstruction'], 'refuse']);
  answer();
  await player.wait(0);
  expect(player.heard()).toBe('The builders are at work,takes 10 seconds,then cut the ribbon');
  await player.wait(6000);
  expect([player.panel, standing(KITCHEN)?.state]).toEqual(['MainUI', 1]);
  expect(player.heard()).toMatch(/^Snack Kitchen,under construction,/);
  await open(player);
  await player.doubleTap();
  expect(player.heard()).not.toContain('Snack Kitchen');
});

test('a building without a construction time is finished at once', async () => {
  const player = await open(await Player.blind(newcomer));
  await player.swipe('right');
  await player.swipe('right');
  for (let taps = 0; taps < 3; taps++) await player.doubleTap();
  expect(player.heard()).toMatch(/\nStone Lamp,costs 60 Coins,double tap .*\nDone, it stands in town$/);
  expect(standing(LAMP)?.state).toBe(0);
});

test('by ear, a decoration is placed where it leaves room for houses', async () => {
  const player = await Player.blind({ level: 9 });
  await rebuild(player, (role) => void role.terrains.push(1003));
  const hasSite = () => home().isPositionValid(38, 43, { width: 3, height: 3 });
  expect(hasSite()).toBe(true);
  home().setBuildingTypes(game.BuildingManager.initBuildingByType(4).filter(({ id }) => id === LAMP));
  home().setBuildingIndex(0);
  expect(home().findAndPlaceBuilding(true)).not.toEqual({ x: -1, y: -1 });
  expect(hasSite()).toBe(true);
});

test('touch exploration finds the tabs, the houses, the score and the description of a house', async () => {
  const player = await open(await Player.blind(newcomer));
  await player.swipe('right');
  await player.swipe('right');
  await player.doubleTap();
  await player.doubleTap();
  player.heard();
  // On its way over other houses a finger would leave this one.
  await player.fingers.drag({ x: 320, y: 1300 }, { x: 480, y: 1160 }, { ms: 1000 });
  expect(player.heard()).toContain('Stone Lamp,costs 60 Coins,');
  // The open description covers none of the tabs.
  await player.explore('RightUI.List_1.2');
  expect(player.heard()).toMatch(/\nDecor[^\n]*$/);
  await player.explore('RightUI.List_1.0');
  await player.doubleTap();
  await player.explore('RightUI.Bg_2.List_2.1', 'RightUI.List_1.1', 'BottomUI.ScoreBtn', 'TopUI.QueryBtn');
  expect(player.heard().split('\n')).toEqual(
    expect.arrayContaining(['Kitchen Garden,locked', 'Leisure', 'Your buildings score 60', 'How to play']),
  );
});

test('touch exploration finds the house under the finger, even while the main task asks for another one', async () => {
  const player = await Player.blind({ ...newcomer, task: 1000011 });
  game.RookieManager.isSent = true;
  await open(player);
  await player.explore('RightUI.Bg_2.List_2.0');
  expect(player.heard()).toMatch(/\nSnack Kitchen[^\n]*$/);
});

test('by ear, hearing about a building counts as viewing it for the main task', async () => {
  const player = await open(await Player.blind({ ...newcomer, task: 1000004 }));
  await player.swipe('right');
  player.sent();
  await player.doubleTap();
  expect(player.asked('C2S_ViewBuildingInfo')).toEqual({ building_id: PAVILION });
  await player.swipe('right');
  expect(player.sent()).toEqual(['C2S_ViewBuildingInfo', 'C2S_MainTask_SetStatus']);
});

// ---- by sight ----

test('by sight, the player moves, flips and confirms the new building', async () => {
  const player = await open(await Player.sighted(newcomer));
  expect(houses(player)).toEqual(['Snack Kitchen', 'Kitchen Garden']);
  await place(player);
  expect([home().getGridRoot().visible, player.node('TopUI').y < 0]).toEqual([true, true]);
  const { x, y } = inHand();
  await player.fingers.drag(home().getWorldPositionByGrid(x, y), home().getWorldPositionByGrid(x - 2, y - 1));
  expect(inHand()).toMatchObject({ x: x - 2, y: y - 1 });
  await use(player, 1);
  expect(inHand().isFlip).toBe(true);
  await use(player, 2);
  expect(player.asked('C2S_BuildingConstruction')).toEqual({
    building_id: KITCHEN,
    location: { x: x - 2, y: y - 1 },
  });
  expect([player.panel, home().getGridRoot().visible, inHand()]).toEqual(['MainUI', false, undefined]);
  expect(home().getBuildingByDataId(KITCHEN)).toMatchObject({ x: x - 2, y: y - 1 });
  await open(player);
  await player.wait(200);
  expect([player.node('TopUI').y, houses(player)[0]]).toEqual([0, 'Kitchen Garden']);
});

test('a quick second tap on "Build" does not move the new building; a later tap there does', async () => {
  const player = await open(await Player.sighted(newcomer));
  await player.tap('RightUI.Bg_2.List_2.0.Button_List_2');
  const button = player.node('BuildingInfo.CreateButton');
  const finger = button.toStage(button.width / 2, button.height / 2);
  await player.fingers.tap(button);
  const { x, y } = inHand();
  // Moves the map, so that there is free ground where the button was.
  const free = home().getWorldPositionByGrid(x - 4, y);
  const map = home().getGridRoot().parentNode?.parentNode as Node;
  Object.assign(map, { x: map.x + finger.x - free.x, y: map.y + finger.y - free.y });
  // The first tap was 350 milliseconds ago.
  for (const kind of ['down', 'up'] as const) stage.touch(kind, 1, finger.x, finger.y, clock.now - 200);
  expect(inHand()).toMatchObject({ x, y });
  await player.wait(200);
  await player.fingers.drag(finger, finger);
  expect(inHand()).toMatchObject({ x: x - 4, y });
});

test('cancelling the new building leads back to the catalogue', async () => {
  const player = await open(await Player.sighted(newcomer));
  await place(player);
  await use(player, 0);
  expect([inHand(), home().getGridRoot().visible, player.panel]).toEqual([undefined, false, 'CreateBuilding']);
  expect([player.node('TopUI').y, player.node('BuildingInfo').visible, player.sent()]).toEqual([0, false, []]);
});

test('a reward opens only after the new building has left the hand', async () => {
  const player = await open(await Player.sighted(newcomer));
  await place(player);
  await player.change((turn) => void tellSurely(turn, item(TIMBER, 1)));
  await player.wait(2000);
  expect(player.panel).toBe('CreateBuilding');
  await use(player, 0);
  await player.wait(1000);
  expect(player.panel).toBe('RewardDialog');
});

test('after the announcement of a new level, the new building is still in the hand and can be confirmed', async () => {
  const player = await open(await Player.sighted(newcomer));
  await place(player);
  await player.openOver('FunctionOpen', 1, 4);
  await player.wait(1000);
  await player.tap('FunctionOpen.Bottom.BackButton');
  await player.wait(500);
  await use(player, 2);
  expect(player.sent()).toContain('C2S_BuildingConstruction');
});

test('the catalogue stays at the right edge when the window changes its size', async () => {
  const player = await open(await Player.sighted(newcomer));
  await player.tap('RightUI.Bg_2.List_2.0.Button_List_2');
  const right = (part: string) => {
    const node = player.node(part);
    return Math.round(stage.width - node.toStage(node.width, 0).x);
  };
  for (const [width, height] of [
    [834, 1112],
    [390, 844],
  ] as const) {
    stage.fit(width, height);
    expect([right('RightUI'), right('BuildingInfo')].every((gap) => gap >= 0 && gap < 20)).toBe(true);
  }
});

test('the description of a house closes at a tap outside it, but not at one inside', async () => {
  const player = await open(await Player.sighted(newcomer));
  await player.tap('RightUI.Bg_2.List_2.0.Button_List_2');
  expect(player.texts('BuildingInfo')).toEqual(expect.arrayContaining(['Snack Kitchen', '10s', 'Build']));
  await player.tap('BuildingInfo.Bg');
  expect(player.node('BuildingInfo').visible).toBe(true);
  await player.fingers.longPress(50, { x: 200, y: 1200 });
  expect(player.node('BuildingInfo').visible).toBe(false);
});

// ---- the ribbon ----

async function buildByEar(player: Player): Promise<void> {
  for (let taps = 0; taps < 3; taps++) await player.doubleTap();
}

async function cutByEar(player: Player): Promise<void> {
  // The player hears it without doing anything.
  expect(player.heard()).toMatch(/\nSnack Kitchen,the work is done,double tap to cut the ribbon$/);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^You cut the ribbon/);
}

async function buildBySight(player: Player): Promise<void> {
  await place(player);
  await use(player, 2);
}

const cutBySight = (player: Player) =>
  player.tap(home().getBuildingByDataId(KITCHEN)?.sprite.child('Ribbon_Cutting_Button'));

test.each([
  ['by ear', Player.blind, buildByEar, cutByEar],
  ['by sight', Player.sighted, buildBySight, cutBySight],
])('%s, the kitchen is finished once the player has cut the ribbon', async (_, comes, build, cut) => {
  const player = await open(await comes(newcomer));
  await build(player);
  await player.wait(11_000);
  expect([player.panel, standing(KITCHEN)?.state]).toEqual(['MainUI', 1]);
  await cut(player);
  expect([standing(KITCHEN)?.state, player.played()]).toEqual([0, expect.arrayContaining(['opened'])]);
});

// ---- what is refused ----

/** The server knows of a kitchen, the client doesn't. */
function hideKitchen(player: Player): void {
  expectConsole('Received Error Message');
  player.servers.game.act('pat', ({ role }) => {
    const [first] = role.buildings as [BuildingInfoMessage];
    role.buildings.push({ ...first, building_seq_id: 99, building_id: KITCHEN, location: { x: 1, y: 1 } });
  });
}

test('by ear, a refused building leaves the map, and the player can build something else', async () => {
  const player = await open(await Player.blind(newcomer));
  hideKitchen(player);
  for (let taps = 0; taps < 3; taps++) await player.doubleTap();
  expect(player.heard()).toMatch(/\nYou already have this\.$/);
  expect([inHand(), player.panel]).toEqual([undefined, 'CreateBuilding']);
  await player.swipe('up');
  await player.swipe('up');
  await player.swipe('left');
  await player.swipe('left');
  for (let taps = 0; taps < 3; taps++) await player.doubleTap();
  expect(standing(LAMP)).toBeDefined();
});

test('by sight, a refused building leaves the map, and the player can build something else', async () => {
  const player = await open(await Player.sighted(newcomer));
  hideKitchen(player);
  await place(player);
  await use(player, 2);
  // The catalogue slides back.
  await player.wait(300);
  expect([inHand(), home().getGridRoot().visible, player.panel]).toEqual([undefined, false, 'CreateBuilding']);
  await player.tap('RightUI.List_1.2.Button_List_1');
  await place(player);
  await use(player, 2);
  expect([player.panel, standing(LAMP)?.state]).toEqual(['MainUI', 0]);
});

test('a building that the server accepts after the player has left still appears on the map', async () => {
  const player = await open(await Player.sighted(newcomer));
  await place(player);
  const answer = player.servers.game.hold('S2C_BuildingConstruction');
  await use(player, 2);
  game.PanelManager.closeAllPanel();
  expect([inHand(), home().getBuildingByDataId(KITCHEN)]).toEqual([undefined, undefined]);
  answer();
  await player.wait(100);
  expect(home().getBuildingByDataId(KITCHEN)?.id).toBe(standing(KITCHEN)?.id);
});

test('by ear, a building whose reply was lost with the connection is not offered again', async () => {
  const player = await open(await Player.blind(newcomer));
  player.servers.game.hold('S2C_BuildingConstruction');
  for (let taps = 0; taps < 3; taps++) await player.doubleTap();
  player.heard();
  player.servers.game.close();
  await player.wait(8000);
  expect(standing(KITCHEN)?.state).toBe(1);
  expect(player.heard()).toMatch(/\nConnected again.*\nKitchen Garden,locked$/);
});

test.each(['blind', 'sighted'] as const)('midnight does not close the description for a %s player', async (sense) => {
  const player = await open(await Player[sense](newcomer));
  await toMidnight(player);
  if (sense === 'blind') for (let taps = 0; taps < 2; taps++) await player.doubleTap();
  else await player.tap('RightUI.Bg_2.List_2.0.Button_List_2');
  player.heard();
  await player.wait(8000);
  expect([player.node('BuildingInfo').visible, player.heard()]).toEqual([true, '']);
});

test('by sight, a building whose reply was lost with the connection is not offered again', async () => {
  const player = await open(await Player.sighted(newcomer));
  await place(player);
  player.servers.game.hold('S2C_BuildingConstruction');
  await use(player, 2);
  player.servers.game.close();
  await player.wait(5000);
  expect([player.panel, houses(player)[0], player.node('TopUI').y]).toEqual(['CreateBuilding', 'Kitchen Garden', 0]);
});

/** Opens a tab and taps its last house; returns the message that this shows. */
async function pressLast(player: Player, tab: number): Promise<string[]> {
  await player.tap(`RightUI.List_1.${tab}.Button_List_1`);
  const list = player.node<List>('RightUI.Bg_2.List_2');
  list.scrollTo(list.array.length - 1);
  await player.tap(list.cellAt(list.array.length - 1)?.child('Button_List_2'));
  return player.toasts().slice(-1);
}

test('a locked building says what unlocks it', async () => {
  const beginner = await open(await Player.sighted(newcomer));
  expect(beginner.texts('RightUI.Bg_2')).toContain('Main task first');
  const player = await open(await Player.sighted({ ...newcomer, task: 1000021 }));
  expect(player.texts('RightUI.Bg_2')).toContain('From level 4');
  // The first one needs another craft, the second one a higher level.
  expect(await pressLast(player, 0)).toEqual(['This one needs the Dough craft']);
  expect(player.texts('RightUI.Bg_2')).toContain('Dough craft');
  expect(await pressLast(player, 1)).toEqual(['Reach player level 12']);
  expect(player.node('BuildingInfo').visible).toBe(false);
});

test('by ear, a locked house names the craft that it needs', async () => {
  const player = await open(await Player.blind({ ...newcomer, task: 1000021 }));
  await player.doubleTap();
  await player.swipe('left');
  expect(player.heard()).toMatch(/\nFigure Bench,locked,This one needs the Dough craft$/);
});

test("a player who can't pay hears what is missing and where to get it", async () => {
  const player = await open(await Player.blind({ ...newcomer, task: 1000021, coins: 200 }));
  await player.doubleTap();
  for (let i = 0; i < 20 && !player.heard().startsWith('Farmyard'); i++) await player.swipe('right');
  await player.doubleTap();
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Missing 100 Coins: .*\. 3 Timber: /);
  expect([player.toasts().at(-1), player.sent()]).toEqual(['Some materials are missing', []]);
});

test('in a town without free ground nothing is built, and the player hears why', async () => {
  const player = await open(await Player.blind({ ...newcomer, level: 12, coins: 90_000, task: 1000021 }));
  vi.spyOn(home(), 'findAndPlaceBuilding').mockReturnValue({ x: -1, y: -1 });
  for (let taps = 0; taps < 3; taps++) await player.doubleTap();
  expect(player.heard()).toMatch(/There's no room left. Clear some land first$/);
  expect(player.sent()).toEqual([]);
});
