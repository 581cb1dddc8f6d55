import { expect, test } from 'vitest';
import type { Tables } from '../../src/core/tables.gen.ts';
import { isSoldOut, limitEnds } from '../../src/rules/shops.ts';

const none = { dayLimit: -1, weekLimit: -1, monthLimit: -1 };

test.each([
  ['the next day', { dayLimit: 3 }, '2026-03-06T00:00'],
  ['on Monday', { weekLimit: 3 }, '2026-03-09T00:00'],
  ['on the first', { monthLimit: 3 }, '2026-04-01T00:00'],
])('goods that are sold out can be bought again %s', (_, limits, date) => {
  const goods = { ...none, ...limits } as Tables['GoodsCfg'];
  expect(limitEnds(goods, Date.parse('2026-03-05T12:00'))).toBe(Date.parse(date));
});

test('goods stay sold out if their limit is lowered below what was bought', () => {
  const sold = (limits: object, bought: number) => isSoldOut({ ...none, ...limits } as Tables['GoodsCfg'], bought);
  expect([sold({ dayLimit: 2 }, 3), sold({ dayLimit: 2 }, 1), sold({}, 3)]).toEqual([true, false, false]);
});
