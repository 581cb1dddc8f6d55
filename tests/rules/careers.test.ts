import { expect, test } from 'vitest';
import type { Tables } from '../../src/core/tables.gen.ts';
import { levelUpChance } from '../../src/rules/careers.ts';

const skill = (skillType: number, ...values: number[]) => ({
  level: { skillType } as Tables['SubAttributeSkillLevelCfg'],
  values,
});
const level = (baseSuccessProbability: number) =>
  ({ baseSuccessProbability, mercyProbability: 0.02 }) as Tables['CareerLevel'];

/** Five percent more of the base, and two more for half an hour after a failure. */
const skills = [skill(1, 0.05), skill(2, 1800, 0.02)];
const HALF_HOUR = 1_800_000;

test.each([
  ['the first level', 1, 0, [], 0, { basis: 100, total: 100 }],
  ['three failures', 0.7, 3, [], 0, { basis: 76, skill: 0, total: 76 }],
  ['and skills, while the last one is fresh', 0.7, 3, skills, HALF_HOUR - 1, { consolation: 2, left: 1, total: 81.5 }],
  ['and skills, later', 0.7, 3, skills, HALF_HOUR, { skill: 3.5, consolation: 0, left: 0, total: 79.5 }],
  ['more than certain', 0.7, 14, skills, 1, { basis: 98, total: 100 }],
])('the chance of a level: %s', (_, base, count, skills, passed, chance) => {
  const failed = 1_000_000;
  expect(levelUpChance(level(base), { count, failed }, skills, failed + passed)).toMatchObject(chance);
});
