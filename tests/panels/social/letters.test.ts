import { beforeEach, describe, expect, test } from 'vitest';
import { place } from '../../../server/host/place.ts';
import { game } from '../../../src/core/game.ts';
import type { TextInput } from '../../../src/engine/index.ts';
import { Player } from '../../harness/player.ts';
import { MAPLE, PEPPER } from '../../harness/things.ts';
import { Client } from '../../server/client.ts';
import { swipeTo } from '../main/town.ts';
import { befriend, dot, hush, INPUT, LINES, letters, line, open, own, SEND, say, stored, tabs } from './talk.ts';
import '../../harness/exact.ts';

beforeEach(hush);

const STRIP = 'Main.FriendBox.List_2';

/** Somebody writes to the player. */
const letterFrom = (player: Player, id: number, text: string) =>
  player.change((turn) => {
    turn.role.chat.answers.push({ channel: letters, from: id, text, time: turn.now });
    turn.catchUp();
  });

async function showCard(player: Player, targetId = MAPLE): Promise<void> {
  player.heard();
  game.SenderService.C2S_Role_Detail({ targetId });
  await player.wait(500);
}

test('letters: the latest conversation comes first, and only later letters from others count as new', async () => {
  const player = await Player.sighted();
  const conversations = () => game.ChatManager.friendChatList.map(({ roleId, name, isNew }) => [roleId, name, isNew]);
  const letter = (role_id: number, sendTs: number, target_role_id = own()) =>
    say(player, 'S2C_PrivateChat', {
      messageInfo: line(role_id, `at ${sendTs}`, sendTs, {
        target_role_id,
        target_role_name: `Cook ${target_role_id}`,
      }),
    });
  await letter(7, 10);
  game.ChatManager.clearNewMessage(7);
  await letter(own(), 20, 8);
  expect(conversations()).toEqual([
    [8, 'Cook 8', false],
    [7, 'Cook 7', false],
  ]);
  await letter(7, 9);
  expect([conversations()[1], game.ChatManager.hasNewMessage()]).toEqual([[7, 'Cook 7', false], false]);
  expect(game.ChatManager.getFriendChatInfo(7).contentList.map(({ content }) => content)).toEqual(['at 9', 'at 10']);
  await letter(8, 21);
  expect([conversations()[0], game.ChatManager.hasNewMessage(), dot()]).toEqual([[8, 'Cook 8', true], true, true]);
  // The player's own letters don't show on the main screen.
  expect(game.ChatManager.getSortedChatList().map(({ content }) => content)).toEqual(['at 21', 'at 10', 'at 9']);

  // Two letters that cross each other.
  game.ChatManager.clearNewMessage(8);
  await letter(own(), 30, 8);
  await letter(8, 30);
  expect(game.ChatManager.hasNewMessage()).toBe(true);
});

