import { game } from './core/game.ts';
import type { PanelKey } from './core/PanelConfig.ts';
import { clock, List, type Node } from './engine/index.ts';

/** Where players go from the main screen. */
const soon: readonly PanelKey[] = [
  'GoodsOrder',
  'TaskList',
  'CardList',
  'Backpack',
  'School',
  'Product',
  'BountyOrder',
  'ShipOrder',
  'Role',
  'CreateBuilding',
  'CycleTask',
  'Friend',
  'Shop',
  'Mail',
  'Album',
  'Setting',
  'Dialog',
  'RewardDialog',
];

/** What is made may halt the picture, so the player must have done nothing for so many milliseconds. */
const REST = 1000;

/** The lists in a node. */
function listsIn(node: Node): List[] {
  return node instanceof List ? [node] : node.nodes.flatMap(listsIn);
}

/** Makes the panels and the cells of their lists, in steps as small as can be. */
function* steps(): Generator<unknown> {
  for (const key of soon) {
    const view = game.PanelManager.prepare(key);
    yield;
    for (const list of view ? listsIn(view) : []) while (!list.destroyed && list.stock()) yield;
  }
}

/** While the player only looks at the town, makes the panels that will be opened soon. */
export function makeAhead(): void {
  let busy = clock.now;
  const note = () => {
    busy = clock.now;
  };
  for (const event of ['pointerdown', 'pointermove', 'keydown']) addEventListener(event, note, true);
  const work = steps();
  const stop = clock.every(50, () => {
    const rests = clock.now - busy > REST && game.PanelManager.curCtrl?.name === 'MainUI';
    if (rests && work.next().done) stop();
  });
}
