import { randomPlayers } from './random.ts';

randomPlayers('sight');
