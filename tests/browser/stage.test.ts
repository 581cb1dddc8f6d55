import { createCanvas, loadImage } from '@napi-rs/canvas';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import * as engine from '../../src/engine/index.ts';
import { wav } from '../../tools/build/sounds.ts';
import { TestBrowser, type TestPage } from '../harness/browser.ts';

type Engine = typeof engine;

/** Builds turned, mirrored and clipped nodes, and notes the events of the stage. Runs here and in the page. */
function build({ stage, Node }: Engine): string[] {
  const told: string[] = [];
  const add = (name: string, parent: engine.Node, x: number, y: number, size: number) => {
    const node = parent.add(new Node());
    Object.assign(node, { name, x, y, width: size, height: size, mouseThrough: false });
    return node;
  };
  Object.assign(globalThis, { told });
  stage.reset();
  const turned = add('turned', stage.root, 300, 100, 200);
  turned.angle = 45;
  add('inTurned', turned, 100, 100, 100);
  const mirrored = add('mirrored', stage.root, 600, 600, 300);
  mirrored.scale.set(-1.5, 0.5);
  add('inMirrored', mirrored, 200, 0, 100);
  const cut = add('cut', stage.root, 100, 1000, 200);
  cut.clip = true;
  add('inCut', cut, 150, 150, 300);
  for (const type of ['press', 'move', 'release', 'tap', 'drag', 'dragEnd'])
    stage.on(type, (touch: engine.Touch) =>
      told.push(
        `${type} ${Math.round(touch.x)},${Math.round(touch.y)} ${touch.target?.name} of ${touch.fingers.length}`,
      ),
    );
  return told;
}

/** The stage without the game. */
const place = '/tests/browser/stage.html';

let browser: TestBrowser;
let phone: TestPage;
let desktop: TestPage;

/** Runs a function in a page, with the engine that the page itself loaded and one value. */
const inPage = <T>(
  { page }: TestPage,
  run: (engine: Engine, value: never) => T,
  value?: unknown,
): Promise<Awaited<T>> =>
  page.evaluate(`import('/src/engine/index.ts').then((engine) => (${run})(engine, ${JSON.stringify(value)}))`);

beforeAll(async () => {
  browser = await TestBrowser.start();
  phone = await browser.open(place, { width: 360, height: 780 });
  // A laptop with a touch screen.
  const first = "Object.defineProperty(navigator, 'maxTouchPoints', { value: 10 })";
  desktop = await browser.open(place, { touch: false, width: 1000, height: 780, first });
  await phone.page.getByRole('button', { name: 'Start game' }).tap();
  await desktop.page.keyboard.press('Enter');
  for (const { page } of [phone, desktop]) await page.locator('canvas:focus').waitFor();
});

beforeEach(({ onTestFinished }) => {
  onTestFinished(() => expect([...phone.errors.splice(0), ...desktop.errors.splice(0)]).toEqual([]));
});

afterAll(() => browser?.close());

test('a touch in the browser reaches the same place and node as a touch without a screen', async () => {
  const places = [
    [150, 120],
    [60, 510],
    [150, 180],
    [100, 310],
    [200, 310],
    [130, 580],
    [160, 580],
  ] as const;
  const told = build(engine);
  for (const [x, y] of places) {
    engine.stage.touch('down', 1, 2 * x, 2 * y);
    engine.stage.touch('move', 1, 2 * x + 40, 2 * y);
    engine.stage.touch('up', 1, 2 * x + 40, 2 * y);
  }
  await inPage(phone, build);
  for (const [x, y] of places) {
    await phone.touch('touchStart', { x, y });
    await phone.touch('touchMove', { x: x + 20, y });
    await phone.touch('touchEnd');
  }
  expect(await phone.page.evaluate('told')).toEqual(told);
  expect(new Set(told.map((line) => line.split(' ')[2]))).toEqual(
    new Set(['turned', 'inTurned', 'mirrored', 'inMirrored', 'cut', 'inCut', 'undefined']),
  );
});

