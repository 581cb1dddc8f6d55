import {
  arrange,
  button,
  label,
  layers,
  type Part,
  paragraph,
  plate,
  plateOf,
  roundButton,
  Show,
  screen,
  scrolling,
  size,
  space,
} from '../../kit/index.ts';
import { faraway, paper } from '../minigame/parts.ts';

const { width, height } = screen;
const sign = (name: string) => `resources/image/sign/${name}.png`;
const backdrop = (name: string) => `resources/image/backdrop/${name}.png`;

/** How far the carousel moves from one craft to the next. */
const STEP = 230;
const HIGH = 450;
const CARD = { width: 340, height: 408 } as const;

const frame: Part = { ...plateOf('selected'), name: 'Frame', x: -69, y: 7, width: 368, height: 436 };

const craft = (index: number): Part =>
  layers({ name: `Box_${index}`, x: index * STEP, y: 0, width: STEP, height: HIGH }, [
    ...(index === 2 ? [frame] : []),
    { type: 'Image', name: 'Icon', ...CARD, anchorX: 0.5, anchorY: 0.5, x: STEP / 2, y: HIGH / 2 },
  ]);

const carousel = layers(
  { name: 'CoverBox', x: 40, y: 412, width: 640, height: HIGH, mouseThrough: false, clip: true },
  [
    layers({ name: 'Panel', x: 44, width: 552, height: HIGH }, [
      layers({ name: 'HBox', anchorX: 0.5, x: 276, y: 0, width: 5 * STEP, height: HIGH }, [0, 1, 2, 3, 4].map(craft)),
    ]),
  ],
);

/** Hangs from the board with the description. */
const lantern = (name: string, x: number): Part => ({
  type: 'Image',
  name,
  skin: backdrop('lanterns'),
  x,
  y: 1210,
  width: 72,
  height: 120,
});

const rule = (name: string, x: number, flip: 1 | -1): Part => ({
  type: 'Image',
  name,
  skin: sign('rule'),
  anchorX: 0.5,
  scale: { x: flip, y: 1 },
  x,
  y: 22,
  width: 120,
  height: 9,
});
const leaf = (name: string, x: number, flip: 1 | -1): Part => ({
  type: 'Image',
  name,
  skin: sign('leaf'),
  anchorX: 0.5,
  x,
  y: 32,
  width: 48,
  height: 32,
  scale: { x: flip, y: 1 },
});

const NAME = 420;

/** What the player will be in this town. */
const choice = layers({ name: 'SelecCareer', x: 0, y: 0, width, height }, [
  paper(1450),
  faraway({ name: 'Bg_1' }),
  plate('Bg_2', 'panel', { layout: { left: space.l, right: space.l, top: 250, bottom: 60 } }),
  lantern('Image_1', 56),
  lantern('Image_2', width - 128),
  layers({ name: 'Bg_3', ground: 'title', x: 100, y: 210, width: 520, height: 88, pad: [48, 4], align: 'start' }, [
    label('Title_1', { look: 'ribbon', align: 'center', height: 76, textId: Show.chooseYourCraft }),
  ]),
  {
    ...label('Name', { look: 'large', align: 'center', fits: ['Text.RoleCareer.nameId'], x: 150, y: 326, width: NAME }),
    nodes: [
      { type: 'Image', name: 'Logo_1', skin: sign('blossom'), x: -52, y: 8, width: 45, height: 45 },
      { type: 'Image', name: 'Logo_2', skin: sign('blossom'), x: NAME + 7, y: 8, width: 45, height: 45 },
    ],
  },
  carousel,
  roundButton('Button_2', 'previous', { x: 60, y: 774 }),
  roundButton('Button_1', 'next', { x: width - 148, y: 774 }),
  label('Rec', {
    look: 'small',
    align: 'center',
    fits: ['Players: 99999, the fewest so far'],
    x: 144,
    y: 872,
    width: 432,
  }),
  layers({ name: 'Bg_4', ground: 'inset', x: 60, y: 944, width: 600, height: 280 }, [
    {
      ...label('Title_2', { bold: true, align: 'center', textId: Show.whatYouWillMake, x: 150, y: 28, width: 300 }),
      nodes: [rule('Line_1', -64, 1), rule('Line_2', 364, -1)],
    },
    {
      ...scrolling('TextPanel', paragraph('Des', { fontSize: 34, align: 'center', fits: ['Text.RoleCareer.desId'] })),
      x: space.xl,
      y: 88,
      width: 520,
      height: 172,
    },
  ]),
  {
    ...button('ChooseButton', { color: 'jade', width: 400, height: 112, x: 160, y: 1310 }),
    nodes: [
      label('Label', {
        look: 'call',
        fontSize: size.title,
        align: 'center',
        textId: Show.confirm,
        x: 90,
        y: 26,
        width: 220,
      }),
      leaf('Logo_3', 62, -1),
      leaf('Logo_4', 338, 1),
    ],
  } as Part,
]);

export default arrange(layers({ width, height }, [choice]));
