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

const sign = (name: string): Part => ({
  type: 'Image',
  skin: `resources/image/feature/${name}.png`,
  width: 56,
  height: 56,
});

/** The thumb reaches beyond both ends of its way. */
const way = (name: string, fields: object = {}): Part =>
  row({ pad: [touch / 2, 0] }, [{ ...slider(name), ...fields } as Part]);

/** A volume that can be muted. */
const volume = (name: 'Music' | 'Effect', picture: string, textId: number, value: number): Part =>
  column({ name, ...solid }, [
    row({ name: 'HBox', gap: space.m }, [
      sign(picture),
      label('Label', { textId, bold: true, width: 300 }),
      label('Num', { fits: [`Text.${value} 100`], align: 'right' }),
      {
        type: 'Button',
        name: `${name}Btn`,
        skin: ui('field'),
        slice: [34, 34, 34, 34],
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
const speech = (name: string, picture: string, textId: number, area: string, fields: object): Part =>
  layers({ height: 2 * touch }, [
    column({}, [
      row({ height: touch, gap: space.m }, [sign(picture), label('', { textId, bold: true })]),
      way(name, fields),
    ]),
    { type: 'Button', name: area, visible: false },
  ]);

const place = (name: string, change: string, fits: readonly TextId[]): Part =>
  row({ name, width, gap: space.m, ...solid }, [
    row({ name: 'Bottom', ground: 'inset', height: touch, pad: [space.m, 0], gap: space.m }, [
      sign('home'),
      label('Label', { fits }),
    ]),
    button(change, { textId: 10644, width: 180 }),
  ]);

const settings: NodeSpec = {
  ...panel({ titles: [10635], town: true, gap: space.l }, [
    heading('Title_1', 10636),
    column({ name: 'VoidSetting', ground: 'cell', pad: [space.l, space.m], gap: space.s }, [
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
        place('City', 'CityBtn', ['Text.RegionCountryCfg.nameId', 'Text.RegionCityCfg.nameId']),
        place('District', 'RegionBtn', ['Text.RegionCityCfg.nameId']),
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
