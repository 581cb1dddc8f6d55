import type { friendInfo, S2C_Role_Detail } from '../../src/net/proto.gen.ts';
import { isHouse } from '../../src/rules/buildingKinds.ts';
import { levelId } from '../../src/rules/buildings.ts';
import { CRAFT } from '../../src/rules/careers.ts';
import type { Conditions } from '../../src/rules/conditions.ts';
import { CONDITION } from '../../src/rules/conditions.ts';
import { buildingScore, type SCORE } from '../../src/rules/scores.ts';
import { total } from '../../src/rules/total.ts';
import { PLAIN_BUBBLE, PLAIN_FRAME } from '../turn/role.ts';
import { DAY } from '../turn/seconds.ts';
import { find, row, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { type Language, type Words, wordsIn } from './languages.ts';

declare module '../turn/town.ts' {
  interface Town {
    /** The time at which the townspeople began their trades, in seconds; 0 until a player first meets them. */
    begun: number;
  }
}

/** Their ids stay below those of players. */
const FIRST = 1001;

/** The names of the townspeople. All other data depend on the place in this list. */
const names: readonly Words[] = [
  ['Maple', '枫糖小铺', '楓糖小鋪'],
  ['Pepper Pot', '胡椒罐', '胡椒罐'],
  ['Old Kettle', '老水壶', '老水壺'],
  ['Juniper', '杜松子', '杜松子'],
  ['Bean Counter', '数豆子', '數豆子'],
  ['Willa', '薇拉', '薇拉'],
  ['Tin Whistle', '铁皮哨', '鐵皮哨'],
  ['Cinnamon', '桂皮香', '桂皮香'],
  ['Harbour Cat', '码头猫', '碼頭貓'],
  ['Otto', '奥托', '奧托'],
  ['Ladle Lou', '长勺阿露', '長勺阿露'],
  ['Sunday Soup', '周日的汤', '週日的湯'],
  ['Fig Tree', '无花果', '無花果'],
  ['Nutmeg', '肉豆蔻', '肉豆蔻'],
  ['Quiet Oven', '安静烤箱', '安靜烤箱'],
  ['Rosalind', '罗莎', '羅莎'],
  ['Barley', '大麦茶', '大麥茶'],
  ['Drizzle', '毛毛雨', '毛毛雨'],
  ['Copper Pan', '铜锅子', '銅鍋子'],
  ['Mossy Stone', '青苔石', '青苔石'],
  ['Vanilla', '香草荚', '香草莢'],
  ['Ivo', '伊沃', '伊沃'],
  ['Lentil', '小扁豆', '小扁豆'],
  ['Night Baker', '夜班面包', '夜班麵包'],
  ['Gingersnap', '姜饼脆', '薑餅脆'],
  ['Pansy', '三色堇', '三色堇'],
  ['Radish Field', '萝卜地', '蘿蔔田'],
  ['Ferry Bell', '渡船铃', '渡船鈴'],
  ['Hazel', '榛果', '榛果'],
  ['Umbrella', '油纸伞', '油紙傘'],
  ['Early Bird', '早起鸟', '早起鳥'],
  ['Saffron', '藏红花', '番紅花'],
  ['Tofu Tom', '豆腐阿汤', '豆腐阿湯'],
  ['Wooden Spoon', '木勺子', '木勺子'],
  ['Yuzu', '柚子皮', '柚子皮'],
  ['Apron Ed', '围裙阿德', '圍裙阿德'],
  ['Clover', '三叶草', '三葉草'],
  ['Market Drum', '集市鼓', '市集鼓'],
  ['Eleven Eggs', '十一个蛋', '十一顆蛋'],
  ['Leander', '利安', '利安'],
  ['Crumb', '面包屑', '麵包屑'],
  ['Sorrel', '酸模叶', '酸模葉'],
  ['Courgette', '西葫芦', '櫛瓜'],
  ['Warm Brick', '暖砖头', '暖磚頭'],
  ['Imogen', '伊莫', '伊莫'],
  ['Dumpling Dan', '饺子阿丹', '餃子阿丹'],
  ['Kite String', '风筝线', '風箏線'],
  ['Honeycomb', '蜂巢蜜', '蜂巢蜜'],
  ['Anise', '八角香', '八角香'],
  ['Rice Moon', '米粒月', '米粒月'],
  ['Velvet Bun', '丝绒包', '絲絨包'],
  ['Jasper', '贾斯珀', '賈斯珀'],
  ['Oat Meadow', '燕麦草地', '燕麥草地'],
  ['Thistle', '蓟花', '薊花'],
  ['Big Wok', '大铁锅', '大鐵鍋'],
];

/** Whether a townsperson has this name in any language; `sound` is in lower case, without spaces. */
export const isTownName = (sound: string): boolean =>
  names.some((all) => all.some((one) => one.toLowerCase().replaceAll(' ', '') === sound));

/** A townsperson with the data for their card and the boards. */
export interface Townsperson extends friendInfo, Omit<S2C_Role_Detail, 'role_type' | 'totalScore'> {
  readonly scores: Readonly<Record<keyof typeof SCORE, number>>;
  /** Whether they come every day. */
  readonly isRegular: boolean;
}

/** Days between two visits. */
const habits = [1, 1, 2, 1, 5, 1, 12];

/** The time of the last visit. All visits are at the same hour. */
function lastVisit(place: number, now: number): number {
  const hour = (place * 5000) % DAY;
  const pace = DAY * (habits[place % habits.length] ?? 1);
  return Math.floor((now - hour) / pace) * pace + hour;
}

/** From this level on each further one takes longer, as it does for players. Otherwise these would fall behind. */
const SLOWER = 25;

/** The level of a townsperson's trade. Townspeople rise slowly, some faster than others. */
function levelOf(place: number, age: number): number {
  const start = 2 + Math.floor((((place * 17) % names.length) * 4) / 5);
  const steady = start + Math.floor((age / DAY) * (0.1 + (place % 4) / 10));
  const bend = Math.max(start, SLOWER);
  const level = steady > bend ? Math.floor(Math.sqrt(bend ** 2 + 2 * SLOWER * (steady - bend))) : steady;
  return Math.min(rows('RoleLevelCfg').length, level);
}

/** The player's level that a row asks for. */
const levelAsked = ({ functionType = [], functionParam = [] }: Conditions): number =>
  functionParam[functionType.indexOf(CONDITION.level)] ?? 0;

/** The level of a building that belongs to somebody of this level. */
function buildingLevel(id: number, level: number): number {
  let reached = 1;
  for (;;) {
    const step = find('BuildingLevel', levelId(id, reached));
    if (!step || levelAsked(step) > level || !find('BuildingLevel', levelId(id, reached + 1))) return reached;
    reached++;
  }
}

function buildingsOf(career: number, level: number) {
  const known = rows('Building').filter(
    (house) => house.unlock && isHouse(house) && house.careerId.includes(career) && levelAsked(house) <= level,
  );
  return known.map(({ id: building_id }) => ({ building_id, level: buildingLevel(building_id, level) }));
}

/** The craft of a townsperson. */
function craftOf(place: number): number {
  const crafts = rows('RoleCareer');
  return crafts[place % crafts.length]?.id ?? CRAFT.sugar;
}

/** How many townspeople have a craft. */
export const townspeopleIn = (craft: number): number => names.filter((_, place) => craftOf(place) === craft).length;

const grown = new Map<string, Omit<Townsperson, 'loginTime'>>();

const craftLevel = (level: number): number => Math.min(12, 1 + Math.floor(level / 8));

/** The lesson points that a craft's level asked for. */
const lessonsOf = (craft: number, level: number): number =>
  rows('CareerLevel').find((row) => row.careerId === craft && row.level === craftLevel(level) - 1)?.functionParam2[0] ??
  20;

/** A townsperson at a level, independent of the time. */
function atLevel(place: number, level: number, language: Language): Omit<Townsperson, 'loginTime'> {
  const key = `${place},${level},${language}`;
  const person = grown.get(key) ?? grow(place, level, language);
  grown.set(key, person);
  return person;
}

function grow(place: number, level: number, language: Language): Omit<Townsperson, 'loginTime'> {
  const avatars = rows('RoleDecoration');
  const avatar = avatars[place % avatars.length] ?? row('RoleDecoration', 101);
  const craft = craftOf(place);
  const building_list = buildingsOf(craft, level);
  Object.freeze(building_list);
  const parts = {
    staff: 120 * level,
    crafts: lessonsOf(craft, level) + (place % 9),
    stories: 10 * Math.floor(level / 3),
    buildings: total(building_list, ({ building_id: id, level }) =>
      buildingScore(find('Building', id), find('BuildingLevel', levelId(id, level))),
    ),
  };
  return {
    roleId: FIRST + place,
    name: wordsIn(language, names[place] as Words),
    level,
    imageId: avatar.id,
    headImageId: avatar.headImageId,
    headFrameId: level < 30 ? PLAIN_FRAME : 402,
    chatBubbleId: level < 30 ? PLAIN_BUBBLE : 502,
    breakthrough_level: rows('RoleBreakthroughLevelCfg').find(({ roleLevelLimit }) => roleLevelLimit >= level)?.id ?? 1,
    contribute: level ** 2 + place,
    building_list,
    profession_info: [{ profession: craft, profession_level: craftLevel(level) }],
    scores: { total: total(Object.values(parts), (score) => score), ...parts },
    isRegular: habits[place % habits.length] === 1,
  };
}

const townsperson = (place: number, { now, town, role }: Turn): Townsperson => ({
  ...atLevel(place, levelOf(place, now - town.begun), role.language),
  loginTime: lastVisit(place, now),
});

/** The time at which they began their trades. */
export function begin({ town, now }: Turn): number {
  town.begun ||= now;
  return town.begun;
}

/** All townspeople at the time of a turn. Their data depend only on the tables and the clock. */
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
