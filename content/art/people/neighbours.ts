import { person } from './person.ts';

/** Who orders, visits and tells stories. */
export const neighbours = {
  lin: person(
    { age: 'grown', build: 'slim', skin: 'peach', hair: 'black', top: 'parted', back: 'bob' },
    { eyes: 'open', brows: 'gentle', mouth: 'smile', glasses: 'round' },
    { cut: 'buttons', wears: 'teal', trim: 'cream', legs: 'slate', long: true },
    'book',
  ),
  he: person(
    { age: 'grown', build: 'broad', skin: 'bronze', hair: 'black', top: 'parted', hat: 'brim', hatColor: 'sky' },
    { eyes: 'happy', mouth: 'grin', nose: 'round', beard: 'stubble' },
    { cut: 'vest', wears: 'earth', trim: 'cream', under: 'sky', legs: 'night' },
    'oar',
  ),
  bai: person(
    { age: 'grown', build: 'slim', skin: 'fair', hair: 'black', top: 'back' },
    { eyes: 'keen', brows: 'raised', mouth: 'proud', nose: 'long' },
    { cut: 'vest', wears: 'plum', trim: 'gold', under: 'white', legs: 'slate', neck: 'tape' },
    'scissors',
  ),
  wen: person(
    { age: 'old', build: 'middle', skin: 'tan', hair: 'gray', top: 'parted', back: 'bob' },
    { eyes: 'happy', mouth: 'smile' },
    { cut: 'coat', wears: 'white', trim: 'white', under: 'jade', legs: 'slate', neck: 'stethoscope' },
    'honey',
  ),
  yu: person(
    { age: 'grown', build: 'round', skin: 'peach', hair: 'ginger', top: 'parted', hat: 'cap', hatColor: 'jade' },
    { eyes: 'open', mouth: 'smile', nose: 'round', beard: 'moustache' },
    { cut: 'buttons', wears: 'jade', trim: 'gold', legs: 'earth' },
    'letter',
  ),
  su: person(
    { age: 'old', build: 'round', skin: 'fair', hair: 'white', top: 'curls' },
    { eyes: 'open', brows: 'gentle', mouth: 'smile', glasses: 'round' },
    { cut: 'shirt', wears: 'rose', trim: 'plum', legs: 'plum', long: true, neck: 'shawl' },
    'tea',
  ),
  shi: person(
    { age: 'grown', build: 'broad', skin: 'tan', hair: 'brown', top: 'back' },
    { eyes: 'open', brows: 'bushy', mouth: 'calm', nose: 'round', beard: 'full' },
    { cut: 'shirt', wears: 'red', trim: 'cream', apron: 'wood', legs: 'night' },
    'hammer',
  ),
  lan: person(
    {
      age: 'young',
      build: 'middle',
      skin: 'peach',
      hair: 'chestnut',
      top: 'swept',
      back: 'long',
      hat: 'blossoms',
      hatColor: 'white',
    },
    { cane: true, eyes: 'resting', brows: 'gentle', mouth: 'smile' },
    { cut: 'wrap', wears: 'rose', trim: 'white', apron: 'leaf', legs: 'rose', long: true },
    'flowers',
  ),
  tang: person(
    { age: 'young', build: 'middle', skin: 'deep', hair: 'black', top: 'curls' },
    { eyes: 'open', brows: 'raised', mouth: 'grin', aids: true },
    { cut: 'vest', wears: 'red', trim: 'gold', under: 'gold', legs: 'earth' },
    'drum',
  ),
  mo: person(
    { age: 'grown', build: 'round', skin: 'fair', hair: 'black', top: 'parted', hat: 'beret', hatColor: 'plum' },
    { eyes: 'happy', brows: 'raised', mouth: 'smirk', nose: 'round', beard: 'moustache' },
    { cut: 'buttons', wears: 'gold', trim: 'plum', legs: 'plum', long: true },
    'key',
  ),
  sesame: person(
    {
      age: 'old',
      build: 'round',
      skin: 'tan',
      hair: 'gray',
      top: 'swept',
      back: 'knot',
      hat: 'kerchief',
      hatColor: 'red',
    },
    { eyes: 'happy', mouth: 'grin' },
    { cut: 'wrap', wears: 'slate', trim: 'white', apron: 'white', legs: 'earth', long: true },
    'sesame',
  ),
  wok: person(
    { age: 'grown', build: 'broad', skin: 'tan', hair: 'black', top: 'tousled', hat: 'band', hatColor: 'gold' },
    { eyes: 'open', brows: 'bushy', mouth: 'grin', nose: 'round', beard: 'stubble' },
    { cut: 'vest', wears: 'teal', trim: 'gold', under: 'cream', apron: 'cream', legs: 'night' },
    'wok',
  ),
};
