import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';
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
    const words = [text(channel.nameId), ...(level ? [spoken(Say.opensAtLevel, level)] : [])];
    return { ...entry('Button_List_1', ...words), data: channel };
  });

const writing = (field: TextInput): FocusItem[] => [
  typedEntry(field, 'TextInput_SendMessage', spoken(Say.writeLine)),
  ...(game.LoginManager.isReview ? [] : [entry('ExpressionBtn', spoken(Say.emojis))]),
  typedEntry(field, 'SendBtn', spoken(Say.send)),
];

/** The picture shows whether a channel is hidden; this entry says so. */
const shield = (channel: number): FocusItem => ({
  get TTS() {
    return spoken(Say.muteOrUnmute) + (isShielded(channel) ? `,${spoken(Say.channelMuted)}` : '');
  },
  gameObj: { name: 'ShieldBtn' },
});

export const townMenu = (field: TextInput): FocusItem[] => [
  entry('WorldChatButton', spoken(Say.townTalk)),
  shield(CHANNEL.town),
  ...writing(field),
];

export const newsMenu = (): FocusItem[] => [entry('SystemChatButton', spoken(Say.townNews)), shield(CHANNEL.news)];

/** The words are made when they are spoken, because letters come and are read meanwhile. */
const conversation = (letters: FriendChatInfo): FocusItem => ({
  get TTS() {
    const name = spoken(Say.lettersWith, escapeText(letters.name));
    return letters.isNew ? `${name},${spoken(Say.newLetter)}` : name;
  },
  gameObj: { name: 'Button_List_2' },
  data: letters,
});

export const lettersMenu = (conversations: readonly FriendChatInfo[]): FocusItem[] => [
  entry('OpenFriendBtn', spoken(Say.friends)),
  {
    get TTS() {
      return (
        spoken(Say.blockedPlayers) + spoken(Say.blockedCount, MOST_BLOCKED, game.FriendManager.getBlacklist().length)
      );
    },
    gameObj: { name: 'ShieldBtn' },
  },
  ...conversations.map(conversation),
];

export const conversationMenu = (field: TextInput, canWrite: boolean): FocusItem[] => [
  entry('FriendChatButton', spoken(Say.readLetters)),
  ...(canWrite ? writing(field) : []),
  entry('Button_List_2_Delete', spoken(Say.deleteLetters)),
];

/** In the town's channel a player's line opens their card. */
export const lineEntry = (line: ChatMessage): FocusItem => ({
  TTS: line.type
    ? [spoken(Say.news), escapeText(line.content)].join(',')
    : spoken(Say.chatLine, escapeText(line.name), '', escapeText(line.content)),
  gameObj: { name: line.type ? 'ChatContent_Text' : `${HEAD}${line.roleId}` },
  data: line,
  about: line,
});
