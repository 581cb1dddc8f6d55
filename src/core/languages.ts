/** The text tables' column of each language code. In China "zh" is written in simplified letters. */
export const columns: Readonly<Record<string, string>> = {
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
