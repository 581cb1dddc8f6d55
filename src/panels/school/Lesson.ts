import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { AttributeInfo, CareerInfo } from '../../managers/careers/CareerManager.ts';
import { sumOf } from '../../managers/careers/careerSkills.ts';
import type { ThingLists } from '../../managers/items/itemLists.ts';
import { careerPriceOf } from '../../managers/items/prices.ts';
import { studyGain, studyTime } from '../../rules/careers.ts';
import { exact } from '../../rules/percents.ts';
import { type Timer, timeLeft } from '../../rules/speedUp.ts';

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

  /** The part of the gain that comes from skills. */
  get extra(): number {
    return this.#share(BRINGS_MORE, this.row.addValue);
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

  /** Milliseconds until a study ends. The server's clock may be ahead, so it is never longer than the whole study. */
  get left(): number {
    const { timer } = this;
    if (!timer.start) return 0;
    return Math.max(0, Math.min(timeLeft(timer, game.ServerTimeManager.serverTime), timer.total));
  }

  get state(): 'idle' | 'running' | 'finished' {
    if (!this.skill.startTime) return 'idle';
    return this.left ? 'running' : 'finished';
  }
}

export const lessonsOf = (career: CareerInfo): Lesson[] => career.attrList.map((skill) => new Lesson(career, skill));

/** The next study of a craft that ends. */
export const nextLesson = (career: CareerInfo): Lesson | undefined =>
  lessonsOf(career)
    .filter(({ left }) => left > 0)
    .sort((a, b) => a.left - b.left)[0];
