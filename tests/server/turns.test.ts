import { readdirSync, readFileSync } from 'node:fs';
import { beforeEach, describe, expect, onTestFinished, test } from 'vitest';
import { features } from '../../server/features/index.ts';
import { place } from '../../server/host/place.ts';
import { visitors } from '../../server/host/visit.ts';
import { World } from '../../server/host/world.ts';
import type { Turn } from '../../server/turn/turn.ts';
import { clock } from '../../src/engine/clock.ts';
import { C2SMsgDefine, type Requests } from '../../src/net/proto.gen.ts';
import { COINS, currency, ENERGY, item } from '../../src/rules/things.ts';
import { expectConsole } from '../harness/console.ts';
import { DAY, HOUR } from '../harness/time.ts';
import { type Client, Machine } from './client.ts';

const YEAR = 8766 * HOUR;

let machine: Machine;
let ann: Client;
let bob: Client;
/** Bob's role, as others know it. */
let bobId: number;

beforeEach(async () => {
  machine = new Machine();
  [ann, bob] = await machine.annAndBob(3);
  bobId = bob.id;
  machine.forget();
});

const coinsOf = (client: Client) =>
  client.got('S2C_RoleCurrencyInfo')?.currency_list.find(({ currency_id }) => currency_id === COINS)?.currency_count;

/** Ann gives Bob coins of hers, and sends him a message. */
const present = (count: number) => (turn: Turn) => {
  const other = turn.other(bobId);
  other.give(currency(COINS, count));
  other.send('S2C_friendApplyNotice');
  turn.pay(currency(COINS, count));
  turn.send('S2C_Friend_SendCoin');
};

describe('a request that touches another player', () => {
  test('changes both roles, and informs both players', async () => {
    await machine.act(present(100));
    expect(ann.names).toEqual(['S2C_ChangePackageInfo', 'S2C_Friend_SendCoin']);
    expect(bob.names).toEqual(['S2C_ChangePackageInfo', 'S2C_friendApplyNotice']);
    expect(bob.got('S2C_ChangePackageInfo')?.currency_list).toEqual([{ currency_id: COINS, currency_count: 600 }]);
    machine.servers.restart();
    expect([coinsOf(await machine.enter('ann')), coinsOf(await machine.enter('bob'))]).toEqual([24_900, 600]);
  });

  test('changes neither when it is refused', async () => {
    await expect(machine.act(present(25_001))).rejects.toThrow('not enough');
    expect([ann.names, bob.names]).toEqual([[], []]);
    expect([coinsOf(await machine.enter('ann')), coinsOf(await machine.enter('bob'))]).toEqual([25_000, 500]);
  });

  test('reaches only roles of the same game server', async () => {
    machine.servers.game.act('bob', place({ avatar: 101, name: 'Bobby', career: 101 }), 2);
    const there = await machine.enter('bob', 2);
    there.heard = [];
    await machine.act(present(100));
    expect(there.names).toEqual([]);
    await expect(machine.act(({ other }) => void other(there.id))).rejects.toThrow('not there');
  });
});

test('an announcement reaches every player on the game server', async () => {
  await machine.act(({ announce }) => announce('S2C_BroadcastCityMessage'));
  expect([ann.names, bob.names]).toEqual([['S2C_BroadcastCityMessage'], ['S2C_BroadcastCityMessage']]);
});

test('the town is shared by all players of a game server, and survives a restart', async () => {
  const write = (line: string) => (turn: Turn) => void Object.assign(turn.town, { board: line });
  await machine.act(write('Soup at noon'));
  const refused = machine.act((turn) => {
    write('No soup')(turn);
    turn.pay(currency(COINS, 25_001));
  });
  await expect(refused).rejects.toThrow('not enough');
  machine.servers.restart();
  const read: unknown[] = [];
  const look = ({ town }: Turn) => void read.push((town as { board?: string }).board);
  await machine.act(look, 'bob');
  machine.servers.game.act('bob', look, 2);
  expect(read).toEqual(['Soup at noon', undefined]);
});

test('all rewards of a request are sent as one, after everything else', async () => {
  await machine.act(({ reward, send }) => {
    reward(currency(COINS, 5));
    send('S2C_UseItem');
    reward([...currency(COINS, 7), ...item(101001, 1)]);
  });
  expect(ann.names).toEqual(['S2C_ChangePackageInfo', 'S2C_UseItem', 'S2C_PushReward']);
  expect(ann.got('S2C_PushReward')?.reward_info).toMatchObject({
    reward_currency: [{ currency_count: 12 }],
    reward_item: [{ item_id: 101001 }],
  });
});

test('a client that never confirms its rewards gets only the last fifty again', async () => {
  for (let i = 0; i < 60; i++) await machine.act(({ reward }) => reward(currency(COINS, 1)));
  const again = await machine.enter('ann');
  expect(again.names.filter((name) => name === 'S2C_PushReward')).toHaveLength(50);
  expect(coinsOf(again)).toBe(25_060);
});

