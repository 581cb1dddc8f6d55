import { expect, test } from 'vitest';
import { RankManager } from '../../src/managers/social/RankManager.ts';
import type { Answers } from '../../src/net/proto.gen.ts';
import { heard } from './heard.ts';

test('new messages replace a rank board and the praise, but add to the leaders of the boards', () => {
  const ranks = new RankManager();
  const tell = (name: keyof Answers, record: object) => ranks.updateRankInfo(...heard(name, record));
  const tellFirsts = (boards: readonly number[], worships: readonly number[]) =>
    tell('S2C_GetRankFirstInfo', {
      rank_first_list: boards.map((rank_id) => ({ rank_id, rank_role_info: { role_id: 7, city_id: 1 }, city_id: 36 })),
      worship_info: worships.map((rank_id) => ({ rank_id, num: 1 })),
    });

  tell('S2C_GetRankList', { rank_id: 102, self_rank: 2, rank_list: [{ role_id: 5 }, { role_id: 6, city_id: 36 }] });
  expect(ranks.getRankInfo(102)?.rankList[1]).toMatchObject({ roleId: 6, rank: 2, cityId: '36', regionId: '0' });
  tell('S2C_GetRankList', { rank_id: 102, self_rank: 0, self_rank_score: 3 });
  expect(ranks.getRankInfo(102)).toMatchObject({ selfRank: 0, selfScore: 3, rankList: [] });

  tellFirsts([106, 101, 103], [101, 103]);
  tellFirsts([102, 101], [102]);
  expect(ranks.getHonorRankList().map(({ rankId }) => rankId)).toEqual([101, 102, 103, 106]);
  expect(ranks.getHonorRankInfo(101)).toMatchObject({ roleId: 7, rank: 1, cityId: '36' });
  expect([ranks.getWorshipNum(101), ranks.getWorshipNum(102), ranks.getTotalWorshipNum()]).toEqual([0, 1, 1]);
  tell('S2C_Worship', {});
  expect([ranks.getTotalWorshipNum(), ranks.getHonorRankList().length]).toEqual([0, 4]);

  ranks.clearAll();
  expect([ranks.getRankInfo(102), ranks.getHonorRankList()]).toEqual([undefined, []]);
});
