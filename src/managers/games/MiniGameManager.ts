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

const carveTapProgress = (record: CarveTapGame_Info_singleGameInfo) => ({
  subAttType: record.sub_att_type,
  /** The highest level that is open, and whether it was won. */
  currentLevel: record.current_level,
  overFlag: record.over_flag,
});

export type CarveTapProgress = Readonly<ReturnType<typeof carveTapProgress>>;

/** Keeps the player's progress in the games that train the skills of a craft. Each skill has a record of its own. */
export class MiniGameManager {
  #metronome: readonly MetronomeProgress[] = [];
  #flop: readonly FlopProgress[] = [];
  #carveTap: readonly CarveTapProgress[] = [];
  #distracting: readonly DistractingProgress[] = [];
  /** Sentences about the games that were heard since the app was started. */
  readonly explained = new Set<string>();

  // ---- messages from the server ----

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

  readonly getMetronomeList = () => this.#metronome;
  readonly getFlopGameList = () => this.#flop;
  readonly getCarveTapGameList = () => this.#carveTap;
  readonly getBubbleGameList = () => this.#distracting;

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
