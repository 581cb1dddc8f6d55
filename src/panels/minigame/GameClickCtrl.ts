import type { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Sound } from '../../core/named.gen.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { type FocusItem, spoken } from '../../core/words.ts';
import { Node, random, stage, type Touch } from '../../engine/index.ts';
import { CRAFT } from '../../rules/careers.ts';
import { type Actions, numbered } from '../Panel.ts';
import { Area, GameClickMethod } from './GameClickMethod.ts';
import { between, ruleOf } from './GameMethod.ts';
import { type Aim, GamePanel } from './GamePanel.ts';

type GameClickArgs = readonly [career: number, level: number, skill: number];

const PLACES = 5;

/** The sound of a miss for each craft. Those of near and perfect are the next rows. */
const sounds: Readonly<Record<number, number>> = { [CRAFT.sugar]: Sound.sugarMissed, [CRAFT.dough]: Sound.doughMissed };

/**
 * The rules of a level: the goal, the points for each kind of tap (those for a miss are subtracted), the seconds, and
 * the least and the most taps after which the best area changes.
 */
const rulesOf = (row: Tables['CarveTapGame']) => ({
  goal: ruleOf(row, 'totalProgress'),
  taps: ruleOf(row, 'tapProgress'),
  time: ruleOf(row, 'time'),
  moves: ruleOf(row, 'changeTapCount'),
});

/** One of several areas is the best to tap. The player finds it by trying, and it changes from time to time. */
export class GameClickCtrl extends GamePanel<GameClickArgs, 'GameClick'> {
  protected override readonly clock = { task: 'Game_Over', step: 1000 };
  protected override readonly leaveButton = 'ConfirmBtn';
  protected override readonly sounds = Object.values(sounds).flatMap((miss) => [miss, miss + 1, miss + 2]);

  #career = 0;
  #skill = 0;
  #level!: Tables['CarveTapGame'];
  #rules!: ReturnType<typeof rulesOf>;
  #areas: readonly Area[] = [];
  /** Areas whose kind was said since the last change, or since the focus moved. */
  readonly #told = new Set<number>();
  #progress = 0;
  #taps = 0;
  #nextMove = 0;
  #lastTap = 0;
  /** Parts of the goal that are announced when they are reached. */
  #marks: { share: number; words: number }[] = [];
  #left = 0;

  protected override get resultBox(): Node {
    return this.panel.find('Result');
  }

  protected override begin([career, level, skill]: GameClickArgs): void {
    const row = game.JsonTool.getExcelData('CarveTapGame', level);
    if (!row) return this.awaitServer();
    this.#career = career;
    this.#skill = skill;
    this.#level = row;
    this.#rules = rulesOf(row);
    this.#progress = this.#taps = this.#lastTap = 0;
    this.#left = this.#rules.time;
    this.#marks = [
      { share: 0.5, words: Say.goalHalfReached },
      { share: 0.8, words: Say.goalNearlyReached },
    ];
    this.#moveBest();
    GameClickMethod.initUI(this.panel, row);
    GameClickMethod.moveFigure(this.panel, Number.POSITIVE_INFINITY);
    GameClickMethod.rest(this.panel, career, row.animBaseSpeed);
    GameClickMethod.showTime(this.panel, 1000 * this.#left);
    GameClickMethod.showProgress(this.panel, row, 0);
    this.curButtonList = GameClickMethod.initA11yList(row);
    this.selectButton(0);
    this.start();
  }

  protected override closed(): void {
    super.closed();
    GameClickMethod.clearBurst(this.panel);
  }

