import { game } from '../../core/game.ts';
import { Picture, Say, Sound } from '../../core/named.gen.ts';
import type { Craft } from '../../core/named.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { itemPicture, uiPicture } from '../../core/uiPicture.ts';
import { type Animator, clock, type Node, random, type Skeleton, tweens } from '../../engine/index.ts';
import { CRAFT } from '../../rules/careers.ts';
import { Handwork } from './Handwork.ts';
import { PAINTED, type Recipe } from './recipes.ts';

const PACE = 'Invent_SmallGame_K';
const LIGHT = 'SchoolCtrl_Light';
const GESTURES = 'SchoolCtrl_Gestures';

/** Milliseconds that the final flash grows. For the same time afterwards, touches of the busy fingers are ignored. */
const FLASH = 1000;

/** Milliseconds without a touch until the hand shows the movement again. */
const REST = 1500;
/** The same by ear, until the hint is said again. It also helps players who tap what they should rub. */
const REMINDER = 5000;

/** The places to which the mascot jumps, with its direction. The first one is its own. */
const points = [
  { x: 168, y: 1153, scale: { x: 1, y: 1 } },
  { x: 604, y: 1136, scale: { x: -1, y: 1 } },
  { x: 543, y: 825, scale: { x: -1, y: 1 } },
  { x: 163, y: 885, scale: { x: 1, y: 1 } },
  { x: 323, y: 882, scale: { x: 1, y: 1 } },
] as const;

/** For each craft: the pictures of the progress, the sounds, and the movement of the hand. */
const crafts = {
  [CRAFT.sugar]: {
    isRubbed: true,
    box: 'SmallGame_NH',
    hand: 'HandNH',
    seal: 'FunSealNH',
    stamping: 'SealGain_V',
    working: 'Action_nh',
    sound: Sound.brush,
    hint: Say.rubScreen,
    pictures: [Picture.roughSugar, Picture.shapedSugar, Picture.finishedSugar],
    sizes: [1, 1, 1],
    loop: 'InventCtrl_HandNHLoop',
    round: 2000,
    showing: [
      [{ x: 500 }, 500],
      [{ x: 100 }, 1000],
      [{ x: 330 }, 500],
    ],
  },
  [CRAFT.dough]: {
    isRubbed: false,
    box: 'SmallGame_NR',
    hand: 'HandNR',
    seal: 'FunSealNR',
    stamping: 'SealGain_H',
    working: 'Action_nr',
    sound: Sound.clay,
    hint: Say.tapAgainAndAgain,
    pictures: [Picture.roughDough, Picture.shapedDough, Picture.finishedDough],
    sizes: [2, 2, 3],
    loop: 'InventCtrl_HandNRLoop',
    round: 1500,
    showing: [
      [{ y: 640 }, 500],
      [{ y: 620 }, 500],
      [{ y: 630 }, 500],
    ],
  },
} as const;

export const craftOf = (career: number) => crafts[career as Craft];

/** The player makes something by hand: rubs the sugar or taps the dough until it is finished. */
export class CraftWork {
  isPlaying = false;
  /** Gestures are muted, because the game reads the touches itself. */
  #isMuted = false;
  #recipe!: Recipe;
  #rules!: Tables['DevelopAnimControl'];
  #done?: () => void;
  /** The distance of the fingers or the number of taps, now and at the last measurement. */
  #progress = 0;
  #measured = 0;
  #stage = 0;
  #lastJump = 0;
  #lastWork = 0;
  #lastHint = 0;
  #handwork?: Handwork;

  constructor(private readonly ctrl: PanelControl<'School'>) {}

  get #craft() {
    return craftOf(this.#recipe.professionId);
  }

  get #box(): Node {
    return this.ctrl.panel.find(this.#craft.box);
  }

