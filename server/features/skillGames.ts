import type { Tables } from '../../src/core/tables.gen.ts';
import type {
  CarveTapGame_Info_singleGameInfo,
  DistractingGameInfo_SingleInfo,
  FlopGame_Info_singleGameInfo,
  MetronomeGameInfo_SingleInfo,
  Requests,
} from '../../src/net/proto.gen.ts';
import { type FlopCard, FOUND, pairsFound, readBoard } from '../../src/rules/cardBoard.ts';
import { priceOf } from '../../src/rules/prices.ts';
import { asReward } from '../../src/rules/rewards.ts';
import type { Thing } from '../../src/rules/things.ts';
import { begin, finish, gamesOf, gameUnderWay, openGame, sweep } from '../rules/skillGames.ts';
import type { Feature } from '../turn/feature.ts';
import { isSame } from '../turn/records.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { row } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';

/** The longest saved board is shorter, in every language. */
const BOARD_LENGTH = 4000;

// ---- messages to the client ----

const levelsPlayed = <T>(rounds: Record<number, boolean[]>, tell: (round: number, stat: boolean) => T) =>
  Object.entries(rounds).map(([id, results]) => ({
    id: Number(id),
    rinfo: results.map((stat, i) => tell(i + 1, stat)),
  }));

const arrowGames = (role: Role): MetronomeGameInfo_SingleInfo[] =>
  gamesOf(role, 'MetronomeGame').map(({ skill, level, isOver, playing, rounds }) => ({
    subAttType: skill,
    currentId: playing || level,
    currentRid: rounds[playing]?.length ?? 0,
    start: playing > 0,
    overFlag: isOver,
    maxId: level,
    leveList: levelsPlayed(rounds, (id, stat) => ({ id, stat })),
  }));

const tapGames = (role: Role): CarveTapGame_Info_singleGameInfo[] =>
  gamesOf(role, 'CarveTapGame').map(({ skill, level, isOver }) => ({
    sub_att_type: skill,
    current_level: level,
    over_flag: isOver,
  }));

const cardGames = (role: Role): FlopGame_Info_singleGameInfo[] =>
  gamesOf(role, 'FlopGame').map(({ skill, level, isOver, playing, board, time }) => ({
    subAttType: skill,
    currentLevel: playing || level,
    st: playing ? time : -1,
    maxLevel: level,
    overFlag: isOver,
    allGameStr: board ? [{ level: playing, gameStr: board }] : [],
  }));

const bubbleGames = (role: Role): DistractingGameInfo_SingleInfo[] =>
  gamesOf(role, 'DistractingGame').map(({ skill, level, isOver, playing, rounds }) => ({
    id: skill,
    currentLevelNumber: playing || level,
    maxLevelNumber: level,
    overFlag: isOver,
    cost: playing > 0,
    leveList: levelsPlayed(rounds, (rid, stat) => ({ rid, stat })),
  }));

// ---- what it reports ----

interface Round {
  readonly level: number;
  /** From 1. */
  readonly round: number;
  readonly isWon: boolean;
}

/** The reward of a game; null while it goes on. */
type Prize = readonly Thing[] | null;

/** Counts a round. The last one ends the level. */
function playRound(
  turn: Turn,
  table: 'MetronomeGame' | 'DistractingGame',
  skill: number,
  { level, round, isWon }: Round,
): Prize {
  const game = gameUnderWay(turn, table, skill, level);
  const rounds = game.progress.rounds[level] ?? [];
  if (round !== rounds.length + 1) refuse('not now', `round ${round} after ${rounds.length}`);
  rounds.push(isWon);
  const { LevelRounds, passRounds } = game.row;
  return round === LevelRounds ? finish(turn, game, rounds.filter(Boolean).length >= passRounds) : null;
}

/** Takes a report only once. If its answer was lost, the client sends it again, and gets the same answer. */
function once(turn: Turn, seq_id: number, play: () => Prize): void {
  const { role, send } = turn;
  const { lastGameReport: last } = role;
  if (!seq_id || last.seq_id !== seq_id) {
    role.lastGameReport = { seq_id, prize: play() };
  } else if (last.prize) send('S2C_PushReward', { reward_info: asReward(last.prize) });
}

/** Reads the client's board. It must have the cards of the level, each twice. */
function boardOf(text: string, { cardPool }: Tables['FlopGame']): FlopCard[] {
  const fronts = [...cardPool, ...cardPool].map((id) => row('FlopGameCard', id).cardId);
  const board = text.length <= BOARD_LENGTH ? readBoard(text, fronts.length) : undefined;
  const laid = board?.map(({ frontId }) => frontId);
  return board && isSame(laid?.sort(), fronts.sort()) ? board : refuse('not now', 'no such board');
}

/** Whether a board can follow another one: the cards are the same, and found ones stay found. */
const follows = (board: readonly FlopCard[], before: readonly FlopCard[]): boolean =>
  before.every(({ frontId, type }, i) => board[i]?.frontId === frontId && (type !== FOUND || board[i]?.type === FOUND));

