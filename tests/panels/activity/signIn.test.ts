import { expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import type { List } from '../../../src/engine/index.ts';
import { nextDay as midnight } from '../../../src/rules/days.ts';
import { expectConsole } from '../../harness/console.ts';
import { goOnTo } from '../../harness/midnight.ts';
import { Player } from '../../harness/player.ts';
import '../../harness/exact.ts';

/** Lets a day pass since the last sign-in. */
async function nextDay(player: Player): Promise<void> {
  player.servers.game.act('pat', ({ role, send }) => {
    role.signIn.stime -= 24 * 3600;
    send('S2C_RoleSignInSevenInfo', role.signIn);
  });
  await player.wait(300);
}

test('by ear, the player collects one present a day', async () => {
  const player = await Player.blind();
  await player.openOver('SevenDaySginIn');
  expect(player.heard()).toBe('Sign-in, day 1,Daily presents,can be collected');
  await player.doubleTap();
  expect(player.heard()).toBe('Day 1,500 Coins,can be collected,double tap to collect');
  player.sent();
  await player.doubleTap();
  expect([player.sent(), player.panel]).toEqual([['C2S_SignInSeven_Sign'], 'RewardDialog']);
  await player.doubleTap();
  expect(player.heard()).toMatch(/\nDay 1,500 Coins,collected$/);
  await player.swipe('right');
  await player.doubleTap();
  expect([player.sent(), player.heard()]).toEqual([[], expect.stringMatching(/Not today: one present a day$/)]);
  await nextDay(player);
  await player.doubleTap();
  expect(player.sent()).toContain('C2S_SignInSeven_Sign');
});

test('by sight, the player collects all seven presents and their extras, each only once', async () => {
  const player = await Player.sighted();
  await player.openOver('SevenDaySginIn');
  for (const day of [1, 2, 3, 4, 5, 6, 7]) {
    expect(player.node(`Main.Item_${day}.Select`).visible).toBe(true);
    await player.tap(`Main.Item_${day}.Button_Main_${day}`);
    expect(game.ActivityManager.getSevenDaySignInInfo()?.count).toBe(day);
    await player.tap(`Main.Item_${day}.Button_Main_${day}`);
    expect(player.toasts()).toContain('You have collected this already');
    await nextDay(player);
  }
  player.sent();
  for (const place of [1, 2, 3]) {
    await player.tap(`Extra.Item_${place}.Button_Extra_${place}`);
    await player.tap(`Extra.Item_${place}.Button_Extra_${place}`);
  }
  expect(player.sent().filter((name) => name === 'C2S_SignInSeven_Extra')).toHaveLength(3);
  expect(game.ActivityManager.getSevenDaySignInInfo()?.extraReward).toEqual([3, 5, 7]);
});

test('the next present is ready at midnight, even right after a sign-in and with the panel open', async () => {
  const player = await Player.sighted({ level: 5 });
  // Reading files takes real time, which a busy machine stretches.
  await game.PanelManager.loadPanelPrefab(['ActivityList', 'SevenDaySginIn']);
  const now = player.time.now();
  await goOnTo(player, midnight(now) - 60_000);
  player.servers.game.act('pat', ({ role, send }) => {
    Object.assign(role.signIn, { signCount: 3, stime: Math.floor(now / 1000) - 24 * 3600, extraLog: [3] });
    send('S2C_RoleSignInSevenInfo', role.signIn);
  });
  const openList = async () => {
    await player.goTo('ActivityList', { type: 0 });
    const row = player.node<List>('Main.List_1').array.findIndex(({ data }) => data.panel === 'SevenDaySginIn');
    const hasDot = player.node(`Main.List_1.${row}`).nodes.some(({ name }) => name === 'RedPoint');
    await player.tap(`Main.List_1.${row}.Button_List_1`);
    return hasDot;
  };
  expect(await openList()).toBe(true);
  await player.tap('Main.Item_4.Button_Main_4');
  expect(await openList()).toBe(false);
  expect([player.node('Main.Item_5.Select').visible, player.node('Main.Time').visible]).toEqual([false, true]);
  await player.wait(61_000);
  expect([player.node('Main.Item_5.Select').visible, player.node('Main.Time').visible]).toEqual([true, false]);
  expect(await openList()).toBe(true);
  player.sent();
  await player.tap('Main.Item_5.Button_Main_5');
  expect(player.sent()).toEqual(['C2S_SignInSeven_Sign']);
});

test('until the server has sent its data, the sign-in is not on the list, and its panel closes at once', async () => {
  const player = await Player.sighted({ level: 5 });
  game.ActivityManager.clearAll();
  await player.goTo('ActivityList', { type: 0 });
  const offered = player.node<List>('Main.List_1').array.map(({ data }) => data.panel);
  expect(offered).toEqual(expect.arrayContaining(['Recharge']));
  expect(offered).not.toContain('SevenDaySginIn');
  await player.openOver('SevenDaySginIn');
  expect(player.panel).toBe('ActivityList');
});

test('the server refuses a second present on the same day, and an extra that is not due yet', async () => {
  const player = await Player.sighted();
  for (const code of [210, 204]) expectConsole(`"error_code":${code}`);
  game.SenderService.C2S_SignInSeven_Sign();
  await player.wait(0);
  game.SenderService.C2S_SignInSeven_Sign();
  game.SenderService.C2S_SignInSeven_Extra({ id: 3 });
  await player.wait(0);
  expect(game.ActivityManager.getSevenDaySignInInfo()).toMatchObject({ count: 1, extraReward: [] });
});
