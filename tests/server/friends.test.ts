import { beforeEach, describe, expect, onTestFinished, test } from 'vitest';
import type { Role } from '../../server/turn/role.ts';
import { useRandom } from '../../src/engine/random.ts';
import { ENERGY } from '../../src/rules/things.ts';
import { MAPLE, PEPPER } from '../harness/things.ts';
import { DAY, MINUTE } from '../harness/time.ts';
import { type Client, Machine } from './client.ts';

const HEARTS = 105;
const MORE_SENDS = 10;

/** One of the townspeople who play every day, as Maple and Pepper do, and one who rarely does. */
const DAILY = 1004;
const SELDOM = 1005;

const PACK = 104003;

let machine: Machine;
let ann: Client;
let bob: Client;

beforeEach(async () => {
  useRandom(() => 0);
  onTestFinished(() => useRandom());
  machine = new Machine();
  [ann, bob] = await machine.annAndBob(3);
});

/** Changes a player's role. */
const change = (does: (role: Role) => void, player = 'ann') => machine.act(({ role }) => does(role), player);

const know = (...ids: number[]) => change(({ friends }) => void friends.list.push(...ids));

const namesIn = (list: readonly { name: string }[] = []) => list.map(({ name }) => name);

async function owned(client: Client, currency: number): Promise<number> {
  const { currency_list = [] } =
    (await machine.enter(client === ann ? 'ann' : 'bob')).got('S2C_RoleCurrencyInfo') ?? {};
  return currency_list.find(({ currency_id }) => currency_id === currency)?.currency_count ?? 0;
}

test('two players become friends, exchange gifts, and end the friendship', async () => {
  expect(await ann.ask('C2S_Friend_Search', { search: ' BOB ' })).toEqual(['S2C_Friend_Search']);
  expect(namesIn(ann.got('S2C_Friend_Search')?.match_list)).toEqual(['Bob']);
  await ann.ask('C2S_Role_Detail', { targetId: bob.id });
  expect(ann.got('S2C_Role_Detail')).toMatchObject({
    name: 'Bob',
    role_type: 0,
    profession_info: [{ profession: 102 }],
  });

  bob.heard = [];
  await ann.ask('C2S_Friend_Apply', { targetId: bob.id });
  expect(bob.got('S2C_friendApplyNotice')?.friend_Apply_info).toMatchObject({ roleId: ann.id, name: 'Ann' });
  expect(bob.names).toEqual(['S2C_friendApplyNotice']);
  ann.heard = [];
  await bob.ask('C2S_Friend_Agree', { targetId: ann.id, agree: 1 });
  expect(bob.got('S2C_Friend_Agree')).toMatchObject({ agree: 1, friend_list: [{ name: 'Ann' }], apply_list: [] });
  expect(namesIn(ann.got('S2C_Friend_List')?.friend_list)).toEqual(['Bob']);
  await ann.ask('C2S_Role_Detail', { targetId: bob.id });
  expect(ann.got('S2C_Role_Detail')?.role_type).toBe(1);

  await ann.ask('C2S_Friend_SendCoin', { targetId: bob.id });
  expect(ann.got('S2C_Friend_SendCoin')).toMatchObject({ sendEnergyList: [{ id: bob.id }], daySendEnergy: 1 });
  expect(ann.got('S2C_ChangePackageInfo')?.currency_list).toEqual([{ currency_id: HEARTS, currency_count: 2 }]);
  expect(await ann.ask('C2S_Friend_SendCoin', { targetId: bob.id })).toEqual(['S2C_ErrorResponse']);
  await bob.ask('C2S_Friend_ReciveCoin', { targetId: ann.id });
  expect(bob.names.at(-1)).toBe('S2C_PushReward');
  expect(bob.got('S2C_PushReward')?.reward_info?.reward_currency).toEqual([{ currency_id: ENERGY, currency_count: 5 }]);
  expect(bob.got('S2C_Friend_ReciveCoin')).toMatchObject({
    recvEnergyList: [{ id: ann.id, state: 1 }],
    dayGetEnergy: 1,
  });
  expect(await bob.ask('C2S_Friend_ReciveCoin', { targetId: ann.id })).toEqual(['S2C_ErrorResponse']);

  await bob.ask('C2S_Friend_Delete', { targetId: ann.id });
  expect(bob.got('S2C_Friend_Delete')?.friend_list).toEqual([]);
  expect(ann.got('S2C_Friend_List')).toMatchObject({ friend_list: [], daySendEnergy: 1, dayApplyNum: 1 });
  // She has just confirmed the same.
  expect(await ann.ask('C2S_Friend_Delete', { targetId: bob.id })).toEqual(['S2C_Friend_Delete', 'S2C_Friend_List']);
});

