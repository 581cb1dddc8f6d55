/** Explanations by the start of an error's code. */
const causes: Readonly<Record<string, string>> = {
  ENOSPC: 'the disk is full',
  EDQUOT: 'the disk is full',
  EACCES: 'this user has no permission for it',
  EPERM: 'this user has no permission for it',
  EROFS: 'this disk is read-only',
  ENOENT: 'its folder is missing',
  EEXIST: 'its folder is a file',
  ENOTDIR: 'its folder is a file',
  EISDIR: 'a folder has this name',
  SQLITE_FULL: 'the disk is full',
  SQLITE_READONLY: 'this user has no permission for it',
  SQLITE_CANTOPEN: 'this user has no permission for its folder or for a file beside it',
  // The library has no name for this one.
  UNKNOWN_SQLITE_ERROR_1544: 'this user has no permission for its folder',
  SQLITE_CORRUPT: 'the file is damaged; when you start the game again, it goes on from the last copy',
  SQLITE_IOERR: 'the disk reports an error',
};

export const codeOf = (error: unknown): string => (error as NodeJS.ErrnoException).code ?? '';

/** Why a file can't be used, in plain words. */
export function wordsOf(error: unknown): string {
  const cause = Object.keys(causes).find((code) => codeOf(error).startsWith(code)) ?? '';
  return causes[cause] ?? String((error as Error).message);
}
