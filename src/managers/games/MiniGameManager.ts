import { game } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';
import {
  type CarveTapGame_Info_singleGameInfo,
  type DistractingGameInfo_SingleInfo,
  type FlopGame_Info_gameStrInfo,
  type FlopGame_Info_singleGameInfo,
  type MetronomeGameInfo_SingleInfo,
  S2CMsgDefine,
} from '../../net/proto.gen.ts';
import { gameTable } from '../../rules/skillGames.ts';
import { priceOf } from '../items/prices.ts';
import { merged } from '../merged.ts';

export type MetronomeProgress = MetronomeGameInfo_SingleInfo;
export type FlopProgress = FlopGame_Info_singleGameInfo;
export type DistractingProgress = DistractingGameInfo_SingleInfo;

export interface CarveTapProgress {
  readonly subAttType: number;
  /** The highest level that is open, and whether it was won. */
  readonly currentLevel: number;
  readonly overFlag: boolean;
}

const carveTapProgress = (record: CarveTapGame_Info_singleGameInfo): CarveTapProgress => ({
  subAttType: record.sub_att_type,
  currentLevel: record.current_level,
  overFlag: record.over_flag,
});

/** Keeps the player's progress in the games that train the skills of a craft. Each skill has a record of its own. */
export class MiniGameManager {
  #metronome: readonly MetronomeProgress[] = [];
  #flop: readonly FlopProgress[] = [];
  #carveTap: readonly CarveTapProgress[] = [];
  #distracting: readonly DistractingProgress[] = [];
  /** Sentences about the games that were heard since the app was started. */
  readonly explained = new Set<string>();

  // ---- what the server tells ----

  updateGameInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_DistractingGameInfo) this.#distracting = record.DistractingList;
    if (id === S2CMsgDefine.S2C_MetronomeGameInfo) this.#metronome = record.MetronomeList;
    if (id === S2CMsgDefine.S2C_SingleMetronomeGameInfo && record.singleMetronomeGameInfo)
      this.#metronome = merged(this.#metronome, [record.singleMetronomeGameInfo], ({ subAttType }) => subAttType);
  }

  updateFlopGameInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_FlopGame_Info) this.#flop = record.FlopGameList;
  }

  updateCarveTapGameInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_CarveTapGame_Info) this.#carveTap = record.CarveTapGameList.map(carveTapProgress);
  }

  // ---- what the panels ask ----

  getMetronomeList(): readonly MetronomeProgress[] {
    return this.#metronome;
  }

  getFlopGameList(): readonly FlopProgress[] {
    return this.#flop;
  }

  getCarveTapGameList(): readonly CarveTapProgress[] {
    return this.#carveTap;
  }

  getBubbleGameList(): readonly DistractingProgress[] {
    return this.#distracting;
  }

  /** The cards that were left lying, by level. */
  getGameStr(skill: number): readonly FlopGame_Info_gameStrInfo[] {
    return this.#flop.find(({ subAttType }) => subAttType === skill)?.allGameStr ?? [];
  }

  getGameStrByLevel(skill: number, level: number): string | null {
    return this.getGameStr(skill).find((saved) => saved.level === level)?.gameStr ?? null;
  }

  beginEnable(gameType: number, level: number): boolean {
    const table = gameTable(gameType);
    const row = table && game.JsonTool.findRow(table, level);
    return !!row && !game.ItemManager.checkConsumeItem(priceOf(row)).length;
  }

  /** The next message of each kind replaces what is known. */
  clearAll(): void {}
}
