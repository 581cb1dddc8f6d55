import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { whole } from '../../../server/messages.ts';
import { place } from '../../../server/place.ts';
import type { Turn } from '../../../server/turn.ts';
import { game } from '../../../src/core/game.ts';
import {
  type Label,
  type Node,
  type ScrollPanel,
  stage,
  type TextInput,
  useRandom,
} from '../../../src/engine/index.ts';
import type { ChatMessage, FriendChatInfo } from '../../../src/managers/social/chatHistory.ts';
import type { Answers, chatMessage, systemMessage } from '../../../src/net/proto.gen.ts';
import { CHANNEL } from '../../../src/rules/chat.ts';
import { Player } from '../../harness/player.ts';
import { Client } from '../../server/client.ts';
import { swipeTo } from '../main/town.ts';
import '../../harness/exact.ts';

const { town, letters } = CHANNEL;

/** Townspeople. */
const MAPLE = 1001;
const PEPPER = 1002;

const INPUT = 'Main.InputBox.InputBg.TextInput';
const LINES = 'Main.HeadChat.ContentPanel.ContentBox';
const STRIP = 'Main.FriendBox.List_2';
const SEND = 'Main.InputBox.SendBtn';
const tabs = { letters: 'List_1.0.Button_List_1', news: 'List_1.1.Button_List_1', town: 'List_1.2.Button_List_1' };

// The townspeople keep silent unless a test lets them speak.
beforeEach(() => {
  useRandom(() => 0.99);
  onTestFinished(() => useRandom());
});

const own = () => game.RoleManager.getRoleId();

const line = (role_id: number, message: string, sendTs: number, more: Partial<chatMessage> = {}): chatMessage =>
  whole<chatMessage>('chatMessage', { role_id, role_name: `Cook ${role_id}`, message, sendTs, ...more });

/** The server says something; what is left out is 0 or empty. */
async function say<K extends keyof Answers>(player: Player, name: K, record: Partial<Answers[K]> = {}): Promise<void> {
  player.servers.game.say(name, record);
  await player.wait(0);
}

/** Something happens to the player's role, and to the town. */
async function act(player: Player, does: (turn: Turn) => void): Promise<void> {
  player.servers.game.act('pat', does);
  await player.wait(0);
}

/** Friends, and the client knows them. */
async function befriend(player: Player, ...ids: number[]): Promise<void> {
  await act(player, ({ role }) => void role.friends.list.push(...ids));
  game.SenderService.C2S_Friend_List();
  await player.wait(0);
}

async function open(player: Player, ...args: number[]): Promise<void> {
  game.PanelManager.openPanel('Chat', args as [], 'MainUI', []);
  await player.wait(500);
  if (player.panel !== 'Chat') throw new Error(`${player.panel} is in front`);
}

async function write(player: Player, text: string): Promise<void> {
  (player.node(INPUT) as TextInput).text = text;
  await player.tap(SEND);
}

const stored = <T>(player: Player, list: '_WorldChatList_' | '_FriendChatList_', role = own()): T[] =>
  JSON.parse(player.devices.stored.get(`${list}1_${role}`) ?? 'null');

const seconds = (lines: readonly { sendTime: number }[]) => lines.map(({ sendTime }) => sendTime / 1000);
const from = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, i) => first + i);

const dot = () => stage.find('root.Scene2D.Canvas.MainUIView.TopUI.Chat.RedPoint')?.visible;

