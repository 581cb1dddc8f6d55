import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { spoken } from '../../core/words.ts';
import { frames, random } from '../../engine/index.ts';
import type { Actions } from '../Panel.ts';
import type { Hearing } from '../shared/hear.ts';
import { type BubbleItem, GameBubbleMethod, thought } from './GameBubbleMethod.ts';
import { GamePanel, numbered } from './GamePanel.ts';

/** With how the rounds went that were played before: true or 1 was won. */
export type GameBubbleArgs = readonly [level: number, skill: number, results: readonly (boolean | number)[]];

const CLOCK_TASK = 'GameBubbleCtrl_Progress';

/** There are places for so many thoughts. */
const PLACES = 14;

/** By ear a thought is gone this long after the tap, in milliseconds: the word comes first. */
const POP_TIME = 200;
/** After the last thought has flown away. */
const ROUND_PAUSE = 500;

/** Thoughts drift about in bubbles. The gloomy ones are to be popped before the time is up, the cheerful ones to be left. */
export class GameBubbleCtrl extends GamePanel {
  #level!: Tables['DistractingGame'];
  #skill = 0;
  /** How the rounds went, the first one first. */
  #results: readonly boolean[] = [];
  /** Those that have not popped. */
  #bubbles: readonly BubbleItem[] = [];
  #seconds = 0;
  /** Taps count. */
  #isOpen = false;

  protected override begin([level, skill, results]: GameBubbleArgs): void {
    const row = game.JsonTool.getExcelData('DistractingGame', level);
    if (!row) return;
    this.#level = row;
    this.#skill = skill;
    this.#results = results.map(Boolean);
    GameBubbleMethod.initLevel(this.panel, row);
    this.#prepare();
    this.explain(spoken(GameBubbleMethod.aim(row)), () => this.#countDown());
  }

  protected override readonly answers: Hearing = {
    S2C_EnterGameResponse: () => this.leaveAfterLoss(),
  };

  override onClose(): void {
    super.onClose();
    this.#isOpen = false;
    game.TimerManager.removeTask(CLOCK_TASK);
    GameBubbleMethod.clearBubbles(this.panel);
  }

  // ---- a round ----

  /** How long it lasts, in seconds; 0 for as long as the player likes. */
  get #time(): number {
    return this.#level.roundTime[this.#results.length] ?? 0;
  }

