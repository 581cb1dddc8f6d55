import type { friendInfo } from '../../src/net/proto.gen.ts';
import { allRemembered } from '../turn/remembered.ts';
import type { Role } from '../turn/role.ts';
import type { Turn } from '../turn/turn.ts';
import { spelt } from './names.ts';
import { asPerson } from './people.ts';
import { townspeople } from './townspeople.ts';

// How a player finds people who may become friends.

/** The most people who are recommended, and whom a search finds. */
const RECOMMENDED = 10;
const FOUND = 20;

/** The suitable people with the nearest levels. There may be thousands, so only these are checked in detail. */
function nearest<T>(people: readonly T[], own: number, levels: readonly number[], fits: (one: T) => boolean): T[] {
  const byDistance: T[][] = [];
  people.forEach((one, i) => {
    const distance = Math.abs((levels[i] ?? 0) - own);
    byDistance[distance] ??= [];
    byDistance[distance].push(one);
  });
  const found: T[] = [];
  for (const group of byDistance)
    for (const one of group ?? [])
      if (found.length >= RECOMMENDED) return found;
      else if (fits(one)) found.push(one);
  return found;
}

/** Whether a player doesn't know somebody yet. */
function isStrangerTo({ friends, info }: Role): (id: number) => boolean {
  const known = new Set([
    ...[info.role_id, ...friends.list, ...friends.blocked],
    ...[...friends.applications, ...friends.answers].map(({ id }) => id),
  ]);
  return (id) => !known.has(id);
}

const levelsOf = allRemembered(({ info }: Role) => info.level);

function nearPlayers({ role, players }: Turn): friendInfo[] {
  const isStranger = isStrangerTo(role);
  const hasAsked = ({ friends }: Role) => friends.applications.some(({ id }) => id === role.info.role_id);
  const fits = (player: Role) => isStranger(player.info.role_id) && !hasAsked(player);
  return nearest(players, role.info.level, levelsOf(players), fits).map(asPerson);
}

/** Townspeople who may become friends, those of a similar level first. */
export function nearTownspeople(turn: Turn): friendInfo[] {
  const isStranger = isStrangerTo(turn.role);
  const people = townspeople(turn);
  const levels = people.map(({ level }) => level);
  return nearest(people, turn.role.info.level, levels, ({ roleId }) => isStranger(roleId));
}

export const recommended = (turn: Turn): friendInfo[] =>
  [...nearPlayers(turn), ...nearTownspeople(turn)].slice(0, RECOMMENDED);

/** Searches for a number, which names one player, or for letters in all names. */
export function search(turn: Turn, typed: string): friendInfo[] {
  const wanted = spelt(typed.trim());
  if (!wanted) return [];
  const everybody = [...turn.players.map(asPerson), ...townspeople(turn)];
  return everybody
    .filter(({ roleId }) => roleId !== turn.role.info.role_id)
    .filter(({ roleId, name }) => String(roleId) === wanted || spelt(name).includes(wanted))
    .slice(0, FOUND);
}
