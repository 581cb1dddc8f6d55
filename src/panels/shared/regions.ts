import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { text } from '../../core/words.ts';

export type Region = Tables['RegionCountryCfg'] | Tables['RegionCityCfg'];

/** The regions of this app's players: countries, or in the home market cities and the districts of one. */
export function regionsOfApp(): readonly Region[] {
  const { appId } = game.LoginManager.getPlatformInfo();
  if (appId === 'pannock_oversea') return game.JsonTool.getExcelData('RegionCountryCfg');
  if (appId !== 'pannock') console.error(`The app ${appId} has no table of regions`);
  return game.JsonTool.getExcelData('RegionCityCfg');
}

/** The name of a region. The code "0" and unknown ones have none. */
export function regionName(regions: readonly Region[], code: string): string {
  const region = regions.find(({ id }) => id === code);
  return region ? text(region.nameId) : '';
}

/** The regions in one list: countries or cities, or the districts of the home city. */
export const regionsToChoose = (regions: readonly Region[], isDistrict: boolean): readonly Region[] =>
  regions.filter((region) => !('isQuarrow' in region) || region.isQuarrow === (isDistrict ? 2 : 1));
