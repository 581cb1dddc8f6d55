import { arrange, layers, type Part, Show, screen } from '../../kit/index.ts';
import { countdown, hills, hint, levelName, picture, result, rounds, table, timer, whole } from './parts.ts';

const { width } = screen;

/** The middle of the dial's lower edge, about which the needle turns. */
const DIAL = { x: width / 2, y: 1170 };
const SIZE = 1.5;
/** Its upper edge, on which the otter stands. */
const TOP = DIAL.y - 204 * SIZE;
const size = { x: SIZE, y: SIZE };

/** Above the otter's hat. */
const SKY = 342;

/** The otter, before a kitchen wall. */
const cook = layers({ name: 'SpineImg', x: 54, y: TOP - 366, width: 612, height: 395 }, [
  { type: 'Image', name: 'SpineBackImg', skin: picture('backdrop'), x: 0, y: 0, width: 612, height: 395 },
  {
    type: 'Skeleton',
    name: 'SpineRender',
    source: 'resources/spine/otter.skel',
    animation: 'Idle',
    x: 306,
    y: 366,
    scale: { x: 0.9, y: 0.9 },
  },
]);

/** The dial. What is drawn on the area below its upper edge stands above the dial's middle. */
const dial: readonly Part[] = [
  { type: 'Image', skin: picture('dial'), ...DIAL, anchorX: 0.5, anchorY: 212 / 232, scale: size },
  { type: 'Shape', name: 'Area', ...DIAL, width: 340, height: 170, anchorX: 0.5, angle: 180, scale: size },
  { type: 'Image', name: 'Arrow', skin: picture('needle'), ...DIAL, anchorX: 0.5, anchorY: 0.88, scale: size },
];

const spark: Part = {
  type: 'Image',
  skin: 'resources/image/effect/star.png',
  x: 150,
  y: 120,
  width: 64,
  height: 64,
  anchorX: 0.5,
  anchorY: 0.5,
};

/** A needle to be stopped in the green field. */
export default arrange(
  layers({ ...whole }, [
    hills('Bg'),
    table(DIAL.y),
    layers({ name: 'Box', ...whole }, [
      levelName('LevelButton'),
      hint('Notice'),
      cook,
      ...dial,
      layers({ name: 'Effect', x: 200, y: TOP - 24, width: 320, height: 240, visible: false }, [
        layers({ name: 'Box', x: 0, y: 0, width: 320, height: 240 }, [spark, spark, spark, spark]),
      ]),
      rounds({ x: width / 2, y: 1278 }, { size: 128, gap: 8 }),
    ]),
    timer(SKY),
    ...countdown(SKY),
    result({
      name: 'BoxResult',
      won: ['Label_1', 'Label_1_1', 'Label_1_2'],
      lost: ['Label_1', 'Label_2', 'Label'],
      list: (fields) => rounds(fields),
      close: ['CloseButton', Show.continue],
    }),
  ]),
);
