import { device } from '../engine/index.ts';

function read(key: string): unknown {
  try {
    return JSON.parse(device.storage.get(key) ?? 'null');
  } catch {
    return undefined;
  }
}

const isRecord = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const kindOf = (value: unknown): string => (Array.isArray(value) ? 'list' : typeof value);

/**
 * The record stored on the device under a key. Damaged text counts as missing, and so does a member of another type
 * than in `usual`.
 */
export function readStored<T extends object>(key: string, usual: T): Partial<T> | undefined {
  const value = read(key);
  if (!isRecord(value)) return undefined;
  const kinds = new Map(Object.entries(usual).map(([name, member]) => [name, kindOf(member)]));
  const members = Object.entries(value).filter(
    ([name, member]) => (kinds.get(name) ?? kindOf(member)) === kindOf(member),
  );
  return Object.fromEntries(members) as Partial<T>;
}

/** The list of records kept there; an empty one when it is missing. */
export function readStoredList<T extends object>(key: string): T[] {
  const value = read(key);
  return Array.isArray(value) ? (value.filter(isRecord) as T[]) : [];
}

export function writeStored(key: string, record: object): void {
  device.storage.set(key, JSON.stringify(record));
}
