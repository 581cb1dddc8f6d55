import { COINS, currency, GEMS, ITEM, item } from '../../src/rules/things.ts';
import { addBuilding } from '../features/buildings.ts';
import { addCard, raise } from '../features/cards.ts';
import { beginCareer } from '../features/creation.ts';
import { chooseAvatar } from '../features/looks.ts';
import { somePlace } from '../rules/land.ts';
import type { Counts } from '../turn/counts.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { find, row, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';

/** The state of a role. With a career it is complete. */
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
  /** Amounts by id. A new role has nothing else. */
  readonly items?: Counts;
  /** Levels by type. Missing buildings are added, and the theatre is repaired. */
  readonly buildings?: Counts;
  /** Levels by card. */
  readonly cards?: Counts;
  /** The present main task; all earlier ones are finished. */
  readonly task?: number;
}

/** Sets a role to this state. */
export const place =
  ({ avatar, name, tutorial, career, guide, level, coins, gems, items, buildings, cards, task }: Place) =>
  (turn: Turn): void => {
    const { role, give, pay } = turn;
    const { info } = role;
    if (avatar) chooseAvatar(role, avatar);
    if (name) info.name = name;
    if (tutorial) role.tutorial.guide_record = tutorial;
    if (level) reach(role, level);
    if (career) beginCareer(turn, career);
    if (career && items) role.items = {};
    if (guide) info.guideId = guide;
    for (const [id, level] of Object.entries(buildings ?? {})) build(turn, Number(id), level);
    for (const [id, level] of Object.entries(cards ?? {}))
      raise(role.cards.find(({ card_id }) => card_id === Number(id)) ?? addCard(role, Number(id)), level);
    if (task) role.mainTask.currTaskId = row('MainTaskCfg', task).id;
    const wanted = [
      ...(coins === undefined ? [] : currency(COINS, coins)),
      ...(gems === undefined ? [] : currency(GEMS, gems)),
      ...Object.entries(items ?? {}).flatMap(([id, count]) => item(Number(id), count)),
    ];
    for (const thing of wanted) {
      const counts = thing.kind === ITEM ? role.items : role.currencies;
      pay([{ ...thing, count: counts[thing.id] ?? 0 }]);
      give([thing]);
    }
  };

function reach({ info }: Role, level: number): void {
  const stage = rows('RoleBreakthroughLevelCfg').find(({ roleLevelLimit }) => roleLevelLimit >= level);
  info.breakthrough_level = Math.max(info.breakthrough_level, stage?.id ?? refuse('not there', `no level ${level}`));
  info.level = level;
  info.experience = find('RoleLevelCfg', level - 1)?.needExp ?? 0;
}

function build({ role, now }: Turn, id: number, level: number): void {
  const known = role.buildings.find(({ building_id }) => building_id === id);
  const building = known ?? addBuilding(role, id, somePlace(role, id) ?? refuse('full'));
  Object.assign(building, { level, fixed: true, last_receive_time: now });
}

/** A player who has played for a while and has something of everything. */
export const complete: Place = {
  avatar: 102,
  name: 'Ann',
  tutorial: 4,
  career: 101,
  level: 5,
  coins: 25_000,
  gems: 300,
  guide: -3,
  task: 1000021,
  buildings: { 1001: 1, 1008: 2, 1009: 2, 1010: 1, 1025: 1, 1011: 1, 1043: 1 },
  cards: { 1001: 3, 1009: 3 },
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
    107004: 10,
    201001: 250,
    201002: 10,
    202001: 3,
    203001: 4,
    401001: 30,
    401021: 12,
    402001: 6,
    402028: 2,
  },
};
