import type { Answering } from '../turn.ts';
import { creation } from './creation.ts';
import { developer } from './developer.ts';
import { entering } from './entering.ts';
import { giftCodes } from './giftCodes.ts';
import { guide } from './guide.ts';
import { items } from './items.ts';
import { profile } from './profile.ts';
import { purchases } from './purchases.ts';
import { speedups } from './speedups.ts';
import { visitors } from './visitors.ts';

/** The answers of all features, each in a file of its own. */
export const answers: Answering = {
  ...visitors,
  ...creation,
  ...entering,
  ...guide,
  ...items,
  ...profile,
  ...giftCodes,
  ...purchases,
  ...speedups,
  ...developer,
};
