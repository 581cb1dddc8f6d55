import { beforeEach, describe, expect, test } from 'vitest';
import { place } from '../../server/host/place.ts';
import { currency, item } from '../../src/rules/things.ts';
import { Machine } from './client.ts';

let machine: Machine;

beforeEach(() => {
  machine = new Machine();
});

test('an entering player is sent their whole state in a fixed order', async () => {
  await machine.login('ann');
  const ann = await machine.enter('ann');
  expect(ann.names.map((name) => name.replace('S2C_', ''))).toEqual(
    `RoleInfoResponse RoleExtraInfo RoleDecorationInfo RoleCurrencyInfo PushEnergyInfo PushScoreInfo
    PrivilegeFunctionInfo RechargeRecord PushProfessionInfo PushUnlockRecipe MetronomeGameInfo CardList
    PushUnlockStory GetAllCardHire RoleItemPackageInfo RoleWarehouseInfo PushMainTaskInfo PlotTaskList PushSceneInfo
    PushOrdersTaskCount OrdinaryOrdersRecord Friend_List Friend_OpenSearch Friend_GetBlackList RoleSignInSevenInfo PushCycleDayTaskInfo PushCycleWeekTaskInfo Activity_Info
    PushBountyTaskCount pushVisitTaskInfo pushLimitLotteryInfo PushActivityLotteryInfo PushCombinationRecord
    GetOrdersList GetShippingOrdersList OrdersNpcListMessage PushOrdersTask GetAllSaleShopInfo
    GetRankFirstInfo EnterGameResponse`.split(/\s+/),
  );
  const buildings = ann.got('S2C_PushSceneInfo')?.building_info ?? [];
  expect(buildings.map(({ building_id }) => building_id)).toEqual([
    ...[1001, 1002, 1003, 1004, 1005, 1006, 1031, 1048],
    ...[1008, 1009, 1010, 1011, 1025, 1043],
  ]);
  const places = buildings.map(({ location }) => `${location?.x},${location?.y}`);
  expect(new Set(places).size).toBe(14);
  expect(ann.got('S2C_CardList')?.card_list).toMatchObject([
    { card_id: 1001, level: 3, score: 130 },
    { card_id: 1009, level: 3 },
  ]);
  expect(ann.got('S2C_PushMainTaskInfo')?.currTaskId).toBe(1000021);
  const [career] = ann.got('S2C_PushProfessionInfo')?.profession_info ?? [];
  expect(career).toMatchObject({ profession: 101, profession_level: 1, sort: 1 });
  expect(career?.sub_attributes.map(({ sub_attribute_id }) => sub_attribute_id)).toEqual([3, 4]);
});

test.each([
  ['an account that never logged in', { platform_id: 'eve', server_id: 1 }, 92],
  ['a role that is not complete', { platform_id: 'bob', server_id: 1 }, 92],
  ['a closed server', { platform_id: 'bob', server_id: 3 }, 151],
  ['an unknown server', { platform_id: 'bob', server_id: 99 }, 151],
])('entering the game is refused for %s', async (_, who, error_code) => {
  await machine.login('bob');
  const client = machine.connect();
  expect(await client.ask('C2S_EnterGameRequest', who)).toEqual(['S2C_ErrorResponse']);
  expect(client.got('S2C_ErrorResponse')).toEqual({ error_code });
});

test('game requests are refused until the client has entered the game', async () => {
  await machine.login('ann');
  const client = machine.connect();
  await client.ask('C2S_GmCommand', { type: 1, id: 102, count: 5 });
  expect(client.got('S2C_ErrorResponse')).toEqual({ error_code: 92 });
});

describe('an account plays on one client', () => {
  test.each([
    ['a second client disconnects the first', false],
    ['so does a client that reconnects', true],
  ])('%s', async (_, relink) => {
    await machine.login('ann');
    const first = await machine.enter('ann');
    first.heard = [];
    const second = await machine.enter('ann', 1, relink);
    expect([first.names, first.got('S2C_ErrorResponse')]).toEqual([['S2C_ErrorResponse'], { error_code: 6 }]);
    expect(first.isConnected).toBe(false);
    expect(second.isConnected).toBe(true);
  });
});

test('an entering player learns when they last played, and a reconnect does not count as a visit', async () => {
  await machine.login('ann');
  const visits = [];
  for (const relink of [false, false, true]) {
    const ann = await machine.enter('ann', 1, relink);
    visits.push(ann.got('S2C_RoleInfoResponse')?.lastLoginTime);
    await machine.time.advance(60_000);
  }
  const first = Date.UTC(2026, 2, 5, 12) / 1000;
  expect(visits).toEqual([0, first, first]);
});

test('the roles of an account on two servers are independent', async () => {
  const { game } = machine.servers;
  await machine.login('ann');
  game.act('ann', place({ avatar: 101, name: 'Anna', career: 102, coins: 7, items: { 101001: 3 } }), 2);
  const other = await machine.enter('ann', 2);
  expect(other.got('S2C_RoleInfoResponse')).toMatchObject({ server_id: 2, name: 'Anna', level: 1 });
  expect(other.got('S2C_RoleItemPackageInfo')?.item_list).toContainEqual({ item_id: 101001, item_count: 3 });
  game.act('ann', ({ give }) => void give([...currency(102, 1), ...item(101001, 1)]), 2);
  const ann = await machine.enter('ann', 1);
  expect(ann.got('S2C_RoleCurrencyInfo')?.currency_list).toContainEqual({ currency_id: 102, currency_count: 25_000 });
  expect(ann.got('S2C_RoleItemPackageInfo')?.item_list).toContainEqual({ item_id: 101001, item_count: 40 });
  const { user_server_list, last_server_id } = await machine.login('ann');
  expect(user_server_list.map(({ server_id }: { server_id: number }) => server_id)).toEqual([1, 2]);
  expect(last_server_id).toBe(1);
});
