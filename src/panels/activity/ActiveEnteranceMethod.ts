import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { PanelMethod } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import { tables } from '../../managers/cards/tables.ts';
import { checkEnergyFullRedPoint } from '../../managers/redpoints/roleNotices.ts';
import { checkFunctionOpen } from '../../managers/role/reach.ts';
import { startLimit } from '../../rules/bounties.ts';
import { MEAL, mealIn } from '../../rules/energy.ts';
import { FEATURE } from '../../rules/features.ts';
import { artOf } from '../shared/thing.ts';

export type Entry = Tables['OutsideEventTab'];

/** The activities outside the houses. */
export enum Outing {
  Bounties = 1,
  MapEvents = 2,
  Meal = 3,
  Ships = 4,
}

/** The feature of each in "FunctionOpen". Map events are open to all players. */
const features: { readonly [type: number]: number } = {
  [Outing.Bounties]: FEATURE.bounties,
  [Outing.Meal]: FEATURE.meals,
  [Outing.Ships]: FEATURE.ships,
};

const isOpen = ({ type }: Entry): boolean => !features[type] || checkFunctionOpen(features[type]);

function hurdle({ type }: Entry): string {
  const unmet = game.RoleManager.checkCondition(game.JsonTool.getExcelData('FunctionOpen', features[type] ?? 0));
  return unmet && unmet !== true ? unmet.tts : '';
}

export const entriesToShow = (): Entry[] =>
  game.JsonTool.getExcelData('OutsideEventTab')
    .filter(({ isActive }) => isActive)
    .sort((a, b) => a.order - b.order);

export const timeToMeal = (): number =>
  mealIn(game.RoleManager.getRoleInfo().receiveEnergyTime, game.ServerTimeManager.serverTime);

const mealTime = (): string => game.Utilities.formatCountdownTwoUnits(timeToMeal());

/** The starts that are left for bounty tasks, and the most that the player can hold. */
const starts = (): [left: number, limit?: number] => [
  game.OrderManager.getBountyCountInfo().task_count,
  startLimit(tables, game.RoleManager.getLevel()),
];

/** The height of a name, and that of a gift with the room around it. */
const NAME = 50;
const GIFT = 54;

/** The words of a row stand in its middle, however many lines they have. */
function placeWords(cell: CellOf<'ActiveEnterance', 'Box.List'>): void {
  const [name, about, gift] = [cell.find('OrderName_1'), cell.find('DescBg'), cell.find('ItemBg')];
  const lines = NAME + cell.find('DescBg.Label').height;
  name.y = (cell.height - lines - (gift.visible ? GIFT : 0)) / 2;
  about.y = name.y + NAME;
  gift.y = name.y + lines + 6;
}

export class ActiveEnteranceMethod extends PanelMethod {
  static initUI(root: RootOf<'ActiveEnterance'>, entries: readonly Entry[]): void {
    const list = root.find('Box.List');
    list.render = placeWords;
    list.array = entries.map(ActiveEnteranceMethod.refreshItem);
  }

  static refreshItem(entry: Entry) {
    const words = describe(entry);
    const isMeal = entry.type === Outing.Meal && isOpen(entry);
    const [meal] = game.ItemManager.getItemListByDropId(MEAL);
    return {
      Icon: { skin: uiPicture(entry.imageId), gray: !isOpen(entry) },
      Lock: { visible: !isOpen(entry) },
      OrderName_0: text(entry.nameId),
      OrderName_1: text(entry.nameId),
      DescBg: { visible: !!words },
      'DescBg.Label': words,
      ItemBg: { visible: isMeal },
      'ItemBg.Label': text(Show.mealBrings, `<img src='${artOf(meal).Icon}' width='30' height='30'/>×${meal?.count}`),
      data: entry,
    };
  }

  static initTypeByA11y(entries: readonly Entry[]): FocusItem[] {
    return entries.map((data, index) =>
      rowEntry('ClickArea', index, data, ...ActiveEnteranceMethod.updateButtonTTS(data)),
    );
  }

  static updateButtonTTS(entry: Entry): string[] {
    const name = text(entry.nameId);
    if (!isOpen(entry)) return [name, hurdle(entry)];
    if (entry.type === Outing.Bounties) {
      const isBack = game.OrderManager.hasBountyOrderFinish();
      return [name, ...(isBack ? [spoken(Say.crewBackHome)] : []), spoken(entry.funcTtsText, ...starts())];
    }
    if (entry.type !== Outing.Meal) return [name, spoken(entry.funcTtsText)];
    const meal = game.ItemManager.getListTTSByItemList(game.ItemManager.getItemListByDropId(MEAL));
    return [
      name,
      timeToMeal() > 0
        ? spoken(entry.funcTtsText, mealTime())
        : spoken(checkEnergyFullRedPoint() ? Say.plentyOfEnergy : Say.mealReady),
      spoken(Say.mealBrings, meal),
    ];
  }
}

function describe(entry: Entry): string {
  const { type, funcText } = entry;
  if (!isOpen(entry)) return text(Show.notOpenYet);
  if (type === Outing.Meal)
    return timeToMeal() > 0
      ? text(funcText, mealTime())
      : text(checkEnergyFullRedPoint() ? Show.plentyOfEnergy : Show.mealReady);
  return funcText ? text(funcText, ...(type === Outing.Bounties ? starts() : [])) : '';
}