describe('what the device keeps', () => {
  test('is joined with what the server knows: each line once, the newest hundred', async () => {
    const player = await Player.sighted();
    await say(player, 'S2C_GetWorldChatMessage', { message_list: from(1, 60).map((time) => line(7, 'Hi', time)) });
    await say(player, 'S2C_GetWorldChatMessage', { message_list: from(41, 130).map((time) => line(7, 'Hi', time)) });
    expect(seconds(game.ChatManager.worldChatList)).toEqual(from(31, 130));
    expect(stored(player, '_WorldChatList_')).toEqual(game.ChatManager.worldChatList);
    await say(player, 'S2C_WorldChat', { messageInfo: line(8, 'Hi', 131) });
    expect(seconds(stored<ChatMessage>(player, '_WorldChatList_'))).toEqual(from(32, 131));

    // Two lines of one second are two lines.
    await say(player, 'S2C_GetWorldChatMessage', { message_list: [line(8, 'Hi', 131), line(8, 'Ho', 131)] });
    expect(seconds(game.ChatManager.worldChatList)).toEqual([...from(33, 131), 131]);

    game.ChatManager.clearAll();
    expect(stored(player, '_WorldChatList_')).toHaveLength(100);
    const another = vi.spyOn(game.RoleManager, 'getRoleId').mockReturnValue(5);
    await say(player, 'S2C_GetWorldChatMessage');
    expect(game.ChatManager.worldChatList).toEqual([]);
    another.mockRestore();
    await say(player, 'S2C_GetWorldChatMessage');
    expect(game.ChatManager.worldChatList).toHaveLength(100);
  });

  test.each(['{', '{}', '[1,{"sendTime":"x"}]'])('does no harm when it is damaged: %s', async (damage) => {
    const player = await Player.sighted();
    for (const list of ['_WorldChatList_', '_FriendChatList_']) player.devices.stored.set(`${list}1_${own()}`, damage);
    await say(player, 'S2C_GetWorldChatMessage', { message_list: [line(7, 'Hi', 1)] });
    const peer = { ...whole<FriendChatInfo>('privateMessage'), role_id: 7, messagelist: [line(7, 'Hi', 1)] };
    await say(player, 'S2C_GetPrivateChatMessage', { message_list: [peer as never] });
    expect([game.ChatManager.worldChatList.length, game.ChatManager.friendChatList.length]).toEqual([1, 1]);
  });

  test('stays when something new comes before the history', async () => {
    const player = await Player.sighted();
    await say(player, 'S2C_WorldChat', { messageInfo: line(7, 'Hi', 1) });
    await say(player, 'S2C_PrivateChat', { messageInfo: line(7, 'Hi', 1) });
    game.ChatManager.clearAll();
    expect([game.ChatManager.worldChatList, game.ChatManager.friendChatList]).toEqual([[], []]);
    await say(player, 'S2C_WorldChat', { messageInfo: line(8, 'Ho', 2) });
    await say(player, 'S2C_PrivateChat', { messageInfo: line(8, 'Ho', 2) });
    expect(stored(player, '_WorldChatList_')).toMatchObject([{ roleId: 7 }, { roleId: 8 }]);
    expect(stored(player, '_FriendChatList_')).toMatchObject([
      { roleId: 8, isNew: true },
      { roleId: 7, isNew: true },
    ]);
  });

  test('ends with a conversation that the server has no more', async () => {
    const player = await Player.sighted();
    await say(player, 'S2C_PrivateChat', { messageInfo: line(7, 'Hi', 5) });
    expect(stored(player, '_FriendChatList_')).toMatchObject([{ roleId: 7, lastSendTime: 5000, isNew: true }]);
    await say(player, 'S2C_GetPrivateChatMessage');
    expect([game.ChatManager.friendChatList, stored(player, '_FriendChatList_')]).toEqual([[], []]);
  });
});

test('letters: the latest conversation first, and only what others write later is new', async () => {
  const player = await Player.sighted();
  const told = () => game.ChatManager.friendChatList.map(({ roleId, name, isNew }) => [roleId, name, isNew]);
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
  expect(told()).toEqual([
    [8, 'Cook 8', false],
    [7, 'Cook 7', false],
  ]);
  await letter(7, 9);
  expect([told()[1], game.ChatManager.hasNewMessage()]).toEqual([[7, 'Cook 7', false], false]);
  expect(game.ChatManager.getFriendChatInfo(7).contentList.map(({ content }) => content)).toEqual(['at 9', 'at 10']);
  await letter(8, 21);
  expect([told()[0], game.ChatManager.hasNewMessage(), dot()]).toEqual([[8, 'Cook 8', true], true, true]);
  // Own letters don't show on the main screen.
  expect(game.ChatManager.getSortedChatList().map(({ content }) => content)).toEqual(['at 21', 'at 10', 'at 9']);

  // Two that cross.
  game.ChatManager.clearNewMessage(8);
  await letter(own(), 30, 8);
  await letter(8, 30);
  expect(game.ChatManager.hasNewMessage()).toBe(true);
});

// ---- news ----

