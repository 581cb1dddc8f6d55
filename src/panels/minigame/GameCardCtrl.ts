import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { spoken } from '../../core/words.ts';
import { clock, frames } from '../../engine/index.ts';
import { DOWN, type FlopCard, FOUND, pairsFound, readBoard, TURNING, UP } from '../../rules/cardBoard.ts';
import type { Actions } from '../Panel.ts';
import { GameCardMethod } from './GameCardMethod.ts';
import { GamePanel, numbered } from './GamePanel.ts';

/** With the seconds that were spent on a board that was left lying, and that board. */
export type GameCardArgs = readonly [career: number, skill: number, level: number, time: number, board: string | null];

const CLOCK_TASK = 'GameCardCtrl_Progress';
const SIGH_TASK = 'GameCardCtrl_SoundDelay';

/** The most cards that lie on a board. */
const PLACES = 16;

/** Cards lie face down. The player turns two at a time, and two that are alike are found. */
export class GameCardCtrl extends GamePanel {
  #career = 0;
  #skill = 0;
  #level!: Tables['FlopGame'];
  #board: readonly FlopCard[] = [];
  /** Tenths of seconds that were used, and that there are. */
  #used = 0;
  #limit = 0;
  /** The cards that were turned in this attempt. */
  #turned: readonly FlopCard[] = [];
  /** Pairs that were found, also while they still fly off. */
  #pairs = 0;
  /** A card may be turned. */
  #isOpen = false;
  /** How the game has ended. */
  #outcome?: boolean;

