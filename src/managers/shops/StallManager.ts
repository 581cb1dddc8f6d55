import { service } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';
import { type S2C_GetAllSaleShopInfo, S2CMsgDefine } from '../../net/proto.gen.ts';
import { COINS, GEMS } from '../../rules/things.ts';

/** Keeps what the player's stall sells and has taken in. */
export class StallManager {
  stall?: S2C_GetAllSaleShopInfo;

  updateStallInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_GetAllSaleShopInfo) this.stall = record;
  }

  /** The takings that wait. */
  getAllGoodsProfit(): { readonly current: { readonly coin: number; readonly diamond: number } } {
    const taken = this.stall?.reward_info?.reward_currency ?? [];
    const of = (id: number) => taken.find(({ currency_id }) => currency_id === id)?.currency_count ?? 0;
    return { current: { coin: of(COINS), diamond: of(GEMS) } };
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
