// Random players in a real browser: nothing is sent or paid that they didn't know of, and nothing gets stuck.
import { setTimeout as sleep } from 'node:timers/promises';
import { afterAll, beforeAll, type TestContext, test, vi } from 'vitest';
import { complete, place } from '../../server/host/place.ts';
import { COINS, GEMS } from '../../src/rules/things.ts';
import type { ServedClient } from '../../tools/start/serve.ts';
import { serveWith } from '../harness/engines.ts';
import { TestServers } from '../harness/servers.ts';
import { byEar, bySight, mess, typing } from './deeds.ts';
import { Guest } from './Guest.ts';

/** As for the random players without a browser. `BROWSER=Firefox` or `BROWSER=WebKit` opens another one. */
const { PLAYERS = 2, STEPS = 12, SEED = 1, BROWSER = 'Chromium' } = process.env;

/** After this many actions all mishaps end. */
const MESS = 6;

/** What can lead out of the game: its settings, the dialog about a lost connection, and the browser's back button. */
const exit = /^(Setting|ErrorDialog)|goesBack/;

let client: ServedClient;
const { game } = new TestServers();

beforeAll(async () => {
  client = await serveWith(game, 'tests/browser/inside.ts');
});
afterAll(() => client?.close());

async function play([sense, seed]: readonly ['ear' | 'sight', number], { expect }: TestContext): Promise<void> {
  const name = `${sense}${seed}`;
  const startUp = `sdkId=1&ai=pannock_oversea&channel=google&vemo_language=en&ticket=${name}`;
  const guest = await Guest.start(
    BROWSER,
    `${client.address}?${startUp}&istouch=${Number(sense === 'ear')}`,
    2 * seed + Number(sense === 'ear'),
  );
  game.act(name, place({ ...complete, level: guest.oneOf([5, 12, 20, 30]), coins: 50_000, gems: 500 }));
  const purse = () => [COINS, GEMS].map((id) => game.world.role(name, 1)?.currencies[id] ?? 0);
  /** The actions since the player came. */
  const trail: string[] = [];

  /** The player does something, and may go on at once. */
  async function step(): Promise<void> {
    const { panel, types, hears } = await guest.ask((player) => player.place);
    const usual = types ? typing : hears ? byEar : bySight;
    const does = guest.choose(guest.random() < 0.3 ? mess : usual);
    trail.push(`${panel}: ${does.name}`);
    await guest.ask((player) => player.begin());
    await does(guest);
    await sleep(guest.random() * 800);
    const faults = await guest.ask((player, gems) => player.end(gems), purse()[1] ?? 0);
    if (faults.length) throw new Error(faults.join('\n'));
  }

  /** Checks that nothing is stuck, the next gesture works, and the player has what the server says. */
  async function tidy(): Promise<void> {
    trail.push('order returns');
    await guest.tidy();
    await expect.poll(() => guest.ask((player) => player.obstacles)).toEqual([]);
    const signs = () => guest.ask((player) => player.signs);
    const before = await signs();
    await vi.waitUntil(
      async () => {
        await guest.makeGesture();
        return (await signs()) > before;
      },
      { timeout: 60_000 },
    );
    await expect.poll(() => guest.ask((player) => player.purse)).toEqual(purse());
  }

  try {
    await guest.come();
    for (let i = 1; i <= Number(STEPS); i++)
      try {
        await step();
        if (i % MESS === 0) await tidy();
      } catch (error) {
        if (!trail.some((deed) => exit.test(deed)) || !(await guest.hasLeft())) throw error;
        trail.length = 0;
        await guest.come();
      }
  } catch (error) {
    const heard = await guest.ask((player) => player.heard).catch(() => []);
    throw new Error(`${error}\nafter ${trail.slice(-14).join(', ')}\nheard\n${heard.join('\n')}`);
  } finally {
    await guest.browser.close();
  }
}

const seeds = Array.from({ length: Number(PLAYERS) }, (_, i) => Number(SEED) + i);

test.concurrent.for(seeds.flatMap((seed) => [['ear', seed] as const, ['sight', seed] as const]))(
  'by %s random player %i breaks nothing',
  { timeout: 120_000 + 5_000 * Number(STEPS) },
  play,
);
