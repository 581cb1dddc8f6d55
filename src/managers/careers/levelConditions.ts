import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { buildingName, GREEN, spoken, text } from '../../core/words.ts';
import { amountOf, CONDITION, type Condition, conditionsOf, meets } from '../../rules/conditions.ts';
import { careerName, tradeName } from '../role/conditionTexts.ts';
import { standing } from '../role/standing.ts';

interface Line {
  readonly words: (values: Condition['values']) => string;
  /** The place of the number to reach among the values. */
  readonly asks: 0 | 1;
}

/** The types that the school lists, in the order of the list. */
const lines = new Map<number, Line>([
  [
    CONDITION.buildingLevel,
    { words: ([building, level]) => text(Show.raiseBuildingToLevel, buildingName(building), level), asks: 1 },
  ],
  [
    CONDITION.tradeLevel,
    { words: ([count, level, trade]) => text(Show.craftNeedsTradeLevel, count, level, tradeName(trade)), asks: 0 },
  ],
  [
    CONDITION.tradeStar,
    { words: ([count, star, trade]) => text(Show.craftNeedsTradeStar, count, star, tradeName(trade)), asks: 0 },
  ],
  [CONDITION.level, { words: ([level]) => text(Show.reachPlayerLevel, level), asks: 0 }],
  [
    CONDITION.craftPoints,
    { words: ([career, points]) => text(Show.lessonPointsNeeded, careerName(career), points), asks: 1 },
  ],
]);

/** The conditions for a career's next level, line by line. */
export function getCareerLevelCondition(careerId: number) {
  const career = game.CareerManager.getCareerById(careerId);
  const row = career && game.CareerManager.getCareerLvDataByLvAndId(career.level, careerId);
  const conditions = (row && conditionsOf(row)) ?? [];
  return [...lines].flatMap(([type, line]) => {
    const condition = conditions.find((each) => each.type === type);
    return condition ? [show(condition, line)] : [];
  });
}

function show(condition: Condition, { words, asks }: Line) {
  const { type, values } = condition;
  const isMet = meets(standing, condition);
  const { has, state } =
    type === CONDITION.buildingLevel ? built(values) : { has: amountOf(standing, condition), state: isMet };
  const label = words(values);
  const missing = type === CONDITION.craftPoints && !isMet ? [spoken(Say.soFar, has)] : [];
  return {
    /** The tick of a condition that is met; else empty. */
    url: isMet ? uiPicture(Picture.check) : '',
    TTS: [label, spoken(isMet ? Say.reached : Say.notYetReached), ...missing].join(','),
    label_1: label,
    /** The player's number and the needed one. */
    label_2: `${game.StringUtil.getColorText(String(has), state ? GREEN : '#ff0000')}/${values[asks]}`,
    type,
    state,
  };
}

/** The level of a building counts here even while it is a ruin. */
function built([id, level]: Condition['values']): { has: number; state: boolean } {
  const levels = game.SceneManager.getBuildingList().flatMap((each) => (each.buildingId === id ? [each.level] : []));
  return { has: levels[0] ?? 0, state: levels.some((each) => each >= level) };
}
