import { beforeEach, expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { startManagers, tell } from './startManagers.ts';

const now = Date.UTC(2026, 2, 5, 12) / 1000;

const skill = (id: number, skillId: number, skillType: number, ...skillParam: number[]) => ({
  id,
  skillId,
  skillType,
  skillParam,
});
const opensAt = (id: number, level: number) => ({
  id,
  professionId: 101,
  functionType: [19],
  functionParam1: [101],
  functionParam2: [level],
});

const tables = {
  RoleLevelCfg: [{ id: 3 }],
  RoleCareer: [{ id: 101, shortNameId: 930001 }],
  TextStage: [{ id: 930001, english: 'Baker' }],
  TextBuilding: [{ id: 1, english: 'the mill' }],
  Building: [{ id: 1008, nameId: 1, type: 1, score: 0 }],
  BuildingLevel: [],
  Card: [{ id: 1, career: 31 }],
  CardCareer: [{ id: 31, nameId: 900031 }],
  Text: [{ id: 900031, english: 'Cook' }],
  SubAttributeCfg: [opensAt(3, 1), opensAt(4, 1), opensAt(1, 2), { id: 8, professionId: 102 }],
  SubAttributeSchoolCfg: [
    { id: 31, subAttributesId: 3, professionLevel: 1, learnTime: 60, otherCareerLearnTime: 600 },
    { id: 32, subAttributesId: 3, professionLevel: 2, learnTime: 90, otherCareerLearnTime: 900 },
  ],
  CareerLevel: [
    {
      id: 1001,
      careerId: 101,
      level: 1,
      // The row's order is not the one in which they are listed.
      functionType: [23, 1],
      functionParam1: [101, 4],
      functionParam2: [40, 0],
      formulaShowList: [501, 502, 503, 504],
    },
    {
      id: 1002,
      careerId: 101,
      level: 2,
      functionType: [12, 11, 21],
      functionParam1: [1, 1, 1008],
      functionParam2: [3, 2, 2],
      functionParam3: [31, 31, 0],
    },
    { id: 1012, careerId: 101, level: 12, functionType: [-1], functionParam1: [0] },
  ],
  RecipeCfg: [501, 502, 503, 504].map((id) => ({ id, order: id === 502 ? 9 : id - 500 })),
  SubAttributeSkillCfg: [1, 2, 3, 4, 5].map((id) => ({ id, desId: 26000 + id, effectResearch: id < 3 })),
  SubAttributeSkillLevelCfg: [
    skill(101, 10, 1, 0),
    skill(102, 10, 1, 0.29),
    skill(103, 10, 1, 0.3),
    skill(117, 17, 2, 1800, 0.02),
    skill(141, 14, 4, 0.1, 0.2),
    skill(142, 14, 4, 0.3, 0.4),
    skill(151, 15, 5, 0.5, 2),
    skill(152, 15, 5, 0.5, 3),
  ],
};

const career = (profession: number, more: object = {}) => ({ profession, profession_level: 1, ...more });
const learned = (sub_attribute_id: number, sub_attribute_value: number, more: object = {}) => ({
  sub_attribute_id,
  sub_attribute_value,
  ...more,
});
const tellCareers = (...profession_info: object[]) => tell('S2C_PushProfessionInfo', { profession_info });
const order = () => game.CareerManager.getCareerList().map(({ id }) => id);

beforeEach(async () => {
  await startManagers(tables);
  tell('S2C_RoleInfoResponse', { level: 3, guideId: 1 });
});

test('a package change replaces a career by a new record at the end, and a reply about one career updates it in place', () => {
  tellCareers(career(101, { sort: 0 }), career(102, { sort: 2 }));
  const before = game.CareerManager.getCareerById(101);
  tell('S2C_ChangePackageInfo', { profession_info: [career(101, { profession_level: 2, sort: 2 })] });
  expect(order()).toEqual([102, 101]);
  const after = game.CareerManager.getCareerById(101);
  expect(before).toMatchObject({ level: 1, professionSort: 1 });
  expect(after).toMatchObject({ level: 2, professionSort: 1 });

  const failed = career(101, { profession_level: 3, fail_count: 2, fail_time: now, sub_attributes: [learned(3, 8)] });
  tell('S2C_ProfessionUpLevel', { profession_info: failed });
  expect(after).toMatchObject({ level: 3, failCount: 2, failTime: now * 1000, attrList: [{ id: 3, value: 8 }] });
  expect(order()).toEqual([102, 101]);
  tell('S2C_ChangePackageInfo');
  expect(order()).toEqual([102, 101]);
});

test('a second career is added by a package change, but not by a reply about one career', () => {
  tellCareers(career(101));
  tell('S2C_LearnSpeedUp', { profession_info: career(102) });
  expect(order()).toEqual([101]);
  tell('S2C_ChangePackageInfo', { profession_info: [career(102, { sort: 2 })] });
  expect(order()).toEqual([101, 102]);
  expect(game.CareerManager.getSecondCareer()?.id).toBe(102);
});

test.each([
  ['of the first career', { sort: 1 }, 60],
  ['of the second career', { sort: 2 }, 600],
  ['that the server has named', { sort: 1, learn: 32 }, 90],
  ['of which 20 seconds were skipped', { sort: 1, skipped: 20 }, 40],
])('a lesson %s ends on time', (_, { sort, learn = 0, skipped = 0 }: Record<string, number>, seconds) => {
  const isFinished = (start_learn_time: number) => {
    const study = { start_learn_time, learn_cfg_id: learn, speed_up_time: skipped };
    tellCareers(career(101, { sort, sub_attributes: [learned(4, 0), learned(3, 0, study)] }));
    return game.CareerManager.checkStudyFinish();
  };
  expect([0, now - seconds + 1, now - seconds].map(isFinished)).toEqual([false, false, true]);
});

const green = (value: string | number) => `<font color='#56c356'>${value}</font>`;
const red = (value: string | number) => `<font color='#ff0000'>${value}</font>`;

test('the conditions for the next craft level are listed in a fixed order, with the progress of the player', () => {
  const conditions = () => game.CareerManager.getCareerLevelCondition(101);
  tellCareers(career(101, { sub_attributes: [learned(3, 8), learned(4, 4)] }));
  expect(conditions()).toEqual([
    {
      type: 1,
      state: false,
      url: '',
      label_1: 'Reach player level 4',
      label_2: `${red(3)}/4`,
      TTS: 'Reach player level 4,not yet reached',
    },
    {
      type: 23,
      state: false,
      url: '',
      label_1: 'Baker lesson points: 40',
      label_2: `${red(12)}/40`,
      TTS: 'Baker lesson points: 40,not yet reached,12 so far',
    },
  ]);

  tellCareers(career(101, { profession_level: 2 }));
  tell('S2C_CardList', { card_list: [{ card_id: 1, level: 2, star_level: 1 }] });
  tell('S2C_PushSceneInfo', {
    building_info: [1, 2].map((level) => ({ building_seq_id: level, building_id: 1008, level })),
  });
  const lines = conditions().map(({ type, label_1, label_2, url }) => [type, label_1, label_2, url !== '']);
  expect(lines).toEqual([
    [21, 'Raise the mill to level 2', `${green(1)}/2`, true],
    [11, 'Cook: have 1 at level 2', `${green(1)}/1`, true],
    [12, 'Cook: have 1 at star 3', `${red(0)}/1`, false],
  ]);
  tellCareers(career(101, { profession_level: 12 }));
  expect(conditions()).toEqual([]);
  expect(game.CareerManager.getCareerLevelCondition(102)).toEqual([]);
});

test.each([
  [[102], [29], true, true, 'Level-up chance +29% of the base'],
  [[101], [0], false, false, 'Level-up chance +0% of the base'],
  [[102, 103, 999], [59], true, true, 'Level-up chance +59% of the base'],
  [[117], [1800, 2], true, true, 'For 30m after a failure, chance +2%'],
  [[141, 142], [40, 60], true, false, 'Studies bring 60% more'],
  [[151, 152], [50, 5], true, false, '50% for 5'],
])('skill levels %j add up to %j', (skill_id_list, skillParam, active, isVisible, words) => {
  const rows = () => JSON.stringify(game.JsonTool.getExcelData('SubAttributeSkillLevelCfg'));
  const before = rows();
  tellCareers(career(101, { sub_attributes: [learned(3, 1, { skill_id_list })] }));
  const [sum, ...others] = game.CareerManager.getAttributeSkillInfo(101, 3);
  expect(sum).toMatchObject({ id: skill_id_list[0], skillParam, active, isVisible });
  expect(sum?.TTS.replace('30 minutes', '30m')).toBe(words);
  expect(sum?.text).toContain(green(skillParam.at(-1) ?? ''));
  expect(others).toEqual([]);
  expect(rows()).toBe(before);
});

test('the skills of a career add up over its sub-attributes', () => {
  const sub_attributes = [learned(3, 1, { skill_id_list: [102, 117] }), learned(4, 1, { skill_id_list: [103] })];
  tellCareers(career(101, { sub_attributes }));
  const sums = game.CareerManager.getCareerAttrSkillInfo(101).map(({ id, skillParam }) => [id, skillParam]);
  expect(sums).toEqual([
    [102, [59]],
    [117, [1800, 2]],
  ]);
  expect(game.CareerManager.getCareerAttrSkillInfo(102)).toEqual([]);
});

test('unlocked recipes come first, and those in research keep their successes', () => {
  const careers = game.CareerManager;
  const lists = () => [
    careers.getUnlockRecipeList().unlockRecipeList.map(({ id }) => id),
    careers.getLockRecipeList().lockRecipeList.map(({ id, count }) => [id, count]),
  ];
  const recipe = (recipe_id: number, time = 0, unlock_recipe_count = 1) => ({ recipe_id, time, unlock_recipe_count });
  expect(lists()).toEqual([[], []]);
  tell('S2C_PushUnlockRecipe', { unlock_recipe_list: [recipe(504, now), recipe(502), recipe(501)] });
  expect(careers.getCareerRecipeList({ id: 101, level: 1 })).toEqual([504, 501, 503, 502]);

  tell('S2C_UnlockRecipe', { success: false, unlock_recipe_list: [recipe(502, 0, 2), recipe(501)] });
  expect(lists()).toEqual([
    [504],
    [
      [502, 2],
      [501, 1],
    ],
  ]);
  expect(careers.canCardCelebration).toBe(false);
  tell('S2C_UnlockRecipe', { success: true, unlock_recipe_list: [recipe(504, now), recipe(502, now)] });
  expect(lists()).toEqual([[504, 502], [[501, 1]]]);
  expect(careers.canCardCelebration).toBe(true);

  careers.clearAll();
  expect(lists()).toEqual([[], [[501, 1]]]);
  expect(careers.canCardCelebration).toBe(true);
});

test('the first maker of a product can be congratulated once', () => {
  const first = { role_name: 'Ann', profession_level: 2, profession_id: 101 };
  tell('S2C_GetFirstProductsInfo', { first_products_list: [501, 502].map((recipe_id) => ({ ...first, recipe_id })) });
  tell('S2C_Congratulate', { recipe_id: 502 });
  tell('S2C_Congratulate', { recipe_id: 599 });
  expect(game.CareerManager.getFirstProductsList()).toMatchObject([
    { recipeId: 501, roleName: 'Ann', professionLevel: 2, professionId: 101, receiveReward: false },
    { recipeId: 502, receiveReward: true },
  ]);
});

test('rows of a career are found by its levels', () => {
  const careers = game.CareerManager;
  tellCareers(career(101));
  tell('S2C_GetProfessionStats', { stats_list: [{ profession_id: 102, count: 7 }] });
  expect([101, 102].map((id) => careers.getProfessionCount(id))).toEqual([0, 7]);
  expect([0, 1, 13].map((level) => careers.getCareerLvDataByLvAndId(level, 101)?.id)).toEqual([1001, 1001, undefined]);
  expect([undefined, 1, 3].map((level) => careers.getCareerNewAttrData(101, level).map(({ id }) => id))).toEqual([
    [1],
    [3, 4],
    [],
  ]);
});
