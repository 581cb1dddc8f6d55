import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { DAYS } from '../../rules/signIn.ts';
import { type Actions, type Hearing, numbered, Panel } from '../Panel.ts';
import { refuseTaken } from '../shared/allows.ts';
import {
  COUNTDOWN,
  type Day,
  dayState,
  extraDays,
  extraOf,
  extraState,
  isFinished,
  nextDayIn,
  presentOf,
  SevenDaySginInMethod,
} from './SevenDaySginInMethod.ts';

/** A present for each of the first seven days. */
export class SevenDaySginInCtrl extends Panel<'SevenDaySginIn'> {
  /** The second level has the extra presents instead of the daily ones. */
  #isExtra = false;

  protected override ready(): void {
    SevenDaySginInMethod.initUI(this.panel, this.#info);
  }

  get #info() {
    return game.ActivityManager.getSevenDaySignInInfo() ?? { count: 0, lastTime: 0, extraReward: [] };
  }

  protected override readonly levels = [
    () => SevenDaySginInMethod.initTypeByA11y(this.#info),
    () =>
      this.#isExtra
        ? SevenDaySginInMethod.initExtraRewardByA11y(this.#info)
        : SevenDaySginInMethod.initBaseRewardByA11y(this.#info),
  ];

  /** After a reward the player comes back to the same entry. */
  override onOpen(openArgs?: unknown): void {
    const isBack = this.curLevel === 2;
    super.onOpen(openArgs);
    if (!game.ActivityManager.getSevenDaySignInInfo()) return this.back();
    this.#draw();
    if (isBack && !isFinished(this.#info)) {
      this.enter(2);
      return this.speakCurTTS();
    }
    this.enter(1);
    const day = Math.min(this.#info.count + 1, DAYS);
    this.sayFirst(isFinished(this.#info) ? '' : spoken(Say.signInDay, day));
  }

  /** The next present comes at midnight. */
  #draw(): void {
    const info = this.#info;
    const timer = this.own(COUNTDOWN);
    const drawTime = () => SevenDaySginInMethod.drawTime(this.panel, info);
    SevenDaySginInMethod.initSevenDayUI(this.panel, info);
    drawTime();
    if (!info.lastTime || nextDayIn(info) <= 0) return;
    game.TimerManager.addCountdown(timer, nextDayIn(info), drawTime, () => this.#draw());
  }

  protected override readonly answers: Hearing = {
    S2C_RoleSignInSevenInfo: () => this.#draw(),
    S2C_SignInSeven_Sign: () => this.#draw(),
    S2C_SignInSeven_Extra: () => this.#draw(),
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  protected override readonly actions: Actions = {
    BaseReward: () => {
      if (this.#info.count >= DAYS) return this.refuse('', spoken(Say.allDaysCollected));
      this.#goInto(false, this.#info.count);
    },
    ExtraReward: () => {
      const first = extraDays().findIndex(({ id }) => extraState(this.#info, id) !== 'taken');
      this.#goInto(true, first < 0 ? extraDays().length - 1 : first);
    },
    ...numbered('Button_Main_', DAYS, (day) => this.#take(day), 1),
    ...numbered('Button_Extra_', 3, (place) => this.#takeExtra(place - 1), 1),
  };

  #goInto(isExtra: boolean, focus: number): void {
    this.#isExtra = isExtra;
    this.enterAloud(2, focus);
  }

  #take(number: number): void {
    const state = dayState(this.#info, number);
    if (state === 'taken') return refuseTaken(this);
    if (state === 'ready') return game.SenderService.C2S_SignInSeven_Sign();
    this.#show(presentOf, game.JsonTool.getExcelData('SignInSeven', number));
    this.refuse(text(Show.onePresentADay), spoken(Say.onePresentADay));
  }

  #takeExtra(place: number): void {
    const day = extraDays()[place];
    if (!day) return;
    const state = extraState(this.#info, day.id);
    if (state === 'taken') return refuseTaken(this);
    if (state === 'ready') return game.SenderService.C2S_SignInSeven_Extra({ id: day.id });
    this.#show(extraOf, day);
    this.refuse(text(Show.signInFirst, day.id), spoken(Say.signInFirst, day.id));
  }

  /** Sighted players can look at presents that aren't ready yet. */
  #show(find: (day: Day) => RewardEntry | undefined, day: Day | undefined): void {
    if (day && !game.AccessHandler.isAccessibility) this.showThing(find(day));
  }

  /** The finger finds all presents, on any level. */
  override oneTouchEvent(node: Node): void {
    const [, kind, number] = /^Button_(Main|Extra)_(\d)$/.exec(node.name) ?? [];
    if (!kind || isFinished(this.#info)) return super.oneTouchEvent(node);
    this.#isExtra = kind === 'Extra';
    this.enterAloud(2, Number(number) - 1);
    this.addAccessibilityBorder(node);
  }
}
