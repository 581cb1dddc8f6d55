import { service } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';
import { type RankRoleInfo, S2CMsgDefine } from '../../net/proto.gen.ts';

/** The first of a board. */
export interface HonorRank {
  readonly rankId: number;
  readonly role: RankRoleInfo | null;
}

/** Keeps the boards of the best, and who was worshipped how often. */
export class RankManager {
  #honor: HonorRank[] = [];
  readonly #worships = new Map<number, number>();

  updateRankInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_GetRankFirstInfo)
      this.#honor = record.rank_first_list.map((first) => ({ rankId: first.rank_id, role: first.rank_role_info }));
    if (!('worship_info' in record)) return;
    this.#worships.clear();
    for (const { rank_id, num } of record.worship_info) this.#worships.set(rank_id, num);
  }

  getHonorRankList(): HonorRank[] {
    return this.#honor.toSorted((a, b) => a.rankId - b.rankId);
  }

  getWorshipNum(rankId: number): number {
    return this.#worships.get(rankId) ?? 0;
  }

  getTotalWorshipNum(): number {
    return [...this.#worships.values()].reduce((sum, num) => sum + num, 0);
  }

  clearAll(): void {
    this.#honor = [];
    this.#worships.clear();
  }
}

declare module '../../core/game.ts' {
  interface Game {
    RankManager: RankManager;
  }
}
service('RankManager', () => new RankManager());
