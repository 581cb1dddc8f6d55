import { expect, test, vi } from 'vitest';
import { find } from '../../../server/turn/tables.ts';
import { game } from '../../../src/core/game.ts';
import type { PanelControl } from '../../../src/core/PanelControl.ts';
import { Cost } from '../../../src/panels/shared/costArgs.ts';
import { speedUp, speedUpBuilding } from '../../../src/panels/shared/speedUp.ts';
import { expectConsole } from '../../harness/console.ts';
import { Player } from '../../harness/player.ts';
import { SAND } from '../../harness/things.ts';
import '../../harness/exact.ts';

const WAREHOUSE = 1003;
const main = () => game.PanelManager.curCtrl as PanelControl;

/** Starts an upgrade of the warehouse with this many seconds left. Returns the number of the building. */
async function upgrade(player: Player, left: number): Promise<number> {
  const level = WAREHOUSE * 1000 + 1;
  for (const row of [find('BuildingLevel', level), game.JsonTool.getExcelData('BuildingLevel', level)])
    Object.assign(row ?? {}, { time: 600 });
  await player.change(({ role, now, send }) => {
    const warehouse = role.buildings.find(({ building_id }) => building_id === WAREHOUSE);
    Object.assign(warehouse ?? {}, { state: 2, build_time: now - 600 + left });
    send('S2C_PushBuildingInfo', { building_info: role.buildings });
  });
  return game.SceneManager.getBuildingDataById(WAREHOUSE)?.id ?? 0;
}

/** Opens the box for ten minutes of work with this many milliseconds left. `confirm` gets the number of items. */
async function open(player: Player, left: number, confirm: (count: number) => void = () => {}): Promise<void> {
  await player.openOver('SpeedUp', 600_000, game.ServerTimeManager.serverTime - 600_000 + left, 0, confirm);
}

test.each([
  [3000, 0],
  [3001, 1],
  [180_000, 1],
  [180_001, 2],
  [181_000, 2],
])('with %i ms left and no items it costs %i gems', async (total, gems) => {
  const player = await Player.blind({ items: { [SAND]: 0 } });
  const timer = { total, start: game.ServerTimeManager.serverTime, skipped: 0 };
  speedUp(main(), { timer, spend() {}, cost: [Cost.Study, [101, 1]] });
  await player.wait(0);
  expect(player.panel).toBe(gems ? 'CostDialog' : 'MainUI');
  const refusal = 'Almost done, no need to speed it up';
  const words = `${gems} ${gems === 1 ? 'Gem' : 'Gems'},Finish now,Double tap to buy,you have 300 Gems`;
  expect(player.heard()).toBe(gems ? words : refusal);
});

test('gems speed up a building, but not in its last seconds', async () => {
  const player = await Player.blind({ gems: 5, items: { [SAND]: 0 } });
  const building_seq_id = await upgrade(player, 200);
  speedUpBuilding(main(), building_seq_id);
  await player.learnPrice();
  await player.doubleTap();
  const request = { building_seq_id, count: 2, use_currency: true, upgrade: true };
  expect(player.asked('C2S_BuildingSpeedUp')).toEqual(request);
  await player.wait(3000);
  expect(player.heard()).toContain('Sped up with 2 Gems');
  expect(player.panel).toBe('MainUI');
  expect(game.ItemManager.getCurrencyCount(104)).toBe(3);
  speedUpBuilding(main(), building_seq_id);
  expect(player.heard()).toContain('Almost done');
});

test('the price in gems falls as the time left gets shorter', async () => {
  const player = await Player.sighted({ gems: 5, items: { [SAND]: 0 } });
  speedUpBuilding(main(), await upgrade(player, 200));
  await player.wait(0);
  expect(player.texts('Cost.BuyBtn')).toEqual(['2']);
  await player.wait(21_000);
  expect(player.texts('Cost.BuyBtn')).toEqual(['1']);
});

test('Hourglass Sand speeds up a building', async () => {
  const player = await Player.blind({ items: { [SAND]: 50 } });
  speedUpBuilding(main(), await upgrade(player, 183));
  await player.wait(0);
  expect(player.heard()).toContain('50 seconds of Hourglass Sand chosen');
  await player.swipe('left', 2);
  expect(player.heard()).toBe('40 seconds of Hourglass Sand chosen');
  await player.learnPrice();
  await player.doubleTap();
  expect(player.asked('C2S_BuildingSpeedUp')).toMatchObject({ count: 40, use_currency: false, upgrade: true });
  expect(player.panel).toBe('MainUI');
  expect(player.heard()).toMatch(/Sped up with 40 seconds of Hourglass Sand$/);
  expect(game.ItemManager.getItem(SAND)?.count).toBe(10);
});