const piece = (system_message_cfg_id: number, more: Partial<systemMessage> = {}) =>
  whole<systemMessage>('systemMessage', { system_message_cfg_id, target_role_name: 'Bo', send_time: 50, ...more });

describe('news', () => {
  const banner = () => stage.find('root.Scene2D.Other')?.child('Notice');

  test('of all seven kinds are heard; one that nobody knows is left out', async () => {
    const player = await Player.blind();
    const heard: string[] = [];
    const hear = async (say: Promise<void>) => {
      await say;
      await player.wait(5000);
      heard.push(player.heard());
      game.ChatManager.closeSystemNotice();
    };
    await hear(say(player, 'S2C_SystemChat', { messageInfo: piece(1, { breakthrough_level: 3 }) }));
    await hear(say(player, 'S2C_SystemChat', { messageInfo: piece(2, { card_id: 1001, card_level: 10 }) }));
    await hear(say(player, 'S2C_SystemChat', { messageInfo: piece(3, { card_id: 1001, card_star_level: 10 }) }));
    await hear(say(player, 'S2C_SystemChat', { messageInfo: piece(4, { building_id: 1008, building_level: 10 }) }));
    await hear(say(player, 'S2C_SystemChat', { messageInfo: piece(5, { recipe_cfg_id: 110002 }) }));
    const ofTown = { role_name: 'Bo', city_level: 4, city_param_id: 202, city_param_level: 5, send_time: 50 };
    for (const system_message_cfg_id of [6, 7])
      await hear(say(player, 'S2C_BroadcastCityMessage', { city_param_info: { system_message_cfg_id, ...ofTown } }));
    await hear(say(player, 'S2C_SystemChat', { messageInfo: piece(99) }));
    expect(heard).toEqual([
      'Bo has reached stage 3.',
      'Bo works with Auntie Plum, now level 10.',
      'Bo pinned a star on Auntie Plum: 10 stars.',
      'Bo has raised the Snack Kitchen to level 10.',
      'Bo has learnt a new recipe: Sugar Rabbit.',
      "Bo brought the town's Comfort to level 5.",
      'Thanks to Bo, the town is now level 4.',
      '',
    ]);
    expect(game.ChatManager.worldChatList).toHaveLength(7);
    expect(game.ChatManager.worldChatList[0]).toEqual({
      type: 102,
      content: heard[0],
      sendTime: 50_000,
      chatType: 102,
    });
  });

  test('wait until the player has heard where they are, and are left out when a story begins meanwhile', async () => {
    const player = await Player.blind();
    const tell = () => say(player, 'S2C_SystemChat', { messageInfo: piece(1, { breakthrough_level: 3 }) });
    await player.swipe('right');
    await tell();
    expect(player.heard()).not.toContain('Bo');
    await player.wait(5000);
    expect(player.heard()).toBe('Bo has reached stage 3.');
    game.ChatManager.closeSystemNotice();
    await player.swipe('right');
    await tell();
    await player.openOver('PlotDialog', 1100010 as never);
    await player.wait(60_000);
    expect(player.heard()).not.toContain('Bo');
  });

  test('run across the screen once; what comes meanwhile only stands in the chat', async () => {
    const player = await Player.sighted();
    const tell = (level: number) =>
      say(player, 'S2C_SystemChat', { messageInfo: piece(1, { breakthrough_level: level }) });
    await tell(1);
    const box = banner() as Node;
    const [strip, label] = [box.find('Tips') as Node, box.find('Tips.Label') as Label];
    game.ChatManager.closeSystemNotice();
    // Now the way is as long as in the rules' example.
    strip.width = 500;
    Object.defineProperty(label, 'width', { get: () => 300, configurable: true });
    await player.wait(200);
    player.played();
    await tell(2);
    expect([box.visible, box.y, label.x, player.played()]).toEqual([true, 320, 500, []]);
    await player.wait(299);
    expect(label.x).toBe(500);
    await tell(3);
    expect(player.texts('TopUI.Chat.List_Chat').join()).toContain('stage 3');
    expect([label.text, player.played()]).toEqual(['Bo has reached stage 2.', ['news']]);
    await player.wait(3900);
    expect([label.x > -300, box.scale.x]).toEqual([true, 1]);
    await player.wait(400);
    expect([label.x, box.visible]).toEqual([-300, true]);
    await player.wait(100);
    expect([box.visible, game.ChatManager.isSystemNotice]).toEqual([false, false]);
  });

  test('stay away from stories, games and the guide', async () => {
    const player = await Player.blind();
    const tell = () => say(player, 'S2C_SystemChat', { messageInfo: piece(1) });
    await tell();
    player.heard();
    await player.openOver('PlotDialog', 1100010 as never);
    expect(banner()?.visible).toBe(false);
    await tell();
    expect(banner()?.visible).toBe(false);
    game.PanelManager.closeAllPanel();
    const guide = vi.spyOn(game.RookieManager, 'isRookie').mockReturnValue(true);
    await tell();
    expect(banner()?.visible).toBe(false);
    guide.mockRestore();
    await tell();
    expect(banner()?.visible).toBe(true);
    expect(game.ChatManager.worldChatList).toHaveLength(4);
  });
});

