import type { Row } from '../bench.ts';
import { inPage } from './page/open.ts';

/** The cost of the stage's nodes, compared with bare display objects, and of scrolling lists. */
export const nodes = (): Promise<Row[]> => inPage('nodes.ts');
