import type { Route } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { TestBrowser } from '../harness/browser.ts';
import { TestServers } from '../harness/servers.ts';

let browser: TestBrowser;
beforeAll(async () => {
  browser = await TestBrowser.start(0.25);
});
afterAll(() => browser?.close());

test.each([
  ['en', 'en', 'Start game. Once the game speaks, turn off your screen reader', 'Snack Town'],
  ['zh&country=TW', 'zh-Hant', '開始遊戲. 聽到遊戲說話後，請關閉螢幕閱讀器', '小吃小鎮'],
])('the page begins with one button over the whole screen, in the language %s', async (language, code, label, name) => {
  // The page asks for the notice of the day as soon as it can.
  const servers = new TestServers();
  const { page, errors } = await browser.open(`/?vemo_language=${language}`, { width: 360, height: 780, servers });
  const button = page.getByRole('button', { name: label });
  await button.waitFor();
  expect(await button.boundingBox()).toEqual({ x: 0, y: 0, width: 360, height: 780 });
  expect(await page.evaluate(() => [document.activeElement?.tagName, document.documentElement.lang])).toEqual([
    'BUTTON',
    code,
  ]);
  expect(await page.getByRole('application').count()).toBe(0);
  expect(await page.locator('#title [lang]:visible').getAttribute('lang')).toBe(code);
  await button.tap();
  await page.getByRole('application', { name }).waitFor();
  expect(await button.count()).toBe(0);
  // The game's own picture takes over from that of the page.
  await page.locator('#title').waitFor({ state: 'detached' });
  expect(errors).toEqual([]);
  // A player who leaves the game is back at its start.
  await page.evaluate("void setTimeout(() => JsToNativeBySync('exitGame', null))");
  await button.waitFor();
  await page.close();
});

test('a machine without Chinese characters gets a font for them with the first page, whatever the language of its browser', async () => {
  const first = "HTMLCanvasElement.prototype.toDataURL = () => ''";
  const { page } = await browser.open('/', { first });
  await page.getByRole('button', { name: 'Start game' }).tap();
  await page.waitForFunction(() => [...document.fonts].some(({ unicodeRange }) => unicodeRange !== 'U+0-10FFFF'));
  await page.close();
});

test('the fonts come before the first panel, so that no text changes its letters while a player reads it', async () => {
  const { page } = await browser.open('/tests/browser/stage.html');
  // The first panel needs this file and never gets it.
  await page.route('**/Scene.lh', () => {});
  await page.goto(new URL('/?vemo_language=en', page.url()).href, { waitUntil: 'commit' });
  const fonts = () => [...document.fonts].map(({ family }) => family.replaceAll('"', '')).sort();
  await expect.poll(() => page.evaluate(fonts)).toEqual(['game', 'game bold']);
  await page.close();
});

test('in a browser that is too old the page says so, and nothing else happens', async () => {
  const first = 'delete Array.prototype.findLast';
  const { page } = await browser.open('/tests/browser/stage.html', { first });
  // The page never finishes loading.
  await page.goto(new URL('/?vemo_language=en', page.url()).href, { waitUntil: 'commit' });
  await page.getByRole('alert').getByText('This browser is too old for the game.').waitFor();
  await page.waitForTimeout(1000);
  expect(await page.getByRole('button').count()).toBe(0);
  await page.close();
});

test('a page from the cache of the browser reloads if an update has replaced its code', async () => {
  const { page } = await browser.open('/tests/browser/stage.html');
  const kept = async (route: Route) => {
    const answer = await route.fetch();
    await route.fulfill({ response: answer, body: (await answer.text()).replace('main.ts', 'gone.ts') });
  };
  await page.route(({ pathname }) => pathname === '/', kept, { times: 1 });
  await page.goto(new URL('/?vemo_language=en', page.url()).href);
  await page.getByRole('alert').getByText('Trying again').waitFor();
  await page.getByRole('button').waitFor();
  await page.close();
});

test('a page whose code does not come says so, and begins again once it can be had', async () => {
  const { page } = await browser.open('/tests/browser/stage.html');
  const code = '**/src/main.ts';
  await page.route(code, (route) => route.abort());
  await page.goto(new URL('/?vemo_language=en', page.url()).href);
  await page.getByRole('alert').getByText('No connection. Trying again…').waitFor();
  await page.unroute(code);
  await page.getByRole('button').waitFor();
  await page.close();
});

