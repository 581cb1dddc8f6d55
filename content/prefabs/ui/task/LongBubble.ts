import { arrange, label, row, space } from '../../kit/index.ts';

/** Floats over a character with a sign and a few words. */
export default arrange(
  row({ ground: 'panel', width: 320, height: 88, pad: [space.m, 0], gap: space.s, mouseThrough: true }, [
    { type: 'Image', name: 'Icon', width: 56, height: 56 },
    label('Label', { look: 'small', lines: 2, fits: ['请帮我一个忙！', 'Can you help me, please?'] }),
  ]),
);
