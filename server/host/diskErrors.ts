/** Explanations by the start of an error's code. */
const causes: Readonly<Record<string, string>> = {
  ENOSPC: 'the disk is full',
  EDQUOT: 'the disk is full',
  EACCES: 'this user has no right to it',
  EPERM: 'this user has no right to it',
  EROFS: 'this disk can only be read',
  ENOENT: 'its folder is missing',
  EEXIST: 'its folder is a file',
  ENOTDIR: 'its folder is a file',
  EISDIR: 'a folder has this name',
  SQLITE_FULL: 'the disk is full',
  SQLITE_READONLY: 'this user has no right to it',
  SQLITE_CANTOPEN: 'this user has no right to its folder',
  SQLITE_IOERR: 'the disk fails',
};

export const codeOf = (error: unknown): string => (error as NodeJS.ErrnoException).code ?? '';

/** Why a file can't be used, in plain words. */
export function wordsOf(error: unknown): string {
  const cause = Object.keys(causes).find((code) => codeOf(error).startsWith(code)) ?? '';
  return causes[cause] ?? String((error as Error).message);
}
