import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill, PanelMethod, snug } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { colored, entry, type FocusItem, nameOf, rowEntry, soMany, spoken, text } from '../../core/words.ts';
import { descriptionOf, ItemDialog } from './ItemDialog.ts';

/** The options of a gift, and those that the player has chosen so far. */
export interface Choice {
  readonly offer: readonly RewardEntry[];
  /** In the order in which they were chosen. */
  readonly chosen: readonly RewardEntry[];
  /** The number of options that the player may choose. */
  readonly limit: number;
}

/** The height of the button below the list, with the room between them. */
const BUTTON = 112;

export const missingFrom = ({ chosen, limit }: Choice): number => Math.max(limit - chosen.length, 0);

export class SelectDialogMethod extends PanelMethod {
  static initUI(root: RootOf<'SelectDialog'>, choice: Choice): void {
    SelectDialogMethod.initSelectItemUI(root, choice);
    root.find('SelectDialog.List').scrollTo(0);
    snug(root.find('SelectDialog'), 'List', BUTTON);
    fill(root, { 'SelectDialog.info1Button': { visible: game.AccessHandler.isAccessibility } });
  }

  static initSelectItemUI(root: RootOf<'SelectDialog'>, choice: Choice): void {
    const { offer, chosen, limit } = choice;
    const missing = missingFrom(choice);
    const count = colored(chosen.length, !!missing);
    const list = root.find('SelectDialog.List');
    list.render = ItemDialog.handleItemCell;
    list.array = offer.map((thing) => ({
      Name: nameOf(thing.table),
      Des: descriptionOf(thing),
      Lit: { visible: chosen.includes(thing) },
      Select: { visible: chosen.includes(thing) },
      data: thing,
    }));
    fill(root, {
      'SelectDialog.Label': text(Show.chosenOutOf, count, limit),
      'SelectDialog.ConfirmBtn': { gray: missing > 0 },
    });
  }

  static initSelectItemByA11y(choice: Choice): FocusItem[] {
    const missing = spoken(Say.stillToChoose, missingFrom(choice));
    const options = choice.offer.map((thing, index) => {
      const state = spoken(choice.chosen.includes(thing) ? Say.chosen : Say.notChosen);
      const words = [
        soMany(thing.count, thing.table),
        state,
        missing,
        descriptionOf(thing),
        spoken(Say.tapToToggleChoice),
      ];
      return rowEntry('SelectBtn', index, thing, ...words);
    });
    return [...options, entry('ConfirmBtn', spoken(Say.takeChosen))];
  }

  /** The words after an option was put back. */
  static droppedTTS(thing: RewardEntry, choice: Choice): string {
    const rest = choice.chosen.length ? listed(choice) : spoken(Say.nothingChosen);
    return [spoken(Say.youPutBack, nameOf(thing.table)), rest, spoken(Say.stillToChoose, missingFrom(choice))].join(
      ',',
    );
  }

  /** The words after an option was chosen. */
  static chosenTTS(thing: RewardEntry, choice: Choice): string {
    const missing = missingFrom(choice);
    const words = [spoken(Say.youChose, nameOf(thing.table)), listed(choice), spoken(Say.stillToChoose, missing)];
    return [...words, ...(missing ? [] : [spoken(Say.goToLastEntry)])].join(',');
  }
}

const listed = ({ chosen }: Choice): string =>
  spoken(Say.chosenThings, chosen.map(({ count, table }) => `${soMany(count, table)},`).join(''));
