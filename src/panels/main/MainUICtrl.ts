import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { type ArgsOf, ControlConfig, type PanelKey } from '../../core/PanelConfig.ts';
import { LAG } from '../../core/ServerTimeManager.ts';
import { type FocusItem, spoken, text } from '../../core/words.ts';
import { isWithin, Node, type Touch } from '../../engine/index.ts';
import { due } from '../../managers/redpoints/news.ts';
import { awaitsRibbon, type BuildingInfo, workOn } from '../../managers/town/buildingInfo.ts';
import { CHANNEL } from '../../rules/chat.ts';
import { FEATURE } from '../../rules/features.ts';
import { COINS, ENERGY, EXPERIENCE, GEMS } from '../../rules/things.ts';
import type { Actions, News } from '../Panel.ts';
import { allowsFeature } from '../shared/allows.ts';
import { atPicture, roleNews } from '../shared/news.ts';
import { speedUpBuilding } from '../shared/speedUp.ts';
import { answersFor } from './answers.ts';
import { commandIn, repair, unlockLand } from './buildings.ts';
import { bottom, type Command, newsOf } from './buttons.ts';
import { hasNews } from './entries.ts';
import { comeToTown, leaveTown } from './figure.ts';
import { ways } from './finding.ts';
import { MainTown } from './MainTown.ts';
import { MainUIMethod } from './MainUIMethod.ts';
import { leadToTask, pressTask, stopTaskTimers } from './mainTask.ts';
import { changeSense, showSense } from './senses.ts';

/** The nodes that show the player's amounts of currencies. Other things belong to the backpack. */
const homes: Readonly<Record<number, string>> = {
  [EXPERIENCE]: 'LeftUI.RoleBox.Image_1.Image',
  [COINS]: 'RightUI.Currency.Image_1.Image',
  [GEMS]: 'RightUI.Currency.Image_2.Image',
  [ENERGY]: 'LeftUI.RoleBox.Image_2.Image',
};

/**
 * By sight, an unread letter opens its conversation, and so does a letter that is the newest line on the screen. In the
 * town's channel, the answer would be public.
 */
function shownLetter(): ArgsOf<'Chat'> {
  const { AccessHandler, ChatManager } = game;
  if (AccessHandler.isAccessibility) return [];
  const unread = ChatManager.friendChatList.find(({ isNew }) => isNew);
  const [newest] = ChatManager.getSortedChatList(1);
  const letter = unread ?? (newest?.chatType === CHANNEL.letters ? newest : undefined);
  return letter ? [CHANNEL.letters, letter.roleId] : [];
}

/** The main screen, from which all ways begin. */
export class MainUICtrl extends MainTown {
  override readonly comesNearer = false;
  protected override readonly hasScreenButtons = false;

  /** The player has asked for the orders. */
  openOrder = false;
  /** The last land that the player has asked to clear. */
  plot = 0;
  /** Purchases are shown in a panel, also in play by sight. */
  openIconReward = false;
  /** The time of the last offer of the privilege cards' gift. */
  #giftTime = 0;
  /** The hand that points at the place of the main task. */
  curCursor?: Node;

  protected override readonly answers = answersFor(this);

  override readonly news: News = {
    'LeftUI.RoleBox.Bottom.OpenRoleBtn': { eye: roleNews, look: { layout: { right: 10, top: 10 } } },
    'List_1.Image': { eye: newsOf, look: atPicture },
    'List_2.Image': { eye: newsOf, look: atPicture },
    List_5: newsOf,
    List_6: newsOf,
    BuildingListBtn: { ear: () => due('ribbon') && Say.buildingFinished },
    BuildingList_A11y: { ear: () => game.SceneManager.getBuildingList().some(hasNews) },
    TerrainUnlockButton: { ear: () => due('land') && Say.plotCanBeOpened },
  };

  protected override readonly actions: Actions = {
    OpenRoleBtn: () => this.open('Role', []),
    BigIndex: () => {
      if (game.ServerManager.nextHotSpotTime < game.ServerTimeManager.serverTime) game.SenderService.C2S_GetHotGraph();
      this.askFor('C2S_GetGlobalCurrency', () => this.open('BigIndex', []));
    },
    TaskBtn: () => pressTask(this),
    OpenChatBtn: () => this.run({ feature: FEATURE.chat, press: () => this.open('Chat', shownLetter()) }),
    RechargeBtn: () => game.SenderService.C2S_TongBaoShop_Open(),
    EyeBtn: () => changeSense(this),
    LogoutBtn: () => {
      const words = game.AccessHandler.isAccessibility ? spoken(Say.townKeptOnServer) : text(Show.townKeptOnServer);
      if (game.LoginManager.isReview) this.openOver('Dialog', [1, [text(Show.logOut), words]]);
    },
    BackMainBtn: () => this.closeEditBuilding(),

    Button_List_1: (button: Command) => this.run(button),
    Button_List_2: (button: Command) => this.run(button),
    Button_List_5: (button: Command) => this.run(button),
    Button_List_6: (button: Command) => this.run(button),

    BuildingListBtn: () => this.#hearList(Say.swipeToChoose),
    BuildingList_A11y: () => this.#hearList(),
    Button_List_Building: ({ id }: BuildingInfo) => this.#enterBuilding(id),
    TerrainUnlockButton: () => unlockLand(this),
    BuildingFixButton: () => repair(this),
    BuildingSpeedUpBtn: ({ id }: BuildingInfo) => speedUpBuilding(this, id),
    Ribbon_Cutting_Button: ({ id }: BuildingInfo) => {
      this.#finishWork(id);
      game.CharacterManager.cardCelebration();
    },
  };

