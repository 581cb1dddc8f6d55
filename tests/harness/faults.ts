import { setMaxListeners } from 'node:events';
import { env } from 'node:process';
import { afterEach, beforeEach } from 'vitest';
import { bring } from '../../server/features/friendGifts.ts';
import { post } from '../../server/features/mails.ts';
import { sitesOf } from '../../server/rules/productionLines.ts';
import type { Turn } from '../../server/turn/turn.ts';
import { game } from '../../src/core/game.ts';
import type { PanelControl } from '../../src/core/PanelControl.ts';
import { errorText } from '../../src/core/words.ts';
import { Button, listRow, type Node, type Point, type Socket, stage } from '../../src/engine/index.ts';
import { encode } from '../../src/net/codec.ts';
import { asking, C2SMsgName, paying, type Requests, S2CMsgDefine } from '../../src/net/proto.gen.ts';
import { renewed } from '../../src/net/WebSocketManager.ts';
import { CHANNEL } from '../../src/rules/chat.ts';
import { expectsErrors, forgetConsole, surprises } from './console.ts';
import type { Player } from './player.ts';
import { textsOf } from './texts.ts';
import { MAPLE } from './things.ts';

/**
 * Ends a run of a test. Vitest then runs it again for the next fault: see `retry` in its settings. It would take long to
 * find the place of each in the sources.
 */
const again = (): Error => Object.assign(new Error('The test runs again with the next fault'), { stack: '' });

/** The reason for all refusals, "This is not possible right now". */
const NOT_NOW = 212;
/** The log tells of each refusal, and of double taps where nothing can be chosen. */
const harmless = /Received Error Message|当前无选中按钮/;
/** Milliseconds for a message that only tests of slow connections exceed. */
const SLOW = 100;
/** A client that asks this often for one step would never stop. */
const ENDLESS = 30;
/** Milliseconds after which the player must no longer wait for a reply. */
const PATIENCE = 11_000;
/** Milliseconds that a message takes each way on a slow connection. */
const LATE = 1500;
/** Milliseconds after which a reply finds an impatient player pressing again. */
const SLOW_REPLY = 1000;

/** The faults, by their names in the variable `FAULT`. Each takes a step of the player in place of the test. */
const faults: Readonly<Record<string, (step: Step) => Promise<void>>> = {
  /** The server refuses what the step asks for. */
  async refused(step) {
    await step.take('refused');
    if (!asked.length) return;
    await step.pass(600);
    if (!step.refusals) step.report('the player is not told');
    if (byEar() && step.refusals > 1) step.report(`the player is told ${step.refusals} times`);
    await step.checkNothingIsDone();
  },

  /** The server never replies. */
  async lost(step) {
    if (byEar()) await step.player.heardOut();
    await step.take('lost');
    if (!asked.length) return;
    const here = front();
    await step.pass(PATIENCE);
    if (!step.told.length) step.report('the player is not told');
    if (front() !== here && !step.refusals) step.report(`${here.name} closes without a reason`);
    await step.checkNothingIsDone();
  },

  /** The player presses once more before what has come could be heard or seen. */
  async hasty(step) {
    const { player, usual } = step;
    const pressed = targetAt(usual.at);
    // By ear a second double tap takes longer.
    if (!byEar()) player.fingers.speed = 1.5;
    await step.take();
    if (targetAt(usual.at) === pressed) return;
    const here = place();
    await step.take();
    const paid = asked.filter(pays);
    if (paid.length) step.report(`another press pays for ${paid} at "${here}"`);
  },

  /** The reply comes in the middle of the next press, which was meant for what was there before. */
  async again(step) {
    const { player, usual } = step;
    const { fingers, servers } = player;
    const due = usual.asked.filter(pays);
    if (!due.length) return;
    servers.line.delay = SLOW_REPLY / 2;
    await step.take();
    const here = place();
    // A pause of 350 ms is over. The next press begins 100 ms before the reply, which by ear comes between its taps.
    await player.time.advance(SLOW_REPLY - 450);
    if (byEar()) fingers.speed = 0.7;
    await (byEar() ? fingers.doubleTap() : fingers.longPress(200, usual.at));
    const paid = asked.filter(pays);
    if (paid.length > due.length) step.report(`another press pays for ${paid.slice(due.length)} at "${here}"`);
  },

  /** The reply comes when the player has gone on: by ear to the next entry, by sight to whatever else they pressed. */
  async late(step) {
    const { player } = step;
    player.servers.line.delay = LATE;
    await step.take();
    if (!byEar()) return pressOn(step);
    const start = place();
    await player.fingers.swipe('right');
    const here = place();
    // Until the reply comes, the list may be empty.
    if (!front().curButtonList.length) return;
    // The player is still in the box, which may close when all is done.
    const ways = waysBack().slice(1);
    await step.pass(4000);
    if (here === start || here === place() || ways.includes(front().name) || front().isUnasked) return;
    // The outcome of what was done may come at once.
    if (step.usual.asked.every(isQuestion)) step.report(`the reply leads from "${here}" to "${place()}"`);
  },

  /** The town has news right before the press, which may be ignored then, but must not pay for anything else. */
  async news(step) {
    const { player, usual } = step;
    const { line, game: server } = player.servers;
    const { delay } = line;
    line.delay = 0;
    server.act('pat', tellNews);
    await player.time.advance(0);
    line.delay = delay;
    await step.take();
    const others = asked.filter((request) => pays(request) && !usual.asked.some((one) => isSame(one, request)));
    if (others.length) step.report(`pays for ${others} instead of ${usual.asked}`);
  },
};

