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

/** The record kept on the device under a key. Damaged text reads as missing. */
export function readStored<T extends object>(key: string): Partial<T> | undefined {
  const value = read(key);
  return isRecord(value) ? value : undefined;
}

/** The list of records kept there; an empty one when it is missing. */
export function readStoredList<T extends object>(key: string): T[] {
  const value = read(key);
  return Array.isArray(value) ? (value.filter(isRecord) as T[]) : [];
}

export function writeStored(key: string, record: object): void {
  device.storage.set(key, JSON.stringify(record));
}
