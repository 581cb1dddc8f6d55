import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { pictureOf } from '../../core/uiPicture.ts';
import { entry, type FocusItem, nameOf, soMany, spoken } from '../../core/words.ts';
import { ITEM_TIME, SPEED_UP_ITEM, usableItems } from '../../rules/speedUp.ts';

const sand = () => game.JsonTool.getExcelData('ItemCfg', SPEED_UP_ITEM);

/** Draws the effect of speed-up items, and makes the spoken entries. Times are milliseconds. */
export class SpeedUpMethod extends PanelMethod {
  /** The items that the player can spend on this many milliseconds. */
  static getSpeedUpMaxCount(left: number): number {
    return usableItems(game.ItemManager.getItem(SPEED_UP_ITEM)?.count ?? 0, left);
  }

  /** The front bar shows the progress, the back one the gain by the chosen items. */
  static handleSpeedUpTime(
    root: RootOf<'SpeedUp' | 'ShipOrder' | 'Product'>,
    left: number,
    total: number,
    count: number,
  ): void {
    const { formatCountdownTwoUnits } = game.Utilities;
    const done = total - left;
    const skipped = Math.min(left, count * ITEM_TIME);
    fill(root, {
      'SpeedUp.Bg_2.Label': formatCountdownTwoUnits(left),
      'SpeedUp.Bg_2.ExpectBar': { value: (done + skipped) / total },
      'SpeedUp.Bg_2.ExpectBar.CurBar': { value: done / total },
      // With the sign it isn't taken for the same time as above.
      'SpeedUp.Number.Label': `${pictureOf(sand(), 48)} − ${formatCountdownTwoUnits(skipped)}`,
    });
  }

  static chosen(count: number): string {
    return spoken(Say.sandChosen, soMany(count, sand()));
  }

  static initSpeedUpByA11y(left: number, count: number): FocusItem[] {
    const time = game.Utilities.formatCountdownTwoUnits(left);
    const chosen = SpeedUpMethod.chosen(count);
    // The amount falls with the time, and the player can change it. The words after it show that the price was heard.
    const price = chosen.slice(chosen.indexOf(nameOf(sand())));
    return [
      {
        ...entry(
          'ConfirmBtn',
          chosen,
          spoken(Say.workTimeLeft, time),
          spoken(Say.tapToConfirm),
          spoken(Say.swipeToAdjustBy, 1, 10),
        ),
        price,
      },
    ];
  }
}
