import { color } from '../art/draw.ts';
import { figure } from './figure.ts';
import type { Skeletons } from './skeleton.ts';

/** The two figures that a player may be, and a cook for the staff. */
export const people = {
  girl: figure({
    skin: '#fbd9b5',
    hair: '#6b4230',
    head: 'buns',
    coat: '#e8705a',
    apron: color.cream,
    trousers: '#4f7f8e',
  }),
  boy: figure({
    skin: '#f5cba0',
    hair: '#4a362b',
    head: 'short',
    coat: color.jade,
    apron: color.cream,
    trousers: '#8a6a45',
  }),
  cook: figure({
    skin: '#f8d2a9',
    hair: '#5b4636',
    head: 'hat',
    coat: color.white,
    apron: '#f5b83d',
    trousers: '#6a7a80',
  }),
} satisfies Skeletons;

export default people;
