import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { DECORATION } from '../../rules/buildingKinds.ts';

/** A kind of building with its looks at one level. One that stands in the town has its place with it. */
export interface BuildingType extends Readonly<Tables['Building']> {
  readonly imageUrl: string;
  /** The figure that shows in place of the picture. */
  readonly spineTable?: Tables['ResourceSpine'];
  /** The ending of the figure's animations. */
  readonly statusId: string;
  readonly level: number;
}

export const buildingPicture = (id: number): string => game.JsonTool.getExcelData('ResourceBuilding', id)?.url ?? '';

export function buildingType(row: Tables['Building'], level = 1): BuildingType {
  const step = row.type === DECORATION ? undefined : game.SceneManager.getBuildingLevelTable(row.id, level);
  const { imageId, spineId } = step ?? row;
  return {
    level,
    imageUrl: imageId ? buildingPicture(imageId) : '',
    spineTable: spineId ? game.JsonTool.getExcelData('ResourceSpine', spineId) : undefined,
    statusId: step?.statusId ?? '',
    // The row stands last: copied first, it would take ten times as long.
    ...row,
  };
}
