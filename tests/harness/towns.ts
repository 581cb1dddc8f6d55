import { rmSync } from 'node:fs';
import { platform } from 'node:process';

/** Removes a folder with saved towns. Windows keeps it, because their files stay open as long as the process runs. */
export function removeTowns(folder: string): void {
  try {
    rmSync(folder, { recursive: true });
  } catch (error) {
    if (platform !== 'win32') throw error;
  }
}
