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
  Show,
  screen,
  slider,
  space,
  type TextId,
  TROUGH,
  touch,
  ui,
} from '../../kit/index.ts';

const heading = (name: string, textId: number): Part => row(name, [label('Title', { look: 'sky', textId })]);

const { width } = inside;

/** The finger finds more than the buttons of a row. */
const solid = { mouseThrough: false } as const;

const inner = width - 2 * space.m;
const HIGH = 128;
const PICTURE = 64;
/** Where the names begin. Beside them lie the switches. */
const NAME = PICTURE + 20;
const END = inner - touch - space.l;
const LINE = 44;

const way = (name: string, limits: object = {}): Part =>
  ({ ...slider(name), x: NAME + TROUGH, y: HIGH - touch, width: END - NAME - 2 * TROUGH, ...limits }) as Part;

/** What is set, and how far, above its way. */
const words = (name: string, picture: string, textId: number, number: string, fits: TextId): Part[] => [
  {
    type: 'Image',
    skin: `resources/image/feature/${picture}.png`,
    x: 0,
    y: (HIGH - PICTURE) / 2,
    width: PICTURE,
    height: PICTURE,
  },
  label(name, { textId, bold: true, x: NAME, y: -3, width: END - NAME - 88, height: LINE }),
  label(number, { fits: [fits], align: 'right', x: END - 80, y: -3, width: 80, height: LINE }),
];

/** A volume that can be muted. */
const volume = (name: 'Music' | 'Effect', look: string, textId: number, value: number): Part =>
  layers({ name, height: HIGH, ...solid }, [
    layers({ name: 'HBox', height: HIGH }, [
      ...words('Label', look, textId, 'Num', `Text.${value} 100`),
      {
        type: 'Button',
        name: `${name}Btn`,
        skin: ui('field'),
        slice: [34, 34, 34, 34],
        x: inner - touch,
        y: (HIGH - touch) / 2,
        width: touch,
        height: touch,
        nodes: [
          { type: 'Image', name: 'Gou', skin: ui('check'), width: 64, height: 64, layout: { centerX: 0, centerY: 0 } },
        ],
      },
    ]),
    way(`${name}Slider`),
  ]);

/** The area lies over the slider for the finger of a player by ear. */
const speech = (name: string, look: string, textId: number, fits: TextId, area: string, limits: object): Part =>
  layers({ height: HIGH }, [
    ...words('', look, textId, `${name}_Num`, fits),
    way(`${name}_Slider`, limits),
    { type: 'Button', name: area, visible: false },
  ]);

const SCENE = 392;
const SIGN = 112;

/** Where the player lives, or that no place is chosen, and the way to another one. */
const place = (change: string, fits: readonly TextId[]): Part[] => [
  layers({ name: 'Bottom', height: touch }, [
    label('Label', { look: 'title', fits, height: touch }),
    label('None', { textId: Show.noPlaceChosenYet, height: touch }),
  ]),
  button(change, { textId: Show.change, width: 180 }),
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
  meadow(width, SCENE, 160),
  house('willow', 108, 248, 184),
  house('dumplings_1', 240, 276, 252),
  house('flowers', 594, 264, 132),
  { type: 'Image', name: 'Player', x: 334, y: 10, width: 243, height: 360 },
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
  ...panel({ title: Show.settings }, [
    heading('Title_1', Show.sound),
    column({ name: 'VoidSetting', ground: 'cell', pad: [space.m, 20, 14] }, [
      volume('Music', 'music', Show.music, Show.volume),
      volume('Effect', 'effects', Show.effects, Show.effectsVolume),
      // Players never silence the voice that reads to them.
      speech('TTS_Volume', 'voice', Show.speechVolume, `Text.${Show.volume} 100`, 'ttsMusicButton', {
        min: 10,
        max: 100,
      }),
      speech('TTS_Speed', 'pace', Show.speechSpeed, '10', 'ttsSpeedButton', { min: 1, max: 10 }),
    ]),
    heading('Title_2', Show.whereYouLive),
    // The district shows only to some, and what follows moves up.
    {
      type: 'VBox',
      name: 'Area',
      space: space.m,
      nodes: [
        city,
        district,
        column({ name: 'Op', width, pad: [0, space.s, 0] }, [heading('Title_1', Show.game)]),
        row({ name: 'Ways', width, gap: space.l }, [
          button('NextBtn', { textId: Show.leaveGame, wide: true }),
          button('LogoutBtn', { textId: Show.logOut, wide: true }),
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
  dialog({ titles: [Show.whereDoYouLive, Show.whichDistrict], close: 'CloseButton', width: 640 }, [
    list('List_1', { rows: 8, width: 560, gap: space.s }, layers({ height: touch }, [region])),
    row({ gap: space.l }, [
      button('CancelBtn', { textId: Show.cancel, wide: true }),
      button('ConfirmBtn', { color: 'jade', textId: Show.confirm, wide: true }),
    ]),
  ]),
]);

export default arrange(layers({ width: screen.width, height: screen.height }, [settings, choice]));
