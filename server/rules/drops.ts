import { random } from '../../src/engine/random.ts';
import { openDrop } from '../../src/rules/drops.ts';
import type { Thing } from '../../src/rules/things.ts';
import { row } from '../turn/tables.ts';

/** The random contents of a drop, a row of "DropRewardCfg", that is opened this many times. */
export const fromDrop = (id: number, times = 1): Thing[] => openDrop(row('DropRewardCfg', id), times, random);
