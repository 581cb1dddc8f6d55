import { names } from '../../content/art/lettering.ts';
import { otter, row, street, streetPlace } from '../../content/art/title.ts';
import { write } from './files.ts';
import { ROW, TITLE } from './titled.ts';

const short = (picture: string): string => picture.replace(/><\/(path|rect|circle|ellipse)>/g, '/>');

/**
 * Draws the title picture for the first page, which shows it before any other file is here. The houses that go on beside
 * the street are a file of their own, which only wide windows load.
 */
export function build(): void {
  const { x, y, width, height } = streetPlace;
  const stage = '<svg viewBox="0 0 720 1560"';
  const picture = [
    // The mask cuts the street as a whole. Otherwise the edge of each of its shapes would show.
    `${stage}><mask id="edge"><path fill="#fff" d="M${x + 3} ${y}h${width - 6}v${height}h${6 - width}Z"/></mask>`,
    `<g id="street">${street}</g><g id="otter">${otter}</g></svg>`,
    ...Object.entries(names).map(([language, shapes]) => `${stage} lang="${language}">${shapes}</svg>`),
  ].join('');
  write(TITLE, short(picture));
  write(ROW, short(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="${x} ${y} ${width} ${height}">${row}</svg>`));
}
