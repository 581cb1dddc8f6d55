import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { BuildingInfoMessage, ProduceLineInfo, ProduceQueueInfo } from '../../net/proto.gen.ts';
import { THEATRE } from '../../rules/buildingKinds.ts';
import { FINISHED, PRODUCING, speedOf, WAITING, type Worker, yieldOf } from '../../rules/production.ts';
import { buildingScore } from '../../rules/scores.ts';
import { timeLeft } from '../../rules/speedUp.ts';
import { total } from '../../rules/total.ts';
import { tables } from '../cards/tables.ts';

/** A building of the player's town. Times are milliseconds. */
export interface BuildingInfo {
  /** Tells two buildings of one kind apart. */
  readonly id: number;
  readonly buildingId: number;
  /** The cell of its front corner; -1 where the server and the data name none. */
  readonly gridPos: { readonly x: number; readonly y: number };
  /** During an upgrade this is still the old level. */
  readonly level: number;
  readonly score: number;
  /** 0 standing, 1 under construction, 2 upgrading. */
  readonly state: number;
  readonly buildTime: number;
  /** The part of the construction that was skipped. */
  readonly buildSpeedUpTime: number;
  /** Repaired. */
  readonly fixed: boolean;
  readonly table: Tables['Building'];
  /** Levels whose reward was taken. */
  readonly rewardRecord: readonly number[];
  readonly productionLine: readonly ProductionLine[];
  /** Its place on its rank board; 0 for none. */
  readonly buildingRanking: number;
  readonly buildingRankScore: number;
  readonly globalBuildingParams: number;
  readonly lastReceiveTime: number;
  /** The player wants its production sped up without being asked each time. */
  readonly isSpeedUp?: boolean;
}

export interface ProductionLine {
  /** Its row in "BuildingProduceLine". */
  readonly id: number;
  /** Places bought beyond the first ones. */
  readonly queueCount: number;
  readonly cardList: readonly StationedCard[];
  /** The part of a product's time that the staff saves. */
  readonly cardSpeedUpPer: number;
  /** The part that the staff adds to the yield. */
  readonly yieldPercentage: number;
  /** First the products in work, then the waiting ones, then the finished ones. */
  readonly productQueue: readonly ProductQueueItem[];
}

export interface StationedCard {
  /** A row of "Card", or of "TempCardCfg" for one that was hired. */
  readonly id: number;
  readonly isHired: boolean;
}

export interface ProductQueueItem {
  readonly id: number;
  /** Its row in "ProductsCostCfg". */
  readonly productId: number;
  /** When the work on it began; 0 while it waits. */
  readonly productTime: number;
  readonly state: number;
  readonly createTime: number;
  readonly speedUpTime: number;
}

/** The theatre lies in ruins at first. */
export const isRuin = ({ buildingId, fixed }: BuildingInfo): boolean => buildingId === THEATRE && !fixed;

const queueOrder = [PRODUCING, WAITING, FINISHED];

/** The building that a message describes; nothing for a kind that the data don't know. */
export function buildingInfo(message: BuildingInfoMessage): BuildingInfo | undefined {
  const table = game.JsonTool.getExcelData('Building', message.building_id);
  if (!table) return;
  const level = game.SceneManager.getBuildingLevelTable(message.building_id, message.level);
  return {
    id: message.building_seq_id,
    buildingId: message.building_id,
    gridPos: positionOf(message),
    level: message.level,
    score: buildingScore(table, level),
    state: message.state,
    buildTime: message.build_time * 1000,
    buildSpeedUpTime: message.speed_up_time * 1000,
    fixed: message.fixed,
    table,
    rewardRecord: message.reward_record,
    productionLine: message.produce_line.map(lineOf),
    buildingRanking: message.building_ranking,
    buildingRankScore: message.building_ranking_score,
    globalBuildingParams: message.global_building_params,
    lastReceiveTime: message.last_receive_time * 1000,
  };
}

const coordinate = (value = 0): number => (value > 0 ? value : -1);

/** Buildings that stand there from the start have their place in the data. */
function positionOf({ building_id, location }: BuildingInfoMessage): BuildingInfo['gridPos'] {
  const [x, y] = [coordinate(location?.x), coordinate(location?.y)];
  const start = Math.min(x, y) < 0 ? game.JsonTool.findRow('BuildingInit', building_id) : undefined;
  return start ? { x: start.x, y: start.y } : { x, y };
}

function lineOf(message: ProduceLineInfo): ProductionLine {
  const cardList = message.stationed_card_list.map(({ card_id: id, is_hire: isHired }) => ({ id, isHired }));
  const workers = cardList.map(workerOf);
  return {
    id: message.produce_line_id,
    queueCount: message.queue_count,
    cardList,
    cardSpeedUpPer: total(workers, (worker) => speedOf(tables, worker)),
    yieldPercentage: total(workers, (worker) => yieldOf(tables, worker)),
    productQueue: message.produce_queue
      .map(queueItem)
      .sort((a, b) => queueOrder.indexOf(a.state) - queueOrder.indexOf(b.state) || a.createTime - b.createTime),
  };
}

/** Hired staff has neither level nor stars. */
function workerOf(card: StationedCard): Worker {
  if (card.isHired) return card;
  const { level, star } = game.CardManager.getCard(card.id);
  return { ...card, level, star };
}

function queueItem(message: ProduceQueueInfo): ProductQueueItem {
  const item = {
    id: message.produce_seq_id,
    productId: message.products_id,
    productTime: message.produce_time * 1000,
    state: message.produce_state,
    createTime: message.create_time * 1000,
    speedUpTime: message.speed_up_time * 1000,
  };
  return isFinished(item) ? { ...item, state: FINISHED } : item;
}

/** The server reports finished products only now and then. The time that the staff saves is left to the countdowns. */
function isFinished({ productId, productTime: start, speedUpTime: skipped }: ProductQueueItem): boolean {
  if (!start) return false;
  const product = game.JsonTool.getExcelData('ProductsCostCfg', productId);
  if (!product) return false;
  return timeLeft({ total: product.time * 1000, start, skipped }, game.ServerTimeManager.serverTime) <= 0;
}