/**
 * By sight, the player presses another button while the reply is on its way. The reply must not lead away from there or
 * close what the button has shown, and the panel must show what the step has changed. Each button has a run of its own.
 */
async function pressOn(step: Step): Promise<void> {
  const { player, usual } = step;
  const { line } = player.servers;
  const buttons = buttonsIn(front().panel);
  const { button = 0 } = plan?.[0] ?? {};
  const pressed = buttons[button];
  if (!pressed || !asked.length) return;
  if (buttons[button + 1]) plan?.splice(1, 0, { usual, kind: 'late', button: button + 1 });

  const at = middleOf(pressed);
  const start = look();
  const meant = textsOf(listRow(pressed)?.cell).join();
  /** Presses the button. Returns whether that only shows something. */
  const press = async () => {
    asked = [];
    await player.fingers.longPress(50, at);
    return asked.every(isQuestion);
  };
  await player.time.advance(500);
  const onlyShows = await press();
  const shown = look();
  if (!onlyShows || (shown === start && !asked.length)) return;
  const after = `after a press on ${pressed.path.replace(/.*View\./, '')}`;

  // The late reply comes, but none yet to the press 900 ms after the first one.
  const here = place();
  await player.time.advance(2 * LATE - 900);
  // Some tests hold it back.
  if (front().isUnasked || (!asked.length && game.WebSocketManager.isWaiting)) return;
  if (place() !== here) {
    // The outcome of what was done may come at once.
    if (usual.asked.every(isQuestion)) step.report(`${after} the reply leads from "${here}" to "${place()}"`);
    return;
  }
  await player.time.advance(2000);
  line.delay = 0;
  await player.time.advance(3000);
  if (front().isUnasked) return;

  // Drawn anew, the panel shows the same.
  const then = place();
  const seen = look();
  front().renew();
  await player.time.advance(500);
  if (place() !== then) return;
  const old = without(seen, look());
  if (old.length && !usual.asked.every(isQuestion)) step.report(`${after} the panel still shows "${old}"`);
  // If the button still means the same, another press shows nothing that was gone.
  if (stage.root.hit(at.x, at.y) !== pressed || textsOf(listRow(pressed)?.cell).join() !== meant) return;
  if (!(await press())) return;
  const again = look().split('\n');
  const closed = without(shown, seen).filter((words) => again.includes(words));
  if (closed.length) step.report(`${after} the reply closes "${closed}"`);
}

function tellNews(turn: Turn): void {
  const { role, now } = turn;
  post(role, now, 60001);
  bring(turn, MAPLE);
  role.friends.nextCaller &&= now;
  role.chat.answers.unshift({ channel: CHANNEL.town, from: MAPLE, text: 'Lovely day', time: now });
  for (const { line } of sitesOf(role))
    for (const one of line.produce_queue) if (one.produce_state === 1) one.speed_up_time += 1e6;
}

// ---- what the player sees and hears ----

const byEar = (): boolean => game.AccessHandler.isAccessibility;
const front = () => game.PanelManager.curCtrl as PanelControl;

