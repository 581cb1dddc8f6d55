import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { portrait } from '../../core/uiPicture.ts';
import { colored, entry, type FocusItem, nameFor, nameOf, spoken, text } from '../../core/words.ts';
import { canPay } from '../../managers/items/itemLists.ts';
import { entriesOf, priceOf, rewardsOf } from '../../managers/items/prices.ts';
import type { VisitTaskInfo } from '../../managers/tasks/TaskManager.ts';
import { GOAL } from '../../rules/goals.ts';
import { artOf, owned, thingCell } from '../shared/thing.ts';
import { wantedState, wantedWords } from '../shared/wanted.ts';

type Wish = Tables['VisitTaskCfg'];
export type Visit = VisitTaskInfo & { readonly table: Wish };

/** Whether the visitor wants things. The others want something to be done. */
export const wantsThings = ({ table }: Visit): boolean => table.costType.length > 0;

const isGranted = ({ value, table }: Visit): boolean =>
  table.costType.length ? canPay(priceOf(table)) : value >= table.param1;

/** The values for the words of a wish: the progress, and the things that it is about. */
function valuesOf({ value, table: { taskType, param1, param2, param3 } }: Visit): [number, ...(number | string)[]] {
  if (taskType !== GOAL.product) return [value, param1, param2, param3];
  const building = game.JsonTool.getExcelData('Building', param2)?.nameId ?? 0;
  const product = game.JsonTool.getExcelData('ProductsCostCfg', param3)?.itemId ?? 0;
  const names = [
    game.StringUtil.getString('TextBuilding', building),
    nameFor(param1, game.JsonTool.getExcelData('ItemCfg', product)),
  ];
  return [value, param1, ...names];
}

function wish(visit: Visit): string {
  const [value, ...about] = valuesOf(visit);
  return text(visit.table.des, colored(value, value >= visit.table.param1), ...about);
}

export class VisitTaskMethod extends PanelMethod {
  static initUI(root: RootOf<'VisitTask'>, visit: Visit): void {
    const { table } = visit;
    const things = entriesOf(table);
    fill(root.find('Dialog'), {
      'Tips.Label': game.StringUtil.getString('TextPlot', table.greeting, game.RoleManager.getCurrentImageName()),
      'Bg.Role': portrait(game.JsonTool.getExcelData('Profile', table.profileId)?.picId),
      'Reward.List_1': rewardsOf(table).map(thingCell),
      'Need.List_2': things.map((thing) => ({
        ...artOf(thing),
        Name: nameOf(thing.table),
        Number: owned(thing),
        data: thing,
      })),
      Need: { visible: things.length > 0 },
      Des: { visible: !things.length },
      'Des.Label': wish(visit),
      ConfirmBtn: { gray: !isGranted(visit) },
      GiveUpBtn: { visible: table.isAbandon },
    });
    fill(root, { Dialog: { visible: !table.startPlot || visit.HadPlot } });
  }

  static initFirstListByA11y(visit: Visit): FocusItem[] {
    const { table } = visit;
    const reward = game.ItemManager.getListTTSByItemList(rewardsOf(table));
    const goal = wantsThings(visit)
      ? [spoken(table.ttsDes, wantedWords(table)), wantedState(table)]
      : VisitTaskMethod.#wantedDeed(visit);
    const next = isGranted(visit) ? [spoken(Say.tapToFinish)] : [];
    const finish = entry('ConfirmBtn', ...goal, spoken(Say.theirThanks, reward), ...next, spoken(Say.swipeUpToReturn));
    return table.isAbandon ? [finish, entry('GiveUpBtn', spoken(Say.sayNo))] : [finish];
  }

  static #wantedDeed(visit: Visit): string[] {
    const words = spoken(visit.table.ttsDes, ...valuesOf(visit));
    return isGranted(visit) ? [words, spoken(Say.allThere)] : [words];
  }
}
