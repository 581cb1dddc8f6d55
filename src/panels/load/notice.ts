import { game } from '../../core/game.ts';

/** Where the notices of the day lie, one for each language. Set the host for each deployment. */
const place = 'http://127.0.0.1:8787/tavik/Notice';

const files: Readonly<Record<string, string>> = {
  zh: 'china',
  'zh-TW': 'china_tw',
  ja: 'japan',
  ko: 'korea',
  fr: 'french',
  es: 'spanish',
  pt: 'portuguese',
  ru: 'russian',
  in: 'indonesian',
  id: 'indonesian',
  tr: 'turkish',
  fa: 'persian',
  hi: 'hindi',
  ar: 'arabic',
};

export const getNoticeUrl = (): string => `${place}/Notice_${files[game.LanguageManager.currentLang] ?? 'english'}.txt`;
