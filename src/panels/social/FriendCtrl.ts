import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { type FocusItem, spoken, text } from '../../core/words.ts';
import { listRow, type Node, type TextInput, type Touch } from '../../engine/index.ts';
import { due } from '../../managers/redpoints/news.ts';
import type { FriendData } from '../../managers/social/FriendManager.ts';
import type { S2C_Friend_Search } from '../../net/proto.gen.ts';
import { Reply } from '../../rules/friends.ts';
import { type Actions, type Hearing, type News, recordOf } from '../Panel.ts';
import {
  askForFriendship,
  hasAllFriends,
  isFriend,
  showRefusal,
  tellAsked,
  tellFriendship,
} from '../shared/friendship.ts';
import { typeByEar } from '../shared/typeByEar.ts';
import { FriendMethod, Tab } from './FriendMethod.ts';
import { FriendShopMethod, isGone } from './FriendShopMethod.ts';
import * as entries from './friendEntries.ts';
import { canTakeFrom, giftsToTake, sendAll, sendGift, takeAll, takeGift } from './gifts.ts';
import { HeartShop } from './HeartShop.ts';

// Places of the entries in a tab's menu, from which lists were opened.
const FRIENDS = 0;
const GIFTS = 1;
const APPLICATIONS = 0;
const SEARCH = 1;
const RECOMMENDED = 2;

/** The field and the button to search come before the players who were found. */
const BEFORE_MATCHES = 2;

/** Errors for things that no longer exist, aren't possible, or are already done. */
const outdated: ReadonlySet<number> = new Set([203, 212, 214, 215]);

const secondLevel: Readonly<Record<Tab, () => FocusItem[]>> = {
  [Tab.Friends]: entries.myMenu,
  [Tab.Newcomers]: entries.newMenu,
  [Tab.Shop]: FriendShopMethod.goodsEntries,
};

/** Friends with their daily gifts, players who may become friends, and the shop for hearts. */
export class FriendCtrl extends HeartShop {
  protected override readonly found = {
    Button_List_1: 'Button_List_A11y_1',
    Button_List_2_Head: 'Button_List_A11y_MyFriend',
    Button_List_2_Send: 'Button_List_A11y_MyFriend',
    Button_List_2_Receive: 'Button_List_A11y_MyFriend',
    TextInput: 'TextInput_FindFriend',
    info1Button: 'ApplyFriendButton',
    info2Button: 'FindFriendButton',
    info3Button: 'RecommendFriendButton',
  };
  seatchInfo: S2C_Friend_Search | null = null;
  #tab = Tab.Friends;
  #menu = FRIENDS;
  /** The player of the fourth level. */
  #player?: FriendData;
  /** The focus in each list. */
  readonly #places = new Map<string, number>();
  /** The player's step after which the lists were last requested because of a refusal. */
  #renewed?: number;