test.each([
  ['sight', 'the code', 'src/main.ts', 'src/new.ts'],
  ['ear', 'only resources', '>{}</script>', '>{"resources/excel":"new"}</script>'],
])(
  'an open page whose files an update has removed says so by %s, and reloads, if %s changed',
  async (way, _, old, renewed) => {
    const first = `Object.assign(speechSynthesis, {
    getVoices: () => [{}],
    speak(words) {
      console.log(words.text);
      setTimeout(() => words.onend?.());
    },
  });`;
    const startUp = `/?ai=pannock_oversea&vemo_language=en&istouch=${way === 'ear' ? 1 : 0}`;
    const { page } = await browser.open(startUp, { first, servers: new TestServers() });
    const lines: string[] = [];
    page.on('console', (line) => lines.push(line.text()));
    const button = page.getByRole('button', { name: 'Start game' });
    await button.waitFor();
    // When this file is needed, the game knows how it is played.
    await page.route('**/Atlas_kit.atlas', (route) => route.fulfill({ status: 404 }));
    const newPage = async (route: Route) => {
      const answer = await route.fetch();
      await route.fulfill({ response: answer, body: (await answer.text()).replace(old, renewed) });
    };
    await page.route(({ pathname }) => pathname === '/', newPage, { times: 1 });
    await button.tap();
    const words = 'The game has been updated.';
    if (way === 'sight') await page.getByText(words).waitFor();
    await button.waitFor();
    expect(lines.some((line) => line.startsWith(words))).toBe(way === 'ear');
    await page.close();
  },
);

test('in a browser without a voice the page says so before the game starts', async () => {
  const first = "Object.defineProperty(window, 'speechSynthesis', {})";
  const { page } = await browser.open('/?vemo_language=en', { first });
  await page.getByRole('alert').getByText('This browser has no voice').waitFor();
  expect(await page.getByRole('button').count()).toBe(1);
  await page.close();
});

test('in a phone shell, which brings its own voice, the page does not say that the browser has none', async () => {
  const first = `
    Object.defineProperty(window, 'speechSynthesis', { value: undefined });
    window.calls = [];
    const answers = { gameinit: 'istouch=1&vemo_language=en' };
    window.NativeShell = { call: (message) => calls.push(message) && answers[message] };`;
  const { page } = await browser.open('/', { first });
  await page.waitForFunction("calls.includes('ios_StartSpeaking')");
  expect(await page.getByRole('alert').count()).toBe(0);
  await page.close();
});

test('in a browser that plays no sounds the game begins all the same', async () => {
  const { page } = await browser.open('/?vemo_language=en', { first: 'delete window.AudioContext' });
  await page.getByRole('button').tap();
  await page.locator('#title').waitFor({ state: 'detached' });
  await page.close();
});

test.each(['webgl', 'webgl2'])('without %s the page says that the game can still be heard', async (lacking) => {
  const first =
    'HTMLCanvasElement.prototype.getContext = ((get) => function (kind, ...more) {' +
    `return kind.startsWith('${lacking}') ? null : get.call(this, kind, ...more); })(HTMLCanvasElement.prototype.getContext)`;
  const { page } = await browser.open('/?vemo_language=en', { first });
  await page.getByRole('button').tap();
  await page.getByText('You can still play it by ear.').waitFor();
  await page.close();
});

test('while a phone keeps the graphics card from the page, it says so, and draws the game as soon as the card is back', async () => {
  const first = `
    const { getContext } = HTMLCanvasElement.prototype;
    HTMLCanvasElement.prototype.getContext = function (...args) {
      const context = getContext.apply(this, args);
      if (this.id !== 'stage' || window.card) return context;
      window.card = context.getExtension('WEBGL_lose_context');
      card.loseContext();
      return context;
    };`;
  const { page } = await browser.open('/?vemo_language=en', { first });
  await page.getByRole('button').tap();
  const notice = page.getByText('Loading the page again may help.');
  await notice.waitFor();
  await page.evaluate('card.restoreContext()');
  await notice.waitFor({ state: 'detached' });
  await page.locator('#title').waitFor({ state: 'detached' });
  await page.waitForTimeout(1500);
  // An empty page takes less than a kilobyte.
  expect((await page.screenshot()).length).toBeGreaterThan(10_000);
  await page.close();
});

test('the start button takes a long press, too, as slow hands make it', async () => {
  const { page } = await browser.open('/?vemo_language=en');
  await page.getByRole('button').waitFor();
  const devtools = await page.context().newCDPSession(page);
  // The driver's own touches are never long ones.
  await devtools.send('Emulation.setEmitTouchEventsForMouse', { enabled: true, configuration: 'mobile' });
  for (const type of ['mousePressed', 'mouseReleased'] as const) {
    const finger = { type, x: 360, y: 1400, button: 'left', clickCount: 1 } as const;
    // It is answered only when the page closes.
    devtools.send('Input.dispatchMouseEvent', finger).catch(() => {});
    await page.waitForTimeout(1000);
  }
  await page.getByRole('application').waitFor();
  await page.close();
});

