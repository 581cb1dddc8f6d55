import { beforeEach, describe, expect, test } from 'vitest';
import { place } from '../../server/host/place.ts';
import { settings } from '../../server/turn/settings.ts';
import type { Turn } from '../../server/turn/turn.ts';
import { currency, HEAD, item, SKILL } from '../../src/rules/things.ts';
import { HOUR } from '../harness/time.ts';
import { type Client, Machine } from './client.ts';

let machine: Machine;
let ann: Client;

beforeEach(async () => {
  machine = new Machine();
  ann = await machine.ann();
  ann.heard = [];
});

describe('a change that a request makes', () => {
  test('is sent as new totals before the reply', async () => {
    await machine.act(({ pay, give, send }) => {
      pay([...currency(102, 500), ...currency(102, 500), ...item(102004, 15)]);
      send('S2C_PushReward', { reward_info: give([...item(101001, 2), { kind: SKILL, id: 3, count: 5 }]) });
    });
    expect(ann.names).toEqual(['S2C_ChangePackageInfo', 'S2C_PushScoreInfo', 'S2C_PushReward']);
    expect(ann.got('S2C_ChangePackageInfo')).toMatchObject({
      currency_list: [{ currency_id: 102, currency_count: 24_000 }],
      item_list: [{ item_id: 101001, item_count: 42 }],
      warehouse_item_list: [{ item_id: 102004, item_count: 0 }],
      profession_info: [{ profession: 101, sub_attributes: [{ sub_attribute_id: 3, sub_attribute_value: 5 }, {}] }],
    });
    expect(ann.got('S2C_PushReward')?.reward_info).toEqual({
      reward_currency: [],
      reward_item: [{ item_id: 101001, item_count: 2 }],
      reward_sub_attributes: [{ sub_attributes_id: 3, sub_attributes_count: 5 }],
    });
  });

  test('is undone if the request is refused halfway', async () => {
    const refused = machine.act(({ give, pay }) => {
      give(item(101001, 2));
      pay(currency(102, 25_001));
    });
    await expect(refused).rejects.toThrow('not enough');
    expect(ann.names).toEqual([]);
    const again = await machine.enter('ann', 1, true);
    expect(again.got('S2C_RoleItemPackageInfo')?.item_list).toContainEqual({ item_id: 101001, item_count: 40 });
  });

  test.each([
    ['a price below nothing', ({ pay }) => pay(currency(102, -5)), 'not now'],
    ['an item that does not exist', ({ give }) => void give(item(999, 1)), 'not there'],
    ['a feature that opens later', ({ need }) => need({ functionType: [1], functionParam: [6] }), 'not open yet'],
  ] as [string, (turn: Turn) => void, string][])('is refused: %s', async (_, does, reason) => {
    await expect(machine.act(does)).rejects.toThrow(reason);
  });
});

test('a reward shows only the points that the skill had room for', async () => {
  await machine.act((turn) => turn.reward([{ kind: SKILL, id: 3, count: 9999 }]));
  const [skill] = ann.got('S2C_ChangePackageInfo')?.profession_info?.[0]?.sub_attributes ?? [];
  expect(skill?.sub_attribute_value).toBeLessThan(9999);
  expect(ann.got('S2C_PushReward')?.reward_info?.reward_sub_attributes).toEqual([
    { sub_attributes_id: 3, sub_attributes_count: skill?.sub_attribute_value },
  ]);
});

test('the same head image is given only once', async () => {
  const head = [{ kind: HEAD, id: 201, count: 1 }];
  await machine.act(({ give }) => void give([...head, ...head]));
  expect(ann.got('S2C_ChangePackageInfo')?.head_image_list).toEqual([{ head_image_id: 201, expired_time: -1 }]);
  expect(ann.names).toEqual(['S2C_ChangePackageInfo', 'S2C_AddeHeadImage']);
});

test('energy comes back every ten minutes up to the limit of the level, and the client is told', async () => {
  await machine.act(({ pay }) => pay(currency(107, 2)));
  const start = ann.got('S2C_PushEnergyInfo')?.check_energy_time ?? 0;
  expect(ann.got('S2C_PushEnergyInfo')).toEqual({ energy: 106, check_energy_time: machine.time.now() / 1000 });
  await machine.time.advance(599_000);
  expect(ann.got('S2C_PushEnergyInfo')?.energy).toBe(106);
  await machine.time.advance(1000);
  expect(ann.got('S2C_PushEnergyInfo')).toEqual({ energy: 107, check_energy_time: start + 600 });
  await machine.wait(HOUR);
  expect(ann.heard.filter(({ name }) => name === 'S2C_PushEnergyInfo')).toHaveLength(1);
  await machine.act(({ give }) => void give(currency(107, 30)));
  expect(ann.got('S2C_PushEnergyInfo')?.energy).toBe(138);
  await machine.time.advance(HOUR);
  expect(ann.got('S2C_PushEnergyInfo')?.energy).toBe(138);
});

test('a meal waits until some energy is spent, and three meals a day are enough for sixty games', async () => {
  await machine.time.advance(HOUR);
  await ann.ask('C2S_EnergyReceiveReward');
  expect(ann.refusal).toBe(212);
  let games = 0;
  for (const _ of ['breakfast', 'lunch', 'dinner']) {
    for (let meals = 1; meals >= 0; meals--) {
      await machine.act(({ role, pay }) => {
        const energy = role.currencies[107] ?? 0;
        games += Math.floor(energy / 5);
        pay(currency(107, energy));
      });
      await ann.ask('C2S_EnergyReceiveReward');
      expect(ann.names.at(-1)).toBe(meals ? 'S2C_PushReward' : 'S2C_ErrorResponse');
    }
    await machine.time.advance(8 * HOUR);
  }
  expect(games).toBeGreaterThanOrEqual(60);
});

