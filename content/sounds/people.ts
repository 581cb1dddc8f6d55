import { clear } from './loudness.ts';
import type { Sound, Sounds } from './sound.ts';
import { cheer, type Figure, giggle, greet, hum, sigh } from './voice.ts';

/** Nobody sounds like anybody else: pitch, size, breath, favourite vowel and pace. */
export const people = {
  mister: { pitch: 150, size: 1.02, air: 0.1, vowel: 'o', pace: 0.17 },
  miss: { pitch: 255, size: 1.17, air: 0.15, vowel: 'a', pace: 0.15 },
  apprentice: { pitch: 330, size: 1.3, air: 0.15, vowel: 'a', pace: 0.14 },
  monkey: { pitch: 520, size: 1.5, air: 0.2, vowel: 'u', pace: 0.1 },

  sesame: { pitch: 200, size: 1.12, air: 0.5, vowel: 'e', pace: 0.23 },
  wok: { pitch: 96, size: 0.93, air: 0.05, vowel: 'e', pace: 0.15 },

  lin: { pitch: 215, size: 1.13, air: 0.15, vowel: 'e', pace: 0.16 },
  he: { pitch: 105, size: 0.94, air: 0.2, vowel: 'o', pace: 0.21 },
  bai: { pitch: 240, size: 1.15, air: 0.05, vowel: 'i', pace: 0.15 },
  wen: { pitch: 130, size: 1, air: 0.1, vowel: 'e', pace: 0.18 },
  yu: { pitch: 170, size: 1.05, air: 0.1, vowel: 'u', pace: 0.16 },
  su: { pitch: 190, size: 1.1, air: 0.45, vowel: 'a', pace: 0.22 },
  shi: { pitch: 92, size: 0.9, air: 0.1, vowel: 'a', pace: 0.2 },
  lan: { pitch: 285, size: 1.2, air: 0.25, vowel: 'u', pace: 0.17 },
  tang: { pitch: 140, size: 0.98, air: 0.02, vowel: 'a', pace: 0.14 },
  mo: { pitch: 118, size: 0.95, air: 0.3, vowel: 'u', pace: 0.19 },

  plum: { pitch: 205, size: 1.08, air: 0.1, vowel: 'a', pace: 0.18 },
  bamboo: { pitch: 112, size: 0.97, air: 0.35, vowel: 'e', pace: 0.22 },
  swallow: { pitch: 310, size: 1.26, air: 0.1, vowel: 'i', pace: 0.13 },
  abacus: { pitch: 160, size: 1.04, air: 0.05, vowel: 'e', pace: 0.13 },
  ginger: { pitch: 98, size: 0.92, air: 0.4, vowel: 'a', pace: 0.2 },
  reed: { pitch: 225, size: 1.14, air: 0.3, vowel: 'o', pace: 0.17 },
  kite: { pitch: 145, size: 1, air: 0.15, vowel: 'i', pace: 0.15 },
  ledger: { pitch: 185, size: 1.07, air: 0.05, vowel: 'o', pace: 0.15 },
  chestnut: { pitch: 350, size: 1.32, air: 0.2, vowel: 'o', pace: 0.14 },
  ember: { pitch: 88, size: 0.88, air: 0.15, vowel: 'o', pace: 0.19 },
  willow: { pitch: 195, size: 1.06, air: 0.2, vowel: 'u', pace: 0.14 },
  osmanthus: { pitch: 250, size: 1.18, air: 0.35, vowel: 'a', pace: 0.21 },
} as const satisfies Record<string, Figure>;

/** Some of those who stand around. */
export const crowd = (index: number): Figure => [people.lan, people.yu, people.tang][index % 3] ?? people.lin;

const staff = [
  'plum',
  'bamboo',
  'swallow',
  'abacus',
  'ginger',
  'reed',
  'kite',
  'ledger',
  'chestnut',
  'ember',
  'willow',
  'osmanthus',
] as const;
const guests = ['lin', 'he', 'bai', 'wen', 'yu', 'su', 'shi', 'lan', 'tang', 'mo', 'sesame', 'wok'] as const;
const moods = { greet, cheer, hum, sigh } as const;

const line = (name: keyof typeof people, mood: keyof typeof moods): [string, () => Sound] => [
  `Dialogue/${name}_${mood}.mp3`,
  () => clear([0, moods[mood](people[name])]),
];
const lines = [
  ...guests.flatMap((name) => [line(name, 'greet'), line(name, 'cheer'), line(name, 'hum'), line(name, 'sigh')]),
  ...staff.map((name) => line(name, 'cheer')),
];

/** Voices without words: the player's two figures, the guests of the stall in four moods, and who joins the staff. */
export default {
  'people/mister.wav': () => clear([0, greet(people.mister)], [0.55, giggle(people.mister)]),
  'people/miss.wav': () => clear([0, greet(people.miss)], [0.5, giggle(people.miss)]),
  ...Object.fromEntries(lines),
} satisfies Sounds;
