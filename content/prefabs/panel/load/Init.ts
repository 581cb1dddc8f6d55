import type { NodeSpec } from '../../../../src/engine/index.ts';

const init: NodeSpec = {
  type: 'Node',
  width: 720,
  height: 1560,
  nodes: [
    {
      type: 'Button',
      name: 'StartButton',
      x: 260,
      y: 1200,
      width: 200,
      height: 80,
      nodes: [{ type: 'Label', name: 'Label', text: 'Start' }],
    },
  ],
};
export default init;
