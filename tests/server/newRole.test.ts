import { beforeEach, expect, test } from 'vitest';
import { place } from '../../server/host/place.ts';
import { Machine } from './client.ts';

let machine: Machine;

beforeEach(() => {
  machine = new Machine();
});

test('a new player gets from the login into the game, even if the servers restart on the way', async () => {
  machine.servers.game.act('ann', place({}));
  expect(await machine.login('bob')).toMatchObject({ platform_id: 'bob', last_server_id: 0, user_server_list: [] });
  const who = { platform_id: 'bob', server_id: 1 };
  const first = machine.connect();
  expect(await first.ask('C2S_InitRoleImage', { ...who, image_id: 102 })).toEqual(['S2C_InitRoleImage']);
  expect(await first.ask('C2S_ReferralNpc', { ...who, npc_id: 103 })).toEqual(['S2C_ReferralNpc']);
  await first.ask('C2S_CheckName', { name: 'Ann' });
  expect(first.got('S2C_CheckName')).toEqual({ code: 18 });
  await first.ask('C2S_CheckName', { name: 'Bob' });
  expect(first.got('S2C_CheckName')).toEqual({ code: 0 });
  expect(await first.ask('C2S_InitRoleName', { ...who, role_name: 'Bob' })).toEqual(['S2C_InitRoleName']);
  // The first two days pay nothing, whatever the client claims.
  for (const guide_id of [1, 2]) {
    await first.ask('C2S_TutorialGuide', { ...who, guide_id, currency_count: 60 * guide_id });
    expect(first.got('S2C_TutorialGuide')).toEqual({ guide_record: guide_id, currency_count: 0 });
  }

  machine.servers.restart();
  const [entry] = (await machine.login('bob')).user_server_list;
  const { role_id } = entry;
  expect(role_id).toBeGreaterThan(0);
  expect(entry).toEqual({
    ...{ server_id: 1, role_id, image_id: 102, npc_id: 103, role_name: 'Bob' },
    ...{ guide_record: 2, currency_count: 0, profession: 0 },
  });

  const second = machine.connect();
  for (const guide_id of [3, 4]) await second.ask('C2S_TutorialGuide', { ...who, guide_id, currency_count: 200 });
  await second.ask('C2S_GetProfessionStats');
  expect(second.got('S2C_GetProfessionStats')?.stats_list).toEqual([
    { profession_id: 101, count: 29 },
    { profession_id: 102, count: 27 },
  ]);
  expect(await second.ask('C2S_InitRoleProfession', { ...who, profession: 101 })).toEqual(['S2C_InitRoleProfession']);
  const told = await second.ask('C2S_EnterGameRequest', who);
  expect([told[0], told.at(-1)]).toEqual(['S2C_RoleInfoResponse', 'S2C_EnterGameResponse']);
  expect(second.got('S2C_RoleInfoResponse')).toMatchObject({ name: 'Bob', level: 1, image_id: 102, guideId: 0 });
  const counts = (list: readonly object[] = []) => list.map((entry) => Object.values(entry));
  expect(counts(second.got('S2C_RoleCurrencyInfo')?.currency_list)).toEqual([
    [102, 625],
    [104, 30],
    [107, 100],
  ]);
  expect(counts(second.got('S2C_RoleItemPackageInfo')?.item_list)).toEqual([
    [101001, 2],
    [401001, 12],
    [401002, 12],
  ]);
  expect(counts(second.got('S2C_RoleWarehouseInfo')?.warehouse_item_list)).toEqual([[102007, 4]]);
  expect(second.got('S2C_CardList')?.card_list.map(({ card_id }) => card_id)).toEqual([1001]);
  const week = second
    .got('S2C_GetAllCardHire')
    ?.card_hire_list.map((hire) => [hire.card_id, hire.expired_time - hire.hire_time]);
  expect(week).toEqual([
    [2003, 604_800],
    [2004, 604_800],
  ]);
  const buildings = second
    .got('S2C_PushSceneInfo')
    ?.building_info.map(({ building_id, fixed }) => [building_id, fixed]);
  const standing = [1002, 1003, 1004, 1005, 1006, 1031, 1048].map((id) => [id, true]);
  expect(buildings).toEqual([[1001, false], ...standing]);
});

