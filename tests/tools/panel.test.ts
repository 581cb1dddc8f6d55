import { expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { GEMS } from '../../src/rules/things.ts';
import { play } from '../../tools/panel/play.ts';

/** The output of the tool about a panel, and about each step that the player takes there. */
async function told(panel: 'CDKInput' | 'Dialog' | 'Shop', values: object, ...steps: [name: string, value: string][]) {
  const lines: string[] = [];
  await play({
    panel,
    values: { lang: 'en', screen: '720x1560', ...values },
    steps: steps.map(([name, value]) => ({ name, value })),
    tell: (line) => lines.push(line),
  });
  return lines;
}

test('by ear the tool prints all that is heard, and where newer speech cuts it off', async () => {
  const speak = (text: string) => `game.TTSManager.TTSSpeak('${text}')`;
  const both = `(${speak('One, two, three')}, player.wait(500).then(() => ${speak('Stop')}))`;
  expect(
    await told('Dialog', { ear: true, open: "[1, ['Sell', 'Really?']]" }, ['then', both], ['swipe', 'up']),
  ).toEqual([
    'open Dialog',
    '  heard   Really?Double tap to confirm, swipe up to go back',
    '  played  open',
    `then ${both}`,
    '  heard   One, two [cut off here] , three',
    '  heard   Stop',
    'swipe up',
    '  heard   Buildings,something waits in 3 houses',
    '  played  close',
  ]);
});

test('without arguments a panel opens with something on it, and without the help for new players', async () => {
  expect(await told('Shop', { ear: true })).toEqual([
    'open Shop',
    "  heard   Pedlar's Cart",
    '  played  tab, open',
    '  sent    C2S_OpenMysteriousShop',
  ]);
});

test('by sight the tool taps and types, and the player has the level and the gems that were set', async () => {
  const steps = [
    ['tap', 'Main.Input'],
    ['type', 'welcome'],
    ['tap', 'Main.ConfirmBtn'],
  ] as [string, string][];
  expect(await told('CDKInput', { level: '7', gems: '20' }, ...steps)).toContain('  sent    C2S_CdkExchange');
  expect([game.RoleManager.getLevel(), game.ItemManager.getCurrencyCount(GEMS)]).toEqual([7, 70]);
});