  #prepare(): void {
    this.#bubbles = GameBubbleMethod.initBubbleData(this.#level);
    GameBubbleMethod.clearBubbles(this.panel);
    GameBubbleMethod.initBubbleUI(this.panel, this.#bubbles);
    GameBubbleMethod.showTime(this.panel, this.#time);
    this.#drawResults();
    this.#listBubbles();
  }

  #countDown(): void {
    this.countDown([10964, 11070, 11071, 11072, 11073], this.#results.length + 1, () => {
      this.#isOpen = true;
      this.#drawResults();
      if (game.AccessHandler.isAccessibility) game.SoundManager.playEffectById(1001);
      this.speakCurTTS();
      this.#seconds = 0;
      game.TimerManager.addInterval(CLOCK_TASK, 1000, () => this.#tick());
      for (const bubble of this.#bubbles)
        GameBubbleMethod.startRandomMove(this.panel, GameBubbleMethod.nodeOf(this.panel, bubble));
    });
  }

  /** Each second counts as soon as it begins. */
  #tick(): void {
    if (!this.#time) return;
    this.#seconds++;
    const left = this.#time - this.#seconds;
    GameBubbleMethod.showTime(this.panel, left);
    if (left <= 0) {
      game.SoundManager.playEffectById(10151);
      this.#lose(72045);
    } else if (left <= 5) game.SoundManager.playEffectById(10150);
  }

  #drawResults(): void {
    GameBubbleMethod.refreshIconStatus(this.panel, this.#level, this.#results, this.#isOpen);
  }

  #listBubbles(): void {
    this.curButtonList = GameBubbleMethod.initTypeByA11y(this.#bubbles);
    this.selectButton(0);
  }

  // ---- taps ----

  protected override readonly actions: Actions = numbered('Bubble_Node_', PLACES, (place) => this.#tap(place));

  #tap(place: number): void {
    const bubble = this.#bubbles.find((one) => one.place === place);
    if (!this.#isOpen || !bubble || bubble.hp <= 0) return;
    if (bubble.isGood) return this.#lose(72046);
    const turnsGood = bubble.hp === 1 && random() < bubble.percent;
    if (turnsGood) Object.assign(bubble, { isGood: true, text: bubble.change });
    else bubble.hp--;
    if (bubble.hp <= 0) return this.#pop(bubble);
    GameBubbleMethod.updateBubbleStatus(this.panel, bubble);
    this.#repeat(bubble);
    this.#checkRoundFinish();
  }

  /** It is still there, perhaps with other words. */
  #repeat({ text }: BubbleItem): void {
    const focused = this.curButtonList[this.curIndex];
    if (focused) focused.TTS = thought(text);
    this.speakCurTTS();
  }

  #pop(bubble: BubbleItem): void {
    // The next thought is read when the word is over and the popped one is gone, whichever comes last.
    let left = 2;
    const goOn = () => {
      left--;
      if (!left && this.#isOpen) this.speakCurTTS();
    };
    game.TTSManager.publicTTS(11189, goOn);
    const vanish = () => {
      this.#bubbles = this.#bubbles.filter((one) => one !== bubble);
      GameBubbleMethod.nodeOf(this.panel, bubble).destroy();
      this.#listBubbles();
      this.#checkRoundFinish();
      goOn();
    };
    if (game.AccessHandler.isAccessibility) frames.once(POP_TIME, this, vanish);
    else vanish();
  }

  #checkRoundFinish(): void {
    if (this.#bubbles.every(({ isGood, hp }) => isGood || hp <= 0)) this.#finish(true);
  }

  protected override get canMove(): boolean {
    return this.#isOpen;
  }

  protected override get timeLeft(): number {
    return this.#isOpen ? 1000 * (this.#time - this.#seconds) : 0;
  }

  // ---- the end of a round ----

  /** `why` is a row of "TextTTS". */
  #lose(why: number): void {
    this.#finish(false);
    game.TTSManager.publicTTS(why);
  }

  #finish(isWon: boolean): void {
    this.#results = [...this.#results, isWon];
    this.#isOpen = false;
    game.TimerManager.removeTask(CLOCK_TASK);
    frames.clearAll(this);
    game.SoundManager.playEffectById(isWon ? 10139 : 10138);
    this.#drawResults();
    for (const bubble of this.#bubbles) GameBubbleMethod.stopMove(GameBubbleMethod.nodeOf(this.panel, bubble));
    GameBubbleMethod.flyToPoint(this.panel, this.#bubbles, () => frames.once(ROUND_PAUSE, this, this.#report));
  }

  /** By now the last thought was heard out. */
  #report(): void {
    const { levelNumber, LevelRounds } = this.#level;
    const rid = this.#results.length;
    const win = this.#results.at(-1);
    game.TTSManager.publicTTS(win ? 72040 : 72041);
    game.SenderService.C2S_DistractingGame_Update({
      id: this.#skill,
      levelNumber,
      rid,
      win,
      over: rid === LevelRounds,
      pass: this.isWon,
      round: this.#results.filter(Boolean).length,
    });
    if (rid === LevelRounds) return this.awaitServer();
    this.#prepare();
    this.#countDown();
  }

  protected override get isWon(): boolean {
    return this.#results.filter(Boolean).length === this.#level.passRounds;
  }

  protected override get score(): string {
    return spoken(72047, this.#results.filter(Boolean).length, this.#level.LevelRounds);
  }

  protected override drawResult(): void {
    this.#drawResults();
  }
}
