import { game } from '../../core/game.ts';

/** The studio of each craft, a row of "Building". */
export const studios: Readonly<Record<number, number>> = { 101: 1006, 102: 1007 };

/** School and studio share their music. Music that plays already goes on. */
export const playCraftMusic = (): void => game.SoundManager.playBGM(20003, false);
export const playTownMusic = (): void => game.SoundManager.playBGM(20001, false);
