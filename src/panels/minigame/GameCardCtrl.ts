import { game } from '../../core/game.ts';
import { Say, Sound } from '../../core/named.gen.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { spoken } from '../../core/words.ts';
import { clock, frames } from '../../engine/index.ts';
import { DOWN, type FlopCard, FOUND, pairsFound, readBoard, TURNING, UP } from '../../rules/cardBoard.ts';
import { type Actions, numbered } from '../Panel.ts';
import { GameCardMethod } from './GameCardMethod.ts';
import { type Aim, GamePanel } from './GamePanel.ts';

/** With the seconds that were spent on an unfinished board, and that board. */
type GameCardArgs = readonly [career: number, skill: number, level: number, time: number, board: string | null];

const SIGH_TASK = 'GameCardCtrl_SoundDelay';

const PLACES = 16;

/** The player turns two cards at a time. Two equal ones are taken off the board. */
export class GameCardCtrl extends GamePanel<GameCardArgs, 'GameCard'> {
  protected override readonly clock = { task: 'GameCardCtrl_Progress', step: 100 };
  protected override readonly sounds = [Sound.cardTurns, Sound.pairFound, Sound.noPair];
  #career = 0;
  #skill = 0;
  #level!: Tables['FlopGame'];
  #board: readonly FlopCard[] = [];
  /** The used time and the limit, in tenths of seconds. */
  #used = 0;
  #limit = 0;
  #turned: readonly FlopCard[] = [];
  #isOpen = false;
  /** The result of the game. */
  #outcome?: boolean;