test('a meal can be taken even if the last missing point of energy has just come back', async () => {
  await machine.act(({ pay }) => pay(currency(107, 1)));
  await machine.time.advance(602_000);
  await ann.ask('C2S_EnergyReceiveReward');
  expect(ann.names.at(-1)).toBe('S2C_PushReward');
});

test('the server remembers the guide step, the help pages shown and the announced task', async () => {
  await ann.ask('C2S_Role_SetGuide', { guideId: 10_021 });
  expect(ann.got('S2C_Role_SetGuide')).toEqual({ guideId: 10_021 });
  for (const id of [1003, 3, 7, 1003]) await ann.ask('C2S_Role_SetGameIntro', { id });
  expect(ann.got('S2C_Role_SetGameIntro')).toEqual({ gameIntro: [1003, 7] });
  await ann.ask('C2S_MainTask_SetStatus');
  expect(ann.got('S2C_PushMainTaskInfo')).toMatchObject({ currTaskId: 1000021, status: 1 });
  const again = await machine.enter('ann');
  expect(again.got('S2C_RoleInfoResponse')).toMatchObject({ guideId: 10_021, gameIntro: [1003, 7] });
  expect(again.got('S2C_PushMainTaskInfo')?.status).toBe(1);
});

test('players can give themselves anything only if the server was started for developers', async () => {
  const gift = { type: 1, id: 104, count: 5_000_000_000 };
  await machine.login('ann');
  await ann.ask('C2S_GmCommand', gift);
  await ann.ask('C2S_GmRecharge', { recharge_id: 101 });
  expect(ann.refusal).toBe(213);
  settings.areAllDevelopers = true;
  await ann.ask('C2S_GmCommand', gift);
  const [gems] = ann.got('S2C_ChangePackageInfo')?.currency_list ?? [];
  expect(gems).toEqual({ currency_id: 104, currency_count: 5_000_000_300 });
  expect(await ann.ask('C2S_GmCommand', { type: 9, id: 1, count: 1 })).toEqual(['S2C_ErrorResponse']);
});

describe('the server can', () => {
  test('change what a player has', async () => {
    await machine.act(place({ level: 7, coins: 20, items: { 105001: 0 } }));
    expect(ann.got('S2C_UpdateRoleExp')).toEqual({ level: 7, experience: 1660 });
    expect(ann.got('S2C_ChangePackageInfo')).toMatchObject({
      currency_list: [{ currency_id: 102, currency_count: 20 }],
      item_list: [{ item_id: 105001, item_count: 0 }],
    });
  });

  test('hold back one reply', async () => {
    const release = machine.servers.game.hold('S2C_Role_SetGuide');
    expect(await ann.ask('C2S_Role_SetGuide', { guideId: 1 })).toEqual([]);
    expect(await ann.ask('C2S_Role_SetGuide', { guideId: 2 })).toEqual(['S2C_Role_SetGuide']);
    release();
    await machine.time.advance(0);
    expect(ann.got('S2C_Role_SetGuide')).toEqual({ guideId: 1 });
  });

  test('send a message unasked, to one player or to all', async () => {
    machine.servers.game.say('S2C_ChangeName', { name: 'Anna' }, 'ann');
    machine.servers.game.say('S2C_ChangeName', { name: 'Bob' }, 'bob');
    await machine.time.advance(0);
    expect(ann.heard).toEqual([{ name: 'S2C_ChangeName', record: { name: 'Anna' } }]);
  });

  test('leave heartbeats unanswered, and set the clock, which never goes back', async () => {
    const { game } = machine.servers;
    const time = async () => {
      await ann.ask('C2S_HeartbeatRequest');
      return ann.got('S2C_HeartbeatResponse')?.stime;
    };
    const now = machine.time.now() / 1000;
    expect(await time()).toBe(now);
    game.world.shift = 90_000;
    expect(await time()).toBe(now + 90);
    game.world.shift = 0;
    expect(await time()).toBe(now + 90);
    game.isAlive = false;
    expect(await time()).toBeUndefined();
  });

  test('close a connection, or let it go dead', async () => {
    const { game } = machine.servers;
    game.cut('ann');
    expect(await ann.ask('C2S_GetMailList')).toEqual([]);
    expect(ann.isConnected).toBe(true);
    const back = await machine.enter('ann', 1, true);
    game.close();
    game.refuseCalls(3000);
    await machine.time.advance(0);
    expect(back.isConnected).toBe(false);
    expect((await machine.enter('ann')).names).toEqual([]);
    await machine.time.advance(3000);
    expect((await machine.enter('ann')).names).toContain('S2C_EnterGameResponse');
  });
});

test('a request that no feature answers is refused', async () => {
  expect(await ann.ask('C2S_RoleExtraInfo')).toEqual(['S2C_ErrorResponse']);
  expect(ann.got('S2C_ErrorResponse')).toEqual({ error_code: 212 });
  expect(await ann.ask('C2S_GetMailList')).toEqual(['S2C_GetMailList']);
});