  protected override ready(): void {
    MainUIMethod.initOtherUI(this.panel);
    comeToTown();
    game.SenderService.C2S_GetPrivateChatMessage();
    game.SenderService.C2S_GetWorldChatMessage();
  }

  /** With arguments the screen begins anew; without them it continues where the player left it. */
  override onOpen(afresh?: unknown): void {
    super.onOpen();
    this.closeEditBuilding();
    showSense(this);
    MainUIMethod.initUI(this.panel);
    this.#listen(afresh !== undefined);
    game.TaskManager.initTaskNpcList();
    game.RookieManager.onInit(this);
    game.RookieManager.checkMainTaskCard(this);
    game.BuildingManager.updateAllBuildingState();
    this.#celebrate();
    // Once a day, also to players who play past midnight. The guide comes first.
    if (!game.RookieManager.isRookie() && game.Utilities.isCrossDay(this.#giftTime)) this.offerGift();
  }

  override get openSound(): number {
    return 0;
  }

  /** Offers today's gift of the privilege cards, unless it was taken. */
  offerGift(): void {
    // The panel isn't loaded yet. The gift is offered on the next main screen.
    if (!ControlConfig.PrivilegeDaily) return;
    this.#giftTime = game.ServerTimeManager.serverTime + LAG;
    if (game.ActivityManager.getPrivilegeReceiveList().length) this.open('PrivilegeDaily', [true]);
  }

  protected override closed(): void {
    super.closed();
    stopTaskTimers();
    this.openOrder = this.openIconReward = false;
  }

  override onDestroy(): void {
    leaveTown();
    super.onDestroy();
  }

  /** The town below the main screen has news of its own. */
  override showNews(): void {
    super.showNews();
    const { BuildingManager, RedPointManager } = game;
    const land = due('land') && this.home?.getUnlockButton();
    if (land) RedPointManager.addRedPoint('TerrainUnlockButton', land, { isQuiet: true });
    else RedPointManager.removeRedPoint('TerrainUnlockButton');
    BuildingManager.updateOrderState();
    BuildingManager.updateSchoolState();
  }

  /** Before the place come the words that lead to the main task. Without them new players who do what they hear get lost. */
  #listen(isNew: boolean): void {
    this.goTo(isNew ? ways.buildings : this.way);
    const lead = isNew && leadToTask();
    if (lead) this.sayFirst(lead);
    else this.speakCurTTS();
  }

  /** The staff cheers for a new recipe. */
  #celebrate(): void {
    if (!game.CareerManager.canCardCelebration) return;
    game.CareerManager.canCardCelebration = false;
    game.CharacterManager.cardCelebration();
  }

  /** Draws the present state. The focus stays where it is. */
  refresh(): void {
    MainUIMethod.initUI(this.panel);
    if (game.AccessHandler.isAccessibility) this.goTo(this.way);
  }

  override homeOf(id: number): Node | undefined {
    const place = homes[id];
    return place ? this.panel.find(place) : this.panel.find('BottomUI.Bg.List_1').cellAt(bottom.backpack.index);
  }

  // ---- what the player can do ----

  override onClick(target: { name: string }, extra?: Touch | FocusItem): void {
    if (game.RookieManager.onClick(this, target, extra)) return;
    if (!(target instanceof Node)) return super.onClick(target, extra);
    if (!isWithin(target, 'ButtonBox')) this.showBox(false);
    if (isWithin(target, this.panel.name)) super.onClick(target, extra);
    else this.tapMap(target, extra as Touch);
  }

  /** Opens a panel, and closes this one. */
  open<K extends PanelKey>(key: K, openArgs?: ArgsOf<K>, parentArgs?: unknown): void {
    game.PanelManager.openPanel(key, openArgs, this, parentArgs);
  }

  run({ feature, press }: Command): void {
    if (!feature || allowsFeature(this, feature)) press(this);
  }

  openBox(): void {
    if (game.AccessHandler.isAccessibility) this.#hearList();
    this.showBox(true);
  }

  #hearList(...hints: number[]): void {
    this.enterList();
    if (game.RookieManager.isRookie()) game.RookieManager.speakRookieTTS(this);
    else this.firstTTS(undefined, ...hints);
  }

  // ---- buildings ----

  /** Called for an entry of the spoken list. */
  #enterBuilding(id: number): void {
    const building = game.SceneManager.getBuildingInfoById(id);
    if (!building) return;
    if (!workOn(building)) this.openBuildingFunction(building);
    else if (awaitsRibbon(building)) this.#finishWork(id);
    else speedUpBuilding(this, id);
  }

  override openBuildingFunction(building: BuildingInfo): void {
    const command = commandIn(building);
    if (command) this.run(command);
  }

  /** The town moves there, because a sign under the buttons would be hidden. */
  offerRepair({ id, buildingId }: BuildingInfo): void {
    this.home?.openBuildingBubble(id);
    game.BuildingManager.setViewPortByBuildingId(buildingId);
    if (game.AccessHandler.isAccessibility) this.#hearList();
  }

  #finishWork(id: number): void {
    const building = this.home?.getBuildingById(id);
    if (building) game.BuildingManager.buildingFinish(building);
    this.clickAudio = Sound.ribbonCut;
  }
}
