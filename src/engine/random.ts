let source: () => number = Math.random;

/** A number from 0 up to, but not including, 1. All chance on the client comes from here. */
export const random = (): number => source();

/** One entry of a list, all equally likely; undefined for an empty list. */
export const oneOf = <T>(list: readonly T[]): T | undefined => list[Math.floor(random() * list.length)];

/** For tests: replaces chance by known numbers. */
export function useRandom(numbers: () => number = Math.random): void {
  source = numbers;
}
