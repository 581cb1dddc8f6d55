import { game } from '../../core/game.ts';
import { DOUGH_WORKSHOP, SUGAR_STUDIO } from '../../rules/buildingKinds.ts';
import { CRAFT } from '../../rules/careers.ts';

/** The studio of each craft, a row of "Building". */
export const studios: Readonly<Record<number, number>> = {
  [CRAFT.sugar]: SUGAR_STUDIO,
  [CRAFT.dough]: DOUGH_WORKSHOP,
};

/** School and studio share their music, which goes on if it already plays. */
export const playCraftMusic = (): void => game.SoundManager.playBGM(20003, false);
export const playTownMusic = (): void => game.SoundManager.playBGM(20001, false);
