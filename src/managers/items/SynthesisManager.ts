import { service } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';
import { S2CMsgDefine } from '../../net/proto.gen.ts';

/** Keeps what the player has made from other things. */
export class SynthesisManager {
  /** By recipe, how often it was made. */
  readonly counts = new Map<number, number>();

  updateInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_PushCombinationRecord) {
      this.counts.clear();
      for (const made of record.combination_record_list) this.counts.set(made.combination_cfg_id, made.count);
    }
    if (id === S2CMsgDefine.S2C_CombinationRequest && record.combination_info)
      this.counts.set(record.combination_info.combination_cfg_id, record.combination_info.count);
  }
}

declare module '../../core/game.ts' {
  interface Game {
    SynthesisManager: SynthesisManager;
  }
}
service('SynthesisManager', () => new SynthesisManager());
