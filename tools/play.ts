import { argv, env } from 'node:process';

// Lets scripted players play a number of days, 30 by default: by ear and by sight, unless a second word names one way.
const [days = '30', way] = argv.slice(2);
env.PLAY_DAYS = days;
argv.splice(2, argv.length, way ? `tests/play/month.${way}` : 'tests/play/month');
await import('./test.ts');