test('only the latest gift from a player waits for a friend who is away', async () => {
  await know(bob.id);
  await change(({ friends }) => void friends.list.push(ann.id), 'bob');
  machine.servers.game.close('ann');
  for (const _ of ['tonight', 'tomorrow']) {
    await bob.ask('C2S_Friend_SendCoin', { targetId: ann.id });
    await machine.time.advance(DAY);
  }
  ann = await machine.enter('ann');
  expect(ann.got('S2C_Friend_List')).toMatchObject({ recvEnergyList: [{ id: bob.id, state: 0 }], dayGetEnergy: 0 });
  await ann.ask('C2S_Friend_ReciveCoin', { targetId: bob.id });
  expect(ann.got('S2C_PushReward')?.reward_info?.reward_currency).toEqual([{ currency_id: ENERGY, currency_count: 5 }]);
  await machine.time.advance(DAY);
  await ann.ask('C2S_Friend_List');
  expect(ann.got('S2C_Friend_List')?.recvEnergyList).toEqual([]);
});

test('names and accounts match with a straight or a curly apostrophe', async () => {
  await change(({ info }) => void Object.assign(info, { name: 'Bo O’Neill' }), 'bob');
  for (const search of ["o'neill", 'O’N']) {
    await ann.ask('C2S_Friend_Search', { search });
    expect(namesIn(ann.got('S2C_Friend_Search')?.match_list)).toEqual(['Bo O’Neill']);
  }
  expect(await machine.login('O’Neill')).toEqual(await machine.login("o'neill"));
});

test('a repeated friend request on the same day is neither delivered nor counted, even after a refusal', async () => {
  await ann.ask('C2S_Friend_Apply', { targetId: bob.id });
  await bob.ask('C2S_Friend_Agree', { targetId: ann.id, agree: 2 });
  expect(bob.got('S2C_Friend_Agree')).toEqual({ agree: 2, friend_list: [], apply_list: [] });
  bob.heard = [];
  await ann.ask('C2S_Friend_Apply', { targetId: bob.id });
  expect([bob.names, ann.got('S2C_Friend_List')?.dayApplyNum]).toEqual([[], 1]);
  await machine.time.advance(DAY);
  bob.heard = [];
  await ann.ask('C2S_Friend_Apply', { targetId: bob.id });
  expect(bob.names).toEqual(['S2C_friendApplyNotice']);
});

test('two players who ask each other are friends at once', async () => {
  await Promise.all([
    ann.ask('C2S_Friend_Apply', { targetId: bob.id }),
    bob.ask('C2S_Friend_Apply', { targetId: ann.id }),
  ]);
  for (const [player, friend] of [
    [ann, 'Bob'],
    [bob, 'Ann'],
  ] as const) {
    expect(namesIn(player.got('S2C_Friend_List')?.friend_list)).toEqual([friend]);
    await player.ask('C2S_Friend_OpenSearch');
    expect(player.got('S2C_Friend_OpenSearch')?.apply_list).toEqual([]);
  }
});

test('friend requests from a blocked player are not delivered', async () => {
  await bob.ask('C2S_Friend_AddBlack', { targetId: ann.id });
  expect(namesIn(bob.got('S2C_Friend_AddBlack')?.blackList)).toEqual(['Ann']);
  bob.heard = [];
  expect(await ann.ask('C2S_Friend_Apply', { targetId: bob.id })).toEqual(['S2C_Friend_Apply']);
  expect(bob.names).toEqual([]);
  await bob.ask('C2S_Friend_RemoveBlack', { targetId: ann.id });
  expect(bob.got('S2C_Friend_RemoveBlack')?.blackList).toEqual([]);
});

