import type { Page } from 'playwright-core';
import { addBuilding } from '../../server/features/buildings.ts';
import { complete, place } from '../../server/host/place.ts';
import { somePlace } from '../../server/rules/land.ts';
import { rows } from '../../server/turn/tables.ts';
import { visit } from '../../tests/browser/visit.ts';
import { TestBrowser, type TestPage } from '../../tests/harness/browser.ts';
import { TestServers } from '../../tests/harness/servers.ts';
import type { Row } from '../bench.ts';
import { megabytes, noteTextures } from './page/textures.ts';

declare global {
  interface Window {
    /** Milliseconds of the script for this many frames. */
    nextFrames(count: number): Promise<number>;
    /** Replaces the graphics card's functions by empty ones. */
    idle(): void;
  }
}

/** In the page: measures the script's time for each frame. */
const first = `
  // The work of the graphics card doesn't count for the script.
  window.idle = () => {
    const card = WebGL2RenderingContext.prototype;
    for (const call of ['drawElements', 'drawArrays', 'clear', 'bufferData', 'bufferSubData']) card[call] = () => {};
  };
  const next = requestAnimationFrame;
  let times = [];
  window.nextFrames = async (count) => {
    times = [];
    while (times.length < count) await new Promise((done) => setTimeout(done));
    return times.reduce((sum, one) => sum + one);
  };
  window.requestAnimationFrame = (run) => next((time) => {
    const start = performance.now();
    run(time);
    times.push(performance.now() - start);
  });`;

/** The server's message about a town with 60 houses. */
function grown(): object {
  const kinds = [1008, 1009, 1010, 1011, 1012, 1028, 1043, 1044, 1045, 1025];
  const { game } = new TestServers();
  let news = {};
  game.act('ann', place(complete));
  game.act('ann', ({ role, now }) => {
    role.terrains = rows('TerrainUnlock').map(({ id }) => id);
    while (role.buildings.length < 60) {
      const kind = kinds[role.buildings.length % kinds.length] as number;
      addBuilding(role, kind, somePlace(role, kind));
    }
    for (const [i, building] of role.buildings.entries())
      Object.assign(building, { level: 1 + (i % 10), fixed: true, last_receive_time: now });
    news = { building_info: role.buildings, unlock_terrain_id_list: role.terrains };
  });
  return news;
}

/** In the page: the town arrives. Returns the milliseconds with the first frames. */
async function fill(news: object): Promise<number> {
  const start = performance.now();
  window.game.MessageManager.handleServerMessage(199, news);
  const heard = performance.now() - start;
  return heard + (await window.nextFrames(2));
}

/** In the page: ten cards come and walk around. */
async function people(): Promise<void> {
  const { CharacterManager } = window.game;
  for (let card = 1001; card <= 1012; card++) CharacterManager.homeCardPool.add(card);
  CharacterManager.addHomeCard();
}

/** Panels are made ahead while the player looks on; the town is measured after that. */
async function wait(page: Page): Promise<void> {
  const count = () => page.evaluate(() => window.game.Main.canvas.nodes.length);
  for (let before = 0, now = await count(); now > before; now = await count()) {
    before = now;
    await page.waitForTimeout(3000);
  }
}

/** A finger moves the map to and fro, for this many milliseconds. */
async function pan(opened: TestPage, time: number): Promise<void> {
  await opened.touch('touchStart', { x: 360, y: 700 });
  await opened.page.waitForTimeout(200);
  const start = performance.now();
  for (let now = 0; now < time; now = performance.now() - start)
    await opened.touch('touchMove', { x: 360 + 150 * Math.sin(now / 320), y: 700 });
  await opened.touch('touchEnd');
}

/** Milliseconds of script that a frame may take on a slow phone: a quarter of its time, as the browser needs the rest. */
const SHARE = 4;

/** Milliseconds of each measurement, and of the play before: a browser makes quick only what runs often. */
const LOOK = 5000;
const PLAY = 10_000;

/** Milliseconds of a slow phone's processor for each frame, on average. Others use the machine, too, so the best counts. */
async function script(page: Page, act: () => Promise<unknown>): Promise<number> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  const look = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'ScriptDuration')?.value ?? 0;
  };
  let best = Number.POSITIVE_INFINITY;
  for (let i = 0; i < 3; i++) {
    const [start, before] = [performance.now(), await look()];
    await act();
    const time = performance.now() - start;
    best = Math.min(best, (4 * 1000 * ((await look()) - before)) / ((time * 60) / 1000));
  }
  return best;
}

/** A town after half a year of play: 60 houses, and ten people who walk around. */
export async function town(): Promise<Row[]> {
  const browser = await TestBrowser.start(0.25);
  try {
    const opened = await visit(browser, [], { byEar: false, first: noteTextures + first });
    const { page } = opened;
    await page.evaluate(people);
    await page.waitForTimeout(8000);
    await page.evaluate(() => window.idle());
    const news = grown();
    let redraw = Number.POSITIVE_INFINITY;
    for (let i = 0; i < 10; i++) redraw = Math.min(redraw, await page.evaluate(fill, news));
    await wait(page);
    await pan(opened, PLAY);
    const rest = await script(page, () => page.waitForTimeout(LOOK));
    const panning = await script(page, () => pan(opened, LOOK));
    return [
      { name: 'milliseconds until a new state of the town shows', value: redraw, limit: 60 },
      { name: 'milliseconds of script a frame on a slow phone, while people walk', value: rest, limit: SHARE },
      { name: 'the same, panning', value: panning, limit: SHARE },
      { name: 'megabytes of textures', value: await megabytes(page), limit: 120 },
    ];
  } finally {
    await browser.close();
  }
}
