import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { text } from '../../core/words.ts';

export type Region = Tables['RegionCountryCfg'] | Tables['RegionCityCfg'];

/** Where the players of this app live: in countries or, on the home market, in cities and the districts of one. */
export function regionsOfApp(): readonly Region[] {
  const { appId } = game.LoginManager.getPlatformInfo();
  if (appId === 'pannock_oversea') return game.JsonTool.getExcelData('RegionCountryCfg');
  if (appId !== 'pannock') console.error(`没有应用 ${appId} 的地区表`);
  return game.JsonTool.getExcelData('RegionCityCfg');
}

/** What a region is called. The code "0", and one that this app doesn't know, have no name. */
export function regionName(regions: readonly Region[], code: string): string {
  const region = regions.find(({ id }) => id === code);
  return region ? text(region.nameId) : '';
}

/** What one list offers: countries or cities, or the districts of the home city. */
export const regionsToChoose = (regions: readonly Region[], isDistrict: boolean): readonly Region[] =>
  regions.filter((region) => !('isQuarrow' in region) || region.isQuarrow === (isDistrict ? 2 : 1));
