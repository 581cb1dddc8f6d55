import { env } from 'node:process';
import { format } from 'node:util';
import { afterEach, beforeEach } from 'vitest';
import type { Link } from '../../server/host/server.ts';
import { game } from '../../src/core/game.ts';
import { errorText } from '../../src/core/words.ts';
import { encode } from '../../src/net/codec.ts';
import { C2SMsgName, S2CMsgDefine } from '../../src/net/proto.gen.ts';
import { forgetConsole } from './console.ts';
import type { Player } from './player.ts';

/** Ends a run of a test. Vitest then runs it again, and the fault comes one step later (`retry` in its settings). */
const AGAIN = 'The test runs again with the next fault';

/** Milliseconds after which the player must be able to go on, by the kind of fault. */
const patience = {
  /** The server refuses what a step asks for. */
  refused: 600,
  /** The server never replies to it. */
  lost: 11_000,
};
type Kind = keyof typeof patience;

/** The reason for all refusals, "This is not possible right now". */
const NOT_NOW = 212;
/** A client that asks this often for the same step would never stop. */
const ENDLESS = 30;
/** The connection is kept, and the player comes into the game. */
const spared = new Set(['C2S_HeartbeatRequest', 'C2S_EnterGameRequest', 'C2S_RewardShown']);
/** Numbers that change by themselves. */
const times = /\d+:\d+(:\d+)?|(\d+ ?([smhd]|seconds?|minutes?|hours?|days?)\b( and)? ?)+/g;

const kinds = (env.FAULT?.split(',') ?? []) as Kind[];

let test: object | undefined;
/** What the faults of this test have shown so far. */
let found: Error[] = [];
/** The number of steps that need no more faults, and the next kind for the one after. */
let done = 0;
let next = 0;
/** The steps of the present run. */
let steps = 0;
let isOver = false;

/** The fault that requests meet now, and their names. */
let present: Kind | undefined;
let met: string[] = [];
/** The panel in front when the first of them did. */
let led: string | undefined;

/** With the variable `FAULT`, each test runs again for each of its steps that asks the server, until the fault there. */
export function watchFaults(): void {
  if (!kinds.length) return;
  beforeEach(({ task }) => {
    if (test !== task) {
      found = [];
      done = next = 0;
    }
    test = task;
    steps = 0;
    isOver = false;
    present = undefined;
    // Those of the runs before.
    if (task.result) task.result.errors = [];
  });
  afterEach(() => {
    if (found.length && !isOver) throw new AggregateError(found);
  });
}

/** Lets requests meet the fault in place of the server. */
export function disturb(server: Link): void {
  const receive = server.onMessage;
  server.onMessage = (frame) => {
    const name = C2SMsgName[new DataView(frame.buffer, frame.byteOffset).getUint32(0)] ?? '';
    if (!present || spared.has(name) || met.length === ENDLESS) return receive(frame);
    if (!met.length) led = game.PanelManager.curCtrl?.name;
    met.push(name);
    const refusal = encode('S2C_ErrorResponse', { error_code: NOT_NOW });
    if (present === 'refused') server.send(Uint8Array.of(S2CMsgDefine.S2C_ErrorResponse, 0, 0, 0, ...refusal));
  };
}

/** What the player sees, and by ear the entry that a double tap chooses. */
function lookOf(player: Player): string {
  const { curCtrl } = game.PanelManager;
  const focused = game.AccessHandler.isAccessibility && curCtrl?.curButtonList[curCtrl.curIndex]?.TTS;
  return [player.panel, focused, ...player.texts()].join('\n').replace(times, '');
}

/** Takes a step of the player. Where it asks the server, the next fault comes, and the run ends. */
export async function probe(player: Player, name: string, act: () => Promise<void>): Promise<void> {
  const kind = kinds[next];
  if (!kind || !game.RoleManager.getRoleId() || steps++ < done) return act();
  const { panel } = player;
  const look = lookOf(player);
  const { amounts } = game.ItemManager;
  const { spoken } = player.devices;
  const said = spoken.length;
  const shown: string[] = [];
  const errors: string[] = [];
  const { warn, error } = console;
  console.warn = console.error = (...parts) => void errors.push(format(...parts));
  present = kind;
  met = [];
  try {
    await act();
    await player.wait(0);
    if (!met.length) {
      for (const line of errors) error(line);
      done = steps;
      return;
    }
    for (let time = 0; time < patience[kind]; time += 600) {
      await player.wait(600);
      shown.push(...player.toasts());
    }
  } finally {
    Object.assign(console, { warn, error });
    present = undefined;
  }

  const step = `${kind}: ${panel}, ${name || look.split('\n')[1]} (${met})`;
  const report = (fault: string) => found.push(new Error(`${step}: ${fault}`));
  const told = game.AccessHandler.isAccessibility ? spoken.slice(said).map(({ text }) => text) : shown;
  const why = kind === 'refused' ? errorText(NOT_NOW) : '';
  if (!told.some((text) => text.includes(why))) report('the player is not told');
  const unexpected = errors.filter((line) => !line.includes('Received Error Message'));
  if (unexpected.length) report(unexpected.join('\n'));
  if (met.length === ENDLESS) report('the client asks again and again');
  if (![panel, led].includes(player.panel)) report(`leads to ${player.panel}`);
  if (game.ItemManager.amounts !== amounts) report(`the player has ${game.ItemManager.amounts} instead of ${amounts}`);
  if (lookOf(player) === look && !(await asksAgain(player, look, act))) report('the next press does nothing');

  next = (next + 1) % kinds.length;
  if (!next) done = steps;
  isOver = true;
  forgetConsole();
  throw new Error(AGAIN);
}

/** Whether the same step asks the server again. A price may have to be heard or seen once more before. */
async function asksAgain(player: Player, look: string, act: () => Promise<void>): Promise<boolean> {
  met = [];
  present = 'lost';
  await act();
  await player.wait(0);
  if (!met.length && lookOf(player) === look) {
    await player.learnPrice();
    await player.wait(1000);
    if (lookOf(player) === look) await act();
    await player.wait(0);
  }
  present = undefined;
  return met.length > 0 || lookOf(player) !== look;
}
