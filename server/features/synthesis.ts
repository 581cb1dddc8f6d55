import { random } from '../../src/engine/random.ts';
import type { CombinationInfo, CostInfo } from '../../src/net/proto.gen.ts';
import { nextDay, nextWeek } from '../../src/rules/days.ts';
import { drawByWeight } from '../../src/rules/drops.ts';
import { DIRECT, isOpenTab, isWithinLimit, LIMIT, outcomes } from '../../src/rules/synthesis.ts';
import { type Thing, things } from '../../src/rules/things.ts';
import { total } from '../../src/rules/total.ts';
import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import { find, row } from '../turn/tables.ts';

declare module '../turn/role.ts' {
  interface Role {
    /** How often the player has made each recipe, in the period of its limit. */
    makings: CombinationInfo[];
  }
}

/** Draws one of the possible products by their chances. */
function draw(recipe: Parameters<typeof outcomes>[0], materials: readonly Thing[]): Thing {
  const all = outcomes(recipe, materials, (id) => find('CombinationRelatedCfg', id));
  const chances = all.map(({ chance }) => chance);
  return drawByWeight(all, chances, random) ?? all.at(-1) ?? refuse('not there', 'nothing comes of it');
}

/** The materials in a request, or a refusal if they aren't allowed or aren't complete. */
function checked({ putType, putId, maxPutCount }: Parameters<typeof isWithinLimit>[0], put: readonly CostInfo[]) {
  const isAllowed = ({ type, id, count }: CostInfo) =>
    count > 0 && putId.some((allowed, i) => allowed === id && putType[i] === type);
  if (!put.every(isAllowed) || total(put, ({ count }) => count) !== maxPutCount) refuse('not now');
  return put.map(({ type: kind, id, count }) => ({ kind, id, count }));
}

/** Recipes that make things out of others. */
export const synthesis: Feature = {
  role: () => ({ makings: [] }),
  tells: { S2C_PushCombinationRecord: ({ role }) => ({ combination_record_list: role.makings }) },

  answers: {
    C2S_CombinationRequest({ role, now, pay, reward, send }, request) {
      const tab = row('CombinationTabCfg', request.combination_tab_cfg_id);
      const recipe = row('CombinationCfg', request.combination_cfg_id);
      if (!tab.combination.includes(recipe.id) || !isOpenTab(tab, now * 1000)) refuse('not there');
      const made = role.makings.find(({ combination_cfg_id }) => combination_cfg_id === recipe.id);
      const making = made ?? { combination_cfg_id: recipe.id, count: 0 };
      if (!isWithinLimit(recipe, making.count)) refuse('no more today');
      if (recipe.combinationType === DIRECT) {
        pay(things(recipe.costType, recipe.costId, recipe.costCount));
        reward(things(recipe.rewardType, recipe.rewardId, recipe.rewardCount));
      } else {
        const materials = checked(recipe, request.materials_info);
        pay(materials);
        reward([draw(recipe, materials)]);
      }
      making.count++;
      if (!made) role.makings.push(making);
      send('S2C_CombinationRequest', { combination_info: making });
    },
  },

  hears: {
    newDay({ role, now, send }) {
      const isMonday = nextWeek((now - 1) * 1000) < nextDay(now * 1000);
      const ended: number[] = isMonday ? [LIMIT.day, LIMIT.week] : [LIMIT.day];
      const isOver = ({ combination_cfg_id: id }: CombinationInfo) =>
        ended.includes(find('CombinationCfg', id)?.limitType ?? 0);
      if (!role.makings.some(isOver)) return;
      role.makings = role.makings.filter((making) => !isOver(making));
      send('S2C_PushCombinationRecord', { combination_record_list: role.makings });
    },
  },
};
