/** A wait that can be cut short. All three are milliseconds, or all are seconds. */
export interface Timer {
  readonly total: number;
  readonly start: number;
  /** The part that was skipped. */
  readonly skipped: number;
}

/** The client's clock may be behind, but nothing takes longer than it takes. */
export const timeLeft = ({ total, start, skipped }: Timer, now: number): number =>
  total - Math.max(now - start, 0) - skipped;

/** The last seconds can't be skipped. */
export const TOO_LATE = 3000;

export const SPEED_UP_ITEM = 107001;

/** Milliseconds that one speed-up item skips, and those that a gem skips. */
export const ITEM_TIME = 1000;
export const GEM_TIME = 180_000;

/** Gems that it takes to skip the rest. */
export const speedUpPrice = (left: number): number => Math.ceil(left / GEM_TIME);

/** The speed-up items that the player can use: none may skip more than is left. */
export const usableItems = (owned: number, left: number): number => Math.min(owned, Math.floor(left / ITEM_TIME));
