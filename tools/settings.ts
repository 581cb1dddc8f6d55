import { env, loadEnvFile } from 'node:process';

/** The oldest browsers that can play. Of what is newer than ES2022 they have `findLast` and `findLastIndex` alone. */
export const oldest = ['chrome97', 'safari15.4', 'firefox104'];

/** What each deployment sets for itself, where the client reads it: the production build takes the same. */
export function settings(): Record<string, string> {
  loadEnvFile();
  const own = Object.entries(env).filter(([name]) => name.startsWith('VITE_'));
  return { 'import.meta.env': JSON.stringify(Object.fromEntries(own)) };
}
