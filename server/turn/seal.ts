import { refuse } from './refusal.ts';

/** Freezes a value with all its parts. Refuses numbers that are too large to be exact. */
export function seal<T>(value: T): T {
  if (typeof value === 'number' && !(Math.abs(value) <= Number.MAX_SAFE_INTEGER))
    refuse('full', `${value} is too much`);
  if (typeof value !== 'object' || !value || Object.isFrozen(value)) return value;
  Object.values(value).forEach(seal);
  return Object.freeze(value);
}
