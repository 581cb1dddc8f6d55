import { bright, clear, quiet } from './loudness.ts';
import { pat } from './noises.ts';
import type { Sounds } from './sound.ts';
import { bell, hits, mallet, type Note, type Part, pluck, room, swish, thud, tune, type Wave, wood } from './synth.ts';

const short = (note: Note) => mallet(note, 0.09);
const bar = (note: Note) => mallet(note, 0.8);
const string = (note: Note) => pluck(note, 1.4);
const chime = (note: Note) => bell(note, 0.9);

/** Two damped strings lead to one that rings, so that the way up or down is plain. */
const strings = (first: Note, second: Note, last: Note): Part[] => [
  [0, pluck(first, 0.11)],
  [0.08, pluck(second, 0.11)],
  [0.16, pluck(last, 0.45)],
];

/**
 * What the ear learns first. Up and to the right rises, down and to the left falls; wood means a touch, strings a
 * screen, bells something gained. The sounds of every step are short and quiet, since speech follows them at once.
 */
export default {
  'focus_right.wav': () => quiet(...tune(short, 0.045, 'E5 A5')),
  'focus_left.wav': () => quiet(...tune(short, 0.045, 'A5 E5')),
  'activate.wav': () => quiet([0, wood('C6', 0.06)]),
  'tap.wav': () => quiet([0, wood('A4', 0.06)]),
  'tab.wav': () => quiet([0, wood('D4', 0.07)], [0.075, wood('D5', 0.06), 0.8], [0, swish(900, 3200, 0.12), 0.15]),
  // Dissonant bars over dull thuds: a phone's speaker plays nothing as low as the thuds.
  'refuse.wav': () => {
    const twice = (play: (note: number) => Wave, [first, second]: readonly [number, number], gain: number) =>
      hits([0, 0.12], (i) => play(i ? second : first), gain);
    const bar = (note: number) => mallet(note, 0.16);
    return clear(...twice(bar, [659, 554], 1), ...twice(bar, [698, 587], 0.8), ...twice(thud, [165, 123], 0.35));
  },

  'open.mp3': () => clear(...strings('G4', 'C5', 'E5'), [0, swish(400, 1800, 0.2), 0.12]),
  'close.mp3': () => clear(...strings('E5', 'C5', 'G4'), [0, swish(1800, 400, 0.2), 0.12]),
  'page_next.wav': () => quiet([0, swish(500, 3600, 0.2)], [0.16, wood('G6', 0.05), 0.8]),
  'page_previous.wav': () => quiet([0, swish(3600, 500, 0.2)], [0.16, wood('G4', 0.05), 0.8]),
  'dive.mp3': () => clear([0, swish(180, 3800, 1)], [0.85, mallet('C6', 0.4), 0.25]),

  'start.mp3': () => {
    const phrase = tune(string, 0.17, 'C4 G4 C5 D5 E5 . G5');
    return bright(...room(...phrase, [1.02, bell('C6', 1.6), 0.35], [1.19, bell('G6', 1.4), 0.2]));
  },
  'reward.mp3': () => bright(...tune(chime, 0.065, 'E6 G6 C7 G6 C7 E7', 0.8), [0, mallet('C5', 0.5), 0.7]),
  'finished.mp3': () => bright([0, bell('A5', 0.9)], [0.16, bell('A5', 1.1), 0.8], [0, wood('A6', 0.04), 0.4]),
  'level_up.mp3': () => {
    const rise = tune(bar, 0.11, 'C5 E5 G5 C6 . G5 C6');
    return bright(...room(...rise, [0.66, bell('C6', 1.5), 0.5], [0.66, string('C4'), 0.8], [0.66, string('G4'), 0.6]));
  },
  'breakthrough.mp3': () => {
    const rise = tune(string, 0.1, 'D4 A4 D5 F#5 A5 . D6');
    return bright(
      ...room(...rise, [0, swish(200, 2400, 0.6), 0.5], [0.6, bell('D6', 1.8), 0.6], [0.75, bell('A6', 1.6), 0.3]),
    );
  },
  'star_up.mp3': () =>
    bright(...room(...tune(chime, 0.07, 'C5 D5 E5 G5 A5 C6 D6 E6 G6', 0.6), [0.6, bell('C7', 1.2), 0.4])),

  'speed_up.mp3': () => {
    const clock = hits([0, 0.11, 0.2, 0.27, 0.32, 0.36], (i) => wood(520 * 1.12 ** i, 0.05), 0.8);
    return clear(...clock, [0.42, bell('E6', 0.7), 0.7]);
  },
  'sell.mp3': () => clear([0, thud(180, 0.1), 0.6], ...tune(chime, 0.07, '. B6 E7 B6', 0.8)),
  'shopkeeper.wav': () =>
    clear(...tune((note) => mallet(note, 0.25), 0.08, 'G5 E5 G5 C6'), [0.3, bell('G6', 0.5), 0.3]),

  // Work in the studio, for as long as the hands move.
  'brush.wav': () =>
    quiet(...hits([0, 0.4, 0.8, 1.2], (i) => (i % 2 ? swish(2600, 900, 0.34) : swish(900, 2600, 0.34)))),
  'clay.wav': () => {
    const times = [0, 0.3, 0.6, 0.9, 1.2];
    const pats = hits(times, (i) => pat(750 + 150 * (i % 3), 0.16), 1.4);
    return quiet(...pats, ...hits(times, (i) => thud(150 + 30 * (i % 3), 0.16), 0.4));
  },
} satisfies Sounds;
