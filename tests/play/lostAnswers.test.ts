// A player who loses the connection before a reply is asked "Did your last step work?", and presses again.
import { expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import type { PanelKey } from '../../src/core/PanelConfig.ts';
import { Button, List, type Node, stage } from '../../src/engine/index.ts';
import { COINS, GEMS } from '../../src/rules/things.ts';
import { Player } from '../harness/player.ts';
import { enrich, visits } from '../looks/visits.ts';

/** Panels outside the game, those that must be played to their end, and the main screen, which leads to all others. */
const apart = /^(Load|Init|ErrorDialog|SelectCareer|Game(Arrow|Bubble|Card|Click)|Pannock|PlotDialog|MainUI)$/;

/** Buttons that lead back or to the help, and cost nothing. */
const free = /^(Back|Cancel|Close|Query)/;

/** Milliseconds that a message takes. */
const SLOW = 1000;

/** The paths of the buttons that can be pressed; of a list those in its first cells. */
function* buttonsIn(node: Node, path: readonly string[] = []): Generator<string> {
  if (!node.visible) return;
  const { x, y } = node.toStage(node.width / 2, node.height / 2);
  if (node instanceof Button && !free.test(node.name) && stage.root.hit(x, y) === node) yield path.join('.');
  for (const child of node instanceof List ? node.nodes.slice(0, 2) : node.nodes)
    yield* buttonsIn(child, [...path, child.name]);
}

const buttons = () => [...buttonsIn(game.PanelManager.curCtrl?.panel as Node)];

/** Presses a button once its price was seen. Returns whether it makes the server do something. */
async function press(player: Player, path: string): Promise<boolean> {
  const panel = game.PanelManager.curCtrl?.panel;
  const node = path.split('.').reduce((at, name) => at?.nodes.find((child) => child.name === name), panel);
  if (!node?.visible) return false;
  await player.learnPrice();
  await player.fingers.longPress(50, node.toStage(node.width / 2, node.height / 2));
  return game.WebSocketManager.isStepUnderWay;
}

async function newPlayer(): Promise<Player> {
  const player = await Player.sighted({ level: 20, coins: 50_000, gems: 5000 });
  await enrich(player);
  return player;
}

/** A player for whom the server has done nothing yet goes on to the next panel. */
let idle: Player | undefined;

const keys = (Object.keys(visits) as PanelKey[]).filter((key) => !apart.test(key));

test.each(keys)('%s: pressing a button again after a lost reply costs no more than the first time', async (key) => {
  console.warn = console.error = () => {};
  const player = idle ?? (await newPlayer());
  idle = player;
  const { line, game: server } = player.servers;
  const purse = () => [COINS, GEMS].map((id) => server.world.role('pat', 1)?.currencies[id] ?? 0);
  const open = async (way: readonly string[]) => {
    game.PanelManager.closeAllPanel();
    await player.wait(100);
    await visits[key](player);
    await player.wait(500);
    for (const path of way) await press(player, path);
  };

  /** Loses the reply, and presses again. */
  const pressTwice = async (path: string) => {
    const { panel } = player;
    const before = purse();
    line.delay = SLOW;
    const acts = await press(player, path);
    if (acts) {
      idle = undefined;
      // By now the server has done it, and the reply is on its way.
      await player.time.advance(SLOW);
      game.WebSocketManager.tempClose();
    } else await player.wait(300);
    line.delay = 0;
    if (acts) await player.wait(2000);
    if (!acts || player.panel !== panel) return acts;
    const once = purse();
    await press(player, path);
    await player.wait(0);
    for (const [i, left] of purse().entries())
      expect((once[i] ?? 0) - left, path).toBeLessThanOrEqual(Math.max(0, (before[i] ?? 0) - (once[i] ?? 0)));
    return acts;
  };

  const tried = new Set<string>();
  const tryAll = async (way: readonly string[]) => {
    await open(way);
    const { panel } = player;
    for (const path of buttons()) {
      const there = `${panel} ${buttons()}`;
      if (tried.has(`${panel} ${path}`)) continue;
      tried.add(`${panel} ${path}`);
      const acts = await pressTwice(path);
      if (`${player.panel} ${buttons()}` === there) continue;
      if (!acts && !way.length && player.panel !== 'MainUI') await tryAll([path]);
      await open(way);
    }
  };
  await tryAll([]);
});
