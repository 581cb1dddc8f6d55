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
  /**
   * The scores that boards have asked for, by `columnOf`: with thousands of players, counting them each time is slow.
   * They stay right, because a role that changes becomes a new contender.
   */
  readonly counted: number[];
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
    counted: [],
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
    counted: [],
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

export interface Contenders {
  /** The player of the turn. */
  readonly own: Contender;
  /** This player and everybody else. */
  readonly all: readonly Contender[];
}

/** All players of the game server and the townspeople, as they are now. */
export function contenders(turn: Turn): Contenders {
  const own = player(turn.role);
  const all = playersOf(turn.players).concat(townOf(turn));
  const place = turn.players.indexOf(turn.before);
  // Players who are just beginning aren't among the others yet.
  all[place < 0 ? all.length : place] = own;
  return { own, all };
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

/** The boards, with the places of their scores in the lists `counted`. */
const columns = new Map<string, number>();

function columnOf(board: Board, building: number): number {
  const key = `${board.id},${building}`;
  const column = columns.get(key) ?? columns.size;
  columns.set(key, column);
  return column;
}

/** Less than any score. */
const NONE = -1;

/** Below zero when `a` stands before `b` with the same score. */
const order = ({ who: a }: Contender, { who: b }: Contender): number => b.level - a.level || a.role_id - b.role_id;

/** A player's place on a board, and the sum of all scores there. Place and score are 0 for one who isn't on it. */
interface Standing {
  readonly place: number;
  readonly score: number;
  readonly total: number;
}

/**
 * The order of a board. Boards of a city rank only its players. Everybody who enters is told the first of many boards
 * and the ranks of all buildings, so these are found without a list.
 */
export class Ranking {
  readonly #column: number;

  constructor(
    private readonly board: Board,
    private readonly people: Contenders,
    private readonly city: number,
    /** The kind of building, on a board of buildings. */
    private readonly building = 0,
  ) {
    this.#column = columnOf(board, building);
  }

  /** The score that counts here; `NONE` for those who aren't on the board. */
  #scoreOf(one: Contender): number {
    const { board, city } = this;
    if (board.regional && !(city && one.who.city_id === city)) return NONE;
    const score = one.counted[this.#column] ?? this.#count(one);
    return score < board.minScore ? NONE : score;
  }

  #count(one: Contender): number {
    const { board, building } = this;
    const score = scores[board.rankType as Kind](one, board, building) ?? NONE;
    one.counted[this.#column] = score;
    return score;
  }

  get first(): Contender | undefined {
    let first: Contender | undefined;
    let best = NONE;
    for (const one of this.people.all) {
      const score = this.#scoreOf(one);
      if (score < best || score === NONE || (first && score === best && order(first, one) < 0)) continue;
      first = one;
      best = score;
    }
    return first;
  }

  /** The standing of the player of the turn. */
  get own(): Standing {
    const { own, all } = this.people;
    const score = this.#scoreOf(own);
    let ahead = 0;
    let total = 0;
    for (const one of all) {
      const other = this.#scoreOf(one);
      if (other === NONE) continue;
      total += other;
      if (other > score || (other === score && order(one, own) < 0)) ahead++;
    }
    return score === NONE ? { place: 0, score: 0, total } : { place: 1 + ahead, score, total };
  }

  /** Its lines, the best first. */
  get lines(): RankRoleInfo[] {
    const all: { one: Contender; score: number }[] = [];
    for (const one of this.people.all) {
      const score = this.#scoreOf(one);
      if (score !== NONE) all.push({ one, score });
    }
    all.sort((a, b) => b.score - a.score || order(a.one, b.one));
    return all.slice(0, PLACES).map(({ one }) => this.lineOf(one));
  }

  /** A line in the form of the message. */
  lineOf(one: Contender): RankRoleInfo {
    const career = one.careers.find(({ profession }) => profession === this.board.profession);
    return { ...one.who, score: this.#scoreOf(one), profession_level: career?.profession_level ?? 0 };
  }
}
