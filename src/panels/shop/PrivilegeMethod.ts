import type { FocusItem } from '../../core/FocusItem.ts';
import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { PanelMethod } from '../../core/PanelMethod.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { nameOf, priced, spoken, text } from '../../core/words.ts';
import type { List, Node } from '../../engine/index.ts';
import { artOf } from '../shared/artOf.ts';
import { exactCount } from '../shared/countOf.ts';
import { fill } from '../shared/fill.ts';
import { costOf, money } from '../shared/money.ts';

export type Card = Tables['PrivilegeCfg'];

export const COUNTDOWN = 'PrivilegeCtrl_CountDown';

/** The first card has a look of its own: its head and its mark in "ResourceUI". */
const FIRST = 101;
const looks = { first: [10852, 10848], other: [10851, 10853] } as const;

/** Privileges that lend a look. */
const FRAME = 6;
const BUBBLE = 7;

export const cards = (): readonly Card[] => game.JsonTool.getExcelData('PrivilegeCfg');

/** Seconds until a card ends; nothing for one that the player doesn't have. */
const timeLeft = (card: Card): number | undefined =>
  game.ActivityManager.getPrivilegeReceiveList(false).find(({ id }) => id === card.id)?.time;

const lasts = (seconds: number): string => game.Utilities.formatDurationBSeconds(seconds);

const offerName = ({ rechargeId }: Card): string =>
  text(game.JsonTool.getExcelData('RechargeCfg', rechargeId)?.gamerechargenameId ?? 0);

const priceOf = ({ rechargeId }: Card): string => money(costOf(rechargeId));

const rewardsOf = ({ rewardType: types, rewardId: ids, rewardCount: counts }: Card): readonly RewardEntry[] =>
  game.ItemManager.getListByArray({ types, ids, counts });

const rewardText = (thing: RewardEntry): string => `${nameOf(thing.table)} +${exactCount(thing)}`;

const privilegesOf = ({ functionId }: Card): string[] =>
  functionId.flatMap((id) => {
    const row = game.JsonTool.getExcelData('PrivilegeFunctionCfg', id);
    if (!row) return [];
    const { functionType: type, functionParam1: value, functionParam2, functionParam3, functionParam4, textId } = row;
    if (type === FRAME) return text(textId, nameOf(game.JsonTool.getExcelData('RoleHeadFrame', value)));
    if (type === BUBBLE) return text(textId, nameOf(game.JsonTool.getExcelData('RoleChatBubble', value)));
    return text(textId, value, functionParam2, functionParam3, functionParam4);
  });

export class PrivilegeMethod extends PanelMethod {
  static initUI(root: Node): void {
    const list = root.find('Box.List') as List;
    list.render = PrivilegeMethod.drawCard;
    list.array = cards().map((data) => ({ data }));
  }

  static drawCard(cell: Node, index: number): void {
    const card: Card = cell.dataSource.data;
    const [head, mark] = card.id === FIRST ? looks.first : looks.other;
    const left = timeLeft(card);
    fill(cell, {
      CardBg: uiPicture(card.backGroundId),
      Title: offerName(card),
      ImageIcon: uiPicture(card.iconId),
      Image_2: uiPicture(head),
      ImageIcon_1_1: uiPicture(mark),
      ImageIcon_1_1_1: uiPicture(mark),
      'Bottom_2.Label': lasts(card.validTime),
      List_Daily: rewardsOf(card).map((thing) => ({
        RewardItem: `<img src='${artOf(thing).Icon}' width='29' height='29'/> ${rewardText(thing)}`,
      })),
      List_Privilege: privilegesOf(card).map((RewardItem) => ({ RewardItem })),
      Button_Buy: { visible: left === undefined, label: `${priceOf(card)} ${text(10532)}` },
      Box_Status: { visible: left !== undefined },
      Button_Buy_Touch: { visible: game.AccessHandler.isAccessibility },
    });
    game.TimerManager.removeTask(COUNTDOWN + index);
    if (left === undefined) return;
    const draw = (ms: number) => fill(cell, { 'Box_Status.LabelTime': lasts(Math.floor(ms / 1000)) });
    game.TimerManager.addCountdown(COUNTDOWN + index, left * 1000, draw);
  }

  /** A card that runs can be bought again, so its price is told too. */
  static initCardsByA11y(): FocusItem[] {
    return cards().map((card, index) => {
      const left = timeLeft(card);
      const { gameObj, ...words } = priced(
        priceOf(card),
        'Button_Buy',
        spoken(11203, offerName(card)),
        spoken(11227, lasts(card.validTime)),
        ...(left === undefined ? [] : [spoken(11205, lasts(left))]),
        spoken(11206, rewardsOf(card).map(rewardText).join(',')),
        spoken(11207, privilegesOf(card).join(',')),
        ...(left === undefined ? [spoken(11208)] : []),
        spoken(11209),
      );
      return { ...words, gameObj: { ...gameObj, index }, data: card };
    });
  }
}
