import type { Tables } from '../core/tables.gen.ts';
import { type DataTables, FASTER, MORE, skillEffect } from './cards.ts';
import { exact } from './percents.ts';

// How far a product in the queue of a line is.
export const PRODUCING = 1;
export const FINISHED = 2;
export const WAITING = 3;

/** In the column `productsType` of "ProductsCostCfg": opened by a recipe. All other products are opened by conditions. */
export const BY_RECIPE = 1;

/** Somebody who works on a line: a row of "Card", or of "TempCardCfg" for one who is hired. */
export interface Worker {
  readonly id: number;
  readonly isHired: boolean;
  /** Hired staff has neither of them. */
  readonly level?: number;
  readonly star?: number;
}

const skillOf = (tables: DataTables, { id, level = 0, star = 0 }: Worker, effect: number): number =>
  skillEffect(tables, id, level, star, effect);

/** The part of a product's time that somebody saves. */
export const speedOf = (tables: DataTables, worker: Worker): number =>
  worker.isHired ? (tables.find('TempCardCfg', worker.id)?.upPercentage ?? 0) : skillOf(tables, worker, FASTER);

/** The part that somebody adds to what is made. */
export const yieldOf = (tables: DataTables, worker: Worker): number =>
  worker.isHired ? 0 : skillOf(tables, worker, MORE);

/** The hardest product that somebody can make; nobody makes nothing. */
export const capacityOf = (tables: DataTables, worker?: Pick<Worker, 'id' | 'isHired'>): number =>
  (worker && tables.find(worker.isHired ? 'TempCardCfg' : 'Card', worker.id)?.productionCapacity) ?? 0;

/** How many seconds a product takes on a line with this speed, and how many the staff saves of them. */
export const makingTime = ({ time }: Tables['ProductsCostCfg'], speed: number): number => exact(time * (1 - speed));
export const savedTime = ({ time }: Tables['ProductsCostCfg'], speed: number): number => Math.ceil(exact(time * speed));

/** What comes on top of a product by the level of the house and by the staff, in tenths of a piece. */
export const extraYield = ({ itemNum }: Tables['ProductsCostCfg'], byLevel: number, byStaff: number): number =>
  Math.floor(exact(itemNum * (byLevel + byStaff) * 10)) / 10;

/** How many pieces that makes. A part of one is the chance of a whole one. */
export const harvest = ({ itemNum }: Tables['ProductsCostCfg'], extra: number, random: () => number): number =>
  itemNum + Math.floor(extra + random());

/** How many products a line takes, after some places were bought. */
export const placesOf = ({ initQueue }: Tables['BuildingProduceLine'], bought: number): number => initQueue + bought;
