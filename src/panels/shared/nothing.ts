/** Says that a list has nothing to show, and why; without words the list has something. For `fill`. */
export const nothing = (path: string, words: string) => ({
  [path]: { visible: !!words },
  [`${path}.Label`]: words,
});
