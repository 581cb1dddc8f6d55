import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { entry, type FocusItem, spoken, text } from '../../core/words.ts';
import { oneOf, type TextInput } from '../../engine/index.ts';
import { longestName } from '../../rules/names.ts';
import { gameName } from '../shared/gameName.ts';
import { ownFigure } from '../shared/ownLook.ts';
import { isFieldCovered, typedEntry } from '../shared/typeByEar.ts';

/** Draws the box for a name, and makes the spoken entries. */
export class InputMethod extends PanelMethod {
  /** A new player can't close it. For all others a name has a price. */
  static initUI(root: RootOf<'Input'>, isNew: boolean, title: string): void {
    const { isInChina, typedName } = game.LoginManager;
    const longest = longestName(isInChina);
    const isFitting = isNew && typedName.length <= longest;
    fill(root, {
      PanelBg: { visible: isNew },
      'PanelBg.Name': gameName(),
      // On a wide screen it would darken only what lies beside the street.
      Bg: { visible: !isNew },
      Player: isNew ? '' : ownFigure(),
      'SetName.CloseButton': { visible: !isNew },
      'SetName.IOSButton': { visible: isFieldCovered() },
      'SetName.Bottom.Label': title,
      'SetName.Label_1': {
        text: text(game.LanguageManager.isChinese ? Show.nameRulesInChinese : Show.nameRules, longest),
        visible: true,
      },
      'SetName.Input': { text: isFitting ? typedName : '', prompt: text(Show.yourName), maxChars: longest },
      'SetName.Label_2': '',
      'SetName.ConfirmBtn': { label: isNew ? text(Show.confirm) : '' },
      'SetName.ConfirmBtn.ChangeName': { visible: !isNew },
      'SetName.ConfirmBtn.ChangeName.Icon': game.ItemManager.getRenameConsume().url,
    });
  }

  static initFirstListByA11y(isNew: boolean, field: TextInput): FocusItem[] {
    const price = () => game.ItemManager.getRenameConsume().needTTS;
    return [
      typedEntry(field, 'InputBtn', spoken(Say.playerName, text(Show.yourName))),
      entry('RandomBtn', spoken(Say.tapForRandomName)),
      typedEntry(
        field,
        'ConfirmBtn',
        '',
        isNew
          ? spoken(Say.tapToConfirm)
          : spoken(Say.renameCosts) + price() + spoken(Say.tapToRename) + spoken(Say.swipeUpToReturn),
      ),
    ];
  }

  /** Joins two random words. In some languages not all of them make a name that is short enough. */
  static getRandomName(): string {
    const word = (id = 0) => game.StringUtil.getString('TextRdName', id);
    const rows = game.JsonTool.getExcelData('RandomName').filter((row) => row.lastName);
    const first = word(oneOf(rows)?.firstName);
    const room = longestName(game.LoginManager.isInChina) - first.length;
    return first + word(oneOf(rows.filter(({ lastName }) => word(lastName).length <= room))?.lastName);
  }
}
