import { argv, env } from 'node:process';

// Lets scripted players live through so many days of the game; a month, if nothing is said. One plays by ear and one by
// sight, unless a second word names one of them.
const [days = '30', way] = argv.slice(2);
env.PLAY_DAYS = days;
argv.splice(2, argv.length, way ? `tests/play/month.${way}` : 'tests/play/month');
await import('./test.ts');
