import type { Tables } from '../../src/core/tables.gen.ts';
import { CRAFT } from '../../src/rules/careers.ts';
import { FEATURE } from '../../src/rules/features.ts';
import { priceOf } from '../../src/rules/prices.ts';
import { thingsOf } from '../../src/rules/rewards.ts';
import { type GameTable, gameTable } from '../../src/rules/skillGames.ts';
import { currency, type Thing, things } from '../../src/rules/things.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { find, row } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';

/** A player's progress in the game for a skill. */
export interface GameProgress {
  /** The highest level that is open. */
  level: number;
  /** The last level of all was won. */
  isOver: boolean;
  /** The level that was paid for and isn't finished; 0 for none. */
  playing: number;
  /** The results of the last rounds, by level. */
  rounds: Record<number, boolean[]>;
  /** The cards of an unfinished board, and the seconds that were spent on it. */
  board: string;
  time: number;
}

declare module '../turn/role.ts' {
  interface Role {
    /** By skill. */
    skillGames: Record<number, GameProgress>;
    /** The number of the last report, and the reward of the game that it ended. */
    lastGameReport: { seq_id: number; prize: readonly Thing[] | null };
  }
}

/** With more points in a skill than this, rewards also contain the currency of the craft's last game. */
const MASTERY = 100;
const craftCurrencies: Readonly<Record<number, number>> = { [CRAFT.sugar]: 111, [CRAFT.dough]: 112 };

/** An open level, with the progress in its game. */
interface Game<K extends GameTable> {
  readonly skill: Tables['SubAttributeCfg'];
  readonly row: Tables[K];
  readonly progress: GameProgress;
}

const begun = ({ gameId: [first = 0] }: Tables['SubAttributeCfg']): GameProgress => ({
  level: first,
  isOver: false,
  playing: 0,
  rounds: {},
  board: '',
  time: 0,
});

const skillsOf = ({ careers }: Role) => careers.flatMap((career) => career.sub_attributes);

/** The progress in a type of game, for each skill that it trains. */
export const gamesOf = (role: Role, table: GameTable): (GameProgress & { skill: number })[] =>
  skillsOf(role)
    .map(({ sub_attribute_id }) => row('SubAttributeCfg', sub_attribute_id))
    .filter(({ gameType }) => gameTable(gameType) === table)
    .map((skill) => ({ skill: skill.id, ...(role.skillGames[skill.id] ?? begun(skill)) }));

/** An open level, or a refusal. */
export function openGame<K extends GameTable>({ role, need }: Turn, table: K, id: number, level: number): Game<K> {
  need(row('FunctionOpen', FEATURE.skillGames));
  const skill = row('SubAttributeCfg', id);
  if (!skillsOf(role).some((known) => known.sub_attribute_id === id)) refuse('not there', `no skill ${id} yet`);
  if (gameTable(skill.gameType) !== table || !skill.gameId.includes(level)) refuse('not there', `no level ${level}`);
  role.skillGames[id] ??= begun(skill);
  const progress = role.skillGames[id];
  if (level > progress.level) refuse('not open yet');
  return { skill, row: row(table, level), progress };
}

/** Takes the price of a level, and begins it. */
export function begin(turn: Turn, table: GameTable, id: number, level: number): void {
  const { row, progress } = openGame(turn, table, id, level);
  if (progress.playing) refuse('busy');
  turn.pay(priceOf(row));
  Object.assign(progress, { playing: level, board: '', time: 0 });
  progress.rounds[level] = [];
}

/** The level that was begun, or a refusal. */
export function gameUnderWay<K extends GameTable>(turn: Turn, table: K, id: number, level: number): Game<K> {
  const game = openGame(turn, table, id, level);
  if (game.progress.playing !== level) refuse('not now', `level ${level} isn't under way`);
  return game;
}

/** Opens the level after the highest one, which was won. */
function goOn(progress: GameProgress, { nextLevelNumber: level }: Tables[GameTable]): void {
  Object.assign(progress, level > 0 ? { level, isOver: false } : { isOver: true });
}

/** Players who had won the last level of a game go on with those that have come since. */
export function findNewLevels({ skillGames }: Role): void {
  for (const [skill, progress] of Object.entries(skillGames)) {
    const table = gameTable(find('SubAttributeCfg', Number(skill))?.gameType ?? 0);
    const last = table && find(table, progress.level);
    if (last && progress.isOver) goOn(progress, last);
  }
}

/** Ends a level. A lost one sends an empty reward, so that the client knows that the report has arrived. */
export function finish(turn: Turn, { skill, row, progress }: Game<GameTable>, isWon: boolean): readonly Thing[] {
  Object.assign(progress, { playing: 0, board: '', time: 0 });
  if (isWon && row.id === progress.level) goOn(progress, row);
  turn.did('play', skill.id, isWon);
  const reward_info = turn.give(isWon ? prizeOf(turn, skill, row) : []);
  // The client's report is repeated until it is answered, so this reward need not be.
  turn.send('S2C_PushReward', { reward_info });
  return thingsOf(reward_info);
}

/** Gives the reward of a level that was won before, for its price. */
export function sweep(turn: Turn, table: GameTable, id: number, level: number): void {
  const { skill, row, progress } = openGame(turn, table, id, level);
  if (level === progress.level && !progress.isOver) refuse('not open yet');
  turn.pay(priceOf(row));
  turn.did('play', id, true);
  turn.reward(prizeOf(turn, skill, row));
  turn.send(`S2C_${table}_Sweep`);
}

function prizeOf({ role }: Turn, skill: Tables['SubAttributeCfg'], row: Tables[GameTable]) {
  const prize = things(row.RewardType, row.RewardId, row.goodRewardCount);
  const points = skillsOf(role).find(({ sub_attribute_id }) => sub_attribute_id === skill.id)?.sub_attribute_value ?? 0;
  const craft = craftCurrencies[skill.professionId] ?? 0;
  if (points <= MASTERY || row.costId.includes(craft)) return prize;
  return [...prize, ...currency(craft, row.costCount[0] ?? 0)];
}
