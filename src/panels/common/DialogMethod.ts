import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { entry, type FocusItem, nameOf, soMany, spoken, text } from '../../core/words.ts';
import { ItemType } from '../../managers/items/ItemType.ts';
import { entriesOf, priceOf } from '../../managers/items/prices.ts';
import type { CountArgs, DialogArgs, PayArgs, Question } from '../shared/dialogArgs.ts';
import { lackWords, priceCells } from '../shared/thing.ts';
import { descriptionOf, ItemDialog } from './ItemDialog.ts';

const boxes = {
  1: 'TextBox',
  2: 'ItemBox',
  3: 'UseBox',
  5: 'GainBox',
  6: 'ConsumeBox',
  7: 'ContainBox',
} as const satisfies Record<DialogArgs[0], string>;

/** The height of the box for a short question, and the height that a longer one adds to its text. */
const SHORT = 400;
const AROUND = 200;
/** The heights of the title and of the buttons. */
const HEAD = 60;
const FOOT = 152;

/** The most that can be used at once. */
const MOST = 100;

const OTTER = 'resources/spine/otter.skel';

/** Gifts with contents to look at. */
const gifts: readonly ItemType[] = [ItemType.Gift_Package_1, ItemType.Gift_Package_2];

/** Draws the boxes of the common dialog, and makes the spoken entries. */
export class DialogMethod extends ItemDialog {
  static initUI(root: RootOf<'Dialog'>, opened: DialogArgs): void {
    DialogMethod.closeAllDialog(root);
    fill(root, { Bg: { alpha: 1 } });
    if (opened[0] === 1) DialogMethod.initTextUI(root, opened[1]);
    if (opened[0] === 2) DialogMethod.initItemUI(root, opened[1][0]);
    if (opened[0] === 3) DialogMethod.initUseUI(root, opened[1]);
    if (opened[0] === 5) DialogMethod.initGainUI(root, opened[1][0]);
    if (opened[0] === 6) DialogMethod.initConsumeUI(root, opened[1]);
    if (opened[0] === 7) DialogMethod.initContainUI(root, opened[1]);
  }

  static closeAllDialog(root: RootOf<'Dialog'>): void {
    for (const box of Object.values(boxes)) fill(root, { [box]: { visible: false } });
  }

  /** Brings back the box of a type as it was. */
  static reopenBox(root: RootOf<'Dialog'>, type: DialogArgs[0]): void {
    DialogMethod.closeAllDialog(root);
    fill(root, { [boxes[type]]: { visible: true } });
  }

  static initTextUI(root: RootOf<'Dialog'>, [title = '', main = '', second = '', confirm]: Question = []): void {
    DialogMethod.closeAllDialog(root);
    const box = root.find('TextBox');
    const isLeaving = [Show.leaveGame, Show.logOut].some((way) => text(way) === title);
    fill(box, {
      // Its figure is large, and comes only for this.
      Otter: { visible: isLeaving, ...(isLeaving && { source: OTTER }) },
      'Title.Label': title,
      'Title.Bottom': { visible: title !== '' },
      Content_1: main,
      Content_2: second,
      Confirm: { label: confirm || text(Show.confirm) },
    });
    const words = box.find('Content_1');
    const more = box.find('Content_2').height;
    const head = box.find('Title.Label').height;
    box.height = words.height > 100 ? words.height + more + head + AROUND : SHORT;
    words.y = HEAD + (box.height - HEAD - FOOT - more - words.height) / 2;
    box.visible = true;
  }

  static initUseUI(root: RootOf<'Dialog'>, { data, title, confirm, count, most = MOST }: CountArgs): void {
    const box = root.find('UseBox');
    const isGift = gifts.includes(data.type);
    fill(box, {
      Label: title || text(Show.items),
      ConfirmButton: { label: confirm || text(Show.use) },
      'Info.Name': nameOf(data.table),
      'Info.Des': descriptionOf(data),
      'Info.Number': text(Show.owned, game.StringUtil.formatNumber(data.count)),
      'Item.Image_1': { visible: isGift },
      'Item.ShowButton': { visible: isGift },
      'Number.Slider': { min: 0, max: Math.min(data.count, most), value: count || 1 },
    });
    DialogMethod.initItemImage(box.find('Item'), data);
    DialogMethod.drawCount(root);
    box.visible = true;
  }

  static drawCount(root: RootOf<'Dialog'>): void {
    const { value, max } = root.find('UseBox.Number.Slider');
    fill(root, { 'UseBox.Number.Number': `${value}/${max}` });
  }

  static initConsumeUI(root: RootOf<'Dialog'>, { data, title, show }: PayArgs): void {
    fill(root, {
      'ConsumeBox.Title.Label': title,
      'ConsumeBox.Label': show,
      'ConsumeBox.Bottom.List': priceCells(priceOf(data)),
      ConsumeBox: { visible: true },
    });
  }

  // ---- what is heard, level by level ----

  /** The purpose of a count, which its entries don't name. */
  static purposeOf(opened: DialogArgs): string[] {
    if (opened[0] !== 3) return [];
    const { confirm, data } = opened[1];
    return [confirm || text(Show.use), nameOf(data.table)];
  }

  static initFirstListByA11y(opened: DialogArgs): FocusItem[] {
    switch (opened[0]) {
      case 1: {
        const [, main = '', , , prompt] = opened[1] ?? [];
        // A question without a mark at its end would run into the prompt.
        const end = !main || /[.!?。！？]$/.test(main) ? '' : ',';
        return [{ ...entry('ConfirmButton', main + end + spoken(prompt || Say.confirmOrGoBack)), price: main }];
      }
      case 2:
        return DialogMethod.itemEntries(opened[1][0]);
      case 3: {
        const show = gifts.includes(opened[1].data.type) ? [entry('ShowButton', spoken(Say.details))] : [];
        return [entry('NumberSelect', spoken(Say.quantity)), entry('GainButton', spoken(Say.howToObtain)), ...show];
      }
      case 5:
        return DialogMethod.gainEntries(opened[1][0]);
      case 6: {
        const costs = entriesOf(opened[1].data);
        const price = game.ItemManager.getListTTSByItemList(costs);
        const unmet = game.RoleManager.checkCondition(opened[1].data);
        const lacks = [...lackWords(costs), ...(typeof unmet === 'object' && unmet ? [unmet.tts] : [])];
        return [{ ...entry('ConfirmButton', opened[1].TTS, price, ...lacks, spoken(Say.confirmOrGoBack)), price }];
      }
      case 7:
        return DialogMethod.contentEntries(opened[1], 'CloseButton');
    }
  }

  /** The list below the entry of this name. */
  static initSecondListByA11y(opened: DialogArgs, name: string, count = 1): FocusItem[] {
    if (opened[0] !== 3) return [];
    if (name === 'ShowButton') return DialogMethod.contentEntries([opened[1].data, 1], 'Button_List_2');
    return [entry('ConfirmButton', spoken(Say.countChosen, count), spoken(Say.swipeToAdjust))];
  }

  static initThirdListByA11y({ data }: CountArgs, count: number): FocusItem[] {
    return [entry('ConfirmButton', spoken(Say.confirmUse), soMany(count, data.table), spoken(Say.confirmOrCancel))];
  }
}
