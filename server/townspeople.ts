import type { friendInfo, S2C_Role_Detail } from '../src/net/proto.gen.ts';
import { isHouse } from '../src/rules/buildingKinds.ts';
import type { Conditions } from '../src/rules/conditions.ts';
import { buildingScore, type SCORE } from '../src/rules/scores.ts';
import { total } from '../src/rules/total.ts';
import { PLAIN_BUBBLE, PLAIN_FRAME } from './features/looks.ts';
import { find, row, rows } from './tables.ts';
import type { Turn } from './turn.ts';

declare module './town.ts' {
  interface Town {
    /** When its people began their trades, in seconds; 0 until a player first meets them. */
    begun: number;
  }
}

const DAY = 86_400;

/** Their ids stay below those of players. */
const FIRST = 1001;

/** Who lives here: the name abroad, and in the home market. Their place in the list tells all else of them. */
const names = [
  ['Maple', '枫糖小铺'],
  ['Pepper Pot', '胡椒罐'],
  ['Old Kettle', '老水壶'],
  ['Juniper', '杜松子'],
  ['Bean Counter', '数豆子'],
  ['Willa', '薇拉'],
  ['Tin Whistle', '铁皮哨'],
  ['Cinnamon', '桂皮香'],
  ['Harbour Cat', '码头猫'],
  ['Otto', '奥托'],
  ['Ladle Lou', '长勺阿露'],
  ['Sunday Soup', '周日的汤'],
  ['Fig Tree', '无花果'],
  ['Nutmeg', '肉豆蔻'],
  ['Quiet Oven', '安静烤箱'],
  ['Rosalind', '罗莎'],
  ['Barley', '大麦茶'],
  ['Drizzle', '毛毛雨'],
  ['Copper Pan', '铜锅子'],
  ['Mossy Stone', '青苔石'],
  ['Vanilla', '香草荚'],
  ['Ivo', '伊沃'],
  ['Lentil', '小扁豆'],
  ['Night Baker', '夜班面包'],
  ['Gingersnap', '姜饼脆'],
  ['Pansy', '三色堇'],
  ['Radish Field', '萝卜地'],
  ['Ferry Bell', '渡船铃'],
  ['Hazel', '榛果'],
  ['Umbrella', '油纸伞'],
  ['Early Bird', '早起鸟'],
  ['Saffron', '藏红花'],
  ['Tofu Tom', '豆腐汤姆'],
  ['Wooden Spoon', '木勺子'],
  ['Yuzu', '柚子皮'],
  ['Apron Ed', '围裙艾德'],
  ['Clover', '三叶草'],
  ['Market Drum', '集市鼓'],
  ['Eleven Eggs', '十一个蛋'],
  ['Leander', '利安'],
  ['Crumb', '面包屑'],
  ['Sorrel', '酸模叶'],
  ['Zucchini', '西葫芦'],
  ['Warm Brick', '暖砖头'],
  ['Imogen', '伊莫'],
  ['Dumpling Dan', '饺子丹'],
  ['Kite String', '风筝线'],
  ['Honeycomb', '蜂巢蜜'],
  ['Anise', '八角香'],
  ['Rice Moon', '米粒月'],
  ['Velvet Bun', '丝绒包'],
  ['Jasper', '贾斯珀'],
  ['Oat Meadow', '燕麦草地'],
  ['Thistle', '蓟花'],
  ['Big Wok', '大铁锅'],
] as const;

/** Whether one of them is called so, at home or abroad; `name` is in small letters. */
export const isTownName = (name: string): boolean =>
  names.some((pair) => pair.some((one) => one.toLowerCase() === name));

/** One of the townspeople as players meet them, with all that their card and the boards tell. */
export interface Townsperson extends friendInfo, Omit<S2C_Role_Detail, 'role_type' | 'totalScore'> {
  readonly scores: Readonly<Record<keyof typeof SCORE, number>>;
  /** Comes every day; the others now and then. */
  readonly isRegular: boolean;
}

/** How many days pass between two visits. */
const habits = [1, 1, 2, 1, 5, 1, 12];

