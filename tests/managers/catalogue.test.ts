import { expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { startManagers, tell } from './startManagers.ts';

/** Costs this many coins, of which the player has 100, and opens at a level; the player is at level 5. */
const kind = (id: number, { coins = 0, level = 1, ...more }) => ({
  id,
  type: 1,
  unlock: 1,
  listOrder: 100 - id,
  careerId: [101],
  prePositionBuilding: [],
  functionType: [1],
  functionParam: [level],
  costType: coins ? [1] : [],
  costId: coins ? [102] : [],
  costCount: coins ? [coins] : [],
  ...more,
});

test('what can be built now comes first, then what is too expensive, locked, or of another craft', async () => {
  await startManagers({
    CurrencyCfg: [{ id: 102 }],
    BuildingLevel: [],
    RoleLevelCfg: [{ id: 5 }],
    Building: [
      kind(1, { careerId: [102] }),
      kind(2, { level: 6 }),
      kind(3, { prePositionBuilding: [99] }),
      kind(4, { coins: 101 }),
      kind(5, { coins: 100, level: 3 }),
      kind(6, { coins: 100, level: 2 }),
      kind(7, { level: 2 }),
      kind(8, { functionType: [], functionParam: [] }),
      kind(9, { unlock: 0 }),
      kind(10, {}),
      kind(11, { type: 3 }),
    ],
  });
  tell('S2C_RoleCurrencyInfo', { currency_list: [{ currency_id: 102, currency_count: 100 }] });
  tell('S2C_RoleInfoResponse', { level: 5 });
  tell('S2C_PushProfessionInfo', { profession_info: [{ profession: 101, sort: 1 }] });
  tell('S2C_PushSceneInfo', { building_info: [{ building_seq_id: 1, building_id: 10, state: 1 }] });
  const ids = (type?: number) => game.BuildingManager.initBuildingByType(type).map(({ id }) => id);
  expect(ids(1)).toEqual([8, 7, 6, 5, 4, 3, 2, 1]);
  expect(ids()).toContain(11);
});
