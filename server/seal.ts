import { refuse } from './refusal.ts';

/** Nobody changes this any more, by mistake or otherwise. Numbers that can't be counted on exactly are refused. */
export function seal<T>(value: T): T {
  if (typeof value === 'number' && !(Math.abs(value) <= Number.MAX_SAFE_INTEGER))
    refuse('full', `${value} is too much`);
  if (typeof value !== 'object' || !value || Object.isFrozen(value)) return value;
  Object.values(value).forEach(seal);
  return Object.freeze(value);
}