/** Counts a found pair, or the end of the game. */
function playCards(turn: Turn, report: Requests['C2S_FlopGame_Update']): Prize {
  const { level, gameStr, subAttType, over, pass, round, st } = report;
  const game = gameUnderWay(turn, 'FlopGame', subAttType, level);
  const { row, progress } = game;
  const board = boardOf(gameStr, row);
  const found = pairsFound(board);
  const pairs = row.cardPool.length;
  if (!follows(board, readBoard(progress.board, 2 * pairs) ?? [])) refuse('not now', 'another board');
  if (round < found || round > pairs || (pass && found < pairs)) refuse('not now', `${round} of ${pairs} pairs`);
  if (st < progress.time || st > Math.max(row.time, row.timeMang)) refuse('not now', `${st} seconds`);
  Object.assign(progress, { board: gameStr, time: st });
  return over ? finish(turn, game, pass) : null;
}

/** Games that train the skills of a craft. The client plays them and reports the results. */
export const skillGames: Feature = {
  role: () => ({ skillGames: {}, lastGameReport: { seq_id: 0, prize: null } }),
  tells: { S2C_MetronomeGameInfo: ({ role }) => ({ MetronomeList: arrowGames(role) }) },

  answers: {
    C2S_MetronomeGame_Open({ role, send }) {
      send('S2C_MetronomeGameInfo', { MetronomeList: arrowGames(role) });
    },
    C2S_MetronomeGame_Start(turn, { id, subAttType }) {
      begin(turn, 'MetronomeGame', subAttType, id);
      tellArrowGame(turn, subAttType);
      turn.send('S2C_MetronomeGame_Start');
    },
    C2S_MetronomeGame_Update(turn, { subAttType, id, rid, win, seq_id }) {
      once(turn, seq_id, () => playRound(turn, 'MetronomeGame', subAttType, { level: id, round: rid, isWon: win }));
      tellArrowGame(turn, subAttType);
      turn.send('S2C_MetronomeGame_Update');
    },
    C2S_MetronomeGame_Sweep: (turn, { id, subAttType }) => sweep(turn, 'MetronomeGame', subAttType, id),

    C2S_CarveTapGame_Info: tellTapGames,
    /** The start of this game isn't reported, so its price is taken at the end. */
    C2S_CarveTapGame_Over(turn, { level, subAttType, pass, value, mode, seq_id }) {
      once(turn, seq_id, () => {
        const game = openGame(turn, 'CarveTapGame', subAttType, level);
        const goal = mode ? game.row.totalProgress : game.row.totalProgressBlind;
        if (value < 0 || value > goal || pass !== (value === goal)) refuse('not now', `${value} of ${goal}`);
        turn.pay(priceOf(game.row));
        return finish(turn, game, pass);
      });
      tellTapGames(turn);
      turn.send('S2C_CarveTapGame_Over');
    },
    C2S_CarveTapGame_Sweep: (turn, { level, subAttType }) => sweep(turn, 'CarveTapGame', subAttType, level),

    C2S_FlopGame_Info: tellCardGames,
    C2S_FlopGame_Cost(turn, { level, subAttType }) {
      begin(turn, 'FlopGame', subAttType, level);
      turn.send('S2C_FlopGame_Cost');
    },
    C2S_FlopGame_Init(turn, { level, gameStr, subAttType }) {
      const { row, progress } = gameUnderWay(turn, 'FlopGame', subAttType, level);
      if (pairsFound(boardOf(gameStr, row))) refuse('not now', 'a new board with pairs that were found');
      progress.board = gameStr;
      turn.send('S2C_FlopGame_Init');
    },
    C2S_FlopGame_Update(turn, report) {
      once(turn, report.seq_id, () => playCards(turn, report));
      if (report.over) tellCardGames(turn);
      turn.send('S2C_FlopGame_Update');
    },
    C2S_FlopGame_Sweep: (turn, { level, subAttType }) => sweep(turn, 'FlopGame', subAttType, level),

    C2S_DistractingGame_Info: tellBubbleGames,
    C2S_DistractingGame_Cost(turn, { id, levelNumber }) {
      begin(turn, 'DistractingGame', id, levelNumber);
      turn.send('S2C_DistractingGame_Cost', { id, currentLevelNumber: levelNumber });
    },
    C2S_DistractingGame_Update(turn, { id, levelNumber, rid, win, seq_id }) {
      once(turn, seq_id, () => playRound(turn, 'DistractingGame', id, { level: levelNumber, round: rid, isWon: win }));
      tellBubbleGames(turn);
      turn.send('S2C_DistractingGame_Update');
    },
    C2S_DistractingGame_Sweep: (turn, { id, levelNumber }) => sweep(turn, 'DistractingGame', id, levelNumber),
  },
};

// The client has to know that a level is over before it shows the reward, because its list continues unfinished games.

function tellArrowGame({ role, send }: Turn, skill: number): void {
  const singleMetronomeGameInfo = arrowGames(role).find(({ subAttType }) => subAttType === skill);
  send('S2C_SingleMetronomeGameInfo', { singleMetronomeGameInfo });
}

function tellTapGames({ role, send }: Turn): void {
  send('S2C_CarveTapGame_Info', { CarveTapGameList: tapGames(role) });
}

function tellCardGames({ role, send }: Turn): void {
  send('S2C_FlopGame_Info', { FlopGameList: cardGames(role) });
}

function tellBubbleGames({ role, send }: Turn): void {
  send('S2C_DistractingGameInfo', { DistractingList: bubbleGames(role) });
}
