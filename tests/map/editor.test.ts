import { expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { frames, stage } from '../../src/engine/index.ts';
import { buildingType } from '../../src/managers/town/buildingType.ts';
import type { Building } from '../../src/map/Building.ts';
import type { BuildingInfoMessage } from '../../src/net/proto.gen.ts';
import type { Player } from '../harness/player.ts';
import { FLOWERS, KITCHEN, LAMP } from '../harness/things.ts';
import { arrive, build, ground, rebuild, town } from './living.ts';

type Cell = readonly [x: number, y: number];

const pointOf = ([x, y]: Cell) => town().getWorldPositionByGrid(x, y);
const placeOf = ({ x, y, width, height, sprite }: Building) => [x, y, width, height, sprite.x, sprite.y];

/** Lets the player move buildings, with those around (14, 26) in sight. */
function edit(): void {
  town().getDragHandler().setAllowDragSubObject(false);
  town().getDragHandler().setScale(0.75, { x: 1575, y: 517 });
  town().setEditMode(true);
  town().switchBuildingState(1);
}

/** A player who arranges the town, with a flower bed at (14, 26). */
async function arrange(): Promise<[Player, Building]> {
  const player = await arrive();
  await rebuild(player, (role) => build(role, FLOWERS, 14, 26));
  edit();
  return [player, town().getBuildingByDataId(FLOWERS) as Building];
}

/** Drags the building on one cell to another. */
const move = (player: Player, from: Cell, to: Cell) => player.fingers.drag(pointOf(from), pointOf(to), { hold: 50 });

/** The server confirms where the flower bed stands. */
async function accept(player: Player, x: number, y: number, panel?: (info: BuildingInfoMessage) => void) {
  if (panel) stage.once('204', ({ data }) => panel(data.building_info));
  await player.change(({ role, send }) => {
    const bed = role.buildings.find(({ building_id }) => building_id === FLOWERS) as BuildingInfoMessage;
    bed.location = { x, y };
    send('S2C_BuildingChangePosition', { building_info: bed });
  });
}

test('a building that is dragged partly onto closed land is refused there, and cancelling puts it back as it was', async () => {
  const player = await arrive();
  Object.assign(game.JsonTool.getExcelData('Building', FLOWERS) ?? {}, { width: 2, height: 3 });
  await rebuild(player, (role) => build(role, FLOWERS, 14, 26));
  edit();
  const bed = town().getBuildingByDataId(FLOWERS) as Building;
  const art = () => [bed.sprite.find('Image')?.scale.x, bed.sprite.find('Image')?.tint];
  const before = placeOf(bed);

  await move(player, [14, 26], [10, 26]);
  town().flip();
  const point = town().gridToScreen(10, 26);
  expect(placeOf(bed)).toEqual([10, 26, 3, 2, point.x, point.y - 10]);
  expect(art()).toEqual([-1, 0xff8a78]);
  expect(town().checkPositionValid()).toBe(false);
  expect(player.toasts()).toHaveLength(1);

  town().cancel();
  expect(placeOf(bed)).toEqual(before);
  expect(art()).toEqual([1, 0xffffff]);
  expect([town().getCurBuilding()?.id, town().getBuildingByGrid(13, 24)?.id]).toEqual([undefined, bed.id]);
  Object.assign(game.JsonTool.getExcelData('Building', FLOWERS) ?? {}, { width: 2, height: 2 });
});

test.each([
  ['its roof', 1001, -290],
  ['its walls', 1001, -130],
  ['its ground', 1001, -20],
  ['the tip of a decoration', LAMP, -150],
])('a building that is dragged by %s stays under the finger', async (_, id, up) => {
  const player = await arrive();
  await rebuild(player, (role) => build(role, LAMP, 19, 27));
  edit();
  const { x, y, sprite } = town().getBuildingByDataId(id) as Building;
  const [from, here, there] = [sprite.toStage(0, up), pointOf([x, y]), pointOf([x, y + 1])];
  await player.fingers.drag(from, from, { hold: 50 });
  expect(town().getCurBuilding()).toMatchObject({ data: { id }, x, y });
  town().cancel();
  await player.fingers.drag(from, { x: from.x + there.x - here.x, y: from.y + there.y - here.y }, { hold: 50 });
  expect(town().getCurBuilding()).toMatchObject({ data: { id }, x, y: y + 1 });
});

test('a selected building jumps to a finger far away, and is drawn there', async () => {
  const [player, bed] = await arrange();
  await move(player, [14, 26], [17, 26]);
  town().getDragHandler().setScale(0.75, { x: 2900, y: 1000 });
  await move(player, [29, 19], [29, 19]);
  expect([bed.x, bed.y, bed.sprite.culled]).toEqual([29, 19, false]);
});

test('the server decides where a building stands, even after the player has cancelled the move', async () => {
  const [player, bed] = await arrange();
  await move(player, [14, 26], [17, 26]);
  expect(town().checkPositionValid()).toBe(true);
  await move(player, [17, 26], [18, 26]);
  let told = 0;
  town().setConfirmCallback(() => told++);
  await accept(player, 17, 26, (info) => town().confirmed(info));
  expect([bed.sprite.name, told, town().getCurBuilding()?.id]).toEqual(['building17,26', 1, undefined]);
  expect(town().getBuildingByGrid(18, 26)?.id).toBeUndefined();

  await move(player, [17, 26], [14, 26]);
  town().cancel();
  await accept(player, 14, 26);
  expect(town().getBuildingByDataId(FLOWERS)?.sprite.name).toBe('building14,26');
  expect(town().getBuildingByGrid(17, 26)?.id).toBeUndefined();
});

test('a flipped building stays flipped when the town is sent again, until it is flipped back', async () => {
  const [player] = await arrange();
  const turn = async () => {
    edit();
    await move(player, [14, 26], [14, 26]);
    town().flip();
    await accept(player, 14, 26, (info) => town().confirmed(info));
    await rebuild(player, () => {});
    return town().getBuildingByDataId(FLOWERS)?.sprite.find('Image')?.scale.x;
  };
  expect([await turn(), await turn()]).toEqual([-1, 1]);
});

test('only a finished building can be moved, and only one at a time', async () => {
  const [player] = await arrange();
  await rebuild(player, (role) => build(role, KITCHEN, 18, 26, { state: 1 }));
  edit();
  const inHand = () => town().getCurBuilding()?.data.id;
  await move(player, [18, 26], [19, 26]);
  expect(inHand()).toBeUndefined();
  await move(player, [14, 26], [13, 26]);
  await move(player, [18, 22], [18, 21]);
  expect(inHand()).toBe(FLOWERS);
  // The whole town is sent again.
  await rebuild(player, () => {});
  expect([inHand(), town().getBuildingState(), town().getGridRoot().visible]).toEqual([undefined, 0, false]);
  expect(town().getBuildingByGrid(14, 26)?.data.id).toBe(FLOWERS);
});

test('a new building gets the free place nearest to the middle of the map, and is removed when it is cancelled', async () => {
  const player = await arrive();
  const kitchen = buildingType(game.JsonTool.getExcelData('Building', KITCHEN) as never);
  const root = town().getGridRoot().parentNode;
  const count = () => root?.nodes.length;
  const before = count();
  town().setBuildingTypes([kitchen]);
  town().setBuildingIndex(0);
  expect(town().findAndPlaceBuilding(true)).toEqual({ x: 19, y: 27 });
  expect(count()).toBe((before ?? 0) + 1);
  let gone = 0;
  town().setCancelCallback(() => gone++);
  town().cancel();
  town().cancel();
  expect([count(), gone, town().getBuildingState(), town().getBuildingByGrid(19, 27)?.id]).toEqual([
    before,
    1,
    0,
    undefined,
  ]);

  town().setBuildingIndex(0);
  town().findAndPlaceBuilding();
  player.servers.game.act('pat', ({ role, send, now }) => {
    build(role, KITCHEN, 19, 27, { state: 1, build_time: now });
    send('S2C_BuildingConstruction', { building_info: role.buildings.at(-1) });
  });
  stage.once('201', ({ data }) => town().confirmed(data.building_info));
  await player.wait(0);
  const built = town().getBuildingByDataId(KITCHEN);
  expect([built?.sprite.name, built?.id, count()]).toEqual(['building19,27', 9, (before ?? 0) + 1]);
  expect(built?.sprite.find('Bar')?.visible).toBe(true);
});

test('two fingers zoom the map, and move no building', async () => {
  const [player, bed] = await arrange();
  const pinch = async () => {
    const [a, b] = [pointOf([14, 26]), pointOf([17, 26])];
    stage.touch('down', 1, a.x, a.y);
    await player.wait(30);
    stage.touch('down', 2, b.x, b.y);
    for (const apart of [10, 20]) {
      stage.touch('move', 1, a.x - apart, a.y);
      stage.touch('move', 2, b.x + apart, b.y);
      await player.wait(20);
    }
    stage.touch('up', 1, a.x, a.y);
    stage.touch('up', 2, b.x, b.y);
    return [ground().scale.x > 0.75, town().getCurBuilding()?.id, bed.x, bed.y];
  };
  expect(await pinch()).toEqual([true, undefined, 14, 26]);
  edit();
  await move(player, [14, 26], [17, 26]);
  expect(await pinch()).toEqual([true, bed.id, 17, 26]);
  town().cancel();
  expect(town().getBuildingByGrid(14, 26)).toBe(bed);
});

test.each([
  ['at the edge of the screen', 0, 17],
  ['that the mouse drags out of the window', -400, 17],
  ['just as far on a phone that draws few frames', 0, 50],
])('the map scrolls on under a building %s', async (_, x, frame) => {
  const [player] = await arrange();
  const map = town().getGridRoot().parentNode?.parentNode;
  const from = pointOf([14, 26]);
  const before = map?.x ?? 0;
  stage.touch('down', 1, from.x, from.y);
  await player.wait(50);
  stage.touch('move', 1, x, from.y);
  for (let ms = 0; ms < 1100; ms += frame) {
    player.time.stall(frame);
    frames.tick();
  }
  const moved = (map?.x ?? 0) - before;
  stage.touch('up', 1, x, from.y);
  await player.wait(500);
  expect(moved).toBeGreaterThan(15 * 50);
  expect(moved).toBeLessThan(15 * 75);
  expect((map?.x ?? 0) - before).toBe(moved);
});
