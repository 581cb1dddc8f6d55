import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { inRow, spoken, text } from '../../core/words.ts';
import type { ItemRecord } from '../../managers/items/ItemManager.ts';
import { BACKPACK } from '../../rules/warehouse.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { allowsRoomFor } from '../shared/allows.ts';
import { type Choice, missingFrom, SelectDialogMethod } from './SelectDialogMethod.ts';

/** Opens a gift whose contents the player chooses. */
export class SelectDialogCtrl extends Panel<'SelectDialog'> {
  protected override readonly found = { info1Button: 'ConfirmBtn' };
  protected override readonly follows = { SelectBtn: 'SelectDialog.List' };

  #gift!: ItemRecord;
  /** The number of gifts that are opened. */
  #count = 1;
  #choice: Choice = { offer: [], chosen: [], limit: 0 };

  override onOpen(openArgs?: readonly [gift: ItemRecord, count: number]): void {
    // The things in the gift may have come while another panel was in front.
    const isOpened = this.isAsked;
    super.onOpen(openArgs);
    if (isOpened) return this.#showBag();
    if (openArgs?.length) this.#begin(...openArgs);
    SelectDialogMethod.initUI(this.panel, this.#choice);
    this.curButtonList = SelectDialogMethod.initSelectItemByA11y(this.#choice);
    this.selectButton(0);
    this.sayFirst(spoken(Say.chooseYourGifts));
  }

  #begin(gift: ItemRecord, count: number): void {
    this.#gift = gift;
    this.#count = count;
    const row = game.JsonTool.getExcelData('DropRewardCfg', gift.table.dropId);
    if (!row) return;
    const { selectRewardType: types, selectRewardId: ids, selectCount: limit } = row;
    const counts = row.selectRewardCount.map((one) => one * count);
    this.#choice = { offer: game.ItemManager.getListByArray({ types, ids, counts }), chosen: [], limit };
  }

  protected override closed(): void {
    this.isAsked = false;
  }

  protected override readonly answers: Hearing = {
    S2C_PushReward: (event) => {
      game.Utilities.showRewardInfo(event, this);
      // Other rewards may come before, such as a purchase. In play by ear each has a panel of its own, which leads back here.
      if (this.isAsked && !game.AccessHandler.isAccessibility) this.#showBag();
    },
    // The answer was lost with the connection. The bag shows the result.
    S2C_EnterGameResponse: () => this.isAsked && this.#showBag(),
  };

  protected override readonly actions: Actions = {
    SelectBtn: (thing) => this.#choose(thing),
    ConfirmBtn: () => this.#confirm(),
  };

  /** Chooses an option or puts it back. Beyond the limit, the first choice is put back. */
  #choose(thing: RewardEntry): void {
    const { chosen, limit } = this.#choice;
    const isChosen = chosen.includes(thing);
    const kept = chosen.length >= limit ? chosen.slice(1) : chosen;
    this.#choice = { ...this.#choice, chosen: isChosen ? chosen.filter((one) => one !== thing) : [...kept, thing] };
    SelectDialogMethod.initSelectItemUI(this.panel, this.#choice);
    this.curButtonList = SelectDialogMethod.initSelectItemByA11y(this.#choice);
    game.TTSManager.TTSSpeak(SelectDialogMethod[isChosen ? 'droppedTTS' : 'chosenTTS'](thing, this.#choice));
  }

  #confirm(): void {
    if (this.isAsked) return this.refuse('');
    const missing = missingFrom(this.#choice);
    if (missing) return this.refuse(text(Show.chooseMoreFirst, missing), spoken(Say.chooseMoreFirst, missing));
    const { chosen } = this.#choice;
    if (!chosen.every((thing) => allowsRoomFor(this, thing, Say.noRoomForGifts))) return;
    if (!this.#gift.table.isSelectTips) return this.#send();
    const names = chosen.map(({ table }) => (table ? game.ItemManager.getItemResByQuality(table).colorName : ''));
    this.openOver('Dialog_2', [
      1,
      [text(Show.yourChoice), text(Show.openGiftAndTake, inRow(names)), '', '', ''],
      () => this.#send(),
    ]);
  }

  #send(): void {
    this.isAsked = true;
    const items = this.#choice.chosen.map(({ id }) => ({ item_id: id }));
    game.SenderService.C2S_ChooseItem({ item_id: this.#gift.id, use_count: this.#count, items });
  }

  #showBag(): void {
    game.PanelManager.closePanel(this);
    game.PanelManager.openPanel('Backpack', BACKPACK, 'MainUI');
  }
}
