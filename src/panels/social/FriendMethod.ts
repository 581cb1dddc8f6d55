import { game } from '../../core/game.ts';
import { Picture, Show } from '../../core/named.gen.ts';
import { fill, nothing, PanelMethod } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { text } from '../../core/words.ts';
import type { FriendData } from '../../managers/social/FriendManager.ts';
import { MOST_FRIENDS } from '../../rules/friends.ts';
import { isFriend } from '../shared/friendship.ts';
import { isFieldCovered } from '../shared/typeByEar.ts';
import { canTakeFrom, giftsToSend, giftsToTake, hasSent, sendLimit, takeLimit } from './gifts.ts';
import { playerCell, visitText } from './players.ts';

/** The tabs of the panel, with the numbers that requests use. */
export enum Tab {
  Friends = 0,
  Newcomers = 1,
  Shop = 2,
}

/** From top to bottom. */
const tabs = [
  { tab: Tab.Newcomers, name: Show.newFriends, picture: Picture.newFriend },
  { tab: Tab.Friends, name: Show.myFriends, picture: Picture.friendList },
  { tab: Tab.Shop, name: Show.shop, picture: Picture.friendShop },
] as const;

const boxes = ['MyFriend', 'NewFriend', 'FriendShop'] as const;

/** The height of a friend's name, and the room below it. */
const LINE = 40;
const GAP = 4;

/** The words stand above the buttons for gifts, or in the middle when there are none. */
function placeWords(cell: CellOf<'Friend', 'Main.MyFriend.List_2'>): void {
  const [send, take, about] = [cell.find('Button_List_2_Send'), cell.find('Button_List_2_Receive'), cell.find('Des')];
  const free = send.visible || take.visible ? 0 : (send.height + GAP) / 2;
  about.y = send.y - GAP - about.height + free;
  for (const word of [cell.find('Name'), cell.find('Level')]) word.y = about.y - GAP - (LINE + word.height) / 2;
}

export class FriendMethod extends PanelMethod {
  static initTabs(root: RootOf<'Friend'>, open: Tab): void {
    const cells = tabs.map(({ tab, name, picture }) => ({
      Tab: uiPicture(picture),
      Name: text(name),
      index: tab,
      data: tab,
    }));
    const place = tabs.findIndex(({ tab }) => tab === open);
    PanelMethod.drawTabs(root, cells, place);
  }

  /** `empty` is the text for an empty list. */
  static showBox(root: RootOf<'Friend'>, open: Tab, empty = ''): void {
    for (const [tab, box] of boxes.entries()) fill(root, { [`Main.${box}`]: { visible: tab === open } });
    fill(root, nothing('Main.Nobody', empty));
    const list = open === Tab.Newcomers ? 'NewFriend.List_3' : 'MyFriend.List_2';
    fill(root, { 'Main.Nobody': { y: root.find(`Main.${list}`).y } });
  }

  /** Shows the areas of the menu that only play by ear uses. */
  static showMenuAreas(root: RootOf<'Friend'>, visible: boolean): void {
    for (const area of ['info1Button', 'info2Button', 'info3Button']) fill(root, { [`Main.${area}`]: { visible } });
  }

  static initMyFriendList(root: RootOf<'Friend'>): void {
    const friends = game.FriendManager.getFriendList();
    FriendMethod.showBox(root, Tab.Friends, friends.length ? '' : text(Show.noFriendsYet));
    const toSend = giftsToSend();
    root.find('Main.MyFriend.List_2').render = placeWords;
    fill(root.find('Main.MyFriend'), {
      'FriendCount.Label': `${friends.length}/${MOST_FRIENDS}`,
      'ButtonBox.CoinDes': text(Show.giftsPerDay, sendLimit(), takeLimit()),
      'ButtonBox.SendAllBtn': { gray: !toSend },
      'ButtonBox.ReceiveAllBtn': { gray: !giftsToTake() },
      List_2: friends.map((friend) => ({
        ...playerCell(friend),
        Des: visitText(friend),
        Button_List_2_Send: { visible: toSend > 0 && !hasSent(friend) },
        Button_List_2_Receive: { visible: canTakeFrom(friend) },
      })),
    });
  }

  /** Requests for friendship have buttons for an answer, all other players one to ask them. */
  static initNewFriendList(root: RootOf<'Friend'>, players: readonly FriendData[], empty = ''): void {
    FriendMethod.showBox(root, Tab.Newcomers, players.length ? '' : empty);
    fill(root.find('Main.NewFriend'), {
      'AddBox.TextInput': { prompt: text(Show.nameOrNumber) },
      'AddBox.IOSButton': { visible: isFieldCovered() },
      List_3: players.map((player) => {
        const asks = !!player.applyTime;
        return {
          ...playerCell(player),
          Des: asks ? text(Show.wantsToBeFriends) : visitText(player),
          Button_List_3_Yes: { visible: asks },
          Button_List_3_No: { visible: asks },
          Button_List_3_Add: { visible: !asks && !isFriend(player) },
        };
      }),
    });
  }
}
