import { features } from './features/index.ts';
import type { Answering } from './turn.ts';

/** What all features answer. */
export const answers: Answering = Object.assign({}, ...features.map((feature) => feature.answers));
