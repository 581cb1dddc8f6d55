import type { NodeSpec } from '../../../../src/engine/index.ts';
import {
  arrange,
  button,
  column,
  dialog,
  dim,
  inside,
  label,
  layers,
  list,
  meadow,
  type Part,
  panel,
  row,
  screen,
  slider,
  space,
  type TextId,
  touch,
  ui,
} from '../../kit/index.ts';

const heading = (name: string, textId: number): Part => row(name, [label('Title', { look: 'title', textId })]);

const { width } = inside;

/** The finger finds more than the buttons of a row. */
const solid = { mouseThrough: false } as const;

const inner = width - 2 * space.l;
const HIGH = 144;

/** The thumb reaches beyond both ends of its way. */
const way = (name: string, end: number, fields: object = {}): Part =>
  ({ ...slider(name), x: touch / 2, y: HIGH - touch, width: end - touch, ...fields }) as Part;

const picture = (name: string): NodeSpec => ({
  type: 'Image',
  skin: `resources/image/feature/${name}.png`,
  x: 0,
  y: 0,
  width: 48,
  height: 48,
});

const title = { bold: true, x: 60, y: 4 } as const;

/** A volume that can be muted. */
const volume = (name: 'Music' | 'Effect', look: string, textId: number, value: number): Part => {
  const end = inner - touch - space.m;
  return layers({ name, height: HIGH, ...solid }, [
    layers({ name: 'HBox', height: HIGH }, [
      picture(look),
      label('Label', { textId, ...title, width: 300 }),
      label('Num', { fits: [`Text.${value} 100`], align: 'right', x: end - 120, y: 4, width: 120 }),
      {
        type: 'Button',
        name: `${name}Btn`,
        skin: ui('field'),
        slice: [34, 34, 34, 34],
        x: inner - touch,
        y: HIGH - touch,
        width: touch,
        height: touch,
        nodes: [
          { type: 'Image', name: 'Gou', skin: ui('check'), width: 64, height: 64, layout: { centerX: 0, centerY: 0 } },
        ],
      },
    ]),
    way(`${name}Slider`, end),
  ]);
};

/** The area lies over the slider for the finger of a player by ear. */
const speech = (name: string, look: string, textId: number, area: string, fields: object): Part =>
  layers({ height: HIGH }, [
    picture(look),
    label('', { textId, ...title, width: 400 }),
    way(name, inner, fields),
    { type: 'Button', name: area, visible: false },
  ]);

const SCENE = 296;
const SIGN = 112;

/** Where the player lives, or that no place is chosen, and the way to another one. */
const place = (change: string, fits: readonly TextId[]): Part[] => [
  layers({ name: 'Bottom', height: touch }, [
    label('Label', { look: 'title', fits, height: touch }),
    label('None', { textId: 77144, height: touch }),
  ]),
  button(change, { textId: 10644, width: 180 }),
];

const sign = { ground: 'cell', height: SIGN, pad: [space.l, 0], gap: space.m } as const;

/** A house, by its middle, its foot and its size. */
const house = (name: string, x: number, y: number, size: number): NodeSpec => ({
  type: 'Image',
  skin: `resources/image/building/${name}.png`,
  x: x - size / 2,
  y: y - size,
  width: size,
  height: size,
});

/** The player at home. */
const city = layers({ name: 'City', ground: 'cell', width, height: SCENE, ...solid }, [
  meadow(width, SCENE, 120),
  house('willow', 96, 174, 144),
  house('dumplings_1', 216, 196, 184),
  house('flowers', 580, 188, 108),
  { type: 'Image', name: 'Player', x: 352, y: 8, width: 173, height: 256 },
  row(
    { ...sign, x: 12, y: SCENE - SIGN - 12, width: width - 24 },
    place('CityBtn', ['Text.RegionCountryCfg.nameId', 'Text.RegionCityCfg.nameId']),
  ),
]);

const district = row(
  { name: 'District', width, ...sign, pad: [36, 0], ...solid },
  place('RegionBtn', ['Text.RegionCityCfg.nameId']),
);

const settings: NodeSpec = {
  ...panel({ title: 10635 }, [
    heading('Title_1', 10636),
    column({ name: 'VoidSetting', ground: 'cell', pad: [space.l, space.m] }, [
      volume('Music', 'music', 10637, 10639),
      volume('Effect', 'effects', 10638, 10640),
      // Players never silence the voice that reads to them.
      speech('TTS_Volume_Slider', 'voice', 87011, 'ttsMusicButton', { min: 10, max: 100 }),
      speech('TTS_Speed_Slider', 'pace', 87012, 'ttsSpeedButton', { min: 1, max: 10 }),
    ]),
    heading('Title_2', 10641),
    // The district shows only to some, and what follows moves up.
    {
      type: 'VBox',
      name: 'Area',
      space: space.m,
      nodes: [
        city,
        district,
        column({ name: 'Op', width, pad: [0, space.s, 0] }, [heading('Title_1', 10645)]),
        row({ name: 'Ways', width, gap: space.l }, [
          button('NextBtn', { textId: 10647, wide: true }),
          button('LogoutBtn', { textId: 10624, wide: true }),
        ]),
      ],
    },
  ]),
  name: 'Setting',
};

const region = {
  ...button('Button_List_1', { fits: ['Text.RegionCountryCfg.nameId', 'Text.RegionCityCfg.nameId'], wide: true }),
  selectedSkin: ui('button_gold'),
} as Part;

const choice = layers({ name: 'Choose', width: screen.width, height: screen.height, visible: false }, [
  dim(),
  dialog({ titles: [10651, 10652], close: 'CloseButton', width: 640 }, [
    list('List_1', { rows: 8, width: 560, gap: space.s }, layers({ height: touch }, [region])),
    row({ gap: space.l }, [
      button('CancelBtn', { textId: 10020, wide: true }),
      button('ConfirmBtn', { color: 'jade', textId: 10024, wide: true }),
    ]),
  ]),
]);

export default arrange(layers({ width: screen.width, height: screen.height }, [settings, choice]));
