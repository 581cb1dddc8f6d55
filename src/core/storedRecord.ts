import { device } from '../engine/index.ts';

/** The record kept on the device under a key. Damaged text reads as missing. */
export function readStored<T extends object>(key: string): Partial<T> | undefined {
  try {
    const value: unknown = JSON.parse(device.storage.get(key) ?? 'null');
    return value && typeof value === 'object' && !Array.isArray(value) ? value : undefined;
  } catch {
    return undefined;
  }
}

export function writeStored(key: string, record: object): void {
  device.storage.set(key, JSON.stringify(record));
}
