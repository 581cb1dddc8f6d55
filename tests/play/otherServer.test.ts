// The game on somebody else's server, which sends less than ours, and in another order.
import { expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { Player, surroundings } from '../harness/player.ts';
import { MAPLE, PANCAKES, SWALLOW } from '../harness/things.ts';
import { toBoard, toBounties, toDock } from '../panels/order/board.ts';
import { choose, know, open as openFriends } from '../panels/social/people.ts';
import { befriend, LINES, letters, open, town, write } from '../panels/social/talk.ts';

const HEARTS = 105;

surroundings.isOther = true;

/** What the player hears until it is quiet. By then nothing may wait for a reply. */
async function hearAll(player: Player): Promise<string> {
  await player.wait(4000);
  expect(game.WebSocketManager.isWaiting).toBe(false);
  return player.heard();
}

test('an order is delivered', async () => {
  const player = await Player.blind({ items: { [PANCAKES]: 2 } });
  await toBoard(player, { orders_id: 10041 });
  await player.swipe('right');
  for (let i = 0; i < 3; i++) await player.doubleTap();
  expect(await hearAll(player)).toMatch(/received,51 Coins,/);
});

test('a ship is unloaded, and waits for new loads', async () => {
  const player = await Player.blind({ level: 7 });
  const load = { orders_id: 20041 };
  await toDock(player, { start_time: -1, loads: [load, load, load, load] });
  await player.swipe('right');
  await player.doubleTap();
  expect(await hearAll(player)).toMatch(/received,\d+ Coins,/);
  await player.doubleTap();
  expect(await hearAll(player)).toMatch(/^Morning Heron,waiting for cargo/);
});

test('a crew comes back from a bounty', async () => {
  const player = await Player.sighted({ cards: { [SWALLOW]: 10 } });
  const start_time = Math.round(game.ServerTimeManager.serverTime / 1000) - 1000;
  const crew = [{ card_id: SWALLOW, is_hire: false }];
  await toBounties(player, { task_type: 1, task_id: 1, start_time, refresh_time: 0, stationed_card_list: crew });
  await player.tap('OrderPlace.List_Order.0.BtnReward');
  await player.tap('OrderReward.CityBtn');
  expect(player.toasts().join()).toMatch(/Experience/);
  await hearAll(player);
});

test.each([
  ['gems', 'Recharge', [1], /received,\d+ Gems,/],
  ['packs', 'ConsecutiveRecharge', [1, true], /received,10 Bricks,/],
] as const)('%s are bought', async (_, panel, args, words) => {
  const player = await Player.blind({ level: 8 });
  await player.openOver(panel, ...args);
  await player.learnPrice();
  await player.doubleTap();
  expect(await hearAll(player)).toMatch(words);
});

test('by ear the focus is back on the goods after a purchase', async () => {
  const player = await Player.blind();
  await player.change(({ role: { currencies } }) => void Object.assign(currencies, { [HEARTS]: 20 }));
  await openFriends(player);
  for (let i = 0; i < 2; i++) await choose(player, 2);
  await player.doubleTap();
  expect(await hearAll(player)).toMatch(/received,1 Lunch Box,/);
  await player.doubleTap();
  expect(await hearAll(player)).toMatch(/^1 Lunch Box,Today: 1 of 1,/);
});

test.each([
  ['a message to the town', town, 0],
  ['a letter', letters, MAPLE],
])('%s is written', async (_, channel, friend) => {
  const player = await Player.sighted();
  await befriend(player, MAPLE);
  await open(player, channel, friend);
  await write(player, 'Ha ha');
  await hearAll(player);
  expect(player.texts(LINES)).toContain('Ha ha');
});

test("a friend's gift is collected", async () => {
  const player = await Player.blind();
  await know(player, MAPLE);
  await player.change(({ role: { friends } }) => {
    friends.received = [{ id: MAPLE, state: 0, sendTime: 1, reciveTime: 0 }];
  });
  await openFriends(player);
  await player.explore('Main.MyFriend.List_2.0.Button_List_2_Head');
  for (let i = 0; i < 2; i++) await player.doubleTap();
  expect(await hearAll(player)).toMatch(/received,5 Energy/);
});
