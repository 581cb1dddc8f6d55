import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { serverVipWindow } from '../../rules/serverVip.ts';

/** Keeps the rewards for a player's and the whole server's VIP levels. No message of the server tells of them so far. */
export class VipManager {
  /** Levels whose reward was taken. */
  #vipList: readonly number[] = [];
  #serverVipList: readonly number[] = [];
  /** The experience of all players of the server. */
  #serverVipLevel = 0;

  getVipList(): readonly number[] {
    return this.#vipList;
  }

  getServerVipList(): readonly number[] {
    return this.#serverVipList;
  }

  get serverVipLevel(): number {
    return this.#serverVipLevel;
  }

  /** The levels of the server to show, around the first that can be taken. */
  getServerVipShowList(): readonly Tables['ServerVipLevel'][] {
    return serverVipWindow(game.JsonTool.getExcelData('ServerVipLevel'), this.#serverVipList, this.#serverVipLevel);
  }

  /** The place of the first VIP level whose reward wasn't taken. */
  getVipFirstIndex(): number {
    const rows = game.JsonTool.getExcelData('RoleVip');
    return Math.max(
      rows.findIndex(({ level }) => level > 0 && !this.#vipList.includes(level)),
      0,
    );
  }

  clearAll(): void {
    this.#vipList = [];
    this.#serverVipList = [];
    this.#serverVipLevel = 0;
  }
}
