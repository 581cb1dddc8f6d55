import { expect, test, vi } from 'vitest';
import { game } from '../../../src/core/game.ts';
import type { ScrollPanel } from '../../../src/engine/index.ts';
import { Player } from '../../harness/player.ts';

/** Closes the pages that explain the panel on the first visit. */
async function enter(player: Player, key: 'Vip' | 'ServerVip'): Promise<void> {
  await player.openOver(key);
  expect(player.panel).toBe('GamePlay');
  game.PanelManager.closePanelAndOpenParent('GamePlay');
  player.heard();
  player.sent();
}

test('by ear, the gifts for guests of honour open at the first one ready, which cannot be collected yet', async () => {
  const player = await Player.blind({ level: 15 });
  await enter(player, 'Vip');
  await player.swipe('left');
  expect(player.heard()).toMatch(/^Gifts for guests of honour,your rank is 1,/);
  await player.swipe('right');
  expect(player.heard()).toBe('Rank 1,20 Gems,1 Invitation,ready');
  await player.doubleTap();
  expect(player.heard()).toBe('This is not possible right now.');
  await player.swipe('right');
  await player.doubleTap();
  expect(player.heard()).toBe("Rank 2,40 Gems,2 Invitations,not reached yet\nYour guest rank isn't high enough yet");
  vi.spyOn(game.VipManager, 'getVipList').mockReturnValue([1, 2]);
  await player.doubleTap();
  expect([player.heard(), player.sent()]).toEqual(['already collected', []]);
  await player.explore('List_2.4.LevelBtn4A11y');
  expect(player.heard()).toMatch(/\nRank 5,100 Gems,5 Invitations,not reached yet$/);
});

test('the steps of the whole town are listed from the bottom up, and by ear open at the one that is ready', async () => {
  const player = await Player.blind();
  vi.spyOn(game.VipManager, 'serverVipLevel', 'get').mockReturnValue(300);
  vi.spyOn(game.VipManager, 'getServerVipList').mockReturnValue([1]);
  await enter(player, 'ServerVip');
  expect(player.texts('Panel.List_2.9')).toEqual(['50', '5', 'Collected', 'Town Voucher']);
  expect(player.node<never>('Panel.Way.ProgressBar')).toMatchObject({ value: 0.6 });
  await player.doubleTap();
  expect(player.heard()).toBe('Step 2,ready,10 Town Vouchers');
  await player.swipe('right');
  expect(player.heard()).toBe(
    'Step 3,15 Town Vouchers,not reached yet,the whole town has 300,the town is at step 2,100 more to the next one',
  );
  await player.doubleTap();
  expect([player.heard(), player.toasts()]).toEqual(["The town isn't there yet", ["The town isn't there yet"]]);
  await player.swipe('left');
  await player.swipe('left');
  expect(player.heard()).toMatch(/\nStep 1,already collected,5 Town Vouchers$/);
});

test('by sight, the button of a rank that the player has not reached tells why nothing can be collected', async () => {
  const player = await Player.sighted();
  await enter(player, 'Vip');
  await player.tap('List_2.4.Button_List_2');
  expect(player.toasts()).toEqual(["Your guest rank isn't high enough yet"]);
});

test('whoever has looked at the reward of a later step of the town comes back to that step', async () => {
  const player = await Player.sighted();
  await enter(player, 'ServerVip');
  const steps = player.node<ScrollPanel>('Panel');
  steps.scrollTo(0, 0);
  await player.tap('Panel.List_2.0.List_1.0.Button_List_1');
  expect(player.panel).toBe('Dialog');
  await player.tap('GainBox.CloseGainButton');
  expect([player.panel, steps.scrollY]).toEqual(['ServerVip', 0]);
});
