import { bright, clear, quiet } from './loudness.ts';
import { crackle, drop, pat, reed, rush, whistle } from './noises.ts';
import { crowd } from './people.ts';
import type { Sounds } from './sound.ts';
import { bell, hits, mallet, type Note, pluck, swish, thud, tune, wood } from './synth.ts';
import { cheer } from './voice.ts';

const chime = (note: Note) => bell(note, 0.7);

/** The pancake stall. Each step of the work sounds like itself, so that the ear knows which hand is moving. */
export default {
  'kitchen/oil.wav': () =>
    clear([0, swish(700, 1900, 0.45)], [0.4, swish(1900, 900, 0.45)], [0.1, crackle(0.75, 60, 3200), 0.5]),
  'kitchen/dough.wav': () => clear([0, drop(260, 0.16)], [0.05, pat(700, 0.16), 2], [0.1, rush(1800, 900, 0.3), 0.5]),
  // A wooden scraper goes once round the pan.
  'kitchen/spread.wav': () =>
    quiet([0, rush(900, 2600, 0.3)], [0.28, rush(2600, 1000, 0.32)], ...hits([0, 0.3], () => wood('E5', 0.05), 0.12)),
  'kitchen/wish.wav': () => clear([0, whistle('A5', 'E6', 0.16)]),
  'kitchen/egg.wav': () =>
    clear([0, crackle(0.04, 300, 3000, 2200), 1.3], [0.05, drop(420, 0.12)], [0.1, crackle(0.22, 160, 3600), 0.6]),
  'kitchen/tick.wav': () => quiet([0, wood(1900, 0.035)], [0.001, wood(950, 0.04), 0.5]),
  'kitchen/pour.wav': () =>
    clear(...hits([0, 0.07, 0.13, 0.2, 0.26, 0.33, 0.39, 0.46], (i) => drop(430 + 45 * i, 0.08), 0.8), [
      0,
      rush(1200, 2400, 0.55),
      0.3,
    ]),
  'kitchen/sprinkle.wav': () => clear([0, crackle(0.5, 90, 2600, 4200)], [0.05, rush(2100, 3200, 0.6, 0.4), 0.45]),
  'kitchen/flip.wav': () =>
    clear([0, whistle(500, 1400, 0.2), 0.35], [0, swish(700, 3000, 0.26)], [0.3, pat(1100, 0.16), 2.2]),
  'kitchen/fill.wav': () => clear(...hits([0, 0.1, 0.19], (i) => crackle(0.08, 420, 1900 + 350 * i, 1300, i + 2))),
  'kitchen/fold.wav': () => quiet([0, rush(900, 2800, 0.2, 0.4)]),
  'kitchen/press.wav': () => quiet([0, pat(900, 0.12), 2], [0, wood('C5', 0.06), 0.5]),

  // The pan sings its way up to golden, then it trembles and dries out.
  'kitchen/golden.wav': () =>
    clear([0, crackle(1.3, 140, 2800)], [0, rush(1900, 2600, 1.3, 0.08), 0.35], [0.05, whistle('C5', 'C6', 1.1), 0.3]),
  'kitchen/browning.wav': () =>
    clear(
      [0, crackle(0.8, 330, 1700, 1200)],
      [0, rush(1800, 1300, 0.8, 0.05), 0.7],
      ...hits([0, 0.12, 0.24, 0.36, 0.48, 0.6], (i) => reed(622 - 20 * i, 587 - 20 * i, 0.08), 0.35),
    ),
  'kitchen/pale.wav': () => clear([0, mallet('A4', 0.2)], [0.2, mallet('B4', 0.35)], [0, pat(900), 1]),
  'kitchen/perfect.wav': () => bright(...tune(chime, 0.07, 'G5 C6 E6 G6'), [0, crackle(0.3, 90, 3600), 0.25]),
  'kitchen/burnt.wav': () =>
    clear([0, reed('G4', 'C#4', 0.45)], [0, rush(2600, 900, 0.5), 0.6], [0, crackle(0.3, 200, 1400), 0.5]),
  'kitchen/heart.wav': () => clear([0, reed('A4', 'A4', 0.12)], [0.14, reed('D#4', 'C4', 0.28)], [0, thud(200), 0.5]),

  'kitchen/applause.wav': () => {
    const claps = hits(
      Array.from({ length: 34 }, (_, i) => 0.1 + 0.037 * i + 0.012 * ((i * 7) % 5)),
      (i) => pat(1300 + 130 * ((i * 5) % 7), 0.06),
      0.35,
    );
    return bright(...claps, ...hits([0, 0.09, 0.16], (i) => cheer(crowd(i)), 0.8), [0, pluck('C5', 0.6), 0.2]);
  },
} satisfies Sounds;
