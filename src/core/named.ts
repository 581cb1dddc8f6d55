import type { Named } from './named.gen.ts';

export type Is<T extends keyof Named, K> = K extends keyof Named[T] ? Named[T][K] : string;

/** The id of a row. The type checker refuses a written id without a row; the build checks the ids in data. */
export type RowId<T extends keyof Named, K extends number> = K &
  (number extends K ? number : [K] extends [keyof Named[T] | 0] ? number : { fault: `${T} has no row ${K}` });

/** The crafts. A `Record` over them lets the type checker name what a new craft lacks. */
export type Craft = keyof Named['RoleCareer'];

/** A text whose type shows its English words. Editors show them when you point at the call. */
export type Says<W> = string & { readonly says?: W extends string ? unknown : never };

type Asked<W> = W extends `${string}\${2}${string}`
  ? [unknown, unknown, unknown]
  : W extends `${string}\${1}${string}`
    ? [unknown, unknown]
    : W extends `${string}\${0}${string}`
      ? [unknown]
      : [];

/** A value for each place in the words, and more if need be. */
export type Values<T extends keyof Named, K> = number extends K ? unknown[] : [...Asked<Is<T, K>>, ...unknown[]];