test('the stage draws what it holds, as large as the screen', async () => {
  await inPage(phone, async ({ Image, Label, loader, Node, Shape, Skeleton, stage }) => {
    stage.reset();
    const place = <N extends engine.Node>(node: N, x: number, y: number): N =>
      Object.assign(stage.root.add(node), { x, y });
    place(new Shape(), 100, 100).draw({ rect: [0, 0, 200, 200], fill: '#ff0000' });
    // One that hangs below the others is drawn over them.
    const below = stage.root.add(new Node(), 0).add(new Shape());
    below.draw({ rect: [100, 100, 40, 40], fill: '#00ff00' });
    stage.root.lift(below);
    const lowest = stage.root.add(new Node(), 0).add(new Shape());
    lowest.draw({ rect: [120, 100, 40, 40], fill: '#ffff00' });
    stage.root.lift(lowest);
    place(new Shape(), 500, 700).draw({ pie: [0, 0, 100, 0, 90], fill: '#0000ff' });
    place(new Image(), 500, 100).skin = 'resources/image/kit/back.png';
    Object.assign(place(new Label(), 100, 400), { text: 'Snack Town', fontSize: 80, color: '#0000ff' });
    const figure = place(new Skeleton(), 360, 1000);
    figure.source = 'resources/spine/cook.skel';
    figure.animation = 'Idle';
    await loader.load(['resources/spine/cook.skel'], 'skeleton');
    await loader.load(['resources/image/kit/back.png'], 'image');
    await new Promise((resolve) => setTimeout(resolve, 300));
  });
  const colors = await colorsOf(await phone.page.screenshot());
  expect(colors(5, 5, 1, 1)).toEqual(['#fdfbda']);
  expect(colors(75, 75, 65, 65)).toEqual(['#ff0000']);
  expect(colors(55, 55, 10, 10)).toEqual(['#00ff00']);
  expect(colors(62, 55, 6, 10)).toEqual(['#00ff00']);
  expect(colors(72, 55, 6, 10)).toEqual(['#ffff00']);
  expect(colors(50, 200, 200, 40)).toContain('#0000ff');
  expect(colors(160, 400, 40, 90).length).toBeGreaterThan(3);
  expect(colors(250, 50, 40, 40).length).toBeGreaterThan(3);
  expect(colors(255, 355, 20, 20)).toEqual(['#0000ff']);
});

test('a window that moves to a screen with more pixels is drawn with more pixels', async () => {
  const devtools = await phone.page.context().newCDPSession(phone.page);
  const widthOn = async (deviceScaleFactor: number) => {
    const size = { width: 360, height: 780, mobile: false };
    await devtools.send('Emulation.setDeviceMetricsOverride', { ...size, deviceScaleFactor });
    await phone.page.waitForTimeout(300);
    return phone.page.evaluate("document.querySelector('main canvas').width");
  };
  expect([await widthOn(2), await widthOn(1)]).toEqual([720, 360]);
});

test.each([
  ['zh-TW', true],
  ['zh', false],
])('Chinese punctuation is drawn in the style of the language %s', async (language, isInMiddle) => {
  await inPage(
    phone,
    async ({ Label, stage, texts }, tag) => {
      stage.reset();
      texts.language = () => tag;
      stage.root.add(Object.assign(new Label(), { text: '中。', fontSize: 300, color: '#ff0000' }));
      await new Promise((resolve) => setTimeout(resolve, 300));
    },
    language,
  );
  const colors = await colorsOf(await phone.page.screenshot());
  expect(colors(210, 0, 90, 290).includes('#ff0000')).toBe(isInMiddle);
});

test('a grey node is drawn again after large pictures have filled the graphics card', async () => {
  await inPage(phone, async ({ device, Image, loader, Shape, stage }) => {
    const rest = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
    stage.reset();
    const gray = stage.root.add(new Shape());
    gray.draw({ rect: [0, 0, 200, 200], fill: '#ff0000' });
    gray.gray = true;
    await rest(200);
    gray.visible = false;
    const { read, decode } = device;
    device.read = async () => new Uint8Array();
    device.decode = async () => {
      const canvas = new OffscreenCanvas(2048, 2048);
      canvas.getContext('2d');
      return { width: 2048, height: 2048, bitmap: canvas.transferToImageBitmap() };
    };
    // More than a phone's graphics card keeps.
    const large = ['1', '2', '3', '4', '5', '6'].map((name) => `large${name}.png`);
    await loader.load(large, 'image');
    Object.assign(device, { read, decode });
    for (const skin of large) stage.root.add(Object.assign(new Image(), { skin, y: 500 }));
    await rest(2500);
    gray.visible = true;
    await rest(300);
  });
  const colors = await colorsOf(await phone.page.screenshot());
  expect(colors(20, 20, 40, 40)).toEqual(['#7b776f']);
});

test('the kept picture of a node is drawn again after the phone has taken the graphics card away', async () => {
  await inPage(phone, async ({ Node, Shape, stage }) => {
    const rest = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
    stage.reset();
    const kept = stage.root.add(new Node());
    kept.add(new Shape()).draw({ rect: [0, 0, 200, 200], fill: '#ff0000' });
    kept.cached = true;
    await rest(300);
    const card = document.querySelector('canvas')?.getContext('webgl2')?.getExtension('WEBGL_lose_context');
    card?.loseContext();
    await rest(300);
    card?.restoreContext();
    await rest(1500);
  });
  const colors = await colorsOf(await phone.page.screenshot());
  expect(colors(20, 20, 40, 40)).toEqual(['#ff0000']);
});

