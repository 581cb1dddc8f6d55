// Random players, on slow connections that break: nothing fails or falls silent, and the way home stays open.
import { format } from 'node:util';
import { expect, onTestFinished, test } from 'vitest';
import { complete } from '../../server/host/place.ts';
import { game } from '../../src/core/game.ts';
import type { PanelKey } from '../../src/core/PanelConfig.ts';
import { TouchType } from '../../src/core/TouchType.ts';
import { type List, loader, oneOf, random, stage, useRandom } from '../../src/engine/index.ts';
import { GEMS } from '../../src/rules/things.ts';
import { CHARACTER } from '../harness/devices.ts';
import { choose, dice } from '../harness/dice.ts';
import type { Way } from '../harness/fingers.ts';
import type { Player } from '../harness/player.ts';
import { openTo, phone, playerAt } from '../start/phone.ts';
import { buttons, isOpen, placeOf, someButton, somewhere } from './buttons.ts';
import { Ear } from './ear.ts';
import { Eye } from './eye.ts';
import { usual, Witness } from './witness.ts';

/** `PLAYERS=200 STEPS=500` plays for longer, `SEED=7` begins with the seventh player: each plays the same every time. */
const { PLAYERS = 50, STEPS = 40, SEED = 1 } = process.env;

/** Words that were never meant for players. */
const broken = /undefined|NaN|\$\{|\[object/;
/** This many gestures by ear without any sound are too many. */
const SILENCE = 12;
/** Out of the game, and what can only be played to its end. */
const outside: readonly (PanelKey | undefined)[] = ['Load', 'ErrorDialog'];
const binding: readonly (PanelKey | undefined)[] = [
  'PlotDialog',
  'GamePlay',
  'Pannock',
  'SelectSkin',
  'Input',
  'SelectCareer',
  'GameArrow',
  'GameBubble',
  'GameCard',
  'GameClick',
];
/** Either can be left within this many tries. */
const TRIES = 300;
/** The share of gestures in whose place something happens to the player. */
const BAD_LUCK = 0.05;

type Deed = (player: Player) => unknown;

const mishaps: readonly (readonly [name: string, happens: Deed])[] = [
  ['is called away', (player) => player.wait(random() * 120_000)],
  ['puts the phone away', putAway],
  ['is on a page that stands still', ({ time }) => time.stall(random() * 15_000)],
  ['loses the connection', ({ servers }) => servers.restart()],
  ['loses the network', loseNetwork],
  ['has a connection that dies unnoticed', ({ servers }) => servers.game.cut()],
  [
    'comes into a tunnel',
    ({ servers, time }) => {
      servers.line.blockedUntil = time.now() + random() * 12_000;
    },
  ],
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

/** The player's actions, and how often each comes compared to the others. */
type Habits = readonly (readonly [often: number, name: string, does: Deed])[];

interface Sense {
  readonly habits: Habits;
  /** From the notice or the server page into the game. */
  readonly comeIn: Deed;
  readonly goHome: Deed;
}

const senses: Readonly<Record<'ear' | 'sight', Sense>> = {
  ear: {
    habits: [
      [41, 'swipes right', (player) => player.swipe('right')],
      [31, 'taps twice', (player) => player.doubleTap()],
      [7, 'swipes left', (player) => player.swipe('left')],
      [6, 'swipes up', (player) => player.swipe('up')],
      [2, 'swipes down', (player) => player.swipe('down')],
      [4, 'swipes with two fingers', (player) => player.swipe(oneOf<Way>(['left', 'right', 'up', 'down']) ?? 'up', 2)],
      [5, 'does what was said last', obey],
      [4, 'explores', ({ fingers }) => fingers.drag({ x: 5, y: 5 }, placeOf(someButton()), { hold: 0, ms: 900 })],
    ],
    comeIn: async (player) => {
      await player.doubleTap();
      await player.wait(3000);
    },
    goHome: async (player) => {
      await followGuide(player);
      await new Ear(player).go();
    },
  },
  sight: {
    habits: [
      [15, 'taps where a hand points', ({ fingers }) => fingers.longPress(50, placeOf(hand()))],
      [15, 'taps anywhere', ({ fingers }) => fingers.longPress(50, somewhere())],
      [60, 'taps', ({ fingers }) => fingers.longPress(50, placeOf(someButton()))],
      [5, 'holds', ({ fingers }) => fingers.longPress(2000, placeOf(someButton()))],
      [5, 'drags', ({ fingers }) => fingers.drag(somewhere(), somewhere())],
    ],
    comeIn: async (player) => {
      await player.fingers.longPress(
        50,
        placeOf(buttons().findLast((button) => forward.test(button.name) && isOpen(button))),
      );
      await player.wait(3000);
    },
    goHome: async (player) => {
      if (game.RookieManager.isRookie()) await new Eye(player).go();
      else await leave(player);
    },
  },
};

/** On the notice, on the server page and in the words that say why the player is out. */
const forward = /^(ConfirmButton|StartBtn|BackButton)$/;

/** The last speech. */
let said = '';

/** Does what was said last. A gesture that the words name must not be refused. */
async function obey(player: Player): Promise<void> {
  const entered = player.asked('C2S_EnterGameRequest');
  await player.learnPrice();
  said = player.heard().split('\n').at(-1) || said;
  const way = /\bswipe (right|left|up|down)\b(?! or)/i.exec(said)?.[1] as Way | undefined;
  if (!way) return player.doubleTap();
  player.played();
  const { panel } = player;
  await player.swipe(way);
  const words = said;
  said = player.heard().split('\n').at(-1) || said;
  // The client may wait for the server, and says so, or the player has just come back to the game.
  const isBusy = said === 'One moment' || player.asked('C2S_EnterGameRequest') !== entered;
  if (player.panel === panel && player.played().includes('refuse') && !isBusy)
    throw new Error(`It was said, and is refused: ${words}`);
}

/** By ear the words of the guide name the entries that lead on. */
async function followGuide(player: Player): Promise<void> {
  const ear = new Ear(player);
  let before = '';
  for (let i = 0; i < 90 && game.RookieManager.isRookie(); i++) {
    await player.wait(9000);
    player.heard();
    // A player who tries something impossible hears the step again.
    await player.swipe('up');
    await player.wait(9000);
    const [words = '', here = ''] = player.heard().split('\n').join(' ').split('Now: ');
    const named = /\b(?:Open|then|to|tap) (?:the |your )?([A-Z]\w*|main task|school)/g;
    const names = [...words.matchAll(named)].map(([, name]) => name);
    const isMeant = (entry: string) => names.some((name) => name && entry.toLowerCase().startsWith(name.toLowerCase()));
    if (/swipe down/i.test(words)) await player.swipe('down');
    else if (names.length && !isMeant(here)) await ear.open(new RegExp(`^(${names.join('|')})`, 'i'));
    else {
      // The right entry may lie further on.
      if (words === before) await player.swipe('right');
      await player.doubleTap();
    }
    before = words;
  }
}

const hand = () => game.RookieManager.cursorList.at(-1) ?? someButton();

/** At school all touches work on a new product until it is done: some are rubbed, some beaten. */
async function work(player: Player): Promise<void> {
  for (const way of ['left', 'right'] as const) await player.swipe(way);
  await player.doubleTap();
}

/**
 * Gives up a building in hand, then presses what closes or leads back; where nothing does, beside all boxes. Dice must be
 * thrown until the game is over, and prizes confirmed.
 */
async function leave(player: Player): Promise<void> {
  const find = (names: RegExp) => buttons().findLast((button) => names.test(button.name) && isOpen(button));
  for (let i = 0; i < 30 && player.panel !== 'MainUI'; i++) {
    const tools = game.BuildingManager.getUtil('Home')?.getCurBuilding()?.sprite.child('List') as List | undefined;
    const giveUp = tools?.cellAt(0)?.child('Button_BuildingList');
    // A panel may lie over the town in which the building waits.
    // What can't be confirmed, or leads to a story, closes with a tap beside it.
    const end = i % 3 < 2 ? find(/^(Again|Confirm)Btn$/) : undefined;
    const way = giveUp && isOpen(giveUp) ? giveUp : (find(/Close|Back|Cancel/) ?? end);
    await player.fingers.longPress(50, way ? placeOf(way) : { x: 20, y: 20 });
    await player.wait(700);
  }
  if (player.panel !== 'MainUI') throw new Error(`No way leads home from ${player.panel}`);
}

/** The beginnings of the players: in the middle of the game, in their first minutes, or with nothing but a phone. */
const starts = [
  () => ({ ...complete, level: oneOf([5, 12, 20, 30]), coins: 50_000, gems: 500 }),
  () => ({ avatar: 102, name: 'Pat', tutorial: 4, career: 101, guide: 0 }),
  () => oneOf([undefined, { avatar: 102 }, { avatar: 102, name: 'Pat', tutorial: 4 }]),
] as const;

/** The state of the game as the client knows it. */
function known(): object {
  const { CardManager, ItemManager, RoleManager, SceneManager } = game;
  const plain = <T extends object>(list: readonly T[], ...names: (keyof T)[]) =>
    list.map((one) => names.map((name) => one[name]).join()).sort();
  return {
    level: RoleManager.getLevel(),
    task: RoleManager.getMainTaskInfo()?.currTaskId,
    items: plain(ItemManager.getAllItems(), 'id', 'count'),
    currencies: plain(ItemManager.getAllCurrencies(), 'id', 'count'),
    cards: plain(CardManager.getAllCards(), 'id', 'level'),
    buildings: plain(SceneManager.getBuildingList(), 'id', 'buildingId', 'level', 'state'),
  };
}

async function play(type: TouchType, start: number): Promise<void> {
  const faults: string[] = [];
  console.warn = console.error = (...parts: unknown[]) => {
    const line = format(...parts);
    if (!usual.test(line)) faults.push(line);
  };
  const player = playerAt(starts[start % starts.length]?.());
  player.servers.line.delay = oneOf([0, 80, 600]) ?? 0;
  // Half of them tap twice as fast as anybody would.
  player.fingers.speed = oneOf([1, 2]) ?? 1;
  await openTo(player, `${phone}&istouch=${type === TouchType.Accessibility ? 1 : 0}`);
  const witness = new Witness(CHARACTER);
  onTestFinished(() => void delete (stage as Partial<typeof stage>).touch);
  const gems = () => player.servers.game.world.role('pat', 1)?.currencies[GEMS] ?? 0;
  const watch = async (does: Deed) => {
    witness.begin();
    await does(player);
    faults.push(...witness.end(gems()));
  };

  const trail: string[] = [];
  let silent = 0;
  // The settings let players change over to the other sense.
  const sense = () => senses[game.AccessHandler.isAccessibility ? 'ear' : 'sight'];
  const go = async (name: string, does: Deed) => {
    trail.push(`${player.panel}: ${name}`);
    try {
      await does(player);
    } catch (error) {
      faults.push(format(error));
    }
    const heard = player.heard();
    said = heard.split('\n').at(-1) || said;
    silent = heard || player.played().length || sense() === senses.sight ? 0 : silent + 1;
    if (silent >= SILENCE) faults.push('Nothing is heard any more');
    faults.push(...[heard, ...player.texts()].filter((text) => broken.test(text)));
    if (faults.length) throw new Error(`${faults.join('\n')}\nafter ${trail.slice(-12).join(', ')}`);
  };

  const isOut = () => outside.includes(player.panel);
  const doAnything = () => {
    if (isOut()) return go('comes in', sense().comeIn);
    const [, name, does] = choose(sense().habits, random);
    return go(name, () => watch(does));
  };
  for (let step = 0; step < Number(STEPS); step++) {
    const mishap = random() < BAD_LUCK && oneOf(mishaps);
    if (mishap) await go(...mishap);
    else await doAnything();
  }
  await go('waits', () => player.wait(20_000));
  // The tutorial game has to be played well before it ends.
  const isInTutorial = () => player.panel === 'Pannock' && !game.RoleManager.getRoleId();
  const isWorking = () => game.TouchHandler.getTouchType() === TouchType.Mute;
  for (let tries = 0; !isInTutorial() && (isOut() || isWorking() || binding.includes(player.panel)); tries++) {
    if (tries > TRIES) faults.push('There is no way out');
    await (isWorking() ? go('works', work) : doAnything());
  }
  if (isInTutorial()) return;
  await go('goes home', sense().goHome);
  await go('is told everything once more', async () => {
    await player.wait(3000);
    const before = known();
    game.WebSocketManager.tempClose();
    await player.wait(5000);
    expect(known()).toEqual(before);
  });
}

const seeds = Array.from({ length: Number(PLAYERS) }, (_, i) => Number(SEED) + i);

/** The tests of players by ear, or by sight. */
export const randomPlayers = (way: keyof typeof senses) =>
  test.each(seeds)(`by ${way} random player %i breaks nothing`, { timeout: 600_000 }, (seed) => {
    // With files that an earlier player has loaded, the same seed would play differently.
    loader.reset();
    useRandom(dice(seed));
    onTestFinished(() => useRandom());
    return play(way === 'ear' ? TouchType.Accessibility : TouchType.Common, seed);
  });
