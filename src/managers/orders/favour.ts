import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { NpcList } from '../../net/proto.gen.ts';
import { rowsBy } from '../../rules/rowsBy.ts';
import { getListByArray } from '../items/itemLists.ts';

export enum FavourReward {
  Ready = 0,
  Received = 1,
  Locked = 2,
}

export interface FavourRewardStatus {
  readonly status: FavourReward;
  /** The favour that the reward needs. */
  readonly favorabilityValue: number;
  readonly consumeItemList: readonly RewardEntry[];
}

/** A person in town who orders goods, with the favour that the player has won. */
export interface OrderNpc {
  /** A row of "OrderMainBodyCfg". */
  readonly npcId: number;
  /** 0: they haven't met yet. */
  readonly favorCount: number;
  readonly ordersCount: number;
  readonly visitTaskCount: number;
  /** Rows of "RewardFavorability" whose reward was taken. */
  readonly receiveReward: readonly number[];
  /** The state of each reward of this person. */
  readonly rewardStatus: readonly FavourRewardStatus[];
}

/** People, in the column `type` of "OrderMainBodyCfg". */
const PERSON = 1;

const rewardsOf = rowsBy((row: Tables['RewardFavorability']) => row.mainBodyId);

export const getFavoriteRewardList = (npcId: number): readonly Tables['RewardFavorability'][] =>
  rewardsOf(game.JsonTool.getExcelData('RewardFavorability'), npcId);

export function orderNpc(message: NpcList): OrderNpc {
  const { npcId, favorCount, receiveReward } = message;
  const statusOf = ({ id, favorability }: Tables['RewardFavorability']) => {
    if (receiveReward.includes(id)) return FavourReward.Received;
    return favorCount >= favorability ? FavourReward.Ready : FavourReward.Locked;
  };
  return {
    npcId,
    favorCount,
    ordersCount: message.ordersCount,
    visitTaskCount: message.visitTaskCount,
    receiveReward,
    rewardStatus: getFavoriteRewardList(npcId).map((row) => ({
      status: statusOf(row),
      favorabilityValue: row.favorability,
      consumeItemList: getListByArray({ types: row.rewardType, ids: row.rewardId, counts: row.rewardCount }),
    })),
  };
}

/** All people, as they are before the player has met them. */
export const initNpcListByTpl = (): OrderNpc[] =>
  game.JsonTool.getExcelData('OrderMainBodyCfg')
    .filter(({ type, favorabilityMax }) => type === PERSON && favorabilityMax !== 0)
    .map(({ id: npcId }) => ({
      npcId,
      favorCount: 0,
      ordersCount: 0,
      visitTaskCount: 0,
      receiveReward: [],
      rewardStatus: [],
    }));
