import { beforeEach, describe, expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { expectConsole } from '../harness/console.ts';
import { startManagers, tell } from './startManagers.ts';

const tables = {
  TextItem: [
    { id: 1, english: 'the lost spoon' },
    { id: 2, english: 'Ann' },
    { id: 3, english: 'Frying' },
  ],
  Text: [{ id: 1, english: 'Cook' }],
  TextStage: [{ id: 1, english: 'Baker' }],
  TextBuilding: [
    { id: 1, english: 'the theatre' },
    { id: 2, english: 'the mill' },
    { id: 3, english: 'the pier' },
  ],
  PlotTaskCfg: [
    { id: 7, taskName: 1 },
    { id: 8, taskName: 1 },
  ],
  Card: [
    { id: 1, nameId: 2, career: 31 },
    { id: 2, nameId: 2, career: 31 },
    { id: 3, nameId: 2, career: 32 },
  ],
  CardCareer: [{ id: 31, nameId: 1 }],
  CardStoryCfg: [
    { id: 11, cardId: 1, order: 1, functionType: [4], functionParam: [0], functionParam2: [5] },
    { id: 12, cardId: 1, order: 2, functionType: [4], functionParam: [0], functionParam2: [6] },
  ],
  RoleCareer: [101, 102].map((id) => ({ id, shortNameId: 1 })),
  CareerLevel: [
    { id: 1002, careerId: 101, level: 2, formulaList: [501, 502] },
    { id: 2001, careerId: 102, level: 1, formulaList: [503] },
  ],
  SubAttributeCfg: [
    { id: 1, nameId: 3, professionId: 101 },
    { id: 2, nameId: 3, professionId: 101 },
  ],
  Building: [
    { id: 1001, nameId: 1, score: 10 },
    { id: 1002, nameId: 2, score: 20 },
    { id: 1003, nameId: 3, score: 0 },
  ],
  BuildingLevel: [
    { id: 1001002, score: 1 },
    { id: 1002003, score: 4 },
  ],
  MainTaskCfg: [{ id: 5 }],
  RoleLevelCfg: [{ id: 9, needExp: 900 }],
  RecipeCfg: [],
  RoleBreakthroughLevelCfg: [
    {
      id: 1,
      functionType: [20, 2, 23, 14, 9, 18, 17, 16, 3, 1],
      functionParam1: [80, 5, 101, 5, 35, 3, 1, 8, 2, 10],
      functionParam2: [0, 0, 50, 0, 0, 0, 5, 0, 0, 0],
    },
    { id: 2, functionType: [-1], functionParam1: [0], functionParam2: [] },
  ],
};

/** A player of level 9 who has a little of everything. */
beforeEach(async () => {
  await startManagers(tables);
  tell('S2C_RoleInfoResponse', { level: 9, contribute: 30, guideId: 1 });
  tell('S2C_PushMainTaskInfo', { currTaskId: 5, privateOrderNum: 4, finishPlot: [7], status: 1 });
  tell('S2C_CardList', {
    card_list: [
      { card_id: 1, level: 5, star_level: 2 },
      { card_id: 2, level: 3, star_level: 1 },
    ],
  });
  tell('S2C_PushSceneInfo', {
    building_info: [
      { building_seq_id: 1, building_id: 1001, level: 2 },
      { building_seq_id: 2, building_id: 1002, level: 3 },
    ],
  });
  const sub_attributes = [
    { sub_attribute_id: 1, sub_attribute_value: 40 },
    { sub_attribute_id: 2, sub_attribute_value: 10 },
  ];
  tell('S2C_PushProfessionInfo', { profession_info: [{ profession: 101, profession_level: 2, sub_attributes }] });
  tell('S2C_PushUnlockRecipe', { unlock_recipe_list: [{ recipe_id: 501, time: 1 }] });
});

const green = (value: number) => `<font color='#56c356'>${value}</font>`;
const red = (value: number) => `<font color='#de4f2e'>${value}</font>`;

type Values = readonly (number | undefined)[];

const row = (type: number, values: Values, about: object = {}) => ({
  ...about,
  functionType: [type],
  functionParam: [values[0] ?? 0],
  functionParam2: [values[1] ?? 0],
  functionParam3: [values[2] ?? 0],
});

test.each<[type: number, met: Values, unmet: Values, param: Values, text: string, tts: string, about?: object]>([
  [1, [9], [10], [10], 'Reach player level 10', 'Reach player level 10 first'],
  [2, [4], [5], [5], 'Go on with your main tasks', 'Go on with your main tasks first'],
  [3, [7], [8], [8], 'Finish the story task the lost spoon', 'Finish the story task the lost spoon first'],
  [4, [0, 5], [0, 6], [6], 'Raise Ann to level 6', 'Raise Ann to level 6 first', { cardId: 1 }],
  [5, [1, 2], [1, 3], [3], 'Raise Ann to 3 stars', 'Raise Ann to 3 stars first'],
  [6, [0, 1], [0, 2], [2], 'Unlock story 2 of Ann', 'Unlock story 2 of Ann first', { cardId: 1 }],
  [9, [35], [36], [36], 'Reach a building score of 36', 'Reach a building score of 36 first'],
  [11, [2, 3, 31], [2, 4, 31], [2], 'Cook: have 2 at level 4', 'Cook: you need 2 at level 4'],
  [12, [1, 2, 31], [2, 2, 31], [2], 'Cook: have 2 at star 2', 'Cook: you need 2 at star 2'],
  [14, [4], [5], [5], 'Deliver 5 orders, 4 so far', 'Deliver 5 orders first, 4 so far'],
  [16, [8], [9], [9], 'Reach 9 levels over all staff cards', 'You need 9 levels over all staff cards'],
  [17, [1, 4], [2, 4], [2], 'Have 2 staff cards at level 4', 'You need 2 staff cards at level 4'],
  [18, [2], [3], [3], 'Have 3 staff cards', 'You need 3 staff cards'],
  [19, [101, 2], [101, 3], [3], 'Raise the Baker craft to level 3', 'Raise the Baker craft to level 3 first'],
  [
    20,
    [30],
    [80],
    [80],
    'You need more contribution',
    'You need a contribution of 80,50 to go,Help the town to gain more',
  ],
  [21, [1002, 3], [1002, 4], [4], 'Raise the mill to level 4', 'Raise the mill to level 4 first'],
  [22, [50], [51], [51], 'Reach 51 lesson points over all crafts', 'You need 51 lesson points over all crafts'],
  [23, [101, 50], [101, 51], [101, 51], 'Baker lesson points: 51', 'Baker lesson points 50, 51 needed'],
  [24, [1, 40], [1, 41], [1, 41], 'Raise Frying to 41', 'Raise Frying to 41 first'],
  [26, [1001], [1003], [0], 'Build the pier', 'Build the pier first'],
])('condition %i is met with %j, but not with %j', (type, met, unmet, param, text, tts, about) => {
  expect(game.RoleManager.checkCondition(row(type, met, about))).toBeNull();
  expect(game.RoleManager.checkCondition(row(type, unmet, about))).toMatchObject({ type, param, text, tts });
});

test('condition 13 asks for every recipe of the craft level', () => {
  const locked = {
    type: 13,
    param: [0],
    text: 'Research all recipes of your craft level',
    tts: 'Research all recipes of your craft level first',
  };
  expect(game.RoleManager.checkCondition(row(13, [], { careerId: 101 }))).toMatchObject(locked);
  expect(game.RoleManager.checkCondition(row(13, [], { careerId: 102 }))).toMatchObject(locked);
  const recipes = [501, 502].map((recipe_id) => ({ recipe_id, time: 1 }));
  tell('S2C_PushUnlockRecipe', { unlock_recipe_list: recipes });
  expect(game.RoleManager.checkCondition(row(13, [], { careerId: 101 }))).toBeNull();
});

describe('a condition about something that is missing', () => {
  test('names the craft itself if the player has not learned it', () => {
    expect(game.RoleManager.checkCondition(row(19, [102, 1]))).toMatchObject({ param: [102] });
    expect(game.RoleManager.checkCondition(row(23, [102, 0]))).toMatchObject({ param: [102, 0] });
  });

  test('is not met for a story of a card that the player lacks, but is for a story that does not exist', () => {
    expect(game.RoleManager.checkCondition(row(6, [0, 3], { cardId: 3 }))).toMatchObject({ param: [3] });
    expect(game.RoleManager.checkCondition(row(6, [0, 3], { cardId: 1 }))).toBeNull();
  });

  test('is met for a story task without a row, and not listed', () => {
    expectConsole('索引名 99 不存在于文件 PlotTaskCfg 中');
    expect(game.RoleManager.checkCondition(row(3, [99]))).toBeNull();
    expect(game.RoleManager.getCondition(row(3, [99]))).toEqual([]);
  });
});

test('the theatre counts once it is repaired, and a main task once it is finished', () => {
  expect(game.RoleManager.checkCondition(row(21, [1001, 2]))).toMatchObject({ param: [2] });
  tell('S2C_Scene_FixBuilding', { building_info: { building_seq_id: 1, building_id: 1001, level: 2, fixed: true } });
  expect(game.RoleManager.checkCondition(row(21, [1001, 2]))).toBeNull();
  tell('S2C_FinishMainTask', { currTaskId: 5, finishFlag: 1 });
  expect(game.RoleManager.checkCondition(row(2, [5]))).toBeNull();
});

test('the first of several conditions that is not met is returned, or the one of the requested type', () => {
  const both = { functionType: [1, 20], functionParam1: [10, 80] };
  expect(game.RoleManager.checkCondition(both)).toMatchObject({ type: 1, param: [10] });
  expect(game.RoleManager.checkCondition(both, { type: 20 })).toMatchObject({ type: 20, param: [80] });
  tell('S2C_UpdateContribute', { contribute: 80 });
  expect(game.RoleManager.checkCondition(both, { type: 20 })).toBeNull();
  expect(game.RoleManager.checkCondition(both, { type: 5 })).toBeNull();
});

test('a row without conditions is open, one without the lists is locked, and one that is missing is open', () => {
  expect(game.RoleManager.checkCondition({ functionType: [], functionParam: [] })).toBeNull();
  expect(game.RoleManager.checkCondition({ functionType: [25, -1], functionParam: [3, 0] })).toBeNull();
  expect(game.RoleManager.checkCondition({ functionParam: [] })).toBe(true);
  expect(game.RoleManager.checkCondition({ functionType: [1] })).toBe(true);
  expect(game.RoleManager.checkCondition(undefined)).toBe(false);
  expect(game.RoleManager.getCondition({ functionParam: [] })).toBe(true);
  expect(game.RoleManager.getCondition(undefined)).toBeNull();
});

test('a list of all conditions also has those that are met, with the progress where it matters', () => {
  const locked = {
    functionType: [1, 11, 20, 23, 24, 25],
    functionParam: [5, 1, 80, 101, 1, 3],
    functionParam2: [0, 2, 0, 50, 41, 0],
    functionParam3: [0, 31, 0, 0, 0, 0],
  };
  expect(game.RoleManager.getCondition(locked, {}, true)).toMatchObject([
    { type: 1, param: [5], text: 'Reach player level 5', tts: 'Reach player level 5,reached' },
    {
      type: 11,
      param: [1, 2, 31],
      text: 'Cook: have 1 at level 2',
      tts: 'Cook: have 1 at level 2,reached',
    },
    {
      type: 20,
      param: [80],
      text: `Contribution ${red(30)}/80`,
      tts: 'You need a contribution of 80,50 to go',
    },
    {
      type: 23,
      param: [101, 50],
      text: `Baker lesson points: ${green(50)}/50`,
      tts: 'Baker lesson points 50, 50 needed,reached',
    },
    {
      type: 24,
      param: [1, 41],
      text: `Frying ${red(40)}/41`,
      tts: 'Frying 40, 41 needed,not yet reached',
      finish: false,
    },
    { type: 25, param: [3, 0, 0], text: '', tts: '' },
  ]);
  expect(game.RoleManager.getCondition(locked, { type: 24 })).toMatchObject({
    type: 24,
    param: [1, 41],
    text: 'Raise Frying to 41',
    tts: 'Raise Frying to 41 first',
  });
});

test('the conditions of the next breakthrough have their own order and wording', () => {
  tell('S2C_PlotTaskList', { task_id_list: [30, 4] });
  tell('S2C_RoleBreakthroughLevel', { breakthrough_level: 1 });
  const lines = game.RoleManager.getBigLevelCondition();
  expect(lines.map(({ type, TTS, label_1 }) => [type, TTS, label_1])).toEqual([
    [1, 'Player level 9, 10 needed,not yet reached', 'Reach player level 10'],
    [3, '2 story tasks needed,reached', 'Take on 2 story tasks'],
    [16, 'Levels of all staff cards 8, 8 needed,reached', `Levels of all staff cards ${green(8)}/8`],
    [17, '1 staff cards at level 5, 1 needed,reached', 'Staff cards at level 5: 1/1'],
    [18, '2 staff cards, 3 needed,not yet reached', `Staff cards ${red(2)}/3`],
    [9, 'Building score 35, 35 needed,reached', `Building score ${green(35)}/35`],
    [14, '4 orders delivered, 5 needed,not yet reached', `Orders delivered ${red(4)}/5`],
    [23, 'Baker lesson points 50, 50 needed,reached', 'Baker lesson points: 50'],
    [20, 'Contribution 30, 80 needed,not yet reached', `Contribution ${red(30)}/80`],
  ]);
  const [level, tasks] = lines;
  expect(level).toMatchObject({ state: false, url: '', label_2: '9/10' });
  expect(tasks).toMatchObject({ state: true, url: 'resources/image/kit/check.png' });
  expect(lines[6]?.url).toBe('resources/image/kit/cross.png');

  tell('S2C_RoleBreakthroughLevel', { breakthrough_level: 2 });
  expect(game.RoleManager.getBigLevelCondition()).toEqual([]);
});
