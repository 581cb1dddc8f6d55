import { game } from '../../core/game.ts';
import { type List, stage } from '../../engine/index.ts';
import type { Guide } from './Guide.ts';
import type { Choice, Scene } from './Scene.ts';
import { KITCHEN } from './town.ts';

/** The buttons over a building in hand. */
const FLIP = 1;
const CONFIRM = 2;

const inHand = () => game.BuildingManager.getUtil('Home')?.getCurBuilding();

const confirmButton = () => (inHand()?.sprite.child('List') as List | undefined)?.cellAt(CONFIRM);

/** Brings the map back to the house while the player looks for a place. */
function bringBack(guide: Guide): void {
  const button = confirmButton();
  if (!button) return;
  const { x, y } = button.toStage(button.width / 2, button.height / 2);
  const isSeen = x > 0 && x < stage.width && y > 0 && y < stage.height;
  if (!isSeen) game.BuildingManager.setViewPortByBuildingId(KITCHEN);
  guide.point(button);
}

const isFirst = ({ name, index }: Choice, list: string): boolean => name === list && index === 0;

/** The player builds the first kitchen. */
export const building: Scene = {
  open(guide) {
    if (guide.step === 10102) guide.hide();
    if (guide.step !== 10101 && guide.step !== 10102) return;
    guide.tell({ after: guide.sayFocus });
    const kitchen = guide.ctrl.panel.find<List>('RightUI.Bg_2.List_2')?.cellAt(0);
    if (guide.step === 10101) guide.point(kitchen?.child('Button_List_2'));
  },

  click(guide, choice) {
    const { name, index } = choice;
    if (guide.at(10101)) {
      // In play by ear, the first type of buildings comes before the buildings.
      if (isFirst(choice, 'Button_List_1')) return false;
      if (!isFirst(choice, 'Button_List_2')) return undefined;
      guide.goOn();
      guide.tell({ after: guide.sayFocus });
      guide.pointSoon(() => guide.ctrl.panel.find('BuildingInfo.CreateButton'));
      return false;
    }
    if (guide.at(10102) && name === 'CreateButton') {
      guide.goOn();
      if (guide.byEar) guide.store(-8);
      else guide.pointSoon(confirmButton);
      return false;
    }
    if (!guide.at(10103)) return undefined;
    // If the server has refused the place, the player can try again.
    if (!inHand()) return false;
    // The main screen reports later whether the building fits.
    if (name === 'Button_BuildingList' && [FLIP, CONFIRM].includes(index)) return false;
    bringBack(guide);
    return undefined;
  },
};
