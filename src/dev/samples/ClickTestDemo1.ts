import { stage, type Touch } from '../../engine/index.ts';
import { MapClick } from '../../map/MapClick.ts';

/** The burst of the town's ground, wherever a finger has pressed. */
export const test = ({ x, y }: Pick<Touch, 'x' | 'y'>): void => MapClick.burst(stage.root, x, y);
