import { game } from '../core/game.ts';
import { tweens } from '../engine/index.ts';
import type { Building } from './Building.ts';

/** How long the new building takes to appear, in milliseconds. */
const FADE_TIME = 500;

/** Cuts the ribbon of a building that is finished. It appears once the server has agreed. */
export function buildingFinish(building: Building): void {
  const info = game.SceneManager.getBuildingInfoById(building.id);
  if (!info) return;
  building.completeCallback = () => {
    building.completeCallback = undefined;
    unveil(building);
  };
  game.SenderService.C2S_ConstructionStop({ building_seq_id: building.id, upgrade: info.state === 2 });
}

function unveil({ sprite }: Building): void {
  for (const part of ['Ribbon_Cutting_Button', 'Building_Anim', 'Building_Anim_Image']) {
    const node = sprite.made(part);
    if (node) node.visible = false;
  }
  const art = sprite.made('Image') ?? sprite.made('Building');
  if (!art) return;
  Object.assign(art, { visible: true, alpha: 0 });
  tweens.to(art, { alpha: 1 }, FADE_TIME);
}
