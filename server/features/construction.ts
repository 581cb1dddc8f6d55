import type { BuildingInfoMessage } from '../../src/net/proto.gen.ts';
import { isOnlyOf, levelId, STANDING, UNDER_CONSTRUCTION, UPGRADING, workTime } from '../../src/rules/buildings.ts';
import { meetsAll } from '../../src/rules/conditions.ts';
import { careerPrice } from '../../src/rules/prices.ts';
import { timeLeft } from '../../src/rules/speedUp.ts';
import { isFree } from '../rules/land.ts';
import { buildingAt } from '../rules/productionLines.ts';
import { skip } from '../rules/speedUp.ts';
import { EARLY, type Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { standing } from '../turn/standing.ts';
import { find, row } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { addBuilding } from './buildings.ts';

/** Whether a type of building belongs only to the player's second career, with prices and times of its own. */
const isSecond = ({ careers }: Role, building_id: number): boolean =>
  isOnlyOf(careers.find(({ sort }) => sort === 2)?.profession, row('Building', building_id));

/** Whether some building can be upgraded, or is being upgraded. When all are too high, the player has to rise first. */
export function canUpgrade(role: Role): boolean {
  const player = standing(role);
  return role.buildings.some(({ building_id, level, state }) => {
    const step = levelId(building_id, level);
    return state === UPGRADING || (!!find('BuildingLevel', step + 1) && meetsAll(player, row('BuildingLevel', step)));
  });
}

/** Seconds until the work is finished. */
export function workLeft({ role, now }: Turn, building: BuildingInfoMessage): number {
  const { building_id, level, state, build_time: start, speed_up_time: skipped } = building;
  const step = find('BuildingLevel', levelId(building_id, level));
  const total = workTime(state, row('Building', building_id), step, isSecond(role, building_id)) ?? 0;
  return timeLeft({ total, start, skipped }, now);
}

/** The building with unfinished work: its construction, or an upgrade. */
function siteAt({ buildings }: Role, id: number, isUpgrade: boolean): BuildingInfoMessage {
  const building = buildings.find(({ building_seq_id }) => building_seq_id === id);
  if (!building) return refuse('not there', `no building ${id}`);
  if (building.state !== (isUpgrade ? UPGRADING : UNDER_CONSTRUCTION)) refuse('not now');
  return building;
}

/** Begins the work. Work without a duration is finished at once. */
function begin(turn: Turn, building: BuildingInfoMessage, state: number): void {
  Object.assign(building, { state, build_time: turn.now, speed_up_time: 0 });
  if (workLeft(turn, building) <= 0) finish(turn, building);
}

function finish({ now, did }: Turn, building: BuildingInfoMessage): void {
  if (building.state === UPGRADING) building.level++;
  // The idle reward of a new building begins now.
  else building.last_receive_time = now;
  building.state = STANDING;
  did('upgrade', building.building_id, building.level);
}

/** Constructions and upgrades. */
export const construction: Feature = {
  answers: {
    C2S_BuildingConstruction(turn, { building_id, location }) {
      const { role, need, pay, send } = turn;
      const kind = row('Building', building_id);
      const stands = (kinds: readonly number[]) => role.buildings.some((one) => kinds.includes(one.building_id));
      if (!kind.unlock) refuse('not there');
      if (stands([building_id])) refuse('already taken');
      if (!role.careers.some(({ profession }) => kind.careerId.includes(profession))) refuse('not open yet');
      if (kind.prePositionBuilding.length && !stands(kind.prePositionBuilding)) refuse('not open yet');
      need(kind);
      if (!location || !isFree(role, building_id, location)) return refuse('full');
      pay(careerPrice(kind, isSecond(role, building_id)));
      const building = addBuilding(role, building_id, location);
      begin(turn, building, UNDER_CONSTRUCTION);
      send('S2C_BuildingConstruction', { building_info: building });
    },

    C2S_BuildingUpLevel(turn, { building_seq_id }) {
      const { role, need, pay, send } = turn;
      const building = buildingAt(role, building_seq_id);
      if (building.state !== STANDING || !building.fixed) refuse('not now');
      const step = row('BuildingLevel', levelId(building.building_id, building.level));
      row('BuildingLevel', step.id + 1);
      need(step);
      pay(careerPrice(step, isSecond(role, building.building_id)));
      begin(turn, building, UPGRADING);
      send('S2C_BuildingUpLevel', { building_info: building });
    },

    /** The player cuts the ribbon of a finished building. */
    C2S_ConstructionStop(turn, { building_seq_id, upgrade }) {
      const building = siteAt(turn.role, building_seq_id, upgrade);
      if (workLeft(turn, building) > EARLY) refuse('not ready');
      finish(turn, building);
      turn.send('S2C_ConstructionStop', { building_info: building });
    },

    C2S_BuildingSpeedUp(turn, { building_seq_id, upgrade, ...offer }) {
      const building = siteAt(turn.role, building_seq_id, upgrade);
      const { seconds, cost_info } = skip(turn, workLeft(turn, building), offer);
      building.speed_up_time += seconds;
      turn.send('S2C_BuildingSpeedUp', { building_info: building, cost_info });
    },
  },
};
