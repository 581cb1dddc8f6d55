import type { Track } from '../../../src/engine/index.ts';

type Values = Readonly<Record<number, number>>;

/** The key frames of an animator: a value for each time in milliseconds. */
export const keys = (values: Values): Track => Object.entries(values).map(([ms, value]) => [Number(ms), value]);

/** Grows and shrinks a node about its anchor. */
export const scaling = (values: Values): Readonly<Record<string, Track>> => ({
  'scale.x': keys(values),
  'scale.y': keys(values),
});
