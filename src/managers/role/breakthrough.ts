import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { colored, spoken, text } from '../../core/words.ts';
import { amountOf, CONDITION, type Condition, conditionsOf, meets } from '../../rules/conditions.ts';
import { careerName } from './conditionTexts.ts';
import { standing } from './standing.ts';

type Line = (has: number, values: Condition['values'], state: boolean) => { TTS: string; label_1: string };

/** Most lines name the player's number and the needed one. */
const line =
  (heard: number, shown: number): Line =>
  (has, [needed], state) => ({ TTS: spoken(heard, has, needed), label_1: text(shown, colored(has, state), needed) });

/** The lines in the order of the list, which differs from that of the data. */
const lines: readonly (readonly [type: number, line: Line])[] = [
  [CONDITION.level, line(Say.playerLevelNeeded, Show.playerLevelNeeded)],
  [
    CONDITION.story,
    (_, [count]) => ({ TTS: spoken(Say.storyTasksNeeded, count), label_1: text(Show.storyTasksNeeded, count) }),
  ],
  [CONDITION.levelSum, line(Say.staffLevelsNeeded, Show.staffLevelsNeeded)],
  [
    CONDITION.cardsAtLevel,
    (has, [count, level]) => ({
      TTS: spoken(Say.staffAtLevelNeeded, has, count, level),
      label_1: text(Show.staffAtLevelNeeded, has, count, level),
    }),
  ],
  [CONDITION.cards, line(Say.staffCountNeeded, Show.staffCountNeeded)],
  [CONDITION.buildingScore, line(Say.buildingScoreNeeded, Show.buildingScoreNeeded)],
  [CONDITION.orders, line(Say.ordersNeeded, Show.ordersNeeded)],
  [
    CONDITION.craftPoints,
    (has, [career, points]) => ({
      TTS: spoken(Say.lessonPointsNeeded, careerName(career), points, has),
      label_1: text(Show.lessonPointsNeeded, careerName(career), points),
    }),
  ],
  [CONDITION.contribution, line(Say.contributionNeeded, Show.contributionNeeded)],
];

/** This list counts the story tasks that are open. */
function tally(condition: Condition): { has: number; state: boolean } {
  const tasks = game.RoleManager.getPlotTaskInfo().length;
  if (condition.type === CONDITION.story) return { has: tasks, state: tasks >= condition.values[0] };
  return { has: amountOf(standing, condition), state: meets(standing, condition) };
}

function markOf(type: number, state: boolean): string {
  if (state) return uiPicture(Picture.check);
  return type === CONDITION.orders ? uiPicture(Picture.cross) : '';
}

/** The conditions for the next breakthrough, line by line; empty when there are none. */
export function getBigLevelCondition() {
  const row = game.JsonTool.getExcelData('RoleBreakthroughLevelCfg', game.RoleManager.getBigLevel());
  const conditions = (row && conditionsOf(row)) ?? [];
  return lines.flatMap(([type, write]) => {
    const condition = conditions.find((each) => each.type === type);
    if (!condition) return [];
    const { has, state } = tally(condition);
    const { TTS, label_1 } = write(has, condition.values, state);
    return {
      type,
      state,
      url: markOf(type, state),
      TTS: `${TTS},${spoken(state ? Say.reached : Say.notYetReached)}`,
      label_1,
      /** The level and the needed number. */
      ...(type === CONDITION.level && { label_2: `${has}/${condition.values[0]}` }),
    };
  });
}

export type BigLevelConditionEntry = Readonly<ReturnType<typeof getBigLevelCondition>[number]>;
