import { names } from '../../content/art/lettering.ts';
import { OVERLAP, otter, row, street, streetPlace } from '../../content/art/title.ts';
import { write } from './files.ts';
import { TITLE } from './titled.ts';

/** Draws the title picture for the first page, which shows it before any other file is here. */
export function build(): void {
  const { x, y, width, height } = streetPlace;
  const middle = x + width / 2;
  const picture = [
    '<svg viewBox="0 0 720 1560">',
    // A mask cuts each part as a whole. Cut otherwise, each of its shapes would show at the edge.
    `<defs><mask id="edge"><path fill="#fff" d="M${x} ${y}h${width}v${height}h${-width}Z"/></mask>`,
    `<g id="row" transform="scale(${OVERLAP} 1) translate(${-middle})"><g mask="url(#edge)">${row}</g></g></defs>`,
    `<g mask="url(#edge)">${street}</g>`,
    ...[-1, 1, -2, 2].map((place) => `<use href="#row" x="${middle + place * width}"/>`),
    `<g id="otter">${otter}</g>`,
    ...Object.entries(names).map(([language, shapes]) => `<g lang="${language}">${shapes}</g>`),
    '</svg>',
  ].join('');
  write(TITLE, picture.replace(/><\/(path|rect|circle|ellipse)>/g, '/>'));
}
