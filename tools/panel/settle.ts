import type { Page } from 'playwright-core';

/** Waits until no more pictures come in, and what slides has come to rest. */
export async function settle(page: Page): Promise<void> {
  const more = () =>
    page.waitForEvent('requestfinished', { timeout: 700 }).then(
      () => true,
      () => false,
    );
  while (await more());
}
