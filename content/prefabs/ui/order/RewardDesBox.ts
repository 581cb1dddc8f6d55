import { arrange, label, list, paragraph, plateOf, size, space, ui } from '../../kit/index.ts';

/** From one ruled line to the next, as high as a line of the story. */
const PITCH = 48;
const width = 600;
const inner = width - 2 * space.xl;
const story = { fontSize: size.text, leading: PITCH - size.text * 1.25 };

const rule = { type: 'Image', skin: ui('stitches'), width: inner, height: 6 } as const;

/**
 * What happened on a bounty task, told on ruled paper under a picture.
 * The screen makes the box as high as the story and draws as many lines as the story has.
 */
export default arrange({
  ...plateOf('panel'),
  width,
  height: 333 + PITCH,
  nodes: [
    label('Label', { look: 'title', fits: ['途中遇险', 'Trouble on the way'], x: space.xl, y: 36, width: 380 }),
    { type: 'Image', name: 'Type0', skin: ui('arrow_down'), layout: { right: space.xl, top: 36 }, visible: false },
    { type: 'Image', name: 'Type1', skin: ui('arrow_up'), layout: { right: space.xl, top: 36 }, visible: false },
    { type: 'Image', name: 'RewardIcon', width: 180, height: 180, layout: { centerX: 0, top: 96 } },
    list('List', { gap: PITCH - 6, fit: true, x: space.xl, y: 290 + PITCH - 6, width: inner, height: 6 }, rule),
    paragraph('RewardDesc', {
      ...story,
      fits: [
        '一阵大风把招牌吹倒了，大家手忙脚乱地把它扶了起来。',
        'A gust of wind blew the sign over, and everybody hurried to put it up again.',
      ],
      x: space.xl,
      y: 290,
      width: inner,
    }),
  ],
});
