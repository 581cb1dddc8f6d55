import { service } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';
import {
  type CarveTapGame_Info_singleGameInfo,
  type DistractingGameInfo_SingleInfo,
  type FlopGame_Info_singleGameInfo,
  type MetronomeGameInfo_SingleInfo,
  S2CMsgDefine,
} from '../../net/proto.gen.ts';

/** Keeps how far the player is in the games that train a career's skills. */
export class MiniGameManager {
  metronomeList: MetronomeGameInfo_SingleInfo[] = [];
  distractingList: DistractingGameInfo_SingleInfo[] = [];
  flopList: FlopGame_Info_singleGameInfo[] = [];
  carveTapList: CarveTapGame_Info_singleGameInfo[] = [];

  updateGameInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_DistractingGameInfo) this.distractingList = record.DistractingList;
    if (id === S2CMsgDefine.S2C_MetronomeGameInfo) this.metronomeList = record.MetronomeList;
    if (id === S2CMsgDefine.S2C_SingleMetronomeGameInfo && record.singleMetronomeGameInfo) {
      const changed = record.singleMetronomeGameInfo;
      const others = this.metronomeList.filter((info) => info.subAttType !== changed.subAttType);
      this.metronomeList = [...others, changed];
    }
  }

  updateFlopGameInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_FlopGame_Info) this.flopList = record.FlopGameList;
  }

  updateCarveTapGameInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_CarveTapGame_Info) this.carveTapList = record.CarveTapGameList;
  }
}

declare module '../../core/game.ts' {
  interface Game {
    MiniGameManager: MiniGameManager;
  }
}
service('MiniGameManager', () => new MiniGameManager());
