import { random } from '../../src/engine/random.ts';
import type { BuildingInfoMessage, ProduceLineInfo, ProduceQueueInfo } from '../../src/net/proto.gen.ts';
import { levelId } from '../../src/rules/buildings.ts';
import { priceOf } from '../../src/rules/prices.ts';
import { BY_RECIPE, capacityOf, extraYield, FINISHED, harvest, placesOf, WAITING } from '../../src/rules/production.ts';
import { item as things } from '../../src/rules/things.ts';
import {
  buildingAt,
  endOf,
  finish,
  gainsOf,
  goOn,
  inWork,
  newLine,
  siteAt,
  sitesOf,
} from '../rules/productionLines.ts';
import { skip } from '../rules/speedUp.ts';
import { EARLY, type Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import * as tables from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { hasRoom, isStored } from './items.ts';

const { find, row, rows } = tables;

/** The next line with a finished product, and the time. */
function nextEnd(role: Role) {
  const ends = sitesOf(role).flatMap((site) => {
    const time = endOf(role, site.line);
    return time === undefined ? [] : { ...site, time };
  });
  return ends.sort((a, b) => a.time - b.time)[0];
}

/** Seconds until the product in work is finished. */
const doneIn = ({ role, now }: Turn, line: ProduceLineInfo): number => (endOf(role, line) ?? now) - now;

function mayMake({ role, need }: Turn, product: number): void {
  const { productsType, recipeId, ...conditions } = row('ProductsCostCfg', product);
  if (productsType !== BY_RECIPE) return need(conditions);
  const isKnown = role.recipes.some((recipe) => recipe.time > 0 && recipeId.includes(recipe.recipe_id));
  if (recipeId.length && !isKnown) refuse('not open yet');
}

/** Collects a finished product if there is room for it. Returns whether it did. */
function take(turn: Turn, building: BuildingInfoMessage, line: ProduceLineInfo, item: ProduceQueueInfo): boolean {
  const { role, reward, did } = turn;
  const product = row('ProductsCostCfg', item.products_id);
  if (isStored(product.itemId) && !hasRoom(role)) return false;
  const byLevel = find('BuildingLevel', levelId(building.building_id, building.level))?.yieldPercentage ?? 0;
  const count = harvest(product, extraYield(product, byLevel, gainsOf(role, line).extra), random);
  line.produce_queue.splice(line.produce_queue.indexOf(item), 1);
  reward(things(product.itemId, count));
  did('harvest', product.id, count, building.building_id);
  return true;
}

/** The production lines of the player's buildings. */
export const production: Feature = {
  due: [
    {
      when: (role) => nextEnd(role)?.time,
      happen({ role, now, send }) {
        const next = nextEnd(role);
        if (!next) return;
        finish(next.line, now);
        send('S2C_PushBuildingInfo', { building_info: [next.building] });
      },
    },
  ],

  answers: {
    C2S_ProductProduction(turn, { products_id, ...where }) {
      const { role, now, pay, send } = turn;
      const { building, line } = siteAt(role, where);
      const product = row('ProductsCostCfg', products_id);
      if (!row('Building', building.building_id).productList.includes(products_id)) refuse('not there');
      const [worker] = line.stationed_card_list;
      if (!worker) return refuse('nobody works here');
      if (capacityOf(tables, { id: worker.card_id, isHired: worker.is_hire }) < product.productsDifficulty)
        refuse('not open yet');
      mayMake(turn, products_id);
      const places = placesOf(row('BuildingProduceLine', line.produce_line_id), line.queue_count);
      if (line.produce_queue.length >= places) refuse('full');
      pay(priceOf(product));
      const last = Math.max(
        0,
        ...building.produce_line.flatMap((one) => one.produce_queue.map((item) => item.produce_seq_id)),
      );
      const item = { produce_seq_id: last + 1, products_id, produce_state: WAITING, create_time: now };
      line.produce_queue.push(whole<ProduceQueueInfo>('ProduceQueueInfo', item));
      goOn(line, now);
      send('S2C_ProductProduction', { building_info: building });
    },

    C2S_ProductHarvest(turn, { building_seq_id, produce_seq_id, produce_line_id }) {
      const building = buildingAt(turn.role, building_seq_id);
      const lines = building.produce_line.filter(
        (line) => !produce_line_id || line.produce_line_id === produce_line_id,
      );
      for (const line of lines) if (doneIn(turn, line) <= EARLY) finish(line, turn.now);
      const done = lines.flatMap((line) =>
        line.produce_queue
          .filter((item) => item.produce_state === FINISHED)
          .filter((item) => !produce_seq_id || item.produce_seq_id === produce_seq_id)
          .map((item) => ({ line, item })),
      );
      if (!done.length) refuse('not ready');
      const taken = done.filter(({ line, item }) => take(turn, building, line, item));
      turn.send('S2C_ProductHarvest', { building_info: building, harvest_state: taken.length > 0 });
    },

    C2S_SpeedUpProduction(turn, { produce_seq_id, count, use_currency, ...where }) {
      const { role, now, send } = turn;
      const { building, line } = siteAt(role, where);
      const item = inWork(line);
      if (item?.produce_seq_id !== produce_seq_id) refuse('already done');
      const left = doneIn(turn, line);
      const { seconds, cost_info } = skip(turn, left, { count, use_currency });
      if (item) item.speed_up_time += seconds;
      if (seconds >= left) finish(line, now);
      send('S2C_SpeedUpProduction', { building_info: building, cost_info });
    },

    C2S_UnlockProductionQueue({ role, pay, send }, where) {
      const { building, line } = siteAt(role, where);
      const first = row('BuildingProduceLine', line.produce_line_id);
      const next = placesOf(first, line.queue_count) + 1;
      const place = rows('BuildingProduceQueue').find(
        (one) => one.produceLineId === first.id && one.queueCount === next,
      );
      pay(priceOf(place ?? refuse('not there')));
      line.queue_count++;
      send('S2C_UnlockProductionQueue', { building_info: building });
    },

    C2S_UnlockProduceLine({ role, need, pay, send }, { building_seq_id, produce_line_id }) {
      const building = buildingAt(role, building_seq_id);
      const line = row('BuildingProduceLine', produce_line_id);
      if (!row('Building', building.building_id).produceLineList.includes(line.id)) refuse('not there');
      if (building.produce_line.some((one) => one.produce_line_id === line.id)) refuse('already taken');
      need(line);
      pay(priceOf(line));
      building.produce_line.push(newLine(line.id));
      send('S2C_UnlockProduceLine', { building_info: building });
    },
  },
};
