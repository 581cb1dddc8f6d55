import type { NodeSpec } from '../../src/engine/index.ts';
import { screen as design, space, touch, ui } from './kit/index.ts';
import loading from './ui/common/Loading.ts';

const whole = { left: 0, right: 0, top: 0, bottom: 0 };
const middle = { centerX: 0, centerY: 0 };
const { width, height, top } = design;
const canvas = { width, height, layout: middle };

/** The street fills tablets and long phones. It goes on to the left and right; boards lie above and below it. */
const street = { width: 1170, height: 1680 };
const boards = 10;

const pictures = 'resources/image/load/UI_wjm_panel';

/** Every other part is turned over, so that all edges meet. The pictures come when a screen is as wide. */
const streetBeside = (name: 'Left' | 'Right'): NodeSpec => ({
  type: 'Node',
  name,
  layout: middle,
  nodes: [1, 2].map((place) => ({
    type: 'Image',
    ...street,
    anchorX: 0.5,
    anchorY: 0.5,
    x: (name === 'Left' ? -place : place) * street.width,
    scale: { x: place % 2 ? -1 : 1, y: 1 },
  })),
});

function boardsAcross(name: 'Top' | 'Bottom'): NodeSpec {
  const height = 96;
  const from = (street.height + boards * height) / 2;
  return {
    type: 'Node',
    name,
    width: street.width,
    height: boards * height,
    layout: { centerX: 0, centerY: name === 'Top' ? -from : from },
    nodes: Array.from({ length: boards }, (_, i) => ({ type: 'Image', skin: `${pictures}_yw.png`, y: i * height })),
  };
}

/** On tall phones the corners reach beyond the design. */
const above = 60;

/** Corners of the screen, which a finger finds without looking. Nothing of a panel hides below them but its own way back. */
const corners: readonly NodeSpec[] = [
  {
    type: 'Button',
    name: 'A11y_BackButton',
    width: space.l + touch,
    height: above + top + touch,
    layout: { left: 0, top: -above },
    nodes: [{ type: 'Image', skin: ui('back'), width: touch, height: touch, layout: { right: 0, bottom: 0 } }],
  },
  {
    type: 'Button',
    name: 'A11y_MainButton',
    width: 160,
    height: above + top,
    layout: { right: 0, top: -above },
    nodes: [{ type: 'Image', skin: ui('home'), width: 56, height: 56, layout: { right: space.l, bottom: 4 } }],
  },
];

const scene: NodeSpec = {
  type: 'Node',
  name: 'Scene2D',
  layout: whole,
  nodes: [
    {
      type: 'Node',
      name: 'Bg',
      layout: whole,
      visible: false,
      nodes: [
        { type: 'Image', name: 'Street', skin: `${pictures}_hb.png`, ...street, layout: middle },
        boardsAcross('Top'),
        boardsAcross('Bottom'),
        streetBeside('Left'),
        streetBeside('Right'),
      ],
    },
    { type: 'Node', name: 'Canvas', ...canvas },
    {
      type: 'Node',
      name: 'Other',
      ...canvas,
      nodes: [
        { type: 'Node', name: 'TipsPanel', layout: { left: 0, right: 0, top: 0, bottom: 320 } },
        { type: 'Node', name: 'LightBox', layout: whole },
        {
          type: 'Node',
          name: 'A11yBox',
          layout: whole,
          visible: false,
          nodes: corners,
        },
      ],
    },
    { ...loading, name: 'Loading', layout: middle, visible: false } as NodeSpec,
    {
      type: 'Node',
      name: 'BlackMask',
      layout: whole,
      visible: false,
      nodes: [{ type: 'Shape', drawings: [{ rect: [0, 0, 6000, 6000], fill: '#000000' }] }],
    },
    { type: 'Node', name: 'TouchBlocker', layout: whole, mouseThrough: false },
  ],
};
export default scene;