/** The different colours in a part of a screenshot. */
async function colorsOf(shot: Buffer): Promise<(x: number, y: number, width: number, height: number) => string[]> {
  const picture = await loadImage(shot);
  const context = createCanvas(picture.width, picture.height).getContext('2d');
  context.drawImage(picture, 0, 0);
  return (...part) => {
    const { data } = context.getImageData(...part);
    const colors = new Set<string>();
    for (let i = 0; i < data.length; i += 4) colors.add(`#${Buffer.from(data.subarray(i, i + 3)).toString('hex')}`);
    return [...colors];
  };
}

test('a resource that is missing on the server is missing in the game', async () => {
  expect(await inPage(phone, ({ device }) => device.read('resources/none.json').then(String))).toBe('undefined');
  expect(phone.errors.splice(0)).toEqual([expect.stringContaining('404')]);
});

test('what a phone breaks off while the page is hidden comes when the player is back', async () => {
  const loaded = await inPage(phone, async ({ device }) => {
    const { fetch } = window;
    const hide = (hidden: boolean) => {
      Object.defineProperty(document, 'hidden', { configurable: true, value: hidden });
      document.dispatchEvent(new Event('visibilitychange'));
    };
    const url = 'resources/image/index.json';
    // The first one neither comes nor fails.
    let count = 0;
    window.fetch = () => new Promise((_, reject) => count++ && setTimeout(reject, 50, new TypeError('Load failed')));
    const coming = [device.read(url), device.request({ method: 'GET', url, headers: {}, timeout: 1000 })] as const;
    hide(true);
    await new Promise((resolve) => setTimeout(resolve, 200));
    window.fetch = fetch;
    document.dispatchEvent(new Event('resume'));
    hide(false);
    const [file, answer] = await Promise.all(coming);
    return [file?.length, answer.text.length];
  });
  expect(loaded).toEqual([expect.any(Number), loaded[0]]);
});

test('a picture comes a moment later if the phone had too little memory for it', async () => {
  const width = await inPage(phone, async ({ device }) => {
    const decode = createImageBitmap;
    window.createImageBitmap = async () => {
      window.createImageBitmap = decode;
      throw new Error('There is too little memory');
    };
    const file = await device.read('resources/image/load/Atlas_load.webp');
    return (await device.decode(file as Uint8Array)).width;
  });
  expect(width).toBeGreaterThan(0);
});

test('keys make gestures from real touches, and Tab leads from a text field to the stage, then out of it', async () => {
  await inPage(desktop, build);
  const told = () => desktop.page.evaluate<string[]>("told.splice(0).map((line) => line.replace(/ .* of/, ''))");
  const { keyboard } = desktop.page;
  await keyboard.press('ArrowRight');
  expect(await told()).toEqual(['press 1', 'move 1', 'drag 1', 'release 0', 'dragEnd 0']);
  await keyboard.press('Shift+ArrowUp');
  expect((await told()).filter((line) => !line.startsWith('move'))).toEqual([
    'press 1',
    'press 2',
    'drag 2',
    'drag 2',
    'release 1',
    'dragEnd 1',
    'release 0',
    'dragEnd 0',
  ]);
  await keyboard.press('Enter');
  expect(await told()).toEqual(['press 1', 'release 0', 'press 1', 'release 0']);
  await keyboard.press('Space');
  expect(await told()).toEqual(['press 1']);
  await expect.poll(told).toEqual(['release 0']);
  await inPage(desktop, ({ stage }) => Object.assign(stage, { isByEar: false }));
  await keyboard.press('Enter');
  expect(await told()).toEqual([]);
  await inPage(desktop, ({ device }) =>
    device.typing.open({ text: '', prompt: 'Your name', maxChars: 0, digits: false, closed() {} }),
  );
  await keyboard.press('Tab');
  expect(await desktop.page.evaluate('document.hasFocus()')).toBe(true);
  await keyboard.press('Tab');
  const focused = () => desktop.page.evaluate('document.activeElement.tagName');
  expect(await focused()).toBe('BODY');
  // Some ways back from the browser's bars lead to the page only.
  await desktop.page.evaluate("dispatchEvent(new Event('focus'))");
  expect(await focused()).toBe('CANVAS');
});

