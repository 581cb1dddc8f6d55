import { makeAhead } from './ahead.ts';
import { game } from './core/game.ts';
import { SCENE } from './core/Main.ts';
import { PanelConfig } from './core/PanelConfig.ts';
import { AtlasConfig } from './core/resourceLists.ts';
import { extendFont, useFont } from './engine/browser/font.ts';
import { notice } from './engine/browser/notice.ts';
import { startInBrowser } from './engine/browser/start.ts';
import { clock, device, loader, stage } from './engine/index.ts';
import { S2CMsgDefine } from './net/proto.gen.ts';
import './services.ts';

/**
 * What the button says that starts the game, and what it tells a screen reader: on a desktop which keys stand for the
 * gestures of which the game speaks, on a phone how these reach the game. The others tell that nothing arrives, and
 * what the browser can't do.
 */
const startTexts = {
  en: [
    'Start game',
    'Arrow keys swipe, Enter double taps.',
    'When the game speaks, turn off your screen reader, or it keeps your swipes.',
    'No connection. Trying again…',
    'This browser has no voice, so the game stays silent. Keep your screen reader on, and try another browser.',
    'This browser can’t draw the game. By ear it can be played.',
  ],
  'zh-Hans': [
    '开始游戏',
    '方向键代替滑动，回车键代替双击。',
    '听到游戏说话后，请关闭读屏，否则滑动手势传不到游戏里。',
    '没有网络，正在重试…',
    '此浏览器没有语音，游戏不会说话。请保持读屏开启，换一个浏览器再试。',
    '此浏览器无法显示游戏画面，但可以听着玩。',
  ],
  'zh-Hant': [
    '開始遊戲',
    '方向鍵代替滑動，Enter 鍵代替點兩下。',
    '聽到遊戲說話後，請關閉螢幕閱讀器，遊戲才收得到滑動手勢。',
    '沒有網路，正在重試…',
    '這個瀏覽器沒有語音，遊戲不會說話。請保持螢幕閱讀器開啟，換一個瀏覽器再試。',
    '這個瀏覽器無法顯示遊戲畫面，但可以聽著玩。',
  ],
} as const;

/** What the small font lacks. It has the letters, quotes, arrows and signs of English texts. */
const CHINESE = 'U+250-1FFF, U+2196-2263, U+2266-10FFFF';

const query = new URLSearchParams(location.search);

function pageLanguage(): keyof typeof startTexts {
  const language = query.get('vemo_language') ?? navigator.language;
  if (!language.startsWith('zh')) return 'en';
  return /TW|HK|MO|Hant/.test(`${language} ${query.get('country')}`) ? 'zh-Hant' : 'zh-Hans';
}

const button = document.querySelector('button') as HTMLButtonElement;
const [label, keys, phone, offline, silent, undrawn] = startTexts[pageLanguage()];
document.documentElement.lang = pageLanguage();
button.textContent = label;
button.setAttribute('aria-description', matchMedia('(pointer: coarse)').matches ? phone : keys);
document.querySelector('#coming')?.remove();

/** After a break of the line it tries again. */
async function untilHere(load: () => Promise<unknown>): Promise<void> {
  for (;;)
    try {
      return void (await load());
    } catch {
      await new Promise<void>((resolve) => void clock.after(5000, resolve));
    }
}

/** As long as the game can neither speak nor draw, the page says why nothing happens. */
async function loadAloud(load: () => Promise<unknown>): Promise<void> {
  let told: HTMLElement | undefined;
  await untilHere(() =>
    load().catch((error) => {
      // The start button says enough.
      if (!button.isConnected) told ??= notice(offline);
      throw error;
    }),
  );
  told?.remove();
}

/** The game goes on for the other sense. */
function tellLack(what: 'voice' | 'picture'): void {
  if (what === 'picture') return void notice(undrawn);
  notice(silent, 'heard');
  // Whoever comes back to the button isn't told to turn the screen reader off.
  button.setAttribute('aria-description', silent);
}

/** What the first panel shows. It comes while the player still looks for the button, and while the screen opens. */
const loadFirst = () =>
  Promise.all([
    loader.usePictures('resources/image/index.json'),
    game.ResourceManager.load([SCENE, PanelConfig.Init, AtlasConfig.Atlas_load]),
  ]);

/** On a plain page the address plays the phone shell's part: its query is the start-up string. */
function playShell(message: string): string | null {
  // Whoever leaves the game comes back to the button that starts it.
  if (message === 'exitGame') location.reload();
  return message === 'gameinit' ? location.search.slice(1) : null;
}

async function startEngine(): Promise<void> {
  const screen = startInBrowser(document.querySelector('canvas') as HTMLCanvasElement, button, tellLack);
  device.shell ??= { call: playShell };
  const first = loadAloud(loadFirst).then(() => {
    void untilHere(() => useFont('game', 'resources/font/Latin.otf'));
  });
  // That has come along with the code, so the line is free for most of what the next screens need.
  for (const folder of ['resources/prefabs', 'resources/excel']) loader.bring(folder);
  await Promise.all([screen, first]);
}

/** The first panel has no words, so its signs come to rest before the font halts the picture. */
const firstPanel = new Promise<void>((resolve) => {
  const stop = clock.every(200, () => {
    if (!game.LoginManager.getLoad()) return;
    stop();
    resolve();
  });
});

const inTown = new Promise((resolve) => stage.once(String(S2CMsgDefine.S2C_EnterGameResponse), resolve));

game.PanelManager.later = firstPanel.then(() => untilHere(() => import('./panels/later.ts')));
await game.Main.start(startEngine());
await game.PanelManager.later;
await inTown;
makeAhead();
// The Chinese letters take a hundred times as long to come as the others; until then the phone's own stand in for them.
await loader.whenQuiet();
extendFont('game', 'resources/font/SourceHanSansCN-Normal.otf', CHINESE, pageLanguage() !== 'en');
