import * as enums from '../../src/core/named.gen.ts';

const numbers = new Map<string, string>(
  Object.entries(enums).flatMap(([table, rows]) =>
    Object.entries(rows).map(([name, id]) => [`${table}.${name}`, `${id}`]),
  ),
);

/** Puts numbers in place of names such as `Say.amountOf`, or every player would load all names. */
export const numbered = (code: string): string =>
  code.replace(/\b[A-Z]\w+\.[a-z]\w*/g, (name) => numbers.get(name) ?? name);
