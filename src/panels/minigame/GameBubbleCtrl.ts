import { game } from '../../core/game.ts';
import { Say, Sound } from '../../core/named.gen.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { spoken } from '../../core/words.ts';
import { clock, frames, random } from '../../engine/index.ts';
import { type Actions, numbered } from '../Panel.ts';
import { Drift } from './Drift.ts';
import { type BubbleItem, GameBubbleMethod, thought } from './GameBubbleMethod.ts';
import { REACTION } from './GameMethod.ts';
import { type Aim, GamePanel, MOMENT } from './GamePanel.ts';

/** With the results of earlier rounds: true or 1 was won. */
type GameBubbleArgs = readonly [level: number, skill: number, results: readonly (boolean | number)[]];

const PLACES = 14;

/** Milliseconds after the last thought has flown away. */
const ROUND_PAUSE = 500;

/** Thoughts drift about in bubbles. The player pops the gloomy ones in time and leaves the cheerful ones. */
export class GameBubbleCtrl extends GamePanel<GameBubbleArgs, 'GameBubble'> {
  protected override readonly clock = { task: 'GameBubbleCtrl_Progress', step: 1000 };
  protected override readonly sounds = [Sound.pop, Sound.missed, Sound.hit, Sound.thoughtResists];
  #level!: Tables['DistractingGame'];
  #skill = 0;
  #results: readonly boolean[] = [];
  /** How the last round went, unless the player has just come. */
  #lastRound: readonly string[] = [];
  #bubbles: readonly BubbleItem[] = [];
  readonly #drift = new Drift();
  #seconds = 0;
  /** The time at which the player was told the last thought that came in place of another one. */
  #known = 0;

  protected override begin([level, skill, results]: GameBubbleArgs): void {
    const row = game.JsonTool.getExcelData('DistractingGame', level);
    if (!row) return this.awaitServer();
    this.#level = row;
    this.#skill = skill;
    this.#results = results.map(Boolean);
    this.#lastRound = [];
    GameBubbleMethod.initLevel(this.panel, row);
    this.#prepare();
    this.start();
  }

  protected override closed(): void {
    super.closed();
    GameBubbleMethod.clearBubbles(this.panel);
  }

  // ---- a round ----

