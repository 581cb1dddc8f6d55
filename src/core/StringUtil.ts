import { game } from './game.ts';
import { columnOf, type TextTable } from './languages.ts';
import { Picture, Show } from './named.gen.ts';
import { wordsFor } from './words.ts';

/** Chinese units from the largest down, each with its word in "Text". */
const chineseUnits = [
  [1e12, Show.trillion],
  [1e11, Show.hundredBillion],
  [1e8, Show.hundredMillion],
  [1e7, Show.tenMillion],
  [1e4, Show.tenThousand],
] as const;

const chineseDigits = [...'零一二三四五六七八九'];
const chinesePlaces = ['', '十', '百', '千'];

/** Looks up texts and writes numbers in the player's language. */
export class StringUtil {
  /** The text with its `${0}`, `${1}` … filled; no text in this language gives "". */
  getString(table: TextTable, id: number | string, ...values: unknown[]): string {
    const row = game.JsonTool.getExcelData(table, id) as Readonly<Record<string, string>> | undefined;
    const text = row?.[this.getLanguageType()];
    return text ? this.format(text.replaceAll('\\"', '"'), ...values) : '';
  }

  /** A placeholder without a value stays. After a number, `day|days` becomes the word that goes with it. */
  format(text: string, ...values: unknown[]): string {
    return text.replace(/\$\{(\w+)\}( [\p{L}\p{M}]+(?:\|[\p{L}\p{M}]+)+)?/gu, (placeholder, place, words = '') => {
      const value = values[Number(place)];
      return value === undefined ? placeholder : value + wordsFor(Number(value), words.replaceAll('|', '| '));
    });
  }

  /** The text tables' column for the current language. */
  getLanguageType(): string {
    return columnOf(game.LanguageManager.currentLang, game.LoginManager.isInChina);
  }

  getColorText(text: string, color: string): string {
    return `<font color='${color}'>${text}</font>`;
  }

  /** A clock and the time left. */
  getTimeText(ms: number): string {
    const clockIcon = game.JsonTool.getExcelData('ResourceUI', Picture.clock)?.url;
    return `<img src='${clockIcon}' width='32' height='31'/> ${game.Utilities.shortCountdown(ms)}`;
  }

  formatNumber(n: number): string {
    return game.LanguageManager.currentLang === 'zh' ? this.abbreviateNumberCN(n) : this.abbreviateNumber(n);
  }

  /** 1500 is 1.5K. Rounding comes last, so 999 999 stays below the million: 1000K. */
  abbreviateNumber(n: number): string {
    if (String(n).length < 4) return String(n);
    let size = 0;
    for (; n >= 1000 && size < 4; size++) n /= 1000;
    return shortDecimal(n) + ['', 'K', 'M', 'B', 'T'][size];
  }

  abbreviateNumberCN(n: number): string {
    for (const [unit, word] of chineseUnits)
      if (n >= unit) return shortDecimal(n / unit) + this.getString('Text', word);
    return String(n);
  }

  /** A whole number below 10 000 in Chinese words when the language is Chinese. */
  numberToChinese(n: number): string {
    if (game.LanguageManager.currentLang !== 'zh' || n > 9999) return String(n);
    const digits = [...String(n)].map(Number);
    const words = digits.map((digit, i) =>
      digit ? `${chineseDigits[digit]}${chinesePlaces[digits.length - 1 - i]}` : '零',
    );
    // One zero is enough for several in a row, none ends a number, and ten needs no "one".
    const text = words
      .join('')
      .replace(/零+/g, '零')
      .replace(/(.)零$/, '$1');
    return text.replace(/^一十/, '十');
  }
}

/** At most two decimals. */
const shortDecimal = (n: number): string => String(Number(n.toFixed(2)));
