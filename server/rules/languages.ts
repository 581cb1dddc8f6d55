import { columnOf } from '../../src/core/languages.ts';

/** The languages in which the town has words of its own. */
const languages = ['english', 'china', 'tc'] as const;
export type Language = (typeof languages)[number];
export type Words = readonly [english: string, china: string, tc: string];

/** The player's language among these; English for all others. An iPhone adds its region to the code. */
export function languageOf(code: string, isInChina: boolean): Language {
  const known = code === 'zh-TW' ? code : (code.split('-')[0] ?? code);
  return languages.find((language) => language === columnOf(known, isInChina)) ?? 'english';
}

export const wordsIn = (language: Language, words: Words): string => words[languages.indexOf(language)] ?? words[0];

/** The ends of addresses at which the client speaks these languages. */
export const startUps: Readonly<Record<Language, string>> = {
  english: '?ai=pannock_oversea&vemo_language=en',
  china: '',
  tc: '?ai=pannock_oversea&vemo_language=zh-TW',
};