  /** The time for a round in seconds; 0 is no limit. */
  get #time(): number {
    return this.#level.roundTime[this.#results.length] ?? 0;
  }

  #prepare(): void {
    this.#seconds = 0;
    this.#bubbles = GameBubbleMethod.initBubbleData(this.#level);
    GameBubbleMethod.clearBubbles(this.panel);
    GameBubbleMethod.initBubbleUI(this.panel, this.#bubbles);
    GameBubbleMethod.showTime(this.panel, this.#time);
    this.#drawResults();
    this.#listBubbles();
  }

  protected override get aim(): Aim {
    const round = [...this.#lastRound, spoken(Say.round, this.#results.length + 1)].join(',');
    const count = [round, ...[Say.three, Say.two, Say.one].map((id) => spoken(id))];
    return { how: GameBubbleMethod.aim(this.#level), count };
  }

  protected override play(): void {
    this.#drawResults();
    if (game.AccessHandler.isAccessibility) game.SoundManager.playEffectById(Sound.go);
    this.#sayNext();
    this.#drift.start(this.#bubbles.map((bubble) => GameBubbleMethod.nodeOf(this.panel, bubble)));
  }

  #sayNext(): void {
    if (game.AccessHandler.isAccessibility) this.#known = clock.now;
    this.speakCurTTS();
  }

  /** The next round follows one that is over. */
  protected override halt(): void {
    if (this.isPlaying) this.#drift.stop();
    else this.#prepare();
  }

  /** Each second counts from its start. By ear, it counts only in silence: a slow voice costs no time. */
  protected override tick(): void {
    if (!this.#time || game.TTSManager.isBusy) return;
    this.#seconds++;
    const left = this.#time - this.#seconds;
    GameBubbleMethod.showTime(this.panel, left);
    if (left <= 0) {
      game.SoundManager.playEffectById(Sound.timeIsUp);
      this.#lose(Say.timeIsUp);
    } else if (left <= 5) game.SoundManager.playEffectById(Sound.timeTicks);
  }

  #drawResults(): void {
    GameBubbleMethod.showResults(this.panel, this.#level.LevelRounds, this.#results, this.isPlaying);
  }

  #listBubbles(): void {
    this.curButtonList = GameBubbleMethod.initTypeByA11y(this.#bubbles);
    this.selectButton(0);
  }

  protected override readonly actions: Actions = numbered('Bubble_Node_', PLACES, (place) => this.#tap(place));

  #tap(place: number): void {
    const bubble = this.#bubbles.find((one) => one.place === place);
    if (!bubble) return;
    if (game.Perception.touched - this.#known < REACTION) return this.refuse('');
    if (bubble.isGood) return this.#lose(Say.thoughtWasCheerful);
    const turnsGood = bubble.hp === 1 && random() < bubble.percent;
    if (turnsGood) {
      Object.assign(bubble, { isGood: true, text: bubble.change });
      this.#known = clock.now;
    } else bubble.hp--;
    if (bubble.hp <= 0) return this.#pop(bubble);
    game.SoundManager.playEffectById(Sound.thoughtResists);
    GameBubbleMethod.updateBubbleStatus(this.panel, bubble);
    this.#repeat(bubble);
    this.#checkRoundFinish();
  }

  /** The bubble is still there, perhaps with another text. */
  #repeat({ text }: BubbleItem): void {
    const focused = this.curButtonList[this.curIndex];
    if (focused) focused.TTS = thought(text);
    this.speakCurTTS();
  }

  /** The next thought is read after this word. */
  #pop(bubble: BubbleItem): void {
    this.#bubbles = this.#bubbles.filter((one) => one !== bubble);
    const node = GameBubbleMethod.nodeOf(this.panel, bubble);
    this.#drift.stop([node]);
    GameBubbleMethod.burst(node);
    game.SoundManager.playEffectById(Sound.pop);
    this.#listBubbles();
    if (game.AccessHandler.isAccessibility) this.#known = Number.POSITIVE_INFINITY;
    game.TTSManager.publicTTS(Say.pop, () => this.#sayNext());
    this.#checkRoundFinish();
  }

  #checkRoundFinish(): void {
    if (this.#bubbles.every(({ isGood }) => isGood)) this.#finish(true);
  }

  protected override get playTimeLeft(): number {
    return 1000 * (this.#time - this.#seconds);
  }

  // ---- the end of a round ----

  #lose(why: Say): void {
    this.#finish(false);
    game.TTSManager.publicTTS(why);
  }

  #finish(isWon: boolean): void {
    this.#results = [...this.#results, isWon];
    this.#lastRound = [spoken(isWon ? Say.roundWon : Say.roundLost)];
    this.isPlaying = false;
    this.stopClock();
    this.#report();
    game.SoundManager.playEffectById(isWon ? Sound.hit : Sound.missed);
    this.#drawResults();
    this.#drift.stop();
    GameBubbleMethod.flyToPoint(this.panel, this.#bubbles, () => frames.once(ROUND_PAUSE, this, this.#goOn));
  }

  #report(): void {
    const { levelNumber, LevelRounds } = this.#level;
    const rid = this.#results.length;
    const over = rid === LevelRounds;
    (over ? this.reportEnd : this.report)('C2S_DistractingGame_Update', {
      id: this.#skill,
      levelNumber,
      rid,
      win: this.#results.at(-1),
      over,
      pass: this.isWon,
      round: this.#results.filter(Boolean).length,
    });
  }

  /** Why the round was lost is heard to its end. */
  #goOn(): void {
    if (game.TTSManager.isBusy) return frames.once(MOMENT, this, this.#goOn);
    if (this.#results.length === this.#level.LevelRounds) return game.TTSManager.TTSSpeak(this.#lastRound.join());
    this.#prepare();
    this.start();
  }

  protected override get isWon(): boolean {
    return this.#results.filter(Boolean).length === this.#level.passRounds;
  }

  protected override get score(): string {
    return spoken(Say.roundsWon, this.#results.filter(Boolean).length, this.#level.LevelRounds);
  }
}
