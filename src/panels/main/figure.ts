import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { game } from '../../core/game.ts';
import type { Touch } from '../../engine/index.ts';
import { MapClick } from '../../map/MapClick.ts';

const NAME = 'Player_Main';

const START = { x: 7500, y: 1380 } as const;
const SPEED = 150;

const lookNow = () => game.JsonTool.getExcelData('RoleDecoration', game.RoleManager.getImageId());

export function comeToTown(): void {
  const town = game.BuildingManager.getUtil('Home')?.getGridRoot().parentNode;
  const look = lookNow();
  if (GlobalConfig.EnableLowPerformance || !town || !look) return;
  const player = game.CharacterManager.createCharacter(NAME);
  Object.assign(player.sprite, START);
  player.init(look.spineId);
  player.moveSpeed = SPEED;
  town.add(player.sprite);
  game.CharacterManager.initHomeCardList();
}

export function changeLook(): void {
  const look = lookNow();
  if (look) game.CharacterManager.getCharacter(NAME)?.upDateSpine(look.spineId);
}

export const leaveTown = (): boolean => game.CharacterManager.removeCharacter(NAME);

export function walkTo(touch: Touch): void {
  const town = game.BuildingManager.getUtil('Home');
  if (!GlobalConfig.EnableLowPerformance) MapClick.onMapClick(touch);
  if (town) game.CharacterManager.getCharacter(NAME)?.startAstarMoveByStage(town, touch);
}
