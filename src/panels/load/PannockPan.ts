import { game } from '../../core/game.ts';
import { Show, Sound } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import { PrefabsConfig } from '../../core/resourceLists.ts';
import { since } from '../../core/since.ts';
import { REACTION } from '../../core/TouchHandler.ts';
import { text } from '../../core/words.ts';
import { clock, frames, type NodeSpec, stage, type Touch } from '../../engine/index.ts';
import { eggLimit, gradeOf } from '../../rules/pannock.ts';
import { Panel } from '../Panel.ts';
import { type Customer, PannockMethod } from './PannockMethod.ts';
import { fetchSorryLook } from './pannockCounter.ts';
import { endEggTime, listOf, showEggs, startEggTime, takeBackEggs, takeEgg } from './pannockEggs.ts';
import { bake, GOLDEN, marksOf, stopFire } from './pannockGrill.ts';
import * as kitchen from './pannockKitchen.ts';

export enum Phase {
  Prepare = 0,
  Oil = 1,
  Dough = 2,
  Eggs = 3,
  ScallionOil = 4,
  FlipWait = 5,
  Grill = 6,
  Filling = 7,
  RollUp = 8,
  Pack = 9,
  Next = 10,
  Result = 11,
  End = 12,
}

/** The shortest time between two eggs, in milliseconds. */
const Egg_Interval_Limit = 100;

/** Milliseconds in which nobody has taken in a new task, and in which a finger that began too early taps on. */
const NOTICE = 500;

/** In play by ear, a finger that moves this far swipes instead of laying an egg. That repeats the task. */
const SWIPE = 120;

/** What asks for a touch or answers it. On a slow connection it would come too late. */
const sounds = [
  Sound.eggCracks,
  Sound.pancakeFlips,
  Sound.turnsGolden,
  Sound.turnsBrown,
  Sound.stillPale,
  Sound.burnt,
  Sound.perfectPancake,
  Sound.heartLost,
  Sound.eggTimeTicks,
  Sound.eggWanted,
  Sound.tapNow,
];

/** Tasks that may still run when the player leaves. */
const tasks = [
  ...['ShowEggs', 'PlaceEggs', 'EggsCountdown', 'PlaceEggsLoop', 'FlipLoop', 'FireFlicker', 'WaferPerfect', 'Pie'].map(
    (name) => `Pannock_${name}`,
  ),
  'Pannock_Money',
  'InventCtrl_PhoneLoop',
  'InventCtrl_Circle_1Loop',
  'InventCtrl_Circle_2Loop',
];

/** Makes pancakes, each in several phases. The subclass knows the customers and the result. */
export abstract class PannockPan extends Panel<'Pannock'> {
  curInfo?: Customer;
  curProcess = Phase.Prepare;
  useEggCount = 0;
  lastUseEggTime = 0;
  hp = 0;
  reduceHp = 0;
  grilledStartTime = 0;
  canStartPlaceEggs = false;
  /** The last pancake had no mistake, so the next one needs only short instructions. */
  #knowsHow = false;
  /** The phases whose task was heard to its end, or seen, once. Before that no touch counts. */
  readonly #known = new Set<Phase>();
  /** The last touch that came before the player knew the task. */
  #early = Number.NEGATIVE_INFINITY;
  /** The phase for which the last finger landed. One that rests may lift in a later one. */
  #landed?: Phase;
  /** The time at which the pancake was ready to be turned over. */
  #ready = 0;
  /** In play by ear, the fingers that landed while eggs were wanted. */
  readonly #landings = new Map<number, Touch>();
  #egg?: NodeSpec;
  #isGrilling = false;

