import { beforeEach, expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import { type Case, career, check, hour, isDue, now, startTown, tellAll, town } from './town.ts';

beforeEach(startTown);

test.each<Case>([
  [
    'a building to build',
    { ...career(), ...town({ building_id: 1002 }) },
    [[15], [15, [1]], [15, [null, 2001]]],
    // The second needs the first, the third costs too much, and the fourth belongs to another career.
    [
      [15, [2]],
      [15, [3]],
      [15, [null, 2002]],
      [15, [null, 2003]],
      [15, [null, 2004]],
      [15, [null, 1002]],
      [15, [null, 9]],
    ],
  ],
  ['a building that another one had to precede', { ...career(), ...town({ building_id: 2001 }) }, [[15, [2]]], []],
  [
    'a building to improve',
    town({ building_id: 2001 }, { building_id: 2001, level: 2 }, { building_id: 2001, level: 3 }),
    [[36, 1]],
    [
      [36, 2],
      [36, 3],
      [36, 4],
    ],
  ],
  ['a plot of land', { S2C_TerrainUnlock: { unlock_terrain_id_list: [] } }, [[28]], []],
  ['a plot that is too dear', { S2C_TerrainUnlock: { unlock_terrain_id_list: [1003] } }, [], [[28]]],
  ['no more land', { S2C_TerrainUnlock: { unlock_terrain_id_list: [1003, 1004] } }, [], [[28]]],
  ['a ribbon to cut', town({ building_id: 2001, state: 1, build_time: now - hour }), [[45]], []],
  ['a building site', town({ building_id: 2001, state: 1, build_time: now - hour + 1 }), [], [[45]]],
  [
    'a ribbon after an upgrade',
    town({ building_id: 2001, state: 2, build_time: now - 2 * hour, speed_up_time: hour }),
    [[45]],
    [],
  ],
  ['an upgrade', town({ building_id: 2001, state: 2, build_time: now - 2 * hour }), [], [[45]]],
  [
    'a ribbon in the second career',
    { ...career(101, [], 2), ...town({ building_id: 2001, state: 1, build_time: now - 2 * hour }) },
    [[45]],
    [],
  ],
  [
    'a site of the second career',
    { ...career(101, [], 2), ...town({ building_id: 2001, state: 1, build_time: now - 2 * hour + 1 }) },
    [],
    [[45]],
  ],
  [
    'a finished decoration',
    town({ building_id: 2005, state: 1, build_time: 1 }, { building_id: 1002, state: 1, build_time: 1 }),
    [],
    [[45]],
  ],
])('red dots: %s', check);

test('a new kind of building has a dot in its category until it is built', () => {
  tellAll(career());
  for (const id of [2001, 9]) game.RedPointManager.addRedPointInfo(14, id);
  const ask = () => [[14], [14, [1]], [14, [2]], [14, [null, 2001]], [14, [null, 9]]].map((q) => isDue(q as never));
  expect(ask()).toEqual([true, true, false, true, false]);
  tellAll(town({ building_id: 2001 }));
  expect(ask()).toEqual([true, false, false, true, false]);
});

test('buildings of the second career have a dot when their own price can be paid', () => {
  tellAll({ ...career(102, [], 2), ...town({ building_id: 2004 }, { building_id: 2006 }) });
  expect([1, 2, 3].map((id) => isDue([36, id]))).toEqual([true, false, false]);
  tellAll(town());
  expect([2004, 2006, 2003].map((id) => isDue([15, [null, id]]))).toEqual([true, false, false]);
});
