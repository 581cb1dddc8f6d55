import { arrange, label, layers, space } from '../../kit/index.ts';

/** A few lines of explanation on a plate. */
export default arrange(
  layers({ ground: 'panel', width: 560, height: 200, pad: space.l }, [
    label('Label', {
      lines: 4,
      align: 'center',
      fits: ['按住一座建筑，就可以移动它。', 'Hold a building to move it.'],
    }),
  ]),
);
