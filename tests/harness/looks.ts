import type { NodeSpec } from '../../src/engine/index.ts';

const square = (fill: string, size = 100) => [{ rect: [0, 0, size, size], fill }] as const;
const disc = [{ circle: [50, 50, 30], fill: '#ffffff' }] as const;
/** A red node on a blue ground. */
const red = (fields: object, ...nodes: NodeSpec[]): NodeSpec => ({
  type: 'Node',
  nodes: [
    { type: 'Shape', drawings: square('#0000ff', 200) },
    { type: 'Shape', width: 100, height: 100, drawings: square('#ff0000', 150), ...fields, nodes },
  ],
});

/** The places where colours are read: the middle of a node of 100 units, near its corner, and outside. */
export const places = [50, 10, 120];

/** Nodes, and their colours at these places, every channel from 0 to 3. "disc" is a black picture. */
export const looks: Readonly<Record<string, readonly [node: NodeSpec, colors: string]>> = {
  plain: [red({}), '300 300 300'],
  clipped: [red({ clip: true }), '300 300 003'],
  'a hole shows what lies below': [red({}, { type: 'Shape', erase: true, drawings: disc }), '003 300 300'],
  'a hole in a kept picture': [red({ cached: true }, { type: 'Shape', erase: true, drawings: disc }), '003 300 300'],
  'masked by a shape': [red({}, { type: 'Shape', masks: true, drawings: disc }), '300 003 003'],
  'masked by a picture': [red({}, { type: 'Image', masks: true, skin: 'disc' }), '300 003 003'],
  'masked and clipped': [
    red({ clip: true }, { type: 'Shape', masks: true, x: 20, drawings: square('#ffffff', 180) }),
    '300 003 003',
  ],
  'gray at any depth': [{ type: 'Node', gray: true, nodes: [red({})] }, '111 111 111'],
  'red turns gray': [{ type: 'Shape', gray: true, drawings: square('#ff0000', 200) }, '111 111 111'],
  silhouette: [red({ silhouette: true }), '000 000 000'],
  glow: [
    {
      type: 'Node',
      nodes: [
        { type: 'Shape', drawings: square('#000000', 200) },
        {
          type: 'Node',
          glow: { color: '#00ff00', size: 40 },
          nodes: [{ type: 'Shape', x: 12, drawings: square('#ff0000', 106) }],
        },
      ],
    },
    '300 020 010',
  ],
};

/** The colours of some pixels in the form of `looks`. */
export const written = (pixels: readonly ArrayLike<number>[]): string =>
  pixels.map((pixel) => [0, 1, 2].map((channel) => Math.round((pixel[channel] ?? 0) / 85)).join('')).join(' ');
