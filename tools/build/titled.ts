import { readFileSync } from 'node:fs';

export const TITLE = '.cache/title.svg';
/** The page's style refers to it. */
export const ROW = '.cache/row.svg';

/** The first page with its picture, which the build has drawn. */
export const titled = (page: string): string =>
  page.replace(/(?<=<div id="title"[^>]*>)/, () => readFileSync(TITLE, 'utf8'));
