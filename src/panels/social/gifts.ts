import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { spoken, text } from '../../core/words.ts';
import type { FriendData } from '../../managers/social/FriendManager.ts';
import { GiftState, sendsADay, takesADay } from '../../rules/friends.ts';
import { PRIVILEGE } from '../../rules/privileges.ts';

// The daily gifts between friends.

export const sendLimit = (): number => sendsADay(game.ActivityManager.getPrivilegeFuncInfo(PRIVILEGE.sends));
export const takeLimit = (): number => takesADay(game.ActivityManager.getPrivilegeFuncInfo(PRIVILEGE.takes));

/** A privilege may have ended after its gifts were sent. */
const sendsLeft = (): number => Math.max(0, sendLimit() - game.FriendManager.daySendCoinCount);
const takesLeft = (): number => Math.max(0, takeLimit() - game.FriendManager.dayReciveCoinCount);

/** The number of gifts that wait and can be taken today. */
export const giftsToTake = (): number =>
  Math.min(
    takesLeft(),
    game.FriendManager.getReciveCoinList().filter(({ state }) => state === GiftState.Waiting).length,
  );

export const hasSent = ({ roleId }: FriendData): boolean =>
  game.FriendManager.getSendCoinList().some(({ id }) => id === roleId);

/** The number of friends who can still get a gift today. */
export const giftsToSend = (): number =>
  Math.min(sendsLeft(), game.FriendManager.getFriendList().filter((friend) => !hasSent(friend)).length);

const hasGift = ({ roleId }: FriendData, wanted: GiftState): boolean =>
  game.FriendManager.getReciveCoinList().some(({ id, state }) => id === roleId && state === wanted);

/** Whether a gift of this friend waits, and can be taken today. */
export const canTakeFrom = (friend: FriendData): boolean => giftsToTake() > 0 && hasGift(friend, GiftState.Waiting);

function refuseSend(ctrl: PanelControl, shown: number, said: number): void {
  ctrl.refuse(text(shown), [spoken(said), spoken(Say.canSendMore, sendsLeft())].join(','));
}

function refuseTake(ctrl: PanelControl, shown: number, said: number): void {
  ctrl.refuse(text(shown), [spoken(said), spoken(Say.canCollectMore, takesLeft())].join(','));
}

export function sendGift(ctrl: PanelControl, friend: FriendData): void {
  if (!sendsLeft()) refuseSend(ctrl, Show.enoughForToday, Say.allGiftsSent);
  else if (hasSent(friend)) refuseSend(ctrl, Show.giftAlreadySent, Say.giftAlreadySent);
  else game.SenderService.C2S_Friend_SendCoin({ targetId: friend.roleId });
}

export function takeGift(ctrl: PanelControl, friend: FriendData): void {
  if (!takesLeft()) refuseTake(ctrl, Show.enoughForToday, Say.allGiftsCollected);
  else if (hasGift(friend, GiftState.Waiting)) game.SenderService.C2S_Friend_ReciveCoin({ targetId: friend.roleId });
  else if (hasGift(friend, GiftState.Taken)) refuseTake(ctrl, Show.noGiftsToCollect, Say.giftAlreadyCollected);
  else ctrl.refuse(text(Show.noGiftsToCollect), spoken(Say.noGiftsToCollect));
}

/** The server finds out which friends are meant. */
const everybody = () => ({
  id_list: game.FriendManager.getFriendList()
    .map(({ roleId }) => roleId)
    .join(),
});

export function sendAll(ctrl: PanelControl): void {
  if (giftsToSend()) game.SenderService.C2S_Friend_BatchSendCoin(everybody());
  else if (sendsLeft()) refuseSend(ctrl, Show.giftAlreadySent, Say.allFriendsHaveGifts);
  else refuseSend(ctrl, Show.enoughForToday, Say.allGiftsSent);
}

export function takeAll(ctrl: PanelControl): void {
  if (giftsToTake()) game.SenderService.C2S_Friend_BatchGetCoin(everybody());
  else if (takesLeft()) refuseTake(ctrl, Show.noGiftsToCollect, Say.noGiftsToCollect);
  else refuseTake(ctrl, Show.enoughForToday, Say.allGiftsCollected);
}
