import { bright, clear, quiet } from './loudness.ts';
import { crackle } from './noises.ts';
import type { Sounds } from './sound.ts';
import { bell, hits, mallet, type Note, type Part, pluck, room, swish, tune, wood } from './synth.ts';

const chime = (note: Note) => bell(note, 0.7);

/** As many notes as the prize has quality: one can count them. */
const quality = (notes: string) => {
  const count = notes.split(' ').length;
  const last = (count - 1) * 0.13;
  const glow: Part[] = count > 3 ? [[last, crackle(0.5, 50 * (count - 3), 4200), 0.2]] : [];
  return bright(...room(...tune(chime, 0.13, notes), ...tune((note) => mallet(note, 0.4), 0.13, notes, 0.6), ...glow));
};

/** When the cards of the circle change: slow, then fast, and a long wait for the last. */
const turns = [0, 1, 2, 2.2, 2.4, 2.6, 2.8, 3, 3.2, 3.4];

/** Draws at the fair. */
export default {
  'draws/one.wav': () => clear([0, swish(500, 3800, 0.55)], [0.4, bell('C6', 0.4), 0.5]),
  'draws/ten.wav': () =>
    clear(
      ...hits([0, 0.07, 0.13, 0.2, 0.27, 0.33], (i) => swish(500 + 60 * i, 3800, 0.3), 0.6),
      ...tune(chime, 0.05, '. . . . . . C6 D6 E6 G6 A6 C7', 0.35),
    ),
  'draws/prize.wav': () => clear([0, swish(1200, 3600, 0.2), 0.6], ...tune(chime, 0.1, '. . E5 A5')),
  'draws/fine_prize.wav': () =>
    bright([0, swish(1200, 3900, 0.24), 0.6], ...room(...tune(chime, 0.08, '. . . C5 G5 C6 E6 G6')), [
      0.24,
      pluck('C5', 0.7),
      0.6,
    ]),

  'draws/circle.mp3': () => {
    const cards = hits(turns, (i) => mallet(392 * 1.06 ** i, 0.22));
    const paper = hits(turns, () => swish(900, 3600, 0.14), 0.5);
    const drum = hits(
      Array.from({ length: 18 }, (_, i) => 3.5 + 1.1 * (i / 18) ** 0.85),
      (i) => wood(500 + 14 * i, 0.04),
      0.5,
    );
    return quiet(...cards, ...paper, ...drum);
  },
  'draws/quality_1.wav': () => quality('C5'),
  'draws/quality_2.wav': () => quality('C5 E5'),
  'draws/quality_3.wav': () => quality('C5 E5 G5'),
  'draws/quality_4.wav': () => quality('C5 E5 G5 C6'),
  'draws/quality_5.wav': () => quality('C5 E5 G5 C6 E6'),
  'draws/card.wav': () => quiet([0, swish(1500, 3800, 0.12)], [0.07, mallet('G5', 0.22)]),
  'draws/fine_card.wav': () => clear([0, swish(1500, 3800, 0.12), 0.7], ...tune(chime, 0.06, '. G5 D6 G6')),
} satisfies Sounds;
