import { expect, test, vi } from 'vitest';
import { game } from '../../src/core/game.ts';
import { PanelControl } from '../../src/core/PanelControl.ts';
import { Button, type Node, stage } from '../../src/engine/index.ts';
import { Panel } from '../../src/panels/Panel.ts';
import { Player } from '../harness/player.ts';
import { enrich, visits } from './visits.ts';

const buttonsIn = (node: Node): Node[] =>
  node.visible ? [...(node instanceof Button ? [node] : []), ...node.nodes.flatMap(buttonsIn)] : [];

test('by ear each button has an entry, and a double tap does what the entry promises', async () => {
  const player = await Player.blind({ language: 'en', level: 30, coins: 123_456, gems: 98_765 });
  await enrich(player);
  const find = vi.spyOn(PanelControl.prototype, 'focusFound');
  const faults = new Set<string>();
  for (const [key, visit] of Object.entries(visits)) {
    await visit(player);
    await player.wait(1000);
    const panel = game.PanelManager.curCtrl;
    if (!(panel instanceof Panel)) continue;
    stage.touch('down', 1, 5, 1500);
    await player.wait(600);
    for (const button of buttonsIn(panel.panel)) {
      const { x, y } = button.toStage(button.width / 2, button.height / 2);
      stage.touch('move', 1, 5, 1540);
      find.mockClear();
      stage.touch('move', 1, x, y);
      const [node, name = button.name] = find.mock.lastCall ?? [];
      const entries = panel.curButtonList;
      // The panel names another entry, or the button leads back.
      const isKnown = name !== button.name || panel.curButton || entries.some(({ gameObj }) => gameObj.name === name);
      if (node === button && !isKnown && panel.actionOf(name)) faults.add(`${key}: ${name} has no entry`);
      for (const { TTS, gameObj } of entries)
        if (/double tap/i.test(TTS) && !panel.actionOf(gameObj.name)) faults.add(`${key}: "${TTS}" does nothing`);
    }
    stage.touch('up', 1, 5, 1540);
    game.PanelManager.closeAllPanel();
    await player.wait(300);
  }
  expect([...faults]).toEqual([]);
});
