import type { Tables } from '../../src/core/tables.gen.ts';
import type { RankRoleInfo } from '../../src/net/proto.gen.ts';
import { isUsable, levelId } from '../../src/rules/buildings.ts';
import { HOME_CITY } from '../../src/rules/homes.ts';
import { BOARD, PLACES } from '../../src/rules/ranks.ts';
import { rowsBy } from '../../src/rules/rowsBy.ts';
import { buildingScore } from '../../src/rules/scores.ts';
import { TOWN_VALUES } from '../../src/rules/things.ts';
import { total } from '../../src/rules/total.ts';
import { allRemembered, remembered } from '../turn/remembered.ts';
import type { Role } from '../turn/role.ts';
import { DAY } from '../turn/seconds.ts';
import { find, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { scoresOf } from './scores.ts';
import { begin, type Townsperson, townspeople } from './townspeople.ts';

type Board = Tables['RankConf'];

interface House {
  readonly building_id: number;
  readonly level: number;
}

/** A player or townsperson, with everything that boards compare. */
export interface Contender {
  readonly who: Omit<RankRoleInfo, 'score' | 'profession_level'>;
  readonly breakthrough_level: number;
  readonly experience: number;
  /** The score of houses and staff. */
  readonly score: number;
  readonly careers: readonly { readonly profession: number; readonly profession_level: number; points: number }[];
  readonly houses: Houses;
  readonly stars: (week: Board) => number;
}

/** The values of somebody's buildings on the boards. */
interface Houses {
  /** The score of the best house of each kind. */
  readonly best: ReadonlyMap<number, number>;
  /** The sums that all buildings add to the town's values. */
  readonly values: readonly number[];
}

const housesOf = remembered((houses: readonly House[]): Houses => {
  const best = new Map<number, number>();
  const values: number[] = [];
  for (const { building_id, level } of houses) {
    const step = find('BuildingLevel', levelId(building_id, level));
    const score = buildingScore(find('Building', building_id), step);
    best.set(building_id, Math.max(score, best.get(building_id) ?? score));
    for (const [i, value] of (step?.index ?? []).entries()) values[i] = (values[i] ?? 0) + value;
  }
  return { best, values };
});

const player = remembered((role: Role): Contender => {
  const { info, careers, buildings, ranks } = role;
  const { staff, buildings: houses } = scoresOf(role);
  const { role_id, name, level, image_id: imageId, head_image_id, city_id, region_id } = info;
  return {
    who: { role_id, name, level, imageId, head_image_id, city_id, region_id },
    breakthrough_level: info.breakthrough_level,
    experience: info.experience,
    score: houses + staff,
    careers: careers.map(({ profession, profession_level, sub_attributes }) => ({
      profession,
      profession_level,
      points: total(sub_attributes, (skill) => skill.sub_attribute_value),
    })),
    houses: housesOf(buildings.filter(isUsable)),
    stars: ({ id }) => ranks.stars[id] ?? 0,
  };
});

const playersOf = allRemembered(player);

const districtsBy = rowsBy((row: Tables['RegionCityCfg']) => row.isQuarrow === 2);

/** Every third townsperson lives in the player's city. */
function homeOf({ roleId }: Townsperson, { city_id }: Role['info']) {
  if (roleId % 3) return { city_id: 0, region_id: 0 };
  const districts = city_id === Number(HOME_CITY) ? districtsBy(rows('RegionCityCfg'), true) : [];
  return { city_id, region_id: Number(districts[Math.floor(roleId / 3) % districts.length]?.id ?? 0) };
}

function townsperson(person: Townsperson, { role, now }: Turn): Contender {
  const { roleId, name, level, imageId, headImageId, scores } = person;
  return {
    who: { role_id: roleId, name, level, imageId, head_image_id: headImageId, ...homeOf(person, role.info) },
    breakthrough_level: person.breakthrough_level,
    experience: find('RoleLevelCfg', level - 1)?.needExp ?? 0,
    score: scores.buildings + scores.staff,
    careers: person.profession_info.map((career) => ({ ...career, points: scores.crafts })),
    houses: housesOf(person.building_list),
    // Townspeople collect their stars evenly over the week.
    stars({ startTime, endTime }) {
      const days = (Math.min(now, endTime) - startTime) / DAY;
      return Math.max(0, Math.floor(days * (1 + (roleId % 7)) * (1 + level / 10)));
    },
  };
}

/** The number of moments that are kept. After weeks of absence, many players need the same midnights. */
const KEPT = 100;
const townIn = new Map<string, readonly Contender[]>();

/** The townspeople at this moment, as a player of this city sees them. */
function townOf(turn: Turn): readonly Contender[] {
  const key = [turn.now, begin(turn), turn.role.language, turn.role.info.city_id].join();
  const people = townIn.get(key) ?? townspeople(turn).map((person) => townsperson(person, turn));
  if (townIn.size >= KEPT) townIn.clear();
  townIn.set(key, people);
  return people;
}

/** The player of the turn, who is the first, and everybody else. */
export type Contenders = readonly [Contender, ...Contender[]];

/** All players of the game server and the townspeople, as they are now. */
export function contenders(turn: Turn): Contenders {
  const own = turn.role.info.role_id;
  return [player(turn.role), ...playersOf(turn.players).filter(({ who }) => who.role_id !== own), ...townOf(turn)];
}

type Kind = (typeof BOARD)[keyof typeof BOARD];

/** The number that counts on each kind of board; undefined for those who aren't on it. */
const scores: Readonly<Record<Kind, (one: Contender, board: Board, building: number) => number | undefined>> = {
  [BOARD.experience]: (one) => one.experience,
  [BOARD.score]: (one) => one.score,
  [BOARD.career]: (one, { profession }) => one.careers.find((career) => career.profession === profession)?.points,
  [BOARD.week]: (one, board) => one.stars(board),
  [BOARD.town]: (one, { cityParamId }) => one.houses.values[TOWN_VALUES.indexOf(cityParamId)] ?? 0,
  [BOARD.building]: (one, _, building) => one.houses.best.get(building),
};

/** A contender with the score that counts on a board. */
interface Ranked {
  readonly one: Contender;
  readonly score: number;
}

/** Below zero when `a` stands before `b`. */
const order = (a: Ranked, b: Ranked): number =>
  b.score - a.score || b.one.who.level - a.one.who.level || a.one.who.role_id - b.one.who.role_id;

/** The order of a board. Boards of a city rank only its players. */
export class Ranking {
  #known?: readonly Ranked[];

  constructor(
    private readonly board: Board,
    private readonly people: readonly Contender[],
    private readonly city: number,
    /** The kind of building, on a board of buildings. */
    readonly building = 0,
  ) {}

  /** The score that counts here; undefined for those who aren't on the board. */
  scoreOf(one: Contender): number | undefined {
    const { board, city, building } = this;
    if (board.regional && !(city && one.who.city_id === city)) return;
    const score = scores[board.rankType as Kind](one, board, building);
    return score === undefined || score < board.minScore ? undefined : score;
  }

  get #all(): readonly Ranked[] {
    if (this.#known) return this.#known;
    const all: Ranked[] = [];
    for (const one of this.people) {
      const score = this.scoreOf(one);
      if (score !== undefined) all.push({ one, score });
    }
    this.#known = all;
    return all;
  }

  /** Everybody who enters is told the first of many boards, so this makes no list. */
  get first(): Ranked | undefined {
    let first: Ranked | undefined;
    for (const one of this.people) {
      const score = this.scoreOf(one);
      if (score !== undefined && !(first && order(first, { one, score }) < 0)) first = { one, score };
    }
    return first;
  }

  /** The place and score of a player; zeros for one who isn't on the board. */
  of(role_id: number): { place: number; score: number } {
    const own = this.#all.find(({ one }) => one.who.role_id === role_id);
    if (!own) return { place: 0, score: 0 };
    return { place: 1 + this.#all.filter((other) => order(other, own) < 0).length, score: own.score };
  }

  /** The sum of all scores. */
  get total(): number {
    return total(this.#all, ({ score }) => score);
  }

  /** Its lines, the best first. */
  get lines(): RankRoleInfo[] {
    return this.#all
      .toSorted(order)
      .slice(0, PLACES)
      .map((ranked) => this.lineOf(ranked));
  }

  /** A line in the form of the message. */
  lineOf({ one, score }: Ranked): RankRoleInfo {
    const career = one.careers.find(({ profession }) => profession === this.board.profession);
    return { ...one.who, score, profession_level: career?.profession_level ?? 0 };
  }
}

/** A player's place on a board, and the sum of all scores there. Place and score are 0 for one who isn't on it. */
interface Standing {
  /** The kind of building, on a board of buildings. */
  readonly kind: number;
  readonly place: number;
  readonly score: number;
  readonly total: number;
}

/**
 * Finds the place of the first player on several boards. With thousands of players most of the time goes into reaching
 * their data, so this does it once for all boards.
 */
export function standings(people: Contenders, rankings: readonly Ranking[]): Standing[] {
  const [one] = people;
  const found = rankings.map((ranking) => ({ ranking, own: ranking.scoreOf(one), ahead: 0, total: 0 }));
  for (const other of people)
    for (const standing of found) {
      const { ranking, own } = standing;
      const score = ranking.scoreOf(other);
      if (score === undefined) continue;
      standing.total += score;
      if (own !== undefined && order({ one: other, score }, { one, score: own }) < 0) standing.ahead++;
    }
  return found.map(({ ranking: { building: kind }, own, ahead, total }) =>
    own === undefined ? { kind, place: 0, score: 0, total } : { kind, place: 1 + ahead, score: own, total },
  );
}
