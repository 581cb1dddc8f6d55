import { env, loadEnvFile } from 'node:process';

/** The oldest browsers that can play. Besides ES2022 they have only `findLast` and `findLastIndex`. */
export const oldest = ['chrome97', 'safari15.4', 'firefox104'];

/** The settings of a deployment, at the place where the client reads them. */
export function settings(): Record<string, string> {
  loadEnvFile();
  const own = Object.entries(env).filter(([name]) => name.startsWith('VITE_'));
  return { 'import.meta.env': JSON.stringify(Object.fromEntries(own)) };
}
