import { arrange, edges, found, ground, label, paragraph, samples } from '../../kit/index.ts';
import { framedHead } from '../../kit/player.ts';

/**
 * A player's line in a chat. The words stand beside the head, on a plate that the screen makes as high as they are;
 * for the player's own lines it turns the plate and puts everything on the right.
 */
export default arrange({
  type: 'Node',
  width: 522,
  height: 150,
  nodes: [
    ...framedHead(10, 0, 104),
    label('Name', { look: 'place', fits: samples.player, x: 135, y: 0, width: 360 }),
    {
      type: 'Image',
      name: 'Bubble',
      skin: ground.chat.skin,
      slice: ground.chat.slice,
      anchorX: 0.5,
      x: 322,
      y: 36,
      width: 400,
      height: 103,
    },
    paragraph('Content', { fits: samples.chat, x: 146, y: 50, width: 362 }),
    { type: 'Button', name: 'HeadButton', x: 10, y: 0, width: 104, height: 104 },
    found('LineTTS', { layout: edges }),
  ],
});
