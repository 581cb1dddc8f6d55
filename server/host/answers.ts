import { features } from '../features/index.ts';
import type { Answering } from '../turn/turn.ts';

export const answers: Answering = Object.assign({}, ...features.map((feature) => feature.answers));
