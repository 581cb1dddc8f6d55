import { beforeEach, describe, expect, onTestFinished, test } from 'vitest';
import type { Role } from '../../server/turn/role.ts';
import type { Turn } from '../../server/turn/turn.ts';
import { useRandom } from '../../src/engine/random.ts';
import { CHANNEL } from '../../src/rules/chat.ts';
import { MAPLE } from '../harness/things.ts';
import { MINUTE } from '../harness/time.ts';
import { type Client, Machine } from './client.ts';

const { town, news, letters } = CHANNEL;

let machine: Machine;
let ann: Client;
let bob: Client;

beforeEach(async () => {
  // The townspeople say nothing.
  useRandom(() => 0.99);
  onTestFinished(() => useRandom());
  machine = new Machine();
  [ann, bob] = await machine.annAndBob(5);
  act('ann', ({ role, other }) => {
    role.friends.list.push(bob.id, MAPLE);
    other(bob.id).role.friends.list.push(ann.id);
  });
});

const act = (player: string, does: (turn: Turn) => void) => machine.servers.game.act(player, does);

/** Sends a message, after clearing what all clients have received. */
async function say(who: Client, chat_type: number, message: string, target_role_id = 0): Promise<string[]> {
  machine.forget();
  const names = await who.ask('C2S_Chat', { chat_type, message, target_role_id });
  await machine.time.advance(15_000);
  return names;
}

/** The letters that a player has, with the names of their writers. */
async function lettersOf(client: Client): Promise<unknown[]> {
  await client.ask('C2S_GetPrivateChatMessage');
  const { message_list = [] } = client.got('S2C_GetPrivateChatMessage') ?? {};
  return message_list.map(({ role_name, messagelist }) => [role_name, ...messagelist.map(({ message }) => message)]);
}

test('a message in the town chat reaches everybody, including players who enter later', async () => {
  expect(await say(ann, town, 'Hello <b>town')).toEqual(['S2C_Chat', 'S2C_WorldChat']);
  const line = { role_id: ann.id, role_name: 'Ann', message: 'Hello <b>town', target_role_id: 0 };
  expect(bob.got('S2C_WorldChat')?.messageInfo).toMatchObject(line);
  const later = await machine.enter('bob');
  await later.ask('C2S_GetWorldChatMessage');
  expect(later.got('S2C_GetWorldChatMessage')?.message_list).toMatchObject([line]);
});

test('sender and recipient each keep a letter until they delete their own copy', async () => {
  await say(ann, letters, 'Hi Bob', bob.id);
  const letter = {
    role_id: ann.id,
    role_name: 'Ann',
    message: 'Hi Bob',
    target_role_id: bob.id,
    target_role_name: 'Bob',
  };
  expect(ann.got('S2C_PrivateChat')?.messageInfo).toMatchObject(letter);
  expect(bob.got('S2C_PrivateChat')?.messageInfo).toMatchObject(letter);
  await say(bob, letters, 'Hi Ann', ann.id);
  expect([await lettersOf(ann), await lettersOf(bob)]).toEqual([
    [['Bob', 'Hi Bob', 'Hi Ann']],
    [['Ann', 'Hi Bob', 'Hi Ann']],
  ]);
  await ann.ask('C2S_DelPrivateChatMessage', { targetId: bob.id });
  expect(ann.got('S2C_DelPrivateChatMessage')).toEqual({ targetId: bob.id });
  expect([await lettersOf(ann), await lettersOf(bob)]).toEqual([[], [['Ann', 'Hi Bob', 'Hi Ann']]]);
});

test('letters that arrived while a player was away are sent after the history, so that they show as new', async () => {
  await say(ann, letters, 'Hi Bob', bob.id);
  await lettersOf(bob);
  machine.servers.game.close('bob');
  await say(ann, letters, 'Where are you?', bob.id);
  await say(ann, letters, 'Bob?', bob.id);
  const pushed = (client: Client) =>
    client.heard.flatMap(({ name, record }) =>
      name === 'S2C_PrivateChat' ? (record as { messageInfo: { message: string } }).messageInfo.message : [],
    );
  bob = await machine.enter('bob');
  expect([await lettersOf(bob), pushed(bob)]).toEqual([[['Ann', 'Hi Bob']], ['Where are you?', 'Bob?']]);
  expect([await lettersOf(bob), pushed(bob)]).toEqual([[['Ann', 'Hi Bob', 'Where are you?', 'Bob?']], []]);
  const askLater = async () => {
    await machine.time.advance(10_000);
    await lettersOf(bob);
  };
  await askLater();

  machine.servers.game.close('bob');
  await say(ann, letters, 'Bob!', bob.id);
  expect(pushed(await machine.enter('bob', 1, true))).toEqual(['Bob!']);
  // The connection may have been dead until Bob sends a request that can't have crossed the letter.
  bob = await machine.enter('bob', 1, true);
  expect([pushed(bob), await lettersOf(bob)]).toEqual([
    ['Bob!'],
    [['Ann', 'Hi Bob', 'Where are you?', 'Bob?', 'Bob!']],
  ]);
  await askLater();
  expect(pushed(await machine.enter('bob', 1, true))).toEqual([]);
});

