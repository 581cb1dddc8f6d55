import { expect, onTestFinished, test } from 'vitest';
import { tellSurely } from '../../../server/features/winnings.ts';
import { place } from '../../../server/host/place.ts';
import { game } from '../../../src/core/game.ts';
import { type List, type Node, stage } from '../../../src/engine/index.ts';
import type { Building } from '../../../src/map/Building.ts';
import type { MainUICtrl } from '../../../src/panels/main/MainUICtrl.ts';
import { item } from '../../../src/rules/things.ts';
import { Player } from '../../harness/player.ts';
import { FLOWERS, GARDEN, KITCHEN, THEATRE, TIMBER } from '../../harness/things.ts';
import { building, cornerOf, home, learnAll, settle } from './town.ts';
import '../../harness/exact.ts';

/** A kitchen, a garden that is being built, and the theatre. */
async function withTown(player: Player): Promise<Player> {
  const build_time = game.ServerTimeManager.serverTime / 1000;
  await settle(player, [
    building(1, KITCHEN, 30, 30),
    building(2, GARDEN, 30, 26, { state: 1, build_time }),
    building(3, THEATRE, 18, 30),
  ]);
  return player;
}

/** Whether the bars at the edges show. */
const hasBars = (player: Player): boolean => player.node('BottomUI').y === 1560;

const inHand = () => home().getCurBuilding();

// ---- the bars ----

test('the bars slide away after twenty seconds without a touch, and come back at the next one', async () => {
  const player = await Player.sighted();
  await settle(player, []);
  await player.wait(16_000);
  expect(hasBars(player)).toBe(true);
  await player.wait(5000);
  expect(hasBars(player)).toBe(false);
  const left = () => player.node('LeftUI').x;
  const away = left();
  (game.PanelManager.curCtrl as MainUICtrl).refresh();
  expect(left()).toBe(away);
  await player.fingers.longPress(50, { x: 360, y: 700 });
  expect(hasBars(player)).toBe(true);
  // Time spent moving buildings doesn't count.
  await player.tap('RightUI.List_5.0.Button_List_5');
  await player.wait(25_000);
  await player.tap('BackMainBtn');
  await player.wait(15_000);
  expect(hasBars(player)).toBe(true);
});

test.each([
  ['where a button was', 700, 'MainUI'],
  ['elsewhere', 400, 'Product'],
])('while the bars are away, a tap on a house %s, at %i, leads to %s', async (_, x, panel) => {
  const player = await withTown(await Player.sighted());
  await learnAll(player);
  await player.fingers.drag(cornerOf(KITCHEN), { x, y: 1100 });
  await player.wait(21_000);
  await player.fingers.longPress(50, home().getWorldPositionByGrid(30, 30));
  expect(player.panel).toBe(panel);
});

test('on a tablet the bars are at the edges, even after it is turned', async () => {
  const player = await Player.sighted();
  const left = (width: number, height: number) => {
    stage.fit(width, height);
    return Math.round(player.node('LeftUI').toStage(0, 0).x);
  };
  expect([left(834, 1112), left(1112, 834), left(720, 1560)]).toEqual([8, 8, 0]);
});

test('hidden bars stay out of sight when the window grows', async () => {
  const player = await Player.sighted();
  onTestFinished(() => void stage.fit(720, 1560));
  await player.tap('RightUI.List_5.0.Button_List_5');
  await player.wait(200);
  stage.fit(1440, 900);
  const ends = ['LeftUI', 'RightUI']
    .map((name) => player.node(name))
    .map((bar) => [bar.toStage(0, 0).x, bar.toStage(bar.width, 0).x]);
  expect([(ends[0]?.[1] ?? 1) <= 0, (ends[1]?.[0] ?? 0) >= stage.width]).toEqual([true, true]);
  await player.tap('BackMainBtn');
  await player.wait(200);
  expect(Math.round(player.node('LeftUI').toStage(0, 0).x)).toBe(8);
});

test('by ear: the bars always stay', async () => {
  const player = await Player.blind();
  await player.wait(60_000);
  expect(hasBars(player)).toBe(true);
});

// ---- moving buildings ----

