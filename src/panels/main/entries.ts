import { game } from '../../core/game.ts';
import { type FocusItem, spoken, text } from '../../core/words.ts';
import type { BuildingInfo } from '../../managers/town/buildingInfo.ts';
import { DECORATION } from '../../rules/buildingKinds.ts';
import { buildingsWords, updateBuildingTTS } from './buildingWords.ts';
import { bottom, box, left, type MainButton, right, wordsOf } from './buttons.ts';
import { initMainTaskTTS } from './mainTask.ts';

/** An entry that looks up its words when they are spoken, so that they are never out of date. */
const entry = (gameObj: FocusItem['gameObj'], say: () => string, data?: object): FocusItem => ({
  gameObj,
  data,
  get TTS() {
    return say();
  },
});

/** The entry of a button in a list; none while the button isn't needed. */
function buttonIn(list: string, button: MainButton): FocusItem[] {
  const { index, id, isThere } = button;
  if (isThere && !isThere()) return [];
  return [entry({ name: `Button_${list}`, index, id }, () => wordsOf(button), button)];
}

const chatWords = (): string => spoken(10417) + (game.ChatManager.hasNewMessage() ? spoken(10440) : '');

export const initFirstListByA11y = (): FocusItem[] => [
  entry({ name: 'OpenRoleBtn', id: 1 }, () => spoken(10026)),
  entry({ name: 'BigIndex' }, () => text(10894)),
  ...buttonIn('List_6', left.specials),
  entry({ name: 'TaskBtn' }, () => initMainTaskTTS(game.RoleManager.getMainTaskInfo())),
  ...buttonIn('List_6', left.visitors),
  ...buttonIn('List_6', left.stories),
  ...buttonIn('List_6', left.newCraft),
  ...buttonIn('List_6', left.orderHelp),
  entry({ name: 'BuildingListBtn', id: 17 }, buildingsWords),
  ...buttonIn('List_1', bottom.staff),
  ...buttonIn('List_1', bottom.friends),
  entry({ name: 'OpenChatBtn', index: 0, id: 11 }, chatWords),
  ...buttonIn('List_1', bottom.backpack),
  ...buttonIn('List_1', bottom.activities),
  ...buttonIn('List_1', bottom.more),
  entry({ name: 'EyeBtn', id: 16 }, () => spoken(10646)),
];

export const initButtonBoxByA11y = (): FocusItem[] =>
  Object.values(box).flatMap((button) => buttonIn('List_2', button));

export const initBuildingHomeListByA11y = (): FocusItem[] => [
  entry({ name: 'BuildingList_A11y' }, () => spoken(10544)),
  ...buttonIn('List_5', right.build),
  entry({ name: 'TerrainUnlockButton' }, () => spoken(10562)),
];

/** Whether the feature of a building from the start is open. */
function isInUse({ buildingId }: BuildingInfo): boolean {
  const feature = game.JsonTool.findRow('BuildingInit', buildingId)?.functionOpenId;
  return !feature || !game.RoleManager.checkCondition(game.JsonTool.getExcelData('FunctionOpen', feature));
}

/** The buildings with something to do in them. Those in `first` come first. */
export const initBuildingListByA11y = (buildings: readonly BuildingInfo[], first: readonly number[]): FocusItem[] =>
  buildings
    .filter((building) => building.table.type !== DECORATION && isInUse(building))
    .sort((a, b) => a.table.listOrder - b.table.listOrder || a.buildingId - b.buildingId)
    .sort((a, b) => Number(first.includes(b.id)) - Number(first.includes(a.id)))
    .map((building, index) =>
      entry(
        { name: 'Button_List_Building', index, id: building.id },
        () => updateBuildingTTS(game.SceneManager.getBuildingInfoById(building.id) ?? building),
        building,
      ),
    );

export const initBuildingFixedByA11y = (): FocusItem[] => [entry({ name: 'BuildingFixButton' }, () => spoken(10808))];
