import { columnOf } from '../src/core/languages.ts';

/** What the town itself says and is called, in each language that it speaks. */
const languages = ['english', 'china', 'tc'] as const;
export type Language = (typeof languages)[number];
export type Words = readonly [english: string, china: string, tc: string];

/** The one that a player reads; everybody else reads English. An iPhone adds its region to the code. */
export function languageOf(code: string, isInChina: boolean): Language {
  const known = code === 'zh-TW' ? code : (code.split('-')[0] ?? code);
  return languages.find((language) => language === columnOf(known, isInChina)) ?? 'english';
}

export const wordsIn = (language: Language, words: Words): string => words[languages.indexOf(language)] ?? words[0];
