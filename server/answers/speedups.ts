import type { CostInfo } from '../../src/net/proto.gen.ts';
import { isOnlyOf, workTime } from '../../src/rules/buildings.ts';
import { GEM_TIME, ITEM_TIME, SPEED_UP_ITEM, timeLeft } from '../../src/rules/speedUp.ts';
import { CURRENCY, GEMS, ITEM } from '../../src/rules/things.ts';
import { refuse } from '../refusal.ts';
import { find, row } from '../tables.ts';
import type { Answering, Turn } from '../turn.ts';

/** So many speed-up items, or gems. */
interface Offer {
  readonly count: number;
  readonly use_currency: boolean;
}

/** Takes the price of skipping some of the seconds that are left, but no more than there is use for. */
function skip({ pay }: Turn, left: number, { count, use_currency }: Offer): { seconds: number; cost_info: CostInfo } {
  if (left <= 0 || count < 1) refuse('not now');
  const [type, id, ms] = use_currency ? [CURRENCY, GEMS, GEM_TIME] : [ITEM, SPEED_UP_ITEM, ITEM_TIME];
  const each = ms / 1000;
  const spent = Math.min(count, Math.ceil(left / each));
  pay([{ kind: type, id, count: spent }]);
  return { seconds: Math.min(left, spent * each), cost_info: { type, id, count: spent } };
}

/** Nothing of this kind is under way. */
const idle = () => refuse('not there');

/** What players want to be done sooner. */
export const speedups: Answering = {
  C2S_BuildingSpeedUp(turn, { building_seq_id, upgrade, ...offer }) {
    const { role, now, send } = turn;
    const building = role.buildings.find((one) => one.building_seq_id === building_seq_id) ?? refuse('not there');
    const { building_id, level, state, build_time: start, speed_up_time: skipped } = building;
    if (state !== (upgrade ? 2 : 1)) refuse('not now');
    const table = row('Building', building_id);
    const second = role.careers.find(({ sort }) => sort === 2)?.profession;
    const total = workTime(state, table, find('BuildingLevel', building_id * 1000 + level), isOnlyOf(second, table));
    const { seconds, cost_info } = skip(turn, timeLeft({ total: total ?? 0, start, skipped }, now), offer);
    building.speed_up_time += seconds;
    send('S2C_BuildingSpeedUp', { building_info: building, cost_info });
  },

  C2S_SpeedUpProduction: idle,
  C2S_CargoShipSpeedup: idle,
  C2S_LearnSpeedUp: idle,
  C2S_BountyTaskSpeedup: idle,
};
