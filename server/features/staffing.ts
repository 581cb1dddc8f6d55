import type { BuildingInfoMessage, CardHireInfo, CardInfoMessage, Requests } from '../../src/net/proto.gen.ts';
import { levelId } from '../../src/rules/buildings.ts';
import { priceOf } from '../../src/rules/prices.ts';
import { inWork, siteAt, sitesOf, weigh } from '../rules/productionLines.ts';
import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { find, row } from '../turn/tables.ts';
import { hire } from './cards.ts';

/** The type of helpers that can be hired; the others are given. */
const FOR_HIRE = 1;

type Where = Requests['C2S_CardStationed'];

/** The record of a card or helper. */
function workerAt({ cards, hires }: Role, { card_id, hire_stationed }: Where): CardInfoMessage | CardHireInfo {
  const staff: readonly (CardInfoMessage | CardHireInfo)[] = hire_stationed ? hires : cards;
  return staff.find((worker) => worker.card_id === card_id) ?? refuse(hire_stationed ? 'helper has left' : 'not there');
}

/** Cards need a trade of the building; helpers may work everywhere. */
function mayWork({ building_id, level }: BuildingInfoMessage, { card_id, hire_stationed }: Where): void {
  const trade = row(hire_stationed ? 'TempCardCfg' : 'Card', card_id);
  if ('career' in trade && !row('Building', building_id).cardCareer.includes(trade.career)) refuse('not there');
  if (!find('BuildingLevel', levelId(building_id, level))?.cardCount) refuse('not open yet');
}

/** The next helper whose time ends. */
const nextToLeave = ({ hires }: Role): CardHireInfo | undefined =>
  [...hires].sort((a, b) => a.expired_time - b.expired_time)[0];

/** The staff on production lines, and hired helpers. */
export const staffing: Feature = {
  due: [
    {
      when: (role) => nextToLeave(role)?.expired_time,
      happen({ role, send }) {
        const helper = nextToLeave(role);
        if (!helper) return;
        role.hires.splice(role.hires.indexOf(helper), 1);
        for (const { building, line } of sitesOf(role)) {
          const at = line.stationed_card_list.findIndex((one) => one.is_hire && one.card_id === helper.card_id);
          if (at < 0) continue;
          line.stationed_card_list.splice(at, 1);
          weigh(role, line);
          send('S2C_PushBuildingInfo', { building_info: [building] });
        }
      },
    },
  ],

  answers: {
    C2S_CardStationed({ role, send }, where) {
      const { building, line } = siteAt(role, where);
      const worker = workerAt(role, where);
      if (worker.stationed_building || worker.bounty_task_id) refuse('busy');
      mayWork(building, where);
      if (line.stationed_card_list.length >= row('BuildingProduceLine', line.produce_line_id).cardCount) refuse('full');
      worker.stationed_building = building.building_seq_id;
      worker.produce_line_id = line.produce_line_id;
      line.stationed_card_list.push({ card_id: where.card_id, is_hire: where.hire_stationed });
      weigh(role, line);
      send('S2C_CardStationed', { building_info: building });
    },

    C2S_CardStationedCancel({ role, send }, where) {
      const { building, line } = siteAt(role, where);
      const { card_id, hire_stationed } = where;
      const worker = workerAt(role, where);
      const at = line.stationed_card_list.findIndex((one) => one.card_id === card_id && one.is_hire === hire_stationed);
      if (at < 0) refuse('not there');
      if (inWork(line)) refuse('busy');
      line.stationed_card_list.splice(at, 1);
      Object.assign(worker, { stationed_building: 0, produce_line_id: 0 });
      weigh(role, line);
      send('S2C_CardStationedCancel', { building_info: building });
    },

    C2S_CardHire({ role, now, pay, send }, { card_id }) {
      const helper = row('TempCardCfg', card_id);
      if (helper.tempType !== FOR_HIRE) refuse('not there');
      if (role.hires.some((one) => one.card_id === card_id)) refuse('already taken');
      pay(priceOf(helper));
      hire(role, card_id, now);
      send('S2C_CardHire', { card_hire_info: role.hires.filter((one) => one.card_id === card_id) });
    },
  },

  /** Cards with new skills work faster from now on. */
  settles({ role, send }) {
    const changed = sitesOf(role).filter(({ line }) => weigh(role, line));
    const building_info = [...new Set(changed.map(({ building }) => building))];
    if (building_info.length) send('S2C_PushBuildingInfo', { building_info });
  },
};
