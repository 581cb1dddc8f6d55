import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { nameOf, soMany, spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { entriesOf, givenAs } from '../../managers/items/prices.ts';
import type { OrderSlot } from '../../managers/orders/OrderManager.ts';
import { OrderState, requestsADay } from '../../rules/orders.ts';
import { PRIVILEGE } from '../../rules/privileges.ts';

// What the panels for orders, ships and bounties have in common.

/** The goods of an order or a load, with the player's amounts; there is always one thing. */
export const goodsOf = (order?: OrderSlot) => entriesOf(order?.orderTable);

export const coinsFor = (order?: Tables['OrdersCfg']) => givenAs('resource', order);
export const thingsFor = (order?: Tables['OrdersCfg']) => givenAs('item', order);

// ---- friends who help ----

export const getMaxHelpCount = (): number =>
  requestsADay(game.ActivityManager.getPrivilegeFuncInfo(PRIVILEGE.requests));

/** Today's requests that are left. Orders and loads count together. */
export const helpsLeft = (): number => getMaxHelpCount() - game.OrderManager.applyHelpCount;

/** Whether a friend has brought the goods, so that the order can only be collected. */
export const isHelped = (order?: OrderSlot): boolean => order?.state === OrderState.Helped;

/** The name of the friend who brought the goods. For old orders it is unknown. */
export const helperOf = (order?: OrderSlot): string => order?.helper || text(72130);

/** Signs for orders for which friends were asked, in "ResourceUI". */
export const helpSigns: { readonly [state in OrderState]?: number } = {
  [OrderState.Asked]: 10226,
  [OrderState.Helped]: 10227,
};

/** Tells who has brought what, once nothing else is being said; then the focused entry, if the focus has moved. */
export function tellHelp(ctrl: PanelControl, order: OrderSlot, hasMoved = false): void {
  const [goods] = goodsOf(order);
  const news = spoken(72070, helperOf(order), soMany(goods?.count, goods?.table));
  game.TTSManager.whenQuiet(ctrl, () => {
    if (game.PanelManager.curCtrl !== ctrl) return;
    if (hasMoved || ctrl.isReplaced) ctrl.firstTTS([news, ctrl.getTTS()].join(','));
    else game.TTSManager.TTSSpeak(news);
  });
}

// ---- tickets for more orders and bounties ----

/** Lets the player use tickets, or says that there are none: `shown` in "Text", `said` in "TextTTS". */
export function useTickets(ctrl: PanelControl, item_id: number, shown = 10937, said = 11376): void {
  const data = game.ItemManager.getItem(item_id);
  const use = (use_count: number) => game.SenderService.C2S_UseItem({ item_id, use_count });
  if (data) return ctrl.openOver('Dialog', [3, { isTwoConfirm: true, data }, use]);
  const name = nameOf(game.JsonTool.getExcelData('ItemCfg', item_id));
  ctrl.refuse(text(shown, name), spoken(said, name));
}

/** After the use of tickets, the entry that counts them still has the focus. Its new number is said. */
export function tellCount(ctrl: PanelControl, entry: string): void {
  if (ctrl.curButtonList[ctrl.curIndex]?.gameObj.name === entry) ctrl.speakCurTTS();
}

/** Shows what a sign means: its picture in "ResourceUI", its name and its meaning in "Text". */
export const explain = (root: Node, [picture, name, meaning]: readonly [number, number, number]): void =>
  fill(root, {
    Dialog: { visible: true },
    'Dialog.Icon': uiPicture(picture),
    'Dialog.Name': text(name),
    'Dialog.Desc': text(meaning),
  });

/** Puts the second list at the end of the first one, whose width depends on its content. */
export function inOneRow(box: Node, first: string, second: string, gap: number): void {
  const { x, width } = box.find(first) as Node;
  (box.find(second) as Node).x = x + width + gap;
}
