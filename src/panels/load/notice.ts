/// <reference types="vite/types/importMeta.d.ts" />
import { game } from '../../core/game.ts';
import { home } from '../../managers/login/home.ts';

/** The notice file of each language. All others have the English one. */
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

function getNoticeUrl(): string {
  const file = files[game.LanguageManager.currentLang] ?? 'english';
  return `${import.meta.env?.VITE_NOTICE_HOST || home}/tavik/Notice/Notice_${file}.txt`;
}

/** Requests the notice of the day; undefined if it doesn't come. */
export async function bringNotice(): Promise<string | undefined> {
  let notice: string | undefined;
  await game.ResourceManager.loadTxt(getNoticeUrl(), (text) => {
    // Some web servers send a page of theirs in place of a file that is missing.
    if (!/^\s*<(!doctype|html)/i.test(text)) notice = text;
  });
  return notice;
}
