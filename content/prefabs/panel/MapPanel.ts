import { screen } from '../kit/index.ts';

/** Holds the ground of a walking trial, which makes all else itself. */
export default { type: 'Node', name: 'Node', width: screen.width, height: screen.height };
