import { argv, env } from 'node:process';

// Lets scripted players live through so many days of the game; a month, if nothing is said.
const [days = '30'] = argv.slice(2);
env.PLAY_DAYS = days;
argv.splice(2, argv.length, 'tests/play/month');
await import('./test.ts');
