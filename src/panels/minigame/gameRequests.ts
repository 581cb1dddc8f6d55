import { game } from '../../core/game.ts';
import type { GameTable } from '../../rules/skillGames.ts';

type Ask = (level: number, skill: number) => void;

interface Requests {
  /** For the levels, where they aren't here already. */
  readonly levels?: () => void;
  /** To play one; a game without it begins at once, and is paid for when it is over. */
  readonly play?: Ask;
  /** For the prize of one that was won before. */
  readonly sweep: Ask;
}

/** What each game asks of the server. */
export const gameRequests: Readonly<Record<GameTable, Requests>> = {
  MetronomeGame: {
    play: (id, subAttType) => game.SenderService.C2S_MetronomeGame_Start({ id, subAttType }),
    sweep: (id, subAttType) => game.SenderService.C2S_MetronomeGame_Sweep({ id, subAttType }),
  },
  CarveTapGame: {
    levels: () => game.SenderService.C2S_CarveTapGame_Info(),
    sweep: (level, subAttType) => game.SenderService.C2S_CarveTapGame_Sweep({ level, subAttType }),
  },
  FlopGame: {
    levels: () => game.SenderService.C2S_FlopGame_Info(),
    play: (level, subAttType) => game.SenderService.C2S_FlopGame_Cost({ level, gameStr: '', subAttType }),
    sweep: (level, subAttType) => game.SenderService.C2S_FlopGame_Sweep({ level, subAttType }),
  },
  DistractingGame: {
    levels: () => game.SenderService.C2S_DistractingGame_Info(),
    play: (levelNumber, id) => game.SenderService.C2S_DistractingGame_Cost({ id, levelNumber }),
    sweep: (levelNumber, id) => game.SenderService.C2S_DistractingGame_Sweep({ id, levelNumber }),
  },
};
