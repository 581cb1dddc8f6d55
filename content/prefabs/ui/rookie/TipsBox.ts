import { arrange, label, layers, row, screen, shadow, space } from '../../kit/index.ts';

/** What the guide says at each step. It is moved up and down, never sideways. */
export default arrange(
  layers({ name: 'TipsBox', width: screen.width, mouseEnabled: false }, [
    shadow(space.l),
    row({ pad: [space.l, 0] }, [
      row({ ground: 'selected', pad: space.l, gap: space.m }, [
        { type: 'Image', skin: 'resources/image/character/cook_head.png', width: 128, height: 128 },
        label('Des', {
          lines: 4,
          fits: ['点一下任务，看看今天要做什么。', 'Tap the task to see what there is to do today.'],
        }),
      ]),
    ]),
  ]),
);