  override rehearse(): void {
    FriendMethod.initMyFriendList(this.panel);
    this.#drawTabs();
  }

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    if (this.isBack) this.#comeBack();
    else this.#begin();
    this.#drawTabs();
  }

  override renew(): void {
    this.#renewLists();
    super.renew();
  }

  protected override closed(): void {
    this.seatchInfo = null;
    this.#places.clear();
  }

  /** Requests the friends, in play by ear too, because gifts need their list. */
  #begin(): void {
    this.#tab = Tab.Friends;
    this.#menu = FRIENDS;
    FriendShopMethod.hideBoxes(this.panel);
    FriendMethod.initMyFriendList(this.panel);
    game.SenderService.C2S_Friend_List();
    this.#go(1, Tab.Friends);
  }

  #comeBack(): void {
    if (this.#tab === Tab.Friends) FriendMethod.initMyFriendList(this.panel);
    if (this.#tab === Tab.Newcomers) this.#drawNewcomers();
    const isAmongFriends = this.#tab === Tab.Friends && this.#menu === FRIENDS && this.curLevel > 2;
    if (isAmongFriends) this.#go(3);
    else this.speakCurTTS();
  }

  #drawTabs(): void {
    FriendMethod.initTabs(this.panel, this.#tab);
  }

  // ---- the lists that are heard ----

  protected override readonly levels = [
    entries.tabEntries,
    () => secondLevel[this.#tab](),
    () => this.#thirdLevel(),
    () => this.#fourthLevel(),
  ];

  #thirdLevel(): FocusItem[] {
    if (this.#tab === Tab.Shop) return this.goods ? FriendShopMethod.boxEntries(this.goods) : [];
    if (this.#tab === Tab.Friends) return this.#menu === FRIENDS ? entries.friendEntries() : entries.giftMenu();
    if (this.#menu === SEARCH) return entries.searchEntries(this.field, this.#matches);
    return this.#menu === APPLICATIONS ? entries.applicantEntries() : entries.recommendedEntries();
  }

  #fourthLevel(): FocusItem[] {
    if (this.#tab === Tab.Shop) return this.goods ? FriendShopMethod.contentEntries(this.goods) : [];
    if (!this.#player) return [];
    if (this.#tab === Tab.Friends) return entries.friendChoices(this.#player);
    return this.#player.applyTime ? entries.applicantChoices(this.#player) : entries.strangerChoices(this.#player);
  }

  /** The name of a list, under which its focus is kept. */
  #listAt(level: number): string {
    return [level, this.#tab, this.#menu].slice(0, level).join();
  }

  /** Goes to a level and speaks. Without `focus` the last one in this list returns. */
  #go(level: number, focus = this.#places.get(this.#listAt(level)) ?? 0): void {
    this.enter(level, focus);
    this.#settle();
    this.speakCurTTS();
  }

  #settle(): void {
    // A finger on its way to the list may touch the tabs, which lie a level higher.
    FriendMethod.showMenuAreas(this.panel, this.#tab === Tab.Newcomers && this.curLevel <= 2);
  }

  #keepPlace(): void {
    this.#places.set(this.#listAt(this.curLevel), this.curIndex);
  }

  override onClick(target: { name: string }, extra?: Touch | FocusItem): void {
    this.#keepPlace();
    super.onClick(target, extra);
  }

  override backLastPage(level?: number): void {
    this.#keepPlace();
    if (this.#tab === Tab.Shop && this.curLevel === 3) FriendShopMethod.hideBoxes(this.panel);
    super.backLastPage(level);
    if (this.isOpen) this.#settle();
  }

  protected override readonly answers: Hearing = {
    S2C_Friend_List: () => {
      this.#drawFriends();
      this.#renewLists();
    },
    S2C_Friend_SendCoin: () => this.#sent(),
    S2C_Friend_BatchSendCoin: () => this.#sent(),
    S2C_Friend_ReciveCoin: () => this.#drawFriends(),
    S2C_Friend_BatchGetCoin: () => this.#drawFriends(),
    S2C_Friend_OpenSearch: () => this.#renewLists(),
    S2C_friendApplyNotice: () => this.#renewLists(),
    S2C_Friend_Agree: ({ data }) => this.#replied(data.agree === Reply.Yes),
    S2C_Friend_Apply: () => tellAsked(Sound.requestSent),
    S2C_Friend_Search: ({ data }) => {
      // The player may have gone elsewhere meanwhile.
      if (this.#tab !== Tab.Newcomers || this.#menu !== SEARCH) return;
      this.seatchInfo = data;
      this.#drawNewcomers();
      if (!this.hasGoneOn) this.#go(3, data.match_list.length ? BEFORE_MATCHES : undefined);
    },
    S2C_Friend_OpenShop: () => this.#renewShop(),
    S2C_FriendShopBuy: () => {
      game.SoundManager.playEffectById(Sound.bought);
      if (this.hasGoneOn) this.#renewShop();
      else this.#showShop();
    },
    S2C_PushReward: (event) => {
      FriendShopMethod.hideBoxes(this.panel);
      game.Utilities.showRewardInfo(event, this);
    },
    S2C_Role_Detail: this.showPlayer,
    S2C_ErrorResponse: ({ data }) => this.#refused(data.error_code),
  };

  #drawFriends(): void {
    if (this.#tab === Tab.Friends) FriendMethod.initMyFriendList(this.panel);
  }

  #showFriends(): void {
    this.#menu = FRIENDS;
    if (game.FriendManager.getFriendList().length) this.#go(3);
    else this.refuse('', spoken(Say.noFriendsYet));
  }

  /** Updates the lists after a change. Entries that no longer work are removed. */
  #renewLists(): void {
    if (this.#tab === Tab.Newcomers) this.#drawNewcomers();
    if (this.#tab === Tab.Shop || this.curLevel < 3) return;
    const player = this.#player;
    const isGone = this.curLevel === 4 && !this.#isListed(player);
    this.enter(isGone ? 3 : this.curLevel);
    if (!isGone) return;
    if (player && (this.#tab === Tab.Friends || isFriend(player))) tellFriendship(this, player);
    this.tellAfterwards();
  }

  /** Whether a player still has the same relation as the entry says: a friend, one who asks, or neither. */
  #isListed({ roleId = 0, applyTime }: Partial<FriendData> = {}): boolean {
    if (applyTime) return game.FriendManager.getApplyList().some((one) => one.roleId === roleId);
    return isFriend({ roleId }) === (this.#tab === Tab.Friends);
  }

  /**
   * The server refused something because the lists are outdated, so they are requested anew. This may be refused, too: it
   * isn't tried again before the player's next step.
   */
  #refused(code: number): void {
    showRefusal(this, code);
    const { turns } = game.Perception;
    if (!outdated.has(code) || turns === this.#renewed) return;
    this.#renewed = turns;
    game.SenderService.C2S_Friend_List();
    if (this.#tab === Tab.Newcomers) game.SenderService.C2S_Friend_OpenSearch();
  }

  #sent(): void {
    game.TipsManager.showTip(Show.giftSent);
    game.TTSManager.publicTTS(Say.giftSent);
    this.#drawFriends();
  }

  // ---- new friends ----

  /** The players whom the search has found; undefined before the first search. Requests can be answered there, too. */
  get #matches(): FriendData[] | undefined {
    const asking = new Map(game.FriendManager.getApplyList().map((player) => [player.roleId, player]));
    return this.seatchInfo?.match_list.map(
      (player) => asking.get(player.roleId) ?? game.FriendManager.convertProtoToFriendInfo(player),
    );
  }

  #drawNewcomers(): void {
    const { applyList, recommendList } = game.FriendManager.getApplyDataSet();
    if (this.#menu === SEARCH)
      return FriendMethod.initNewFriendList(this.panel, this.#matches ?? [], this.#matches && text(Show.nobodyFound));
    FriendMethod.initNewFriendList(this.panel, [...applyList, ...recommendList], text(Show.nobodyToRecommend));
  }

  #replied(isYes: boolean): void {
    game.SoundManager.playEffectById(isYes ? Sound.friendsNow : Sound.requestDeclined);
    game.TipsManager.showTip(text(isYes ? Show.friendsNow : Show.requestDeclined));
    this.whenSaid(isYes ? Say.friendsNow : Say.requestDeclined, () => this.#showNewcomers());
  }

  #showNewcomers(): void {
    if (this.#tab !== Tab.Newcomers) return;
    const { applyList, recommendList } = game.FriendManager.getApplyDataSet();
    this.#drawNewcomers();
    if (this.#menu === APPLICATIONS && !applyList.length) this.#showNobody();
    else if (this.#menu === RECOMMENDED && !recommendList.length) this.refuse('', spoken(Say.nobodyHere));
    else if (this.#menu !== SEARCH) this.#go(3);
    if (applyList.length) game.SoundManager.playEffectById(Sound.knock);
  }

  /** Tells that nobody asks, then leads on to the recommended players. They can be reached before it ends. */
  #showNobody(): void {
    this.enter(2, APPLICATIONS);
    this.setButtonList(entries.recommendedEntries());
    game.SoundManager.playEffectById(Sound.refused);
    this.whenSaid(Say.nobodyHere, () => {
      if (this.#tab === Tab.Newcomers && this.#menu === APPLICATIONS) this.#go(2, RECOMMENDED);
    });
  }

  get field(): TextInput {
    return this.panel.find('Main.NewFriend.AddBox.TextInput');
  }

  #search(): void {
    const { text: typed } = this.field;
    if (!typed) return this.refuse(text(Show.typeNameFirst), spoken(Say.typeNameFirst));
    if (/^\d+$/.test(typed) && Number(typed) === game.RoleManager.getRoleId())
      return this.refuse(text(Show.yourOwnNumber), spoken(Say.yourOwnNumber));
    this.seatchInfo = null;
    this.#menu = SEARCH;
    game.SenderService.C2S_Friend_Search({ search: typed });
  }

  #showShop(): void {
    if (this.#tab !== Tab.Shop) return;
    FriendShopMethod.hideBoxes(this.panel);
    FriendMethod.showBox(this.panel, Tab.Shop);
    FriendShopMethod.initShop(this.panel);
    this.#go(2);
  }

  #openTab(tab: Tab): void {
    this.seatchInfo = null;
    this.#tab = tab;
    this.#menu = 0;
    this.#drawTabs();
    game.SoundManager.playEffectById(Sound.tab);
  }

  /** The player stays at the same goods, if they are still there. */
  #renewShop(): void {
    if (this.#tab !== Tab.Shop) return;
    if (this.curLevel > 2 && this.goods && isGone(this.goods)) return this.#showShop();
    // By sight the player may have pressed something else since the tab was chosen.
    FriendMethod.showBox(this.panel, Tab.Shop);
    FriendShopMethod.initShop(this.panel);
    this.enter(this.curLevel);
  }

  /** Requests the list of the tab, which opens with the answer. */
  #ask(): void {
    if (this.#tab === Tab.Friends) this.askFor('C2S_Friend_List', () => this.#showFriends());
    else if (this.#tab === Tab.Newcomers) this.askFor('C2S_Friend_OpenSearch', () => this.#showNewcomers());
    else this.askFor('C2S_Friend_OpenShop', () => this.#showShop());
  }

  /** In play by sight a tab shows its list at once. */
  #press(tab: Tab): void {
    this.#openTab(tab);
    if (tab === Tab.Friends) game.SenderService.C2S_Friend_List();
    else this.#ask();
  }

  /** In play by ear a tab has a menu first. */
  #enterTab(tab: Tab): void {
    this.#openTab(tab);
    if (tab === Tab.Shop) return this.#ask();
    if (tab === Tab.Friends) FriendMethod.initMyFriendList(this.panel);
    else FriendMethod.initNewFriendList(this.panel, []);
    this.#go(2, 0);
  }

  #open(menu: number): void {
    this.#menu = menu;
    this.#go(3, 0);
  }

  #askFor(menu: number): void {
    this.#menu = menu;
    this.#ask();
  }

  #about(player: FriendData): void {
    this.#player = player;
    this.#go(4, 0);
  }

  #answer({ roleId: targetId }: FriendData, agree: Reply): void {
    if (agree === Reply.Yes && hasAllFriends()) this.refuse(text(Show.noRoomToAccept), spoken(Say.friendListFull));
    else game.SenderService.C2S_Friend_Agree({ targetId, agree });
  }

  #showCard({ roleId: targetId }: FriendData): void {
    game.SenderService.C2S_Role_Detail({ targetId });
  }

  override readonly news: News = {
    List_1: (tab: Tab) => tab === Tab.Newcomers && due('applicant'),
    Button_List_A11y_1: { ear: (tab: Tab) => tab === Tab.Newcomers && due('applicant') },
    // The screen shows these gifts by the buttons that collect them.
    SendAndReceiveButton: { ear: () => giftsToTake() > 0 && Say.giftWaits },
    Button_List_A11y_MyFriend: { ear: (friend: FriendData) => canTakeFrom(friend) && Say.giftWaits },
  };

  protected override readonly actions: Actions = {
    ...this.shopActions,
    Button_List_1: (tab: Tab) => this.#press(tab),
    Button_List_A11y_1: (tab: Tab) => this.#enterTab(tab),

    MyFriendButton: () => this.#askFor(FRIENDS),
    SendAndReceiveButton: () => this.#open(GIFTS),
    Button_List_A11y_MyFriend: (friend: FriendData) => this.#about(friend),
    Button_List_2_Send: (friend: FriendData) => sendGift(this, friend),
    Button_List_2_Receive: (friend: FriendData) => takeGift(this, friend),
    Button_List_2_Head: (player: FriendData) => this.#showCard(player),
    SendAllBtn: () => sendAll(this),
    ReceiveAllBtn: () => takeAll(this),

    ApplyFriendButton: () => this.#askFor(APPLICATIONS),
    RecommendFriendButton: () => this.#askFor(RECOMMENDED),
    FindFriendButton: () => {
      this.seatchInfo = null;
      this.#open(SEARCH);
    },
    Button_List_A11y_ApplyFriend: (player: FriendData) => this.#about(player),
    Button_List_A11y_RecommendFriend: (player: FriendData) => {
      if (this.#menu === APPLICATIONS) this.#menu = RECOMMENDED;
      this.#about(player);
    },
    Button_List_3_Head: (player: FriendData) => this.#showCard(player),
    Button_List_3_Add: ({ roleId }: FriendData) => askForFriendship(this, roleId),
    Button_List_3_Yes: (player: FriendData) => this.#answer(player, Reply.Yes),
    Button_List_3_No: (player: FriendData) => this.#answer(player, Reply.No),
    TextInput_FindFriend: () => typeByEar(this, Say.nameOrNumber),
    IOSButton: () => typeByEar(this, Say.nameOrNumber),
    FindBtn: () => this.#search(),
  };

  /** A friend, or a button below the friends, may belong to a list that isn't open yet. */
  override oneTouchEvent(node: Node): void {
    if (this.#tab === Tab.Friends && this.entryAt(node) === 'Button_List_A11y_MyFriend') this.#menu = FRIENDS;
    if (node.name === 'SendAllBtn' || node.name === 'ReceiveAllBtn') this.#menu = GIFTS;
    super.oneTouchEvent(node);
    this.#settle();
  }

  protected override entryAt(node: Node): string {
    if (node.name === 'Button_List_4') return FriendShopMethod.goodsButton(listRow(node)?.record.data);
    return super.entryAt(node);
  }

  /** The spoken order of the tabs differs from the one on the screen. */
  override focusFound(node: Node, name?: string): void {
    if (node.name !== 'Button_List_1') return super.focusFound(node, name);
    this.selectButton(recordOf(node));
    this.pointOut(node);
  }
}
