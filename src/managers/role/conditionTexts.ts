import { game } from '../../core/game.ts';
import type { TextTable } from '../../core/languages.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { buildingName, colored, spoken, stageName, text } from '../../core/words.ts';
import { amountOf, CONDITION, type Condition, meets } from '../../rules/conditions.ts';
import { standing } from './standing.ts';

/** A condition as it is shown and spoken. */
export interface ConditionResult {
  readonly type: number;
  /** The values that the condition asks for. */
  readonly param: readonly number[];
  readonly text: string;
  readonly tts: string;
  /** Whether the number is reached. Only listings with the player's progress say so. */
  readonly finish?: boolean;
}

interface Words {
  readonly text: string;
  readonly tts: string;
}

type Values = Condition['values'];

interface Wording {
  words(values: Values, condition: Condition): Words;
  /** Listings tell the player's progress instead; for the points of a skill only on request. */
  tally?(values: Values, has: number, reached: boolean): Words;
  /** The number of values that a listing names; 1 if not set. */
  readonly listed?: number;
  /** The values to return when the condition isn't met; if not set, the first value. */
  unmet?(values: Values): number[];
}

/** The spoken words of a condition stand 30000 rows before those shown. */
const both = (id: number, ...values: unknown[]): Words => ({
  text: text(id, ...values),
  tts: spoken(id - 30000, ...values),
});

const name = (table: TextTable, id: number | undefined): string => (id ? game.StringUtil.getString(table, id) : '');
const taskName = (id: number) => name('TextItem', game.JsonTool.getExcelData('PlotTaskCfg', id)?.taskName);
const cardName = (id: number) => name('TextItem', game.CardManager.getCard(id).table.nameId);
export const tradeName = (id: number) => name('Text', game.JsonTool.getExcelData('CardCareer', id)?.nameId);
export const careerName = (id: number) => stageName(game.JsonTool.getExcelData('RoleCareer', id)?.shortNameId);
const skillName = (id: number) => name('TextItem', game.JsonTool.getExcelData('SubAttributeCfg', id)?.nameId);

/** The needed contribution, and the part of it that is missing. */
const contribution = (needed: number): string[] => [
  spoken(Say.youNeedContribution, needed),
  spoken(Say.contributionToGo, Math.max(needed - game.RoleManager.getContribute(), 0)),
];

/** A condition that is met is said as "reached", without its numbers. */
const reachedTTS = (shown: string): string => [shown, spoken(Say.goalReached)].join(',');

const first = ([value]: Values) => [value];
const first2 = ([one, two]: Values) => [one, two];
const second = ([, two]: Values) => [two];

