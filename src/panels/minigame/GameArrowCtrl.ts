import { game } from '../../core/game.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { EFFECT_DELAY } from '../../core/SoundManager.ts';
import { TouchType } from '../../core/TouchType.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { entry, spoken } from '../../core/words.ts';
import { frames, type Node, stage } from '../../engine/index.ts';
import type { Hearing } from '../shared/hear.ts';
import { GameArrowMethod } from './GameArrowMethod.ts';
import { GamePanel } from './GamePanel.ts';
import { Needle } from './Needle.ts';

export type GameArrowArgs = readonly [level: number, skill: number];

/** Between the words about the rounds and the countdown, and between two rounds, in milliseconds. */
const WORDS_TIME = 2000;
const ROUND_PAUSE = 3000;

/** The needle nears the field. */
const NOW = 10074;

/** A needle swings over a dial. A touch anywhere stops it, in the green field if it goes well. */
export class GameArrowCtrl extends GamePanel {
  #needle!: Needle;
  #level!: Tables['MetronomeGame'];
  #skill = 0;
  /** The round that is played, from 0, and how those before it went. */
  #round = 0;
  #results: readonly boolean[] = [];
  /** The countdown has begun. */
  #isStarted = false;

  override initialize(key: PanelKey, view: Node, parent?: PanelControl, parentArgs?: unknown): void {
    super.initialize(key, view, parent, parentArgs);
    this.#needle = new Needle(view.find('Box.Arrow') as Node);
  }

  protected override begin([level, skill]: GameArrowArgs): void {
    const row = game.JsonTool.getExcelData('MetronomeGame', level);
    if (!row) return;
    this.#level = row;
    this.#skill = skill;
    this.#isStarted = false;
    this.#takeProgress();
    this.curButtonList = [];
    if (game.RookieManager.isRookie()) this.curButtonList = [entry('')];
    else this.#mute();
    game.SenderService.C2S_MetronomeGame_Open();
    this.awaitServer();
    game.RookieManager.onInit(this);
  }

  override onClick(target: { name: string }, extra?: object): void {
    if (!game.RookieManager.onClick(this, target)) super.onClick(target, extra);
  }

  override addListener(): void {
    super.addListener();
    stage.on('press', this.#press, this);
  }

  override onClose(): void {
    super.onClose();
    this.#needle?.rest();
  }

  protected override readonly answers: Hearing = {
    S2C_MetronomeGameInfo: () => this.#hearProgress(),
    S2C_EnterGameResponse: () => this.leaveAfterLoss(),
  };

  /** The guide begins the game itself. */
  #hearProgress(): void {
    if (this.#isStarted) return;
    this.stopWaiting();
    this.#takeProgress();
    if (game.RookieManager.isRookie()) this.freeGestures();
    else this.startGame();
  }

  /** A level that was left goes on with its next round. */
  #takeProgress(): void {
    const id = this.#level.levelNumber;
    const progress = game.MiniGameManager.getMetronomeList().find(
      ({ currentId, subAttType }) => currentId === id && subAttType === this.#skill,
    );
    const played = progress?.start ? progress.leveList.filter((level) => level.id === id) : [];
    this.#results = played.flatMap(({ rinfo }) => rinfo.map(({ stat }) => stat));
    this.#round = progress?.start ? progress.currentRid : 0;
    this.#drawRound();
  }

  /** The recognisers hear nothing: a touch anywhere stops the needle at once. */
  #mute(): void {
    this.holdGestures(() => {
      if (!game.AccessHandler.isAccessibility) return game.TouchHandler.setTouchType(TouchType.Mute);
      game.AccessHandler.setTouchType(TouchType.Mute);
      game.AccessHandler.setBlockerEnabled(false);
    });
  }

  // ---- the rounds ----

  startGame(): void {
    this.#isStarted = true;
    this.#mute();
    if (!game.AccessHandler.isAccessibility) return this.#countDown();
    game.TTSManager.TTSSpeak(spoken(10963, this.#level.LevelRounds));
    frames.once(WORDS_TIME, this, this.#countDown);
  }

  #countDown(): void {
    this.countDown([10964, 11070, 11071, 11072, 11073], this.#round + 1, () => {
      if (game.AccessHandler.isAccessibility) game.SoundManager.playEffectById(1001);
      this.#startRound();
    });
  }

  #drawRound(): void {
    GameArrowMethod.initRound(this.panel, this.#level);
    GameArrowMethod.hideEffect(this.panel);
    this.#drawResults(false);
    GameArrowMethod.drawPie(this.panel, this.#range);
    this.#needle.reset();
  }

  #drawResults(isOpen: boolean): void {
    GameArrowMethod.refreshIconStatus(this.panel, this.#level, this.#results, isOpen);
  }

  /** How far the field reaches to each side. It is wider by ear. */
  get #range(): number {
    const { mangRange, mingRange } = this.#level;
    return (game.AccessHandler.isAccessibility ? mangRange : mingRange)[this.#round] ?? 0;
  }

  #startRound(): void {
    this.#drawResults(true);
    this.#needle.start({
      sweep: this.#level.roundDuration * 1000,
      turns: (isRight) => {
        game.SoundManager.playEffectById(isRight ? 10136 : 10137);
        GameArrowMethod.walk(this.panel, this.#level, isRight);
      },
      field: this.#range,
      ahead: EFFECT_DELAY,
      nears: () => game.SoundManager.playEffectById(NOW),
    });
  }

  #press(): void {
    if (!this.#needle.swings) return;
    const past = this.#needle.stop();
    const isWon = Math.abs(past) <= this.#range;
    // It may not have been heard yet.
    if (!isWon) game.SoundManager.stopEffect(NOW);
    this.#results = [...this.#results, isWon];
    this.#drawResults(false);
    this.#tell(isWon ? [10966] : [10965, past < 0 ? 72043 : 72044]);
    const { levelNumber: id, LevelRounds } = this.#level;
    game.SenderService.C2S_MetronomeGame_Update({ subAttType: this.#skill, id, rid: this.#round + 1, win: isWon });
    if (this.#round + 1 < LevelRounds) frames.once(ROUND_PAUSE, this, this.#nextRound);
    else this.awaitServer();
  }

  /** `words` are what is heard of the round, and why it was lost. */
  #tell(words: readonly number[]): void {
    const isWon = this.#results.at(-1) === true;
    GameArrowMethod.react(this.panel, isWon);
    if (isWon) GameArrowMethod.playSuccessEffect(this.panel);
    game.SoundManager.playEffectById(isWon ? 10139 : 10138);
    const left = this.#level.LevelRounds - this.#round - 1;
    const more = left > 1 ? spoken(10967, left) : spoken(10968);
    const next = left ? [more, spoken(10969), spoken(10970)] : [];
    game.TTSManager.TTSSpeak([...words.map((id) => spoken(id)), ...next].join(','));
  }

  #nextRound(): void {
    this.#round++;
    this.#drawRound();
    this.#startRound();
  }

  // ---- the result ----

  protected override get isWon(): boolean {
    const { LevelRounds, passRounds } = this.#level;
    return this.#results.length >= LevelRounds && this.#results.filter(Boolean).length >= passRounds;
  }

  protected override get score(): string {
    return spoken(72047, this.#results.filter(Boolean).length, this.#level.LevelRounds);
  }

  protected override drawResult(): void {
    this.#drawResults(false);
  }
}
