import { expect, test } from 'vitest';
import { reminders } from '../../tools/start/reminders.ts';

test('starting the game warns of every calendar that ends within half a year', () => {
  const at = (day: string) => reminders(Date.parse(day) / 1000);
  expect(at('2030-06-01')).toEqual([]);
  expect(at('2030-12-01')).toEqual([
    expect.stringMatching(/^The weekly rank boards end on \d+ January 2031: add rows to RankConf\.$/),
    expect.stringMatching(/^The fair's draws end on .* 2031: add rows to ActivityLotteryCfg\.$/),
    expect.stringMatching(/^The fair's shops end on .* 2031: add rows to ShopCfg\.$/),
  ]);
});
