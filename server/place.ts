import { COINS, currency, GEMS, ITEM, item } from '../src/rules/things.ts';
import type { Counts } from './counts.ts';
import { beginCareer, chooseAvatar } from './role.ts';
import { find } from './tables.ts';
import type { Turn } from './turn.ts';

/** Where a role stands. With a career it is complete. */
export interface Place {
  readonly avatar?: number;
  readonly name?: string;
  /** The last level of the tutorial that was won. */
  readonly tutorial?: number;
  readonly career?: number;
  /** The step of the new-player guide; -3 when it is over. */
  readonly guide?: number;
  readonly level?: number;
  readonly coins?: number;
  readonly gems?: number;
  readonly items?: Counts;
}

/** Puts a role there. */
export const place =
  ({ avatar, name, tutorial, career, guide, level, coins, gems, items = {} }: Place) =>
  ({ role, give, pay, send }: Turn): void => {
    const { info } = role;
    if (avatar) chooseAvatar(role, avatar);
    if (name) info.name = name;
    if (tutorial) role.tutorial.guide_record = tutorial;
    if (career) beginCareer(role, career);
    if (guide) info.guideId = guide;
    if (level) {
      info.level = level;
      info.experience = find('RoleLevelCfg', level - 1)?.needExp ?? 0;
      send('S2C_UpdateRoleExp', info);
    }
    const wanted = [
      ...(coins === undefined ? [] : currency(COINS, coins)),
      ...(gems === undefined ? [] : currency(GEMS, gems)),
      ...Object.entries(items).flatMap(([id, count]) => item(Number(id), count)),
    ];
    for (const thing of wanted) {
      const counts = thing.kind === ITEM ? role.items : role.currencies;
      pay([{ ...thing, count: counts[thing.id] ?? 0 }]);
      give([thing]);
    }
  };

/** A player who has been here for a while and has something of everything. */
export const complete: Place = {
  avatar: 102,
  name: 'Ann',
  tutorial: 4,
  career: 101,
  level: 5,
  coins: 25_000,
  gems: 300,
  guide: -3,
  items: {
    101001: 40,
    101007: 12,
    102004: 15,
    102007: 8,
    102019: 6,
    103001: 1,
    104004: 2,
    105001: 3,
    105002: 5,
    106001: 2,
    107001: 3600,
    107003: 500,
    201001: 250,
    201002: 10,
    202001: 3,
    203001: 4,
    401001: 30,
    401021: 12,
    402001: 6,
    402028: 2,
    501001: 10,
  },
};
