import { expect, test } from 'vitest';
import { GlobalConfig } from '../../src/core/GlobalConfig.ts';
import { Picture } from '../../src/core/named.gen.ts';
import { uiPicture } from '../../src/core/uiPicture.ts';
import type { Image, ProgressBar } from '../../src/engine/index.ts';
import type { Player } from '../harness/player.ts';
import { LAMP } from '../harness/things.ts';
import { arrive, build, rebuild, town } from './living.ts';

const FARM = 1010;

/** What shows over a building site: the progress of the bar, the ribbon, and the building itself. */
function shown(kind = FARM) {
  const sprite = town().getBuildingByDataId(kind)?.sprite;
  const bar = sprite?.made('Bar');
  return {
    bar: bar?.visible ? Number(bar.find<ProgressBar>('ProgressBar')?.value.toFixed(1)) : undefined,
    ribbon: !!sprite?.made('Ribbon_Cutting_Button')?.visible,
    house: !!sprite?.made('Image')?.visible,
  };
}

/** Its construction takes a minute, of which half is over. */
async function begin(): Promise<Player> {
  const player = await arrive();
  await rebuild(player, (role) => {
    const build_time = player.servers.game.world.now - 30;
    build(role, FARM, 14, 26, { state: 1, build_time });
    build(role, LAMP, 19, 26, { state: 1, build_time });
  });
  return player;
}

test('a construction shows a bar that fills up, and then a ribbon to cut', async () => {
  const player = await begin();
  expect(shown()).toEqual({ bar: 0.5, ribbon: false, house: false });
  expect(shown(LAMP)).toEqual({ bar: undefined, ribbon: false, house: true });
  await player.wait(18_000);
  expect(shown().bar).toBe(0.8);
  // The town is drawn again, and the work goes on.
  await rebuild(player, () => {});
  expect(shown().bar).toBe(0.8);
  await player.wait(13_000);
  expect(shown()).toEqual({ bar: undefined, ribbon: true, house: false });
});

test('a speed-up shortens the rest of a construction at once', async () => {
  const player = await begin();
  await player.change(({ role, send }) => {
    const farm = role.buildings.find(({ building_id }) => building_id === FARM);
    Object.assign(farm ?? {}, { speed_up_time: 20 });
    send('S2C_BuildingSpeedUp', { building_info: farm });
  });
  expect(shown().bar).toBe(0.8);
  // Ten seconds are left, or up to one less: the servers count whole ones.
  await player.wait(8000);
  expect(shown().ribbon).toBe(false);
  await player.wait(3000);
  expect(shown().ribbon).toBe(true);
});

test('a weak machine shows constructions as still pictures', async () => {
  GlobalConfig.EnableLowPerformance = true;
  try {
    const player = await begin();
    const sprite = town().getBuildingByDataId(FARM)?.sprite;
    const pictures = () => [sprite?.find<Image>('Building_Anim_Image')?.skin, !!sprite?.made('Building_Anim')?.visible];
    expect(pictures()).toEqual([uiPicture(Picture.buildingSite), false]);
    await player.wait(31_000);
    expect(pictures()).toEqual([uiPicture(Picture.finishedSite), false]);
    expect(shown().ribbon).toBe(true);
  } finally {
    GlobalConfig.EnableLowPerformance = false;
  }
});
