const told = new Set<string>();

/** Tells the developer of a mistake, once. */
export function report(text: string): void {
  if (told.has(text)) return;
  told.add(text);
  console.warn(text);
}

/** For tests: the next one hears of the same mistakes again. */
export const forgetReports = (): void => told.clear();
