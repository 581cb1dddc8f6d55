import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';

type Column = Extract<keyof Tables['TextPlot'], `speech${string}`>;

/** The column of "TextPlot" with the recorded voices of a language. Other languages have the Chinese ones. */
const columns: Readonly<Record<string, Column>> = {
  en: 'speechEnglish',
  ar: 'speechArab',
  fa: 'speechPersia',
  fr: 'speechFrance',
  in: 'speechIndonesia',
  id: 'speechIndonesia',
  es: 'speechSpain',
  pt: 'speechPortugal',
  tr: 'speechTurkey',
  ru: 'speechRussian',
  hi: 'speechIndia',
  ja: 'speechJapan',
  ko: 'speechIkorean',
};

/** The recorded voice of a line, a row of "ResourceDialogue"; some lines have one for each gender of the player. */
export function voiceOf({ descId }: { readonly descId: number }): number {
  const column = columns[game.LanguageManager.currentLang] ?? 'speechChina';
  const voices = game.JsonTool.getExcelData('TextPlot', descId)?.[column] ?? [];
  // With muted sounds the phone's voice speaks the line.
  if (game.SoundManager.getEffectMuted()) return 0;
  return (voices.length > 1 ? voices[game.RoleManager.getCurrentGender() - 1] : voices[0]) ?? 0;
}