/** Numbers of time change by themselves. */
const timeless = (words = ''): string =>
  words.replace(/\d+:\d+(:\d+)?|(\d+ ?([smhd]|seconds?|minutes?|hours?|days?)\b( and)? ?)+/g, '');

/** The panel in front, and by ear the entry that a double tap chooses. */
function place(): string {
  const focused = byEar() ? front().curButtonList[front().curIndex]?.TTS.split(',')[0] : '';
  return `${front().name} ${timeless(focused)}`;
}

const look = (): string => `${place()}\n${timeless(textsOf(front().panel).join('\n'))}`;

/** What a press would choose now: by ear the focused entry, by sight the node at a place. */
function targetAt({ x, y }: Point): unknown {
  const { curLevel, curIndex, name } = front();
  return byEar() ? `${name} ${curLevel} ${curIndex}` : stage.root.hit(x, y);
}

/** The panel in front, and those to which the player can go back. */
function waysBack(): string[] {
  const ways = [];
  for (let at: PanelControl | undefined = front(); at; at = at.parent) ways.push(at.name);
  return ways;
}

const middleOf = (node: Node): Point => node.toStage(node.width / 2, node.height / 2);

/** The buttons that a finger can press, with two of each list. */
function buttonsIn(node: Node): Node[] {
  if (!node.visible) return [];
  const { x, y } = middleOf(node);
  const isOne = node instanceof Button && (listRow(node)?.index ?? 0) < 2 && stage.root.hit(x, y) === node;
  return [...(isOne ? [node] : []), ...node.nodes.flatMap(buttonsIn)];
}

/** The lines of a look that another one lacks. */
const without = (some: string, others: string): string[] =>
  some.split('\n').filter((words) => !others.split('\n').includes(words));

// ---- the requests ----

/** What happens to requests now, and those since the present step began, with their content. */
let present: string | undefined;
let asked: string[] = [];
const nameOf = (request: string): string => request.split(' ')[0] ?? '';
const isQuestion = (request: string): boolean => asking.has(nameOf(request));
/** Whether a request takes something from the player. */
const pays = (request: string): boolean => paying.has(nameOf(request));
/** What a speed-up takes falls with the time that is left. */
const isSame = (a: string, b: string): boolean =>
  a === b || (nameOf(a) === nameOf(b) && !!paying.get(nameOf(a) as keyof Requests));

/** Lets the client's requests meet the present fault in place of the server. */
export function disturb(client: Socket, server: Socket): void {
  if (!kinds.length) return;
  const send = client.send.bind(client);
  client.send = (frame) => {
    const name = C2SMsgName[new DataView(frame.buffer).getUint32(0)] ?? '';
    // The guide stores its step beside what the player asks for.
    if (renewed.has(name) || name === 'C2S_Role_SetGuide') return send(frame);
    asked.push(`${name} ${frame.subarray(4)}`);
    if (!present || asked.length >= ENDLESS) return send(frame);
    const refusal = encode('S2C_ErrorResponse', { error_code: NOT_NOW });
    if (present === 'refused') server.send(Uint8Array.of(S2CMsgDefine.S2C_ErrorResponse, 0, 0, 0, ...refusal));
  };
}

/** A step of the player that meets a fault. */
class Step {
  readonly #look = look();
  readonly #target: unknown;
  readonly #amounts = game.ItemManager.amounts;
  readonly #ways = waysBack();
  readonly #name: string;
  /** What the player is told, by ear or by sight. */
  told: string[] = [];

  constructor(
    readonly player: Player,
    readonly usual: Usual,
    kind: string,
    pressed: string,
  ) {
    this.#target = targetAt(usual.at);
    this.#name = `${kind}: ${place()}${pressed} (${usual.asked.map(nameOf)})`;
  }

  report(fault: string): void {
    found.push(new Error(`${this.#name}: ${fault}`));
  }

  /** Presses where the test does. */
  async take(fault?: string): Promise<void> {
    const { player, usual } = this;
    this.told = [];
    player.heard();
    asked = [];
    present = fault;
    if (byEar()) await player.fingers.doubleTap();
    else await player.fingers.longPress(50, usual.at);
  }

  async pass(ms: number): Promise<void> {
    const { player } = this;
    // On a slow connection the last reply takes longer.
    const most = Math.max(ms, 8 * player.servers.line.delay);
    for (let passed = 0; passed < ms || (passed < most && player.servers.line.load); passed += 300) {
      this.told.push(...(byEar() ? player.heard().split('\n').filter(Boolean) : player.toasts()));
      await player.time.advance(300);
    }
  }

