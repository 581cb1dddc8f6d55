import { names } from '../../content/art/lettering.ts';
import { otter, street, streetPlace } from '../../content/art/title.ts';
import { write } from './files.ts';
import { TITLE } from './titled.ts';

/** How often the street goes on to each side. Every other time it is turned over. */
const FURTHER = 3;

/** The stage's width, after which the street begins anew. */
const STEP = 720;

/** Draws the title picture for the first page, which shows it before any other file is here. */
export function build(): void {
  const { x, y, width, height } = streetPlace;
  // From the sides to the middle, which lies on top.
  const places = Array.from({ length: FURTHER }, (_, i) => [i - FURTHER, FURTHER - i]).flat();
  const picture = [
    '<svg viewBox="0 0 720 1560">',
    // A mask cuts the picture as a whole. Cut otherwise, each of its shapes would show at the edge.
    `<defs><mask id="edge"><path fill="#fff" d="M${x} ${y}h${width}v${height}h${-width}Z"/></mask>`,
    `<g id="street" mask="url(#edge)">${street}</g></defs>`,
    ...[...places, 0].map((place) => {
      const turned = place % 2 ? `translate(${STEP * (place + 1)}) scale(-1 1)` : `translate(${STEP * place})`;
      return `<use href="#street" transform="${turned}"/>`;
    }),
    `<g id="otter">${otter}</g>`,
    ...Object.entries(names).map(([language, shapes]) => `<g lang="${language}">${shapes}</g>`),
    '</svg>',
  ].join('');
  write(TITLE, picture.replace(/><\/(path|rect|circle|ellipse)>/g, '/>'));
}
