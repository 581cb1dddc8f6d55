// Players who do anything at all, on a slow line that breaks: nothing may fail or fall silent, and the way home stays open.
import { format } from 'node:util';
import { onTestFinished, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import type { PanelKey } from '../../src/core/PanelConfig.ts';
import { TouchType } from '../../src/core/TouchType.ts';
import { Button, type Node, oneOf, random, stage, useRandom } from '../../src/engine/index.ts';
import type { Way } from '../harness/fingers.ts';
import { Player } from '../harness/player.ts';
import { Ear } from './ear.ts';
import { Eye } from './eye.ts';

/** `PLAYERS=20 STEPS=500` plays for longer, `SEED=7` begins with the seventh player: each plays the same every time. */
const { PLAYERS = 6, STEPS = 200, SEED = 1 } = process.env;

/** What the client may say on the console: a connection broke, the server refuses, a list hasn't come yet. */
const usual = /Send attempt while disconnected|Maximum reconnection|心跳超时|Received Error Message|当前无选中按钮/;
/** Words that were never meant for players. */
const broken = /undefined|NaN|\$\{|\[object/;
/** So many gestures by ear without any sound are too many. */
const SILENCE = 12;
/** Out of the game, and what can only be played to its end. */
const outside: readonly (PanelKey | undefined)[] = ['Load', 'ErrorDialog'];
const binding: readonly (PanelKey | undefined)[] = ['PlotDialog', 'Pannock', 'GamePlay'];
/** Out of either leads a way within so many tries. */
const TRIES = 300;
/** How often something happens to the player in place of a gesture. */
const BAD_LUCK = 0.03;

type Deed = (player: Player) => unknown;

const mishaps: readonly (readonly [name: string, happens: Deed])[] = [
  ['is called away', (player) => player.wait(random() * 120_000)],
  ['puts the phone away', putAway],
  ['loses the connection', ({ servers }) => servers.restart()],
  ['loses the network', loseNetwork],
];

async function putAway(player: Player): Promise<void> {
  stage.raise('blur');
  await player.wait(random() * 60_000);
  stage.raise('focus');
}

function loseNetwork({ servers }: Player): void {
  servers.game.refuseCalls(random() * 20_000);
  servers.game.close();
}

/** What a player does, and how often among a hundred gestures. */
type Habits = readonly (readonly [often: number, name: string, does: Deed])[];

interface Sense {
  readonly type: TouchType;
  readonly come: typeof Player.blind;
  readonly habits: Habits;
  /** From the server page into the game. */
  readonly comeIn: Deed;
  readonly goHome: Deed;
}

const senses: Readonly<Record<'ear' | 'sight', Sense>> = {
  ear: {
    type: TouchType.Accessibility,
    come: Player.blind,
    habits: [
      [46, 'swipes right', (player) => player.swipe('right')],
      [31, 'taps twice', (player) => player.doubleTap()],
      [7, 'swipes left', (player) => player.swipe('left')],
      [6, 'swipes up', (player) => player.swipe('up')],
      [2, 'swipes down', (player) => player.swipe('down')],
      [4, 'swipes with two fingers', (player) => player.swipe(oneOf<Way>(['left', 'right', 'up', 'down']) ?? 'up', 2)],
      [4, 'explores', (player) => player.explore(someButton())],
    ],
    comeIn: async (player) => {
      await player.doubleTap();
      await player.wait(3000);
    },
    goHome: (player) => new Ear(player).go(),
  },
  sight: {
    type: TouchType.Common,
    come: Player.sighted,
    habits: [
      [95, 'taps', tapSomething],
      [5, 'drags', ({ fingers }) => fingers.drag(somewhere(), somewhere())],
    ],
    comeIn: (player) => new Eye(player, 3000).follow(/^(Confirm|Start)$/),
    goHome: leave,
  },
};

const somewhere = () => ({ x: random() * stage.width, y: random() * stage.height });

function* buttonsIn(node: Node | undefined): Generator<Node> {
  if (!node?.visible) return;
  if (node instanceof Button) yield node;
  for (const child of node.nodes) yield* buttonsIn(child);
}

function someButton(): Node | undefined {
  const panel = game.PanelManager.curCtrl?.panel;
  return oneOf([...buttonsIn(panel)]) ?? panel;
}

const middleOf = (node: Node) => node.toStage(node.width / 2, node.height / 2);

function tapSomething({ fingers }: Player): Promise<void> {
  const button = someButton();
  return fingers.longPress(50, button && middleOf(button));
}

/** Nothing lies over it. */
function isOpen(button: Node): boolean {
  const { x, y } = middleOf(button);
  return stage.root.hit(x, y) === button;
}

/** Presses what closes or leads back; where nothing does, beside all boxes. */
async function leave(player: Player): Promise<void> {
  for (let i = 0; i < 30 && player.panel !== 'MainUI'; i++) {
    const buttons = [...buttonsIn(game.PanelManager.curCtrl?.panel)];
    const way = buttons.findLast((button) => /Close|Back/.test(button.name) && isOpen(button));
    await player.fingers.longPress(50, way ? middleOf(way) : { x: 20, y: 20 });
    await player.wait(700);
  }
  if (player.panel !== 'MainUI') throw new Error(`No way leads home from ${player.panel}`);
}

function choose(habits: Habits): [name: string, does: Deed] {
  let left = random() * 100;
  for (const [often, name, does] of habits) {
    left -= often;
    if (left < 0) return [name, does];
  }
  return choose(habits);
}

/** Chance, the same for the same player. */
function dice(seed: number): () => number {
  let last = seed;
  return () => {
    last = (last * 48_271) % 2_147_483_647;
    return last / 2_147_483_647;
  };
}

async function play({ type, come, habits, comeIn, goHome }: Sense): Promise<void> {
  const player = await come({ level: oneOf([5, 12, 20, 30]), coins: 50_000, gems: 500 });
  player.servers.line.delay = oneOf([0, 100, 600]) ?? 0;
  player.time.pace = 1;
  const faults: string[] = [];
  console.warn = console.error = (...parts: unknown[]) => {
    const line = format(...parts);
    if (!usual.test(line)) faults.push(line);
  };

  const trail: string[] = [];
  let silent = 0;
  const go = async (name: string, does: Deed) => {
    // The settings let players change over to the other sense.
    if (game.TouchHandler.operationMode !== type) game.TouchHandler.operationMode = type;
    trail.push(`${player.panel}: ${name}`);
    try {
      await does(player);
    } catch (error) {
      faults.push(format(error));
    }
    const heard = player.heard();
    silent = heard || player.played().length || type === TouchType.Common ? 0 : silent + 1;
    if (silent >= SILENCE) faults.push('Nothing is heard any more');
    faults.push(...[heard, ...player.texts()].filter((text) => broken.test(text)));
    if (faults.length) throw new Error(`${faults.join('\n')}\nafter ${trail.slice(-12).join(', ')}`);
  };

  const isOut = () => outside.includes(player.panel);
  for (let step = 0; step < Number(STEPS); step++) {
    if (isOut()) await go('comes in again', comeIn);
    else await go(...((random() < BAD_LUCK && oneOf(mishaps)) || choose(habits)));
  }
  await go('waits', () => player.wait(20_000));
  for (let tries = 0; isOut() || binding.includes(player.panel); tries++) {
    if (tries > TRIES) faults.push('There is no way out');
    if (isOut()) await go('comes in again', comeIn);
    else await go(...choose(habits));
  }
  await go('goes home', goHome);
}

const players = Array.from({ length: Number(PLAYERS) }, (_, i) => Number(SEED) + i);

test.each(players.flatMap((seed) => [['ear', seed] as const, ['sight', seed] as const]))(
  'by %s player %i does anything, and nothing breaks',
  { timeout: 600_000 },
  (sense, seed) => {
    useRandom(dice(seed));
    onTestFinished(() => useRandom());
    return play(senses[sense]);
  },
);
