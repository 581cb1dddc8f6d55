import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { NpcList } from '../../net/proto.gen.ts';
import { rowsBy } from '../../rules/rowsBy.ts';
import { getListByArray } from '../items/itemLists.ts';

export enum FavourReward {
  Ready = 0,
  Received = 1,
  Locked = 2,
}

/** People, in the column `type` of "OrderMainBodyCfg". */
const PERSON = 1;

const rewardsOf = rowsBy((row: Tables['RewardFavorability']) => row.mainBodyId);

export const getFavoriteRewardList = (npcId: number): readonly Tables['RewardFavorability'][] =>
  rewardsOf(game.JsonTool.getExcelData('RewardFavorability'), npcId);

/** A person in town who orders goods, a row of "OrderMainBodyCfg", with the favour that the player has won. */
export const orderNpc = (person: NpcList) => ({
  ...person,
  /** The state of each reward of this person, and the favour that it needs. */
  rewardStatus: getFavoriteRewardList(person.npcId).map((row) => ({
    status: statusOf(row, person),
    favorabilityValue: row.favorability,
    consumeItemList: getListByArray({ types: row.rewardType, ids: row.rewardId, counts: row.rewardCount }),
  })),
});

export type OrderNpc = Readonly<ReturnType<typeof orderNpc>>;

function statusOf({ id, favorability }: Tables['RewardFavorability'], { favorCount, receiveReward }: NpcList) {
  if (receiveReward.includes(id)) return FavourReward.Received;
  return favorCount >= favorability ? FavourReward.Ready : FavourReward.Locked;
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