  protected override begin([career, skill, level, time, saved]: GameCardArgs): void {
    const row = game.JsonTool.getExcelData('FlopGame', level);
    if (!row) return;
    this.#career = career;
    this.#skill = skill;
    this.#level = row;
    this.#used = 10 * Math.max(0, time);
    this.#limit = 10 * (game.AccessHandler.isAccessibility ? row.timeMang : row.time);
    this.#turned = [];
    this.#isOpen = false;
    this.#outcome = undefined;
    this.#lay(saved);
    this.#pairs = pairsFound(this.#board);
    GameCardMethod.initUI(this.panel, row, this.#board);
    GameCardMethod.refreshIconStatus(this.panel, row, this.#pairs);
    GameCardMethod.refreshProgress(this.panel, this.#used / this.#limit);
    GameCardMethod.playAni(this.panel, career, 'Idle');
    this.#listCards();
    this.#countDown();
  }

  /** A board that was left goes on; a card that was face up lies face down again. */
  #lay(saved: string | null): void {
    const known = saved ? readBoard(saved, 2 * this.#level.cardPool.length) : undefined;
    this.#board = known ?? GameCardMethod.duplicateAndShuffle(this.#level);
    for (const card of this.#board) if (card.type !== FOUND) card.type = DOWN;
    if (known) return;
    const { levelNumber: level } = this.#level;
    game.SenderService.C2S_FlopGame_Init({ level, gameStr: JSON.stringify(this.#board), subAttType: this.#skill });
  }

  override onClose(): void {
    super.onClose();
    // What still turns or flies tells nobody any more.
    this.#outcome ??= false;
    for (const task of [CLOCK_TASK, SIGH_TASK]) game.TimerManager.removeTask(task);
  }

  #countDown(): void {
    const [first] = this.curButtonList;
    const place = this.#board.findIndex(({ type }) => type !== FOUND) + 1;
    const play = () => {
      this.#isOpen = true;
      game.TTSManager.TTSSpeak([first?.TTS, spoken(11168)].join(','));
      game.TimerManager.addInterval(CLOCK_TASK, 100, () => this.#tick());
      GameCardMethod.playAni(this.panel, this.#career, 'Make');
    };
    const count = () => this.countDown([11070, 11071, 11072, 11073], this.#limit / 10, play);
    const left = Math.ceil((this.#limit - this.#used) / 10);
    const aim = [spoken(11164, left), spoken(11165), spoken(11166, place)].join(',');
    this.explain(aim, () => frames.once(100, this, count));
  }

  #tick(): void {
    this.#used++;
    GameCardMethod.refreshProgress(this.panel, this.#used / this.#limit);
    const left = this.#limit - this.#used;
    if (left <= 0) {
      this.#finish(false);
      game.SoundManager.playEffectById(10151);
    } else if (left <= 50 && left % 10 === 0) game.SoundManager.playEffectById(10150);
  }

  // ---- an attempt: nothing can be turned before it is over, but the clock may end the game at any moment ----

  protected override readonly actions: Actions = numbered('Item_Box_', PLACES, (place) => this.#select(place));

  #select(place: number): void {
    const card = this.#board[place];
    if (!card || this.#outcome !== undefined) return;
    const [first, second] = this.#turned;
    if (card === first && !second)
      return game.TTSManager.TTSSpeak([spoken(11167, place + 1), spoken(11170, card.name)].join(','));
    if (!this.#isOpen || card.type !== DOWN) return;
    this.#isOpen = false;
    this.#turned = [...this.#turned, card];
    game.SoundManager.playEffectById(10152);
    this.#turn(card, UP, () => this.#name(card));
  }

  #turn(card: FlopCard, type: typeof UP | typeof DOWN, done: () => void): void {
    card.type = TURNING;
    const picture = type === UP ? card.frontId : card.backId;
    GameCardMethod.playTurnAni(this.panel, this.#level, card.index, picture, () => {
      card.type = type;
      if (this.#outcome === undefined) done();
    });
  }

  /** The player has time to take it in, at least as long as it is spoken. */
  #name({ name }: FlopCard): void {
    const end = clock.now + (game.AccessHandler.isAccessibility ? 1000 : 100);
    game.TTSManager.lockTTS(spoken(11170, name), () => frames.once(Math.max(0, end - clock.now), this, this.#compare));
  }

  #compare(): void {
    if (this.#outcome !== undefined) return;
    const [first, second] = this.#turned;
    if (!first || !second) this.#isOpen = true;
    else if (first.frontId === second.frontId) this.#take([first, second]);
    else {
      game.SoundManager.playEffectById(10154);
      frames.once(500, this, this.#turnBack);
    }
  }

  get #left(): number {
    return this.#board.length - 2 * this.#pairs;
  }

  #turnBack(): void {
    if (this.#outcome !== undefined) return;
    game.TTSManager.TTSSpeak(spoken(11172, this.#left));
    for (const card of this.#turned)
      this.#turn(card, DOWN, () => {
        if (this.#turned.every(({ type }) => type === DOWN)) this.#goOn();
      });
  }

  #take(pair: readonly FlopCard[]): void {
    this.#pairs++;
    GameCardMethod.refreshIconStatus(this.panel, this.#level, this.#pairs);
    const told = [spoken(11171, this.#left)];
    // The player can move on while the pair still flies.
    if (this.#left) {
      this.#listCards(pair);
      told.push(this.getTTS());
    }
    game.TTSManager.TTSSpeak(told.join(','));
    game.SoundManager.playEffectById(10153);
    frames.once(500, this, () => game.SoundManager.playEffectById(10155));
    GameCardMethod.showMoveEffect(this.panel, this.#level, pair, () => {
      for (const card of pair) {
        card.type = FOUND;
        GameCardMethod.hideCard(this.panel, this.#level, card.index);
      }
      if (this.#outcome !== undefined) return;
      if (!this.#left) return this.#finish(true);
      this.#report(false, false);
      this.#goOn();
    });
  }

  #goOn(): void {
    this.#turned = [];
    this.#isOpen = true;
  }

  #listCards(gone: readonly FlopCard[] = []): void {
    this.removeAccessibilityBorder();
    this.curButtonList = GameCardMethod.initA11yList(this.#board.filter((card) => !gone.includes(card)));
    this.selectButton(0);
  }

  protected override get canMove(): boolean {
    return game.TimerManager.hasTask(CLOCK_TASK);
  }

  protected override get timeLeft(): number {
    return this.canMove ? 100 * (this.#limit - this.#used) : 0;
  }

  // ---- the end ----

  #finish(isWon: boolean): void {
    this.#outcome = isWon;
    game.TimerManager.removeTask(CLOCK_TASK);
    GameCardMethod.playAni(this.panel, this.#career, isWon ? 'Success' : 'Fail');
    game.SoundManager.playEffectById(isWon ? 10173 : 10172);
    if (!isWon) {
      game.TTSManager.publicTTS(72045);
      game.TimerManager.addTimeout(SIGH_TASK, 1000, () => game.SoundManager.playEffectById(10172));
    }
    this.#report(true, isWon);
    this.awaitServer();
  }

  #report(over: boolean, pass: boolean): void {
    game.SenderService.C2S_FlopGame_Update({
      level: this.#level.levelNumber,
      gameStr: JSON.stringify(this.#board),
      over,
      pass,
      round: this.#pairs,
      st: Math.floor(this.#used / 10),
      subAttType: this.#skill,
    });
  }

  protected override get isWon(): boolean {
    return this.#outcome === true;
  }

  protected override get score(): string {
    return spoken(72048, this.#pairs, this.#board.length / 2);
  }

  protected override drawResult(): void {
    GameCardMethod.refreshIconStatus(this.panel, this.#level, this.#pairs);
  }
}