test('a new player can repeat any step whose reply was lost', async () => {
  await machine.login('bob');
  const who = { platform_id: 'bob', server_id: 1 };
  const client = machine.connect();
  for (let i = 0; i < 2; i++) {
    await client.ask('C2S_CheckName', { name: 'Bob' });
    expect(client.got('S2C_CheckName')).toEqual({ code: 0 });
    expect(await client.ask('C2S_InitRoleName', { ...who, role_name: 'Bob' })).toEqual(['S2C_InitRoleName']);
  }
  await machine.login('eve');
  const eve = machine.connect();
  await eve.ask('C2S_InitRoleName', { platform_id: 'eve', server_id: 1, role_name: 'Bob' });
  expect(eve.got('S2C_CheckName')).toEqual({ code: 18 });
  // Without a figure no login would list the role.
  await client.ask('C2S_InitRoleProfession', { ...who, profession: 101 });
  expect(client.refusal).toBe(209);
  await client.ask('C2S_InitRoleImage', { ...who, image_id: 101 });
  for (const profession of [101, 101, 102]) {
    expect(await client.ask('C2S_InitRoleProfession', { ...who, profession })).toEqual(['S2C_InitRoleProfession']);
    expect(client.got('S2C_InitRoleProfession')).toEqual({ profession: 101 });
  }
  await client.ask('C2S_EnterGameRequest', who);
  expect(client.got('S2C_PushProfessionInfo')?.profession_info).toHaveLength(1);
  expect(client.got('S2C_RoleCurrencyInfo')?.currency_list).toContainEqual({ currency_id: 102, currency_count: 500 });
});

test.each([
  ['', 207],
  ['B', 207],
  ['小吃', 0],
  ["Ana Mía O'Neill", 0],
  ['Ana O’Neill', 0],
  ['Bartholomew Button', 19],
  ['<b>Bob</b>', 20],
  [' Bob', 20],
  ['GameMaster', 17],
  ['小镇客服', 17],
  ['ANN', 18],
  ['Oldkettle', 18],
  // These look or sound like Ann, or like nothing at all.
  ['\uff21\uff4e\uff4e', 18],
  ['\u0410nn', 20],
  ['Ann\ufe0f', 20],
  ['Ann\u02b9', 18],
  ['An-n', 18],
  ['An’n', 18],
  ['\u3164\u3164', 20],
  ['\u02b9\u02b9', 20],
  ['Z\u0301\u0302\u0303oe', 20],
  ['Анна Ann', 0],
  ['小A', 0],
])('the check of the name "%s" returns code %i', async (name, code) => {
  await machine.login('ann');
  const client = machine.connect();
  expect(await client.ask('C2S_CheckName', { name })).toEqual(['S2C_CheckName']);
  expect(client.got('S2C_CheckName')).toEqual({ code });
});

test('a name that was taken in the meantime is refused as in the name check, so that the player can type another', async () => {
  await machine.login('ann');
  await machine.login('bob');
  const client = machine.connect();
  const who = { platform_id: 'bob', server_id: 1 };
  expect(await client.ask('C2S_InitRoleName', { ...who, role_name: 'Ann' })).toEqual(['S2C_CheckName']);
  expect(client.got('S2C_CheckName')).toEqual({ code: 18 });
});

test('in the home market a name has six letters at most', async () => {
  await machine.login('bob', 'pannock');
  const client = machine.connect();
  const who = { platform_id: 'bob', server_id: 1 };
  expect(await client.ask('C2S_InitRoleName', { ...who, role_name: 'Bobbies' })).toEqual(['S2C_CheckName']);
  await client.ask('C2S_CheckName', { name: 'Bobbies' });
  expect(client.got('S2C_CheckName')).toEqual({ code: 19 });
  expect(await client.ask('C2S_InitRoleName', { ...who, role_name: 'Bobbie' })).toEqual(['S2C_InitRoleName']);
});

test('the steps for creating a role are refused or ignored for a finished one', async () => {
  await machine.login('ann');
  const client = machine.connect();
  const who = { platform_id: 'ann', server_id: 1 };
  await client.ask('C2S_InitRoleImage', { ...who, image_id: 101 });
  expect(client.got('S2C_ErrorResponse')).toEqual({ error_code: 6 });
  await client.ask('C2S_InitRoleName', { ...who, role_name: 'Anna' });
  await client.ask('C2S_InitRoleProfession', { ...who, profession: 102 });
  expect((await machine.login('ann')).user_server_list).toMatchObject([
    { image_id: 102, role_name: 'Ann', profession: 101 },
  ]);
});
