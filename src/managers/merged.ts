/** A list with new entries: each in the place of the one that has the same key, or at the end. */
export const merged = <T>(list: readonly T[], news: readonly T[], key: (entry: T) => number | string): T[] => [
  ...new Map([...list, ...news].map((entry) => [key(entry), entry])).values(),
];
