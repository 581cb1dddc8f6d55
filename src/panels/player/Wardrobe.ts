import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { MOVING, spoken, text } from '../../core/words.ts';
import type { List } from '../../engine/index.ts';
import { due } from '../../managers/redpoints/news.ts';
import { changeLook } from '../main/figure.ts';
import type { Actions, Hearing, News } from '../Panel.ts';
import { allowsPayment, firstMissing } from '../shared/allows.ts';
import {
  allLooks,
  kinds,
  type LookKind,
  type LookRow,
  LooksMethod,
  pathOf,
  pressOf,
  priceOfLook,
} from './LooksMethod.ts';
import type { RoleCtrl } from './RoleCtrl.ts';
import { RoleMethod } from './RoleMethod.ts';

const HELP = 2027;

/** The dialog of the player's looks. A tap puts one on or buys it, unless the price has to be seen first. */
export class Wardrobe {
  #kind = 0;
  /** The chosen look; 0 for none. */
  #chosen = 0;

  constructor(private readonly ctrl: RoleCtrl) {}

  get kind(): LookKind {
    return kinds[this.#kind] as LookKind;
  }

  end(): void {
    this.#kind = this.#chosen = 0;
  }

  readonly news: News = {
    List_5: (kind: number) => due(kinds[kind]?.notice ?? 'skin'),
    ...Object.fromEntries(
      kinds.map(({ list, notice }) => [list.replace(/.*\./, ''), ({ id }: LookRow) => due(notice, id)]),
    ),
  };

  readonly actions: Actions = {
    Button_List_5: (kind: number) => {
      this.#show(kind);
      this.ctrl.enter(3, kind);
      this.ctrl.enter(4, 0);
      this.ctrl.firstTTS(undefined, ...MOVING);
    },
    ...Object.fromEntries(kinds.map((kind) => [pressOf(kind), (row: LookRow) => this.#choose(row)])),
    ...Object.fromEntries(kinds.map(({ view }) => [`WearBtn_${view}`, () => this.#take()])),
    QueryBtn_3: () => this.ctrl.openOver('GamePlay', [HELP]),
  };

  readonly answers: Hearing = {
    S2C_RoleDecorationInfo: () => this.#isOpen && this.#draw(),
    S2C_ChangeImage: ({ data }) => {
      changeLook();
      RoleMethod.initInfo(this.ctrl.panel);
      this.#tell(0, data.image_id, Say.nowWorn);
    },
    S2C_ChangeHeadImage: ({ data }) => this.#tell(1, data.head_image_id, Say.nowWorn),
    S2C_ChangeHeadFrame: ({ data }) => this.#tell(2, data.head_frame_id, Say.nowWorn),
    S2C_ChangeChatBubble: ({ data }) => this.#tell(3, data.chat_bubble_id, Say.nowWorn),
    S2C_BuyRoleSkinImage: ({ data }) => this.#tell(0, data.skin_image_id, Say.boughtTapToWear),
    S2C_BuyRoleHeadImage: ({ data }) => this.#tell(1, data.head_image_id, Say.boughtTapToWear),
    S2C_BuyRoleHeadFrame: ({ data }) => this.#tell(2, data.head_frame_id, Say.boughtTapToWear),
    S2C_BuyRoleChatBubble: ({ data }) => this.#tell(3, data.chat_bubble_id, Say.boughtTapToWear),
  };

  /** Requests the list. The dialog opens with the answer. */
  ask(): void {
    this.ctrl.askFor('C2S_RoleDecorationInfo', () => this.#isOpen || this.#open());
  }

  /** After a panel over it, or a lost connection, the player is at the same tab or look. */
  reopen(): void {
    this.ctrl.enterAloud(this.ctrl.curLevel);
    game.SenderService.C2S_RoleDecorationInfo();
  }

  get #isOpen(): boolean {
    return this.ctrl.panel.find('Decoration').visible;
  }

  #open(): void {
    this.ctrl.openLooks();
    this.#show(0);
    this.ctrl.enterAloud(3, 0);
    game.Utilities.checkGameIntro(this.ctrl, HELP);
  }

  #show(kind: number): void {
    this.#kind = kind;
    this.#chosen = 0;
    const { panel } = this.ctrl;
    LooksMethod.initTabs(panel);
    LooksMethod.selectTab(panel.find('Decoration.List_5'), kind);
    this.#draw();
    (panel.find(pathOf(this.kind)) as List).scrollTo(0);
  }

  #draw(): void {
    LooksMethod.initLook(this.ctrl.panel, this.kind, this.#chosen || this.kind.worn());
  }

  markSeen(id: number): void {
    game.RedPointManager.removeRedPointInfo(this.kind.notice, id);
  }

  #choose({ id }: LookRow): void {
    this.#pick(id);
    const isNews = !game.AccessHandler.isAccessibility && this.#look?.needsBuying;
    if (!isNews) this.#take();
  }

  get #look() {
    return allLooks(this.kind).find(({ row }) => row.id === this.#chosen);
  }

  /** The player's own looks come first, so a bought one may change its place. */
  #pick(id: number): void {
    this.markSeen(id);
    this.#chosen = id;
    this.#draw();
    this.ctrl.enter(4, this.#placeOf(id));
  }

  #placeOf(id: number): number {
    return allLooks(this.kind).findIndex(({ row }) => row.id === id);
  }

  /** Buys the chosen look, or puts it on. */
  #take(): void {
    const { ctrl, kind } = this;
    const look = this.#look;
    if (!look) return ctrl.refuse('');
    const { row, isWorn, isLocked, needsBuying } = look;
    if (needsBuying) {
      if (allowsPayment(ctrl, priceOfLook(row), undefined, firstMissing)) kind.buy(row.id);
    } else if (isWorn) ctrl.refuse(text(Show.inUse), spoken(kind.isSkin ? Say.alreadyWearingOutfit : Say.alreadyInUse));
    else if (isLocked)
      ctrl.refuse(
        text(kind.isSkin ? Show.outfitLocked : Show.stillLocked),
        spoken(kind.isSkin ? Say.outfitLocked : Say.stillLocked),
      );
    else kind.wear(row.id);
  }

  /** A bought thing stays chosen, so that the next tap puts it on. */
  #tell(kind: number, id: number, news: number): void {
    const isChosen = this.#isOpen && kind === this.#kind && id === this.#chosen;
    if (isChosen && !this.ctrl.hasGoneOn) {
      this.#pick(id);
      return game.TTSManager.publicTTS(news);
    }
    if (news === Say.boughtTapToWear) this.ctrl.sayOutcome(spoken(Say.youBoughtIt));
    else if (isChosen) this.ctrl.sayOutcome(spoken(news));
    if (this.#isOpen) this.#stay();
  }

  /** Players who look at another one by now stay there, also when a look that was lent has gone back. */
  #stay(): void {
    const { curLevel, curIndex, curButtonList } = this.ctrl;
    this.#draw();
    this.ctrl.enter(curLevel, curLevel === 4 ? this.#placeOf(curButtonList[curIndex]?.data.id) : undefined);
  }
}
