import type { Player } from '../harness/player.ts';

/** The chores of an evening, one after the other, each from the main screen. */
export const chores = [
  'what waits',
  'houses',
  'orders',
  'main task',
  'lessons',
  'skill game',
  'daily tasks',
  'meal',
  'gifts of friends',
  'mail',
  'shop',
  'leaving',
] as const;
type Chore = (typeof chores)[number];

export interface Evening {
  readonly gestures: number;
  readonly seconds: number;
  /** The time and the touches of each chore. */
  readonly costs: string;
}

/** Plays an evening, and counts. */
export async function evening(
  player: Player,
  ways: Readonly<Record<Chore, () => Promise<void>>>,
  goHome: () => Promise<void>,
): Promise<Evening> {
  // The time that this machine takes to think doesn't count.
  const { pace } = player.time;
  player.time.pace = 0;
  const begin = { gestures: player.fingers.gestures, time: player.time.now() };
  const since = ({ gestures, time }: typeof begin) => ({
    gestures: player.fingers.gestures - gestures,
    seconds: Math.round((player.time.now() - time) / 1000),
  });
  const costs: string[] = [];
  for (const chore of chores) {
    const start = { gestures: player.fingers.gestures, time: player.time.now() };
    await ways[chore]();
    await goHome();
    const { gestures, seconds } = since(start);
    costs.push(`${chore} ${gestures} / ${seconds}`);
  }
  player.time.pace = pace;
  return { ...since(begin), costs: costs.join(', ') };
}
