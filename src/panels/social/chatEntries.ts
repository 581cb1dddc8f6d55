import { game } from '../../core/game.ts';
import { entry, type FocusItem, spoken, text } from '../../core/words.ts';
import { escapeText, type TextInput } from '../../engine/index.ts';
import type { ChatMessage, FriendChatInfo } from '../../managers/social/chatHistory.ts';
import { CHANNEL } from '../../rules/chat.ts';
import { MOST_BLOCKED } from '../../rules/friends.ts';
import { typedEntry } from '../shared/typeByEar.ts';
import { HEAD } from './ChatLines.ts';
import { isShielded } from './ChatMethod.ts';

export const channelEntries = (): FocusItem[] =>
  game.JsonTool.getExcelData('Talk').map((channel) => {
    const [level = 0] = game.RoleManager.checkCondition(channel) ? channel.functionParam : [];
    const words = [text(channel.nameId), ...(level ? [spoken(10292, level)] : [])];
    return { ...entry('Button_List_1', ...words), data: channel };
  });

const writing = (field: TextInput): FocusItem[] => [
  typedEntry(field, 'TextInput_SendMessage', spoken(10456)),
  ...(game.LoginManager.isReview ? [] : [entry('ExpressionBtn', spoken(10451))]),
  typedEntry(field, 'SendBtn', spoken(10487)),
];

/** The picture shows whether a channel is hidden; this entry says so. */
const shield = (channel: number): FocusItem => ({
  get TTS() {
    return spoken(10448) + (isShielded(channel) ? `,${spoken(10449)}` : '');
  },
  gameObj: { name: 'ShieldBtn' },
});

export const townMenu = (field: TextInput): FocusItem[] => [
  entry('WorldChatButton', spoken(10446)),
  shield(CHANNEL.town),
  ...writing(field),
];

export const newsMenu = (): FocusItem[] => [entry('SystemChatButton', spoken(10620)), shield(CHANNEL.news)];

/** The words are made when they are spoken, because letters come and are read meanwhile. */
const conversation = (letters: FriendChatInfo): FocusItem => ({
  get TTS() {
    const name = spoken(10455, escapeText(letters.name));
    return letters.isNew ? `${name},${spoken(10550)}` : name;
  },
  gameObj: { name: 'Button_List_2' },
  data: letters,
});

export const lettersMenu = (conversations: readonly FriendChatInfo[]): FocusItem[] => [
  entry('OpenFriendBtn', spoken(10454)),
  {
    get TTS() {
      return spoken(10457) + spoken(10556, MOST_BLOCKED, game.FriendManager.getBlacklist().length);
    },
    gameObj: { name: 'ShieldBtn' },
  },
  ...conversations.map(conversation),
];

export const conversationMenu = (field: TextInput, canWrite: boolean): FocusItem[] => [
  entry('FriendChatButton', spoken(10496)),
  ...(canWrite ? writing(field) : []),
  entry('Button_List_2_Delete', spoken(10458)),
];

/** In the town's channel a player's line opens their card. */
export const lineEntry = (line: ChatMessage): FocusItem => ({
  TTS: line.type
    ? [spoken(11501), escapeText(line.content)].join(',')
    : spoken(10489, escapeText(line.name), '', escapeText(line.content)),
  gameObj: { name: line.type ? 'ChatContent_Text' : `${HEAD}${line.roleId}` },
  data: line,
  about: line,
});