// ---- the town ----

describe('the town', () => {
  test('by sight: a line goes out, comes back, and shows as it was typed', async () => {
    const player = await Player.sighted();
    await player.tap('TopUI.Chat.OpenChatBtn');
    expect(player.texts('Main.Bg')).toEqual(['Quiet here. Say hello to the town!']);
    await write(player, '<br/>${0}');
    expect(player.asked('C2S_Chat')).toEqual({ chat_type: town, message: '<br/>${0}', target_role_id: 0 });
    expect([player.texts(LINES), player.texts('Main.Bg')]).toEqual([['Ann', '&lt;br/>${0}'], []]);
    expect([player.texts(INPUT), player.played().includes('said')]).toEqual([[], true]);
    await say(player, 'S2C_WorldChat', { messageInfo: line(MAPLE, 'Hello', 9e9) });
    const [mine, hers] = player.node(LINES).nodes as [Node, Node];
    expect([mine.find('HeadFrame')?.x, hers.find('HeadFrame')?.x]).toEqual([408, 10]);
    expect(mine.child(`Button_List_Head_${own()}`)?.visible).toBe(false);
    await player.tap(hers.child(`Button_List_Head_${MAPLE}`));
    expect([player.panel, player.texts().includes('Maple')]).toEqual(['FriendInfo', true]);
    await player.tap('FriendInfo.BackButton');
    expect([player.panel, player.node(LINES).nodes.length]).toEqual(['Chat', 2]);
    await player.tap('BackButton');
    expect(player.texts('TopUI.Chat.List_Chat')[1]).toContain('&lt;br/>${0}');
  });

  test('a line that would tear the list apart is drawn as one line', async () => {
    const player = await Player.sighted();
    await open(player);
    await say(player, 'S2C_WorldChat', { messageInfo: line(7, '\u0007a\r\n\n\u2028\u202eb\u2066👩‍🍳\n', 1) });
    expect(player.texts(LINES)).toEqual(['Cook 7', 'a b 👩‍🍳']);
  });

  test('by ear: the lines, the newest first, and the card of who wrote one', async () => {
    const player = await Player.blind();
    await act(player, (turn) => {
      turn.town.talk = [
        { from: MAPLE, text: 'Hello', time: turn.now - 2 },
        { from: PEPPER, text: '<br/>${0}', time: turn.now - 1 },
      ];
    });
    await open(player);
    expect(player.heard()).toBe('Chat,Town');
    await player.doubleTap();
    expect(player.heard()).toBe('What the town says');
    await player.doubleTap();
    expect(player.heard()).toBe("Pepper Pot: <br/>${0},Double tap for the player's card,Swipe left for earlier lines");
    await player.swipe('right');
    expect([player.heard(), player.played().at(-1)]).toEqual(['Pepper Pot: <br/>${0}', 'refuse']);
    await say(player, 'S2C_SystemChat', { messageInfo: piece(1) });
    await say(player, 'S2C_WorldChat', { messageInfo: line(7, 'Good day', 9e9) });
    await player.wait(5000);
    player.heard();
    // The news stand there when the channel opens anew.
    await player.swipe('right');
    expect(player.heard()).toBe('Cook 7: Good day');
    await player.swipe('left');
    await player.swipe('left');
    player.heard();
    await player.doubleTap();
    expect(player.panel).toBe('FriendInfo');
    await player.swipe('up');
    expect([player.panel, player.heard().split('\n').at(-1)]).toEqual(['Chat', 'Maple: Hello']);
    await player.swipe('up');
    expect(player.heard()).toBe('What the town says');
    await player.swipe('left');
    expect(player.heard()).toBe('Send');
  });

  test('by ear: the finger finds a line among others of the same player, and later ones follow it', async () => {
    const player = await Player.blind();
    const talk = (...texts: string[]) =>
      act(player, ({ town, now }) => void town.talk.push(...texts.map((text) => ({ from: MAPLE, text, time: now }))));
    await talk('one', 'two');
    await open(player);
    await player.doubleTap();
    await player.explore(player.node(LINES).nodes[1]?.child(`Button_List_Head_${MAPLE}`));
    expect(player.heard().split('\n').at(-1)).toBe('Maple: two');
    await talk('three');
    game.SenderService.C2S_GetWorldChatMessage();
    await player.wait(0);
    await player.swipe('right');
    expect(player.heard()).toBe('Maple: three');
  });

  test('a hundred lines: a new one takes the place of the oldest, and nothing moves', async () => {
    const player = await Player.blind();
    await say(player, 'S2C_GetWorldChatMessage', {
      message_list: from(1, 100).map((time) => line(7, `${time}`, time)),
    });
    await open(player);
    await player.doubleTap();
    await player.doubleTap();
    const panel = player.node('Main.HeadChat.ContentPanel') as ScrollPanel;
    expect([panel.scrollY > 5000, panel.scrollY]).toEqual([true, panel.endY]);
    panel.scrollTo(0, 900);
    const [oldest] = player.node(LINES).nodes;
    const focus = () => [game.PanelManager.curCtrl?.curIndex, game.PanelManager.curCtrl?.getTTS()];
    await say(player, 'S2C_WorldChat', { messageInfo: line(7, 'new', 101) });
    expect([focus(), panel.scrollY, player.node(LINES).nodes.length]).toEqual([[99, 'Cook 7: new'], 900, 100]);
    // Cells that have left the screen are used again.
    expect(player.node(LINES).nodes.at(-1) === oldest).toBe(true);
    game.PanelManager.curCtrl?.selectButton(40);
    const [, before] = focus();
    await say(player, 'S2C_WorldChat', { messageInfo: line(7, 'newer', 102) });
    expect(focus()).toEqual([39, before]);
  });

  test('opens at level 5; until then there are the news', async () => {
    const player = await Player.sighted({ level: 4 });
    await open(player);
    expect([player.texts('Main.Bg'), player.node(SEND).visible]).toEqual([
      ["No news yet. The town's good luck is told here."],
      false,
    ]);
    await player.wait(1000);
    player.played();
    await player.tap(tabs.town);
    expect([player.toasts(), player.texts('Main.Bg')]).toEqual([
      ['Opens at level 5'],
      ["No news yet. The town's good luck is told here."],
    ]);
    expect(player.played()).toEqual(['refuse']);
  });

  test('by ear it tells the level before it is chosen', async () => {
    const player = await Player.blind({ level: 4 });
    await open(player);
    expect(player.heard()).toBe('Chat,Town,opens at level 5');
  });

  test('can be shielded, and is heard again', async () => {
    const player = await Player.blind();
    await open(player);
    await player.doubleTap();
    await player.swipe('right');
    player.heard();
    await player.doubleTap();
    expect([player.heard(), player.toasts()]).toEqual(['This channel is muted now', ['This channel is muted now']]);
    await player.explore(SEND);
    player.heard();
    await player.doubleTap();
    expect([player.heard(), player.asked('C2S_Chat')]).toEqual(['This channel is muted. Unmute it first', undefined]);
    // Nothing can be done until that was said.
    player.played();
    await player.swipe('left');
    expect([player.heard(), player.played()]).toEqual(['', ['refuse']]);
    await player.wait(5000);
    await player.explore('Main.InputBox.ShieldBtn');
    expect(player.heard()).toMatch(/\nMute or unmute this channel,This channel is muted now$/);
    await player.doubleTap();
    expect(player.heard()).toBe('This channel is open again');
  });
});

