import { person } from './person.ts';

/** Who works with the player. */
export const staff = {
  plum: person(
    { age: 'grown', build: 'round', skin: 'peach', hair: 'brown', top: 'swept', back: 'bun' },
    { eyes: 'happy', mouth: 'grin' },
    { cut: 'wrap', wears: 'plum', trim: 'cream', apron: 'cream', legs: 'earth', long: true },
    'ladle',
  ),
  bamboo: person(
    { age: 'old', build: 'slim', skin: 'tan', hair: 'white', top: 'crown', hat: 'straw' },
    { eyes: 'keen', brows: 'bushy', mouth: 'calm', nose: 'long', beard: 'long' },
    { cut: 'wrap', wears: 'leaf', trim: 'jade', legs: 'wood' },
    'bamboo',
  ),
  swallow: person(
    { age: 'young', build: 'slim', skin: 'fair', hair: 'black', top: 'fringe', back: 'bob' },
    { eyes: 'lashes', mouth: 'smile', aids: true },
    { cut: 'vest', wears: 'night', trim: 'red', under: 'white', legs: 'night', neck: 'scarf' },
    'boxes',
  ),
  abacus: person(
    { age: 'grown', build: 'middle', skin: 'fair', hair: 'gray', top: 'parted' },
    { cane: true, eyes: 'dark glasses', brows: 'raised', mouth: 'smile' },
    { cut: 'buttons', wears: 'slate', trim: 'cream', legs: 'slate', long: true },
    'abacus',
  ),
  ginger: person(
    { age: 'old', build: 'round', skin: 'peach', hair: 'white', top: 'crown' },
    { eyes: 'happy', brows: 'bushy', mouth: 'smile', nose: 'round', beard: 'moustache' },
    { cut: 'shirt', wears: 'orange', trim: 'cream', apron: 'white', legs: 'earth' },
    'ginger',
  ),
  reed: person(
    {
      age: 'grown',
      build: 'slim',
      skin: 'bronze',
      hair: 'black',
      top: 'parted',
      back: 'braid',
      hat: 'kerchief',
      hatColor: 'teal',
    },
    { eyes: 'lashes', brows: 'gentle', mouth: 'calm' },
    { cut: 'wrap', wears: 'cream', trim: 'teal', legs: 'teal', long: true },
    'rice',
  ),
  kite: person(
    { age: 'grown', build: 'slim', skin: 'tan', hair: 'brown', top: 'tousled' },
    { eyes: 'open', brows: 'raised', mouth: 'smile', nose: 'long', beard: 'curled' },
    { cut: 'vest', wears: 'sky', trim: 'red', under: 'cream', legs: 'wood', neck: 'scarf' },
    'kite',
  ),
  ledger: person(
    { age: 'old', build: 'middle', skin: 'fair', hair: 'gray', top: 'back', back: 'knot', hat: 'pin' },
    { eyes: 'keen', brows: 'raised', mouth: 'smirk', glasses: 'half' },
    { cut: 'buttons', wears: 'violet', trim: 'gold', legs: 'violet', long: true, neck: 'beads' },
    'ledger',
  ),
  chestnut: person(
    { age: 'child', build: 'middle', skin: 'tan', hair: 'chestnut', top: 'tousled' },
    { eyes: 'open', mouth: 'gap', freckles: true },
    { cut: 'shirt', wears: 'gold', trim: 'red', legs: 'earth' },
    'chestnuts',
  ),
  ember: person(
    { age: 'grown', build: 'broad', skin: 'deep', hair: 'black', top: 'back', hat: 'band', hatColor: 'red' },
    { eyes: 'keen', brows: 'stern', mouth: 'smirk', beard: 'full' },
    { cut: 'buttons', wears: 'earth', trim: 'orange', apron: 'slate', legs: 'slate' },
    'wok on fire',
  ),
  willow: person(
    {
      age: 'grown',
      build: 'middle',
      skin: 'bronze',
      hair: 'gray',
      top: 'parted',
      back: 'braid',
      hat: 'cap',
      hatColor: 'night',
    },
    { eyes: 'keen', mouth: 'proud' },
    { cut: 'coat', wears: 'night', trim: 'gold', under: 'white', legs: 'cream' },
    'spyglass',
  ),
  osmanthus: person(
    {
      age: 'grown',
      build: 'slim',
      skin: 'fair',
      hair: 'black',
      top: 'swept',
      back: 'loops',
      hat: 'blossoms',
      hatColor: 'gold',
    },
    { eyes: 'lashes', brows: 'gentle', mouth: 'smile' },
    { cut: 'wrap', wears: 'gold', trim: 'white', legs: 'gold', long: true, neck: 'beads' },
    'osmanthus fan',
  ),
};

/** Who may be hired for a day. */
export const hired = {
  neighbour: person(
    { age: 'young', build: 'slim', skin: 'fair', hair: 'brown', top: 'tousled' },
    { eyes: 'open', brows: 'raised', mouth: 'smirk', freckles: true },
    { cut: 'shirt', wears: 'sky', trim: 'white', apron: 'cream', legs: 'slate' },
    'bowl',
  ),
  traveller: person(
    {
      age: 'grown',
      build: 'broad',
      skin: 'bronze',
      hair: 'black',
      top: 'parted',
      back: 'tail',
      hat: 'band',
      hatColor: 'jade',
    },
    { eyes: 'keen', mouth: 'smile', beard: 'stubble' },
    { cut: 'coat', wears: 'wood', trim: 'earth', under: 'cream', legs: 'earth' },
    'wok',
  ),
  wren: person(
    { age: 'child', build: 'middle', skin: 'peach', hair: 'brown', top: 'swept', back: 'buns' },
    { eyes: 'lashes', mouth: 'oh' },
    { cut: 'vest', wears: 'wood', trim: 'cream', under: 'cream', legs: 'earth' },
    'steamer',
  ),
  finch: person(
    { age: 'child', build: 'middle', skin: 'peach', hair: 'black', top: 'parted', hat: 'beret', hatColor: 'red' },
    { eyes: 'happy', mouth: 'grin' },
    { cut: 'shirt', wears: 'leaf', trim: 'gold', legs: 'wood' },
    'skewer',
  ),
};
