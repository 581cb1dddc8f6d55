import { person } from './person.ts';

/** What a player may look like. */
export const players = {
  boy: person(
    { age: 'young', build: 'middle', skin: 'peach', hair: 'black', top: 'tousled' },
    { eyes: 'open', mouth: 'smile' },
    { cut: 'wrap', wears: 'jade', trim: 'cream', apron: 'cream', legs: 'wood' },
    'pan',
  ),
  girl: person(
    { age: 'young', build: 'middle', skin: 'fair', hair: 'brown', top: 'swept', back: 'buns' },
    { eyes: 'lashes', mouth: 'smile' },
    { cut: 'wrap', wears: 'red', trim: 'cream', apron: 'cream', legs: 'teal' },
    'pan',
  ),
  night_cook: person(
    { age: 'young', build: 'middle', skin: 'peach', hair: 'black', top: 'tousled', hat: 'band', hatColor: 'violet' },
    { eyes: 'keen', mouth: 'smirk' },
    { cut: 'buttons', wears: 'night', trim: 'gold', apron: 'violet', legs: 'slate' },
    'wok on fire',
  ),
  lantern_girl: person(
    {
      age: 'young',
      build: 'slim',
      skin: 'fair',
      hair: 'black',
      top: 'fringe',
      back: 'long',
      hat: 'blossoms',
      hatColor: 'rose',
    },
    { eyes: 'lashes', brows: 'gentle', mouth: 'smile' },
    { cut: 'wrap', wears: 'violet', trim: 'gold', legs: 'violet', long: true },
    'lantern',
  ),
};

/** Explains things where nobody else is near. */
export const cook = person(
  { age: 'grown', build: 'middle', skin: 'peach', hair: 'brown', top: 'tousled', hat: 'toque' },
  { eyes: 'open', mouth: 'smile' },
  { cut: 'buttons', wears: 'white', trim: 'gold', apron: 'gold', legs: 'slate' },
  'ladle',
);