  protected override begin([career, skill, level, time, saved]: GameCardArgs): void {
    const row = game.JsonTool.getExcelData('FlopGame', level);
    if (!row) return this.awaitServer();
    this.#career = career;
    this.#skill = skill;
    this.#level = row;
    this.#used = 10 * Math.max(0, time);
    // Only by ear can a game have lasted that long. It keeps its longer time.
    this.#limit = 10 * (game.AccessHandler.isAccessibility || time >= row.time ? row.timeMang : row.time);
    this.#outcome = undefined;
    this.#lay(saved);
    GameCardMethod.refreshProgress(this.panel, this.#used / this.#limit);
    this.halt();
    this.start();
  }

  /** An unfinished board continues. */
  #lay(saved: string | null): void {
    const known = saved ? readBoard(saved, 2 * this.#level.cardPool.length) : undefined;
    this.#board = known ?? GameCardMethod.duplicateAndShuffle(this.#level);
    if (known) return;
    const { levelNumber: level } = this.#level;
    game.SenderService.C2S_FlopGame_Init({ level, gameStr: JSON.stringify(this.#board), subAttType: this.#skill });
  }

  protected override closed(): void {
    super.closed();
    // Animations that still run have no more effect.
    this.#outcome ??= false;
  }

  protected override get aim(): Aim {
    const time = spoken(Say.secondsForPairs, Math.ceil((this.#limit - this.#used) / 10));
    return { how: [spoken(Say.howToTurnCards)], count: [time, ...[Say.two, Say.one, Say.go].map((id) => spoken(id))] };
  }

  protected override play(): void {
    const [first] = this.curButtonList;
    this.#isOpen = true;
    game.TTSManager.TTSSpeak([first?.TTS, spoken(Say.tapToTurn)].join(','));
    GameCardMethod.playAni(this.panel, this.#career, 'Make');
  }

  /** An open card is turned back. */
  protected override halt(): void {
    this.#turned = [];
    this.#isOpen = false;
    for (const card of this.#board) if (card.type !== FOUND) card.type = DOWN;
    GameCardMethod.initUI(this.panel, this.#level, this.#board);
    GameCardMethod.refreshIconStatus(this.panel, this.#level, this.#pairs);
    GameCardMethod.playAni(this.panel, this.#career, 'Idle');
    this.#listCards();
  }

  protected override tick(): void {
    this.#used++;
    GameCardMethod.refreshProgress(this.panel, this.#used / this.#limit);
    const left = this.#limit - this.#used;
    if (left <= 0) {
      this.#finish(false);
      game.SoundManager.playEffectById(Sound.timeIsUp);
    } else if (left <= 50 && left % 10 === 0) game.SoundManager.playEffectById(Sound.timeTicks);
  }

  // ---- an attempt: nothing can be turned before it is over, but the clock may end the game at any moment ----

  protected override readonly actions: Actions = numbered('Item_Box_', PLACES, (place) => this.#select(place));

  #select(place: number): void {
    const card = this.#board[place];
    if (!card || this.#outcome !== undefined) return;
    const [first, second] = this.#turned;
    if (card === first && !second)
      return game.TTSManager.TTSSpeak([spoken(Say.card, place + 1), spoken(Say.cardPicture, card.name)].join(','));
    if (!this.#isOpen || card.type !== DOWN) return this.refuse('');
    // Quick hands are on the second card while the first still turns. By ear the first is named before.
    this.#isOpen = !first && !game.AccessHandler.isAccessibility;
    this.#turned = [...this.#turned, card];
    game.SoundManager.playEffectById(Sound.cardTurns);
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

  /** In play by ear, the next card can be turned while the first one is named. The second one is heard to its end. */
  #name(card: FlopCard): void {
    const [, second] = this.#turned;
    if (card !== second) {
      this.#isOpen = !second;
      return game.TTSManager.TTSSpeak(spoken(Say.cardPicture, card.name));
    }
    const end = clock.now + (game.AccessHandler.isAccessibility ? 1000 : 100);
    game.TTSManager.lockTTS(spoken(Say.cardPicture, card.name), () =>
      frames.once(Math.max(0, end - clock.now), this, this.#compare),
    );
  }

  #compare(): void {
    const [first, second] = this.#turned;
    if (this.#outcome !== undefined || !first || !second) return;
    if (first.frontId === second.frontId) return this.#take([first, second]);
    game.SoundManager.playEffectById(Sound.noPair);
    frames.once(500, this, this.#turnBack);
  }

  /** The pairs that were found, including those that still fly. */
  get #pairs(): number {
    return pairsFound(this.#board);
  }

  get #left(): number {
    return this.#board.length - 2 * this.#pairs;
  }

  #turnBack(): void {
    if (this.#outcome !== undefined) return;
    // These words would cut off the card to which the player has moved on meanwhile.
    const hasMoved = this.curButtonList[this.curIndex]?.gameObj.name !== `Item_Box_${this.#turned[1]?.index}`;
    game.TTSManager.TTSSpeak([spoken(Say.noPair, this.#left), ...(hasMoved ? [this.getTTS()] : [])].join(','));
    for (const card of this.#turned)
      this.#turn(card, DOWN, () => {
        if (this.#turned.every(({ type }) => type === DOWN)) this.#goOn();
      });
  }

  /** The player can go on while the pair still flies. */
  #take(pair: readonly FlopCard[]): void {
    for (const card of pair) card.type = FOUND;
    GameCardMethod.refreshIconStatus(this.panel, this.#level, this.#pairs);
    GameCardMethod.showMoveEffect(this.panel, this.#level, pair);
    const told = spoken(Say.pairFound, this.#left);
    if (!this.#left) {
      game.TTSManager.TTSSpeak(told);
      return this.#finish(true);
    }
    // Who has moved on meanwhile stays at that card.
    this.#listCards(this.curButtonList[this.curIndex]?.gameObj.name);
    game.TTSManager.TTSSpeak([told, this.getTTS()].join(','));
    game.SoundManager.playEffectById(Sound.pairFound);
    frames.once(500, this, () => game.SoundManager.playEffectById(Sound.pairLeaves));
    this.report('C2S_FlopGame_Update', this.#state(false, false));
    this.#goOn();
  }

  #goOn(): void {
    this.#turned = [];
    this.#isOpen = true;
  }

  /** Focuses the card of this name, or else the first one. */
  #listCards(focus?: string): void {
    this.removeAccessibilityBorder();
    this.curButtonList = GameCardMethod.initA11yList(this.#board);
    const place = this.curButtonList.findIndex(({ gameObj }) => gameObj.name === focus);
    this.selectButton(Math.max(0, place));
  }

  protected override get playTimeLeft(): number {
    return 100 * (this.#limit - this.#used);
  }

  // ---- the end ----

  #finish(isWon: boolean): void {
    this.#outcome = isWon;
    GameCardMethod.playAni(this.panel, this.#career, isWon ? 'Success' : 'Fail');
    game.SoundManager.playEffectById(isWon ? Sound.allPairsFound : Sound.pairsNotFound);
    if (!isWon) {
      game.TTSManager.publicTTS(Say.timeIsUp);
      game.TimerManager.addTimeout(this.own(SIGH_TASK), 1000, () =>
        game.SoundManager.playEffectById(Sound.pairsNotFound),
      );
    }
    this.reportEnd('C2S_FlopGame_Update', this.#state(true, isWon));
  }

  /** The state of the board, for the server. */
  #state(over: boolean, pass: boolean) {
    return {
      level: this.#level.levelNumber,
      gameStr: JSON.stringify(this.#board),
      over,
      pass,
      round: this.#pairs,
      st: Math.floor(this.#used / 10),
      subAttType: this.#skill,
    };
  }

  protected override get isWon(): boolean {
    return this.#outcome === true;
  }

  protected override get score(): string {
    return spoken(Say.pairsFound, this.#pairs, this.#board.length / 2);
  }
}
