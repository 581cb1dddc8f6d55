import { bright, clear } from './loudness.ts';
import { crackle, drop, pat, reed, rush } from './noises.ts';
import { people } from './people.ts';
import type { Sounds } from './sound.ts';
import { bell, hits, mallet, type Note, pluck, room, swish, thud, tune, wood } from './synth.ts';
import { voice } from './voice.ts';

const chime = (note: Note) => bell(note, 0.8);
const string = (note: Note) => pluck(note, 0.7);

/** Wooden blocks that hurry: something is being tried. */
const trying = hits([0, 0.2, 0.37, 0.51, 0.62, 0.7, 0.76, 0.81], (i) => wood(440 * 1.09 ** i, 0.05), 0.7);

/** Studying, trying recipes, and rising in one's craft. */
export default {
  'school/study.wav': () => clear([0, swish(900, 3400, 0.18), 0.8], ...tune(string, 0.12, '. C5 D5 G5', 0.8)),
  'school/worked.wav': () =>
    bright(...trying, ...tune(chime, 0.07, 'C6 E6 G6', 0.8).map(later(0.95)), [0.95, string('C5')]),
  'school/failed.wav': () => clear(...trying, [0.95, rush(2400, 700, 0.35), 0.9], [0.98, reed('F4', 'C4', 0.42)]),

  // What comes next is made of sugar, or of dough.
  'school/sugar.wav': () =>
    clear(...tune((note) => bell(note, 0.35), 0.06, 'G6 E6 D6 C6 G5', 0.7), [0, crackle(0.4, 60, 4000), 0.3]),
  'school/dough.wav': () =>
    clear(...hits([0, 0.14, 0.28], (i) => pat(800 + 150 * i, 0.12), 1.4), [0.28, drop(430, 0.14), 0.5]),
  'school/ready.wav': () =>
    clear(
      ...hits([0, 0.12, 0.24], () => rush(3000, 4200, 0.07, 0.4), 0.5),
      ...tune((note) => mallet(note, 0.3), 0.12, 'G5 G5 C6'),
    ),
  'school/seal.wav': () =>
    bright([0, pat(700, 0.14), 1.5], [0, thud(160), 0.8], [0.1, bell('D6', 0.8), 0.7], [0.1, bell('A6', 0.6), 0.4]),
  'school/light.wav': () =>
    clear([0, swish(500, 4000, 1.2), 0.7], ...tune((note) => bell(note, 0.5), 0.09, 'C5 E5 G5 C6 E6 G6 C7 E7', 0.35)),
  'school/new_dish.wav': () =>
    bright(
      ...room(...tune(string, 0.11, 'C5 E5 G5 . A5 G5 C6'), [0.66, bell('C6', 0.9), 0.6], [0.66, bell('E6', 0.9), 0.4]),
    ),

  // The monkey is glad, or hangs its head.
  'school/monkey_glad.wav': () =>
    clear([
      0,
      voice(
        people.monkey,
        ['u', 0.7, 0.8, 1.1],
        ['i', 0.8, 1.2, 1.5],
        ['u', 0.7, 0.9, 1.2],
        ['i', 0.8, 1.3, 1.6],
        ['a', 1.8, 1.7, 1.2],
      ),
    ]),
  'school/monkey_sad.wav': () =>
    clear([0, voice(people.monkey, ['u', 1.4, 1.1, 0.9, 0.1], ['o', 1.2, 0.85, 0.8, 0.1], ['u', 3.4, 0.8, 0.5, 0.3])]),
  'school/risen.wav': () =>
    bright(
      ...room(...tune(string, 0.12, 'G4 C5 . G5 . C6'), ...tune((note) => mallet(note, 0.7), 0.12, 'E5 G5 . C6 . E6'), [
        0.6,
        bell('G6', 0.9),
        0.4,
      ]),
    ),
  'school/not_risen.wav': () =>
    clear(...tune(string, 0.18, 'C5 A4 F4'), [0.54, reed('E4', 'D4', 0.3), 0.25], [0.9, mallet('G4', 0.4), 0.7]),
} satisfies Sounds;

function later(by: number) {
  return <T extends readonly [number, ...unknown[]]>(part: T): T => [part[0] + by, ...part.slice(1)] as unknown as T;
}
