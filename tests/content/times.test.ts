import { expect, test } from 'vitest';
import { row } from '../../server/turn/tables.ts';
import { START_TIME } from '../../src/rules/bounties.ts';
import { IDLE_FULL, IDLE_READY } from '../../src/rules/buildings.ts';
import { CHILLIES, MOON_CAKES, RICE, SWEET_POTATOES } from '../harness/things.ts';

const inWords: Readonly<Record<number, string>> = {
  60: 'a minute',
  900: 'quarter of an hour',
  1800: 'half an hour',
  2400: 'forty minutes',
  // Half of one contains the same words.
  3600: '(?<!half |of )an hour',
  7200: 'two hours',
  10800: 'three hours',
  14400: 'four hours',
  28800: 'eight hours',
};

const timeOf = (product: number) => row('ProductsCostCfg', product).time;

test.each<['Text' | 'TextTTS', id: number, seconds: number]>([
  ['Text', 12155, IDLE_READY / 1000],
  ['TextTTS', 11658, IDLE_READY / 1000],
  ['Text', 12159, IDLE_FULL / 1000],
  ['Text', 100521, row('OrdersUnlockCfg', 1).refreshTime],
  ['Text', 100522, row('OrdersUnlockCfg', 1).refreshTime],
  ['TextTTS', 100521, row('OrdersUnlockCfg', 1).refreshTime],
  ['Text', 100812, timeOf(SWEET_POTATOES)],
  ['TextTTS', 100811, timeOf(SWEET_POTATOES)],
  ['Text', 100912, timeOf(RICE)],
  ['TextTTS', 100911, timeOf(RICE)],
  ['Text', 100912, timeOf(CHILLIES)],
  ['TextTTS', 100911, timeOf(CHILLIES)],
  ['Text', 101212, timeOf(MOON_CAKES)],
  ['TextTTS', 101211, timeOf(MOON_CAKES)],
  ['Text', 203532, row('BountyTaskLibrary', 1).waitTime],
  ['TextTTS', 203531, row('BountyTaskLibrary', 1).waitTime],
  ['Text', 203542, START_TIME],
  ['TextTTS', 203541, START_TIME],
])('the text %s %i names the right time', (table, id, seconds) => {
  expect(row(table, id).english).toMatch(new RegExp(inWords[seconds] ?? `${seconds} seconds`, 'i'));
});
