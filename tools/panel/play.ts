import { compileFunction } from 'node:vm';
import type { Place } from '../../server/host/place.ts';
import { game } from '../../src/core/game.ts';
import type { PanelKey } from '../../src/core/PanelConfig.ts';
import { clock, device } from '../../src/engine/index.ts';
import { CHARACTER } from '../../tests/harness/devices.ts';
import type { Way } from '../../tests/harness/fingers.ts';
import { Player } from '../../tests/harness/player.ts';
import { visits } from '../../tests/looks/visits.ts';
import { learnAll } from '../../tests/panels/main/town.ts';
import type { Values } from '../panel.ts';

/** Milliseconds until a panel has come to rest, while celebrations still show. */
const REST = 1000;
/** The longest wait for the end of a speech, in milliseconds. */
const PATIENCE = 60_000;

/** The player's actions, by their options. */
const acts = {
  tap: (player: Player, path: string) => player.tap(path),
  explore: (player: Player, path: string) => player.explore(path),
  swipe: (player: Player, swipe: string) => {
    const [way = '', fingers = 1] = swipe.split(' ');
    return player.swipe(way as Way, Number(fingers));
  },
  doubletap: (player: Player) => player.doubleTap(),
  type: (player: Player, text: string) => player.devices.type(text),
  wait: (player: Player, ms: string) => player.wait(Number(ms)),
  // biome-ignore lint/suspicious/noThenProperty: nobody awaits the acts
  then: (player: Player, code: string) => run(code, player),
};

export interface Step {
  readonly name: string;
  readonly value: string;
}

interface Visit {
  panel: PanelKey;
  values: Values;
  steps: readonly Step[];
  tell(line: string): void;
}

/** Plays to the main screen, opens a panel over it, and continues from there. Reports the result of each step. */
export async function play({ panel, values, steps, tell }: Visit): Promise<void> {
  const player = await (values.ear ? Player.blind : Player.sighted)({ language: values.lang, ...roleOf(values) });
  // Otherwise help for newcomers would lie over the panel.
  await learnAll(player);
  const heard = listen();
  const rest = async () => {
    await player.wait(REST);
    for (let waited = 0; heard.isSpeaking && waited < PATIENCE; waited += REST) await player.wait(REST);
    for (const line of heard.lines.splice(0)) tell(`  heard   ${line}`);
    const [played, sent] = [player.played(), player.sent()];
    if (played.length) tell(`  played  ${played.join(', ')}`);
    if (sent.length) tell(`  sent    ${sent.join(', ')}`);
  };
  tell(`open ${panel}`);
  // A panel that is being made isn't among the visits yet.
  if (values.open === undefined && panel in visits) await visits[panel](player);
  else if (player.panel !== panel) game.PanelManager.curCtrl?.openOver(panel, values.open && run(values.open, player));
  await rest();
  for (const { name, value } of steps) {
    tell(`${name} ${value}`);
    await acts[name as keyof typeof acts](player, value);
    await rest();
  }
}

function roleOf({ role = '{}', ...given }: Values): Place {
  const counts = (['level', 'coins', 'gems'] as const).filter((name) => given[name] !== undefined);
  return { ...run(role), ...Object.fromEntries(counts.map((name) => [name, Number(given[name])])) };
}

/** The value of an expression, which may use the game's services and the player. */
function run(code: string, player?: Player) {
  const open = (key: PanelKey, ...args: unknown[]) => game.PanelManager.curCtrl?.openOver(key, args as never);
  const press = (name: string) => game.PanelManager.curCtrl?.onClick({ name });
  return compileFunction(`return (${code})`, ['game', 'player', 'open', 'press'])(game, player, open, press);
}

/** Notes all speeches from now on, and where newer ones cut them off. */
function listen() {
  const heard = { lines: [] as string[], isSpeaking: false };
  const { speech } = device;
  const { speak, cancel } = speech;
  let start = 0;
  const stop = () => {
    const last = heard.lines.pop() ?? '';
    const reached = Math.floor((clock.now - start) / CHARACTER);
    heard.lines.push(`${last.slice(0, reached)} [cut off here] ${last.slice(reached)}`);
    heard.isSpeaking = false;
  };
  speech.cancel = () => {
    if (heard.isSpeaking) stop();
    cancel();
  };
  speech.speak = (text, language, done) => {
    if (heard.isSpeaking) stop();
    heard.lines.push(text);
    heard.isSpeaking = true;
    start = clock.now;
    speak(text, language, () => {
      heard.isSpeaking = false;
      done();
    });
  };
  return heard;
}
