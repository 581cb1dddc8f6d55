import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { spoken, text } from '../../core/words.ts';
import { escapeText } from '../../engine/index.ts';
import type { S2C_Role_Detail } from '../../net/proto.gen.ts';
import { CHANNEL } from '../../rules/chat.ts';
import { Relation } from '../../rules/friends.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { askForFriendship, isFriend, showRefusal, tellAsked, tellFriendship } from '../shared/friendship.ts';
import { leaveFor } from '../shared/routes.ts';
import { FriendInfoMethod, isBlocked } from './FriendInfoMethod.ts';

/** The card of another player, with the actions of both. */
export class FriendInfoCtrl extends Panel<'FriendInfo'> {
  protected override readonly found = {
    info1Button: 'BaseInfo',
    info2Button: 'CareerInfo',
    info3Button: 'BuildingInfo',
    info4Button: 'ConfirmBtn',
  };

  playerInfo!: S2C_Role_Detail;
  curType: Relation = Relation.Other;

  override onOpen(openArgs?: readonly [player: S2C_Role_Detail, relation: number]): void {
    super.onOpen(openArgs);
    if (openArgs?.length) [this.playerInfo, this.curType] = openArgs;
    // The server doesn't report that another player began or ended a friendship.
    if (isFriend(this.playerInfo) !== (this.curType === Relation.Friend)) game.SenderService.C2S_Friend_List();
    FriendInfoMethod.initUI(this.panel, this.playerInfo, this.curType);
    this.#list();
    this.firstTTS();
  }

  #list(): void {
    this.curButtonList = FriendInfoMethod.initFirstListByA11y(this.playerInfo, this.curType);
    this.selectButton(0);
  }

  /** A friendship may begin or end while the card is open. */
  #learnRelation(): void {
    const { playerInfo, curType } = this;
    if (curType === Relation.Other) return;
    this.curType = isFriend(playerInfo) ? Relation.Friend : Relation.Stranger;
    if (this.curType === curType) return;
    FriendInfoMethod.initUI(this.panel, playerInfo, this.curType);
    this.#list();
    tellFriendship(this, playerInfo);
    this.tellAfterwards();
  }

  protected override readonly answers: Hearing = {
    S2C_Friend_List: () => this.#learnRelation(),
    S2C_Friend_Apply: () => tellAsked(Sound.friendsNow),
    S2C_Friend_Delete: () => {
      // The list of friends that follows isn't news for the player who has ended the friendship.
      this.curType = Relation.Stranger;
      game.SoundManager.playEffectById(Sound.friendRemoved);
      game.TipsManager.showTip(Show.friendRemoved);
      this.whenSaid(Say.friendRemoved, () => this.back());
    },
    S2C_GetPrivateChatMessage: () => this.isLate('C2S_GetPrivateChatMessage') || this.#write(),
    S2C_Friend_AddBlack: () => this.#shielded(),
    S2C_ErrorResponse: ({ data }) => showRefusal(this, data.error_code),
  };

  protected override readonly actions: Actions = {
    ConfirmBtn: () => (this.curType === Relation.Friend ? this.#chat() : this.#befriend()),
    CancelBtn: () => this.#askToPart(),
    ShieldBtn: () => this.#shield(),
  };

  // ---- letters ----

  #chat(): void {
    const { playerInfo } = this;
    if (isBlocked(playerInfo))
      this.refuse(text(Show.youHaveBlocked), spoken(Say.youHaveBlocked, escapeText(playerInfo.name)));
    else if (game.ChatManager.friendChatList.length) this.#write();
    else game.SenderService.C2S_GetPrivateChatMessage();
  }

  #write(): void {
    leaveFor('Chat', [CHANNEL.letters, this.playerInfo.roleId]);
  }

  // ---- friendship ----

  #befriend(): void {
    if (this.curType === Relation.Stranger) askForFriendship(this, this.playerInfo.roleId);
  }

  #askToPart(): void {
    const { playerInfo, curType } = this;
    if (curType !== Relation.Friend) return;
    const part = () => game.SenderService.C2S_Friend_Delete({ targetId: playerInfo.roleId });
    this.openOver('Dialog', [1, [text(Show.removeFriend), text(Show.confirmRemoveFriend), ''], part]);
  }

  #shield(): void {
    const { playerInfo } = this;
    if (isBlocked(playerInfo)) this.refuse(text(Show.blockedNow), spoken(Say.blockedNow, escapeText(playerInfo.name)));
    else game.SenderService.C2S_Friend_AddBlack({ targetId: playerInfo.roleId });
  }

  #shielded(): void {
    const { playerInfo } = this;
    FriendInfoMethod.initButtons(this.panel, playerInfo, this.curType);
    game.TipsManager.showTip(Show.blockedNow);
    game.TTSManager.TTSSpeak(spoken(Say.blockedNow, escapeText(playerInfo.name)));
    game.ChatManager.deleteFriendChatInfo(playerInfo.roleId);
    this.#list();
  }
}
