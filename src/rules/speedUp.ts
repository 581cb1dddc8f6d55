/** Something that takes its time. All three are milliseconds, or all are seconds. */
export interface Timer {
  /** How long it takes in all. */
  readonly total: number;
  readonly start: number;
  /** How much of it was skipped. */
  readonly skipped: number;
}

export const timeLeft = ({ total, start, skipped }: Timer, now: number): number => total - (now - start + skipped);

/** With no more than this left, nothing is sped up. */
export const TOO_LATE = 3000;

export const SPEED_UP_ITEM = 107001;

/** What one speed-up item skips, and what a gem does. */
export const ITEM_TIME = 1000;
export const GEM_TIME = 180_000;

/** How many gems skip all that is left. */
export const speedUpPrice = (left: number): number => Math.ceil(left / GEM_TIME);

/** How many of the player's speed-up items there is use for: none skips more than is left. */
export const usableItems = (owned: number, left: number): number => Math.min(owned, Math.floor(left / ITEM_TIME));
