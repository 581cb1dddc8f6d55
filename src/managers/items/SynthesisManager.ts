import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { Heard } from '../../net/heard.ts';
import { S2CMsgDefine } from '../../net/proto.gen.ts';
import { DIRECT, FURNACE, isOpenTab, isWithinLimit, outcomes } from '../../rules/synthesis.ts';
import { total } from '../../rules/total.ts';
import { merged } from '../merged.ts';
import { canPay, rowOf, type ThingLists, type ThingRow } from './itemLists.ts';
import { priceOf } from './prices.ts';

export interface SynthesisRecord {
  readonly id: number;
  readonly count: number;
}

export interface Recipe extends Readonly<Tables['CombinationCfg']> {
  readonly tabId: number;
}

/** A material in the furnace. */
export interface Material {
  readonly type: number;
  readonly id: number;
  readonly count: number;
}

/** A possible product of the furnace. The lucky one has no count. */
export interface Product {
  readonly type: number;
  readonly id: number;
  readonly count?: number;
  /** In percent. */
  readonly chance: string;
  readonly table?: ThingRow;
}

type Row = Tables['CombinationCfg'];

/** Keeps how often each recipe was made, and finds the recipes that can be made. No reset forgets it. */
export class SynthesisManager {
  #records: readonly SynthesisRecord[] = [];

  updateInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_PushCombinationRecord) this.#records = record.combination_record_list.map(recordOf);
    if (id === S2CMsgDefine.S2C_CombinationRequest && record.combination_info)
      this.#records = merged(this.#records, [recordOf(record.combination_info)], (made) => made.id);
  }

  readonly getSynthesisRecordList = () => [...this.#records];
  readonly getCount = (id: number) => this.#records.find((record) => record.id === id)?.count ?? 0;

  // ---- what there is ----

  getAvailableTabList(): Tables['CombinationTabCfg'][] {
    const { serverTime } = game.ServerTimeManager;
    const open = game.JsonTool.getExcelData('CombinationTabCfg').filter((tab) => isOpenTab(tab, serverTime));
    return open.sort((a, b) => b.sort - a.sort || a.id - b.id);
  }

  /** Recipes that can be made now come first. */
  getRecipeListByTabId(tabId: number): Recipe[] {
    const ids = game.JsonTool.findRow('CombinationTabCfg', tabId)?.combination ?? [];
    return game.JsonTool.getExcelData('CombinationCfg')
      .filter(({ id }) => ids.includes(id))
      .map((row) => ({ recipe: { ...row, tabId }, rank: this.canSynthesis(row) ? 0 : 1 }))
      .sort((a, b) => a.rank - b.rank || b.recipe.sort - a.recipe.sort || a.recipe.id - b.recipe.id)
      .map(({ recipe }) => recipe);
  }

  // ---- what can be made ----

  canSynthesis(recipe: Row): boolean {
    if (!this.checkSynthesisLimit(recipe)) return false;
    if (recipe.combinationType === DIRECT) return this.checkDirectMaterials(recipe);
    return recipe.combinationType === FURNACE && this.checkFurnaceMaterials(recipe);
  }

  readonly checkSynthesisLimit = (recipe: Row) => isWithinLimit(recipe, this.getCount(recipe.id));
  readonly checkDirectMaterials = (recipe: Row) => canPay(priceOf(recipe));
  readonly checkFurnaceMaterials = (recipe: Row) =>
    this.getFurnaceAvailableMaterialsCount(recipe) >= recipe.maxPutCount;

  // ---- the furnace ----

  getFurnaceAvailableMaterialsCount(recipe: Row): number {
    return total(this.getFurnaceAvailableMaterials(recipe), ({ havingCount = 0 }) => havingCount);
  }

  /** The player's materials for a recipe. `count` is the amount that one tap puts in. */
  getFurnaceAvailableMaterials({ putType: types, putId: ids, putCount: counts }: Row): RewardEntry[] {
    return game.ItemManager.getListByArray({ types, ids, counts }).filter(({ havingCount = 0 }) => havingCount > 0);
  }

  /** The possible products with their chances. */
  calculateFurnaceProbability(recipe: Row, selection: readonly Material[]): Product[] {
    const materials = selection.map(({ type: kind, id }) => ({ kind, id }));
    const find = (id: number) => game.JsonTool.findRow('CombinationRelatedCfg', id);
    return outcomes(recipe, materials, find).map(({ kind: type, id, count, chance, isLucky }) => ({
      type,
      id,
      ...(!isLucky && { count }),
      chance: String(Number(chance.toFixed(2))),
      table: rowOf(type, id),
    }));
  }
}

const recordOf = ({ combination_cfg_id: id, count }: { combination_cfg_id: number; count: number }) => ({ id, count });

export const productsOf = ({ rewardType: types, rewardId: ids, rewardCount: counts }: Row): ThingLists => ({
  types,
  ids,
  counts,
});