/** The words for every type of condition. */
const wordings: Readonly<Record<number, Wording>> = {
  [CONDITION.level]: { words: ([level]) => both(Show.reachPlayerLevel, level) },
  [CONDITION.mainTask]: { words: ([task]) => both(Show.continueMainTasks, task) },
  [CONDITION.story]: { words: ([task]) => both(Show.finishStoryTask, taskName(task)) },
  [CONDITION.ownLevel]: {
    words: ([, level], { cardId }) => both(Show.raisePersonToLevel, cardName(cardId), level),
    listed: 2,
    unmet: second,
  },
  [CONDITION.cardStar]: {
    words: ([card, star]) => both(Show.raisePersonToStar, cardName(card), star),
    listed: 2,
    unmet: second,
  },
  [CONDITION.cardStory]: {
    words: ([, order], { cardId }) => both(Show.unlockStory, cardName(cardId), order),
    listed: 2,
    unmet: second,
  },
  [CONDITION.buildingScore]: { words: ([score]) => both(Show.reachBuildingScore, score) },
  [CONDITION.tradeLevel]: {
    words: ([count, level, trade]) => both(Show.haveTradeAtLevel, count, level, tradeName(trade)),
    listed: 3,
  },
  [CONDITION.tradeStar]: {
    words: ([count, star, trade]) => both(Show.haveTradeAtStar, count, star, tradeName(trade)),
    listed: 3,
  },
  [CONDITION.recipes]: { words: () => both(Show.researchAllRecipes) },
  [CONDITION.orders]: {
    words: ([count], it) => both(Show.deliverOrders, count, amountOf(standing, it)),
    tally: ([count], has, reached) => ({
      text: text(Show.ordersNeeded, colored(has, reached), count),
      tts: reached ? reachedTTS(text(Show.ordersNeeded, has, count)) : spoken(Say.ordersNeeded, has, count),
    }),
  },
  [CONDITION.levelSum]: { words: ([levels]) => both(Show.reachStaffLevels, levels) },
  [CONDITION.cardsAtLevel]: { words: ([count, level]) => both(Show.haveStaffAtLevel, count, level) },
  [CONDITION.cards]: { words: ([count]) => both(Show.haveStaff, count) },
  [CONDITION.craftLevel]: {
    words: ([career, level]) => both(Show.raiseCraftToLevel, careerName(career), level),
    listed: 2,
    unmet: ([career, level]) => [game.CareerManager.getCareerById(career) ? level : career],
  },
  [CONDITION.contribution]: {
    words: ([needed]) => ({
      text: text(Show.needMoreContribution),
      tts: [...contribution(needed), spoken(Say.helpTownForMore)].join(','),
    }),
    tally: ([needed], has, reached) => ({
      text: text(Show.contributionOutOf, colored(has, reached), needed),
      tts: reached ? reachedTTS(text(Show.contributionOutOf, has, needed)) : contribution(needed).join(','),
    }),
  },
  [CONDITION.buildingLevel]: {
    words: ([building, level]) => both(Show.raiseBuildingToLevel, buildingName(building), level),
    listed: 2,
    unmet: second,
  },
  [CONDITION.allPoints]: { words: ([points]) => both(Show.reachLessonPoints, points) },
  [CONDITION.craftPoints]: {
    words: ([career, points], it) => both(Show.lessonPointsNeeded, careerName(career), points, amountOf(standing, it)),
    tally: ([career, points], has, reached) => ({
      text: text(Show.lessonPointsNeeded, careerName(career), `${colored(has, reached)}/${points}`),
      tts: [
        spoken(Say.lessonPointsNeeded, careerName(career), points, has),
        spoken(reached ? Say.goalReached : Say.goalNotReached),
      ].join(','),
    }),
    listed: 2,
    unmet: first2,
  },
  [CONDITION.skillPoints]: {
    words: ([id, points]) => both(Show.raiseSkillTo, skillName(id), points),
    tally: ([id, points], has, reached) => ({
      text: text(Show.skillPointsNeeded, skillName(id), colored(has, reached), points),
      tts: [
        spoken(Say.skillPointsNeeded, skillName(id), points, has),
        spoken(reached ? Say.goalReached : Say.goalNotReached),
      ].join(','),
    }),
    listed: 2,
    unmet: first2,
  },
  [CONDITION.building]: { words: ([building]) => both(Show.buildThis, buildingName(building)), unmet: second },
};

/** The words for a player who taps something locked. */
export function unmetCondition(condition: Condition): ConditionResult {
  const { type, values } = condition;
  const { unmet = first, words } = wordings[type] as Wording;
  return { type, param: unmet(values), ...words(values, condition) };
}

/** A line of a row's conditions, met or not. A story task that doesn't exist has none. */
export function listedCondition(condition: Condition, withProgress: boolean): ConditionResult | undefined {
  const { type, values } = condition;
  const wording = wordings[type];
  if (!wording) return { type, param: values.filter((value) => value !== undefined), text: '', tts: '' };
  if (type === CONDITION.story && !game.JsonTool.getExcelData('PlotTaskCfg', values[0])) return undefined;
  const param = values.slice(0, wording.listed ?? 1);
  const { tally, words } = wording;
  const finish = meets(standing, condition);
  if (!tally || (type === CONDITION.skillPoints && !withProgress)) {
    const asked = words(values, condition);
    return { type, param, text: asked.text, tts: finish ? reachedTTS(asked.text) : asked.tts };
  }
  const line = { type, param, ...tally(values, amountOf(standing, condition), finish) };
  return type === CONDITION.skillPoints ? { ...line, finish } : line;
}
