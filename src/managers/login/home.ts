/// <reference types="vite/types/importMeta.d.ts" />
import type { Tables } from '../../core/tables.gen.ts';

/** Where players log in and play, unless a table names another place. Each deployment sets it in ".env". */
export const home = import.meta.env?.VITE_SERVER || 'http://127.0.0.1:8787';

type ServerRow = Partial<Pick<Tables['ServerInfoConfig'], 'host' | 'port' | 'wws'>>;

/** The address of a game server from its row. A row without a host means the home server. */
export function serverAddress({ host, port, wws }: ServerRow): { host: string; port: number; secure: boolean } {
  if (host) return { host, port: port ?? 0, secure: Boolean(wws) };
  const { hostname, port: named, protocol } = new URL(home);
  const secure = protocol === 'https:';
  return { host: hostname, port: Number(named) || (secure ? 443 : 80), secure };
}
