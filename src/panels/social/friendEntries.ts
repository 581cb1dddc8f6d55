import { game } from '../../core/game.ts';
import { entry, type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import type { TextInput } from '../../engine/index.ts';
import type { FriendData } from '../../managers/social/FriendManager.ts';
import { isFriend } from '../shared/friendship.ts';
import { typedEntry } from '../shared/typeByEar.ts';
import { NOBODY_FOUND, playerSpoken, visitSpoken } from './players.ts';

// The spoken entries of friends, and of players who may become friends.

/** The three tabs, in the order of `Tab`. */
export const tabEntries = (): FocusItem[] =>
  [10386, 10388, 10387].map((words, index) => rowEntry('Button_List_A11y_1', index, index, spoken(words)));

export const myMenu = (): FocusItem[] => [
  entry('MyFriendButton', spoken(10389)),
  entry('SendAndReceiveButton', spoken(10390)),
];

export const giftMenu = (): FocusItem[] => [entry('ReceiveAllBtn', spoken(10391)), entry('SendAllBtn', spoken(10392))];

export const newMenu = (): FocusItem[] => [
  entry('ApplyFriendButton', spoken(10406)),
  entry('FindFriendButton', spoken(10407)),
  entry('RecommendFriendButton', spoken(10408)),
];

const listed = (players: readonly FriendData[], name: string, words = playerSpoken): FocusItem[] =>
  players.map((player, index) => ({ ...rowEntry(name, index, player, words(player)), about: player.roleId }));

export const friendEntries = (): FocusItem[] => listed(game.FriendManager.getFriendList(), 'Button_List_A11y_MyFriend');

export const applicantEntries = (): FocusItem[] =>
  listed(game.FriendManager.getApplyList(), 'Button_List_A11y_ApplyFriend');

export const recommendedEntries = (): FocusItem[] =>
  listed(game.FriendManager.getRecommendList(), 'Button_List_A11y_RecommendFriend', (player) =>
    [playerSpoken(player), visitSpoken(player)].join(','),
  );

/** `found` is undefined before the first search. */
export const searchEntries = (field: TextInput, found?: readonly FriendData[]): FocusItem[] => [
  typedEntry(field, 'TextInput_FindFriend', spoken(10462)),
  typedEntry(field, 'FindBtn', spoken(10463), ...(found?.length === 0 ? [text(NOBODY_FOUND)] : [])),
  ...listed(found ?? [], 'Button_List_A11y_RecommendFriend'),
];

/** The actions for a player: names of buttons, with their words. */
const choices =
  (...buttons: readonly (readonly [name: string, words: number])[]) =>
  (player: FriendData): FocusItem[] =>
    buttons.map(([name, words]) => ({ ...entry(name, spoken(words)), data: player, about: name }));

const card = ['Button_List_2_Head', 10405] as const;

export const friendChoices = choices(['Button_List_2_Receive', 10403], ['Button_List_2_Send', 10404], card);
export const applicantChoices = choices(['Button_List_3_Yes', 10410], ['Button_List_3_No', 10411], card);
const strangerButtons = choices(['Button_List_3_Add', 10388], card);
const cardAlone = choices(card);

/** A search finds friends, too. */
export const strangerChoices = (player: FriendData): FocusItem[] =>
  (isFriend(player) ? cardAlone : strangerButtons)(player);
