import type { Answering } from '../turn.ts';
import { creation } from './creation.ts';
import { developer } from './developer.ts';
import { entering } from './entering.ts';
import { guide } from './guide.ts';
import { visitors } from './visitors.ts';

/** The answers of all features, each in a file of its own. */
export const answers: Answering = { ...visitors, ...creation, ...entering, ...guide, ...developer };
