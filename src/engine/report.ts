const told = new Set<string>();

/** Reports a mistake to the developer, each only once. */
export function report(text: string): void {
  if (told.has(text)) return;
  told.add(text);
  console.warn(text);
}

/** For tests: reports the same mistakes again. */
export const forgetReports = (): void => told.clear();
