import { randomPlayers } from './random.ts';

randomPlayers('ear');
