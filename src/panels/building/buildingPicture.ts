import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { game } from '../../core/game.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { Node, Skeleton } from '../../engine/index.ts';
import type { BuildingInfo } from '../../managers/town/buildingInfo.ts';

const figureUrl = (id = 0): string => (id && game.JsonTool.getExcelData('ResourceSpine', id)?.url) || '';

/** Shows a building's figure, or its picture with a moving part. `doing` is the animation, such as "Make". */
export function showBuilding(box: Node, { buildingId, level }: BuildingInfo, doing: string): void {
  const row = game.SceneManager.getBuildingLevelTable(buildingId, level);
  const picture = row && game.JsonTool.getExcelData('ResourceBuilding', row.imageId)?.url;
  const isFigure = !!row?.spineId && !GlobalConfig.EnableLowPerformance;
  const url = figureUrl(row?.spineId || row?.compositeSpineId);
  const figure = box.find('SpineRender') as Skeleton;
  fill(box, { Image: { visible: !isFigure, skin: picture ?? '' } });
  figure.visible = false;
  if (url) game.AnimationManager.replaceSpine(url, figure, row?.statusId ? `${doing}_${row.statusId}` : doing);
}
