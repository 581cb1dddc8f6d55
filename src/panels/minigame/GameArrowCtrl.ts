import { game } from '../../core/game.ts';
import { Say, Sound } from '../../core/named.gen.ts';
import { EFFECT_DELAY } from '../../core/SoundManager.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { entry, type FocusItem, spoken } from '../../core/words.ts';
import { clock, device, frames, stage, type Touch } from '../../engine/index.ts';
import type { Hearing } from '../Panel.ts';
import { GameArrowMethod } from './GameArrowMethod.ts';
import { REACTION } from './GameMethod.ts';
import { type Aim, GamePanel } from './GamePanel.ts';
import { Needle } from './Needle.ts';

type GameArrowArgs = readonly [level: number, skill: number];

/** Milliseconds between two rounds. */
const ROUND_PAUSE = 3000;

/** Milliseconds that most players need to answer the sound. */
const ANSWER = 300;
/** A later touch doesn't answer the sound, in milliseconds. */
const LONGEST_ANSWER = 800;
/** Any touch may be a lapse, so a single one teaches no more than these milliseconds. */
const LESSON = 50;
const STORAGE_KEY = 'GameArrow_Answer';

/** A needle swings over a dial. A touch anywhere stops it; in the green field it wins. */
export class GameArrowCtrl extends GamePanel<GameArrowArgs, 'GameArrow'> {
  protected override readonly takesTouches = true;
  protected override readonly sounds = [Sound.tapNow, Sound.needleRight, Sound.needleLeft, Sound.missed, Sound.hit];
  #needle!: Needle;
  #level!: Tables['MetronomeGame'];
  #skill = 0;
  #results: readonly boolean[] = [];
  /** The game begins once the server has sent which rounds of the level were played. */
  #awaitsProgress = false;
  /** The time at which this round began. */
  #begun = 0;
  /** The time of the sound in this sweep, and the milliseconds by which a busy phone played it too late. */
  #heard = Number.NEGATIVE_INFINITY;
  #delay = 0;

  protected override ready(): void {
    this.#needle = new Needle(this.panel.find('Box.Arrow'));
  }

  protected override begin([level, skill]: GameArrowArgs): void {
    const row = game.JsonTool.getExcelData('MetronomeGame', level);
    this.#awaitsProgress = !!row;
    if (!row) return this.awaitServer();
    this.#level = row;
    this.#skill = skill;
    this.#takeProgress();
    this.curButtonList = [];
    if (game.RookieManager.isRookie()) this.curButtonList = [entry('')];
    this.#askProgress();
    game.RookieManager.onInit(this);
  }

