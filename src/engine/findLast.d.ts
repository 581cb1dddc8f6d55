// The oldest browsers that can play have these functions beside ES2022.

interface ReadonlyArray<T> {
  findLast(is: (value: T, index: number) => unknown): T | undefined;
  findLastIndex(is: (value: T, index: number) => unknown): number;
}

interface Array<T> {
  findLast(is: (value: T, index: number) => unknown): T | undefined;
  findLastIndex(is: (value: T, index: number) => unknown): number;
}
