import { game } from '../../core/game.ts';
import { Picture, Show } from '../../core/named.gen.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { type GameTable, gameTable } from '../../rules/skillGames.ts';
import { Lesson } from '../school/Lesson.ts';

export type Skill = Tables['SubAttributeCfg'];

type Ask = (level: number, skill: number) => void;

/** What a game is like, the player's progress with it, and its requests. */
interface Game {
  readonly look: Picture;
  /** How it is played. By ear each game explains itself. */
  readonly rule: Show;
  progress(skill: number): Progress | undefined;
  /** Requests the levels, if they aren't loaded at the start. */
  readonly levels?: () => void;
  /** Begins a level. A game without this request begins at once, and is paid for at its end. */
  readonly play?: Ask;
  /** Requests the reward of a level that was won before. */
  readonly sweep: Ask;
}

interface Progress {
  readonly current: number;
  /** The highest level that was ever reached, and whether it was won. */
  readonly top: number;
  readonly isOver: boolean;
  /** The server also lists some levels that were never played. */
  readonly hasPlayed: boolean;
}

export const games: Readonly<Record<GameTable, Game>> = {
  MetronomeGame: {
    look: Picture.arrowGame,
    rule: Show.tapInTheGreen,
    progress(skill) {
      const one = game.MiniGameManager.getMetronomeList().find(({ subAttType }) => subAttType === skill);
      const hasPlayed = !!one?.leveList.length;
      return one && { current: one.currentId, top: one.maxId, isOver: one.overFlag, hasPlayed };
    },
    play: (id, subAttType) => game.SenderService.C2S_MetronomeGame_Start({ id, subAttType }),
    sweep: (id, subAttType) => game.SenderService.C2S_MetronomeGame_Sweep({ id, subAttType }),
  },
  CarveTapGame: {
    look: Picture.tappingGame,
    rule: Show.keepTappingBestPlace,
    progress(skill) {
      const one = game.MiniGameManager.getCarveTapGameList().find(({ subAttType }) => subAttType === skill);
      return one && { current: one.currentLevel, top: one.currentLevel, isOver: one.overFlag, hasPlayed: true };
    },
    levels: () => game.SenderService.C2S_CarveTapGame_Info(),
    sweep: (level, subAttType) => game.SenderService.C2S_CarveTapGame_Sweep({ level, subAttType }),
  },
  FlopGame: {
    look: Picture.pairsGame,
    rule: Show.turnMatchingCards,
    progress(skill) {
      const one = game.MiniGameManager.getFlopGameList().find(({ subAttType }) => subAttType === skill);
      return one && { current: one.currentLevel, top: one.maxLevel, isOver: one.overFlag, hasPlayed: true };
    },
    levels: () => game.SenderService.C2S_FlopGame_Info(),
    play: (level, subAttType) => game.SenderService.C2S_FlopGame_Cost({ level, gameStr: '', subAttType }),
    sweep: (level, subAttType) => game.SenderService.C2S_FlopGame_Sweep({ level, subAttType }),
  },
  DistractingGame: {
    look: Picture.bubblesGame,
    rule: Show.popGloomyThoughts,
    progress(skill) {
      const one = game.MiniGameManager.getBubbleGameList().find(({ id }) => id === skill);
      const hasPlayed = !!one?.leveList.length;
      return one && { current: one.currentLevelNumber, top: one.maxLevelNumber, isOver: one.overFlag, hasPlayed };
    },
    levels: () => game.SenderService.C2S_DistractingGame_Info(),
    play: (levelNumber, id) => game.SenderService.C2S_DistractingGame_Cost({ id, levelNumber }),
    sweep: (levelNumber, id) => game.SenderService.C2S_DistractingGame_Sweep({ id, levelNumber }),
  },
};

/** The skills of a career that have a game, in the order of the school. */
export const gamesOfCareer = (career: number): Skill[] =>
  game.CareerManager.getCareerAttrList(career)
    .flatMap(({ table }) => (table?.gameType ? table : []))
    .sort((a, b) => a.schoolOrder - b.schoolOrder);

/** The game that trains a skill. */
export const gameOf = ({ gameType }: Skill): Game | undefined => {
  const table = gameTable(gameType);
  return table && games[table];
};

/** The points that a skill can still gain at this level of its craft. Games bring no more. */
export function roomIn({ id, professionId }: Skill): number {
  const career = game.CareerManager.getCareerById(professionId);
  const skill = career?.attrList.find((one) => one.id === id);
  return career && skill ? new Lesson(career, skill).limit - skill.value : Number.POSITIVE_INFINITY;
}

export const isFull = (skill: Skill): boolean => roomIn(skill) <= 0;

/** All open levels, and the first closed one. For a new player the first level is open. */
export function levelsOf(skill: Skill) {
  const table = gameTable(skill.gameType);
  const [first = 0] = skill.gameId;
  const { current, top, isOver, hasPlayed } = (table && games[table].progress(skill.id)) ?? {
    current: first,
    top: first,
    isOver: false,
    hasPlayed: false,
  };
  return skill.gameId
    .filter((level) => level <= current + 1)
    .flatMap((level, index) => {
      const row = table && game.JsonTool.getExcelData(table, level);
      // The reward of a level that was won can be had without playing.
      const isPassed = hasPlayed && (level < top || (level === top && isOver));
      return row ? { skill, row, index, isLocked: level > current, isPassed } : [];
    });
}

export type GameLevel = ReturnType<typeof levelsOf>[number];
