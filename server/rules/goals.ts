import { isUsable } from '../../src/rules/buildings.ts';
import { type DEED, GOAL, type STATE } from '../../src/rules/goals.ts';
import { COINS, CURRENCY, ENERGY, type Thing } from '../../src/rules/things.ts';
import { total } from '../../src/rules/total.ts';
import type { Deeds } from '../turn/deeds.ts';
import type { Role } from '../turn/role.ts';
import { canLearn } from '../turn/skills.ts';
import { find } from '../turn/tables.ts';
import { isWork } from './goods.ts';

/** The goal of a task: its type, the amount, and the things. */
export interface Goal {
  readonly taskType: number;
  readonly param1: number;
  readonly param2: number;
  readonly param3: number;
  /** Things to hand over. */
  readonly costType?: readonly number[];
  readonly costId?: readonly number[];
  readonly costCount?: readonly number[];
}

/** The progress that a deed brings. */
type Counting = { readonly [K in keyof Deeds]?: (goal: Goal, ...about: Deeds[K]) => number };

const once = () => 1;

const amountOf =
  (currency: number) =>
  (_: Goal, { kind, id, count }: Thing): number =>
    kind === CURRENCY && id === currency ? count : 0;

/** Types of goals that count deeds from the start of the task on. */
const counted: Readonly<Record<(typeof DEED)[keyof typeof DEED], Counting>> = {
  [GOAL.studies]: { study: once },
  [GOAL.deliveries]: { deliver: once },
  [GOAL.products]: { harvest: (_, _product, count) => count },
  [GOAL.games]: { play: once },
  [GOAL.spentEnergy]: { spend: amountOf(ENERGY) },
  [GOAL.earnedCoins]: { gain: amountOf(COINS) },
  [GOAL.bounties]: { bounty: once },
  [GOAL.voyages]: { sail: once },
  [GOAL.mapEvents]: { mapEvent: once },
  [GOAL.sales]: { sell: (_, _item, count) => count },
  [GOAL.upgrades]: { upgrade: (_, _building, level) => Number(level > 1) },
  [GOAL.works]: { harvest: (_, product, count) => (isWork(find('ProductsCostCfg', product)?.itemId ?? 0) ? count : 0) },
  [GOAL.product]: {
    harvest: ({ param2, param3 }, product, count, building) => (product === param3 && building === param2 ? count : 0),
  },
  [GOAL.lookAtBuilding]: { view: ({ param2 }, building) => Number(building === param2) },
  [GOAL.lookAtPrivileges]: { viewPrivileges: once },
};

const cardOf = ({ cards }: Role, id: number) => cards.find(({ card_id, level }) => card_id === id && level > 0);

function levelOfBuilding({ buildings }: Role, id: number): number {
  const levels = buildings.filter((one) => one.building_id === id && isUsable(one));
  return Math.max(0, ...levels.map(({ level }) => level));
}

/** Types of goals that look at the present state of the role. */
const standing: Readonly<Record<(typeof STATE)[keyof typeof STATE], (role: Role, goal: Goal) => number>> = {
  [GOAL.level]: ({ info }) => info.level,
  [GOAL.recipes]: ({ recipes }) => recipes.filter(({ time }) => time > 0).length,
  [GOAL.cards]: ({ cards }) => cards.filter(({ level }) => level > 0).length,
  [GOAL.plots]: ({ terrains }) => terrains.length,
  [GOAL.craftLevel]: ({ careers }) => Math.max(0, ...careers.map((career) => career.profession_level)),
  [GOAL.buildingLevel]: (role, { param2 }) => levelOfBuilding(role, param2),
  // These goals name one thing by its id. Reached: the id; otherwise 0.
  [GOAL.story]: ({ mainTask }, { param1 }) => (mainTask.finishPlot.includes(param1) ? param1 : 0),
  [GOAL.card]: (role, { param1 }) => (cardOf(role, param1) ? param1 : 0),
  [GOAL.cardLevel]: (role, { param2 }) => cardOf(role, param2)?.level ?? 0,
  [GOAL.handOver]: ({ items, currencies }, { param1, costType = [], costId = [], costCount = [] }) => {
    const has = (kind: number, id = 0) => (kind === CURRENCY ? currencies : items)[id] ?? 0;
    return costType.every((kind, i) => has(kind, costId[i]) >= (costCount[i] ?? 0)) ? param1 : 0;
  },
  [GOAL.cardStar]: (role, { param2 }) => cardOf(role, param2)?.star_level ?? 0,
  [GOAL.staffedLines]: ({ buildings }, { param3 }) =>
    total(
      buildings.filter(({ building_id }) => building_id === param3),
      ({ produce_line }) => produce_line.filter((line) => line.stationed_card_list.length > 0).length,
    ),
};

/** The deeds that count for any task. */
export const deedsThatCount = [...new Set(Object.values(counted).flatMap(Object.keys))] as (keyof Deeds)[];

/** The progress of a task after a deed. It never exceeds the goal. */
export function afterDeed<K extends keyof Deeds>(goal: Goal, progress: number, deed: K, ...about: Deeds[K]): number {
  const count = counted[goal.taskType as keyof typeof counted]?.[deed] as
    | ((goal: Goal, ...about: Deeds[K]) => number)
    | undefined;
  return Math.min(progress + (count?.(goal, ...about) ?? 0), goal.param1);
}

/** The progress of a task by the role's present state; types that count deeds keep theirs. */
export function progressNow(role: Role, goal: Goal, progress: number): number {
  if (goal.taskType === GOAL.studies && !canLearn(role)) return goal.param1;
  const look = standing[goal.taskType as keyof typeof standing];
  return look ? Math.min(look(role, goal), goal.param1) : progress;
}