test('messages of a blocked player are not delivered, and earlier ones are hidden until they are unblocked', async () => {
  await say(ann, letters, 'Hi Bob', bob.id);
  await bob.ask('C2S_Friend_AddBlack', { targetId: ann.id });
  expect(await lettersOf(bob)).toEqual([]);
  expect(await say(ann, letters, 'Are you there?', bob.id)).toEqual(['S2C_PrivateChat', 'S2C_Chat']);
  expect([bob.names, await lettersOf(bob)]).toEqual([[], []]);
  await say(bob, letters, 'No', ann.id);
  expect(bob.refusal).toBe(212);
  expect(await say(ann, town, 'Bob, are you there?')).toEqual(['S2C_Chat', 'S2C_WorldChat']);
  expect(bob.names).toEqual([]);
  await bob.ask('C2S_GetWorldChatMessage');
  expect(bob.got('S2C_GetWorldChatMessage')?.message_list).toEqual([]);
  await bob.ask('C2S_Friend_RemoveBlack', { targetId: ann.id });
  expect(await lettersOf(bob)).toEqual([['Ann', 'Hi Bob']]);
});

test('a player who mutes a channel is sent nothing from it and cannot write there', async () => {
  await say(ann, town, 'Before');
  for (const stype of [town, news]) {
    await bob.ask('C2S_Role_SetShieldStat', { stype });
    expect(bob.got('S2C_Role_SetShieldStat')).toEqual({ stype, status: 1 });
  }
  await say(ann, town, 'After');
  act('ann', ({ did }) => did('stage', 2));
  await machine.time.advance(2 * MINUTE);
  expect([ann.names, bob.names]).toEqual([['S2C_Chat', 'S2C_WorldChat', 'S2C_SystemChat'], []]);
  await bob.ask('C2S_GetWorldChatMessage');
  expect(bob.got('S2C_GetWorldChatMessage')?.message_list).toEqual([]);
  await say(bob, town, 'Hello');
  expect(bob.refusal).toBe(212);
  await bob.ask('C2S_Role_SetShieldStat', { stype: town });
  expect(bob.got('S2C_Role_SetShieldStat')).toEqual({ stype: town, status: 0 });
  await bob.ask('C2S_GetWorldChatMessage');
  expect(bob.got('S2C_GetWorldChatMessage')?.message_list).toHaveLength(2);
});

describe('refused', () => {
  const quietly = () => {};
  test.each<[string, number, number, string, number, (role: Role) => void]>([
    ['51 characters', 206, town, 'x'.repeat(51), 0, quietly],
    ['only spaces', 207, town, '  ', 0, quietly],
    ['only invisible characters', 207, town, '\u200b\n\u202e\u3164\u2800', 0, quietly],
    ['news', 203, news, 'Hello', 0, quietly],
    ['a beginner in town', 204, town, 'Hello', 0, ({ info }) => void Object.assign(info, { level: 4 })],
    ['a letter to nobody', 203, letters, 'Hello', 99, quietly],
    ['a letter to somebody who is not a friend', 215, letters, 'Hello', MAPLE + 1, quietly],
  ])('%s', async (_, code, channel, message, target, change) => {
    act('ann', ({ role }) => change(role));
    await machine.time.advance(0);
    await say(ann, channel, message, target);
    expect([ann.refusal, ann.names, bob.names]).toEqual([code, ['S2C_ErrorResponse'], []]);
  });

  test('a second message right after the first', async () => {
    await ann.ask('C2S_Chat', { chat_type: town, message: 'Hello' });
    await ann.ask('C2S_Chat', { chat_type: town, message: 'Hello' });
    expect(ann.refusal).toBe(211);
  });
});

