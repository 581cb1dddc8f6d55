import { game } from './core/game.ts';
import { useFont } from './engine/browser/font.ts';
import { startInBrowser } from './engine/browser/start.ts';
import { device, loader, texts } from './engine/index.ts';
import './services.ts';

/** What the button says that starts the game. */
const startLabels = { en: 'Start game', 'zh-Hans': '开始游戏', 'zh-Hant': '開始遊戲' } as const;

const query = new URLSearchParams(location.search);

function pageLanguage(): keyof typeof startLabels {
  const language = query.get('vemo_language') ?? navigator.language;
  if (!language.startsWith('zh')) return 'en';
  return /TW|HK|MO|Hant/.test(`${language} ${query.get('country')}`) ? 'zh-Hant' : 'zh-Hans';
}

const button = document.querySelector('button') as HTMLButtonElement;
document.documentElement.lang = pageLanguage();
button.textContent = startLabels[pageLanguage()];

async function startEngine(): Promise<void> {
  await startInBrowser(document.querySelector('canvas') as HTMLCanvasElement, button);
  // On a plain page the address plays the phone shell's part: its query is the start-up string.
  device.shell ??= { call: (message) => (message === 'gameinit' ? location.search.slice(1) : null) };
  // It is large, and the first panel needs no words.
  texts.font = useFont('game', 'resources/font/SourceHanSansCN-Normal.otf').catch(console.error);
  await loader.usePictures('resources/image/index.json');
}

await game.Main.start(startEngine());
