import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { type GameTable, gameTable } from '../../rules/skillGames.ts';

export type Skill = Tables['SubAttributeCfg'];

export interface GameLevel {
  readonly skill: Skill;
  readonly row: Tables[GameTable];
  readonly index: number;
  /** The level before it must be won first. */
  readonly isLocked: boolean;
  /** The level was won, so its reward can be had without playing. */
  readonly isPassed: boolean;
}

interface Progress {
  /** The highest level that is open now. */
  readonly current: number;
  /** The highest level that was ever reached, and whether it was won. */
  readonly top: number;
  readonly isOver: boolean;
  /** The server also lists some levels that were never played. */
  readonly hasPlayed: boolean;
}

const readers: Readonly<Record<GameTable, (skill: number) => Progress | undefined>> = {
  MetronomeGame(skill) {
    const one = game.MiniGameManager.getMetronomeList().find(({ subAttType }) => subAttType === skill);
    return one && { current: one.currentId, top: one.maxId, isOver: one.overFlag, hasPlayed: one.leveList.length > 0 };
  },
  CarveTapGame(skill) {
    const one = game.MiniGameManager.getCarveTapGameList().find(({ subAttType }) => subAttType === skill);
    return one && { current: one.currentLevel, top: one.currentLevel, isOver: one.overFlag, hasPlayed: true };
  },
  FlopGame(skill) {
    const one = game.MiniGameManager.getFlopGameList().find(({ subAttType }) => subAttType === skill);
    return one && { current: one.currentLevel, top: one.maxLevel, isOver: one.overFlag, hasPlayed: true };
  },
  DistractingGame(skill) {
    const one = game.MiniGameManager.getBubbleGameList().find(({ id }) => id === skill);
    const hasPlayed = !!one?.leveList.length;
    return one && { current: one.currentLevelNumber, top: one.maxLevelNumber, isOver: one.overFlag, hasPlayed };
  },
};

/** The skills of a career that have a game, in the order of the school. */
export const gamesOfCareer = (career: number): Skill[] =>
  game.CareerManager.getCareerAttrList(career)
    .flatMap(({ table }) => (table?.gameType ? table : []))
    .sort((a, b) => a.schoolOrder - b.schoolOrder);

/** All open levels, and the first closed one. For a new player the first level is open. */
export function levelsOf(skill: Skill): GameLevel[] {
  const table = gameTable(skill.gameType);
  const [first = 0] = skill.gameId;
  const { current, top, isOver, hasPlayed } = (table && readers[table](skill.id)) ?? {
    current: first,
    top: first,
    isOver: false,
    hasPlayed: false,
  };
  return skill.gameId
    .filter((level) => level <= current + 1)
    .flatMap((level, index) => {
      const row = table && game.JsonTool.getExcelData(table, level);
      const isPassed = hasPlayed && (level < top || (level === top && isOver));
      return row ? { skill, row, index, isLocked: level > current, isPassed } : [];
    });
}