  get #figure(): Skeleton {
    return this.#box.find('Spine') as Skeleton;
  }

  // ---- beginning and end ----

  /** From now on all touches work on the product. There is no way out, and no time limit. */
  start(recipe: Recipe, done: () => void): void {
    this.#recipe = recipe;
    this.#rules = game.JsonTool.getExcelData('DevelopAnimControl', recipe.professionId) as Tables['DevelopAnimControl'];
    this.#done = done;
    this.#progress = this.#measured = this.#stage = this.#lastJump = this.#lastWork = this.#lastHint = 0;
    this.isPlaying = true;
    this.ctrl.isStopRepeat = true;
    this.#isMuted = true;
    game.Utilities.muteGestures();
    this.#handwork = new Handwork(this.ctrl.panel, this.#craft.isRubbed, (progress) => this.#work(progress));
    this.#draw();
    // Muted effects have no end that could be reported.
    if (game.SoundManager.getEffectMuted()) this.#giveHint();
    else game.SoundManager.playEffectById(Sound.craftWorkStarts, () => this.isPlaying && this.#giveHint());
    game.TimerManager.addInterval(this.ctrl.own(PACE), this.#rules.triggerTime, () => this.#measure());
  }

  #giveHint(): void {
    this.#lastHint = clock.now;
    game.TTSManager.publicTTS(this.#craft.hint);
  }

  #giveBack(): void {
    game.TimerManager.removeTask(GESTURES);
    if (this.#isMuted) game.Utilities.lockOperation(false);
    this.#isMuted = false;
  }

  #draw(): void {
    const { pictures, sizes, hand, seal, loop, round, showing } = this.#craft;
    const url = game.JsonTool.getExcelData('ResourceSpine', this.#rules.monkeydevelopanimId)?.url ?? '';
    const [size] = sizes;
    fill(this.#box, {
      Picture: { skin: uiPicture(pictures[0]), scale: { x: size, y: size } },
      Work: { skin: itemPicture(this.#recipe.image), alpha: 0 },
      Progress: { value: 0 },
      [hand]: { skin: uiPicture(Picture.hand), visible: true },
      [seal]: { visible: false },
      Role: { visible: false },
      Spine: { ...points[0], rate: this.#rules.monkeydevelopSpeed, animation: 'Idle' },
    });
    game.AnimationManager.replaceSpine(url, this.#figure);
    const node = this.#box.find(hand) as Node;
    game.TimerManager.addInterval(this.ctrl.own(loop), round, () => tweens.chain(node, showing));
  }

  #stop(): void {
    game.TimerManager.removeTask(PACE);
    game.TimerManager.removeTask(this.#craft.loop);
    this.#handwork?.end();
    game.SoundManager.stopEffect(this.#craft.sound);
  }

  #finish(): void {
    this.#stop();
    const light = this.ctrl.panel.find('Light');
    light.fill({ skin: uiPicture(Picture.flash), scale: { x: 0.4, y: 0.4 }, visible: true, zOrder: 1000 });
    game.SoundManager.playEffectById(Sound.craftWorkDone);
    tweens.to(light.scale, { x: 20, y: 20 }, FLASH);
    game.TimerManager.addTimeout(LIGHT, FLASH, () => {
      const done = this.#done;
      this.#forget();
      done?.();
      game.TimerManager.addTimeout(GESTURES, FLASH, () => this.#giveBack());
    });
  }

  #forget(): void {
    game.TimerManager.removeTask(LIGHT);
    fill(this.ctrl.panel, { Light: { visible: false } });
    this.isPlaying = false;
    this.ctrl.isStopRepeat = false;
    this.#done = undefined;
  }

  end(): void {
    if (this.isPlaying) {
      this.#stop();
      this.#forget();
    }
    this.#giveBack();
  }

  // ---- work ----

  #work(progress: number): void {
    this.#progress = progress;
    const { growthvalueParam, valueParam, longParam1, longParam2, funlongParam3, funParam4, maxParam } = this.#rules;
    const value = (progress / growthvalueParam) * valueParam;
    fill(this.#box, { Progress: { value: Math.min(value / maxParam, 1) } });
    const stages = [longParam1, longParam2, funlongParam3, funParam4, maxParam];
    const stage = stages.findLastIndex((least) => value >= least) + 1;
    // If several stages are reached at once, only the last one is said.
    if (stage <= this.#stage) return;
    this.#stage = stage;
    if (stage === 1) game.TTSManager.publicTTS(Say.goodStart);
    if (stage === 2) this.#takeShape(1, Say.takesShape);
    if (stage === 3 && this.#recipe.productsType === PAINTED) this.#stamp();
    if (stage === 4) this.#takeShape(2, Say.nearlyDone);
    if (stage === 5) this.#finish();
  }

  #takeShape(picture: 1 | 2, said: number): void {
    const { pictures, sizes } = this.#craft;
    const size = sizes[picture];
    fill(this.#box, {
      Picture: { skin: uiPicture(pictures[picture]), scale: { x: size, y: size } },
      Work: { alpha: picture / 2 },
    });
    game.TTSManager.publicTTS(said);
  }

  /** Shows the seal of a special product. */
  #stamp(): void {
    const { seal, stamping } = this.#craft;
    fill(this.#box, { Role: { visible: true }, [seal]: { visible: true }, [`${seal}.Image`]: uiPicture(Picture.seal) });
    (this.#box.find(seal) as Animator).play(stamping);
    game.SoundManager.playEffectById(Sound.seal);
    game.TTSManager.publicTTS(Say.somethingSpecial);
  }

  // ---- the mascot works along ----

  /** The faster the player works, the faster the mascot works, and the more often it jumps. */
  #measure(): void {
    const rules = this.#rules;
    const pace = (this.#progress - this.#measured) / rules.growthvalueParam;
    this.#measured = this.#progress;
    const [rate, share] =
      pace >= rules.triggerK2
        ? [rules.monkeydevelopanimParam2, rules.monkeymovetimeParam2]
        : pace >= rules.triggerK1
          ? [rules.monkeydevelopanimParam1, rules.monkeymovetimeParam1]
          : [rules.monkeydevelopSpeed, 1];
    this.#figure.rate = rate;
    if (pace > 0) this.#workAlong();
    else this.#rest();
    if (clock.now - this.#lastJump >= 1000 * rules.monkeymoveTime * share) this.#jump(pace > 0);
  }

  #workAlong(): void {
    const { hand, working, sound } = this.#craft;
    this.#lastWork = clock.now;
    this.#figure.animation = working;
    fill(this.#box, { [hand]: { visible: false } });
    game.SoundManager.playEffectById(sound);
  }

  #rest(): void {
    const { hand, sound } = this.#craft;
    if (this.#lastWork && clock.now - this.#lastWork >= REST) fill(this.#box, { [hand]: { visible: true } });
    const isWaiting = this.#figure.animation === 'Idle';
    if (!isWaiting || (this.#lastHint && clock.now - this.#lastHint >= REMINDER)) this.#giveHint();
    if (isWaiting) return;
    this.#figure.animation = 'Idle';
    game.SoundManager.stopEffect(sound);
  }

  #jump(isWorking: boolean): void {
    this.#lastJump = clock.now;
    const place = isWorking ? 1 + Math.floor(random() * (points.length - 1)) : 0;
    this.#figure.fill(points[place] ?? points[0]);
  }
}