describe('refused', () => {
  const many = Array.from({ length: 50 }, (_, i) => MAPLE + i);
  const apply = (targetId: number) => ann.ask('C2S_Friend_Apply', { targetId });

  test.each<[string, number, (role: Role) => void, () => Promise<string[]>]>([
    ['a 51st friend', 101, ({ friends }) => void friends.list.push(...many), () => apply(bob.id)],
    [
      'an 11th request on one day',
      210,
      ({ friends }) => void Object.assign(friends, { asked: 10 }),
      () => apply(bob.id),
    ],
    ['a request to oneself', 212, () => {}, () => apply(ann.id)],
    ['a request to nobody', 203, () => {}, () => apply(77)],
    [
      'an answer to somebody who has not asked',
      203,
      () => {},
      () => ann.ask('C2S_Friend_Agree', { targetId: bob.id, agree: 1 }),
    ],
    ['a gift to a stranger', 215, () => {}, () => ann.ask('C2S_Friend_SendCoin', { targetId: bob.id })],
    ['a gift that nobody sent', 203, () => {}, () => ann.ask('C2S_Friend_BatchGetCoin', { id_list: '1001,x' })],
    ['goods of another shop', 203, () => {}, () => ann.ask('C2S_FriendShopBuy', { gid: 101010 })],
  ])('%s', async (_, code, before, request) => {
    await change(before);
    expect(await request()).toEqual(['S2C_ErrorResponse']);
    expect(ann.refusal).toBe(code);
  });

  test('a request to a player whose friend list is full', async () => {
    await change(({ friends }) => void friends.list.push(...many), 'bob');
    await apply(bob.id);
    expect(ann.refusal).toBe(112);
  });
});

test('a player can send 12 gifts a day, more with a privilege, and take 10', async () => {
  const people = Array.from({ length: 20 }, (_, i) => MAPLE + i);
  const id_list = people.join();
  await know(...people);
  await change(
    ({ friends }) => void friends.received.push(...people.map((id) => ({ id, state: 0, sendTime: 1, reciveTime: 0 }))),
  );
  await ann.ask('C2S_Friend_BatchSendCoin', { id_list });
  expect(ann.got('S2C_Friend_BatchSendCoin')?.daySendEnergy).toBe(12);
  await ann.ask('C2S_Friend_BatchSendCoin', { id_list });
  expect(ann.refusal).toBe(210);
  await change(
    (role) => void role.privileges.push({ function_type: MORE_SENDS, function_value: 5, expired_time: 0 } as never),
  );
  await ann.ask('C2S_Friend_BatchSendCoin', { id_list });
  expect(ann.got('S2C_Friend_BatchSendCoin')?.daySendEnergy).toBe(17);
  await ann.ask('C2S_Friend_BatchGetCoin', { id_list });
  expect(ann.got('S2C_Friend_BatchGetCoin')?.dayGetEnergy).toBe(10);
  expect(await owned(ann, HEARTS)).toBe(34);
});

