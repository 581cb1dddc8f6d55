import { env, loadEnvFile } from 'node:process';

/** What each deployment sets for itself, where the client reads it: the production build takes the same. */
export function settings(): Record<string, string> {
  loadEnvFile();
  const own = Object.entries(env).filter(([name]) => name.startsWith('VITE_'));
  return { 'import.meta.env': JSON.stringify(Object.fromEntries(own)) };
}
