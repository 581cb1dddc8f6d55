import type { Heard } from '../../net/heard.ts';
import { type RankRoleInfo, type S2C_GetRankList, S2CMsgDefine, type WorshipInfo } from '../../net/proto.gen.ts';
import { total } from '../../rules/total.ts';

/** A player's line on a board. The place is counted from 1. */
const rankItem = (role: RankRoleInfo, rank: number) => ({
  roleId: role.role_id,
  name: role.name,
  level: role.level,
  imageId: role.imageId,
  headImageId: role.head_image_id,
  score: role.score,
  careerLevel: role.profession_level,
  rank,
  /** Codes; "0" for none. */
  cityId: String(role.city_id),
  regionId: String(role.region_id),
});

/** A board, as the server last sent it. */
const rankInfo = (board: S2C_GetRankList) => ({
  id: board.rank_id,
  type: board.rank_type,
  /** 0 for none; above 100 the player has no line. */
  selfRank: board.self_rank,
  selfScore: board.self_rank_score,
  rankList: board.rank_list.map((role, i) => rankItem(role, i + 1)),
  /** 0 where the board is not one of buildings. */
  buildingId: board.building_id,
  /** The scores of all players together. */
  globalBuildingParams: board.global_building_params,
});

export type RankItem = Readonly<ReturnType<typeof rankItem>>;
export type RankInfo = Readonly<ReturnType<typeof rankInfo>>;

export interface HonorRankInfo extends RankItem {
  readonly rankId: number;
  readonly breakthroughLevel: number;
}

/** Keeps the rank boards, and the praises that the first players got. */
export class RankManager {
  readonly #boards = new Map<number, RankInfo>();
  readonly #honor = new Map<number, HonorRankInfo>();
  readonly #worships = new Map<number, number>();

  readonly convertRankItem = rankItem;
  readonly convertRankInfo = rankInfo;

  updateRankInfo(...[record, id]: Heard): void {
    if (!record) return;
    if (id === S2CMsgDefine.S2C_GetRankList) this.#boards.set(record.rank_id, rankInfo(record));
    else if (id === S2CMsgDefine.S2C_GetRankFirstInfo) {
      for (const { rank_id: rankId, rank_role_info, breakthrough_level, city_id } of record.rank_first_list)
        if (rank_role_info)
          this.#honor.set(rankId, {
            ...rankItem(rank_role_info, 1),
            rankId,
            breakthroughLevel: breakthrough_level,
            cityId: String(city_id),
          });
      this.#countWorships(record.worship_info);
    } else if (id === S2CMsgDefine.S2C_Worship) this.#countWorships(record.worship_info);
  }

  #countWorships(worships: readonly WorshipInfo[]): void {
    this.#worships.clear();
    for (const { rank_id, num } of worships) this.#worships.set(rank_id, num);
  }

  readonly getRankInfo = (rankId: number) => this.#boards.get(rankId);
  readonly getHonorRankList = () => [...this.#honor.values()].sort((a, b) => a.rankId - b.rankId);
  readonly getHonorRankInfo = (rankId: number) => this.#honor.get(rankId);
  readonly getWorshipNum = (rankId: number) => this.#worships.get(rankId) ?? 0;
  readonly getTotalWorshipNum = () => total([...this.#worships.values()], (num) => num);

  clearAll(): void {
    this.#boards.clear();
    this.#honor.clear();
    this.#worships.clear();
  }
}
