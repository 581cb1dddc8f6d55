import { game } from '../../core/game.ts';
import type { GameTable } from '../../rules/skillGames.ts';

type Ask = (level: number, skill: number) => void;

interface Requests {
  /** Requests the levels, if they aren't loaded at the start. */
  readonly levels?: () => void;
  /** Begins a level. A game without this request begins at once, and is paid for at its end. */
  readonly play?: Ask;
  /** Requests the reward of a level that was won before. */
  readonly sweep: Ask;
}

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