describe('letters', () => {
  test('by sight: count as seen in the open conversation, and mark any other with a dot', async () => {
    const player = await Player.sighted();
    await letterFrom(player, MAPLE, 'Hello');
    expect(dot()).toBe(true);
    await open(player);
    expect(game.ChatManager.hasNewMessage()).toBe(true);
    await player.tap(tabs.letters);
    expect([game.ChatManager.hasNewMessage(), player.texts(LINES)]).toEqual([false, ['Maple', 'Hello']]);
    await letterFrom(player, MAPLE, 'Are you there?');
    expect([game.ChatManager.hasNewMessage(), player.node(LINES).nodes.length]).toEqual([false, 2]);

    await player.wait(1000);
    await letterFrom(player, PEPPER, 'Soup is ready');
    const names = () => [0, 1].map((row) => player.texts(`${STRIP}.${row}`)[0]);
    const dots = () => [0, 1].map((row) => player.node(`${STRIP}.${row}.RedPoint`).visible);
    expect([names(), dots(), game.ChatManager.hasNewMessage()]).toEqual([['Maple', 'Pepper Pot'], [false, true], true]);
    await player.tap(`${STRIP}.1.Button_List_2`);
    expect([names(), dots(), game.ChatManager.hasNewMessage()]).toEqual([
      ['Pepper Pot', 'Maple'],
      [false, false],
      false,
    ]);
    expect(player.texts(LINES)).toEqual(['Pepper Pot', 'Soup is ready']);
    // No player's card opens from here.
    expect(player.node(LINES).nodes[0]?.child(`Button_List_Head_${PEPPER}`)?.visible).toBe(false);
    // At the next start of the game, the server sends all letters again.
    game.PanelManager.closeAllPanel();
    game.SenderService.C2S_GetPrivateChatMessage();
    await player.wait(500);
    expect(game.ChatManager.hasNewMessage()).toBe(false);
  });

  test('that arrived while the connection was lost are new afterwards, and so are messages in the town channel', async () => {
    const player = await Player.sighted();
    player.servers.game.refuseCalls(1000);
    player.servers.game.close();
    await letterFrom(player, MAPLE, 'Hello');
    await player.change(({ town, now }) => void town.talk.push({ from: PEPPER, text: 'Hello all', time: now }));
    expect(dot()).toBe(false);
    await player.wait(5000);
    expect([dot(), game.ChatManager.getFriendChatInfo(MAPLE).isNew]).toEqual([true, true]);
    expect(player.texts('TopUI.Chat.List_Chat').join()).toContain('Hello all');
  });

  test('that arrived just before the connection was lost are sent again, but show only once', async () => {
    const player = await Player.sighted();
    await letterFrom(player, MAPLE, 'Hello');
    await open(player);
    await player.tap(tabs.letters);
    await letterFrom(player, MAPLE, 'Are you there?');
    player.servers.game.close();
    await player.wait(5000);
    expect(player.texts(LINES)).toEqual(['Maple', 'Hello', 'Maple', 'Are you there?']);
    expect(game.ChatManager.getFriendChatInfo(MAPLE).contentList).toHaveLength(2);
  });

  test('by ear: stay new until the player has heard them', async () => {
    const player = await Player.blind();
    await befriend(player, MAPLE);
    await letterFrom(player, PEPPER, 'Soup is ready');
    await player.wait(1000);
    await letterFrom(player, MAPLE, 'Hello');
    await swipeTo(player, 'Chat, new letter');
    await player.doubleTap();
    await swipeTo(player, 'Letters');
    await player.doubleTap();
    expect(player.heard()).toBe('Friends');
    await player.swipe('right');
    expect(player.heard()).toBe('Blocked players: 0 of 50');
    await player.swipe('right');
    expect(player.heard()).toBe('Letters with Maple,new letter');
    await player.doubleTap();
    expect([player.heard(), game.ChatManager.getFriendChatInfo(MAPLE).isNew]).toEqual(['Read the letters', true]);
    await player.doubleTap();
    expect(player.heard()).toBe('Maple: Hello,Swipe left for earlier lines');
    expect(game.ChatManager.getFriendChatInfo(MAPLE).isNew).toBe(false);
    await letterFrom(player, MAPLE, 'Are you there?');
    await player.wait(5000);
    expect([player.heard(), game.ChatManager.getFriendChatInfo(MAPLE).isNew]).toEqual(['Maple: Are you there?', true]);
    await player.swipe('right');
    expect([player.heard(), game.ChatManager.getFriendChatInfo(MAPLE).isNew]).toEqual(['Maple: Are you there?', false]);
    await player.doubleTap();
    expect(player.heard()).toBe('Maple: Are you there?');
    await player.swipe('up');
    await player.swipe('up');
    expect(player.heard()).toBe('Read the letters\nLetters with Maple');
    // The next conversation has kept its place.
    await player.swipe('right');
    expect(player.heard()).toBe('Letters with Pepper Pot,new letter');
    await player.doubleTap();
    expect(player.texts(LINES)).toEqual(['Pepper Pot', 'Soup is ready']);
  });

  test('by ear: can be started from the card of a friend', async () => {
    const player = await Player.blind();
    await befriend(player, MAPLE);
    await open(player);
    await showCard(player);
    await swipeTo(player, 'Chat');
    await player.doubleTap();
    expect([player.panel, player.heard().split('\n').at(-1)]).toEqual(['Chat', 'Letters']);
    expect([player.texts('Main.Bg'), player.node(SEND).visible]).toEqual([['No letters yet. Say hello first!'], true]);
    await player.doubleTap();
    await swipeTo(player, 'Letters with Maple');
    await player.doubleTap();
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toBe('No letters yet. Say hello first!');
    (player.node(INPUT) as TextInput).text = 'Hello Maple';
    await player.explore(SEND);
    await player.doubleTap();
    expect([player.texts(LINES), game.ChatManager.hasNewMessage()]).toEqual([['Ann', 'Hello Maple'], false]);
    expect(stored(player, '_FriendChatList_')).toMatchObject([{ roleId: MAPLE, name: 'Maple' }]);
    await player.swipe('up');
    await player.swipe('up');
    await player.swipe('up');
    expect(player.panel).toBe('MainUI');
  });

  test('from a new friend arrive on any screen, with the name of the sender and on one line', async () => {
    const player = await Player.blind();
    player.servers.game.act('bob', place({ avatar: 101, name: 'Bob', career: 102, level: 12 }));
    const bob = new Client(player.servers.connect(), () => player.wait(0));
    await bob.ask('C2S_EnterGameRequest', { platform_id: 'bob', server_id: 1 });
    const bobId = bob.got('S2C_RoleInfoResponse')?.role_id ?? 0;
    game.SenderService.C2S_Friend_Apply({ targetId: bobId });
    await player.wait(0);
    // The player isn't told that he accepts.
    await bob.ask('C2S_Friend_Agree', { targetId: own(), agree: 1 });
    await open(player);
    await showCard(player, bobId);
    await swipeTo(player, 'Chat');
    await player.doubleTap();
    await player.doubleTap();
    await swipeTo(player, 'Letters with Bob');

    await player.goTo('Friend', []);
    await player.wait(500);
    await bob.ask('C2S_Chat', { chat_type: letters, message: 'Soup\n\n\nis\u202e<b>ready', target_role_id: own() });
    await player.swipe('down');
    await swipeTo(player, 'Chat, new letter');
    expect(game.ChatManager.getFriendChatInfo(bobId)).toMatchObject({
      name: 'Bob',
      contentList: [{ content: 'Soup is <b>ready' }],
    });
  });

  test('from a player who is blocked disappear until that player is unblocked', async () => {
    const player = await Player.sighted();
    await befriend(player, MAPLE);
    await letterFrom(player, MAPLE, 'Hello');
    await open(player, letters, MAPLE);
    await showCard(player);
    await player.tap('FriendInfo.ShieldBtn');
    expect([game.ChatManager.friendChatList, stored(player, '_FriendChatList_')]).toEqual([[], []]);
    await player.tap('FriendInfo.BackButton');
    expect([player.panel, player.texts('Main.Bg')]).toEqual(['Chat', ['No letters yet. Say hello first!']]);
    expect([player.sent().at(-1), game.ChatManager.friendChatList]).toEqual(['C2S_GetPrivateChatMessage', []]);
    await player.tap('Main.InputBox.ShieldBtn');
    await player.tap('Blacklist.List_1.0.Button_List_1');
    await player.tap('BackButton');
    expect([player.panel, player.texts(LINES)]).toEqual(['Chat', ['Maple', 'Hello']]);
  });

  test('that the server sends late leave the chosen conversation open', async () => {
    const player = await Player.sighted();
    await befriend(player, PEPPER);
    await letterFrom(player, MAPLE, 'Hello');
    await open(player, letters, PEPPER);
    game.SenderService.C2S_GetPrivateChatMessage();
    await player.wait(0);
    expect(player.texts(`${STRIP}.0`)).toContain('Pepper Pot');
  });

  test('are deleted after a question: by the server, or at once if the conversation is empty', async () => {
    const player = await Player.sighted();
    await befriend(player, PEPPER);
    await letterFrom(player, MAPLE, 'Hello');
    await open(player, letters, PEPPER);
    const remove = async (answer: string) => {
      await player.tap(`${STRIP}.0.Button_List_2_Delete`);
      expect(player.texts('TextBox').join()).toContain('Delete all letters with this friend?');
      player.sent();
      await player.tap(`TextBox.${answer}`);
      return player.sent();
    };
    expect([await remove('Cancel'), game.ChatManager.friendChatList.length]).toEqual([[], 2]);
    expect([await remove('Confirm'), game.ChatManager.friendChatList.length]).toEqual([[], 1]);
    expect(player.texts(LINES)).toEqual(['Maple', 'Hello']);
    const release = player.servers.game.hold('S2C_DelPrivateChatMessage');
    expect(await remove('Confirm')).toEqual(['C2S_DelPrivateChatMessage']);
    expect(player.texts(LINES)).toEqual(['Maple', 'Hello']);
    release();
    await player.wait(0);
    expect([player.sent(), player.texts(LINES)]).toEqual([['C2S_GetPrivateChatMessage'], []]);
    expect([player.texts('Main.Bg'), player.node(SEND).visible]).toEqual([['No letters yet. Say hello first!'], false]);
  });

  test('that arrive while the question about deleting is open are deleted, too', async () => {
    const player = await Player.sighted();
    await befriend(player, PEPPER);
    await open(player, letters, PEPPER);
    await player.tap(`${STRIP}.0.Button_List_2_Delete`);
    await letterFrom(player, PEPPER, 'Hello');
    await player.tap('TextBox.Confirm');
    expect(player.asked('C2S_DelPrivateChatMessage')).toEqual({ targetId: PEPPER });
  });

  test('by ear: lead to the list of blocked players if there are any', async () => {
    const player = await Player.blind();
    await open(player, letters);
    player.heard();
    await player.explore('Main.InputBox.ShieldBtn');
    expect(player.heard().split('\n').at(-1)).toBe('Blocked players: 0 of 50');
    await player.doubleTap();
    expect([player.heard(), player.panel]).toEqual(["Nobody is blocked. A friend's card lets you block them", 'Chat']);
    await letterFrom(player, MAPLE, 'Hello');
    await player.change(({ role }) => void role.friends.blocked.push(MAPLE));
    await player.doubleTap();
    expect(player.panel).toBe('Blacklist');
    player.heard();
    await player.swipe('up');
    expect([player.panel, player.heard()]).toEqual(['Chat', 'Blocked players: 1 of 50']);
    await player.doubleTap();
    await player.doubleTap();
    await player.wait(5000);
    player.heard();
    await player.swipe('up');
    expect(player.heard()).toBe('Blocked players: 0 of 50');
    await player.swipe('right');
    expect(player.heard()).toBe('Letters with Maple,new letter');
  });

  test('lead to the list of friends, and from there back to the same conversation', async () => {
    const player = await Player.sighted();
    await letterFrom(player, MAPLE, 'Hello');
    await letterFrom(player, PEPPER, 'Soup is ready');
    await open(player, letters, MAPLE);
    await player.tap('Main.FriendBox.OpenFriendBtn');
    expect(player.panel).toBe('Friend');
    await player.tap('BackButton');
    expect([player.panel, player.texts(LINES)]).toEqual(['Chat', ['Maple', 'Hello']]);
  });

  test('by ear: after the last conversation is deleted, "Friends" is read at once, even on a slow connection', async () => {
    const player = await Player.blind();
    await letterFrom(player, MAPLE, 'Hello');
    await open(player, letters, MAPLE);
    player.servers.line.delay = 900;
    await player.doubleTap();
    await swipeTo(player, 'Letters with Maple');
    await player.doubleTap();
    await swipeTo(player, 'Delete these letters');
    await player.doubleTap();
    await player.doubleTap();
    // The letters are deleted, and whether there are others isn't known yet.
    await player.time.advance(1900);
    expect(player.heard().split('\n').at(-1)).toBe('Friends');
    await player.doubleTap();
    expect(player.panel).toBe('Friend');
    await player.wait(3000);
    player.heard();
    await player.swipe('up');
    expect([player.panel, player.heard()]).toEqual(['Chat', 'Friends']);
    // The server's answer says nothing new.
    await player.wait(3000);
    expect(player.heard()).toBe('');
  });
});
