import { service } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';
import { type S2C_GetAllSaleShopInfo, S2CMsgDefine } from '../../net/proto.gen.ts';

/** Keeps what the player's stall sells and has taken in. */
export class StallManager {
  stall?: S2C_GetAllSaleShopInfo;

  updateStallInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_GetAllSaleShopInfo) this.stall = record;
  }

  clearAll(): void {
    this.stall = undefined;
  }
}

declare module '../../core/game.ts' {
  interface Game {
    StallManager: StallManager;
  }
}
service('StallManager', () => new StallManager());