  protected override get aim(): Aim {
    const { goal } = this.#rules;
    const left = game.Utilities.formatCountdownTwoUnits(1000 * this.#left);
    const task = spoken(Say.pointsToReach, goal) + spoken(Say.withinTime, left);
    return {
      how: [spoken(Say.keepTappingBestPlace)],
      count: [task, ...[Say.two, Say.one, Say.go].map((id) => spoken(id))],
    };
  }

  protected override play(): void {
    this.speakCurTTS();
  }

  protected override halt(): void {}

  /** Each second counts from its start. */
  protected override tick(): void {
    this.#left--;
    if (this.#left < 0) return this.#end(false);
    GameClickMethod.showTime(this.panel, 1000 * this.#left);
    if (this.#left <= 5) game.SoundManager.playEffectById(this.#left ? Sound.timeTicks : Sound.timeIsUp);
  }

  protected override readonly actions: Actions = {
    ...numbered('ClickBox_', PLACES, (place) => this.#tap(place)),
    ConfirmBtn: () => this.back(),
  };

  override onClick(target: { name: string }, extra?: Touch | FocusItem): void {
    if (target instanceof Node && target.name === 'ClickBtn') this.#tapAt(target, extra as Touch);
    else super.onClick(target, extra);
  }

  /** In play by sight crumbs fly from the place of the tap, also if it came too soon. */
  #tapAt(button: Node, touch: Touch): void {
    if (!this.isPlaying) return;
    const at = this.panel.fromStage(touch.x, touch.y);
    const area = this.#tap(Number(button.parentNode?.name.split('_')[1]));
    GameClickMethod.burst(this.panel, this.#career, at, area);
    if (area === undefined) return;
    GameClickMethod.createFloatLabel(this.panel, at, area);
    GameClickMethod.moveFigure(this.panel, at.y);
  }

  /** Returns the kind of the area; undefined if the tap came too soon after the last one. */
  #tap(place: number): Area | undefined {
    if (!this.isPlaying) return;
    const gap = stage.moment - this.#lastTap;
    if (gap < 1000 * this.#level.tapCd) {
      this.#say(place, 0);
      return;
    }
    this.#lastTap = stage.moment;
    this.#taps++;
    if (this.#taps >= this.#nextMove) this.#moveBest();
    const area = this.#areas[place] ?? Area.Miss;
    GameClickMethod.tap(this.panel, this.#career, area, gap, this.#level.animBaseSpeed);
    game.SoundManager.playEffectById((sounds[this.#career] ?? 0) + area);
    this.#add(place, area);
    return area;
  }

  /** Chooses the best area at random. Those beside it are near. */
  #moveBest(): void {
    this.#nextMove = this.#taps + between(this.#rules.moves);
    const { areaCount } = this.#level;
    const best = Math.floor(random() * areaCount);
    const kinds = [Area.Perfect, Area.Near];
    this.#areas = Array.from({ length: areaCount }, (_, i) => kinds[Math.abs(i - best)] ?? Area.Miss);
    this.#told.clear();
  }

  #add(place: number, area: Area): void {
    const { goal, taps } = this.#rules;
    const value = taps[area] ?? 0;
    const before = this.#progress;
    this.#progress = Math.min(goal, Math.max(0, before + (area === Area.Miss ? -value : value)));
    const gain = this.#progress - before;
    this.#say(place, gain);
    if (!gain) return;
    GameClickMethod.showProgress(this.panel, this.#level, this.#progress / goal);
    if (this.#progress === goal) this.#end(true);
  }

  #say(place: number, gain: number): void {
    const words: string[] = [];
    if (!this.#told.has(place)) words.push(GameClickMethod.areaWords(place, this.#areas[place] ?? Area.Miss));
    this.#told.add(place);
    if (gain) words.push(gain > 0 ? spoken(Say.plusPoints, gain) : spoken(Say.minusPoints, -gain));
    const isReached = ({ share }: { share: number }) => gain !== 0 && this.#progress >= share * this.#rules.goal;
    words.push(...this.#marks.filter(isReached).map((mark) => spoken(mark.words)));
    this.#marks = this.#marks.filter((mark) => !isReached(mark));
    if (words.length) game.TTSManager.TTSSpeak(words.join('，'));
  }

  // ---- play by ear ----

  protected override get playTimeLeft(): number {
    return 1000 * this.#left;
  }

  override oneSwipeEvent(direction: Direction, speak = true): void {
    super.oneSwipeEvent(direction, speak);
    this.#told.clear();
  }

  protected override entryAt(node: Node): string {
    return node.name === 'ClickBtn' ? (node.parentNode?.name ?? '') : super.entryAt(node);
  }

  // ---- the end ----

  #end(isWon: boolean): void {
    super.playResult();
    if (!isWon) game.TTSManager.publicTTS(Say.timeIsUp);
    GameClickMethod.end(this.panel, this.#career, isWon, this.#level.animBaseSpeed);
    this.reportEnd('C2S_CarveTapGame_Over', {
      level: this.#level.levelNumber,
      subAttType: this.#skill,
      pass: this.isWon,
      value: this.#progress,
      mode: !game.AccessHandler.isAccessibility,
    });
  }

  protected override get isWon(): boolean {
    return this.#progress === this.#rules.goal;
  }

  protected override get score(): string {
    return spoken(Say.pointsMade, this.#progress, this.#rules.goal);
  }

  /** The result was already said at the end of the game. */
  protected override playResult(): void {}
}
