import type { BuildingInfoMessage, ProduceLineInfo, ProduceQueueInfo } from '../../src/net/proto.gen.ts';
import { UNDER_CONSTRUCTION } from '../../src/rules/buildings.ts';
import { FINISHED, makingTime, PRODUCING, speedOf, WAITING, type Worker, yieldOf } from '../../src/rules/production.ts';
import { total } from '../../src/rules/total.ts';
import { whole } from '../turn/messages.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import * as tables from '../turn/tables.ts';

/** A production line with its building. */
export interface Site {
  readonly building: BuildingInfoMessage;
  readonly line: ProduceLineInfo;
}

const { row } = tables;

export const newLine = (id: number): ProduceLineInfo =>
  whole<ProduceLineInfo>('ProduceLineInfo', { produce_line_id: id });

/** The lines that a building has from the start: those without a price. */
export const firstLines = (building: number): ProduceLineInfo[] =>
  row('Building', building)
    .produceLineList.filter((id) => !row('BuildingProduceLine', id).costType.length)
    .map(newLine);

/** The building of a request. */
export function buildingAt(role: Role, building_seq_id: number): BuildingInfoMessage {
  const building = role.buildings.find((one) => one.building_seq_id === building_seq_id);
  if (!building) return refuse('not there', `no building ${building_seq_id}`);
  if (building.state === UNDER_CONSTRUCTION) refuse('not ready');
  return building;
}

export function siteAt(
  role: Role,
  { building_seq_id, produce_line_id }: { building_seq_id: number; produce_line_id: number },
): Site {
  const building = buildingAt(role, building_seq_id);
  const line = building.produce_line.find((one) => one.produce_line_id === produce_line_id);
  return { building, line: line ?? refuse('not there', `no line ${produce_line_id}`) };
}

export const sitesOf = ({ buildings }: Role): Site[] =>
  buildings.flatMap((building) => building.produce_line.map((line) => ({ building, line })));

// ---- the staff ----

const workersOf = ({ cards }: Role, line: ProduceLineInfo): Worker[] =>
  line.stationed_card_list.map(({ card_id: id, is_hire: isHired }) => {
    const card = cards.find(({ card_id }) => !isHired && card_id === id);
    return { id, isHired, level: card?.level, star: card?.star_level };
  });

/** The effect of a line's staff on its time and yield, as fractions. */
export function gainsOf(role: Role, line: ProduceLineInfo): { speed: number; extra: number } {
  const workers = workersOf(role, line);
  return {
    speed: total(workers, (worker) => speedOf(tables, worker)),
    extra: total(workers, (worker) => yieldOf(tables, worker)),
  };
}

/** Updates the effect of a line's staff. Returns whether it has changed. */
export function weigh(role: Role, line: ProduceLineInfo): boolean {
  const { speed, extra } = gainsOf(role, line);
  const now = { card_speed_up_percentage: Math.round(1000 * speed), yield_percentage: Math.round(1000 * extra) };
  const isNew =
    line.card_speed_up_percentage !== now.card_speed_up_percentage || line.yield_percentage !== now.yield_percentage;
  Object.assign(line, now);
  return isNew;
}

// ---- the work ----

export const inWork = ({ produce_queue }: ProduceLineInfo): ProduceQueueInfo | undefined =>
  produce_queue.find(({ produce_state }) => produce_state === PRODUCING);

/** The time at which the product in work is finished, in whole seconds. */
export function endOf(role: Role, line: ProduceLineInfo): number | undefined {
  const item = inWork(line);
  if (!item) return;
  const time = makingTime(row('ProductsCostCfg', item.products_id), gainsOf(role, line).speed);
  return Math.floor(item.produce_time + time - item.speed_up_time);
}

/** Begins the next waiting product if the line is free. */
export function goOn(line: ProduceLineInfo, now: number): void {
  const next = line.produce_queue.find(({ produce_state }) => produce_state === WAITING);
  if (next && !inWork(line)) Object.assign(next, { produce_state: PRODUCING, produce_time: now });
}

/** Finishes the product in work and begins the next one. */
export function finish(line: ProduceLineInfo, now: number): void {
  const item = inWork(line);
  if (!item) return;
  // The product stays finished, even if its staff leaves.
  const { time } = row('ProductsCostCfg', item.products_id);
  Object.assign(item, { produce_state: FINISHED, speed_up_time: Math.ceil(time - (now - item.produce_time)) });
  goOn(line, now);
}
