import type { Track } from '../../../src/engine/index.ts';

type Values = Readonly<Record<number, number>>;

/** The key frames of an animator: a value for each time in milliseconds. */
export const keys = (values: Values): Track => Object.entries(values).map(([ms, value]) => [Number(ms), value]);

/** The straight pieces of a gentle way from one value to the next. */
const PIECES = 8;

/** The same for what goes to and fro: it leaves each value gently, and comes gently to the next one. */
export const softKeys = (values: Values): Track => {
  const all = keys(values);
  return all.flatMap(([ms, value], i) => {
    const [end, next] = all[i + 1] ?? [ms, value];
    if (next === value) return [[ms, value] as const];
    return Array.from({ length: PIECES }, (_, piece) => {
      const share = piece / PIECES;
      const way = (1 - Math.cos(Math.PI * share)) / 2;
      return [Math.round(ms + (end - ms) * share), Number((value + (next - value) * way).toFixed(3))] as const;
    });
  });
};

/** Grows and shrinks a node about its anchor. */
export const scaling = (values: Values): Readonly<Record<string, Track>> => ({
  'scale.x': keys(values),
  'scale.y': keys(values),
});
