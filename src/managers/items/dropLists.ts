import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { SKILL } from '../../rules/things.ts';
import { total } from '../../rules/total.ts';
import { getListByArray, rowOf } from './itemLists.ts';

/** A part of a drop: the things that always may come, those that are drawn by weight, or those to choose from. */
function partOf(row: Tables['DropRewardCfg'], name: 'random' | 'weight' | 'select') {
  const types = row[`${name}RewardType` as const];
  return {
    types,
    ids: row[`${name}RewardId` as const],
    counts: row[`${name}RewardCount` as const],
    /** How likely each thing is. */
    chances: name === 'select' ? types.map(() => 0) : row[`${name}RewardProbability` as const],
  };
}

type Part = ReturnType<typeof partOf>;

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
  const [random, weighted] = [partOf(row, 'random'), partOf(row, 'weight')];
  const joined = {
    types: [...random.types, ...weighted.types],
    ids: [...random.ids, ...weighted.ids],
    counts: [...random.counts, ...weighted.counts],
    chances: [...random.chances, ...weighted.chances],
  };
  return entries(joined, hundredth, 'Invalid drop config for id:', dropId);
}

/** The things of a drop: those that always come, those that are drawn, and those to choose from. */
export function getSeparatedRewardListByDropId(dropId: number) {
  const row = game.JsonTool.findRow('DropRewardCfg', dropId);
  const weight = total(row?.weightRewardProbability ?? [], (each) => each);
  const part = (name: 'random' | 'weight' | 'select', percent = hundredth): readonly RewardEntry[] => {
    const things = row && partOf(row, name);
    return things?.types.length ? entries(things, percent, `Invalid ${name} reward config for id:`, dropId) : [];
  };
  return {
    randomRewards: part('random'),
    weightRewards: part('weight', (each) => (each / weight) * 100),
    selectRewards: part('select'),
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
