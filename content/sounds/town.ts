import { bright, clear, quiet } from './loudness.ts';
import { crackle, drop, pat, reed, rush, whistle } from './noises.ts';
import { people } from './people.ts';
import type { Sounds } from './sound.ts';
import { bell, hits, mallet, type Note, pluck, room, swish, tune, wood } from './synth.ts';
import { voice } from './voice.ts';

const chime = (note: Note) => bell(note, 0.6);
const string = (note: Note) => pluck(note, 0.5);
const coins = (notes: string) => tune((note) => bell(note, 0.3), 0.055, notes, 0.7);

/** A day in town: what is built, grown, bought, sent and made friends with. Things sound like themselves. */
export default {
  // Houses.
  'town/build.wav': () =>
    clear(...hits([0, 0.17, 0.34], (i) => wood(i === 2 ? 'A4' : 'E4', 0.1)), [0.34, pat(900, 0.14), 1]),
  'town/under_way.wav': () =>
    quiet(...hits([0, 0.13, 0.26], (i) => wood(i % 2 ? 'B4' : 'E5', 0.05)), [0, rush(3200, 3800, 0.36), 0.12]),
  'town/opened.wav': () =>
    bright(
      ...hits([0, 0.07], () => crackle(0.03, 500, 4000, 5000), 1.2),
      ...room(...tune(string, 0.08, '. . C5 G5 C6 E6'), [0.4, bell('E6', 0.8), 0.5]),
    ),
  'town/harvest.wav': () =>
    clear(...tune(string, 0.08, 'G5 A5 C6'), [0, rush(1500, 2800, 0.3, 0.4), 0.35], [0.2, pat(1000, 0.1), 0.6]),
  'town/line.wav': () =>
    bright(
      ...hits([0, 0.25, 0.5, 0.75, 1], (i) => wood(330 * 1.12 ** i, 0.1)),
      [0, rush(700, 2200, 1.2), 0.35],
      ...tune(chime, 0.12, '. . . . . . . . . . C6 G6', 0.6),
    ),

  // The store.
  'town/item.wav': () => quiet([0, wood('B4', 0.05)], [0, pat(2400, 0.04), 0.6]),
  'town/more_room.wav': () =>
    clear([0, rush(500, 1300, 0.3, 0.3)], [0.3, wood('C5', 0.09)], [0.3, pat(800)], [0.42, mallet('G5', 0.3), 0.8]),

  // Trade: coins go with a falling clink, and the bag is closed.
  'town/fresh.wav': () =>
    clear(
      [0, swish(800, 3200, 0.16)],
      [0.14, swish(800, 3200, 0.16)],
      [0.3, wood('G5', 0.05)],
      [0.3, mallet('C6', 0.25), 0.6],
    ),
  'town/bought.wav': () =>
    clear(
      ...coins('E7 C7 G6'),
      [0.2, rush(2600, 1200, 0.16), 0.6],
      [0.34, pat(1000, 0.1)],
      [0.34, mallet('G5', 0.2), 0.5],
    ),
  'town/ship.wav': () => {
    const horn = [reed('G4', 'G4', 0.75), reed('D5', 'D5', 0.75)] as const;
    return clear(
      ...horn.map((one) => [0, one, 0.5] as const),
      [0.55, rush(700, 2000, 0.5, 0.5), 0.7],
      [0.95, rush(1700, 600, 0.5, 0.5), 0.6],
    );
  },
  'town/chest.wav': () =>
    bright(
      [0, wood('G4', 0.06), 0.8],
      [0, whistle(420, 640, 0.3), 0.15],
      [0.05, rush(600, 1400, 0.25), 0.6],
      ...tune(chime, 0.06, '. . . . . G5 C6 E6 G6 C7', 0.6),
    ),
  'town/meal.mp3': () => {
    const bites = [0, 0.38, 0.76].map((at, i) => [at, crackle(0.16, 420, 1700 - 150 * i, 1100, i + 3)] as const);
    return clear(
      ...bites,
      [1.12, drop(300, 0.12), 0.6],
      [1.28, voice(people.apprentice, ['m', 1.6, 1, 1.35], ['m', 2.4, 1.35, 1])],
    );
  },

  // Who works with you.
  'town/joined.wav': () => bright(...room(...tune(string, 0.09, 'E5 G5 C6 . G5 C6'), [0.5, bell('C6', 0.9), 0.5])),
  'town/trained.wav': () =>
    clear(...tune((note) => mallet(note, 0.35), 0.08, 'C5 G5 E5 C6'), [0.24, bell('G6', 0.5), 0.4]),

  // Letters and friends.
  'town/mail.wav': () =>
    clear([0, swish(1400, 3800, 0.14)], [0.1, crackle(0.12, 260, 3200), 0.5], [0.2, bell('G5', 0.4), 0.6]),
  'town/mail_done.wav': () =>
    clear([0, swish(3600, 1200, 0.16)], [0.15, pat(1200, 0.1)], [0.15, pluck('C6', 0.35), 0.6]),
  'town/knock.wav': () =>
    clear(...hits([0, 0.14], () => wood('A4', 0.09)), ...hits([0, 0.14], () => pat(1000, 0.06), 0.6)),
  'town/friends.wav': () =>
    clear(
      [0, string('C5')],
      [0, string('G5')],
      [0.16, string('E5')],
      [0.16, string('C6')],
      [0.16, bell('C6', 0.5), 0.3],
    ),
  'town/asked.wav': () =>
    clear([0, wood('E5', 0.04), 0.6], [0, swish(900, 4000, 0.3)], ...tune(string, 0.09, '. E5 A5', 0.7)),
  'town/declined.wav': () => clear(...tune(string, 0.13, 'A5 E5', 0.9), [0.13, reed('E4', 'D4', 0.22), 0.25]),
  'town/parted.wav': () => clear(...tune(string, 0.12, 'C6 G5 C5'), [0.1, swish(2600, 500, 0.35), 0.6]),
  'town/said.wav': () => quiet([0, drop(700, 0.08)], [0.07, drop(1000, 0.08)]),
  // The crier's hand bell, before the news.
  'town/news.wav': () =>
    clear(
      ...hits([0, 0.17, 0.34], (i) => bell(i % 2 ? 'E5' : 'A5', 0.5)),
      ...hits([0, 0.17, 0.34], () => wood('A6', 0.02), 0.3),
    ),
} satisfies Sounds;
