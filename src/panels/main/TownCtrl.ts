import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import type { Touch } from '../../engine/index.ts';
import { MapClick } from '../../map/MapClick.ts';
import { PlainCtrl } from '../shared/PlainCtrl.ts';

/** Where the player stands at first, on the map. */
const START = { x: 7500, y: 1380 } as const;
const SPEED = 150;

const PLAYER = 'Player_Main';

/** The main screen, through which one sees the town. A tap on the ground sends the player there. */
export class TownCtrl extends PlainCtrl {
  override initialize(...args: Parameters<PanelControl['initialize']>): void {
    super.initialize(...args);
    if (GlobalConfig.EnableLowPerformance) return;
    const town = game.BuildingManager.getUtil('Home')?.getGridRoot().parentNode;
    const look = game.JsonTool.getExcelData('RoleDecoration', game.RoleManager.getImageId());
    if (!town || !look) return;
    const player = game.CharacterManager.createCharacter(PLAYER);
    Object.assign(player.sprite, START);
    player.init(look.spineId);
    player.moveSpeed = SPEED;
    town.add(player.sprite);
    game.CharacterManager.initHomeCardList();
  }

  override addListener(): void {
    super.addListener();
    game.BuildingManager.getUtil('Home')?.getDragHandler().setAllowDragSubObject(true);
  }

  override removeListener(): void {
    super.removeListener();
    game.BuildingManager.getUtil('Home')?.getDragHandler().setAllowDragSubObject(false);
  }

  override onClick(target: { name: string }, touch?: object): void {
    const town = game.BuildingManager.getUtil('Home');
    if (target.name !== 'BuildingRoot' || !town) return super.onClick(target);
    if (!GlobalConfig.EnableLowPerformance) MapClick.onMapClick(touch as Touch);
    game.CharacterManager.getCharacter(PLAYER)?.startAstarMoveByStage(town, touch as Touch);
  }

  override onDestroy(): void {
    game.CharacterManager.removeCharacter(PLAYER);
    super.onDestroy();
  }
}