test('experience raises the level as far as the stage allows, and contribution counts towards the next stage', async () => {
  const [experience, contribution] = [currency(101, 5000), currency(103, 7)];
  await machine.act(({ reward }) => reward([...experience, ...contribution]));
  expect(ann.names).toEqual(['S2C_UpdateRoleExp', 'S2C_UpdateContribute', 'S2C_GetOrder', 'S2C_PushReward']);
  expect(ann.got('S2C_UpdateRoleExp')).toEqual({ level: 10, experience: 5710 });
  expect(ann.got('S2C_UpdateContribute')).toEqual({ contribute: 7 });
  expect(ann.got('S2C_PushReward')?.reward_info?.reward_currency).toEqual([
    { currency_id: 101, currency_count: 5000 },
    { currency_id: 103, currency_count: 7 },
  ]);
  await machine.act(({ give }) => void give(experience));
  expect(ann.got('S2C_UpdateRoleExp')).toEqual({ level: 10, experience: 10_710 });
});

test('what fell due while a player was away is applied before anything else happens to them', async () => {
  await machine.act(({ role, pay }) => {
    role.info.buyEnergy = 3;
    pay(currency(ENERGY, 104));
  }, 'bob');
  machine.servers.game.close('bob');
  await machine.time.advance(3_000_000);
  let energy = 0;
  await machine.act(({ other }) => {
    energy = other(bobId).role.currencies[ENERGY] ?? 0;
  });
  expect(energy).toBe(5);
  machine.servers.restart();
  await machine.time.advance(DAY);
  bob = await machine.enter('bob');
  expect(bob.got('S2C_PushEnergyInfo')?.energy).toBe(104);
  expect(bob.got('S2C_RoleInfoResponse')?.buyEnergy).toBe(0);
  expect(bob.names[0]).toBe('S2C_RoleInfoResponse');
});

test('setting the clock back costs no energy', async () => {
  machine.servers.game.world.shift = DAY;
  await machine.act(({ pay }) => pay(currency(ENERGY, 100)));
  machine.servers.restart();
  ann = await machine.enter('ann');
  expect(ann.got('S2C_PushEnergyInfo')?.energy).toBe(8);
  await machine.time.advance(600_000);
  expect(ann.got('S2C_PushEnergyInfo')?.energy).toBe(9);
});

describe('while nothing can be saved', () => {
  beforeEach(() => {
    expectConsole('the disk is full');
    machine.servers.isFull = true;
  });

  test('requests are refused and change nothing', async () => {
    const asked = ann.ask('C2S_Role_SetGuide', { guideId: 5 });
    await bob.ask('C2S_BuyGoods', { goods_info: { item_id: 401001, item_count: 1 } });
    await asked;
    for (const client of [ann, bob]) expect(client.got('S2C_ErrorResponse')).toEqual({ error_code: 219 });
    machine.servers.isFull = false;
    ann = await machine.enter('ann');
    expect(ann.got('S2C_RoleInfoResponse')?.guideId).toBe(-3);
    expect(coinsOf(await machine.enter('bob'))).toBe(500);
  });

  test('a second client cannot enter, and does not disconnect the first', async () => {
    const second = await machine.enter('ann');
    expect([second.refusal, ann.isConnected, ann.names]).toEqual([219, true, []]);
    machine.servers.isFull = false;
    expect(await ann.ask('C2S_Role_SetGuide', { guideId: 5 })).toEqual(['S2C_Role_SetGuide']);
  });

  test('events that fall due wait until saving works again', async () => {
    machine.servers.isFull = false;
    await machine.act(({ pay }) => pay(currency(ENERGY, 1)));
    machine.servers.isFull = true;
    machine.forget();
    await machine.time.advance(600_000);
    expect(ann.names).toEqual([]);
    machine.servers.isFull = false;
    await machine.time.advance(10_000);
    expect(ann.names).toEqual(['S2C_ChangePackageInfo', 'S2C_PushEnergyInfo']);
  });
});

test('simultaneous requests are saved together, before any reply is sent', async () => {
  const { saves } = machine.servers;
  await Promise.all([ann.ask('C2S_Role_SetGuide', { guideId: 5 }), bob.ask('C2S_Role_SetGuide', { guideId: 6 })]);
  expect([ann.names, bob.names]).toEqual([['S2C_Role_SetGuide'], ['S2C_Role_SetGuide']]);
  expect(machine.servers.saves - saves).toBe(1);
});

