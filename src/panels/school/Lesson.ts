import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { nameOf, spoken, text } from '../../core/words.ts';
import type { AttributeInfo, CareerInfo } from '../../managers/careers/CareerManager.ts';
import { sumOf } from '../../managers/careers/careerSkills.ts';
import type { ConsumeEntry, ThingLists } from '../../managers/items/itemLists.ts';
import { careerPriceOf } from '../../managers/items/prices.ts';
import { studyGain, studyTime } from '../../rules/careers.ts';
import { exact } from '../../rules/percents.ts';
import { type Timer, timeLeft } from '../../rules/speedUp.ts';
import { CURRENCY, ENERGY } from '../../rules/things.ts';
import type { Panel } from '../Panel.ts';
import { allowsPayment, firstMissing } from '../shared/allows.ts';
import { Cost } from '../shared/costArgs.ts';
import { type SpeedUpArgs, speedUp } from '../shared/speedUp.ts';

/** The types of career skills that change a study's gain, and the returned part of its price. */
const GIVES_BACK = 6;
const BRINGS_MORE = 7;

/** A sub-attribute of a craft, and its study. */
export class Lesson {
  readonly row: Tables['SubAttributeSchoolCfg'];

  constructor(
    readonly career: CareerInfo,
    readonly skill: AttributeInfo,
  ) {
    this.row = game.CareerManager.getStudyTable(career.level, skill.id, career.id) as Lesson['row'];
  }

  get #isSecond(): boolean {
    return this.career.professionSort === 2;
  }

  get price(): ThingLists {
    return careerPriceOf(this.row, this.#isSecond);
  }

  /** The highest value that the level of the craft allows. */
  get limit(): number {
    const { id, level } = this.career;
    return game.CareerManager.getCareerLvDataByLvAndId(level, id)?.subAttributesMax ?? 0;
  }

  /** The points that the study brings, if there is room for them. */
  get gain(): number {
    return studyGain(this.row, sumOf(this.career.attrList));
  }

  /** The part of these points for which there is room. A full skill can't be studied, so there it is all of them. */
  #fitting(points: number): number {
    const room = this.limit - this.skill.value;
    return room > 0 ? Math.min(points, room) : points;
  }

  /** The points that the player gets for the study alone, and those that come from skills. */
  get basis(): number {
    return this.#fitting(this.row.addValue);
  }
  get extra(): number {
    const { addValue } = this.row;
    return this.#fitting(addValue + this.#share(BRINGS_MORE, addValue)) - this.basis;
  }

  /** The amount of the second currency that is returned. */
  get back(): number {
    return this.#share(GIVES_BACK, this.price.counts[1] ?? 0);
  }

  #share(kind: number, of: number): number {
    const skills = game.CareerManager.getCareerAttrSkillInfo(this.career.id);
    const [percent = 0] = skills.find(({ type }) => type === kind)?.skillParam ?? [];
    return Math.floor(exact((of * percent) / 100));
  }

  // ---- time ----

  get timer(): Timer {
    const { startTime: start, speedUpTime: skipped } = this.skill;
    return { total: studyTime(this.row, this.#isSecond) * 1000, start, skipped };
  }

  /** Milliseconds until a study ends. */
  get left(): number {
    return this.skill.startTime ? Math.max(0, timeLeft(this.timer, game.ServerTimeManager.serverTime)) : 0;
  }

  get state(): 'idle' | 'running' | 'finished' {
    if (!this.skill.startTime) return 'idle';
    return this.left ? 'running' : 'finished';
  }

  /** It can't be studied until the craft rises. */
  get isFull(): boolean {
    return this.state === 'idle' && this.skill.value >= this.limit;
  }
}

export const lessonsOf = (career: CareerInfo): Lesson[] => career.attrList.map((skill) => new Lesson(career, skill));

/** The next study of a craft that ends. */
export const nextLesson = (career: CareerInfo): Lesson | undefined =>
  lessonsOf(career)
    .filter(({ left }) => left > 0)
    .sort((a, b) => a.left - b.left)[0];

// ---- what the player does with it ----

const isEnergy = ({ type, id }: ConsumeEntry): boolean => type === CURRENCY && id === ENERGY;

/** The ids of a lesson in requests. */
const named = ({ career, skill }: Lesson) => ({ profession_id: career.id, sub_attribute_id: skill.id });

/** Begins a lesson, shortens it, or collects its gain. */
export function study(ctrl: PanelControl, lesson: Lesson): void {
  const { state } = lesson;
  if (state === 'finished') finish(ctrl, lesson);
  else if (state === 'running') hurry(ctrl, lesson);
  else begin(ctrl, lesson);
}

/** Points beyond the limit are lost, so the player is asked first. */
function finish(ctrl: PanelControl, lesson: Lesson): void {
  const send = () => game.SenderService.C2S_FinishLearnSubAttributes(named(lesson));
  const isTooMuch = lesson.gain > lesson.limit - lesson.skill.value;
  if (isTooMuch)
    ctrl.openOver('Dialog', [
      1,
      [text(Show.confirmFinishNow), text(Show.somePointsAreLost), '', text(Show.collect), Say.collectOrGoBack],
      send,
    ]);
  else send();
}

function hurry(ctrl: PanelControl, lesson: Lesson): void {
  const { career, skill, timer } = lesson;
  const confirm = (count: number) =>
    game.SenderService.C2S_LearnSpeedUp({ ...named(lesson), count, use_currency: false });
  const args: SpeedUpArgs = [timer.total, timer.start, timer.skipped, confirm];
  const spend = () => ctrl.openOver('SpeedUp', args);
  const name = nameOf(skill.table);
  speedUp(ctrl, { timer, name, spend, cost: [Cost.Study, [career.id, skill.id]] });
}

function begin(ctrl: PanelControl, lesson: Lesson): void {
  const { price, skill, limit } = lesson;
  if (skill.value >= limit) return ctrl.refuse(text(Show.skillFull), spoken(Say.skillFull));
  const missing = game.ItemManager.checkConsumeItem(price);
  if (missing.length && missing.every(isEnergy))
    return ctrl.openOver('CostDialog', [game.ItemManager.getListByArray(price), Cost.Energy]);
  if (!allowsPayment(ctrl, price, undefined, (things) => firstMissing(things.filter((one) => !isEnergy(one))))) return;
  game.SenderService.C2S_LearnSubAttributes(named(lesson));
}

/** Tells that a lesson has begun, and returns true, unless it is over at once. */
export function tellBegun(ctrl: Panel, career: CareerInfo): boolean {
  const [begun] = lessonsOf(career).sort((a, b) => b.skill.startTime - a.skill.startTime);
  if (!begun || begun.timer.total <= 0) return false;
  game.TipsManager.showTip(Show.lessonBegins);
  game.SoundManager.playEffectById(Sound.lessonBegins);
  if (!game.RookieManager.isRookie()) ctrl.sayOutcome(spoken(Say.lessonBegins));
  return true;
}