test('a touch or a key shows that the player is here, even if the browser has not reported it', async () => {
  const { page } = desktop;
  await inPage(desktop, ({ stage }) => {
    const told: string[] = [];
    for (const name of ['blur', 'focus'] as const) stage.on(name, () => told.push(name));
    Object.assign(globalThis, { told });
  });
  for (const comes of [() => page.mouse.click(10, 10), () => page.keyboard.press('ArrowRight')]) {
    await page.evaluate("dispatchEvent(new Event('blur'))");
    await comes();
    expect(await page.evaluate('told.splice(0)')).toEqual(['blur', 'focus']);
  }
});

test('without a voice a speech ends at once, and a sound is heard to its end', async () => {
  const beep = [...wav({ rate: 8000, wave: new Float32Array(2400).fill(0.1) })];
  const run = async ({ clock, device, loader, sound }: Engine, file: number[]) => {
    const start = clock.now;
    await new Promise<void>((resolve) => device.speech.speak('Hello', 'en', resolve));
    const spoken = clock.now - start;
    device.read = async () => Uint8Array.from(file);
    await loader.load(['beep.wav'], 'sound');
    await new Promise<void>((resolve) => sound.effects.play('beep.wav', { done: resolve }));
    return [spoken, clock.now - start - spoken];
  };
  const [spoken, played] = await inPage(desktop, run, beep);
  expect(spoken).toBeLessThan(1000);
  expect(played).toBeGreaterThan(290);
});

test('only a phone counts as a touch device, not a laptop with a touch screen', async () => {
  const hasTouch = ({ device }: Engine) => device.system.hasTouch;
  expect([await inPage(phone, hasTouch), await inPage(desktop, hasTouch)]).toEqual([true, false]);
});

test('a text is typed into a field of the page', async () => {
  await inPage(phone, ({ device, stage }) => {
    stage.on('typed', (text) => Object.assign(globalThis, { typed: text }));
    const place = () => ({ x: 100, y: 200, width: 400, height: 80 });
    device.typing.open({
      text: '',
      prompt: 'Your name',
      maxChars: 5,
      digits: false,
      place,
      closed: (text) => stage.raise('typed', text),
    });
  });
  const field = phone.page.getByRole('textbox', { name: 'Your name' });
  expect(await field.boundingBox()).toEqual({ x: 50, y: 100, width: 200, height: 40 });
  // In the font of the stage, or the words would jump.
  expect(await field.evaluate((input) => getComputedStyle(input).fontFamily)).toBe('game, sans-serif');
  await phone.page.keyboard.type('Annabel');
  // This Enter takes a word that was composed of several keys.
  await field.dispatchEvent('keydown', { key: 'Enter', keyCode: 229 });
  expect(await field.count()).toBe(1);
  // A phone's keyboard composes each word. Its Enter ends the field all the same.
  const devtools = await phone.page.context().newCDPSession(phone.page);
  await phone.page.keyboard.press('Backspace');
  await devtools.send('Input.imeSetComposition', { text: 'b', selectionStart: 1, selectionEnd: 1 });
  await phone.page.keyboard.press('Enter');
  expect(await phone.page.evaluate('typed')).toBe('Annab');
  expect(await field.count()).toBe(0);
});

test('a text field stays in its place when the phone is turned, and above the on-screen keyboard', async () => {
  await inPage(phone, ({ device, stage }) => {
    stage.reset();
    stage.on('typed', (text) => Object.assign(globalThis, { typed: text }));
    stage.on('release', ({ y }: engine.Touch) => Object.assign(globalThis, { lifted: Math.round(y) }));
    const place = () => ({ x: stage.width / 2 - 200, y: 1400, width: 400, height: 80 });
    const closed = (text?: string) => stage.raise('typed', text);
    // A phone suggested the word, and added a space after it.
    device.typing.open({ text: 'Ann ', prompt: 'Your name', maxChars: 0, digits: false, place, closed });
  });
  const field = phone.page.getByRole('textbox', { name: 'Your name' });
  const box = async () => Object.values((await field.boundingBox()) ?? {}).map(Math.round);
  await phone.page.setViewportSize({ width: 780, height: 390 });
  await expect.poll(box).toEqual([340, 350, 100, 20]);
  await phone.page.setViewportSize({ width: 360, height: 780 });
  await expect.poll(box).toEqual([80, 700, 200, 40]);
  await phone.page.setViewportSize({ width: 360, height: 400 });
  await expect.poll(box).toEqual([80, 348, 200, 40]);
  // A finger still meets what it sees, while the keyboard slides away.
  await phone.touch('touchStart', { x: 20, y: 368 });
  await phone.touch('touchEnd');
  expect(await phone.page.evaluate('[typed, lifted]')).toEqual(['Ann', 1440]);
  await phone.page.setViewportSize({ width: 360, height: 780 });
  await expect
    .poll(() => phone.page.locator('canvas:visible').boundingBox())
    .toEqual({ x: 0, y: 0, width: 360, height: 780 });
});