test('holding a building for a second and a half picks it up', async () => {
  const player = await withTown(await Player.sighted());
  await learnAll(player);
  // A shorter touch is only a slow tap.
  await player.fingers.longPress(1200, cornerOf(KITCHEN));
  expect([home().getGridRoot().visible, player.panel]).toEqual([false, 'Product']);
  game.PanelManager.closeAllPanel();
  await player.wait(500);
  const at = cornerOf(KITCHEN);
  stage.touch('down', 1, at.x, at.y);
  await player.wait(200);
  // No finger lies quite still, and the map moves with it.
  stage.touch('move', 1, at.x + 70, at.y);
  await player.wait(1400);
  expect([home().getGridRoot().visible, hasBars(player)]).toEqual([true, false]);
  expect(inHand()).toMatchObject({ id: 1, x: 30, y: 30 });
  const free = home().getWorldPositionByGrid(29, 22);
  stage.touch('move', 1, free.x, free.y);
  stage.touch('up', 1, free.x, free.y);
  await player.wait(0);
  expect(inHand()).toMatchObject({ x: 29, y: 22 });
});

test('a building can be touched at its roof, too, but not beside it', async () => {
  const player = await withTown(await Player.sighted());
  await learnAll(player);
  cornerOf(KITCHEN);
  const at = (x: number, y: number) => home().getBuildingById(1)?.sprite.toStage(x, y) as { x: number; y: number };
  await player.fingers.longPress(50, at(-150, -220));
  expect(player.panel).toBe('MainUI');
  await player.fingers.longPress(1600, at(0, -260));
  expect(inHand()?.id).toBe(1);
  await player.tap('BackMainBtn');
  await player.wait(300);
  await player.fingers.longPress(50, at(0, -260));
  expect(player.panel).toBe('Product');
});

test.each([
  ['under construction', GARDEN],
  ['with a fixed place', THEATRE],
])('a building %s cannot be picked up', async (_, id) => {
  const player = await withTown(await Player.sighted());
  await player.fingers.longPress(2000, cornerOf(id));
  expect(home().getGridRoot().visible).toBe(false);
});

/** Presses one of the buttons over the building in hand: 0 cancels, 1 turns it, 2 confirms. */
async function use(player: Player, tool: number): Promise<void> {
  const { sprite } = inHand() as Building;
  const cell = (sprite.child('List') as List).cellAt(tool) as Node;
  await player.tap(cell.child('Button_BuildingList'));
}

/** Drags a building to a cell. */
async function move(player: Player, id: number, x: number, y: number): Promise<void> {
  await player.fingers.drag(cornerOf(id), home().getWorldPositionByGrid(x, y));
}

test('the buttons over a building in hand have the same size at every zoom, and stay on the screen with it', async () => {
  const player = await withTown(await Player.sighted());
  await player.tap('RightUI.List_5.0.Button_List_5');
  await player.fingers.longPress(50, cornerOf(KITCHEN));
  const { sprite } = inHand() as Building;
  const tools = sprite.child('List') as List;
  const { x, y } = home().getGridRoot().parentNode as Node;
  const endsAt = (scale: number, aside: number) => {
    home()
      .getDragHandler()
      .setScale(scale, { x: (x + sprite.x) * scale + aside, y: (y + sprite.y) * scale });
    return [0, tools.width].map((end) => Math.round(tools.toStage(end, 0).x));
  };
  expect([endsAt(0.62, 0), endsAt(1.5, 0)]).toEqual([
    [200, 520],
    [200, 520],
  ]);
  expect([endsAt(0.62, 340), endsAt(0.62, -340)]).toEqual([
    [0, 320],
    [400, 720],
  ]);
  // They leave the screen together with the building.
  expect(endsAt(0.62, 800)[1]).toBeLessThan(0);
  // The words at the top of the screen cover none of them.
  home()
    .getDragHandler()
    .setScale(1.5, { x: (x + sprite.x) * 1.5, y: (y + sprite.y) * 1.5 + 400 });
  const words = player.node('BackMainBtn.Plate');
  expect(tools.toStage(0, 0).y).toBeCloseTo(words.toStage(0, words.height).y);
});

test("a building follows the finger over places where it doesn't fit, and returns if it is dropped there", async () => {
  const player = await withTown(await Player.sighted());
  await player.tap('RightUI.List_5.0.Button_List_5');
  const from = cornerOf(KITCHEN);
  const street = home().getWorldPositionByGrid(30, 33);
  expect(home().isSinglePositionValid(30, 33)).toBe(false);
  stage.touch('down', 1, from.x, from.y);
  stage.touch('move', 1, street.x, street.y);
  expect(inHand()).toMatchObject({ x: 30, y: 33 });
  stage.touch('up', 1, street.x, street.y);
  expect(inHand()).toMatchObject({ x: 30, y: 30 });
});

