/** Movements that figures share. Each takes the share of the round that has passed, 0 to 1. */

type Pair = readonly [x: number, y: number];

/** Sways to both sides of the middle `at`, `turns` times in one round. */
export const sway =
  (size: number, turns = 1, late = 0, at = 0) =>
  (t: number) =>
    at + size * Math.sin(2 * Math.PI * (turns * t - late));

/** Hops `times` in one round. */
export const hop =
  (height: number, times = 1) =>
  (t: number): Pair => [0, height * Math.abs(Math.sin(Math.PI * times * t))];

/** Grows and shrinks by a share of the size, keeping its bulk. */
export const breathe =
  (size: number, turns = 1, late = 0) =>
  (t: number): Pair => {
    const by = size * Math.sin(2 * Math.PI * (turns * t - late));
    return [1 - by / 2, 1 + by];
  };

/** Open eyes that close for a moment before the round ends. */
export const blink = (t: number): Pair => [1, t > 0.86 && t < 0.94 ? 0.1 : 1];

/** 0 before `from`, 1 after `to`, and a soft way between them. */
export function ease(t: number, from: number, to: number): number {
  const share = Math.min(1, Math.max(0, (t - from) / (to - from)));
  return share * share * (3 - 2 * share);
}

/** Springs up from nothing, a little too far, and is gone again at the end. */
export const pop =
  (from: number, to: number, size = 1) =>
  (t: number): Pair => {
    const share = (t - from) / (to - from);
    if (share <= 0 || share >= 1) return [0, 0];
    const grown = share < 0.3 ? ease(share, 0, 0.3) * 1.2 : 1.2 - 0.2 * ease(share, 0.3, 0.45);
    const now = size * grown * (1 - ease(share, 0.75, 1));
    return [now, now];
  };
