import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { portrait, uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, nameOf, rowEntry, soMany, spoken, text } from '../../core/words.ts';
import { FavourReward, getFavoriteRewardList, type OrderNpc } from '../../managers/orders/favour.ts';
import { favourWords, heartsOf, MOST_HEARTS } from '../shared/favour.ts';
import { artOf, countOf } from '../shared/thing.ts';

/** Explanations of a neighbour's numbers. */
export const explanations = {
  RelationshipBtn: [Picture.favour, Show.favour, Show.whatFavourMeans],
  OrderBtnnn: [Picture.neighbourOrder, Show.ordersFilled, Show.whatOrdersMean],
  CountBtn: [Picture.abacus, Show.visits, Show.whatVisitsMean],
} as const;

/** A reward for favour, in the list of its neighbour. */
export interface NeighbourReward {
  readonly row: Tables['RewardFavorability'];
  readonly status: FavourReward;
  readonly thing?: RewardEntry;
}

const rewardsOf = ({ npcId, rewardStatus }: OrderNpc): NeighbourReward[] =>
  getFavoriteRewardList(npcId).map((row, i) => ({
    row,
    status: rewardStatus[i]?.status ?? FavourReward.Locked,
    thing: rewardStatus[i]?.consumeItemList[0],
  }));

export const hasReward = (npc: OrderNpc): boolean =>
  npc.rewardStatus.some(({ status }) => status === FavourReward.Ready);

/** The neighbours whom the player has met, then one of the others in place of all of them. */
function rowsOf(people: readonly OrderNpc[]) {
  const isKnown = ({ favorCount }: OrderNpc) => favorCount > 0;
  const strangers = people.filter((npc) => !isKnown(npc));
  return { shown: [...people.filter(isKnown), ...strangers.slice(0, 1)], strangers: strangers.length };
}

const personOf = ({ npcId }: OrderNpc) => game.JsonTool.findRow('OrderMainBodyCfg', npcId);

export class NeighboursMethod extends PanelMethod {
  static initNpcListInfoUI(root: RootOf<'GoodsOrder'>, people: readonly OrderNpc[]): void {
    const { shown, strangers } = rowsOf(people);
    fill(root, { Relationship: { visible: true }, 'Relationship.List_1': shown.map((npc) => cellOf(npc, strangers)) });
  }

  static initA11yList_NpcList(people: readonly OrderNpc[]): FocusItem[] {
    const { shown, strangers } = rowsOf(people);
    const entries = shown.map((npc, index) => rowEntry('Button_List_Item', index, npc, describe(npc, strangers)));
    return [...entries, entry('BackBtn', spoken(Say.back))];
  }
}

function cellOf(npc: OrderNpc, strangers: number) {
  const person = personOf(npc);
  const isKnown = npc.favorCount > 0;
  return {
    Having: { visible: isKnown },
    Unfamiliar: { visible: !isKnown },
    'Name.Label': isKnown ? nameOf(person) : text(Show.newFaces),
    'ImageBg.Image': isKnown ? portrait(person?.resChaId) : uiPicture(Picture.stranger),
    'Unfamiliar.Label': text(Show.stillToMeet, strangers),
    'Unfamiliar.Label_1': text(Show.fillOrdersToMeet),
    'Having.Relationship.Score': favourWords(npc.favorCount, person?.favorabilityMax ?? 0),
    'Having.Order.Score': String(npc.ordersCount),
    'Having.Count.Score': String(npc.visitTaskCount),
    'Having.List_Heart': Array.from({ length: MOST_HEARTS }, (_, i) => ({
      Red: { visible: i < heartsOf(npc.favorCount) },
      Black: { visible: i >= heartsOf(npc.favorCount) },
    })),
    'Having.Item.List_Item': rewardsOf(npc).map((reward) => ({
      Bg: artOf(reward.thing).Bg,
      Item: { skin: artOf(reward.thing).Icon, gray: reward.status === FavourReward.Received },
      Number: reward.thing ? countOf(reward.thing) : '',
      CanReceive: { visible: reward.status === FavourReward.Ready },
      Count: { visible: reward.status === FavourReward.Locked },
      'Count.Number': String(heartsOf(reward.row.favorability)),
      Received: { visible: npc.receiveReward.includes(reward.row.id), text: text(Show.collected) },
      data: reward,
    })),
    data: npc,
  };
}

function describe(npc: OrderNpc, strangers: number): string {
  if (!npc.favorCount) return spoken(Say.stillToMeet, strangers);
  const open = rewardsOf(npc).filter(({ status }) => status !== FavourReward.Received);
  return [
    nameOf(personOf(npc)),
    spoken(Say.favour, npc.favorCount),
    spoken(Say.ordersFilled, npc.ordersCount),
    spoken(Say.visits, npc.visitTaskCount),
    ...open.flatMap(({ row, thing }) => [spoken(Say.atFavour, row.favorability), soMany(thing?.count, thing?.table)]),
    ...(hasReward(npc) ? [spoken(Say.tapForFavourReward)] : []),
  ].join(',');
}
