import { expect, test } from 'vitest';
import { reminders } from '../../tools/start/reminders.ts';

test('half a year before a calendar ends, whoever starts the game is told', () => {
  const at = (day: string) => reminders(Date.parse(day) / 1000);
  expect(at('2030-06-01')).toEqual([]);
  expect(at('2030-12-01')).toEqual([
    expect.stringMatching(/^The weekly rank boards end on \d+ January 2031: add rows to RankConf\.$/),
    expect.stringMatching(/^The fair's draws end on .* 2031: add rows to ActivityLotteryCfg\.$/),
    expect.stringMatching(/^The fair's shops end on .* 2031: add rows to ShopCfg\.$/),
  ]);
});
