import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { errorText, spoken, text } from '../../core/words.ts';
import { APPLICATIONS, MOST_FRIENDS } from '../../rules/friends.ts';

export const hasAllFriends = (): boolean => game.FriendManager.getFriendList().length >= MOST_FRIENDS;

export const isFriend = ({ roleId }: { readonly roleId: number }): boolean =>
  game.FriendManager.getFriendData(roleId).roleId !== undefined;

/** Requests a friendship, or tells why that isn't possible. */
export function askForFriendship(ctrl: PanelControl, targetId: number): void {
  const friends = game.FriendManager;
  if (isFriend({ roleId: targetId })) ctrl.refuse(text(Show.alreadyFriends), spoken(Say.alreadyFriends));
  else if (hasAllFriends()) ctrl.refuse(text(Show.friendListFull), spoken(Say.friendListFull));
  else if (friends.applyCount >= APPLICATIONS)
    ctrl.refuse(text(Show.requestsUsedUp, APPLICATIONS), spoken(Say.requestsUsedUp, APPLICATIONS));
  else game.SenderService.C2S_Friend_Apply({ targetId });
}

/** Tells that the request was sent. */
export function tellAsked(sound: number): void {
  game.SoundManager.playEffectById(sound);
  game.TipsManager.showTip(Show.requestSent);
  game.TTSManager.publicTTS(Say.requestSent);
}

/** By ear the lists change unnoticed: tells that the other player has accepted or ended a friendship. */
export function tellFriendship(ctrl: PanelControl, player: { readonly roleId: number }): void {
  const words = isFriend(player) ? spoken(Say.friendsNow) : errorText(215);
  const tell = () => ctrl.isInFront && game.TTSManager.TTSSpeak(words);
  game.TTSManager.whenQuiet(tellFriendship, tell);
}

/** Errors that only panels about friends show. */
const refusals: Readonly<Record<number, readonly [shown: Show, said: Say]>> = {
  101: [Show.noRoomForFriend, Say.noRoomForFriend],
  105: [Show.nobodyToRecommend, Say.nobodyHere],
  112: [Show.theirFriendListFull, Say.theirFriendListFull],
};

export function showRefusal(ctrl: PanelControl, code: number): void {
  const [shown, said] = refusals[code] ?? [];
  if (shown && said && !game.WebSocketManager.isToldAgain) ctrl.refuse(text(shown), spoken(said));
}
