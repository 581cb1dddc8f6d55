import { expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { clock, Node, stage } from '../../src/engine/index.ts';
import { DragHandler } from '../../src/map/DragHandler.ts';
import { GROUND } from '../../src/map/Ground.ts';
import { Player } from '../harness/player.ts';
import { arrive, ground, town } from './living.ts';
import '../harness/exact.ts';

const place = () => [ground().x, ground().y].map(Math.round);
/** The point of the map at this place of the screen. */
const under = (x: number, y: number) => {
  const point = ground().fromStage(x, y);
  return [point.x, point.y].map(Math.round);
};

test('a finger drags the map after resting for a moment, and then does not tap', async () => {
  const player = await arrive();
  const start = place();
  const { fingers } = player;
  const from = { x: 300, y: 900 };
  let taps = 0;
  stage.on('tap', () => taps++);
  // A quick tap that slips still counts.
  await fingers.drag(from, { x: 330, y: 930 }, { ms: 90 });
  expect([place(), taps]).toEqual([start, 1]);

  await fingers.drag(from, { x: 340, y: 910 }, { hold: 110 });
  expect([place(), taps]).toEqual([[(start[0] ?? 0) + 40, (start[1] ?? 0) + 10], 1]);
});

test('the map follows the finger in every frame, even if frames come a little early', async () => {
  const player = await arrive();
  const start = ground().x;
  stage.touch('down', 1, 360, 700);
  await player.wait(150);
  for (const [step, ms] of [17, 15, 11, 16, 9].entries()) {
    await player.wait(ms);
    stage.touch('move', 1, 361 + step, 700);
    expect(Math.round(ground().x - start)).toBe(step + 1);
  }
});

test('the map follows the finger even if a busy machine handles its touches late', async () => {
  await arrive();
  const start = ground().x;
  const now = clock.now;
  // All of this arrives after one long frame.
  stage.touch('down', 1, 360, 700, now);
  for (const ms of [50, 99, 120, 140, 160]) stage.touch('move', 1, 360 + ms, 700, now + ms);
  expect(Math.round(ground().x - start)).toBe(160 - 99);
  stage.touch('up', 1, 520, 700, now + 170);
});

test('building names show while the map is dragged, until a panel in front stops the drag', async () => {
  const player = await arrive();
  const names = () => {
    const boards = game.SceneManager.getBuildingList().map(({ id }) => town().getBuildingById(id)?.sprite.made('Name'));
    return boards.filter((board) => board?.visible).length;
  };
  stage.touch('down', 1, 360, 700);
  await player.wait(190);
  expect(names()).toBe(0);
  await player.wait(30);
  expect(names()).toBeGreaterThan(2);
  stage.touch('move', 1, 300, 700);
  // Something that needs the touches itself ends it as a finger that lifts would.
  town().getDragHandler().setAllowDragSubObject(false);
  const moved = place();
  stage.touch('move', 1, 200, 700);
  await player.wait(50);
  stage.touch('up', 1, 200, 700);
  expect([names(), place()]).toEqual([0, moved]);
  await player.fingers.drag({ x: 360, y: 700 }, { x: 300, y: 700 }, { hold: 110 });
  expect(place()).toEqual(moved);
});

test('the wheel and two fingers zoom in on the point under them', async () => {
  const player = await arrive();
  const wheel = (way: number) => stage.wheel(200, 900, way);
  const point = under(200, 900);
  wheel(1);
  expect(ground().scale.x).toBeCloseTo(0.682);
  expect(under(200, 900)).toEqual(point);
  for (let i = 0; i < 30; i++) wheel(1);
  const nearest = place();
  wheel(1);
  expect([ground().scale.x, place()]).toEqual([3, nearest]);
  for (let i = 0; i < 30; i++) wheel(-1);
  expect(ground().scale.x).toBe(0.591);

  town().getDragHandler().setScale(1, { x: 3000, y: 1400 });
  const middle = under(360, 800);
  stage.touch('down', 1, 300, 800);
  stage.touch('down', 2, 420, 800);
  await player.wait(20);
  stage.touch('move', 1, 290, 800);
  stage.touch('move', 2, 430, 800);
  expect(ground().scale.x).toBeCloseTo(1.02);
  expect(under(360, 800)).toEqual(middle);
  stage.touch('up', 1, 290, 800);
  stage.touch('up', 2, 430, 800);
});

test.each([
  [720, 1560],
  [720, 1680],
  [720, 1900],
  [1170, 1560],
])('the map fills a screen of %i × %i completely', async (width, height) => {
  await arrive();
  stage.fit(width, height);
  for (const scale of [0.1, 0.75, 3])
    for (const far of [-9e4, 9e4]) {
      town().getDragHandler().setScale(scale, { x: far, y: far });
      const [from, to] = [ground().toStage(0, 0), ground().toStage(GROUND.width, GROUND.height)];
      expect(Math.max(from.x, from.y)).toBeLessThanOrEqual(0.001);
      expect(to.x).toBeGreaterThanOrEqual(width - 0.001);
      expect(to.y).toBeGreaterThanOrEqual(height - 0.001);
    }
});

test('after the screen is turned the map still fills it, with the same point in the middle', async () => {
  await arrive();
  town().getDragHandler().setScale(1, { x: 3000, y: 1400 });
  stage.fit(1560, 1170);
  expect(under(stage.width / 2, stage.height / 2)).toEqual([3000, 1400]);
  town().getDragHandler().setScale(0.591, { x: 9e4, y: 9e4 });
  stage.fit(1560, 1170);
  const to = ground().toStage(GROUND.width, GROUND.height);
  expect([Math.round(to.x), Math.round(to.y)]).toEqual([stage.width, stage.height].map(Math.round));
});

test('a phone that is turned on its side and back shows the same part of the town in the same size', async () => {
  stage.fit(720, 1560);
  const player = await arrive();
  town().getDragHandler().setScale(0.7, { x: 700, y: 1000 });
  const look = () => [ground().scale.x, ...under(360, 780)];
  const before = look();
  for (const [width, height] of [
    [3900, 1560],
    [720, 1560],
  ] as const) {
    stage.fit(width, height);
    // A panel closes meanwhile.
    town().getDragHandler().setAllowDragSubObject(true);
  }
  expect(look()).toEqual(before);
  await player.fingers.drag({ x: 300, y: 900 }, { x: 400, y: 1000 }, { hold: 110 });
  const moved = look();
  expect(moved).not.toEqual(before);
  stage.fit(720, 1560);
  expect(look()).toEqual(moved);
});

test('in play by ear two fingers drag the map after resting for a moment, and one finger never does', async () => {
  const player = await Player.blind();
  const start = place();
  await player.swipe('left', 2);
  await player.fingers.drag({ x: 360, y: 700 }, { x: 200, y: 700 }, { hold: 700 });
  expect(place()).toEqual(start);
  stage.touch('down', 1, 300, 800);
  stage.touch('down', 2, 400, 800);
  await player.wait(520);
  for (const x of [400, 430, 460]) {
    stage.touch('move', 2, x + 10, 800);
    await player.wait(20);
  }
  stage.touch('up', 1, 300, 800);
  stage.touch('up', 2, 470, 800);
  expect(place()).toEqual([(start[0] ?? 0) + 60, start[1]]);
});

test("a map that is smaller than its view stays inside, and one that can't be zoomed keeps its scale", async () => {
  await arrive();
  const view = stage.root.add(new Node());
  const map = view.add(new Node());
  stage.fit(720, 1560);
  map.resize(4000, 2000);
  map.mouseThrough = false;
  const drag = view.attach(new DragHandler());
  drag.init('BigEvent', view, map, { _oneSwipeSpeed: 0.7 });
  const reach = (scale: number) =>
    [-9e4, 9e4].flatMap((far) => {
      drag.setScale(scale, { x: far, y: far });
      return [Math.round(map.x), Math.round(map.y)];
    });
  expect(reach(1)).toEqual([0, 0, -3280, -440]);
  expect(reach(0.591)).toEqual([0, 378, -1644, 0]);
  stage.wheel(100, 100, 1);
  expect(map.scale.x).toBe(0.591);
});
