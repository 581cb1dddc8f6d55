// What a player sees and hears of others who play at the same time.
import { beforeEach, describe, expect, test } from 'vitest';
import { whole } from '../../../server/turn/messages.ts';
import { game } from '../../../src/core/game.ts';
import type { ScrollPanel, TextInput } from '../../../src/engine/index.ts';
import type { chatMessage } from '../../../src/net/proto.gen.ts';
import { expectConsole } from '../../harness/console.ts';
import { toMidnight } from '../../harness/midnight.ts';
import { friend, other } from '../../harness/others.ts';
import { Player } from '../../harness/player.ts';
import { visit } from '../../harness/visit.ts';
import type { Client } from '../../server/client.ts';
import { swipeTo } from '../main/town.ts';
import { choose } from './people.ts';
import { hush, INPUT, LINES, letters, own, SEND, town } from './talk.ts';

beforeEach(hush);

const field = (player: Player) => player.node<TextInput>(INPUT);
const letter = (client: Client, message: string) =>
  client.ask('C2S_Chat', { chat_type: letters, message, target_role_id: own() });

describe('a typed message returns to the field', () => {
  test('if the connection was lost before it arrived', async () => {
    const player = await Player.sighted({ level: 12 });
    await visit(player, 'Chat');
    await player.wait(1000);
    player.servers.game.refuseCalls(1000);
    player.servers.game.close();
    field(player).text = 'Typed on the train';
    await player.tap(SEND);
    await player.wait(12_000);
    expect([field(player).text, player.texts(LINES)]).toEqual(['Typed on the train', []]);
    await player.tap(SEND);
    await player.wait(1000);
    expect([field(player).text, player.texts(LINES).at(-1)]).toEqual(['', 'Typed on the train']);
  });

  test('but not if only the reply to it was lost', async () => {
    const player = await Player.sighted({ level: 12 });
    await visit(player, 'Chat');
    player.servers.game.hold('S2C_Chat');
    field(player).text = 'Typed on the train';
    await player.tap(SEND);
    await player.wait(500);
    player.servers.game.close();
    await player.wait(12_000);
    expect([field(player).text, player.texts(LINES).at(-1)]).toEqual(['', 'Typed on the train']);
  });

  test('but not if the server refuses another request', async () => {
    const player = await Player.sighted({ level: 12 });
    await visit(player, 'Chat');
    player.servers.line.delay = 600;
    expectConsole('Received Error Message');
    field(player).text = 'Good morning';
    game.SenderService.C2S_CommonShopBuy({ gid: -1 });
    await player.tap(SEND);
    await player.wait(3000);
    expect([field(player).text, player.texts(LINES).at(-1)]).toEqual(['', 'Good morning']);
  });

  test('if the server refuses it', async () => {
    const player = await Player.sighted({ level: 12 });
    await visit(player, 'Chat');
    player.servers.game.act('pat', ({ role, now }) => void Object.assign(role.chat, { wrote: now }));
    expectConsole('Received Error Message');
    field(player).text = 'Too soon';
    await player.tap(SEND);
    await player.wait(500);
    expect(field(player).text).toBe('Too soon');
  });
});

test("the chat scrolls to new messages only from its end, but always to the player's own; unseen ones stay new", async () => {
  const player = await Player.sighted({ level: 12 });
  const bob = await friend(player, 'Bob');
  for (let i = 0; i < 12; i++) {
    await letter(bob, `Letter ${i}`);
    await player.wait(3000);
  }
  await visit(player, 'Chat', [letters, bob.id]);
  const view = player.node<ScrollPanel>('Main.HeadChat.ContentPanel');
  await letter(bob, 'Come quick');
  expect([view.scrollY, game.ChatManager.hasNewMessage()]).toEqual([view.endY, false]);
  view.scrollTo(0, 0);
  await player.wait(3000);
  await letter(bob, 'Where are you?');
  expect([view.scrollY, game.ChatManager.hasNewMessage()]).toEqual([0, true]);
  field(player).text = 'My answer';
  await player.tap(SEND);
  await player.wait(1000);
  expect([view.scrollY, game.ChatManager.hasNewMessage()]).toEqual([view.endY, false]);
});

