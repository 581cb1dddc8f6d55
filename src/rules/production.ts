import type { Tables } from '../core/tables.gen.ts';
import { type DataTables, FASTER, MORE, skillEffect } from './cards.ts';
import { exact } from './percents.ts';

// States of a product in the queue of a line.
export const PRODUCING = 1;
export const FINISHED = 2;
export const WAITING = 3;

/** In the column `productsType` of "ProductsCostCfg": a recipe opens the product. Conditions open all others. */
export const BY_RECIPE = 1;

/** A worker on a line: a row of "Card", or of "TempCardCfg" for hired staff. */
export interface Worker {
  readonly id: number;
  readonly isHired: boolean;
  /** Hired staff has neither level nor star. */
  readonly level?: number;
  readonly star?: number;
}

const skillOf = (tables: DataTables, { id, level = 0, star = 0 }: Worker, effect: number): number =>
  skillEffect(tables, id, level, star, effect);

/** The part of a product's time that a worker saves. */
export const speedOf = (tables: DataTables, worker: Worker): number =>
  worker.isHired ? (tables.find('TempCardCfg', worker.id)?.upPercentage ?? 0) : skillOf(tables, worker, FASTER);

/** The part that a worker adds to the yield. */
export const yieldOf = (tables: DataTables, worker: Worker): number =>
  worker.isHired ? 0 : skillOf(tables, worker, MORE);

/** The difficulty of the hardest product that a worker can make; 0 without a worker. */
export const capacityOf = (tables: DataTables, worker?: Pick<Worker, 'id' | 'isHired'>): number =>
  (worker && tables.find(worker.isHired ? 'TempCardCfg' : 'Card', worker.id)?.productionCapacity) ?? 0;

/** Seconds that a product takes on a line with this speed, and those that the staff saves. */
export const makingTime = ({ time }: Tables['ProductsCostCfg'], speed: number): number => exact(time * (1 - speed));
export const savedTime = ({ time }: Tables['ProductsCostCfg'], speed: number): number => Math.ceil(exact(time * speed));

/** The extra yield from the level of the house and from the staff, in tenths of a piece. */
export const extraYield = ({ itemNum }: Tables['ProductsCostCfg'], byLevel: number, byStaff: number): number =>
  Math.floor(exact(itemNum * (byLevel + byStaff) * 10)) / 10;

/** The pieces of a harvest. A part of a piece is the chance of a whole one. */
export const harvest = ({ itemNum }: Tables['ProductsCostCfg'], extra: number, random: () => number): number =>
  itemNum + Math.floor(extra + random());

export const placesOf = ({ initQueue }: Tables['BuildingProduceLine'], bought: number): number => initQueue + bought;
