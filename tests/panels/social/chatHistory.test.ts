import { beforeEach, describe, expect, test, vi } from 'vitest';
import { whole } from '../../../server/turn/messages.ts';
import { game } from '../../../src/core/game.ts';
import type { ChatMessage, FriendChatInfo } from '../../../src/managers/social/chatHistory.ts';
import { Player } from '../../harness/player.ts';
import { from, hush, line, own, say, stored } from './talk.ts';
import '../../harness/exact.ts';

beforeEach(hush);

const seconds = (lines: readonly { sendTime: number }[]) => lines.map(({ sendTime }) => sendTime / 1000);

describe('the chat history on the device', () => {
  test('is merged with the history on the server: each message once, and only the newest hundred', async () => {
    const player = await Player.sighted();
    await say(player, 'S2C_GetWorldChatMessage', { message_list: from(1, 60).map((time) => line(7, 'Hi', time)) });
    await say(player, 'S2C_GetWorldChatMessage', { message_list: from(41, 130).map((time) => line(7, 'Hi', time)) });
    expect(seconds(game.ChatManager.worldChatList)).toEqual(from(31, 130));
    expect(stored(player, '_WorldChatList_')).toEqual(game.ChatManager.worldChatList);
    await say(player, 'S2C_WorldChat', { messageInfo: line(8, 'Hi', 131) });
    expect(seconds(stored<ChatMessage>(player, '_WorldChatList_'))).toEqual(from(32, 131));

    // Two different messages of the same second are both kept.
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

  test.each(['{', '{}', '[1,{"contentList":[null]}]'])('is ignored if it is damaged: %s', async (damage) => {
    const player = await Player.sighted();
    for (const list of ['_WorldChatList_', '_FriendChatList_']) player.devices.stored.set(`${list}1_${own()}`, damage);
    await say(player, 'S2C_GetWorldChatMessage', { message_list: [line(7, 'Hi', 1)] });
    const peer = { ...whole<FriendChatInfo>('privateMessage'), role_id: 7, messagelist: [line(7, 'Hi', 1)] };
    await say(player, 'S2C_GetPrivateChatMessage', { message_list: [peer as never] });
    expect([game.ChatManager.worldChatList.length, game.ChatManager.friendChatList.length]).toEqual([1, 1]);
  });

  test('is kept when a new message arrives before the history from the server', async () => {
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

  test('loses a conversation that the server no longer has', async () => {
    const player = await Player.sighted();
    await say(player, 'S2C_PrivateChat', { messageInfo: line(7, 'Hi', 5) });
    expect(stored(player, '_FriendChatList_')).toMatchObject([{ roleId: 7, lastSendTime: 5000, isNew: true }]);
    await say(player, 'S2C_GetPrivateChatMessage');
    expect([game.ChatManager.friendChatList, stored(player, '_FriendChatList_')]).toEqual([[], []]);
  });
});
