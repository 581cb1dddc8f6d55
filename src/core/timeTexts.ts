import { clock } from '../engine/index.ts';
import { game } from './game.ts';
import { Say, Show } from './named.gen.ts';
import { wordsFor } from './words.ts';

/** The units from the largest down: seconds, shown words, spoken words, and a letter for units without a word. */
const units = [
  { seconds: 86_400, text: Show.days, spoken: Say.days, letter: 'd' },
  { seconds: 3600, text: Show.hours, spoken: Say.hours, letter: 'h' },
  { seconds: 60, text: Show.minutes, spoken: Say.minutes, letter: 'm' },
  { seconds: 1, text: Show.seconds, spoken: Say.seconds, letter: 's' },
] as const;
const [day] = units;
const second = units[3];

type Unit = (typeof units)[number];

/** An amount of a unit. Players by ear hear the spoken words, and see them too where there is room. */
function amount(count: number, unit: Unit, isShort = !game.AccessHandler.isAccessibility): string {
  const words = isShort
    ? game.StringUtil.getString('Text', unit.text) || unit.letter
    : game.StringUtil.getString('TextTTS', unit.spoken);
  return count + wordsFor(count, words);
}

/** The time left in its two largest units: 1d 0h, but 2h and 4m when nothing follows. */
export function formatCountdownTwoUnits(ms: number, isShort?: boolean): string {
  const left = Math.max(Math.floor(ms / 1000), 0);
  const large = units.find((unit) => left >= unit.seconds) ?? second;
  const text = amount(Math.floor(left / large.seconds), large, isShort);
  const small = units[units.indexOf(large) + 1];
  const rest = small ? Math.floor((left % large.seconds) / small.seconds) : 0;
  return (small && (rest || large === day) ? text + amount(rest, small, isShort) : text).trimEnd();
}

/** The same for the eye alone, where there is little room. */
export const shortCountdown = (ms: number): string => formatCountdownTwoUnits(ms, true);

/** A length of time in at most two units, or in all of them; units that are 0 are left out. */
export function formatDurationBSeconds(seconds: number, all = false): string {
  const parts: string[] = [];
  for (const unit of units) {
    if (seconds < unit.seconds || (parts.length === 2 && !all)) continue;
    parts.push(amount(Math.floor(seconds / unit.seconds), unit));
    seconds %= unit.seconds;
  }
  return (parts.join('') || amount(0, second)).trimEnd();
}

/** The number of the largest unit alone. */
export function getCountdownString(ms: number): string {
  const unit = units.find(({ seconds }) => ms >= seconds * 1000);
  return unit ? String(Math.floor(ms / 1000 / unit.seconds)) : '';
}

/** The amount of an item as it is shown everywhere. The speed-up item counts seconds, so it shows as a time. */
export function accelerateTime(itemId: number, count: number): string {
  return itemId === 107001 ? formatCountdownTwoUnits(count * 1000) : String(count);
}

/** Date and time in the device's time zone. */
export function timestampToDate(ms: number, pattern?: string): string {
  const date = clock.date(ms);
  const two = (n: number) => String(n).padStart(2, '0');
  // For voices, which read a dash between numbers as a word. "en" alone would begin with the month.
  const language = game.LanguageManager.ofWords.replace(/^en$/, 'en-GB');
  const day = () => date.toLocaleDateString(language, { day: 'numeric', month: 'long', calendar: 'gregory' });
  return (pattern || game.StringUtil.getString('Text', Show.dateFormat) || 'yyyy-MM-dd HH:mm')
    .replaceAll('d MMMM', day)
    .replaceAll('yyyy', String(date.getFullYear()))
    .replaceAll('MM', two(date.getMonth() + 1))
    .replaceAll('dd', two(date.getDate()))
    .replaceAll('HH', two(date.getHours()))
    .replaceAll('mm', two(date.getMinutes()));
}

/** Whether two moments fall on different dates; the second is now when it is left out. */
export function isCrossDay(ms: number, other?: number): boolean {
  return clock.date(ms).toDateString() !== clock.date(other || game.ServerTimeManager.serverTime).toDateString();
}
