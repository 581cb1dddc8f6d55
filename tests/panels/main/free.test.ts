import { expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import { type Node, stage } from '../../../src/engine/index.ts';
import { Player } from '../../harness/player.ts';
import { home } from './town.ts';

/** Phones, small and long ones too, then tablets and desktops. */
const screens = [
  [390, 844],
  [360, 640],
  [360, 800],
  [412, 960],
  [834, 1112],
  [1112, 834],
  [1440, 900],
  [1920, 1080],
];

/** The parts that a house has or may have: its own shape, the signs over it, and the arrow over its roof. */
const parts = {
  house: [-180, -310, 180, 0],
  bubble: [60, -190, 172, -78],
  arrow: [-30, -310, 30, -250],
} as const;

/** The buttons and plates of the main screen that cover a part of a house, checked at every tenth point. */
function* covered(main: Node): Iterable<string> {
  const houses = game.SceneManager.getBuildingList().flatMap(({ id }) => home().getBuildingById(id) ?? []);
  for (const { sprite, data } of houses)
    for (const [part, [left, top, right, bottom]] of Object.entries(parts))
      for (let x = left; x <= right; x += 10)
        for (let y = top; y <= bottom; y += 10) {
          const isHouse = sprite.hitArea?.contains(x, y) || sprite.hides(sprite.x + x, sprite.y + y, 'roof');
          const point = sprite.toStage(x, y);
          if ((part === 'house' && !isHouse) || point.x < 0 || point.x >= stage.width) continue;
          const { x: left, y: top } = main.parentNode?.fromStage(point.x, point.y) ?? point;
          const above = main.hit(left, top);
          if (above) yield `${part} ${data.id} under ${above.path}`;
        }
}

test.each([
  ['on the first day', { buildings: {}, level: 3, task: 1000007 }],
  ['with six more houses', {}],
])('%s no house lies under the chat or a button, on any size of screen', async (_, role) => {
  const player = await Player.sighted(role);
  for (const [width = 0, height = 0] of screens) {
    stage.fit(width, height);
    await player.wait(0);
    const main = game.PanelManager.curCtrl?.panel as Node;
    expect([...covered(main)], `${width} × ${height}`).toEqual([]);
  }
});