test.each(['', 'Object.defineProperty(navigator, "clipboard", {})'])(
  'a text is copied, even if the browser has no clipboard: %s',
  async (before) => {
    await desktop.page.evaluate(before);
    await desktop.page.locator('canvas:visible').focus();
    expect(await inPage(desktop, ({ device }, text) => device.clipboard.copy(text), `code:${before}`)).toBe(true);
    expect(await desktop.page.evaluate('document.activeElement.tagName')).toBe('CANVAS');
    await inPage(desktop, ({ device, stage }) => {
      stage.on('pasted', (text) => Object.assign(globalThis, { pasted: text }));
      const closed = (text: string | undefined) => stage.raise('pasted', text);
      device.typing.open({ text: '', prompt: 'Paste', maxChars: 0, digits: false, closed });
    });
    await desktop.page.keyboard.press('Control+V');
    await desktop.page.keyboard.press('Enter');
    expect(await desktop.page.evaluate('pasted')).toBe(`code:${before}`);
  },
);

test('data that the browser refuses to store is kept while the page is open', async () => {
  const stored = await inPage(phone, ({ device: { storage } }) => {
    Storage.prototype.setItem = () => {
      throw new Error('full');
    };
    storage.set('speed', '5');
    const before = storage.get('speed');
    storage.remove('speed');
    return [before, String(storage.get('speed'))];
  });
  expect(stored).toEqual(['5', 'undefined']);
});

/** A phone shell without graphics. */
const blindShell = `
  window.NativeShell = { call: () => null };
  const { getContext } = HTMLCanvasElement.prototype;
  HTMLCanvasElement.prototype.getContext = function (kind, ...more) {
    return kind.startsWith('webgl') ? null : getContext.call(this, kind, ...more);
  };`;

test.each([60, 30])('people move smoothly on a slow phone that draws %i frames a second', async (rate) => {
  const slow = await browser.open(place, { first: blindShell });
  await slow.page.locator('canvas:focus').waitFor();
  const move = async ({ clock, frames }: Engine, rate: number) => {
    // From here on time passes only as the test wants.
    let now = performance.now();
    const due: { at: number; run: (time: number) => void }[] = [];
    const nextFrame = () => ((Math.floor((now * rate) / 1000) + 1) * 1000) / rate;
    performance.now = () => now;
    window.requestAnimationFrame = (run) => due.push({ at: nextFrame(), run });
    while (!due.length) await new Promise((resolve) => setTimeout(resolve, 10));
    const after = (ms: number, run: () => void) => {
      due.push({ at: now + ms, run });
      return () => {};
    };
    clock.use({ now: () => now, after });
    let moves = 0;
    frames.stroll('people', () => {
      moves++;
      now += 15;
    });
    for (const end = now + 1000; now < end; ) {
      const [next] = due.sort((a, b) => a.at - b.at).splice(0, 1);
      now = Math.max(now, next?.at ?? end);
      next?.run(now);
    }
    return moves;
  };
  expect(await inPage(slow, move, rate)).toBeGreaterThan(28);
});

test('in a phone shell the game starts by itself, even if nothing can be drawn', async () => {
  const blind = await browser.open(place, { first: blindShell });
  await blind.page.locator('canvas:focus').waitFor();
  const frames = await inPage(
    blind,
    ({ frames }) => new Promise((resolve) => frames.once(50, 'test', resolve, 'go on')),
  );
  expect(frames).toBe('go on');
  expect(await blind.page.getByRole('button').count()).toBe(0);
  expect(blind.errors).toEqual([expect.stringContaining('The stage cannot be drawn')]);
});

test('where nothing can be drawn, nodes that were destroyed leave the memory', async () => {
  const { page } = await browser.open(place, { first: blindShell });
  await page.locator('canvas:focus').waitFor();
  const left = await page.evaluateHandle(`import('/src/engine/index.ts').then(({ stage, Node }) => {
    const panel = stage.root.add(new Node());
    panel.enableRenderGroup();
    const part = panel.add(new Node());
    part.destroy();
    return { part: new WeakRef(part) };
  })`);
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('HeapProfiler.collectGarbage');
  expect(await left.evaluate((all) => (all as { part: WeakRef<object> }).part.deref() === undefined)).toBe(true);
  await page.close();
});
