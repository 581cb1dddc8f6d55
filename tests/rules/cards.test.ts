import { expect, test } from 'vitest';
import * as tables from '../../server/turn/tables.ts';
import { currentSkills } from '../../src/rules/cards.ts';

/** The sum of a card's skills, for each thing that they change. */
function strengths(card: number, level: number, star: number): Map<string, number> {
  const sums = new Map<string, number>();
  for (const skill of currentSkills(tables, card, level, star).flatMap(({ skillId }) => skillId))
    for (const effect of tables.row('CardSkill', skill).skillEffectId) {
      const { skillType, skillParam } = tables.row('CardSkillEffect', effect);
      // With two numbers the first one is what happens on the way.
      const thing = [skillType, ...skillParam.slice(0, -1)].join();
      sums.set(thing, (sums.get(thing) ?? 0) + (skillParam.at(-1) ?? 0));
    }
  return sums;
}

test('no level and no star makes a staff card weaker in anything', () => {
  const stages = [...Array(100).keys()].map((i) => [i + 1, 0] as const);
  const stars = [...Array(30).keys()].map((i) => [100, i + 1] as const);
  const worse = tables.rows('Card').flatMap(({ id }) =>
    [...stages, ...stars].flatMap(([level, star], i, all) => {
      const before = strengths(id, ...(all[i - 1] ?? ([level, star] as const)));
      const now = strengths(id, level, star);
      return [...before].filter(([thing, value]) => (now.get(thing) ?? 0) < value).map(([thing]) => [id, level, thing]);
    }),
  );
  expect(worse).toEqual([]);
});
