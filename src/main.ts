import { makeAhead } from './ahead.ts';
import { game } from './core/game.ts';
import { SCENE } from './core/Main.ts';
import { PanelConfig } from './core/PanelConfig.ts';
import { AtlasConfig, FIRST_TABLES, PREFABS } from './core/resourceLists.ts';
import { extendFont, useFont, writesChinese } from './engine/browser/font.ts';
import { notice } from './engine/browser/notice.ts';
import { startInBrowser } from './engine/browser/start.ts';
import { askUpright } from './engine/browser/upright.ts';
import { clock, device, loader, stage } from './engine/index.ts';
import { BOLD_FONT } from './engine/typeset.ts';
import { S2CMsgDefine } from './net/proto.gen.ts';
import './services.ts';

/**
 * What the page says until the game speaks. Screen readers tell with the start button how gestures reach the game: on a
 * desktop by `keys`, on a phone by `phone`.
 */
const startTexts = {
  en: {
    start: 'Start game',
    keys: 'Arrow keys swipe, Enter double taps.',
    phone: 'Once the game speaks, turn off your screen reader, or it takes your swipes.',
    offline: 'No connection. Trying again…',
    silent: 'This browser has no voice, so the game stays silent. Keep your screen reader on, and try another browser.',
    undrawn: 'The game can’t be drawn. Loading the page again may help. You can still play it by ear.',
    upright: 'Hold your phone upright: everything is larger that way.',
    playOn: 'Play anyway',
    updated: 'The game has been updated. Please start it again.',
    name: 'Snack Town',
  },
  'zh-Hans': {
    start: '开始游戏',
    keys: '方向键代替滑动，回车键代替双击。',
    phone: '听到游戏说话后，请关闭读屏，否则滑动手势传不到游戏里。',
    offline: '没有网络，正在重试…',
    silent: '此浏览器没有语音，游戏不会说话。请保持读屏开启，换一个浏览器再试。',
    undrawn: '无法显示游戏画面，重新加载页面也许能恢复。也可以听着玩。',
    upright: '把手机竖过来，画面会更大。',
    playOn: '就这样玩',
    updated: '游戏已更新，请再次进入。',
    name: '小吃小镇',
  },
  'zh-Hant': {
    start: '開始遊戲',
    keys: '方向鍵代替滑動，Enter 鍵代替點兩下。',
    phone: '聽到遊戲說話後，請關閉螢幕閱讀器，遊戲才收得到滑動手勢。',
    offline: '沒有網路，正在重試…',
    silent: '這個瀏覽器沒有語音，遊戲不會說話。請保持螢幕閱讀器開啟，換一個瀏覽器再試。',
    undrawn: '無法顯示遊戲畫面，重新載入頁面也許能恢復。也可以聽著玩。',
    upright: '把手機轉成直的，畫面會更大。',
    playOn: '就這樣玩',
    updated: '遊戲已更新，請再次進入。',
    name: '小吃小鎮',
  },
};

/**
 * The characters that the small font lacks. It has the letters, quotes, arrows and symbols of English texts. No font of
 * the game has the minus sign, U+2212.
 */
const CHINESE = 'U+250-1FFF, U+2196-2211, U+2213-2263, U+2266-10FFFF';

/** They take a hundred times as long to come as the others. */
const bringChinese = () => extendFont('game', 'resources/font/SourceHanSansCN-Normal.otf', CHINESE, isInChinese);

/** Time between two checks of a condition, in milliseconds. */
const GLANCE = 100;

/** Time to read or hear a short notice, in milliseconds. */
const READING = 5000;

const query = new URLSearchParams(location.search);

/** The game's language, which is Chinese if the address names none. The page then follows the browser. */
const isInChinese = query.get('vemo_language')?.startsWith('zh') ?? true;

const canvas = document.querySelector('canvas') as HTMLCanvasElement;
const button = document.querySelector('button') as HTMLButtonElement;
const { start, keys, phone, offline, silent, undrawn, upright, playOn, updated, name } =
  startTexts[document.documentElement.lang as keyof typeof startTexts];
document.title = name;
for (const named of document.querySelectorAll('[aria-label]')) named.setAttribute('aria-label', name);
(button.firstElementChild as HTMLElement).textContent = start;
advise(matchMedia('(pointer: coarse)').matches ? phone : keys);
document.querySelector('#coming')?.remove();
(document.querySelector('#upright p') as HTMLElement).textContent = upright;
(document.querySelector('#upright button') as HTMLElement).textContent = playOn;
askUpright(document.querySelector('#upright') as HTMLElement);

// Slow hands press for long. Chromium makes a menu of that, and no click.
document.addEventListener('contextmenu', (event) => {
  const pressed = (event.target as Element).closest('button');
  if (!pressed) return;
  event.preventDefault();
  // The mouse's other button presses nothing.
  pressed.addEventListener('pointerup', ({ button }) => button || pressed.click(), { once: true });
});

/** Tells screen readers something with the start button's name. Older iPhones never read a description. */
function advise(words: string): void {
  button.setAttribute('aria-label', `${start}. ${words}`);
}

/** Repeats a load until it succeeds. */
async function untilHere(load: () => Promise<unknown>): Promise<void> {
  for (;;)
    try {
      return void (await load());
    } catch {
      await new Promise<void>((resolve) => void clock.after(5000, resolve));
    }
}

