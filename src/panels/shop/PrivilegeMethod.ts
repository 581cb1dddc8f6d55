import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { accented, type FocusItem, nameOf, priced, spoken, text } from '../../core/words.ts';
import { rewardsOf } from '../../managers/items/prices.ts';
import { artOf, exactCount } from '../shared/thing.ts';
import { headCell } from '../social/players.ts';
import { money, priceOfOffer } from './money.ts';

export type Card = Tables['PrivilegeCfg'];

/** The first card has a head of its own. */
const FIRST = 101;
const heads = { first: Picture.lotusHeader, other: Picture.featherHeader } as const;

/** Types of privileges that lend a look. */
const FRAME = 6;
const BUBBLE = 7;

/** The sign and the short text of types of privileges. Those that lend a look show it, others their whole text. */
const signs: Readonly<Record<number, readonly [sign: number, words: number]>> = {
  1: [Picture.helpGiven, Show.moreHelpToGive],
  2: [Picture.help, Show.moreHelpToAsk],
  3: [Picture.warehouseRoom, Show.moreWarehouseRoom],
  9: [Picture.shop, Show.moreFreeRefreshes],
  10: [Picture.friends, Show.moreEnergyToGive],
  11: [Picture.energy, Show.moreEnergyToGet],
};

export const cards = (): readonly Card[] => game.JsonTool.getExcelData('PrivilegeCfg');

/** Seconds until a card ends; undefined for one that the player doesn't have. */
const cardEndsIn = (card: Card): number | undefined =>
  game.ActivityManager.getPrivilegeReceiveList(false).find(({ id }) => id === card.id)?.time;

const lasts = (seconds: number): string => game.Utilities.formatDurationBSeconds(seconds);

const offerName = ({ rechargeId }: Card): string =>
  text(game.JsonTool.getExcelData('RechargeCfg', rechargeId)?.gamerechargenameId ?? 0);

const priceTag = ({ rechargeId }: Card): string => money(priceOfOffer(rechargeId));

const rewardText = (thing: RewardEntry): string => `${nameOf(thing.table)} +${exactCount(thing)}`;

type Privilege = Tables['PrivilegeFunctionCfg'];

const privilegesOf = ({ functionId }: Card): Privilege[] =>
  functionId.flatMap((id) => game.JsonTool.getExcelData('PrivilegeFunctionCfg', id) ?? []);

function lookOf({ functionType: type, functionParam1: id }: Privilege) {
  if (type === FRAME) return game.JsonTool.getExcelData('RoleHeadFrame', id);
  return type === BUBBLE ? game.JsonTool.getExcelData('RoleChatBubble', id) : undefined;
}

function shown(privilege: Privilege): string {
  const look = lookOf(privilege);
  const [sign, words] = signs[privilege.functionType] ?? [look?.imageId, 0];
  if (!sign) return said(privilege);
  const name = look ? nameOf(look) : text(words, privilege.functionParam1).replace(/\+.*/, accented);
  return `<img src='${uiPicture(sign)}' width='40' height='40'/> ${name}`;
}

function said(privilege: Privilege): string {
  const { textId, functionParam1, functionParam2, functionParam3, functionParam4 } = privilege;
  const look = lookOf(privilege);
  return text(textId, look ? nameOf(look) : functionParam1, functionParam2, functionParam3, functionParam4);
}

export class PrivilegeMethod extends PanelMethod {
  static initUI(root: RootOf<'Privilege'>): void {
    fill(root, { 'Box.List': cards().map(cardCell) });
  }

  static drawTimes(root: RootOf<'Privilege'>): void {
    const list = root.find('Box.List');
    for (const [i, card] of cards().entries()) {
      const left = cardEndsIn(card);
      if (left !== undefined) fill(list.cellAt(i), { 'Box_Status.LabelTime': lasts(left) });
    }
  }

  /** A card can be extended, so its price is said while it runs, too. */
  static initCardsByA11y(): FocusItem[] {
    return cards().map((card, index) => {
      const left = cardEndsIn(card);
      const { gameObj, ...words } = priced(
        priceTag(card),
        'Button_Buy',
        spoken(Say.privilegeName, offerName(card)),
        spoken(Say.privilegeLasts, lasts(card.validTime)),
        ...(left === undefined ? [] : [spoken(Say.privilegeTimeLeft, lasts(left))]),
        spoken(Say.bringsDaily, game.ItemManager.getListTTSByItemList(rewardsOf(card))),
        spoken(Say.grants, privilegesOf(card).map(said).join(',')),
        ...(left === undefined ? [spoken(Say.notYours)] : []),
        spoken(Say.tapToBuyPrivilege),
      );
      return { ...words, gameObj: { ...gameObj, index }, data: card };
    });
  }
}

function cardCell(card: Card) {
  const left = cardEndsIn(card);
  const privileges = privilegesOf(card);
  const frame = privileges.find(({ functionType }) => functionType === FRAME);
  const bubble = privileges.find(({ functionType }) => functionType === BUBBLE);
  return {
    CardBg: uiPicture(card.backGroundId),
    Title: offerName(card),
    ImageIcon: uiPicture(card.iconId),
    Image_2: uiPicture(card.id === FIRST ? heads.first : heads.other),
    'Bottom_2.Label': lasts(card.validTime),
    ...headCell({ headId: game.RoleManager.getHeadId(), headFrameId: frame?.functionParam1 ?? 0 }),
    Bubble: uiPicture((bubble && lookOf(bubble)?.imageId) ?? 0),
    List_Daily: rewardsOf(card).map((thing, i) => ({
      RewardItem: `<img src='${artOf(thing).Icon}' width='48' height='48'/> <font size='${i ? 30 : 42}'>${rewardText(thing)}</font>`,
    })),
    List_Privilege: privileges.map((one) => ({ RewardItem: shown(one) })),
    Button_Buy: { visible: left === undefined, label: text(Show.buyFor, priceTag(card)) },
    Box_Status: { visible: left !== undefined },
    'Box_Status.LabelTime': lasts(left ?? 0),
    data: card,
  };
}
