import type { Row } from '../bench.ts';
import { inPage } from './page/open.ts';

/** What the stage's own nodes cost beside bare display objects, and how lists scroll. */
export const nodes = (): Promise<Row[]> => inPage('nodes.ts');
