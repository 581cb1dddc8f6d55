import { beforeEach, expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import { type Case, career, check, closeFeature, hour, isDue, now, startTown, tellAll } from './town.ts';

beforeEach(startTown);

const recipes = (...known: readonly [recipe_id: number, receive_reward: boolean][]) => ({
  S2C_PushUnlockRecipe: {
    unlock_recipe_list: known.map(([recipe_id, receive_reward]) => ({ recipe_id, receive_reward, time: 1 })),
  },
});
const firsts = (...recipeIds: readonly number[]) => ({
  S2C_GetFirstProductsInfo: {
    first_products_list: [{ recipe_id: 504, receive_reward: true }, ...recipeIds.map((recipe_id) => ({ recipe_id }))],
  },
});

test.each<Case>([
  [
    'the first maker of a product',
    { ...career(), ...firsts(502) },
    [[31], [31, []], [31, [101]], [31, [101, 502]]],
    [
      [31, [101, 504]],
      [31, [102]],
    ],
  ],
  [
    'a product of an earlier level',
    { ...career(), ...firsts(501) },
    [[31], [31, [101]], [31, [101, 501]]],
    [[31, [102]]],
  ],
  ['a product that no level teaches', { ...career(), ...firsts(505) }, [], [[31]]],
  ['a product of another career', { ...career(), ...firsts(503) }, [[31, [102, 503]]], [[31], [31, [101]]]],
  ['a level of a career', { ...career(), ...recipes([501, true]) }, [[32], [32, 101]], [[32, 102]]],
  ['a page of the album first', { ...career(), ...recipes([501, false]) }, [[32, 101]], [[32]]],
  ['a career that has to wait', { ...career(102), ...recipes([501, true]) }, [], [[32], [32, 102]]],
  [
    'a page of the album',
    { ...career(), ...recipes([501, false], [504, true]) },
    [[34], [34, []], [34, [101]], [34, [101, 501]]],
    [
      [34, [101, 504]],
      [34, [102]],
    ],
  ],
  ['recipes that the album leaves out', { ...career(), ...recipes([502, false]) }, [], [[34], [34, [101]]]],
  ['a recipe to research', recipes([501, true]), [[42, 504]], [[42], [42, 501], [42, 503], [42, 505], [42, 99]]],
])('red dots: %s', check);

/** A skill of the first or the second career, below its limit of 40 or at it. */
const studying = (sort: number, id: number, value: number, start_learn_time = 0, speed_up_time = 0) => {
  const skill = { sub_attribute_id: id, sub_attribute_value: value, start_learn_time, speed_up_time };
  tellAll(career(101, [skill], sort));
  return isDue([40, game.CareerManager.getCareerById(101)]);
};

test('a lesson has a dot when it can begin or has finished, if the next one can be paid', () => {
  expect([studying(1, 1, 39), studying(1, 1, 40), studying(1, 2, 39)]).toEqual([true, false, false]);
  expect([studying(1, 1, 39, now - hour + 1), studying(1, 1, 40, now - hour)]).toEqual([false, true]);
  expect([studying(1, 1, 40, now - hour + 9, 9), studying(1, 2, 39, now - hour)]).toEqual([true, false]);
});

test('a lesson of the second career has its own price and time', () => {
  // Too dear in the first career, free in the second.
  expect([studying(2, 1, 39), studying(2, 2, 39)]).toEqual([false, true]);
  expect([studying(2, 2, 39, now - 2 * hour + 1), studying(2, 2, 39, now - 2 * hour)]).toEqual([false, true]);
});

test('a skill game has a dot while the skill can grow and there is enough energy', () => {
  const canPlay = (id: number, value: number, energy: number) => {
    tellAll({
      ...career(101, [{ sub_attribute_id: id, sub_attribute_value: value }]),
      S2C_PushEnergyInfo: { energy },
    });
    return isDue([41, game.CareerManager.getCareerById(101)]);
  };
  // The second skill has a game of a kind that doesn't exist.
  expect([canPlay(1, 39, 5), canPlay(1, 39, 4), canPlay(1, 40, 5), canPlay(2, 39, 5)]).toEqual([
    true,
    false,
    false,
    false,
  ]);
  closeFeature(54);
  expect(canPlay(1, 39, 5)).toBe(false);
});
