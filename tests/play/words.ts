import { readFileSync } from 'node:fs';

// The sense that a player makes of words heard or seen.

const names: readonly { english: string; counted: string }[] = Object.values(
  JSON.parse(readFileSync('resources/excel/TextItem.json', 'utf8')),
);

/** "Rice Balls" are the same as "Rice Ball". */
const singly = new Map(
  names.flatMap(({ english, counted }) => counted.split('|').map((name) => [name, english] as const)),
);

const units: Readonly<Record<string, number>> = { second: 1, minute: 60, hour: 3600, day: 86_400 };

/** "1 minute 30 seconds" in seconds. */
export const secondsIn = (words = ''): number =>
  [...words.matchAll(/(\d+) (second|minute|hour|day)/g)].reduce(
    (sum, [, count, unit]) => sum + Number(count) * (units[unit as string] ?? 0),
    0,
  );

/** "1 of 3 Rice Ears,1 Greens" as things and how many are needed, by the names that they have by themselves. */
export const thingsIn = (words = ''): [name: string, count: number][] =>
  [...words.replace(/\d+ of (?=\d)/g, '').matchAll(/(\d+) ([^,]+)/g)].map(([, count, name = '']) => [
    singly.get(name) ?? name,
    Number(count),
  ]);

/** "Missing 9 Coins: from orders. 6 Stone: sold in the shops" as what can be bought for coins. */
export const missingIn = (words: string): string[] =>
  [...words.matchAll(/\d+ ([^,:]+):/g)]
    .map(([, name = '']) => singly.get(name) ?? name)
    .filter((name) => name !== 'Coins');

/** The beginning of an entry. */
export const startOf = (entry: string): string => entry.split(/[,，]/, 1)[0] ?? '';

/** The price of a thing in coins, not what it brings "every 10 minutes". */
export const costOf = (entry: string): number =>
  thingsIn(entry).find(([name]) => /^Coins\b(?! every)/.test(name))?.[1] ?? 0;

/** The player's coins, as they are heard. */
export function coinsIn(entry: string): number | undefined {
  const coins = /you have (?:only )?(\d+) Coins?|^Coins: (\d+)/.exec(entry);
  return coins ? Number(coins[1] ?? coins[2]) : undefined;
}

/** Something that can be made. */
export interface Product {
  readonly name: string;
  readonly have: number;
  readonly seconds: number;
  readonly needs: readonly (readonly [name: string, count: number])[];
  /** What there is of the needs, as far as it counts. */
  readonly stock?: readonly (readonly [name: string, count: number])[];
  /** For an order, a ship or a bounty. */
  readonly isWanted: boolean;
}

/** A product from the words about it, if it can be made. */
export function productIn(entry: string): Product | undefined {
  const [, have, time, needs] =
    /,makes .*?,you have (\d+),takes ([^,]+)(?:,needs (.+?)(?=,[^\d]|$))?/.exec(entry) ?? [];
  if (!time || /takes skill/.test(entry)) return undefined;
  return {
    name: startOf(entry),
    have: Number(have),
    seconds: secondsIn(time),
    needs: thingsIn(needs),
    stock: [...(needs ?? '').matchAll(/(\d+)(?: of \d+)? ([^,]+)/g)].map(([, count, name = '']) => [
      singly.get(name) ?? name,
      Number(count),
    ]),
    isWanted: /wanted for/.test(entry),
  };
}

/** "12.5K" as a number. */
export function numberIn(words: string): number {
  const [, digits = '0', unit = ''] = /([\d.]+)([KM]?)/.exec(words) ?? [];
  return Number(digits) * ({ K: 1000, M: 1_000_000 }[unit] ?? 1);
}

/** "1h 59m" in seconds. */
export const shortTime = (words: string): number =>
  [...words.matchAll(/(\d+)([smhd])/g)].reduce(
    (sum, [, count, unit]) => sum + Number(count) * ({ s: 1, m: 60, h: 3600, d: 86_400 }[unit as string] ?? 0),
    0,
  );

/** "3/4": how many there are of how many. */
export function countsIn(words: string): readonly [have: number, need: number] {
  const [have = '', need = ''] = words.split('/');
  return [numberIn(have), numberIn(need)];
}

/** "3/4", with enough of it. */
export function isEnough(words: string): boolean {
  const [have, need] = countsIn(words);
  return have >= need;
}