describe('who writes', () => {
  test('waits between two lines, whatever the channel, and keeps one that is too long', async () => {
    const player = await Player.sighted();
    await befriend(player, MAPLE);
    for (const row of game.JsonTool.getExcelData('Talk')) Object.assign(row, { timeInterval: 10 });
    const refused = async (text: string) => {
      player.toasts();
      player.sent();
      await write(player, text);
      return [player.toasts().at(-1), player.sent(), player.texts(INPUT)];
    };
    await open(player);
    await write(player, 'Hello town');
    expect(player.sent()).toContain('C2S_Chat');
    await player.tap('BackButton');
    await open(player, letters, MAPLE);
    await player.wait(4000);
    expect(await refused('Hello Maple')).toEqual(['One moment, then write again', [], ['Hello Maple']]);
    await player.wait(6000);
    const long = 'x'.repeat(51);
    expect(await refused(long)).toEqual(['At most 50 characters at a time', [], [long]]);
    expect(await refused('')).toEqual(['Write something first', [], []]);
    await write(player, 'x'.repeat(50));
    expect(player.asked('C2S_Chat')).toEqual({ chat_type: letters, message: 'x'.repeat(50), target_role_id: MAPLE });
  });

  test('can say the same again as soon as the pause is over', async () => {
    const player = await Player.sighted();
    await befriend(player, MAPLE);
    await open(player, letters, MAPLE);
    player.sent();
    for (let i = 0; i < 2; i++) {
      await write(player, 'Ha ha');
      await player.wait(3000);
    }
    expect(player.sent()).toEqual(['C2S_Chat', 'C2S_Chat']);
  });

  test('by sight sends with Enter, and only then', async () => {
    const player = await Player.sighted();
    await open(player);
    for (const isEntered of [false, true]) {
      await player.tap(INPUT);
      player.sent();
      player.devices.type('Good evening', isEntered);
      expect(player.sent()).toEqual(isEntered ? ['C2S_Chat'] : []);
    }
  });

  test('by ear types into the field of the system', async () => {
    const player = await Player.blind();
    await open(player);
    await player.doubleTap();
    await swipeTo(player, 'Write a line');
    await player.doubleTap();
    player.devices.type('Good evening');
    await player.wait(0);
    expect(player.heard().split('\n').at(-1)).toBe('Send,Good evening');
    // Typed words can be changed. A phone's own field knows no limit.
    await swipeTo(player, 'Write a line');
    await player.doubleTap();
    expect(player.devices.field).toMatchObject({ text: 'Good evening', maxChars: 50 });
    player.devices.type('x'.repeat(70));
    expect(player.heard()).toMatch(/x,70 of 50 characters. Please shorten it$/);
    await swipeTo(player, 'Write a line');
    await player.doubleTap();
    player.devices.type('Good evening');
    await player.wait(0);
    await swipeTo(player, 'Emojis');
    await player.doubleTap();
    expect(player.heard()).toBe('Not open yet');
    await swipeTo(player, 'Send');
    await player.doubleTap();
    expect(player.asked('C2S_Chat')?.message).toBe('Good evening');
  });
});

