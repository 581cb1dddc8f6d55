import { beforeEach, describe, expect, test } from 'vitest';
import { whole } from '../../../server/turn/messages.ts';
import { game } from '../../../src/core/game.ts';
import type { Node, ScrollPanel } from '../../../src/engine/index.ts';
import type { friendInfo } from '../../../src/net/proto.gen.ts';
import { expectConsole } from '../../harness/console.ts';
import { Player } from '../../harness/player.ts';
import { MAPLE, PEPPER } from '../../harness/things.ts';
import { swipeTo } from '../main/town.ts';
import {
  befriend,
  from,
  hush,
  INPUT,
  LINES,
  letters,
  line,
  open,
  own,
  piece,
  SEND,
  say,
  tabs,
  town,
  write,
} from './talk.ts';
import '../../harness/exact.ts';

beforeEach(hush);

describe('the town channel', () => {
  test('by sight: a message is sent, and shows as it was typed', async () => {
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

  test('by sight: a tap on the chat on the main screen leads to a new letter, or to the town if its lines are newer', async () => {
    const player = await Player.sighted();
    await befriend(player, MAPLE);
    await say(player, 'S2C_PrivateChat', { messageInfo: line(MAPLE, 'Our secret', 50, { target_role_id: own() }) });
    await player.tap('TopUI.Chat.OpenChatBtn');
    await write(player, 'I keep it');
    expect(player.asked('C2S_Chat')).toMatchObject({ chat_type: letters, target_role_id: MAPLE });
    await player.tap('BackButton');
    await say(player, 'S2C_WorldChat', { messageInfo: line(MAPLE, 'Who has fish?', 9e9) });
    await player.tap('TopUI.Chat.OpenChatBtn');
    await player.wait(10_000);
    await write(player, 'I do');
    expect(player.asked('C2S_Chat')).toMatchObject({ chat_type: town });
  });

  test('a message with line breaks and control characters is shown on one line', async () => {
    const player = await Player.sighted();
    await open(player);
    await say(player, 'S2C_WorldChat', { messageInfo: line(7, '\u0007a\r\n\n\u2028\u202eb\u2066👩‍🍳\n', 1) });
    expect(player.texts(LINES)).toEqual(['Cook 7', 'a b 👩‍🍳']);
  });

  test('messages of blocked players are not shown, neither old nor new ones', async () => {
    const player = await Player.sighted();
    await say(player, 'S2C_Friend_GetBlackList', { blackList: [whole<friendInfo>('friendInfo', { roleId: 8 })] });
    await say(player, 'S2C_WorldChat', { messageInfo: line(8, 'Hey!', 1) });
    await say(player, 'S2C_WorldChat', { messageInfo: line(7, 'Hello', 2) });
    await open(player);
    await say(player, 'S2C_WorldChat', { messageInfo: line(8, 'HEY!', 3) });
    expect(player.texts(LINES)).toEqual(['Cook 7', 'Hello']);
  });

  test('by ear: the newest message is read first, and a double tap opens the card of its writer', async () => {
    const player = await Player.blind();
    await player.change((turn) => {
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
    // The news joins the list only when the channel is opened again.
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

  test('by ear: news offers no player card, and a double tap repeats it', async () => {
    const player = await Player.blind();
    await say(player, 'S2C_SystemChat', { messageInfo: piece(1) });
    await open(player);
    for (const _ of ['Town', 'What the town says']) await player.doubleTap();
    expect(player.heard()).toMatch(/\nNews,[^,]+,Swipe left for earlier lines$/);
    await player.doubleTap();
    expect(player.heard()).toMatch(/^News,[^,]+$/);
  });

  test('by ear: touch exploration tells messages of the same player apart, and the next swipe goes on from there', async () => {
    const player = await Player.blind();
    const talk = (...texts: string[]) =>
      player.change(({ town, now }) => void town.talk.push(...texts.map((text) => ({ from: MAPLE, text, time: now }))));
    await talk('one', 'two');
    await open(player);
    await player.doubleTap();
    await player.explore(player.node(LINES).nodes[0]?.child('Content'));
    expect(player.heard().split('\n').at(-1)).toBe('Maple: one');
    await player.explore(player.node(LINES).nodes[1]?.child(`Button_List_Head_${MAPLE}`));
    expect(player.heard().split('\n').at(-1)).toBe('Maple: two');
    await talk('three');
    game.SenderService.C2S_GetWorldChatMessage();
    await player.wait(0);
    await player.swipe('right');
    expect(player.heard()).toBe('Maple: three');
  });

  test('with a hundred messages, a new one replaces the oldest, and neither the view nor the focus moves', async () => {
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

  test('opens at level 5; until then the chat shows only the news', async () => {
    const player = await Player.sighted({ level: 4 });
    await open(player);
    expect([player.texts('Main.Bg'), player.node(SEND).visible]).toEqual([
      ["Nothing yet. The town's good news is told here."],
      false,
    ]);
    await player.wait(1000);
    player.played();
    await player.tap(tabs.town);
    expect([player.toasts(), player.texts('Main.Bg')]).toEqual([
      ['Opens at level 5'],
      ["Nothing yet. The town's good news is told here."],
    ]);
    expect(player.played()).toEqual(['refuse']);
  });

  test('by ear: says at which level it opens', async () => {
    const player = await Player.blind({ level: 4 });
    await open(player);
    expect(player.heard()).toBe('Chat,Town,opens at level 5');
  });

  test('by ear: can be muted, then refuses new messages, and can be unmuted', async () => {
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

describe('a new message', () => {
  test('is refused too soon after the last one in any channel, or if it is too long, and stays in the field', async () => {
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
    expect(await refused('Hello Maple')).toEqual(['Wait a moment, then write again', [], ['Hello Maple']]);
    await player.wait(6000);
    const long = 'x'.repeat(51);
    expect(await refused(long)).toEqual(['At most 50 characters at a time', [], [long]]);
    expect(await refused('')).toEqual(['Write something first', [], []]);
    await write(player, 'x'.repeat(50));
    expect(player.asked('C2S_Chat')).toEqual({ chat_type: letters, message: 'x'.repeat(50), target_role_id: MAPLE });
  });

  test('is complete once it shows in the chat, whatever else the server replies', async () => {
    const player = await Player.sighted();
    await befriend(player, MAPLE);
    await open(player, letters, MAPLE);
    for (let i = 0; i < 2; i++) {
      player.servers.game.hold('S2C_Chat');
      await write(player, 'Ha ha');
      await player.wait(3000);
    }
    expect([player.texts(LINES), game.WebSocketManager.isWaiting]).toEqual([['Ann', 'Ha ha', 'Ann', 'Ha ha'], false]);
    expectConsole('"error_code":');
    player.servers.game.say('S2C_ErrorResponse', { error_code: 204 });
    await player.wait(1000);
    expect(player.texts(INPUT)).toEqual([]);
  });

  test('can repeat the last one as soon as the pause is over', async () => {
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

  test('by sight: is sent by Enter, but not by leaving the field', async () => {
    const player = await Player.sighted();
    await open(player);
    for (const isEntered of [false, true]) {
      await player.tap(INPUT);
      player.sent();
      player.devices.type('Good evening', isEntered);
      expect(player.sent()).toEqual(isEntered ? ['C2S_Chat'] : []);
    }
  });

  test('by ear: is typed into the text field of the system, which says when it is too long', async () => {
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
