import type { Tables } from './tables.gen.ts';

export type TextTable = Extract<keyof Tables, `Text${string}` | 'CardSkillText'>;

/**
 * The text tables' column of each language code. In China "zh" is written in simplified characters. Every text table
 * needs the column in its head: without it players would read and hear nothing there.
 */
export const columns: Readonly<Record<string, keyof Tables[TextTable]>> = {
  zh: 'china',
  'zh-TW': 'tc',
  en: 'english',
  ar: 'arab',
  fa: 'persia',
  fr: 'france',
  in: 'indonesia',
  id: 'indonesia',
  es: 'spain',
  pt: 'portugal',
  tr: 'turkey',
  ru: 'russian',
  hi: 'india',
  ko: 'Korean',
  ja: 'Japan',
};

/** The column that a player reads. */
export const columnOf = (code: string, isInChina: boolean): string =>
  code === 'zh' && !isInChina ? 'tc' : (columns[code] ?? 'english');