  /** How often the player was told that this isn't possible now. */
  get refusals(): number {
    return this.told.filter((words) => words.includes(errorText(NOT_NOW))).length;
  }

  get #isAtStart(): boolean {
    return look() === this.#look && targetAt(this.usual.at) === this.#target;
  }

  /** The player must be where they were, have what they had, and be able to try again. */
  async checkNothingIsDone(): Promise<void> {
    const { player, usual } = this;
    if (asked.length >= ENDLESS) this.report('the client asks again and again');
    if (!([...this.#ways, usual.panel] as unknown[]).includes(player.panel)) this.report(`leads to ${front().name}`);
    const { amounts } = game.ItemManager;
    if (amounts !== this.#amounts) this.report(`the player has ${amounts}, and not ${this.#amounts}`);
    for (const _ of ['at once', 'when the price was heard or seen again']) {
      if (!this.#isAtStart) return;
      await this.take('lost');
      await this.pass(300);
      if (asked.length) return;
      await player.learnPrice();
      await player.wait(1000);
    }
    // By ear a press that is refused says the entry again. The guide says its own step to all other presses.
    const [, ...entry] = place().split(' ');
    const isHelped = !game.RookieManager.isRookie();
    const isAnswered = isHelped && this.told.some((words) => !byEar() || !words.includes(entry.join(' ')));
    if (this.#isAtStart && !isAnswered) this.report('the next press does nothing');
  }
}

// ---- the runs of a test ----

const kinds = env.FAULT?.split(',') ?? [];

/** A step that asks the server, as it goes without a fault. */
interface Usual {
  readonly step: number;
  readonly asked: readonly string[];
  readonly at: Point;
  readonly panel?: string;
}

let test: object | undefined;
/** The first run finds the steps. Each of the others ends with the next fault. */
let usual: Usual[] = [];
let plan: { readonly usual: Usual; readonly kind: string; readonly button?: number }[] | undefined;
/** The steps of the present run. */
let steps = 0;
/** What the faults have shown. */
let found: Error[] = [];

/** With the variable `FAULT`, each test runs again for each of its steps that asks the server, until the fault there. */
export function watchFaults(): void {
  if (!kinds.length) return;
  beforeEach(({ task, signal }) => {
    if (test !== task) {
      usual = [];
      found = [];
      plan = undefined;
    }
    test = task;
    steps = 0;
    // Each run adds some.
    setMaxListeners(0, signal);
  });
  afterEach(({ task: { result } }) => {
    if (plan) plan.shift();
    else if (result?.state !== 'fail') plan = usual.flatMap((step) => kinds.map((kind) => ({ usual: step, kind })));
    if (!plan) return;
    forgetConsole();
    // Only what the faults have shown counts, and not that the runs have ended early.
    Object.assign(result ?? {}, { state: 'pass', errors: [] });
    if (plan.length) throw again();
    if (found.length) throw new AggregateError(found);
  });
}

/** Until a server is chosen there are no faults. New players meet them from their first choice on. */
const isStarting = (): boolean => [undefined, 'Init', 'Load'].includes(game.PanelManager?.curCtrl?.name);

/** Takes a step of the player. If a fault is due there, the run ends with it. */
export async function probe(player: Player, pressed: string, act: () => Promise<void>): Promise<void> {
  if (!kinds.length || isStarting()) return act();
  const step = steps++;
  const next = plan?.[0];
  if (!next) {
    // Tests of slow connections and refusals have faults of their own.
    const { line } = player.servers;
    const isQuiet = !expectsErrors() && !line.load && line.delay < SLOW && !game.WebSocketManager.isWaiting;
    asked = [];
    await act();
    const { x, y } = game.TouchHandler.place;
    if (isQuiet && asked.length) usual.push({ step, asked: [...asked], at: { x, y }, panel: player.panel });
    return;
  }
  if (step < next.usual.step) return act();
  const disturbed = new Step(player, next.usual, next.kind, pressed);
  await faults[next.kind]?.(disturbed).catch((error) => disturbed.report(`${error.stack}`));
  present = undefined;
  const log = surprises().filter((line) => !harmless.test(line));
  if (log.length) disturbed.report(log.join('\n'));
  forgetConsole();
  throw again();
}
