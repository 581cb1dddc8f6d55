import type { Tables } from './read.ts';

/** Lists for each level of a career what it teaches, with all before it, and what the school shows then. */
export function teach(tables: Tables): void {
  const recipes = [...(tables.get('RecipeCfg')?.rows.values() ?? [])].map(({ values }) => values);
  const levels = tables.get('CareerLevel')?.rows ?? new Map();
  for (const [id, { place, values }] of levels) {
    const upTo = (level: number) =>
      recipes.filter((one) => one.professionId === values.careerId && Number(one.level) <= level).map((one) => one.id);
    const lists = { formulaList: upTo(values.level), formulaShowList: upTo(values.level + 1) };
    levels.set(id, { place, values: { ...values, ...lists } });
  }
}
