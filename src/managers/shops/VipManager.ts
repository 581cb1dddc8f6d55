import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { serverVipWindow } from '../../rules/serverVip.ts';

/** Rewards for a player's and the whole server's VIP levels. No message of the server contains them so far. */
export class VipManager {
  /** Levels whose reward was taken. */
  getVipList(): readonly number[] {
    return [];
  }

  getServerVipList(): readonly number[] {
    return [];
  }

  /** The experience of all players of the server. */
  get serverVipLevel(): number {
    return 0;
  }

  /** The levels of the server to show, around the first that can be taken. */
  getServerVipShowList(): readonly Tables['ServerVipLevel'][] {
    return serverVipWindow(game.JsonTool.getExcelData('ServerVipLevel'), this.getServerVipList(), this.serverVipLevel);
  }

  /** The place of the first VIP level whose reward wasn't taken. */
  getVipFirstIndex(): number {
    const rows = game.JsonTool.getExcelData('RoleVip');
    return Math.max(
      rows.findIndex(({ level }) => level > 0 && !this.getVipList().includes(level)),
      0,
    );
  }

  clearAll(): void {}
}
