import { expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import type { PanelControl } from '../../src/core/PanelControl.ts';
import { Button, List, type Node } from '../../src/engine/index.ts';
import { Player } from '../harness/player.ts';
import { enrich, visits } from './visits.ts';

/** What goes on by itself, what ends the game, and the list of stories, which marks none after one of them. */
const apart = /^(MainUI|Game|Pannock|PlotDialog|TaskList|SelectCareer|SelectSkin|ErrorDialog|Init|Load)/;

const front = () => game.PanelManager.curCtrl as PanelControl;
const shown = (node = front().panel): Node[] => (node.visible ? [node, ...node.nodes.flatMap(shown)] : []);
const look = () => [...new Set(shown().map((node) => `${node.path} ${node instanceof List && node.scrollY}`))].sort();

test('by sight, a panel is still the same when the player comes back from another one', async () => {
  const player = await Player.sighted({ level: 30, coins: 123_456, gems: 98_765 });
  await enrich(player);
  const changed: string[] = [];
  for (const [key, visit] of Object.entries(visits)) {
    if (apart.test(key)) continue;
    const open = async () => {
      game.PanelManager.closeAllPanel();
      await visit(player);
      await player.wait(500);
      // As if the player had swept the lists up.
      for (const node of shown()) if (node instanceof List) node.scrollTo(4);
      return `${look()}`;
    };
    await open();
    for (const path of new Set(shown().flatMap((node) => (node instanceof Button ? [node.path] : [])))) {
      const before = await open();
      const here = front();
      for (const node of shown()
        .filter((one) => one.path === path)
        .reverse()) {
        // Some lie under others, or beyond the edge of their list.
        await player.fingers.tap(node).catch(() => {});
        if (front() !== here) break;
      }
      if (front().parent !== here) continue;
      await player.wait(500);
      game.PanelManager.closePanelAndOpenParent(front());
      await player.wait(500);
      if (front() === here && `${look()}` !== before) changed.push(`${key}: ${path}`);
    }
  }
  expect(changed).toEqual([]);
});