  #askProgress(): void {
    game.SenderService.C2S_MetronomeGame_Open();
    this.awaitServer();
  }

  override onClick(target: { name: string }, extra?: Touch | FocusItem): void {
    if (!game.RookieManager.onClick(this, target)) super.onClick(target, extra);
  }

  override addListener(): void {
    super.addListener();
    stage.on('press', this.#press, this);
  }

  protected override closed(): void {
    super.closed();
    this.#needle?.rest();
  }

  protected override readonly answers: Hearing = {
    S2C_MetronomeGameInfo: () => this.#hearProgress(),
    // The answer was lost with the connection.
    S2C_EnterGameResponse: () => this.#awaitsProgress && this.#askProgress(),
  };

  /** The guide explains the game itself. */
  #hearProgress(): void {
    if (!this.#awaitsProgress) return;
    this.stopWaiting();
    this.#takeProgress();
    if (!game.RookieManager.isRookie()) this.startGame();
  }

  /** A level that was left continues with its next round. */
  #takeProgress(): void {
    const id = this.#level.levelNumber;
    const progress = game.MiniGameManager.getMetronomeList().find(
      ({ currentId, subAttType }) => currentId === id && subAttType === this.#skill,
    );
    const played = progress?.start ? progress.leveList.filter((level) => level.id === id) : [];
    this.#results = played.flatMap(({ rinfo }) => rinfo.map(({ stat }) => stat));
    this.#drawRound();
  }

  // ---- the rounds ----

  /** The present round, from 0. */
  get #round(): number {
    return this.#results.length;
  }

  startGame(): void {
    this.#awaitsProgress = false;
    this.start();
  }

  protected override get aim(): Aim {
    const count = [spoken(Say.round, this.#round + 1), ...[Say.three, Say.two, Say.one].map((id) => spoken(id))];
    return { how: [spoken(Say.touchAtChime)], count };
  }

  protected override play(): void {
    if (game.AccessHandler.isAccessibility) game.SoundManager.playEffectById(Sound.go);
    this.#startRound();
  }

  protected override halt(): void {
    this.#drawRound();
  }

  #drawRound(): void {
    GameArrowMethod.initRound(this.panel, this.#level);
    GameArrowMethod.hideEffect(this.panel);
    this.#drawResults(false);
    GameArrowMethod.drawPie(this.panel, this.#range);
    this.#needle.reset();
  }

  #drawResults(isOpen: boolean): void {
    GameArrowMethod.showResults(this.panel, this.#level.LevelRounds, this.#results, isOpen);
  }

  /** Half the width of the field in degrees. It is wider in play by ear. */
  get #range(): number {
    const { mangRange, mingRange } = this.#level;
    return (game.AccessHandler.isAccessibility ? mangRange : mingRange)[this.#round] ?? 0;
  }

  #startRound(): void {
    this.holdGestures();
    this.#drawResults(true);
    this.#begun = clock.steady;
    const sweep = this.#level.roundDuration * 1000;
    this.#needle.start({
      sweep,
      turns: (isRight) => {
        game.SoundManager.playEffectById(isRight ? Sound.needleRight : Sound.needleLeft);
        GameArrowMethod.walk(this.panel, this.#level, isRight);
      },
      ahead: EFFECT_DELAY,
      nears: (due) => {
        clock.after(EFFECT_DELAY, () => {
          this.#heard = clock.steady;
          this.#delay = this.#heard - due - EFFECT_DELAY;
        });
        game.SoundManager.playEffectById(Sound.tapNow);
      },
      lead: EFFECT_DELAY + Math.min(this.#answer, sweep / 2 - EFFECT_DELAY),
    });
  }

  /**
   * Milliseconds that this player takes to answer the sound, which therefore comes so much earlier. The device keeps
   * them, because its headphones may sound late.
   */
  get #answer(): number {
    return Number(device.storage.get(STORAGE_KEY)) || ANSWER;
  }

  #learn(time: number): void {
    const lesson = Math.max(-LESSON, Math.min((time - this.#answer) / 2, LESSON));
    device.storage.set(STORAGE_KEY, String(this.#answer + lesson));
  }

  #press(): void {
    if (!this.#needle.swings) return;
    const late = clock.now - stage.moment;
    const time = clock.steady - late;
    if (time - this.#begun < REACTION) return;
    const answer = time - this.#heard;
    const isAnswer = answer >= 0 && answer <= LONGEST_ANSWER;
    if (isAnswer) this.#learn(answer);
    // Who answers a late sound in time has touched in time.
    const past = this.#needle.stop(late, isAnswer ? late + this.#delay : late);
    const isWon = Math.abs(past) <= this.#range;
    // The sound may still be about to play.
    if (!isWon) game.SoundManager.stopEffect(Sound.tapNow);
    const rid = this.#round + 1;
    this.#results = [...this.#results, isWon];
    this.#drawResults(false);
    this.#tell(isWon ? [Say.hit] : [Say.missed, past < 0 ? Say.tooEarly : Say.tooLate]);
    const { levelNumber: id, LevelRounds } = this.#level;
    const record = { subAttType: this.#skill, id, rid, win: isWon };
    if (rid === LevelRounds) return this.reportEnd('C2S_MetronomeGame_Update', record);
    this.report('C2S_MetronomeGame_Update', record);
    frames.once(ROUND_PAUSE, this, this.#nextRound);
  }

  /** `words` say the result of the round, and why it was lost. */
  #tell(words: readonly number[]): void {
    const isWon = this.#results.at(-1) === true;
    GameArrowMethod.react(this.panel, isWon);
    if (isWon) GameArrowMethod.playSuccessEffect(this.panel);
    game.SoundManager.playEffectById(isWon ? Sound.hit : Sound.missed);
    const left = this.#level.LevelRounds - this.#round;
    const more = left > 1 ? spoken(Say.roundsToGo, left) : spoken(Say.oneRoundToGo);
    const next = left ? [more, spoken(Say.getReady)] : [];
    game.TTSManager.TTSSpeak([...words.map((id) => spoken(id)), ...next].join(','));
  }

  #nextRound(): void {
    this.#drawRound();
    this.#startRound();
  }

  // ---- the result ----

  protected override get isWon(): boolean {
    const { LevelRounds, passRounds } = this.#level;
    return this.#results.length >= LevelRounds && this.#results.filter(Boolean).length >= passRounds;
  }

  protected override get score(): string {
    return spoken(Say.roundsWon, this.#results.filter(Boolean).length, this.#level.LevelRounds);
  }
}