test('by ear: in a full town chat, a swipe leads to the first unheard message, and a double tap means the heard one', async () => {
  const player = await Player.blind({ level: 12 });
  const [bob, eve] = [await other(player, 'Bob'), await other(player, 'Eve')];
  const message_list = Array.from({ length: 100 }, (_, i) =>
    whole<chatMessage>('chatMessage', { role_id: 7, role_name: 'Cook', message: `Line ${i}`, sendTs: 1000 + i }),
  );
  player.servers.game.say('S2C_GetWorldChatMessage', { message_list });
  await player.wait(0);
  await visit(player, 'Chat');
  for (let i = 0; i < 2; i++) await player.doubleTap();
  player.heard();
  const say = (client: Client, message: string) => client.ask('C2S_Chat', { chat_type: town, message });
  await say(bob, 'one');
  await say(eve, 'two');
  for (const line of ['Bob: one', 'Eve: two']) {
    await player.swipe('right');
    expect(player.heard()).toBe(line);
  }
  await player.wait(11_000);
  await say(bob, 'three');
  await player.doubleTap();
  expect(player.asked('C2S_Role_Detail')?.targetId).toBe(eve.id);
});

test("by ear: the player's own letter and the reply to it are read from any entry of the conversation", async () => {
  const player = await Player.blind({ level: 12 });
  const bob = await friend(player, 'Bob');
  await letter(bob, 'Hello');
  await visit(player, 'Chat', [letters, bob.id]);
  await player.doubleTap();
  await swipeTo(player, 'Letters with Bob');
  await player.doubleTap();
  field(player).text = 'Good day';
  await swipeTo(player, 'Send');
  player.heard();
  await player.doubleTap();
  await player.wait(4000);
  await letter(bob, 'Come in');
  await player.wait(5000);
  expect(player.heard().split('\n')).toEqual(['Ann: Good day', 'Bob: Come in']);
  await player.wait(10_000);
  await player.doubleTap();
  expect(player.heard()).toBe('Write something first');
});

test('by ear: the end of a friendship is announced only after the player has finished typing', async () => {
  const player = await Player.blind({ level: 12 });
  const bob = await friend(player, 'Bob');
  await visit(player, 'Chat', [letters, bob.id]);
  await player.doubleTap();
  await swipeTo(player, 'Letters with Bob');
  await player.doubleTap();
  await swipeTo(player, 'Write a line');
  await player.doubleTap();
  await player.wait(8000);
  player.heard();
  await bob.ask('C2S_Friend_Delete', { targetId: own() });
  await player.wait(3000);
  expect(player.heard()).toBe('');
  player.devices.type('Dear Bob');
  await player.wait(5000);
  expect(player.heard()).toContain('You two are not friends any more');
});

test('by ear: the open card of a player announces when a friendship begins and ends', async () => {
  const player = await Player.blind({ level: 12 });
  const bob = await other(player, 'Bob');
  await visit(player, 'Friend');
  await choose(player, 1);
  await choose(player, 2);
  expect(await choose(player)).toBe('Add friend');
  await player.doubleTap();
  await player.wait(3000);
  player.heard();
  await bob.ask('C2S_Friend_Agree', { targetId: own(), agree: 1 });
  await player.wait(3000);
  expect(player.heard()).toMatch(/^You are friends now\n/);
  await player.swipe('down');
  await visit(player, 'Friend');
  for (let i = 0; i < 3; i++) await choose(player);
  await bob.ask('C2S_Friend_Delete', { targetId: own() });
  await player.wait(3000);
  expect(player.heard()).toMatch(/^You two are not friends any more/);
});

test.each([
  ['the friend', 'Bob', /^You two are not friends any more\.\nBob,/],
  ['the player', 'pat', /^Taken off your list\n[^\n]+$/],
])('by ear: the open card of a friend announces once that %s has ended the friendship', async (_, who, words) => {
  const player = await Player.blind({ level: 12 });
  const bob = await friend(player, 'Bob');
  await visit(player, 'Friend');
  game.SenderService.C2S_Role_Detail({ targetId: bob.id });
  await player.wait(3000);
  expect(player.panel).toBe('FriendInfo');
  player.heard();
  if (who === 'Bob') await bob.ask('C2S_Friend_Delete', { targetId: own() });
  else game.SenderService.C2S_Friend_Delete({ targetId: bob.id });
  await player.wait(5000);
  expect(player.heard()).toMatch(words);
});