  /** Called when the pancake is done, to hand it to the customer. */
  protected abstract serve(): void;
  /** Called after the last customer or the last heart. */
  protected abstract showResult(): void;
  protected abstract endPannock(): void;

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    void game.SoundManager.prepareEffects(sounds);
    void game.ResourceManager.load<NodeSpec>(PrefabsConfig.PlaceEgg).then((egg) => {
      this.#egg = egg;
    });
  }

  protected override closed(): void {
    for (const task of tasks) game.TimerManager.removeTask(task);
    frames.clearAll(this.panel);
    this.#stopGrill();
    kitchen.reset(this.panel);
    game.Utilities.lockOperation(false);
    this.curProcess = Phase.Prepare;
    this.useEggCount = this.lastUseEggTime = this.reduceHp = 0;
  }

  /** The next customer comes when the kitchen is clean. */
  protected startReset(): void {
    kitchen.reset(this.panel);
    game.Utilities.lockOperation(true);
    kitchen.later(this.panel, 700, () => {
      game.Utilities.lockOperation(false);
      if (this.curProcess >= Phase.FlipWait) this.switchProcess(Phase.Prepare);
    });
  }

  /** Refuses steps of a level that is over or hasn't begun. */
  switchProcess(phase: Phase): void {
    const { panel, curInfo } = this;
    if (phase === Phase.Prepare && panel.find('Start').visible) return;
    if (this.curProcess === Phase.Result && phase !== Phase.Prepare && phase !== Phase.End) return;
    if (phase === Phase.Eggs && listOf(panel).array.length < (curInfo?.eggCount ?? 0)) {
      this.canStartPlaceEggs = true;
      return;
    }
    this.curProcess = phase;
    this.#phases[phase]();
  }

  readonly #phases: Readonly<Record<Phase, () => void>> = {
    [Phase.Prepare]: () => this.#prepare(),
    [Phase.Oil]: () => kitchen.startApplyOil(this.panel, () => this.switchProcess(Phase.Dough)),
    [Phase.Dough]: () => kitchen.startMakeDough(this.panel, () => this.switchProcess(Phase.Eggs)),
    [Phase.Eggs]: () => {
      this.#startEggs();
      this.#tell(this.#knowsHow);
    },
    [Phase.ScallionOil]: () => kitchen.startScallionOil(this.panel, () => this.switchProcess(Phase.FlipWait)),
    [Phase.FlipWait]: () => this.#waitFlip(),
    [Phase.Grill]: () => this.#startGrilled(),
    [Phase.Filling]: () => {
      kitchen.startAddFilling(this.panel);
      this.switchProcess(Phase.RollUp);
    },
    [Phase.RollUp]: () => kitchen.startRollUp(this.panel, () => this.switchProcess(Phase.Pack)),
    [Phase.Pack]: () => {
      this.#knowsHow = !this.reduceHp;
      this.serve();
    },
    [Phase.Next]: () => this.startReset(),
    [Phase.Result]: () => this.showResult(),
    [Phase.End]: () => this.endPannock(),
  };

  #prepare(): void {
    if (!this.curInfo) return;
    PannockMethod.startPrepare(this.panel, this.curInfo);
    this.forgetAll();
    this.curButtonList = PannockMethod.initPlayUIByA11y();
    this.#showEggsWithTimer();
    this.switchProcess(Phase.Oil);
  }

  /** The eggs appear while oil and dough are still being added. */
  #showEggsWithTimer(): void {
    this.canStartPlaceEggs = false;
    showEggs(this.panel, this.curInfo?.eggCount ?? 0, () => {
      if (this.canStartPlaceEggs) this.switchProcess(Phase.Eggs);
    });
  }

  /** Says what to do now, if there is something. */
  #tell(isBrief = false): boolean {
    const { panel, curInfo, curProcess: phase } = this;
    const isEggs = phase === Phase.Eggs && !this.useEggCount;
    if (!curInfo || (!isEggs && phase !== Phase.FlipWait)) return false;
    const learn = () => void this.#known.add(phase);
    const words = isEggs ? PannockMethod.eggWords(curInfo, isBrief) : PannockMethod.flipWords(isBrief);
    this.sayEntry(words, (end) => {
      // In play by sight nothing is said.
      if (end === null) kitchen.later(panel, NOTICE, learn);
      else if (end !== undefined) learn();
      else this.#tellAgain(phase, isBrief);
    });
    return true;
  }

  /** What the finger found has cut a new task off. Until it is heard, all touches would be in vain. */
  #tellAgain(phase: Phase, isBrief: boolean): void {
    if (this.#known.has(phase)) return;
    game.TTSManager.whenQuiet(this, () => {
      if (this.isInFront && !this.#known.has(phase)) this.#tell(isBrief);
    });
  }

  // ---- eggs ----

  #startEggs(): void {
    this.useEggCount = 0;
    this.lastUseEggTime = 0;
    this.#landings.clear();
    if (this.curInfo) PannockMethod.startPlaceEggs(this.panel, this.curInfo);
  }

  /** Every touch lays an egg, whatever else it does. */
  override addListener(): void {
    super.addListener();
    stage.on('press', this.onMouseDownByEgg, this);
    stage.on('release', this.#onLift, this);
    stage.on('blur', this.#startOver, this);
  }

  /** Nothing burns while the player is away: a task against time begins anew. */
  #startOver(): void {
    if (this.curProcess === Phase.Eggs && takeBackEggs(this.panel)) this.#startEggs();
    if (this.curProcess !== Phase.Grill) return;
    this.#stopGrill();
    kitchen.turnBack(this.panel);
    this.switchProcess(Phase.FlipWait);
  }

  onMouseDownByEgg(touch: Touch): void {
    if (!this.isOpen) return;
    // A finger that bounces after the last egg can't mean the next task yet.
    this.#landed = since(this.#ready, touch.time) < REACTION ? undefined : this.curProcess;
    const byEar = game.AccessHandler.isAccessibility;
    // Until a slow hand lifts, the pancake would burn. A busy phone may report a touch from before it was on the fire.
    if (this.curProcess === Phase.Grill && !byEar && touch.time >= this.grilledStartTime) this.#endGrilled();
    if (this.curProcess !== Phase.Eggs) return;
    if (byEar) this.#landings.set(touch.id, touch);
    else this.#handlePlaceEggs();
  }

  #onLift({ id, x, y, lost }: Touch): void {
    const start = this.#landings.get(id);
    this.#landings.delete(id);
    if (!start || lost || this.curProcess !== Phase.Eggs) return;
    if (Math.hypot(x - start.x, y - start.y) < SWIPE) this.#handlePlaceEggs();
  }

  /** The next taps of a finger that began too early are early, too. */
  get #isEarly(): boolean {
    if (!this.#known.has(Phase.Eggs)) this.#early = stage.moment;
    return stage.moment - this.#early < NOTICE;
  }

  #handlePlaceEggs(): void {
    if (!this.useEggCount && this.#isEarly) return;
    if (stage.moment - this.lastUseEggTime < Egg_Interval_Limit) return console.warn('Eggs come too quickly');
    const ready = listOf(this.panel).array.length;
    const { eggCount = 1, slowness } = this.curInfo ?? {};
    if (!this.useEggCount) startEggTime(this.panel, 1000 * eggLimit(eggCount, slowness), () => this.#judgeEggs());
    if (this.useEggCount < ready) {
      takeEgg(this.panel, this.useEggCount);
      if (this.#egg) kitchen.dropEgg(this.panel, this.#egg, this.useEggCount);
    }
    this.lastUseEggTime = stage.moment;
    this.useEggCount += 1;
    if (this.useEggCount === ready) endEggTime();
  }

  #judgeEggs(): void {
    if (this.useEggCount < (this.curInfo?.eggCount ?? 0)) this.#loseHeart(PannockMethod.showTooFewEggs(this.panel));
    this.#checkHearts();
    kitchen.endPlaceEggs(this.panel, () => this.switchProcess(Phase.ScallionOil));
  }

  // ---- hearts ----

  #loseHeart(why: string): void {
    this.hp -= 1;
    this.reduceHp += 1;
    if (this.curInfo) fetchSorryLook(this.curInfo);
    PannockMethod.reduceHPAnim(this.panel, 1);
    game.TTSManager.TTSSpeak([why, text(Show.heartLost, 1, this.hp)].join(','));
  }

  #checkHearts(): void {
    this.hp = Math.max(this.hp, 0);
    PannockMethod.updateHP(this.panel, this.hp, this.curInfo?.level.maxHP ?? 0);
    if (!this.hp) this.switchProcess(Phase.Result);
  }

  // ---- turning over and baking ----

  #waitFlip(): void {
    this.#ready = clock.now;
    PannockMethod.waitFlip(this.panel);
    // A lost heart is said first. A player who was away has heard the task already.
    game.TTSManager.whenQuiet(this, () => {
      if (!game.TTSManager.isLast(PannockMethod.flipWords(false))) this.#tell(this.#knowsHow);
    });
  }

  #endFlip(): void {
    // From now on the sounds of the pan matter.
    game.TTSManager.stopTTS();
    PannockMethod.endHint(this.panel, 'Pannock_FlipLoop');
    game.Utilities.lockOperation(true);
    kitchen.startFlip(this.panel, () => {
      game.Utilities.lockOperation(false);
      this.switchProcess(Phase.Grill);
    });
  }

  #startGrilled(): void {
    if (!this.curInfo) return;
    if (game.TTSManager.isAway) return this.#startOver();
    this.#stopGrill();
    this.#isGrilling = true;
    this.grilledStartTime = clock.now;
    bake(this.panel, this.curInfo, () => this.#endGrilled());
  }

  #stopGrill(): void {
    this.#isGrilling = false;
    stopFire(this.panel);
  }

  #endGrilled(): void {
    const { panel, curInfo } = this;
    if (!this.#isGrilling || !curInfo) return;
    const grade = gradeOf(marksOf(curInfo), (stage.moment - this.grilledStartTime) / 1000);
    this.#stopGrill();
    const [baked] = kitchen.wafer(panel);
    for (const half of ['HalfWafer_Up', 'HalfWafer_Down'])
      fill(panel, { [`Work.Main.Back.${half}`]: { color: baked?.color ?? GOLDEN } });
    const words = PannockMethod.showGrilledResult(panel, grade);
    if (grade === 1 || grade === 5) this.#loseHeart(words);
    else game.TTSManager.TTSSpeak(words);
    this.#checkHearts();
    fill(panel, { 'Work.Grilled': { visible: false } });
    this.switchProcess(Phase.Filling);
  }

  // ---- what the player does ----

  /** Turns the pancake over, or takes it off the fire. Returns whether there was something to do. */
  protected act(): boolean {
    const { curProcess: phase } = this;
    if (phase === Phase.FlipWait && phase === this.#landed && this.#known.has(phase)) this.#endFlip();
    else if (phase === Phase.Grill && game.Perception.touched >= this.grilledStartTime) this.#endGrilled();
    else return false;
    return true;
  }

  /** During a pancake there is only one task, which is said again. */
  override speakCurTTS(): void {
    if (!this.#tell()) super.speakCurTTS();
  }
}
