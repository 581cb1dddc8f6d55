import { type Sound, type Sounds, sound } from './sound.ts';
import { bell, mallet, type Note, type Part, pluck, rate, room, tune } from './synth.ts';

const string = (note: Note) => pluck(note, 2.2);
const bar = (note: Note) => mallet(note, 1.1);
const bass = (note: Note) => mallet(note, 1.6);
const spark = (note: Note) => bell(note, 1.8);

/** Bars of eight steps, written one below the other. */
const bars = (...lines: string[]) => lines.join(' | ');
const silence = '. . . . . . . .';

/** Samples of silence that an ".mp3" adds. */
const SILENCE = 1152;

/** Lasts exactly as long as its bars, so that the beat goes on when it starts again. What still rings is damped. */
function loop(level: number, seconds: number, ...parts: Part[]): Sound {
  const { wave } = sound(level, ...room(...parts));
  const length = Math.round(seconds * rate) - SILENCE;
  const damped = (_: unknown, i: number) => (wave[i] ?? 0) * Math.min(1, (length - i) / (rate * 0.3));
  return { rate, wave: Float32Array.from({ length }, damped) };
}

/** Calm loops whose melodies keep to five notes. Each begins and ends in silence. */
export default {
  // An evening in town: strings walk, the wooden bars answer. The second half climbs higher and leads back.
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
      'A4 . . C5 . . D5 .',
      'E5 . . D5 C5 . . .',
      'A4 . . C5 . . D5 .',
      'C5 . A4 . G4 . . .',
      'A4 . . C5 . . E5 .',
      'G5 . . E5 D5 . C5 .',
      'D5 . . C5 . A4 . .',
      'G4 . . A4 . . D4 .',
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
      '. . F4 . . A4 . .',
      '. . G4 . . E4 . .',
      '. . F4 . . A4 . .',
      '. . . E4 . . E4 .',
      '. . F4 . . A4 . .',
      '. . C5 . . A4 . .',
      '. . F4 . . . D4 .',
      '. . D5 . . B4 . .',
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
      'F3 . . . C3 . . .',
      'C3 . . . E3 . . .',
      'D3 . . . A3 . . .',
      'A3 . . . E3 . . .',
      'F3 . . . C3 . . .',
      'E3 . . . A3 . . .',
      'D3 . . . F3 . . .',
      'G3 . . . G3 . . .',
    );
    const parts = [...tune(string, step, melody), ...tune(bar, step, answer, 0.18), ...tune(bass, step, ground, 0.22)];
    return loop(0.5, 16 * 8 * step, ...parts);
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
    return loop(0.33, 12 * 8 * step, ...parts);
  },

  // The school: slow strings, neither glad nor sad, and room to think.
  'school.mp3': () => {
    const step = 0.5;
    const melody = bars(
      'A3 E4 A4 . B4 . A4 .',
      'G3 D4 G4 . A4 . G4 .',
      'D3 A3 D4 . A4 . B4 .',
      'E3 G3 E4 . G4 . . .',
      'A3 E4 A4 . E5 . D5 .',
      'B3 G4 B4 . E5 . . .',
      'D4 A4 D5 . B4 . A4 .',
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
    return loop(0.4, 8 * 8 * step, ...tune(string, step, melody), ...tune(spark, step, far, 0.07));
  },
} satisfies Sounds;
