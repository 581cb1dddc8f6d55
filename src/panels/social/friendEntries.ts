import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { entry, type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import type { TextInput } from '../../engine/index.ts';
import type { FriendData } from '../../managers/social/FriendManager.ts';
import { isFriend } from '../shared/friendship.ts';
import { typedEntry } from '../shared/typeByEar.ts';
import { playerSpoken, visitSpoken } from './players.ts';

// The spoken entries of friends, and of players who may become friends.

/** The three tabs, in the order of `Tab`. */
export const tabEntries = (): FocusItem[] =>
  [Say.myFriends, Say.addFriend, Say.friendsShop].map((words, index) =>
    rowEntry('Button_List_A11y_1', index, index, spoken(words)),
  );

export const myMenu = (): FocusItem[] => [
  entry('MyFriendButton', spoken(Say.friendList)),
  entry('SendAndReceiveButton', spoken(Say.giftsForEverybody)),
];

export const giftMenu = (): FocusItem[] => [
  entry('ReceiveAllBtn', spoken(Say.collectAllGifts)),
  entry('SendAllBtn', spoken(Say.sendEverybodyGifts)),
];

export const newMenu = (): FocusItem[] => [
  entry('ApplyFriendButton', spoken(Say.friendRequests)),
  entry('FindFriendButton', spoken(Say.findPlayer)),
  entry('RecommendFriendButton', spoken(Say.recommendedPlayers)),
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
  typedEntry(field, 'TextInput_FindFriend', spoken(Say.typeNameOrNumber)),
  typedEntry(field, 'FindBtn', spoken(Say.find), ...(found?.length === 0 ? [text(Show.nobodyFound)] : [])),
  ...listed(found ?? [], 'Button_List_A11y_RecommendFriend'),
];

/** The actions for a player: names of buttons, with their words. */
const choices =
  (...buttons: readonly (readonly [name: string, words: number])[]) =>
  (player: FriendData): FocusItem[] =>
    buttons.map(([name, words]) => ({ ...entry(name, spoken(words)), data: player, about: name }));

const card = ['Button_List_2_Head', Say.playerCard] as const;

export const friendChoices = choices(
  ['Button_List_2_Receive', Say.collectGift],
  ['Button_List_2_Send', Say.sendGift],
  card,
);
export const applicantChoices = choices(['Button_List_3_Yes', Say.accept], ['Button_List_3_No', Say.decline], card);
const strangerButtons = choices(['Button_List_3_Add', Say.addFriend], card);
const cardAlone = choices(card);

/** A search finds friends, too. */
export const strangerChoices = (player: FriendData): FocusItem[] =>
  (isFriend(player) ? cardAlone : strangerButtons)(player);