describe('townspeople', () => {
  test('accept a friend request after a while, and send a gift the first time', async () => {
    for (const recvEnergyList of [[{ id: MAPLE }], []]) {
      await ann.ask('C2S_Friend_Apply', { targetId: MAPLE });
      await ann.ask('C2S_Friend_List');
      expect(ann.got('S2C_Friend_List')?.friend_list).toEqual([]);
      await machine.time.advance(3 * MINUTE);
      await ann.ask('C2S_Friend_List');
      expect(ann.got('S2C_Friend_List')).toMatchObject({ friend_list: [{ name: 'Maple' }], recvEnergyList });
      await ann.ask('C2S_Friend_Delete', { targetId: MAPLE });
    }
  });

  test('send friend requests themselves, of which at most three wait', async () => {
    await machine.wait(21 * MINUTE);
    expect(ann.names).toEqual(['S2C_friendApplyNotice']);
    await machine.time.advance(3 * DAY);
    const again = await machine.enter('ann');
    expect(again.got('S2C_Friend_OpenSearch')?.apply_list).toHaveLength(3);
    expect(again.got('S2C_Friend_OpenSearch')?.recommend_list[0]?.name).toBe('Bob');
  });

  test('who play every day take turns in sending two gifts a day, and the lists start empty each day', async () => {
    await know(MAPLE, PEPPER, DAILY, SELDOM);
    await ann.ask('C2S_Friend_SendCoin', { targetId: SELDOM });
    const came = new Set<number>();
    for (const _ of ['today', 'tomorrow']) {
      await machine.time.advance(DAY);
      await ann.ask('C2S_Friend_List');
      const { sendEnergyList, recvEnergyList = [], daySendEnergy } = ann.got('S2C_Friend_List') ?? {};
      expect([sendEnergyList, daySendEnergy, recvEnergyList.length]).toEqual([[], 0, 2]);
      for (const { id } of recvEnergyList) came.add(id);
    }
    expect([...came].sort()).toEqual([MAPLE, PEPPER, DAILY]);
  });

  test('get better at their trade as time passes', async () => {
    const card = async () => {
      await ann.ask('C2S_Role_Detail', { targetId: PEPPER });
      return ann.got('S2C_Role_Detail') ?? expect.fail();
    };
    const before = await card();
    expect(before.building_list.length).toBeGreaterThan(0);
    await machine.time.advance(90 * DAY);
    ann = await machine.enter('ann');
    const after = await card();
    expect(after.level).toBeGreaterThan(before.level);
    expect(after.totalScore).toBeGreaterThan(before.totalScore);
  });
});

test('the friend shop takes hearts, and has daily limits', async () => {
  await ann.ask('C2S_FriendShopBuy', { gid: PACK });
  expect(ann.refusal).toBe(201);
  await change(({ currencies }) => void Object.assign(currencies, { [HEARTS]: 30 }));
  await ann.ask('C2S_FriendShopBuy', { gid: PACK });
  expect(ann.got('S2C_FriendShopBuy')).toEqual({ goods_list: [{ goods_id: PACK, num: 1 }] });
  expect(ann.names.at(-1)).toBe('S2C_PushReward');
  await ann.ask('C2S_FriendShopBuy', { gid: PACK });
  expect(ann.refusal).toBe(210);
  await machine.time.advance(DAY);
  await ann.ask('C2S_Friend_OpenShop');
  expect(ann.got('S2C_Friend_OpenShop')).toEqual({ goods_list: [] });
});

test('whoever reconnects learns of friends, requests and blocked players that have changed meanwhile', async () => {
  machine.servers.game.close('ann');
  await change(({ friends }) => {
    friends.list.push(MAPLE);
    friends.blocked.push(PEPPER);
    friends.applications.push({ id: DAILY, time: 1 });
  });
  const again = await machine.enter('ann', 1, true);
  const ids = (list: readonly { roleId: number }[] = []) => list.map(({ roleId }) => roleId);
  expect([
    ids(again.got('S2C_Friend_List')?.friend_list),
    ids(again.got('S2C_Friend_GetBlackList')?.blackList),
    ids(again.got('S2C_Friend_OpenSearch')?.apply_list),
  ]).toEqual([[MAPLE], [PEPPER], [DAILY]]);
});

test('a player counts as recently online while the game stays open, and right after a reconnect', async () => {
  const secondsSince = async () => {
    await ann.ask('C2S_Friend_Search', { search: 'Bob' });
    const [found] = ann.got('S2C_Friend_Search')?.match_list ?? [];
    return machine.servers.game.world.now - (found?.loginTime ?? 0);
  };
  await machine.time.advance(3 * DAY);
  expect(await secondsSince()).toBeLessThan(DAY / 1000);
  machine.servers.game.close('bob');
  await machine.time.advance(3 * DAY);
  expect(await secondsSince()).toBeGreaterThan((2 * DAY) / 1000);
  await machine.enter('bob', 1, true);
  expect(await secondsSince()).toBe(0);
});
