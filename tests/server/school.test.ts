import { beforeEach, expect, test } from 'vitest';
import { type Place, place } from '../../server/host/place.ts';
import { train } from '../../server/turn/skills.ts';
import { row } from '../../server/turn/tables.ts';
import { useRandom } from '../../src/engine/index.ts';
import type { ProfessionInfo } from '../../src/net/proto.gen.ts';
import { BOILING, CARP, POURING, RABBIT } from '../harness/things.ts';
import { type Client, Machine } from './client.ts';

const PEACOCK = 110009;

const notReady = { error_code: 209 };
const full = { error_code: 205 };
const taken = { error_code: 202 };
const notYet = { error_code: 204 };

let machine: Machine;
let pat: Client;

const newcomer: Place = { avatar: 102, name: 'Pat', career: 101, level: 10, coins: 10_000, gems: 10 };

beforeEach(async () => {
  useRandom(() => 0);
  machine = new Machine();
  machine.servers.game.act('pat', place({ ...newcomer, items: { 107001: 1000 } }));
  pat = await machine.enter('pat');
});

const roleOf = (name = 'pat') => machine.servers.game.world.role(name, 1);
const career = (name?: string) => roleOf(name)?.careers[0] as ProfessionInfo;
const points = (id: number) => career().sub_attributes.find((one) => one.sub_attribute_id === id)?.sub_attribute_value;
const wait = (seconds: number) => machine.time.advance(seconds * 1000);

/** Sets the level of the craft and the points of its first skills. */
function grow(level: number, ...values: number[]): void {
  machine.servers.game.act('pat', ({ role }) => {
    const [craft] = role.careers;
    if (craft) craft.profession_level = level;
    for (const [i, value] of values.entries()) train(role, [POURING, BOILING][i] ?? 0, value);
  });
}

// ---- lessons ----

const study = { profession_id: 101, sub_attribute_id: POURING };

test('a lesson is paid for when it begins, and its points are added and shown when it ends', async () => {
  await pat.ask('C2S_LearnSubAttributes', study);
  expect(pat.got('S2C_LearnSubAttributes')?.profession_info?.sub_attributes[0]).toMatchObject({ learn_cfg_id: 301 });
  expect(roleOf()?.currencies[102]).toBe(9950);
  expect(points(POURING)).toBe(0);
  expect((await pat.ask('C2S_FinishLearnSubAttributes', study)).at(-1)).toBe('S2C_PushReward');
  expect(pat.got('S2C_FinishLearnSubAttributes')?.profession_info?.sub_attributes[0]).toMatchObject({
    sub_attribute_value: 4,
    start_learn_time: 0,
    learn_cfg_id: 0,
  });
  expect(pat.got('S2C_PushReward')?.reward_info?.reward_sub_attributes).toEqual([
    { sub_attributes_id: POURING, sub_attributes_count: 4 },
  ]);
});

test('a practised skill gains more points from lessons, and points over the limit are lost', async () => {
  grow(2, 40);
  const finish = async () => {
    await pat.ask('C2S_LearnSubAttributes', study);
    await pat.ask('C2S_FinishLearnSubAttributes', study);
    return pat.got('S2C_PushReward')?.reward_info?.reward_sub_attributes[0]?.sub_attributes_count;
  };
  expect(await finish()).toBe(12);
  grow(2, 43);
  expect([await finish(), points(POURING)]).toEqual([5, 100]);
  await pat.ask('C2S_LearnSubAttributes', study);
  expect(pat.got('S2C_ErrorResponse')).toEqual(full);
});

test('a lesson in the second craft has its own time and price, and sand shortens it', async () => {
  machine.servers.game.act('pat', ({ role }) => {
    const [craft] = role.careers;
    if (craft) craft.sort = 2;
  });
  const lesson = row('SubAttributeSchoolCfg', 301);
  const usual = { ...lesson };
  expect(lesson).toMatchObject({ subAttributesId: POURING, professionLevel: 1 });
  Object.assign(lesson, { learnTime: 60, otherCareerLearnTime: 600 });
  try {
    await pat.ask('C2S_LearnSubAttributes', study);
    expect(roleOf()?.currencies[102]).toBe(9500);
    await wait(498);
    await pat.ask('C2S_LearnSpeedUp', { ...study, count: 100, use_currency: false });
    expect(pat.got('S2C_LearnSpeedUp')?.cost_info).toEqual({ type: 2, id: 107001, count: 100 });
    await pat.ask('C2S_FinishLearnSubAttributes', study);
    expect(pat.got('S2C_ErrorResponse')).toEqual(notReady);
    await wait(1);
    await pat.ask('C2S_FinishLearnSubAttributes', study);
    expect(points(POURING)).toBe(4);
  } finally {
    Object.assign(lesson, usual);
  }
});

// ---- levels ----