test('requests that only read save nothing', async () => {
  const looks: { [K in keyof Requests]?: Partial<Requests[K]> } = {
    C2S_GetMailList: {},
    C2S_GetGlobalCurrency: {},
    C2S_GetHotGraph: {},
    C2S_GetRankList: { rank_id: 101 },
    C2S_Friend_OpenSearch: {},
    C2S_GetWorldChatMessage: {},
    C2S_Role_Detail: { targetId: 1001 },
    C2S_GetFirstProductsInfo: {},
  };
  const look = async (name: string) => [name, await ann.ask(name as keyof Requests, looks[name as keyof Requests])];
  // The first look may create what it shows.
  for (const name of Object.keys(looks)) await look(name);
  const { saves } = machine.servers;
  for (const name of Object.keys(looks))
    expect([await look(name), machine.servers.saves]).toEqual([[name, [name.replace('C2S', 'S2C')]], saves]);
});

test.each([
  ['experience', currency(101, 2 ** 63 - 1024)],
  ['coins', currency(COINS, Number.MAX_SAFE_INTEGER)],
  ['an item', item(101001, 2 ** 63 - 1024)],
  ['nothing that is a number', currency(COINS, Number.NaN)],
])('an amount that cannot be counted is refused, and changes nothing: %s', async (_, things) => {
  await expect(machine.act(({ give }) => void give(things))).rejects.toThrow();
  const again = await machine.enter('ann');
  expect([again.refusal, coinsOf(again)]).toEqual([undefined, 25_000]);
});

test('an error while one player is informed does not stop the replies to others', async () => {
  const { world } = machine.servers.game;
  expectConsole('a broken line');
  world.whenSaved(() => {
    throw new Error('a broken line');
  });
  expect(await ann.ask('C2S_Role_SetGuide', { guideId: 5 })).toEqual(['S2C_Role_SetGuide']);
});

test('a new role never gets an id that is in use, even if rows are missing from the save', async () => {
  const { servers } = machine;
  const come = async () => {
    servers.restart();
    servers.game.act('eve', place({ avatar: 101, name: 'Eve', career: 101 }));
    return (await machine.enter('eve')).id;
  };
  servers.rows.delete(`role ${ann.id}`);
  expect(await come()).toBe(bobId + 1);
  await machine.wait(60_000);
  servers.rows.clear();
  expect(await come()).toBeGreaterThan(bobId + 1);
});

test('the town’s time runs on evenly while the machine’s clock is wrong, and when it is set right', () => {
  let passed = Date.UTC(2026, 2, 5, 12);
  let wrong = 0;
  onTestFinished(() => clock.use());
  clock.use({ now: () => passed + wrong, steady: () => passed, after: () => () => {} });
  const world = new World();
  const begin = world.now;
  for (const fault of [-HOUR, 0, -HOUR, 0, -12 * YEAR, 0, -12 * YEAR, -HOUR, 0]) {
    wrong = fault;
    passed += 10_000;
    expect(world.now * 1000).toBe(passed);
  }
  expect(world.now - begin).toBe(90);
});

test('time passes while the game is closed, even after a start with a clock that was ahead', () => {
  const visit = (time: number) => {
    clock.use({ now: () => time, after: () => () => {} });
    machine.servers.restart();
    const { world } = machine.servers.game;
    world.login(`player ${time}`);
    world.save();
    return world.now * 1000;
  };
  const begin = clock.now;
  const ahead = visit(begin + YEAR);
  expect(ahead).toBe(begin + YEAR);
  expect(visit(begin)).toBe(ahead);
  expect(visit(begin + 10 * HOUR)).toBe(ahead + 10 * HOUR);
  expect(visit(begin - 12 * YEAR)).toBe(ahead + 10 * HOUR);
  expect(visit(begin + 2 * YEAR)).toBe(begin + 2 * YEAR);
});

/** The client never sends these. */
const unsent: readonly (keyof Requests)[] = [
  'C2S_Activity_Detail',
  'C2S_GetCardSkinImagePackage',
  'C2S_ChangeCardSkinImage',
  'C2S_BuyCardSkinImage',
  'C2S_GetAllCardHire',
  'C2S_MetronomeGame_GiveUp',
  'C2S_StartResearch',
  'C2S_ReceiveResearchReward',
  'C2S_RewardSell',
  'C2S_Research_SetPlayStatus',
  'C2S_RoleInfoRequest',
  'C2S_RoleExtraInfo',
];

test('each request that the client sends is answered by exactly one feature', () => {
  const names = [visitors, ...features.map(({ answers = {} }) => answers)].flatMap(Object.keys);
  expect(names.filter((name, i) => names.indexOf(name) !== i)).toEqual([]);
  expect(Object.keys(C2SMsgDefine).filter((name) => !names.includes(name))).toEqual(unsent);
});

test('every feature in the folder takes part in the game', () => {
  const list = readFileSync('server/features/index.ts', 'utf8');
  const others = readdirSync('server/features').filter((file) => file !== 'index.ts');
  expect(others.filter((file) => !list.includes(`'./${file}'`))).toEqual([]);
});
