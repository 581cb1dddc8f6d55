let source: () => number = Math.random;

/** A number from 0 up to, but not including, 1. All chance on the client comes from here. */
export const random = (): number => source();

/** One of several, all equally likely; nothing from an empty list. */
export const oneOf = <T>(list: readonly T[]): T | undefined => list[Math.floor(random() * list.length)];

/** For tests: chance that is known beforehand. */
export function useRandom(numbers: () => number = Math.random): void {
  source = numbers;
}