/** The latest of the visits, which all come at the same hour. */
function lastVisit(place: number, now: number): number {
  const hour = (place * 5000) % DAY;
  const pace = DAY * (habits[place % habits.length] ?? 1);
  return Math.floor((now - hour) / pace) * pace + hour;
}

/** They learn their trade slowly, some quicker than others. */
function levelOf(place: number, age: number): number {
  const start = 2 + Math.floor((((place * 17) % names.length) * 4) / 5);
  return Math.min(rows('RoleLevelCfg').length, start + Math.floor((age / DAY) * (0.1 + (place % 4) / 10)));
}

/** The level that a row asks of a player. */
const levelAsked = ({ functionType = [], functionParam = [] }: Conditions): number =>
  functionParam[functionType.indexOf(1)] ?? 0;

/** How far somebody of this level has brought a building. */
function buildingLevel(id: number, level: number): number {
  let reached = 1;
  for (;;) {
    const step = find('BuildingLevel', id * 1000 + reached);
    if (!step || levelAsked(step) > level || !find('BuildingLevel', id * 1000 + reached + 1)) return reached;
    reached++;
  }
}

function buildingsOf(career: number, level: number) {
  const known = rows('Building').filter(
    (house) => house.unlock && isHouse(house) && house.careerId.includes(career) && levelAsked(house) <= level,
  );
  return known.map(({ id: building_id }) => ({ building_id, level: buildingLevel(building_id, level) }));
}

const grown = new Map<string, Omit<Townsperson, 'loginTime'>>();

/** Somebody as they are at a level, whenever that is. */
function atLevel(place: number, level: number, isInChina: boolean): Omit<Townsperson, 'loginTime'> {
  const key = `${place},${level},${isInChina}`;
  const person = grown.get(key) ?? grow(place, level, isInChina);
  grown.set(key, person);
  return person;
}

function grow(place: number, level: number, isInChina: boolean): Omit<Townsperson, 'loginTime'> {
  const avatars = rows('RoleDecoration');
  const avatar = avatars[place % avatars.length] ?? row('RoleDecoration', 101);
  const crafts = rows('RoleCareer');
  const craft = crafts[place % crafts.length]?.id ?? 101;
  const building_list = buildingsOf(craft, level);
  Object.freeze(building_list);
  const parts = {
    staff: 55 * level,
    crafts: 12 * level + (place % 9),
    stories: 10 * Math.floor(level / 3),
    buildings: total(building_list, ({ building_id: id, level }) =>
      buildingScore(find('Building', id), find('BuildingLevel', id * 1000 + level)),
    ),
  };
  return {
    roleId: FIRST + place,
    name: names[place]?.[isInChina ? 1 : 0] ?? '',
    level,
    imageId: avatar.id,
    headImageId: avatar.headImageId,
    headFrameId: level < 30 ? PLAIN_FRAME : 402,
    chatBubbleId: level < 30 ? PLAIN_BUBBLE : 502,
    breakthrough_level: rows('RoleBreakthroughLevelCfg').find(({ roleLevelLimit }) => roleLevelLimit >= level)?.id ?? 1,
    contribute: level ** 2 + place,
    building_list,
    profession_info: [{ profession: craft, profession_level: Math.min(12, 1 + Math.floor(level / 8)) }],
    scores: { total: total(Object.values(parts), (score) => score), ...parts },
    isRegular: habits[place % habits.length] === 1,
  };
}

const townsperson = (place: number, { now, town, isInChina }: Turn): Townsperson => ({
  ...atLevel(place, levelOf(place, now - town.begun), isInChina),
  loginTime: lastVisit(place, now),
});

/** When they began their trades. */
export function begin({ town, now }: Turn): number {
  town.begun ||= now;
  return town.begun;
}

/** Everybody who lives in the town of a turn, as they are at its time: what they do follows from data and the clock. */
export function townspeople(turn: Turn): Townsperson[] {
  begin(turn);
  return names.map((_, place) => townsperson(place, turn));
}

export const isTownsperson = (id: number): boolean => id >= FIRST && id < FIRST + names.length;

/** One of them, by id. */
export const findTownsperson = (turn: Turn, id: number): Townsperson | undefined => {
  if (!isTownsperson(id)) return;
  begin(turn);
  return townsperson(id - FIRST, turn);
};
