import { expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { Button, type Node, stage } from '../../src/engine/index.ts';
import { Player } from '../harness/player.ts';
import { enrich, visits } from './visits.ts';

/** Here the finger plays, or nothing is under it. */
const apart = new Set(['GameBubble', 'GameClick', 'PlotDialog', 'PrivilegeDaily', 'ContainDialog']);

const shown = (node: Node): Node[] => (node.visible && node.alpha ? [node, ...node.nodes.flatMap(shown)] : []);

/** Whether the exploring finger finds a button at this place. */
function isFound(button: Node, x: number, y: number): boolean {
  game.AccessHandler.setBlockerEnabled(false);
  let found = stage.root.hit(x, y);
  game.AccessHandler.setBlockerEnabled(true);
  while (found && found !== button) found = found.parentNode;
  return !!found;
}

test('by ear no button is silent under the exploring finger', async () => {
  const player = await Player.blind({ language: 'en', level: 30, coins: 123_456, gems: 98_765 });
  await enrich(player);
  const silent = new Set<string>();
  for (const [key, visit] of Object.entries(visits)) {
    if (apart.has(key)) continue;
    await visit(player);
    await player.wait(1000);
    const { panel } = game.PanelManager.curCtrl ?? {};
    for (const button of panel ? shown(panel) : []) {
      const { x, y } = button.toStage(button.width / 2, button.height / 2);
      if (!(button instanceof Button) || !isFound(button, x, y)) continue;
      stage.touch('down', 1, 5, 1500);
      await player.wait(600);
      stage.touch('move', 1, 5, 1540);
      player.heard();
      stage.touch('move', 1, x, y);
      if (!player.heard()) silent.add(`${key}: ${button.name}`);
      stage.touch('up', 1, x, y);
      await player.wait(300);
    }
    game.PanelManager.closeAllPanel();
    await player.wait(0);
  }
  expect([...silent]).toEqual([]);
});