// ---- letters ----

/** Somebody writes to the player. */
const letterFrom = (player: Player, id: number, text: string) =>
  act(player, (turn) => {
    turn.role.chat.answers.push({ channel: letters, from: id, text, time: turn.now });
    turn.catchUp();
  });

async function showCard(player: Player, targetId = MAPLE): Promise<void> {
  player.heard();
  game.SenderService.C2S_Role_Detail({ targetId });
  await player.wait(500);
}

describe('letters', () => {
  test('by sight: what shows has been seen, what comes from others gets a dot', async () => {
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
    // With the next start of the game the server tells all letters again.
    game.PanelManager.closeAllPanel();
    game.SenderService.C2S_GetPrivateChatMessage();
    await player.wait(500);
    expect(game.ChatManager.hasNewMessage()).toBe(false);
  });

  test('that came while the connection was gone are new; so is what the town said', async () => {
    const player = await Player.sighted();
    player.servers.game.refuseCalls(1000);
    player.servers.game.close();
    await letterFrom(player, MAPLE, 'Hello');
    await act(player, ({ town, now }) => void town.talk.push({ from: PEPPER, text: 'Hello all', time: now }));
    expect(dot()).toBe(false);
    await player.wait(5000);
    expect([dot(), game.ChatManager.getFriendChatInfo(MAPLE).isNew]).toEqual([true, true]);
    expect(player.texts('TopUI.Chat.List_Chat').join()).toContain('Hello all');
  });

  test('that came just before the connection was lost come once more, and show once', async () => {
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

  test('by ear: only who has heard the letters has seen them', async () => {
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
    await player.swipe('up');
    await player.swipe('up');
    expect(player.heard()).toBe('Read the letters\nLetters with Maple');
    // The next one follows where it was.
    await player.swipe('right');
    expect(player.heard()).toBe('Letters with Pepper Pot,new letter');
    await player.doubleTap();
    expect(player.texts(LINES)).toEqual(['Pepper Pot', 'Soup is ready']);
  });

  test('begin on the card of a friend', async () => {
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

  test('of two players who become friends: by name, as one line, and on whatever screen the other one is', async () => {
    const player = await Player.blind();
    player.servers.game.act('bob', place({ avatar: 101, name: 'Bob', career: 102, level: 12 }));
    const bob = new Client(player.servers.connect(), () => player.wait(0));
    await bob.ask('C2S_EnterGameRequest', { platform_id: 'bob', server_id: 1 });
    const bobId = bob.got('S2C_RoleInfoResponse')?.role_id ?? 0;
    game.SenderService.C2S_Friend_Apply({ targetId: bobId });
    await player.wait(0);
    // The player doesn't hear that he says yes.
    await bob.ask('C2S_Friend_Agree', { targetId: own(), agree: 1 });
    await open(player);
    await showCard(player, bobId);
    await swipeTo(player, 'Chat');
    await player.doubleTap();
    await player.doubleTap();
    await swipeTo(player, 'Letters with Bob');

    game.PanelManager.openPanel('Friend', [], 'MainUI', []);
    await player.wait(500);
    await bob.ask('C2S_Chat', { chat_type: letters, message: 'Soup\n\n\nis\u202e<b>ready', target_role_id: own() });
    await player.swipe('down');
    await swipeTo(player, 'Chat, new letter');
    expect(game.ChatManager.getFriendChatInfo(bobId)).toMatchObject({
      name: 'Bob',
      contentList: [{ content: 'Soup is <b>ready' }],
    });
  });

  test('of somebody who was blocked on the card are gone, also when the player comes again', async () => {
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
  });

  test('are deleted after a question: by the server, or at once when there are none', async () => {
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

  test('that come while the player thinks about it are deleted by the server, too', async () => {
    const player = await Player.sighted();
    await befriend(player, PEPPER);
    await open(player, letters, PEPPER);
    await player.tap(`${STRIP}.0.Button_List_2_Delete`);
    await letterFrom(player, PEPPER, 'Hello');
    await player.tap('TextBox.Confirm');
    expect(player.asked('C2S_DelPrivateChatMessage')).toEqual({ targetId: PEPPER });
  });

  test('the list of blocked players lies over them; by ear only if there are any', async () => {
    const player = await Player.blind();
    await open(player, letters);
    player.heard();
    await player.explore('Main.InputBox.ShieldBtn');
    expect(player.heard().split('\n').at(-1)).toBe('Blocked players: 0 of 50');
    await player.doubleTap();
    expect([player.heard(), player.panel]).toEqual(['You have blocked nobody', 'Chat']);
    await act(player, ({ role }) => void role.friends.blocked.push(MAPLE));
    await player.doubleTap();
    expect(player.panel).toBe('Blacklist');
    player.heard();
    await player.swipe('up');
    expect([player.panel, player.heard()]).toEqual(['Chat', 'Blocked players: 1 of 50']);
  });

  test('friends are one step away, and the way back leads to the letters', async () => {
    const player = await Player.sighted();
    await letterFrom(player, MAPLE, 'Hello');
    await letterFrom(player, PEPPER, 'Soup is ready');
    await open(player, letters, MAPLE);
    await player.tap('Main.FriendBox.OpenFriendBtn');
    expect(player.panel).toBe('Friend');
    await player.tap('BackButton');
    expect([player.panel, player.texts(LINES)]).toEqual(['Chat', ['Maple', 'Hello']]);
  });
});