test('two fingers cannot zoom the first page, because no finger could undo that in the game', async () => {
  const opened = await browser.open('/?vemo_language=en', { width: 360, height: 780 });
  const { page } = opened;
  await page.getByRole('button').waitFor();
  const fingers = (apart: number) => [-apart, apart].map((way) => ({ x: 180, y: 390 + way }));
  await opened.touch('touchStart', ...fingers(30));
  for (let apart = 40; apart < 200; apart += 20) await opened.touch('touchMove', ...fingers(apart));
  await opened.touch('touchEnd');
  await page.waitForTimeout(500);
  expect(await page.evaluate(() => visualViewport?.scale)).toBe(1);
  await page.close();
});

test('a touchpad that has zoomed the first page can undo that in the game', async () => {
  const { page } = await browser.open('/?vemo_language=en', { touch: false });
  const devtools = await page.context().newCDPSession(page);
  const pinch = async (scaleFactor: number) => {
    const place = { x: 200, y: 200, relativeSpeed: 800, gestureSourceType: 'mouse' } as const;
    await devtools.send('Input.synthesizePinchGesture', { ...place, scaleFactor });
    return page.evaluate(() => visualViewport?.scale);
  };
  await page.getByRole('button').waitFor();
  expect(await pinch(2)).toBeGreaterThan(1);
  await page.keyboard.press('Enter');
  // The game takes the wheel.
  await page.waitForFunction(
    () => !document.querySelector('canvas')?.dispatchEvent(new WheelEvent('wheel', { cancelable: true })),
  );
  expect(await pinch(0.3)).toBe(1);
  await page.close();
});

test("the browser's back button, on a phone a swipe from the edge, doesn't end the game", async () => {
  const { page } = await browser.open('/?vemo_language=en');
  const url = page.url();
  await page.getByRole('button').tap();
  await page.getByRole('application').waitFor();
  // The game takes its first touch a moment later.
  await expect
    .poll(async () => {
      await page.touchscreen.tap(360, 700);
      return page.evaluate(() => history.length);
    })
    .toBeGreaterThan(2);
  await page.goBack();
  await page.goBack();
  expect(page.url()).toBe(url);
  expect(await page.getByRole('application').count()).toBe(1);
  await page.close();
});

test('a phone held sideways asks players by sight to turn it, until they choose to play anyway', async () => {
  const lying = { width: 780, height: 360 };
  const { page } = await browser.open('/?vemo_language=en', lying);
  const attention: string[] = [];
  page.on('console', (line) => /^on(Blur|Focus)$/.test(line.text()) && attention.push(line.text()));
  await page.getByRole('button').tap();
  const advice = page.getByText('Hold your phone upright');
  await advice.waitFor();
  await page.setViewportSize({ width: 360, height: 780 });
  await advice.waitFor({ state: 'hidden' });
  await page.setViewportSize(lying);
  // The phone's setting for larger texts doubles their size. The button can still be reached.
  await page.addStyleTag({ content: '#upright p { font-size: 200%; max-width: 260px }' });
  await page.getByText('Play anyway').tap();
  await advice.waitFor({ state: 'hidden' });
  // Meanwhile the game waited.
  await expect.poll(() => attention.slice(-2)).toEqual(['onBlur', 'onFocus']);
  // The game is larger than the screen, and moves when a finger or a wheel beside it does.
  const top = async () => (await page.getByRole('application').boundingBox())?.y;
  expect((await page.getByRole('application').boundingBox())?.height).toBe(2 * lying.height);
  await page.mouse.move(20, 100);
  await page.mouse.wheel(0, 1000);
  await expect.poll(top).toBe(-lying.height);
  await page.close();
});

test('with a mouse, the game grows when the player enlarges the page', async () => {
  // The window stays the same, but has fewer pixels.
  const enlarged = { width: 640, height: 360, touch: false };
  const { page } = await browser.open('/?vemo_language=en', enlarged);
  await page.getByRole('button').click();
  const height = async () => (await page.getByRole('application').boundingBox())?.height;
  await expect.poll(height).toBe(2 * enlarged.height);
  expect(await page.getByText('Hold your phone upright').isVisible()).toBe(false);
  await page.setViewportSize({ width: 1280, height: 720 });
  await expect.poll(height).toBe(720);
  await page.close();
});

test('a tablet held sideways does not ask for that while the on-screen keyboard takes half the page', async () => {
  const { page } = await browser.open('/?vemo_language=en', { width: 1280, height: 800 });
  await page.getByRole('button').tap();
  await page.waitForFunction(`import('/src/engine/index.ts').then(({ device }) => device.typing?.open(
    { text: '', prompt: 'Your name', maxChars: 0, digits: false, closed() {} }
  ))`);
  await page.setViewportSize({ width: 1280, height: 400 });
  await page.waitForTimeout(500);
  // Nothing covers the field.
  await page.getByRole('textbox').tap();
  // A page that is still so low without the keyboard is on a phone that was turned meanwhile.
  await page.keyboard.press('Escape');
  await page.getByText('Hold your phone upright').waitFor();
  await page.close();
});
