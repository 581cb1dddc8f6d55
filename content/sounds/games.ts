import { across, bright, clear, quiet } from './loudness.ts';
import { crackle, drop, pat, reed, rush, whistle } from './noises.ts';
import { people } from './people.ts';
import type { Sounds } from './sound.ts';
import { bell, hits, mallet, type Note, pluck, room, swish, thud, tune, type Wave, wood } from './synth.ts';
import { cheer, sigh } from './voice.ts';

const chime = (note: Note) => bell(note, 0.5);
const bar = (note: Note) => mallet(note, 0.6);

/** Sugar rings like thin glass. */
const sugar = (note: Note, seconds = 0.3): Wave => bell(note, seconds);

/**
 * The games of skill. Bells mean right, wood means on the way, the reed means wrong, whatever the pitch. What belongs
 * to the left is heard on the left and falls, what belongs to the right rises.
 */
export default {
  'games/go.wav': () => clear(...tune((note) => pluck(note, 0.4), 0.03, 'G4 C5 G5 C6 E6')),
  // A clock, tick and tock: no answer to a touch sounds like it.
  'games/tick.wav': () =>
    clear(
      ...hits([0, 0.09], (i) => wood(i ? 'E6' : 'B6', 0.04)),
      ...hits([0, 0.09], () => crackle(0.02, 400, 4000), 0.6),
    ),
  'games/time_up.wav': () => clear(...hits([0, 0.13, 0.26, 0.39], (i) => bell(i % 2 ? 'G#5' : 'B5', 0.3))),
  'games/won.wav': () =>
    bright(
      ...room(...tune(bar, 0.1, 'G4 C5 E5 G5 . E5 G5 C6'), ...tune(chime, 0.1, '. . . . . . . C6', 0.5), [
        0.7,
        pluck('C4', 0.8),
        0.5,
      ]),
    ),
  'games/lost.wav': () =>
    clear(...room(...tune((note) => pluck(note, 0.5), 0.2, 'G4 E4 D4 G3'), [0.62, reed('D4', 'C4', 0.35), 0.2])),

  // The needle swings from ear to ear; one clear bell says that it is above the mark.
  'games/needle_right.wav': () => across(-1, 1, clear([0, whistle('G5', 'D6', 0.28)], [0, wood('G5', 0.03), 0.4])),
  'games/needle_left.wav': () => across(1, -1, clear([0, whistle('D6', 'G5', 0.28)], [0, wood('D6', 0.03), 0.4])),
  'games/now.wav': () => bright([0, bell('C7', 0.28)], [0, bell('G6', 0.28), 0.7], [0, wood('C7', 0.02), 0.5]),
  'games/hit.wav': () => bright([0, wood('A4', 0.09)], [0, thud(220), 0.5], ...tune(chime, 0.07, '. E6 A6', 0.8)),
  'games/missed.wav': () => clear([0, swish(2600, 700, 0.2), 0.6], [0.12, reed('E4', 'B3', 0.32)]),

  // Cards: paper turns, like meets like, unlike rub against each other.
  'games/card.wav': () => quiet([0, swish(1100, 4000, 0.11)], [0.08, wood('D5', 0.05), 0.5]),
  'games/pair.wav': () => clear(...hits([0, 0.15], () => bell('E6', 0.35)), ...hits([0, 0.15], () => wood('E5'), 0.5)),
  'games/no_pair.wav': () => clear([0, reed('G4', 'G4', 0.13)], [0.16, reed('C#4', 'C4', 0.2)]),
  'games/pair_away.wav': () => quiet([0, swish(600, 3600, 0.4)], ...tune(chime, 0.06, '. . . . . G6 C7', 0.4)),
  'games/all_pairs.wav': () =>
    bright(...tune(chime, 0.06, 'C6 E6 G6 C7', 0.5), [0.12, cheer(people.apprentice)], [0.12, pluck('C5', 0.8), 0.3]),
  'games/out_of_time.wav': () => clear([0, sigh(people.apprentice)], [0.1, pluck('D4', 0.5), 0.2]),

  // Drawing with sugar: it cracks, it clinks, it rings.
  'games/sugar_missed.wav': () => clear([0, crackle(0.1, 300, 2400, 1500), 0.8], [0.03, reed('D#4', 'C4', 0.2)]),
  'games/sugar_near.wav': () => clear([0, wood('G5', 0.05)], [0, sugar('G5', 0.18), 0.5]),
  'games/sugar_perfect.wav': () =>
    clear([0, sugar('C6')], [0.06, sugar('G6', 0.4)], [0.06, crackle(0.2, 60, 4200), 0.2]),

  // Forming dough: it squelches, it gives way, it springs.
  'games/dough_missed.wav': () => clear([0, rush(1200, 500, 0.16), 1.5], [0.02, reed('A#3', 'G3', 0.22)]),
  'games/dough_near.wav': () => clear([0, pat(900, 0.1), 1.6], [0, mallet('E5', 0.12), 0.7]),
  'games/dough_perfect.wav': () =>
    clear([0, pat(1100), 1.2], [0, drop(500, 0.1), 0.6], ...tune((note) => pluck(note, 0.35), 0.07, 'E5 B5')),

  // A gloomy thought bursts, and it is brighter without it. A stubborn one gives way, and is still there.
  'games/pop.wav': () => clear([0, drop(640, 0.1)], [0, pat(1400, 0.05), 0.8], [0.05, bell('G6', 0.2), 0.4]),
  'games/stubborn.wav': () => clear([0, drop(360, 0.09)], [0, wood('E5', 0.05), 0.6]),

  // Dice in a cup, for as long as it is shaken.
  'games/dice.wav': () =>
    clear(
      ...hits(
        Array.from({ length: 19 }, (_, i) => 0.065 * i + 0.018 * ((i * 3) % 4)),
        (i) => wood(760 + 170 * ((i * 5) % 6), 0.045),
      ),
      [0, rush(900, 1400, 1.25), 0.12],
    ),
  'games/dice_won.wav': () => bright(...hits([0, 0.07], () => wood('G5')), ...tune(chime, 0.08, '. . C6 E6 G6')),
  'games/dice_lost.wav': () => clear(...hits([0, 0.07], () => wood('G4')), [0.18, reed('F4', 'C4', 0.34)]),
} satisfies Sounds;
