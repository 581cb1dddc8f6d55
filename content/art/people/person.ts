import type { Thing } from './things.ts';

/** The colours of the town's people. They share them, so that all heads fit into one small picture file. */
export const skin = { fair: '#fcdcb9', peach: '#f6cba0', tan: '#e9b184', bronze: '#cf9160', deep: '#a86f49' } as const;
export const hair = {
  black: '#43332c',
  brown: '#6f4631',
  chestnut: '#99562c',
  ginger: '#dc8540',
  gray: '#b3aca2',
  white: '#f4efe4',
} as const;
export const cloth = {
  white: '#fffaf0',
  cream: '#f7e7bd',
  gold: '#f5b83d',
  orange: '#ee8f45',
  red: '#e0604a',
  rose: '#f0a3a0',
  plum: '#9a5a86',
  violet: '#6d6196',
  night: '#43527c',
  sky: '#7db4d3',
  teal: '#4a8f95',
  jade: '#5ead83',
  leaf: '#93b45c',
  wood: '#a47d4e',
  earth: '#7d5b40',
  slate: '#6c7b82',
} as const;

export type Cloth = keyof typeof cloth;

interface Look {
  readonly age: 'child' | 'young' | 'grown' | 'old';
  readonly build: 'slim' | 'middle' | 'round' | 'broad';
  readonly skin: keyof typeof skin;
  readonly hair: keyof typeof hair;
  /** How the hair frames the forehead. */
  readonly top: 'parted' | 'swept' | 'fringe' | 'tousled' | 'back' | 'curls' | 'crown';
  /** What is seen of it behind the head. */
  readonly back?: 'bun' | 'buns' | 'long' | 'bob' | 'tail' | 'braid' | 'knot' | 'loops';
  readonly hat?: 'toque' | 'straw' | 'kerchief' | 'band' | 'cap' | 'blossoms' | 'beret' | 'pin' | 'brim';
  readonly hatColor?: Cloth;
}

interface Face {
  readonly eyes: 'open' | 'lashes' | 'happy' | 'resting' | 'keen' | 'dark glasses';
  readonly brows?: 'soft' | 'raised' | 'stern' | 'bushy' | 'gentle' | 'worried';
  readonly mouth: 'smile' | 'grin' | 'calm' | 'smirk' | 'proud' | 'gap' | 'oh' | 'sad';
  readonly nose?: 'round' | 'long';
  readonly beard?: 'moustache' | 'long' | 'full' | 'stubble' | 'curled';
  readonly glasses?: 'round' | 'half';
  readonly freckles?: true;
  /** Wears hearing aids. */
  readonly aids?: true;
  /** Finds the way with a white cane. */
  readonly cane?: true;
}

interface Dress {
  readonly cut: 'wrap' | 'buttons' | 'shirt' | 'coat' | 'vest';
  readonly wears: Cloth;
  readonly trim: Cloth;
  /** The sleeves of a vest's or the front of a coat's shirt. */
  readonly under?: Cloth;
  readonly apron?: Cloth;
  readonly legs: Cloth;
  /** A robe or a skirt to the ankles instead of trousers. */
  readonly long?: true;
  readonly neck?: 'scarf' | 'tape' | 'stethoscope' | 'shawl' | 'beads';
}

/** A person of the town, as portraits and figures show them. */
export interface Person extends Look, Face, Dress {
  /** What is held in the hand and tells the trade. */
  readonly thing: Thing;
}

export const person = (look: Look, face: Face, dress: Dress, thing: Thing): Person => ({
  ...look,
  ...face,
  ...dress,
  thing,
});

/** The same person, sorry about what has come of it. */
export const sorry = (who: Person): Person => ({
  ...who,
  eyes: who.eyes === 'happy' ? 'open' : who.eyes,
  brows: who.brows === 'bushy' ? 'bushy' : 'worried',
  mouth: 'sad',
});
