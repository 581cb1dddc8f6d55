import type { Named } from './named.gen.ts';

/** The crafts. A `Record` over them lets the type checker name what a new craft lacks. */
export type Craft = keyof Named['RoleCareer'];

type Words<T extends keyof Named, K> = K extends keyof Named[T] ? Named[T][K] : string;

type Asked<W> = W extends `${string}\${2}${string}`
  ? [unknown, unknown, unknown]
  : W extends `${string}\${1}${string}`
    ? [unknown, unknown]
    : W extends `${string}\${0}${string}`
      ? [unknown]
      : [];

/** A value for each place in the words, and more if need be. */
export type Values<T extends keyof Named, K> = [...Asked<Words<T, K>>, ...unknown[]];
