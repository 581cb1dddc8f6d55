import { arrange, label, layers, row, screen, size, space, ui } from '../../kit/index.ts';

/** Slides in from the left when the main task is done. */
export default arrange(
  layers({ width: screen.width, height: 112, mouseEnabled: false }, [
    row({ name: 'Bg', ground: 'jade', width: 600, height: 96, pad: [space.l, 0], gap: space.m }, [
      { type: 'Image', skin: ui('check'), width: 64, height: 64 },
      label('Label', { look: 'sign', fontSize: size.title, fits: ['任务完成！', 'Task complete!'] }),
    ]),
  ]),
);
