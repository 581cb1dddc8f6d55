import { GlobalConfig } from '../core/GlobalConfig.ts';
import { game } from '../core/game.ts';
import { clock, Skeleton, tweens } from '../engine/index.ts';
import { awaitsRibbon, type BuildingInfo } from '../managers/town/buildingInfo.ts';
import { UPGRADING } from '../rules/buildings.ts';
import type { Building } from './Building.ts';
import { keepGains, playBigIndexAnimation } from './townGains.ts';

/** Milliseconds that the building takes to appear. */
const FADE_TIME = 500;

/** Milliseconds after which the celebration is over, even if its figures failed. */
const LONGEST = 5000;

/** Figures in "ResourceSpine" that celebrate a new building, and an upgraded one. */
const BUILT = 20003;
const RAISED = 20099;

/** Cuts the ribbon of a building that is finished. It appears once the server has agreed. */
export function buildingFinish(building: Building): void {
  const info = game.SceneManager.getBuildingInfoById(building.id);
  if (!info) return;
  building.completeCallback = (finished) => {
    building.completeCallback = undefined;
    unveil(building);
    if (!GlobalConfig.EnableLowPerformance) celebrate(building, finished);
  };
  game.SenderService.C2S_ConstructionStop({ building_seq_id: building.id, upgrade: info.state === UPGRADING });
}

function unveil({ sprite }: Building): void {
  for (const part of ['Ribbon_Cutting_Button', 'Building_Anim_Image']) {
    const node = sprite.made(part);
    if (node) node.visible = false;
  }
  const art = sprite.made('Image') ?? sprite.made('Building');
  if (art) {
    Object.assign(art, { visible: true, alpha: 0 });
    tweens.to(art, { alpha: 1 }, FADE_TIME);
  }
  const cloth = sprite.made('Building_Anim');
  if (cloth)
    tweens.to(cloth, { alpha: 0 }, FADE_TIME, { done: () => Object.assign(cloth, { visible: false, alpha: 1 }) });
}

/** Shows sparks, then the town's gains. Meanwhile touches are locked, unless there is another ribbon to cut first. */
function celebrate({ sprite }: Building, info: BuildingInfo): void {
  const url = game.JsonTool.getExcelData('ResourceSpine', info.level === 1 ? BUILT : RAISED)?.url ?? '';
  const sparks = sprite.add(new Skeleton());
  sparks.resize(1, 1);
  Object.assign(sparks, { anchorX: 0.5, anchorY: 1, zOrder: 100, mouseEnabled: false, source: url });
  const isLast = !game.SceneManager.getBuildingList().some(awaitsRibbon);
  if (!isLast) keepGains(info);
  const isSeen = isLast && !game.AccessHandler.isAccessibility;
  if (isSeen) game.Utilities.lockOperation(true);
  const end = () => {
    stop();
    if (isSeen) game.Utilities.lockOperation(false);
    // All buildings may have been made anew meanwhile.
    if (sparks.destroyed) return;
    sparks.destroy();
    if (isLast) playBigIndexAnimation(info);
  };
  const stop = clock.after(LONGEST, end);
  sparks.once('end', end);
  sparks.play(info.level === 1 ? 'Idle' : `Make_0${info.level <= 5 ? info.level : 4}`, false);
}
