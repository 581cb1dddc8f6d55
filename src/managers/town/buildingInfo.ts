import { game } from '../../core/game.ts';
import type { BuildingInfoMessage, ProduceLineInfo, ProduceQueueInfo } from '../../net/proto.gen.ts';
import { THEATRE } from '../../rules/buildingKinds.ts';
import { workTime } from '../../rules/buildings.ts';
import { FINISHED, PRODUCING, speedOf, WAITING, type Worker, yieldOf } from '../../rules/production.ts';
import { buildingScore } from '../../rules/scores.ts';
import { type Timer, timeLeft } from '../../rules/speedUp.ts';
import { total } from '../../rules/total.ts';
import { tables } from '../cards/tables.ts';

// Times in these records are milliseconds.

/** A card of the staff: a row of "Card", or of "TempCardCfg" for one that was hired. */
export interface StationedCard {
  readonly id: number;
  readonly isHired: boolean;
}

/** The theatre lies in ruins at first. */
export const isRuin = ({ buildingId, fixed }: BuildingInfo): boolean => buildingId === THEATRE && !fixed;

const queueOrder = [PRODUCING, WAITING, FINISHED];

/** A building of the player's town; nothing for a kind that the data don't know. */
export function buildingInfo(message: BuildingInfoMessage) {
  const table = game.JsonTool.getExcelData('Building', message.building_id);
  if (!table) return;
  const level = game.SceneManager.getBuildingLevelTable(message.building_id, message.level);
  return {
    /** Tells two buildings of one kind apart. */
    id: message.building_seq_id,
    buildingId: message.building_id,
    gridPos: positionOf(message),
    /** During an upgrade this is still the old level. */
    level: message.level,
    score: buildingScore(table, level),
    /** 0 standing, 1 under construction, 2 upgrading. */
    state: message.state,
    buildTime: message.build_time * 1000,
    /** The part of the construction that was skipped. */
    buildSpeedUpTime: message.speed_up_time * 1000,
    /** Repaired. */
    fixed: message.fixed,
    table,
    /** Levels whose reward was taken. */
    rewardRecord: message.reward_record,
    productionLine: message.produce_line.map(lineOf),
    /** Its place on its rank board; 0 for none. */
    buildingRanking: message.building_ranking,
    buildingRankScore: message.building_ranking_score,
    globalBuildingParams: message.global_building_params,
    lastReceiveTime: message.last_receive_time * 1000,
  };
}

export interface BuildingInfo extends Readonly<NonNullable<ReturnType<typeof buildingInfo>>> {
  /** The player wants its production sped up without being asked each time. */
  readonly isSpeedUp?: boolean;
}

/** The construction or upgrade of a building; undefined while nobody works there. */
export function workOn({ buildingId, level, state, table, ...building }: BuildingInfo): Timer | undefined {
  const step = game.SceneManager.getBuildingLevelTable(buildingId, level);
  const seconds = workTime(state, table, step, game.BuildingManager.isSeconeCareerBuilding(buildingId));
  if (seconds === undefined) return;
  return { total: seconds * 1000, start: building.buildTime, skipped: building.buildSpeedUpTime };
}

/** The work on a building is over, and only its ribbon is left to cut. */
export function awaitsRibbon(building: BuildingInfo): boolean {
  const work = workOn(building);
  return !!work && timeLeft(work, game.ServerTimeManager.serverTime) <= 0;
}

/** The number of products that wait to be collected. */
export const finishedIn = ({ productionLine }: BuildingInfo): number =>
  productionLine.flatMap((line) => line.productQueue).filter(({ state }) => state === FINISHED).length;

const coordinate = (value = 0): number => (value > 0 ? value : -1);

/**
 * The cell of its front corner; -1 where the server and the data name none. Buildings that stand there from the start
 * have their place in the data.
 */
function positionOf({ building_id, location }: BuildingInfoMessage): { readonly x: number; readonly y: number } {
  const [x, y] = [coordinate(location?.x), coordinate(location?.y)];
  const start = Math.min(x, y) < 0 ? game.JsonTool.findRow('BuildingInit', building_id) : undefined;
  return start ? { x: start.x, y: start.y } : { x, y };
}

function lineOf(message: ProduceLineInfo) {
  const cardList = message.stationed_card_list.map(
    ({ card_id: id, is_hire: isHired }): StationedCard => ({ id, isHired }),
  );
  const workers = cardList.map(workerOf);
  return {
    /** Its row in "BuildingProduceLine". */
    id: message.produce_line_id,
    /** Places bought beyond the first ones. */
    queueCount: message.queue_count,
    cardList,
    /** The part of a product's time that the staff saves, and the part that it adds to the yield. */
    cardSpeedUpPer: total(workers, (worker) => speedOf(tables, worker)),
    yieldPercentage: total(workers, (worker) => yieldOf(tables, worker)),
    /** First the products in work, then the waiting ones, then the finished ones. */
    productQueue: message.produce_queue
      .map(queueItem)
      .sort((a, b) => queueOrder.indexOf(a.state) - queueOrder.indexOf(b.state) || a.createTime - b.createTime),
  };
}

export type ProductionLine = Readonly<ReturnType<typeof lineOf>>;

/** Hired staff has neither level nor stars. */
function workerOf(card: StationedCard): Worker {
  if (card.isHired) return card;
  const { level, star } = game.CardManager.getCard(card.id);
  return { ...card, level, star };
}

const queueItem = (message: ProduceQueueInfo) => ({
  id: message.produce_seq_id,
  /** Its row in "ProductsCostCfg". */
  productId: message.products_id,
  /** When the work on it began; 0 while it waits. */
  productTime: message.produce_time * 1000,
  state: isFinished(message) ? FINISHED : message.produce_state,
  createTime: message.create_time * 1000,
  speedUpTime: message.speed_up_time * 1000,
});

export type ProductQueueItem = Readonly<ReturnType<typeof queueItem>>;

/** The server reports finished products only now and then. The time that the staff saves is left to the countdowns. */
function isFinished({ products_id, produce_time, speed_up_time }: ProduceQueueInfo): boolean {
  const product = produce_time && game.JsonTool.getExcelData('ProductsCostCfg', products_id);
  if (!product) return false;
  const timer = { total: product.time * 1000, start: produce_time * 1000, skipped: speed_up_time * 1000 };
  return timeLeft(timer, game.ServerTimeManager.serverTime) <= 0;
}