test('a gift that a friend sends while the list is open can be collected at once', async () => {
  const player = await Player.sighted({ level: 12 });
  const bob = await friend(player, 'Bob');
  await visit(player, 'Friend');
  await bob.ask('C2S_Friend_SendCoin', { targetId: own() });
  await player.tap('Main.MyFriend.List_2.0.Button_List_2_Receive');
  expect(player.sent()).toContain('C2S_Friend_ReciveCoin');
});

test('when a friend ends the friendship, the player can no longer write to them', async () => {
  const player = await Player.sighted({ level: 12 });
  const bob = await friend(player, 'Bob');
  await letter(bob, 'Hello');
  await visit(player, 'Friend');
  expect(player.texts('Main.MyFriend.List_2')).toContain('Bob');
  await visit(player, 'Chat', [letters, bob.id]);
  expect(player.node(SEND).visible).toBe(true);
  await bob.ask('C2S_Friend_Delete', { targetId: own() });
  await player.wait(0);
  expect([player.node(SEND).visible, player.toasts()]).toEqual([false, ['You two are not friends any more.']]);
  await visit(player, 'Friend');
  expect(player.texts('Main.MyFriend.FriendCount')).toEqual(['0/50']);
});

test('by ear: whoever reads letters while the friendship ends is not offered to write any more', async () => {
  const player = await Player.blind({ level: 12 });
  const bob = await friend(player, 'Bob');
  for (const line of ['One', 'Two']) {
    await letter(bob, line);
    await player.wait(3000);
  }
  await visit(player, 'Chat', [letters, bob.id]);
  await player.doubleTap();
  await swipeTo(player, 'Letters with Bob');
  await choose(player);
  await choose(player);
  await player.swipe('left');
  await player.wait(3000);
  player.heard();
  await bob.ask('C2S_Friend_Delete', { targetId: own() });
  await player.wait(5000);
  expect(player.heard()).toBe('You two are not friends any more.\nBob: One');
  await player.swipe('up');
  await player.swipe('right');
  expect(player.heard()).toBe('Read the letters\nDelete these letters');
});

test('letters show the new name of a friend who has changed it', async () => {
  const player = await Player.sighted({ level: 12 });
  const bob = await friend(player, 'Bob');
  await letter(bob, 'Hello');
  const names = () => game.ChatManager.friendChatList.map(({ name }) => name);
  await player.change(({ other }) => void Object.assign(other(bob.id).role.info, { name: 'Robert' }));
  game.SenderService.C2S_GetPrivateChatMessage();
  await player.wait(0);
  expect(names()).toEqual(['Robert']);
  await player.change(({ other }) => void Object.assign(other(bob.id).role.info, { name: 'Rob' }));
  await player.wait(11_000);
  await letter(bob, 'My friends call me Rob');
  expect(names()).toEqual(['Rob']);
});

test('blocking a player removes their messages from the town channel', async () => {
  const player = await Player.sighted({ level: 12 });
  const bob = await friend(player, 'Bob');
  await bob.ask('C2S_Chat', { chat_type: town, message: 'Ann smells' });
  game.SenderService.C2S_Friend_AddBlack({ targetId: bob.id });
  await player.wait(0);
  await visit(player, 'Chat');
  expect(player.texts(LINES)).toEqual([]);
});

test('the number of friend requests sent today is reset at midnight, on any screen', async () => {
  const player = await Player.sighted({ level: 12 });
  await toMidnight(player);
  game.SenderService.C2S_Friend_Apply({ targetId: 1010 });
  await player.wait(100);
  expect(game.FriendManager.applyCount).toBe(1);
  await player.wait(60_000);
  expect(game.FriendManager.applyCount).toBe(0);
});
