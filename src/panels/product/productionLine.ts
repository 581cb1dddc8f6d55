import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { portrait } from '../../core/uiPicture.ts';
import { nameOf, text } from '../../core/words.ts';
import { tables } from '../../managers/cards/tables.ts';
import type { BuildingInfo, ProductionLine, ProductQueueItem } from '../../managers/town/buildingInfo.ts';
import { capacityOf, extraYield, FINISHED, makingTime, PRODUCING, placesOf } from '../../rules/production.ts';
import { type Timer, timeLeft } from '../../rules/speedUp.ts';

type Product = Tables['ProductsCostCfg'];

/** A production line for its screen, open or not. */
export class Line {
  readonly row: Tables['BuildingProduceLine'];
  readonly #record?: ProductionLine;

  constructor(
    readonly building: BuildingInfo,
    readonly id: number,
  ) {
    this.row = game.JsonTool.getExcelData('BuildingProduceLine', id) as Line['row'];
    this.#record = building.productionLine.find((line) => line.id === id);
  }

  get isOpen(): boolean {
    return this.#record !== undefined;
  }

  get name(): string {
    return text(this.row.nameId);
  }

  // ---- the staff ----

  get worker() {
    const [card] = this.#record?.cardList ?? [];
    if (!card) return undefined;
    const { table, score } = card.isHired ? game.CardManager.getCardHire(card.id) : game.CardManager.getCard(card.id);
    return { name: nameOf(table as { nameId: number }), head: headOf(table), score };
  }

  /** Buildings of a low level have no place for staff. */
  get takesStaff(): boolean {
    return (this.#level?.cardCount ?? 0) > 0;
  }

  /** The difficulty of the hardest product that can be made here. */
  get capacity(): number {
    return capacityOf(tables, this.#record?.cardList[0]);
  }

  /** The staff's effect on the time and the yield, as fractions. */
  get speed(): number {
    return this.#record?.cardSpeedUpPer ?? 0;
  }
  get gain(): number {
    return this.#record?.yieldPercentage ?? 0;
  }

  // ---- the queue ----

  /** First the product in work, then the waiting ones, then the finished ones. */
  get queue(): readonly ProductQueueItem[] {
    return this.#record?.productQueue ?? [];
  }

  /** The number of products that the line takes. */
  get places(): number {
    return placesOf(this.row, this.#record?.queueCount ?? 0);
  }

  get isWorking(): boolean {
    return this.queue.some(({ state }) => state === PRODUCING);
  }

  get isFull(): boolean {
    return this.queue.length >= this.places;
  }

  timer({ productId, productTime: start, speedUpTime: skipped }: ProductQueueItem): Timer {
    return { total: makingTime(productRow(productId), this.speed) * 1000, start, skipped };
  }

  left(item: ProductQueueItem): number {
    return timeLeft(this.timer(item), game.ServerTimeManager.serverTime);
  }

  /** The server reports a finished product a little late. */
  isFinished(item: ProductQueueItem): boolean {
    return item.state === FINISHED || (item.productTime > 0 && this.left(item) <= 0);
  }

  /** The extra yield from the level of the building and from the staff. */
  extra(product: Product): number {
    return extraYield(product, this.#level?.yieldPercentage ?? 0, this.gain);
  }

  get #level(): Tables['BuildingLevel'] | undefined {
    return game.SceneManager.getBuildingLevelTable(this.building.buildingId, this.building.level);
  }
}

export const linesOf = (building: BuildingInfo): Line[] =>
  building.table.produceLineList.map((id) => new Line(building, id));

export const productRow = (id: number): Product => game.JsonTool.getExcelData('ProductsCostCfg', id) as Product;

export const productName = ({ itemId }: Product): string => nameOf(game.JsonTool.getExcelData('ItemCfg', itemId));

export function headOf(table: Partial<Tables['Card']> | Partial<Tables['TempCardCfg']>): string {
  const head =
    'headId' in table
      ? table.headId
      : game.JsonTool.getExcelData('CardResource', (table as Partial<Tables['Card']>).resId ?? 0)?.head;
  return portrait(head);
}
