import { parse } from 'node:path';
import { Say } from '../../src/core/named.gen.ts';
import { itemPicture } from '../../src/core/uiPicture.ts';
import { nameFor, spoken } from '../../src/core/words.ts';
import { Image, Label, type Node } from '../../src/engine/index.ts';
import type { ThingRow } from '../../src/managers/items/itemLists.ts';
import { SKILL } from '../../src/rules/things.ts';

/** A number in a text. Some are rounded, or only say what may come: then the real one lies within `slack` of it. */
export interface Amount {
  readonly count: number;
  readonly slack: number;
}

/** Seconds, by the first letter of the unit. */
const units: Readonly<Record<string, number>> = {
  ...{ d: 86_400, h: 3600, m: 60, s: 1 },
  ...{ 天: 86_400, 小: 3600, 分: 60, 秒: 1 },
};
const TIME = String.raw`(?:\d+ ?(?:days?|hours?|minutes?|seconds?|[dhms]\b|天|小[时時]|分[钟鐘]?|秒)(?: and)? ?)+`;

const sizes: Readonly<Record<string, number>> = { K: 1e3, M: 1e6, B: 1e9 };
/** A time, or "3", "1.25K" and "8+0.7": of 8.7 pieces the last one comes only sometimes. */
const AMOUNT = String.raw`(?:${TIME}|\d+(?:\.\d+)?(?:[KMB]\b|\+\d+(?:\.\d+)?)?)`;

const secondsOf = (time: string): number =>
  [...time.matchAll(/(\d+) ?(\D)/g)].reduce((sum, [, count, unit = '']) => sum + Number(count) * (units[unit] ?? 0), 0);

function amountOf(words: string): Amount {
  if (new RegExp(`^${TIME}$`).test(words)) return { count: secondsOf(words), slack: 0 };
  const [sure = 0, extra = 0] = words.split('+').map(Number.parseFloat);
  const size = sizes[words.at(-1) ?? ''];
  if (size) return { count: sure * size, slack: size / 100 };
  const [least, most] = [Math.floor(sure + extra), Math.ceil(sure + extra)];
  return { count: (least + most) / 2, slack: (most - least) / 2 };
}

const literally = (words: string): string => words.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');

/** A picture of a thing, as a word; others say nothing. */
const pictured = (url = ''): string => (url.includes('/item/') ? `{${parse(url).name}}` : '');

/** All that shows on a node, as one text. */
export function read(node: Node): string {
  if (!node.visible) return '';
  const words = node instanceof Label ? node.text : '';
  const plain = words.replace(/<img src='([^']*)'[^>]*>/g, (_, url) => pictured(url)).replace(/<[^>]*>/g, '');
  const own = [plain.replaceAll('&nbsp;', ' '), node instanceof Image ? pictured(node.skin) : ''];
  return [...own, ...node.nodes.map(read)].filter(Boolean).join(' | ');
}

/** The amounts of a thing that a text names: "3 Eggs", "Egg ×3", or a picture with a number beside it. */
export function amountsIn(text: string, kind: number, thing: ThingRow): Amount[] {
  const names = [nameFor(1, thing), nameFor(2, thing), pictured(itemPicture(thing.icon))].filter(Boolean);
  if (!names.some((name) => text.includes(name))) return [];
  const name = `(?:${names.map(literally).join('|')})`;
  const patterns = [
    `(?<![\\d./])(${AMOUNT})(?: of)? ?${name}`,
    // In "25K/600" the player's amount comes first. "4 (+8)" is a basis with a bonus.
    `${name}(?:[ |×]|${name})*(?:${AMOUNT}/)?(${AMOUNT})(?![\\d.]*[%:])(?: ?\\(\\+(\\d+)\\))?`,
  ];
  // By ear, a lesson names its skill first, and then only points.
  if (kind === SKILL && text.startsWith(nameFor(1, thing)))
    for (const say of [spoken(Say.lessonBrings, '', 7), spoken(Say.practiceBonus, 7)])
      patterns.push(`${literally(say.split('7')[0] ?? '')}(${AMOUNT})`);
  return patterns.flatMap((pattern) =>
    [...text.matchAll(new RegExp(pattern, 'g'))].flatMap(([, ...found]) => found.filter(Boolean).map(amountOf)),
  );
}

/** The times in a text, in seconds. "40s (-2s)" is one of 38, and "5 minutes of Hourglass Sand" is none. */
export const timesIn = (text: string): number[] =>
  [
    ...text
      .replace(new RegExp(`${TIME}of `, 'g'), '')
      .matchAll(new RegExp(`(${TIME})(?: ?[(（]-(${TIME})[)）])?`, 'g')),
  ].map(([, time = '', saved = '']) => secondsOf(time) - secondsOf(saved));