test('a building moves only to a place where it fits, and only after the player confirms', async () => {
  const player = await withTown(await Player.sighted());
  await player.tap('RightUI.List_5.0.Button_List_5');
  await move(player, KITCHEN, 29, 27);
  await use(player, 2);
  expect([player.sent(), player.toasts()]).toEqual([[], ["It doesn't fit here. Drag it to a green place."]]);
  await use(player, 0);
  expect([inHand(), home().getBuildingById(1)]).toEqual([undefined, expect.objectContaining({ x: 30, y: 30 })]);
  await move(player, KITCHEN, 29, 22);
  await use(player, 2);
  expect(player.sent()).toEqual(['C2S_BuildingChangePosition']);
  await player.wait(100);
  await player.tap('BackMainBtn');
  expect([home().getGridRoot().visible, home().getBuildingById(1)?.sprite.name]).toEqual([false, 'building29,22']);
});

// ---- building and land ----

/** The garden takes an hour to build, of which this many seconds have passed. */
async function withSite(player: Player, passed: number, x = 30, y = 26): Promise<Player> {
  const row = game.JsonTool.getExcelData('Building', GARDEN) as { time: number };
  const { time } = row;
  row.time = 3600;
  onTestFinished(() => void Object.assign(row, { time }));
  const build_time = game.ServerTimeManager.serverTime / 1000 - passed;
  await settle(player, [building(2, GARDEN, x, y, { state: 1, build_time })]);
  return player;
}

/** Touches the building on the map, and the button that appears over it. */
async function speedUpByTouch(player: Player): Promise<void> {
  await player.fingers.longPress(50, cornerOf(GARDEN));
  await player.tap(home().getBuildingById(2)?.sprite.find('Bar.SpeedUp.BuildingSpeedUpBtn'));
}

async function speedUpByEar(player: Player): Promise<void> {
  for (let levels = 0; levels < 3; levels++) await player.doubleTap();
}

test.each([
  ['by touch', Player.sighted, speedUpByTouch],
  ['by ear', Player.blind, speedUpByEar],
])('a building can be sped up %s with gems or sand, unless it is almost done', async (_, comes, speedUp) => {
  const poor = await withSite(await comes({ items: {} }), 3415);
  await speedUp(poor);
  expect([poor.panel, game.PanelManager.curCtrl?.openArgs]).toEqual([
    'CostDialog',
    [[expect.objectContaining({ id: 104, count: 2 })], 4, [2], expect.objectContaining({ name: 'Kitchen Garden' })],
  ]);

  const rich = await withSite(await comes({ items: { 107001: 500 } }), 100);
  await speedUp(rich);
  expect([rich.panel, game.PanelManager.curCtrl?.openArgs]).toEqual([
    'SpeedUp',
    [3_600_000, expect.any(Number), 0, expect.any(Function)],
  ]);

  const late = await withSite(await comes(), 3597);
  await speedUp(late);
  expect([late.panel, late.toasts()]).toEqual(['MainUI', ['This is almost done']]);
});

test('a touch elsewhere closes the box over a building', async () => {
  const player = await withSite(await Player.sighted(), 100);
  const box = () => home().getBuildingById(2)?.sprite.find('Bar.SpeedUp')?.visible;
  await player.fingers.longPress(50, cornerOf(GARDEN));
  expect(box()).toBe(true);
  stage.touch('down', 1, 360, 1100);
  expect(box()).toBe(false);
});

test('the purse does not cover the box over a building, even at the upper edge of the town', async () => {
  const player = await withSite(await Player.sighted(), 100, 14, 18);
  await player.fingers.longPress(50, cornerOf(GARDEN));
  const box = home().getBuildingById(2)?.sprite.find('Bar.SpeedUp') as Node;
  const purse = player.node('RightUI.Currency');
  expect([box.visible, box.toStage(0, 0).y > purse.toStage(0, purse.height).y]).toEqual([true, true]);
});