describe('townspeople', () => {
  beforeEach(() => useRandom(() => 0));

  test('answer letters after a while, unless the player has blocked them', async () => {
    expect(await say(ann, letters, 'Hello Maple', MAPLE)).toEqual(['S2C_PrivateChat', 'S2C_Chat']);
    expect(ann.names).toEqual(['S2C_PrivateChat', 'S2C_Chat', 'S2C_PrivateChat']);
    expect(ann.got('S2C_PrivateChat')?.messageInfo).toMatchObject({
      role_id: MAPLE,
      role_name: 'Maple',
      message: 'Hello! Have you eaten yet?',
      target_role_id: ann.id,
    });
    await ann.ask('C2S_Chat', { chat_type: letters, message: 'Thanks', target_role_id: MAPLE });
    await ann.ask('C2S_Friend_AddBlack', { targetId: MAPLE });
    await machine.time.advance(MINUTE);
    expect(ann.names).toEqual(['S2C_Friend_AddBlack']);
  });

  test.each([
    ['My mother died last night', 'en', "I'm so sorry. I'm thinking of you."],
    ['Why did she have to die? I am so lonely', 'en', "I'm so sorry. I'm thinking of you."],
    ['You are an idiot', 'en', "I'm listening."],
    ['笑死了', 'zh', '我在聽呢。'],
    ['我奶奶去世了，谢谢', 'zh-TW', '真為你難過，我一直惦記著你。'],
  ])('give a fitting answer to "%s"', async (said, language, answer) => {
    await ann.ask('C2S_EnterGameRequest', { platform_id: 'ann', server_id: 1, language });
    await say(ann, letters, said, MAPLE);
    const name = language === 'en' ? 'Maple' : '楓糖小鋪';
    expect(ann.got('S2C_PrivateChat')?.messageInfo).toMatchObject({ role_name: name, message: answer });
  });

  test('answer in the town chat, where everybody reads it', async () => {
    await say(ann, town, 'Is anybody here?');
    expect(bob.names).toEqual(['S2C_WorldChat', 'S2C_WorldChat']);
    expect(bob.got('S2C_WorldChat')?.messageInfo?.role_id).toBe(MAPLE);
  });
});

describe('the town chat announces', () => {
  const player = { role_id: expect.any(Number), target_role_name: 'Ann' };
  test.each<[string, (turn: Turn) => void, string, object]>([
    ['a new stage', ({ did }) => did('stage', 2), 'S2C_SystemChat', { ...player, breakthrough_level: 2 }],
    ['a high card level', ({ did }) => did('cardLevel', 1001, 10), 'S2C_SystemChat', { card_id: 1001, card_level: 10 }],
    ['a high star', ({ did }) => did('cardStar', 1001, 20), 'S2C_SystemChat', { card_id: 1001, card_star_level: 20 }],
    ['a building', ({ did }) => did('upgrade', 1008, 10), 'S2C_SystemChat', { building_id: 1008, building_level: 10 }],
    ['a new recipe', ({ did }) => did('firstMaker', 110002), 'S2C_SystemChat', { recipe_cfg_id: 110002 }],
    [
      'a new level of a town value',
      ({ did }) => did('townValue', 202, 2),
      'S2C_BroadcastCityMessage',
      { role_name: 'Ann', city_param_id: 202, city_param_level: 2 },
    ],
    ['a town level', ({ did }) => did('townLevel', 3), 'S2C_BroadcastCityMessage', { role_name: 'Ann', city_level: 3 }],
  ])('%s', async (_, happens, name, facts) => {
    machine.forget();
    act('ann', happens);
    await machine.time.advance(MINUTE / 2);
    expect(bob.names).toEqual([]);
    await machine.time.advance(MINUTE);
    expect([ann.names, bob.names]).toEqual([[name], [name]]);
    expect(Object.values(bob.heard[0]?.record ?? {})[0]).toMatchObject(facts);
  });

  test('rare events only, one at a time', async () => {
    bob.heard = [];
    act('ann', ({ did }) => {
      did('cardLevel', 1001, 9);
      did('upgrade', 1008, 2);
      did('stage', 2);
      did('cardLevel', 1001, 10);
    });
    await machine.time.advance(1.5 * MINUTE);
    expect(bob.names).toEqual(['S2C_SystemChat']);
    await machine.time.advance(MINUTE);
    expect(bob.names).toEqual(['S2C_SystemChat', 'S2C_SystemChat']);
  });
});
