import { beforeEach, expect, test, vi } from 'vitest';
import { game } from '../../src/core/game.ts';
import type { PanelControl } from '../../src/core/PanelControl.ts';
import type { FocusItem } from '../../src/core/words.ts';
import { Button, Label, type Node, stage } from '../../src/engine/index.ts';
import { Player } from '../harness/player.ts';
import { enrich, visits } from './visits.ts';

/** On these panels a finger plays, or nothing is under it. */
const apart = new Set(['GameBubble', 'GameClick', 'PlotDialog', 'PrivilegeDaily', 'ContainDialog']);

/** On these panels a double tap plays. */
const games = new Set(['GameArrow', 'GameCard']);

type Place = ReturnType<Node['toStage']>;

const shown = (node: Node): Node[] => (node.visible && node.alpha ? [node, ...node.nodes.flatMap(shown)] : []);
const middleOf = (node: Node) => node.toStage(node.width / 2, node.height / 2);

/** Whether touch exploration finds a button at this place. */
function isFound(button: Node, x: number, y: number): boolean {
  game.AccessHandler.setBlockerEnabled(false);
  let found = stage.root.hit(x, y);
  game.AccessHandler.setBlockerEnabled(true);
  while (found && found !== button) found = found.parentNode;
  return !!found;
}

/** Words without the numbers and times that run on. */
const bare = (words: string) => words.replace(/\d+/g, '');

let player: Player;

/** Explores these places, and lifts the finger. Returns what was said. */
async function explore(...places: Place[]): Promise<string> {
  stage.touch('down', 1, 5, 1500);
  player.time.stall(600);
  stage.touch('move', 1, 5, 1540);
  player.heard();
  for (const { x, y } of places) stage.touch('move', 1, x, y);
  const heard = player.heard();
  stage.touch('up', 1, places.at(-1)?.x ?? 0, places.at(-1)?.y ?? 0);
  return heard;
}

/** Does something on each screen. */
async function onEach(act: (key: string, panel: Node) => Promise<void>): Promise<void> {
  for (const [key, visit] of Object.entries(visits)) {
    if (apart.has(key)) continue;
    await visit(player);
    await player.wait(1000);
    const { panel } = game.PanelManager.curCtrl ?? {};
    if (panel) await act(key, panel);
    game.PanelManager.closeAllPanel();
    await player.wait(0);
  }
}

beforeEach(async () => {
  player = await Player.blind({ language: 'en', level: 30, coins: 123_456, gems: 98_765 });
  await enrich(player);
});

test('touch exploration announces every button', async () => {
  const silent = new Set<string>();
  await onEach(async (key, panel) => {
    for (const button of shown(panel)) {
      const { x, y } = middleOf(button);
      if (!(button instanceof Button) || !isFound(button, x, y)) continue;
      if (!(await explore({ x, y }))) silent.add(`${key}: ${button.name}`);
    }
  });
  expect([...silent]).toEqual([]);
});

test('after touch exploration a double tap chooses only what was found last', async () => {
  const unheard = new Set<string>();
  await onEach(async (key, panel) => {
    const ctrl = game.PanelManager.curCtrl as PanelControl;
    if (games.has(key) || !ctrl.curButtonList.length) return;
    const choose = vi.spyOn(ctrl, 'onClick').mockImplementation(() => {});
    const check = async (node: Node, ...slip: Place[]) => {
      const heard = await explore(middleOf(node), ...slip);
      await player.fingers.doubleTap();
      const [, entry] = choose.mock.lastCall ?? [];
      const [name = ''] = (entry as FocusItem | undefined)?.TTS.split(',') ?? [];
      if (heard && !bare(heard).includes(bare(name))) unheard.add(`${key}: ${node.path}`);
      choose.mockClear();
    };
    for (const node of shown(panel))
      if (node instanceof Label && !(node.parentNode instanceof Button)) await check(node);
    // The finger slips off the button that leads back.
    const back = stage.find('root.Scene2D.Other.A11yBox.A11y_BackButton') as Node;
    await check(back, back.toStage(back.width + 8, back.height / 2));
    choose.mockRestore();
  });
  expect([...unheard]).toEqual([]);
});
