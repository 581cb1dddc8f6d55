import { onTestFinished } from 'vitest';
import { whole } from '../../../server/turn/messages.ts';
import { game } from '../../../src/core/game.ts';
import { stage, type TextInput, useRandom } from '../../../src/engine/index.ts';
import type { Answers, chatMessage, systemMessage } from '../../../src/net/proto.gen.ts';
import { CHANNEL } from '../../../src/rules/chat.ts';
import type { Player } from '../../harness/player.ts';

export const { town, letters } = CHANNEL;

/** One of the townspeople. */
export const JUNIPER = 1004;

export const INPUT = 'Main.InputBox.InputBg.TextInput';
export const LINES = 'Main.HeadChat.ContentPanel.ContentBox';
export const SEND = 'Main.InputBox.SendBtn';
export const tabs = {
  letters: 'List_1.0.Button_List_1',
  news: 'List_1.1.Button_List_1',
  town: 'List_1.2.Button_List_1',
};

/** The townspeople keep silent unless a test lets them speak. */
export function hush(): void {
  useRandom(() => 0.99);
  onTestFinished(() => useRandom());
}

export const own = () => game.RoleManager.getRoleId();

export const line = (role_id: number, message: string, sendTs: number, more: Partial<chatMessage> = {}): chatMessage =>
  whole<chatMessage>('chatMessage', { role_id, role_name: `Cook ${role_id}`, message, sendTs, ...more });

/** The server sends this message. Fields that are left out are 0 or empty. */
export async function say<K extends keyof Answers>(
  player: Player,
  name: K,
  record: Partial<Answers[K]> = {},
): Promise<void> {
  player.servers.game.say(name, record);
  await player.wait(0);
}

/** Makes these people friends of the player, and lets the client know. */
export async function befriend(player: Player, ...ids: number[]): Promise<void> {
  await player.change(({ role }) => void role.friends.list.push(...ids));
  game.SenderService.C2S_Friend_List();
  await player.wait(0);
}

export async function open(player: Player, ...args: number[]): Promise<void> {
  await player.goTo('Chat', args as []);
  await player.wait(500);
  if (player.panel !== 'Chat') throw new Error(`${player.panel} is in front`);
}

export async function write(player: Player, text: string): Promise<void> {
  (player.node(INPUT) as TextInput).text = text;
  await player.tap(SEND);
}

export const stored = <T>(player: Player, list: '_WorldChatList_' | '_FriendChatList_', role = own()): T[] =>
  JSON.parse(player.devices.stored.get(`${list}1_${role}`) ?? 'null');

export const from = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, i) => first + i);

export const dot = () => stage.find('root.Scene2D.Canvas.MainUIView.TopUI.Chat.RedPoint')?.visible;

export const piece = (system_message_cfg_id: number, more: Partial<systemMessage> = {}) =>
  whole<systemMessage>('systemMessage', { system_message_cfg_id, target_role_name: 'Bo', send_time: 50, ...more });
