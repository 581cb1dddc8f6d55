import { type Sounds, sound } from './sound.ts';
import { bell, mallet, type Note, pluck, room, tune } from './synth.ts';

const string = (note: Note) => pluck(note, 2.2);
const bar = (note: Note) => mallet(note, 1.1);
const bass = (note: Note) => mallet(note, 1.6);
const spark = (note: Note) => bell(note, 1.8);

/** Bars of eight steps, written one below the other. */
const bars = (...lines: string[]) => lines.join(' | ');
const silence = '. . . . . . . .';

/** Calm loops on five notes. Each begins and ends in silence, so that it can start again without a seam. */
export default {
  // An evening in town: strings walk, the wooden bars answer.
  'town.mp3': () => {
    const step = 0.44;
    const melody = bars(
      'E4 . G4 A4 . . G4 .',
      'C5 . A4 G4 . E4 . .',
      'D4 . E4 G4 . . A4 .',
      'G4 . . E4 D4 . . .',
      'E4 . G4 A4 . . C5 .',
      'D5 . C5 A4 . G4 . .',
      'A4 . G4 E4 . . D4 .',
      'C4 . . . . . . .',
    );
    const answer = bars(
      '. . . . C5 . . E5',
      '. . . . . . G5 E5',
      '. . . . D5 . . .',
      '. . . . . . A4 C5',
      '. . . . E5 . . .',
      '. . . . . . E5 D5',
      '. . . . C5 . . .',
      '. . G4 . C5 . . .',
    );
    const ground = bars(
      'C3 . . . G3 . . .',
      'A3 . . . E3 . . .',
      'G3 . . . D3 . . .',
      'C3 . . . G3 . . .',
      'C3 . . . G3 . . .',
      'A3 . . . E3 . . .',
      'D3 . . . G3 . . .',
      'C3 . . . . . . .',
    );
    const parts = [...tune(string, step, melody), ...tune(bar, step, answer, 0.18), ...tune(bass, step, ground, 0.22)];
    return sound(0.5, ...room(...parts));
  },

  // The first day at the stall: light steps and a wink.
  'stall.mp3': () => {
    const step = 0.3;
    const melody = bars(
      'G4 . A4 . C5 . D5 .',
      'E5 . D5 C5 . . A4 .',
      'G4 . A4 . C5 . A4 .',
      'G4 . E4 . G4 . . .',
      'G4 . A4 . C5 . D5 .',
      'E5 . G5 E5 . . D5 .',
      'C5 . D5 . C5 A4 . .',
      'G4 . . . C5 . . .',
      'A4 . C5 . D5 . C5 .',
      'A4 . G4 . . . E4 .',
      'A4 . C5 . D5 . E5 .',
      'D5 . . . . . . .',
    );
    const walk = bars(
      'C3 . G3 . E3 . G3 .',
      'A3 . E3 . C3 . E3 .',
      'C3 . G3 . E3 . G3 .',
      'C3 . G3 . G3 . . .',
      'C3 . G3 . E3 . G3 .',
      'A3 . E3 . C3 . E3 .',
      'D3 . A3 . G3 . D3 .',
      'C3 . G3 . C3 . . .',
      'A3 . C3 . E3 . A3 .',
      'C3 . G3 . E3 . G3 .',
      'D3 . A3 . D3 . A3 .',
      'G3 . . . . . . .',
    );
    const wink = bars(
      silence,
      silence,
      silence,
      '. . . . . . G6 .',
      silence,
      silence,
      silence,
      '. . . . . . E6 G6',
      silence,
      silence,
      silence,
      '. . . . D6 . . .',
    );
    const parts = [
      ...tune(bar, step, melody, 0.34),
      ...tune(string, step, walk, 0.8),
      ...tune(spark, step, wink, 0.06),
    ];
    return sound(0.5, ...room(...parts));
  },

  // The school: slow strings, room to think.
  'school.mp3': () => {
    const step = 0.44;
    const melody = bars(
      'A3 E4 A4 . C5 . A4 .',
      'G3 D4 G4 . A4 . G4 .',
      'D3 A3 D4 . A4 . C5 .',
      'E3 G3 E4 . G4 . . .',
      'A3 E4 A4 . E5 . D5 .',
      'C4 G4 C5 . E5 . . .',
      'D4 A4 D5 . C5 . A4 .',
      'A3 E4 A4 . . . . .',
    );
    const far = bars(
      '. . . . . . E5 .',
      '. . . . . . D5 .',
      silence,
      '. . . . . . D5 .',
      silence,
      '. . . . . . G5 .',
      '. . . . . . E5 .',
      silence,
    );
    return sound(0.46, ...room(...tune(string, step, melody), ...tune(spark, step, far, 0.07)));
  },
} satisfies Sounds;
