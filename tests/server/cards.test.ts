import { beforeEach, expect, test } from 'vitest';
import { place } from '../../server/host/place.ts';
import type { CardInfoMessage } from '../../src/net/proto.gen.ts';
import { MEDALS, PLUM, SWALLOW } from '../harness/things.ts';
import { type Client, Machine } from './client.ts';

const MISSING = 201;
const TAKEN = 202;
const CLOSED = 204;
const FULL = 205;

let machine: Machine;
let ann: Client;

beforeEach(async () => {
  machine = new Machine();
  const items = { [MEDALS]: 90, 107005: 5, 107006: 3 };
  ann = await machine.ann({ level: 6, task: 1000024, cards: { [PLUM]: 1 }, items });
});

const plum = () => ann.got('S2C_ChangePackageInfo')?.card_list.find(({ card_id }) => card_id === PLUM);
const refusal = () => ann.refusal;
const train = (cost_item_count: number, cost_item_id = MEDALS) =>
  ann.ask('C2S_CardUpLevel', { card_id: PLUM, cost_item_id, cost_item_count });
const change = (fields: Partial<CardInfoMessage>) =>
  machine.servers.game.act('ann', ({ role }) => {
    Object.assign(role.cards.find(({ card_id }) => card_id === PLUM) as CardInfoMessage, fields);
  });

test('a staff card cannot be trained past the end of its level in one step', async () => {
  await train(3);
  expect(plum()).toMatchObject({ level: 1, exp: 3, score: 110 });
  await train(2);
  expect(refusal()).toBe(FULL);
  await train(1);
  expect(plum()).toMatchObject({ level: 2, exp: 4, score: 120 });
  expect(ann.got('S2C_ChangePackageInfo')?.item_list).toEqual([{ item_id: MEDALS, item_count: 86 }]);
  for (const [count, item] of [
    [0, MEDALS],
    [-5, MEDALS],
    [1, 107006],
  ])
    expect(await train(count ?? 0, item)).toEqual(['S2C_ErrorResponse']);
});

test('a staff card needs stars for higher levels, and cannot be trained at the last one', async () => {
  machine.servers.game.act('ann', place({ level: 60 }));
  const refusedAt = async (fields: Partial<CardInfoMessage>) => {
    change(fields);
    await train(1);
    return refusal();
  };
  expect(await refusedAt({ level: 10, exp: 371, star_level: 5 })).toBe(CLOSED);
  expect(await refusedAt({ level: 100, exp: 103_899, star_level: 30 })).toBe(FULL);
  change({ level: 99, exp: 103_898 });
  await train(1);
  expect(plum()).toMatchObject({ level: 100, exp: 103_899 });
});

test('a star has a price and conditions, and updates the building where the card works', async () => {
  change({ star_level: 1, stationed_building: 1 });
  const heard = await ann.ask('C2S_CardUpStarLevel', { card_id: PLUM });
  expect(heard[0]).toBe('S2C_ChangePackageInfo');
  expect(heard.slice(-2)).toEqual(['S2C_PushBuildingInfo', 'S2C_CardUpStarLevel']);
  expect(ann.got('S2C_PushBuildingInfo')?.building_info).toMatchObject([{ building_seq_id: 1 }]);
  expect(plum()).toMatchObject({ star_level: 2, score: 170 });
  change({ star_level: 5 });
  await ann.ask('C2S_CardUpStarLevel', { card_id: PLUM });
  expect(refusal()).toBe(CLOSED);
  change({ star_level: 30, level: 100 });
  await ann.ask('C2S_CardUpStarLevel', { card_id: PLUM });
  expect(refusal()).toBe(FULL);
});

test('a new staff card can be recruited once, for a price, when it is unlocked', async () => {
  const invite = (card_id: number) => ann.ask('C2S_Recruit_Card', { card_id });
  expect(await invite(SWALLOW)).toContain('S2C_Recruit_Card');
  expect(ann.got('S2C_ChangePackageInfo')?.card_list).toMatchObject([{ card_id: SWALLOW, level: 1, score: 110 }]);
  const codes = [];
  for (const card of [SWALLOW, 1004, 1007]) {
    await invite(card);
    codes.push(refusal());
  }
  expect(codes).toEqual([TAKEN, MISSING, CLOSED]);
});

test('the story of a staff card opens at its level, and pays once', async () => {
  const read = (story_id: number) => ann.ask('C2S_ReceiveStoryReward', { story_id });
  await read(10011);
  expect(refusal()).toBe(CLOSED);
  ann.heard = [];
  change({ level: 3 });
  await machine.time.advance(0);
  expect(ann.got('S2C_PushUnlockStory')?.unlock_story_list).toContainEqual({ story_id: 10011, receive_reward: false });
  const heard = await read(10011);
  expect(heard.slice(-2)).toEqual(['S2C_ReceiveStoryReward', 'S2C_PushReward']);
  await read(10011);
  expect(refusal()).toBe(TAKEN);
  machine.servers.restart();
  const again = await machine.enter('ann');
  expect(again.got('S2C_PushUnlockStory')?.unlock_story_list).toContainEqual({ story_id: 10011, receive_reward: true });
});