/** While the game can neither speak nor draw, the page says that the network is missing. */
async function loadAloud(load: () => Promise<unknown>): Promise<void> {
  let told: HTMLElement | undefined;
  await untilHere(() =>
    load().catch((error) => {
      // As long as the start button shows, it is enough.
      if (!button.isConnected) told ??= notice(offline);
      throw error;
    }),
  );
  told?.remove();
}

/** Tells that a voice or the picture is missing. The game goes on without it. */
function tellLack(what: 'voice' | 'picture'): void {
  if (what === 'picture') {
    const told = notice(undrawn);
    canvas.addEventListener('webglcontextrestored', () => told.remove());
    return;
  }
  notice(silent, 'heard');
  // Otherwise the button would still tell players to turn their screen reader off.
  advise(silent);
}

/** The name of this code, and the stamps of the resources. Each update changes one of them in the page. */
const marks = [import.meta.url.split('/').at(-1), document.querySelector('#stamps')?.textContent] as string[];

let isRenewing = false;

/** A file is missing. If an update has removed it, only a new page knows what has taken its place. */
async function renew(): Promise<void> {
  if (isRenewing) return;
  isRenewing = true;
  const page = await loader.text(location.href).catch(() => undefined);
  // The Wi-Fi of a hotel sends its login page instead.
  isRenewing = !!page?.includes('id="stamps"') && !marks.every((mark) => page.includes(mark));
  if (!isRenewing) return;
  notice(updated);
  clock.after(READING, () => location.reload());
  // Before the game speaks, the player's own screen reader is still on.
  if (game.Main.canvas) game.TTSManager.lockTTS(updated);
}

/** The files of the first panel. They load while the player still looks for the button, and while the screen opens. */
const loadFirst = () =>
  Promise.all([
    loader.usePictures('resources/image/index.json'),
    game.ResourceManager.load([SCENE, PanelConfig.Init, AtlasConfig.Atlas_load]),
  ]);

/** On a plain page the address plays the phone shell's part: its query is the start-up string. */
function playShell(message: string): string | null {
  // The page begins again with the button that starts the game.
  if (message === 'exitGame') location.reload();
  return message === 'gameinit' ? location.search.slice(1) : null;
}

/** The player reads Chinese, and the device has no font for it. */
const lacksChinese = isInChinese && !writesChinese();

async function startEngine(): Promise<void> {
  const screen = startInBrowser(canvas, button, tellLack);
  device.shell ??= { call: playShell };
  const { read } = device;
  device.read = async (url) => (await read(url)) ?? void renew();
  loader.bring(FIRST_TABLES);
  const first = loadAloud(loadFirst);
  if (lacksChinese) void first.then(bringChinese);
  // They come while the player looks for the button. Later, the first words would change before their eyes.
  void untilHere(() => useFont('game', 'resources/font/Latin.otf'));
  void untilHere(() => useFont(BOLD_FONT, 'resources/font/LatinBold.otf', 'bold'));
  // The first files have come with the code, so the connection is free for most of the next screens' files.
  loader.bring(PREFABS);
  await Promise.all([screen, first]);
}

const until = (isTrue: () => boolean) =>
  new Promise<void>((resolve) => {
    const stop = clock.every(GLANCE, () => {
      if (!isTrue()) return;
      stop();
      resolve();
    });
  });

/** Firefox never asks again for code that once didn't come, except at another address. Its error names the old one. */
function askAnew(error: Error): Promise<unknown> {
  void renew();
  const [address] = /http\S+/.exec(error.message) ?? [];
  if (!address) throw error;
  return import(/* @vite-ignore */ `${address}?${clock.now}`);
}

/** The first panel hangs its signs where the name of the game was, in the picture of the page. The next one covers it. */
async function uncover(): Promise<void> {
  const title = document.querySelector('#title') as HTMLElement;
  for (const name of title.querySelectorAll('[lang]')) name.animate({ opacity: 0 }, 400).onfinish = () => name.remove();
  await until(() => {
    const street = stage.find('root.Scene2D.Bg.Street');
    return !!street?.parentNode?.visible && !street.isComing;
  });
  title.remove();
}

let panels: Promise<unknown> | undefined;

/** Loads all panels but the first ones. */
function bringPanels(): Promise<unknown> {
  panels ??= untilHere(() => import('./panels/index.ts').catch(askAnew));
  return panels;
}

const inTown = new Promise((resolve) => stage.once(String(S2CMsgDefine.S2C_EnterGameResponse), resolve));

async function play(): Promise<void> {
  game.PanelManager.later = bringPanels;
  await game.Main.start(startEngine());
  stage.once('draw', uncover);
  await until(() => game.LoginManager.getLoad());
  // New players need them right after the choice of a server, all others in the town.
  if (!game.LoginManager.isNewPlayer) {
    await inTown;
    await until(() => !game.Main.loading.visible);
  }
  await bringPanels();
  await inTown;
  makeAhead();
  if (lacksChinese) return;
  // Until then the phone's own font stands in for it.
  await loader.whenQuiet();
  bringChinese();
}

// A module that waits at its top level would split the first code into several files.
void play();