test('the next plot of land is the same by sight and by ear, and opens only for its full price', async () => {
  const viewer = await Player.sighted({ level: 9, items: { 101013: 1 } });
  await settle(viewer, [], [1003]);
  const sign = home().getUnlockButton();
  home()
    .getDragHandler()
    .setScale(1, { x: (sign?.parentNode?.x ?? 0) - 4740, y: (sign?.parentNode?.y ?? 0) - 160 });
  await viewer.tap(sign);
  expect([viewer.panel, game.PanelManager.curCtrl?.openArgs[1].data.id]).toEqual(['Dialog', 1004]);
  await viewer.tap('ConsumeBox.ConfirmButton');
  expect([viewer.panel, viewer.sent()]).toEqual(['Dialog', []]);

  const listener = await Player.blind({ level: 9, items: { 101013: 2 } });
  await settle(listener, [], [1003]);
  await listener.doubleTap();
  await listener.swipe('left');
  await listener.doubleTap();
  expect(listener.heard()).toMatch(/Open new land,plot 4,Required,2 Pickaxes/);
  await listener.doubleTap();
  expect(await listener.heardOut()).toEqual(['The new land is being cleared', 'Open new land']);
  expect([listener.panel, game.SceneManager.getUnlockTerrainList()]).toEqual(['MainUI', [1003, 1004, 1001, 1002]]);

  const plots = game.JsonTool.getExcelData('TerrainUnlock').map(({ id }) => id);
  await settle(listener, [], plots);
  await listener.swipe('up');
  listener.heard();
  await listener.doubleTap();
  await listener.swipe('left');
  expect(listener.heard()).toMatch(/^All buildings,.*\nBuild something new/);
});

test('the theatre stays in ruins until a main task asks for its repair', async () => {
  const player = await Player.blind();
  await settle(player, [building(3, THEATRE, 18, 30, { fixed: false })]);
  await player.doubleTap();
  await player.doubleTap();
  expect(player.heard()).toMatch(/\nTown Theatre,score \d+,in ruins$/);
  await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual(['MainUI', 'It lies in ruins. A main task will lead you here']);
  await player.change(place({ task: 1000018 }));
  await player.doubleTap();
  expect(player.heard()).toMatch(/^This building is in ruins\. Double tap to repair it/);
  await player.doubleTap();
  await player.doubleTap();
  expect(await player.heardOut()).toContain('The repair begins');
  expect(game.SceneManager.getBuildingInfoById(3)?.fixed).toBe(true);
});

test('by ear: touch exploration finds decorations and describes them', async () => {
  const player = await Player.blind();
  await settle(player, [building(1, FLOWERS, 30, 30)]);
  cornerOf(FLOWERS);
  player.heard();
  await player.explore(home().getBuildingById(1)?.sprite.made('Image'));
  expect(player.heard()).toMatch(/(^|\n)Flower Bed,.+$/);
});

test('a tap on a decoration makes it move, but opens nothing', async () => {
  const player = await Player.sighted();
  await settle(player, [building(1, FLOWERS, 30, 30)]);
  const { x, y } = cornerOf(FLOWERS);
  const art = home().getBuildingById(1)?.sprite.made('Image') as Node;
  const height = art.scale.y;
  stage.touch('down', 1, x, y);
  stage.touch('up', 1, x, y);
  await player.wait(60);
  expect(art.scale.y).toBeLessThan(height);
  await player.wait(500);
  expect([player.panel, art.scale.y]).toEqual(['MainUI', height]);
});

test.each([100, 2000])(
  'zooming for %i ms with one of the fingers on a building neither opens it nor picks it up',
  async (ms) => {
    const player = await withTown(await Player.sighted());
    /** Zooms with two fingers, which touch the screen in this order. */
    const zoom = async (...landing: readonly number[]) => {
      const { x, y } = cornerOf(KITCHEN);
      const at = (finger: number) => [finger, finger === 1 ? x : x + 150, y] as const;
      for (const finger of landing) stage.touch('down', ...at(finger));
      stage.touch('move', 2, x + 170, y);
      await player.wait(ms);
      stage.touch('move', 2, x + 190, y);
      for (const finger of landing) stage.touch('up', ...at(finger));
      await player.wait(400);
      return [player.panel, home().getGridRoot().visible];
    };
    expect(await zoom(1, 2)).toEqual(['MainUI', false]);
    expect(await zoom(2, 1)).toEqual(['MainUI', false]);
  },
);

test('a reward opens only after the player has finished arranging the town', async () => {
  const player = await Player.sighted();
  await player.tap('RightUI.List_5.0.Button_List_5');
  await player.change((turn) => void tellSurely(turn, item(TIMBER, 1)));
  await player.wait(2000);
  expect(player.panel).toBe('MainUI');
  await player.tap('BackMainBtn');
  await player.wait(1000);
  expect(player.panel).toBe('RewardDialog');
});