test('a craft that fails to rise loses points of its best skill, and is likelier to rise the next time', async () => {
  grow(2, 100, 100);
  machine.servers.game.act('pat', ({ role }) => {
    const [craft] = role.careers;
    craft?.sub_attributes.push(...[1, 2].map((id) => ({ ...craft.sub_attributes[0], sub_attribute_id: id }) as never));
    for (const id of [1, 2]) train(role, id, 200);
  });
  // A chance of 70 %, 5 % of that more for a skill, and 2 % for the failure.
  const tryWith = async (luck: number) => {
    useRandom(() => luck);
    await pat.ask('C2S_ProfessionUpLevel', { profession_id: 101 });
    return pat.got('S2C_ProfessionUpLevel');
  };
  expect(await tryWith(0.74)).toMatchObject({
    success: false,
    profession_info: { profession_level: 2, fail_count: 1 },
    deduct_attributes_info: [{ sub_attribute_id: 2, sub_attribute_value: 24 }],
  });
  expect([points(2), await tryWith(0)]).toEqual([76, undefined]);
  expect(pat.got('S2C_ErrorResponse')).toEqual(notYet);
  // One lesson is enough to try again.
  await pat.ask('C2S_LearnSubAttributes', { profession_id: 101, sub_attribute_id: 2 });
  await pat.ask('C2S_FinishLearnSubAttributes', { profession_id: 101, sub_attribute_id: 2 });
  expect(points(2)).toBe(100);
  expect(await tryWith(0.74)).toMatchObject({ success: true, profession_info: { profession_level: 3, fail_count: 0 } });
  expect(career().sub_attributes.map((one) => one.sub_attribute_id)).toEqual([POURING, BOILING, 1, 2, 5]);
});

// ---- recipes ----

const research = async (recipe_id: number, luck = 0) => {
  useRandom(() => luck);
  const names = await pat.ask('C2S_UnlockRecipe', { recipe_id });
  return { names, answer: pat.got('S2C_UnlockRecipe') };
};

test('the first player to learn a recipe is rewarded, and others can congratulate them once', async () => {
  grow(1, 20);
  const { names, answer } = await research(RABBIT);
  const order = ['S2C_PushUnlockRecipe', 'S2C_UnlockRecipe', 'S2C_PushReward'];
  expect(names.filter((name) => order.includes(name))).toEqual(order);
  expect(answer).toMatchObject({ success: true, global_first: RABBIT });
  expect(answer?.unlock_recipe_list).toMatchObject([{ recipe_id: RABBIT, unlock_recipe_count: 1 }]);
  await pat.ask('C2S_GetFirstProductsInfo');
  expect(pat.got('S2C_GetFirstProductsInfo')?.first_products_list).toMatchObject([{ receive_reward: true }]);
  await pat.ask('C2S_Congratulate', { profession: 101, recipe_id: RABBIT });
  expect(pat.got('S2C_ErrorResponse')).toEqual(taken);

  machine.servers.game.act('bob', place({ ...newcomer, name: 'Bob' }));
  machine.servers.game.act('bob', ({ role }) => train(role, POURING, 20));
  const bob = await machine.enter('bob');
  await bob.ask('C2S_UnlockRecipe', { recipe_id: RABBIT });
  expect(bob.got('S2C_UnlockRecipe')).toMatchObject({ success: true, global_first: 0 });
  const first = { recipe_id: RABBIT, role_name: 'Pat', profession_id: 101, profession_level: 1 };
  for (const receive_reward of [false, true]) {
    await bob.ask('C2S_GetFirstProductsInfo');
    expect(bob.got('S2C_GetFirstProductsInfo')?.first_products_list).toEqual([{ ...first, receive_reward }]);
    const names = await bob.ask('C2S_Congratulate', { profession: 101, recipe_id: RABBIT });
    expect(names.at(-1)).toBe(receive_reward ? 'S2C_ErrorResponse' : 'S2C_PushReward');
  }
  expect(roleOf('bob')?.currencies[102]).toBe(10_050);
});

test('a hard recipe needs several successes, and a failure gives half of the price back', async () => {
  expect((await research(CARP)).names).toEqual(['S2C_ErrorResponse']);
  grow(3, 220, 220);
  machine.servers.game.act('pat', ({ role }) => {
    const [craft] = role.careers;
    craft?.sub_attributes.push({ ...craft.sub_attributes[0], sub_attribute_id: 1 } as never);
  });
  const energy = () => roleOf()?.currencies[107] ?? 0;
  const before = energy();
  const { answer } = await research(PEACOCK, 0.7);
  expect(answer).toMatchObject({
    success: false,
    reward_info: { reward_currency: [{ currency_id: 107, currency_count: 3 }] },
    unlock_recipe_list: [{ recipe_id: PEACOCK, time: 0, unlock_recipe_count: 0 }],
  });
  expect(energy()).toBe(before - 3);
  const known = () => roleOf()?.recipes[0];
  for (const successes of [1, 2]) {
    await research(PEACOCK);
    expect([known()?.unlock_recipe_count, known()?.time]).toEqual([successes, 0]);
  }
  await research(PEACOCK);
  expect([known()?.unlock_recipe_count, known()?.time]).toEqual([3, Math.floor(machine.time.now() / 1000)]);
  expect((await research(PEACOCK)).names).toEqual(['S2C_ErrorResponse']);
});

test('the album pays for each recipe once, and only on the request for its kind', async () => {
  grow(1, 20);
  await research(RABBIT);
  const work = { profession: 101, recipe_id: RABBIT };
  expect(await pat.ask('C2S_Research_PaintingReward', work)).toEqual(['S2C_ErrorResponse']);
  const names = await pat.ask('C2S_ReceiveRecipeReward', work);
  expect(names.slice(-2)).toEqual(['S2C_PushUnlockRecipe', 'S2C_PushReward']);
  expect(pat.got('S2C_PushUnlockRecipe')?.unlock_recipe_list[0]?.receive_reward).toBe(true);
  await pat.ask('C2S_ReceiveRecipeReward', work);
  expect(pat.got('S2C_ErrorResponse')).toEqual(taken);
});