test('the amount of sand falls with the time left, and the box closes when it is over', async () => {
  const player = await Player.blind({ items: { [SAND]: 500 } });
  await open(player, 181_000);
  expect(player.heard()).toMatch(/^3 minutes 1 second of Hourglass Sand chosen,3 minutes 1 second left,/);
  await player.wait(2000);
  expect(player.texts('SpeedUp.Number.Label')[0]).toMatch(/ 2 minutes 59 seconds$/);
  await player.explore('SpeedUp.Number');
  expect(player.heard()).toMatch(/\n2 minutes 59 seconds of Hourglass Sand chosen,2 minutes 59 seconds left,.*$/);
  await player.swipe('right');
  expect(player.heard()).toBe('Maximum value reached');
  await player.wait(180_000);
  expect(player.panel).toBe('MainUI');
});

test('by ear: touch exploration says how much a double tap spends, and the way back spends nothing', async () => {
  const player = await Player.blind({ items: { [SAND]: 90 } });
  const spent = vi.fn();
  await open(player, 400_000, spent);
  await player.swipe('left', 2);
  const found = async (place: string) => {
    await player.explore(`SpeedUp.${place}`);
    return player.heard().split('\n').at(-1);
  };
  for (const place of ['Number.MinBtn', 'Bg_2.Label'])
    expect(await found(place)).toMatch(
      /^1 minute 20 seconds of Hourglass Sand chosen,.* seconds left,Double tap to confirm/,
    );
  expect(await found('BackButton')).toBe('Back');
  await player.doubleTap();
  expect([player.panel, spent.mock.calls]).toEqual(['MainUI', []]);
});

test('if the time runs out while another panel is in front, the box closes with that one', async () => {
  const player = await Player.blind({ items: { [SAND]: 90 } });
  await open(player, 5000);
  await player.openOver('Dialog', 1, ['', 'Wait']);
  await player.wait(6000);
  player.heard();
  await player.swipe('up');
  expect([player.panel, player.heard()]).toEqual(['MainUI', 'Buildings,something waits in 2 houses']);
});

test('by sight: the buttons choose how much sand to spend', async () => {
  const player = await Player.sighted({ items: { [SAND]: 90 } });
  const spent: number[] = [];
  await open(player, 400_000, (count) => spent.push(count));
  expect(player.texts('SpeedUp.Bg_2')).toEqual(['Time left', '6m 40s']);
  expect(player.texts('SpeedUp.Number.Label')[0]).toMatch(/ 1m 30s$/);
  await player.learnPrice();
  for (const button of ['Number.ReduceBtn', 'ConfirmBtn', 'BackButton']) await player.tap(`SpeedUp.${button}`);
  await open(player, 400_000, (count) => spent.push(count));
  await player.learnPrice();
  for (const button of ['Number.MinBtn', 'Number.ReduceBtn', 'ConfirmBtn', 'BackButton'])
    await player.tap(`SpeedUp.${button}`);
  expect(spent).toEqual([89, 1]);
});

test('by ear: repeated double taps let the amount be read to its end, though the time runs on, and then spend it once', async () => {
  const player = await Player.blind({ items: { [SAND]: 20 } });
  const spent: number[] = [];
  await open(player, 60_000, (count) => spent.push(count));
  for (let i = 0; i < 15; i++) await player.doubleTap();
  expect(spent).toEqual([20]);
});

test('nothing is spent twice before the server replies, but after a refusal the player can try again', async () => {
  const player = await Player.blind();
  // The player studies nothing now.
  await open(player, 60_000, (count) => game.SenderService.C2S_LearnSpeedUp({ count }));
  const refuse = player.servers.game.hold('S2C_ErrorResponse');
  await player.learnPrice();
  await player.doubleTap();
  await player.doubleTap();
  expect(player.sent()).toEqual(['C2S_LearnSpeedUp']);
  expectConsole('Received Error Message');
  refuse();
  await player.wait(0);
  // Before a second payment, the price is read again.
  await player.doubleTap();
  expect(player.sent()).toEqual([]);
  await player.learnPrice();
  await player.doubleTap();
  expect(player.sent()).toEqual(['C2S_LearnSpeedUp']);
});
