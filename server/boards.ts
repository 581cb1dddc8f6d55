import type { Tables } from '../src/core/tables.gen.ts';
import type { RankRoleInfo } from '../src/net/proto.gen.ts';
import { isUsable } from '../src/rules/buildings.ts';
import { homeCityCode } from '../src/rules/homes.ts';
import { BOARD } from '../src/rules/ranks.ts';
import { buildingScore } from '../src/rules/scores.ts';
import { total } from '../src/rules/total.ts';
import { scoresOf } from './features/scores.ts';
import type { Role } from './role.ts';
import { find, rows } from './tables.ts';
import { type Townsperson, townspeople } from './townspeople.ts';
import type { Turn } from './turn.ts';

type Board = Tables['RankConf'];

interface House {
  readonly building_id: number;
  readonly level: number;
}

/** Somebody with all that the boards compare. */
export interface Contender {
  readonly who: Omit<RankRoleInfo, 'score' | 'profession_level'>;
  readonly breakthrough_level: number;
  readonly experience: number;
  /** Of houses and staff. */
  readonly score: number;
  readonly careers: readonly { readonly profession: number; readonly profession_level: number; points: number }[];
  readonly houses: readonly House[];
  readonly stars: (week: Board) => number;
}

/** The first value of the town; the others follow it. */
const FIRST_VALUE = 201;

const DAY = 86_400;

const levelRow = ({ building_id, level }: House) => find('BuildingLevel', building_id * 1000 + level);
const scoreOf = (house: House): number => buildingScore(find('Building', house.building_id), levelRow(house));

function player(role: Role): Contender {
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
    houses: buildings.filter(isUsable),
    stars: ({ id }) => ranks.stars[id] ?? 0,
  };
}

/** Every third of the townspeople lives where the player does. */
function homeOf({ roleId }: Townsperson, { city_id }: Role['info']) {
  if (roleId % 3) return { city_id: 0, region_id: 0 };
  const districts = city_id === Number(homeCityCode) ? rows('RegionCityCfg').filter((one) => one.isQuarrow === 2) : [];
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
    houses: person.building_list,
    // They collect them evenly through the week.
    stars({ startTime, endTime }) {
      const days = (Math.min(now, endTime) - startTime) / DAY;
      return Math.max(0, Math.floor(days * (1 + (roleId % 7)) * (1 + level / 10)));
    },
  };
}

/** All players of the game server and the townspeople, as they are now. */
export function contenders(turn: Turn): Contender[] {
  const own = turn.role.info.role_id;
  const others = turn.players.filter(({ info }) => info.role_id !== own);
  return [...[turn.role, ...others].map(player), ...townspeople(turn).map((person) => townsperson(person, turn))];
}

/** What somebody has on a board; nothing for who has no part in it. */
function scoreOn(board: Board, one: Contender, building: number): number | undefined {
  switch (board.rankType) {
    case BOARD.experience:
      return one.experience;
    case BOARD.score:
      return one.score;
    case BOARD.career:
      return one.careers.find(({ profession }) => profession === board.profession)?.points;
    case BOARD.week:
      return one.stars(board);
    case BOARD.town:
      return total(one.houses, (house) => levelRow(house)?.index[board.cityParamId - FIRST_VALUE] ?? 0);
    default: {
      const scores = one.houses.filter(({ building_id }) => building_id === building).map(scoreOf);
      return scores.length ? Math.max(...scores) : undefined;
    }
  }
}

/** A board with all its lines, the best first. Boards of a city rank those who live where the player does. */
export function linesOf(board: Board, people: readonly Contender[], city: number, building = 0): RankRoleInfo[] {
  const isHere = ({ who }: Contender) => !board.regional || (city > 0 && who.city_id === city);
  return people
    .filter(isHere)
    .flatMap((one) => {
      const score = scoreOn(board, one, building);
      const career = one.careers.find(({ profession }) => profession === board.profession);
      if (score === undefined || score < board.minScore) return [];
      return [{ ...one.who, score, profession_level: career?.profession_level ?? 0 }];
    })
    .sort((a, b) => b.score - a.score || b.level - a.level || a.role_id - b.role_id);
}
