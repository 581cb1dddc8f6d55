import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { SKILL } from '../../rules/things.ts';
import { total } from '../../rules/total.ts';
import { getListByArray, rowOf, type ThingLists } from './itemLists.ts';

/** A part of a drop, with a number for each thing that says how likely it is. */
interface Part extends ThingLists {
  readonly chances: readonly number[];
}

const randomPart = (row: Tables['DropRewardCfg']): Part => ({
  types: row.randomRewardType,
  ids: row.randomRewardId,
  counts: row.randomRewardCount,
  chances: row.randomRewardProbability,
});

const weightPart = (row: Tables['DropRewardCfg']): Part => ({
  types: row.weightRewardType,
  ids: row.weightRewardId,
  counts: row.weightRewardCount,
  chances: row.weightRewardProbability,
});

const selectPart = (row: Tables['DropRewardCfg']): Part => ({
  types: row.selectRewardType,
  ids: row.selectRewardId,
  counts: row.selectRewardCount,
  chances: row.selectRewardType.map(() => 0),
});

const isWhole = ({ types, ids, counts, chances }: Part): boolean =>
  [ids, counts, chances].every((list) => list.length === types.length);

/** A thing of a drop stands under its category, if it has one. */
function dropEntry(kind: number, id: number, count: number): RewardEntry {
  const table = kind === SKILL ? undefined : rowOf(kind, id);
  return { type: (table && 'itemType' in table && table.itemType) || kind, id, count, table };
}

/** The things of a part with their chances in percent; of a damaged part none. */
function entries(part: Part, percent: (chance: number) => number, fault: string, dropId: number): RewardEntry[] {
  if (!isWhole(part)) {
    console.error(fault, dropId);
    return [];
  }
  return part.types
    .map((type, i) => ({
      ...dropEntry(type, part.ids[i] as number, part.counts[i] as number),
      prob: percent(part.chances[i] as number),
    }))
    .filter(({ count }) => count > 0);
}

const hundredth = (chance: number): number => chance / 100;

/** The things that come out of a drop without a choice. Weights are hundredths of a percent. */
export function getItemListByDropId(dropId: number): readonly RewardEntry[] {
  const row = game.JsonTool.findRow('DropRewardCfg', dropId);
  if (!row) return [];
  const [random, weighted] = [randomPart(row), weightPart(row)];
  const joined = {
    types: [...random.types, ...weighted.types],
    ids: [...random.ids, ...weighted.ids],
    counts: [...random.counts, ...weighted.counts],
    chances: [...random.chances, ...weighted.chances],
  };
  return entries(joined, hundredth, 'Invalid drop config for id:', dropId);
}

/** The things of a drop: those that always come, those that are drawn, and those to choose from. */
export function getSeparatedRewardListByDropId(dropId: number): {
  readonly randomRewards: readonly RewardEntry[];
  readonly weightRewards: readonly RewardEntry[];
  readonly selectRewards: readonly RewardEntry[];
} {
  const row = game.JsonTool.findRow('DropRewardCfg', dropId);
  if (!row) return { randomRewards: [], weightRewards: [], selectRewards: [] };
  const weight = total(row.weightRewardProbability, (each) => each);
  const share = (each: number) => (each / weight) * 100;
  const part = (things: Part, percent: (chance: number) => number, name: string) =>
    things.types.length ? entries(things, percent, `Invalid ${name} reward config for id:`, dropId) : [];
  return {
    randomRewards: part(randomPart(row), hundredth, 'random'),
    weightRewards: part(weightPart(row), share, 'weight'),
    selectRewards: part(selectPart(row), hundredth, 'select'),
  };
}

/** The prizes of a limited lottery, with the chances that the player has now. */
export function getItemListByitemIdList(table: Tables['LimitLottery']): readonly RewardEntry[] {
  const chances = game.LotteryManager.getLimitLotteryChances(table);
  return table.limitlotterypoolId.flatMap((id, i) =>
    getItemDataByRewardId(id).map((entry) => ({ ...entry, prob: chances[i] ?? 0 })),
  );
}

/** A prize of a limited lottery, as a list of one. */
export function getItemDataByRewardId(poolId: number): readonly RewardEntry[] {
  const row = game.JsonTool.getExcelData('LimitLotteryPool', poolId);
  if (!row) return [];
  const { itemType: type, itemId: id, itemCount: count } = row;
  return [{ type, id, count, table: rowOf(type, id) }];
}

/** The things that a prize of the activity lottery holds. */
export function getActivityItemDataByRewardId(libraryId: number): readonly RewardEntry[] {
  const row = game.JsonTool.getExcelData('ActivityLotteryLibrary', libraryId);
  return row ? getListByArray({ types: row.rewardType, ids: row.rewardId, counts: row.rewardCount }) : [];
}
