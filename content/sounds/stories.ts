import { bright, clear } from './loudness.ts';
import { crackle, pat, rush } from './noises.ts';
import type { Sounds } from './sound.ts';
import { bell, hits, room, thud, wood } from './synth.ts';

/** What is heard while a story is told. Each low hit has a higher one, which a phone's speaker can play. */
export default {
  /** Uncle Wok calls the street to dinner. */
  'Dialogue/wok.mp3': () => bright(...room([0, bell(466, 1.4)], [0, pat(800, 0.05)], [0.28, bell(466, 1.1), 0.7])),
  'Dialogue/chess.mp3': () => clear([0, wood('D5', 0.1)], [0, pat(1600, 0.05), 0.7]),
  'Dialogue/ship_bell.mp3': () => clear(...room([0, bell('A5', 1)], [0.32, bell('A5', 1.2), 0.9])),
  'Dialogue/gong.mp3': () => bright(...room([0, bell(110, 2.6)], [0.02, bell(587, 2.2), 0.5], [0, pat(700, 0.1), 0.5])),
  'Dialogue/drum.mp3': () => bright([0, thud(120, 0.35)], [0, pat(700, 0.12), 2]),
  /** Step, step-step, over boards. One of them is hollow. */
  'Dialogue/steps.mp3': () => {
    const times = [0, 0.45, 0.65, 1.3, 1.75, 1.95];
    const boards = hits(times, (i) => wood(i === 4 ? 'G4' : 'D5', i === 4 ? 0.14 : 0.06));
    return clear(...boards, ...hits(times, (i) => thud(i === 4 ? 150 : 230, i === 4 ? 0.2 : 0.1), 0.5));
  },
  'Dialogue/stoves.mp3': () => clear([0, rush(2800, 3600, 1.8, 0.3), 0.5], [0, crackle(1.8, 60, 2600, 3400), 0.8]),
} satisfies Sounds;
