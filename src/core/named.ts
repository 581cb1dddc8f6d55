import type { Named } from './named.gen.ts';

export type Is<T extends keyof Named, K> = K extends keyof Named[T] ? Named[T][K] : string;

/** The id of a row. One that is written out has to exist; all others come from data, which the build has checked. */
export type RowId<T extends keyof Named, K> = K & (number extends K ? number : keyof Named[T] | 0);

/** The crafts. What code has for each of them is missed by the type checker when a new one comes. */
export type Craft = keyof Named['RoleCareer'];

/** A text like any other. Whoever points at the call in an editor sees its English words. */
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
