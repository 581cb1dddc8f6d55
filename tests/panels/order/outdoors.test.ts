import { expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import { due } from '../../../src/managers/redpoints/news.ts';
import { ENERGY } from '../../../src/rules/things.ts';
import { Player } from '../../harness/player.ts';
import { HOUR } from '../../harness/time.ts';

const haveEnergy = (player: Player, energy: number) =>
  player.servers.game.act('pat', ({ role }) => void Object.assign(role.currencies, { [ENERGY]: energy }));

/** Opens the activities the way the main screen does, with the help marked as read. */
async function goOut(player: Player, energy = 50): Promise<void> {
  haveEnergy(player, energy);
  for (const id of [1005, 2035]) game.SenderService.C2S_Role_SetGameIntro({ id });
  await player.goTo('ActiveEnterance', []);
}

test('by ear: each activity says what it offers, and the meal brings energy once', async () => {
  const player = await Player.blind({ level: 12 });
  await goOut(player);
  for (const _ of ['the map', 'the meal', 'the ships', 'the bounties']) await player.swipe('right');
  expect(player.heard()).toBe(
    'Bounties,Trips left: 4 of 5\nOn the road,Lend a hand to those you meet.\n' +
      'Eat and rest,your meal is ready, double tap to eat,brings 60 Energy\n' +
      'Ships,Load them, and off they go.\nBounties,Trips left: 4 of 5',
  );
  await player.swipe('right');
  await player.swipe('right');
  const before = game.RoleManager.getEnergy();
  player.played();
  await player.doubleTap();
  expect(player.played()).not.toContain('refuse');
  // By ear, too, the reward opens only after the meal.
  expect(player.panel).toBe('ActiveEnterance');
  await player.wait(2000);
  expect(player.panel).toBe('RewardDialog');
  expect(game.RoleManager.getEnergy()).toBe(before + 60);
  await player.doubleTap();
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toBe("The next meal isn't ready yet");
  await player.swipe('left');
  await player.swipe('right');
  expect(player.heard()).toMatch(/Eat and rest,Next meal in 7 hours 59 minutes,brings 60 Energy$/);
});

test('there is a meal every eight hours, to the second', async () => {
  const player = await Player.sighted({ level: 12 });
  await goOut(player);
  const now = game.ServerTimeManager.serverTime;
  const receive_energy_time = Math.ceil(now / 1000) - 8 * 3600 + 5;
  player.servers.game.say('S2C_EnergyReceiveReward', { receive_energy_time });
  await player.wait(receive_energy_time * 1000 + 8 * HOUR - now - 1000);
  player.sent();
  await player.tap('Box.List.2.ClickArea');
  expect(player.toasts()).toContain("The next meal isn't ready yet");
  await player.wait(1000);
  await player.tap('Box.List.2.ClickArea');
  await player.wait(2000);
  expect(player.sent()).toEqual(['C2S_EnergyReceiveReward']);
});

test.each(['sighted', 'blind'] as const)('with plenty of energy, the meal is refused but kept, %s', async (mode) => {
  const player = await Player[mode]({ level: 12 });
  await goOut(player, 122);
  const eat = () => (mode === 'blind' ? player.doubleTap() : player.tap('Box.List.2.ClickArea'));
  if (mode === 'blind') for (const _ of ['the map', 'the meal']) await player.swipe('right');
  player.heard();
  player.sent();
  await eat();
  expect(mode === 'blind' ? player.heard() : player.toasts().join()).toMatch(/^(You have p|P)lenty of energy/i);
  expect([player.sent(), due('meal')]).toEqual([[], false]);
  haveEnergy(player, 121);
  await player.wait(0);
  expect(due('meal')).toBe(true);
  await eat();
  await player.wait(2000);
  expect(game.RoleManager.getEnergy()).toBe(181);
});

test('by ear: coming back from an activity returns to its entry, and data that no panel asked for opens none', async () => {
  const player = await Player.blind({ level: 12 });
  await goOut(player);
  game.SenderService.C2S_GetBountyTask({});
  await player.wait(0);
  expect(player.panel).toBe('ActiveEnterance');
  await player.doubleTap();
  expect(player.panel).toBe('BountyOrder');
  player.heard();
  await player.swipe('up');
  expect([player.panel, player.heard()]).toEqual(['ActiveEnterance', 'Bounties,Trips left: 4 of 5']);
  await player.swipe('left');
  await player.doubleTap();
  expect(player.panel).toBe('ShipOrder');
  await player.swipe('up');
  expect(player.heard()).toMatch(/\nShips,Load them, and off they go\.$/);
  await player.swipe('right');
  await player.swipe('right');
  await player.doubleTap();
  expect(player.panel).toBe('BigEvent');
  await player.swipe('up');
  expect(player.panel).toBe('ActiveEnterance');
});

test('by sight: activities that are not open yet are labelled so, and a tap says what opens them', async () => {
  const player = await Player.sighted({ level: 3 });
  await goOut(player);
  expect(player.texts('Box.List').filter((words) => words === 'Not open yet')).toHaveLength(3);
  await player.tap('Box.List.2.ClickArea');
  expect(player.toasts()).toEqual(['Reach player level 4']);
});

test('by ear: activities that are not open yet say what opens them', async () => {
  const player = await Player.blind({ level: 3 });
  await goOut(player);
  await player.swipe('left');
  await player.swipe('left');
  expect(player.heard().split('\n').at(-1)).toBe('Eat and rest,Reach player level 4 first');
});
