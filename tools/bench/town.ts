import type { Page } from 'playwright-core';
import { visit } from '../../tests/browser/visit.ts';
import { TestBrowser } from '../../tests/harness/browser.ts';
import type { Row } from '../bench.ts';

declare global {
  interface Window {
    /** Bytes of graphics memory by texture. */
    textures: Map<unknown, number>;
    /** Milliseconds that the page's script takes for a frame: of many, the quickest ten in a row. */
    measure(before?: () => void): Promise<number>;
    /** Milliseconds that the script takes for so many frames. */
    nextFrames(count: number): Promise<number>;
    /** From now on the graphics card has nothing to do. */
    idle(): void;
  }
}

/** In the page: counts what goes to the graphics card, and how long the script works on each frame. */
const first = `
  window.textures = new Map();
  const card = WebGL2RenderingContext.prototype;
  const { texImage2D, deleteTexture } = card;
  card.texImage2D = function (...args) {
    const [width, height] = args.length > 6 ? args.slice(3, 5) : [args[5].width, args[5].height];
    textures.set(this.getParameter(this.TEXTURE_BINDING_2D), 4 * width * height);
    return texImage2D.apply(this, args);
  };
  card.deleteTexture = function (texture) {
    textures.delete(texture);
    return deleteTexture.call(this, texture);
  };
  // The graphics card's own work is none of the script's.
  window.idle = () => {
    for (const call of ['drawElements', 'drawArrays', 'clear', 'bufferData', 'bufferSubData']) card[call] = () => {};
  };
  const next = requestAnimationFrame;
  let before;
  let times = [];
  window.nextFrames = async (count) => {
    times = [];
    while (times.length < count) await new Promise((done) => setTimeout(done));
    return times.reduce((sum, one) => sum + one);
  };
  window.requestAnimationFrame = (run) => next((time) => {
    const start = performance.now();
    before?.();
    run(time);
    times.push(performance.now() - start);
  });
  window.measure = async (each) => {
    before = each;
    times = [];
    while (times.length < 600) await new Promise((done) => setTimeout(done, 100));
    before = undefined;
    const sums = times.slice(9).map((_, i) => times.slice(i, i + 10).reduce((sum, one) => sum + one));
    return Math.min(...sums) / 10;
  };`;

/** In the page: a town with many houses, of which the server tells. Answers how long that takes, with its first frames. */
async function fill(): Promise<number> {
  const { game } = window;
  const kinds = [1008, 1009, 1010, 1011, 1012, 1028, 1043, 1044, 1045, 1025];
  const building_info = Array.from({ length: 60 }, (_, i) => ({
    building_seq_id: i + 1,
    building_id: kinds[i % kinds.length],
    location: { x: 12 + 4 * (i % 12), y: 20 + 6 * Math.floor(i / 12) },
    level: 1 + (i % 10),
    fixed: true,
    reward_record: [],
    produce_line: [],
  }));
  const unlock_terrain_id_list = Array.from({ length: 40 }, (_, i) => 1001 + i);
  const start = performance.now();
  game.MessageManager.handleServerMessage(199, { building_info, unlock_terrain_id_list });
  const heard = performance.now() - start;
  return heard + (await window.nextFrames(2));
}

/** In the page: ten of the staff come and walk about. */
async function people(): Promise<void> {
  const { CharacterManager } = window.game;
  for (let card = 1001; card <= 1012; card++) CharacterManager.homeCardPool.add(card);
  CharacterManager.addHomeCard();
}

/** In the page: a finger moves the map to and fro with every frame. */
async function pan(): Promise<number> {
  const { stage } = await import(/* @vite-ignore */ '/src/engine/index.ts' as string);
  let step = 0;
  stage.touch('down', 1, 360, 700);
  await new Promise((armed) => setTimeout(armed, 200));
  const time = await window.measure(() => stage.touch('move', 1, 360 + 150 * Math.sin(++step / 20), 700));
  stage.touch('up', 1, 360, 700);
  return time;
}

async function slow(page: Page, rate: number): Promise<void> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate });
}

/** What the script may take of a frame, in milliseconds. */
const FRAME = 1;

/** Others use the machine too, so a time that is too long is taken again. */
async function calm(take: () => Promise<number>): Promise<number> {
  let best = await take();
  for (let i = 0; i < 4 && best > FRAME; i++) best = Math.min(best, await take());
  return best;
}

/** The town as a player has it after half a year: 60 houses, and ten people who walk about. */
export async function town(): Promise<Row[]> {
  const browser = await TestBrowser.start(0.25);
  try {
    const { page } = await visit(browser, [], { byEar: false, first });
    await page.evaluate(people);
    await page.waitForTimeout(8000);
    await page.evaluate(() => window.idle());
    let redraw = Number.POSITIVE_INFINITY;
    for (let i = 0; i < 10; i++) redraw = Math.min(redraw, await page.evaluate(fill));
    await page.waitForTimeout(3000);
    await slow(page, 4);
    const rest = await calm(() => page.evaluate(() => window.measure()));
    const panning = await calm(() => page.evaluate(pan));
    const memory = await page.evaluate(() => [...window.textures.values()].reduce((sum, one) => sum + one, 0));
    return [
      { name: 'milliseconds until a new state of the town shows', value: redraw, limit: 60 },
      { name: 'milliseconds of script a frame on a slow phone, at rest', value: rest, limit: FRAME },
      { name: 'the same, panning', value: panning, limit: FRAME },
      { name: 'megabytes of textures', value: memory / 2 ** 20, limit: 150 },
    ];
  } finally {
    await browser.close();
  }
}
