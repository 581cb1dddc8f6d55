import type { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { type FocusItem, MOVING, spoken, text } from '../../core/words.ts';
import { isWithin, type Node, tweens } from '../../engine/index.ts';
import { due } from '../../managers/redpoints/news.ts';
import type { BigLevelConditionEntry } from '../../managers/role/breakthrough.ts';
import { CONDITION } from '../../rules/conditions.ts';
import { GOAL } from '../../rules/goals.ts';
import { celebrateBreakthrough } from '../common/celebrations.ts';
import { canChooseCareer } from '../main/buttons.ts';
import { needsBreakthrough } from '../main/mainTask.ts';
import { type Actions, type Hearing, type News, Panel, recordOf } from '../Panel.ts';
import type { Errands } from '../shared/Errand.ts';
import { looksNews, roleNews } from '../shared/news.ts';
import { leaveFor } from '../shared/routes.ts';
import { kinds, LooksMethod, pathOf, pressOf } from './LooksMethod.ts';
import { type CareerEntry, careersOf, type RoleDialog, RoleMethod } from './RoleMethod.ts';
import { giftsOf, nextStage, StageMethod } from './StageMethod.ts';
import { Wardrobe } from './Wardrobe.ts';

const HELP = 2026;
const CAREER_HELP = 2030;

const WIGGLE = 'UpImage';
const PULSE = 'OpenUpgrade';

/** The entry of the breakthrough, if the main task waits for it. */
const isWayUp: Errands[number] = ({ gameObj }, task) => gameObj.name === 'OpenUpgradeBtn' && needsBreakthrough(task);

/** The player's page: level, stage, score, crafts and looks. */
export class RoleCtrl extends Panel<'Role'> {
  protected override readonly found = {
    OpenUpgradeButton: 'OpenUpgradeBtn',
    info1Button: 'QueryBtn_1',
    info2Button: 'QueryBtn_2',
    Access1Button: 'UpgradeConditionBtn',
  };

  protected override readonly follows = {
    Button_List_4: 'LevelReward.Bg_2.List_4',
    ...Object.fromEntries(kinds.map((kind) => [pressOf(kind), pathOf(kind)])),
  };

  #tab = 0;
  /** The dialog over the page. */
  #dialog?: RoleDialog;
  readonly #wardrobe = new Wardrobe(this);

  override rehearse(): void {
    RoleMethod.initUI(this.panel);
    RoleMethod.initInfo(this.panel);
  }

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    RoleMethod.initUI(this.panel);
    RoleMethod.lightTab(this.panel.find('List_1'), this.#tab);
    const dialog = this.#dialog;
    if (dialog === 'Decoration') this.#wardrobe.reopen();
    else if (dialog === 'LevelReward') this.#openGifts();
    else if (dialog === 'UpgradeDialog' && nextStage()) this.#openBreakthrough();
    else {
      if (dialog === 'ScoreDialog') this.#openScore();
      else this.#show();
      this.enter(Math.min(this.curLevel, 2));
      this.#speakPage();
    }
    game.Utilities.checkGameIntro(this, HELP);
  }

  protected override closed(): void {
    game.TimerManager.removeTask('BreakCloseTimer');
    this.#tab = 0;
    this.#dialog = undefined;
    this.#wardrobe.end();
  }

  // ---- what is seen ----

  /** Shows the page, with a dialog over it or none. */
  #show(dialog?: RoleDialog): void {
    this.#dialog = dialog;
    RoleMethod.showPage(this.panel, this.#tab);
    RoleMethod.showDialog(this.panel, dialog);
    if (this.#tab === 0) this.#drawInfo();
    else RoleMethod.initCareers(this.panel, careersOf());
  }

  #drawInfo(): void {
    RoleMethod.initInfo(this.panel);
    game.TimerManager.addInterval(this.own(WIGGLE), 3000, () => {
      const sign = this.panel.find('RoleInfo.Up.Image');
      const turn = (angle: number, ms = 200) => [{ angle }, ms] as const;
      tweens.chain(sign, [turn(-45), turn(45), turn(-45), turn(45), turn(0, 100)]);
    });
    const button = this.panel.find('RoleInfo.OpenUpgradeBtn');
    const isReady = game.RoleManager.getBigLevelCondition().every(({ state }) => state);
    game.Utilities.setGray(button, !isReady);
    game.TimerManager.removeTask(PULSE);
    tweens.stop(button.scale);
    button.scale.set(1);
    if (due('nextStage'))
      game.TimerManager.addInterval(this.own(PULSE), 1000, () => {
        button.scale.set(0.9);
        tweens.chain(button.scale, [
          [{ x: 1.1, y: 1.1 }, 500],
          [{ x: 0.9, y: 0.9 }, 500],
        ]);
      });
  }

  protected override readonly errands = { [GOAL.level]: isWayUp, [GOAL.buildingLevel]: isWayUp };

  protected override readonly levels = [
    () => RoleMethod.initTabsByA11y(),
    () => (this.#tab === 0 ? RoleMethod.initInfoByA11y() : RoleMethod.initCareersByA11y(careersOf())),
    () => this.#dialogEntries(),
    () =>
      this.#dialog === 'Decoration'
        ? LooksMethod.initLooksByA11y(this.#wardrobe.kind)
        : StageMethod.initConditionsByA11y(),
  ];

  #dialogEntries(): FocusItem[] {
    if (this.#dialog === 'Decoration') return LooksMethod.initTabsByA11y();
    if (this.#dialog === 'LevelReward') return StageMethod.initGiftsByA11y(giftsOf());
    return this.#dialog === 'UpgradeDialog' ? StageMethod.initBreakthroughByA11y() : [];
  }

  /** In the list of gifts, the first and the last one aren't joined. */
  override enter(level: number, focus?: number): void {
    super.enter(level, focus);
    this.isLoop = !(this.#dialog === 'LevelReward' && level === 3);
  }

  #speakPage(): void {
    if (this.#tab === 1 && this.curLevel === 2) this.firstTTS(undefined, Say.swipeToSwitchCraft);
    else this.firstTTS();
  }

  protected override readonly answers: Hearing = {
    ...this.#wardrobe.answers,
    S2C_RoleBreakthroughLevel: () => {
      game.SoundManager.playEffectById(Sound.breakthrough);
      this.#show();
      this.enterAloud(2);
      celebrateBreakthrough(this);
    },
    // The new stage may allow another craft.
    S2C_GetProfessionStats: () => {
      if (canChooseCareer() && !game.WebSocketManager.isLate('C2S_GetProfessionStats'))
        game.PanelManager.openPanel('SelectCareer', {}, this);
    },
    // A new name brings the same answer.
    S2C_RoleExtraInfo: () => {
      if (this.#dialog !== 'LevelReward') return;
      StageMethod.initGifts(this.panel, giftsOf());
      this.#drawInfo();
      this.enter(this.curLevel);
    },
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  override readonly news: News = {
    List_1: (tab: number) => tab === 0 && roleNews(),
    'RoleInfo.DecorationBtn': looksNews,
    'RoleInfo.LevelRewardBtn': () => due('levelReward'),
    'RoleInfo.OpenUpgradeBtn': () => due('nextStage') && Say.readyForNextStage,
    // The entry of a gift says in its own words that it waits.
    'List_4.Reward': { eye: ({ level }) => due('levelReward', level), ear: false },
    ...this.#wardrobe.news,
  };

  protected override readonly actions: Actions = {
    ...this.#wardrobe.actions,
    Button_List_1: (tab: number) => this.#openTab(tab),
    CloseButton: () => {
      this.#show();
      this.enter(2);
    },

    ScoreButton: () => game.TTSManager.TTSSpeak(RoleMethod.scoreWords()),
    ChangeNameBtn: () => this.openOver('Input', [2, [text(Show.yourName), text(Show.yourName), '']]),
    OpenScoreBtn: () => this.#openScore(),
    DecorationBtn: () => {
      this.#wardrobe.end();
      this.#wardrobe.ask();
    },
    OpenVipBtn: () => {},
    QueryBtn_1: () => this.openOver('GamePlay', [HELP]),
    QueryBtn_2: () => this.openOver('GamePlay', [CAREER_HELP]),

    Button_List_2: ({ id, level }: CareerEntry) => {
      if (!level) return this.speakCurTTS();
      this.setButtonList();
      game.PanelManager.openPanel('School', [id], this);
    },

    OpenUpgradeBtn: () => this.#openBreakthrough(),
    UpgradeBtn: () => {
      if (game.RoleManager.getBigLevelCondition().every(({ state }) => state))
        game.SenderService.C2S_RoleBreakthroughLevel();
      else this.refuse(text(Show.breakthroughNotReady), spoken(Say.breakthroughNotReady));
    },
    UpgradeConditionBtn: () => this.enterAloud(4, 0),
    Button_List_3: ({ type }: BigLevelConditionEntry) => {
      if (type === CONDITION.orders) this.askFor('C2S_GetOrdersList', (orders) => leaveFor('GoodsOrder', orders));
      else this.refuse('');
    },

    LevelRewardBtn: () => this.#openGifts(0),
    Button_List_4: ({ level }: { level: number }) => this.#takeGift(level),
  };

  #openTab(tab: number): void {
    this.#tab = tab;
    RoleMethod.selectTab(this.panel.find('List_1'), tab);
    this.#show();
    this.enter(1, tab);
    this.enter(2, 0);
    this.#speakPage();
  }

  openLooks(): void {
    this.#show('Decoration');
  }

  #openScore(): void {
    RoleMethod.initScore(this.panel);
    this.#show('ScoreDialog');
  }

  // ---- the next stage ----

  #openBreakthrough(): void {
    const next = nextStage();
    if (!next) return this.refuse(text(Show.highestStageReached), spoken(Say.highestStageReached));
    StageMethod.initBreakthrough(this.panel, next);
    this.#show('UpgradeDialog');
    this.enter(3, 0);
    this.firstTTS(StageMethod.greeting(next));
  }

  // ---- the gifts of the levels ----

  /** After the return from a gift, its place has the focus, which is the next gift now. */
  #openGifts(focus?: number): void {
    this.#show('LevelReward');
    StageMethod.initGifts(this.panel, giftsOf());
    this.enter(3, focus);
    this.firstTTS(undefined, ...MOVING);
  }

  #takeGift(level: number): void {
    const gift = giftsOf().find(({ row }) => row.level === level);
    if (gift?.canTake) game.SenderService.C2S_ReceiveLevelReward({ level });
    else this.refuse(gift?.isTaken ? '' : text(Show.reachPlayerLevel, level), this.getTTS());
  }

  /** A look that was heard isn't new any more. */
  override oneSwipeEvent(direction: Direction, speak?: boolean): void {
    const isAtLooks = this.#dialog === 'Decoration' && this.curLevel === 4;
    if (isAtLooks) this.#wardrobe.markSeen(this.curButtonList[this.curIndex]?.data.id);
    super.oneSwipeEvent(direction, speak);
  }

  override backLastPage(): void {
    if (this.curLevel === 3) this.#show();
    super.backLastPage();
  }

  protected override entryAt(node: Node): string {
    if (isWithin(node, 'List_3')) return recordOf(node)?.type === CONDITION.orders ? 'Button_List_3' : 'RepeatBtn';
    // A craft that isn't learnt yet has no button.
    return isWithin(node, 'List_2') ? 'Button_List_2' : super.entryAt(node);
  }
}
