import { expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { Node } from '../../src/engine/index.ts';
import { TownLayer } from '../../src/map/TownLayer.ts';
import { arrive, build, ground, rebuild, town } from './living.ts';

test('the map opens on the buildings, and a point leads to its cell at any position and zoom', async () => {
  await arrive();
  const map = ground();
  expect([map.x, map.y, map.scale.x]).toEqual([-1274, -108, 0.62]);
  for (const [scale, x, y] of [
    [0.591, 1500, 900],
    [0.75, 2000, 1000],
    [3, 9000, 4000],
  ] as const) {
    town().getDragHandler().setScale(scale, { x, y });
    for (const cell of [
      { x: 0, y: 0 },
      { x: 38, y: 43 },
      { x: 111, y: 127 },
    ]) {
      const point = town().getWorldPositionByGrid(cell.x, cell.y);
      expect(town().getGridPositionByWorld(point)).toEqual(cell);
    }
  }
  expect(town().screenToGrid({ x: 7710, y: 45 })).toEqual({ x: 0, y: 0 });
  expect(town().screenToGrid({ x: 0, y: 0 })).toEqual({ x: -1, y: -1 });
  expect(town().getGridPositionByWorld({ x: -9999, y: 0 })).toEqual({ x: 0, y: 0 });
});

test('a building stands on its front corner and covers the cells behind it', async () => {
  const player = await arrive();
  await rebuild(player, (role) => {
    role.terrains = [1003];
    build(role, 1008, 38, 43);
  });
  const building = town().getBuildingByDataId(1008);
  const { name, x, y, zOrder } = building?.sprite ?? {};
  expect([name, x, y, zOrder]).toEqual(['building38,43', 7380, 2490, 78]);
  const covered = [35, 36, 37, 38, 39].flatMap((x) =>
    [40, 41, 42, 43, 44].filter((y) => town().getBuildingByGrid(x, y) === building).map((y) => [x, y]),
  );
  expect(covered).toEqual([36, 37, 38].flatMap((x) => [41, 42, 43].map((y) => [x, y])));
  expect(town().getAStar().grid[37]?.[42]?.walkable).toBe(false);
});

test('plots open one after the other, and free ground for building and walking', async () => {
  const player = await arrive();
  const open = (unlock_terrain_id_list: number[]) => {
    player.servers.game.say('S2C_TerrainUnlock', { unlock_terrain_id_list });
    return player.wait(0);
  };
  await open([1005]);
  const mud = () => town().getGridRoot().parentNode?.child('MudBuilding_38_43');
  const free = () => [town().isSinglePositionValid(37, 42), town().getAStar().grid[37]?.[42]?.walkable];
  expect(game.SceneManager.getUnlockTerrainList()).toEqual([1005, 1001, 1002]);
  const button = () => [town().getUnlockButton()?.name, town().getUnlockButton()?.parentNode?.name];
  expect(button()).toEqual(['TerrainUnlockButton_1003', 'MudBuilding_38_43']);
  expect(free()).toEqual([false, false]);
  await open([1005, 1003]);
  expect(button()).toEqual(['TerrainUnlockButton_1004', 'MudBuilding_26_37']);
  expect(mud()?.name).toBeUndefined();
  expect(free()).toEqual([true, true]);
});

test('there is one map, below every panel', async () => {
  await arrive();
  expect(game.BuildingManager.initHomeSenceView() === town().getViewRoot()).toBe(true);
  const layers = game.Main.canvas.nodes.map(({ name }) => name);
  expect([layers[0], layers.lastIndexOf('HomeViewRoot')]).toEqual(['HomeViewRoot', 0]);
});

test('people on the map are sorted even if something was destroyed since the last frame', () => {
  const layer = new TownLayer();
  const walker = layer.add(new Node());
  const other = layer.add(new Node());
  layer.collectRenderables({} as never, {} as never, null as never);
  other.destroy();
  walker.zOrder = 1;
  expect(layer.nodes).toEqual([walker]);
});
