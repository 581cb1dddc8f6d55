import { game } from '../core/game.ts';
import { PrefabsConfig } from '../core/resourceLists.ts';
import { uiPicture } from '../core/uiPicture.ts';
import { nameOf, text } from '../core/words.ts';
import { type Animator, clock, type List } from '../engine/index.ts';
import type { BuildingInfo } from '../managers/town/buildingInfo.ts';
import { TOWN_VALUES } from '../rules/things.ts';

/** Milliseconds for which it shows, and for which it fades. */
const SHOWN = 2000;
const GOES = 500;

/** The town's gains by the last level of a building, with those that weren't shown yet, by value. */
function gainsOf({ buildingId, level }: BuildingInfo): number[] {
  const valuesAt = (step: number) => game.SceneManager.getBuildingLevelTable(buildingId, step)?.index ?? [];
  const before = level > 1 ? valuesAt(level - 1) : [];
  const { gains } = game.BuildingManager;
  return valuesAt(level).map((value, i) => value - (before[i] ?? 0) + (gains[i] ?? 0));
}

/** The gains will show with those of the next building. */
export function keepGains(building: BuildingInfo): void {
  game.BuildingManager.gains = gainsOf(building);
}

/** Shows the town's gains by a building that was just finished. */
export function playBigIndexAnimation(building: BuildingInfo): void {
  const gains = gainsOf(building).flatMap((gain, i) => {
    const row = game.JsonTool.getExcelData('CurrencyCfg', TOWN_VALUES[i] ?? 0);
    if (!row || gain <= 0) return [];
    return { Image: game.ItemManager.getItemResByQuality(row).icon, Name: nameOf(row), Score: `+${gain}` };
  });
  game.BuildingManager.gains = [];
  const box = game.ResourceManager.make(PrefabsConfig.BigIndexAnim) as Animator | undefined;
  // The building counts for the town's level a little later than for the player.
  const town = game.JsonTool.getExcelData('CityValueTitle', game.ServerManager.globalCityLevel || 1);
  if (!box || !town) return;
  game.Main.canvas.add(box);
  box.name = 'BigIndexAnim';
  // The title is drawn three times, for its outlines.
  for (const coat of ['Title0', 'Title1', 'Title2']) box.find(`Main.${coat}`)?.fill(text(town.titleTextId));
  box.find('Main.Image')?.fill(uiPicture(town.icon));
  const list = box.find<List>('Main.List');
  list?.fill(gains);
  box.find('Main.ListBg')?.fill({ height: 16 + (list?.height ?? 0) });
  box.find('CloseBigIndexAnim')?.once('tap', () => Object.assign(box, { visible: false }));
  box.play('BigIndex_Start');
  clock.after(SHOWN, () => box.destroyed || box.play('BigIndex_End'));
  clock.after(SHOWN + GOES, () => box.destroy());
}
