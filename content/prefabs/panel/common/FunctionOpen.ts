import {
  button,
  column,
  dialog,
  item,
  label,
  layers,
  list,
  type Part,
  paragraph,
  plate,
  plateOf,
  popup,
  row,
  Show,
  samples,
  space,
} from '../../kit/index.ts';
import { letters } from './letters.ts';

const width = 640;
const inner = width - 2 * space.l;
const middle = { layout: { centerX: 0, centerY: 0 }, visible: false } as const;

const features = (name: string): Part =>
  list(
    name,
    { columns: 3, fit: true, centred: true, gap: space.s },
    layers({ width: 188, height: 180 }, [
      { ...plateOf('cell'), name: 'Bg', mouseThrough: true },
      { type: 'Image', name: 'Icon', width: 88, height: 88, x: 50, y: 10 },
      label('Name', {
        look: 'small',
        lines: 2,
        align: 'center',
        fits: ['TextItem.FunctionOpen.textId'],
        x: 10,
        y: 98,
        width: 168,
      }),
    ]),
  );

const centred = { align: 'center', width: inner } as const;

/** Where the plate begins, and what it is higher than its parts. */
const TOP = 300;

/** What a new level opens. The screen makes the plate as high as its parts. */
const featuresPage = layers({ name: 'FunctionOpen', width, height: 1200, ...middle }, [
  { type: 'Image', name: 'Light', anchorX: 0.5, anchorY: 0.5, width: 700, height: 700, x: width / 2, y: 200 },
  letters('Title', Show.levelUpTitle, { x: 0, y: 0, width }),
  { type: 'Image', skin: 'resources/image/effect/level.png', width: 240, height: 180, x: 200, y: 104 },
  label('Level', { look: 'large', fontSize: 60, fits: ['60'], align: 'center', x: 270, y: 148, width: 100 }),
  plate('Plate', 'panel', { layout: { left: 0, right: 0, top: TOP, bottom: 0 } }),
  {
    type: 'VBox',
    name: 'Bottom',
    x: space.l,
    y: TOP + space.l,
    width: inner,
    space: space.m,
    align: 'center',
    nodes: [
      label('Title_1', { look: 'title', textId: Show.nowOpen, ...centred }),
      features('List_1'),
      paragraph('Tips_1', { fits: ['TextItem.RoleLevelCfg.FunctionOpenText'], ...centred }),
      label('Title_2', { look: 'title', fits: [`Text.${Show.newAtLevel} 60`], ...centred }),
      features('List_2'),
      paragraph('Tips_2', { textId: Show.allForNow, ...centred }),
      button('BackButton', { color: 'jade', textId: Show.confirm, width: 400 }),
    ],
  },
]);

const figure = (name: string): Part => ({ type: 'Image', name, width: 138, height: 240 });

/** The picture of the lottery. */
const picture = { top: space.xl + space.l, height: 272 } as const;

/** A lottery that a new level or a building brings. */
const lotteryPage = dialog(
  {
    name: 'LimitLottery',
    titles: ['Text.LimitLottery.lotterynameId'],
    close: 'BackButton',
    width,
    pad: [space.l, picture.top, space.l],
    ...middle,
  },
  [
    row({ name: 'Bg', ground: 'jade', width: inner, height: picture.height }, [
      row({ name: 'Role', gap: space.l }, [figure('Role_1'), figure('Role_2'), figure('Role_3')]),
    ]),
    // At the foot of the picture, so that a lottery without an end shows no gap.
    label('Time', {
      look: 'small',
      fits: samples.time,
      align: 'center',
      height: 32,
      layout: { left: space.l, right: space.l, top: picture.top + picture.height - 36 },
    }),
    column('Bg_2', [label('Label', { look: 'title', textId: Show.whatYouCanWin, align: 'center' })]),
    layers({ name: 'BgList', ground: 'inset', height: 372 }, [
      {
        ...list(
          'List_3',
          { columns: 5, fit: true, gap: space.s, layout: { centerX: 0, top: space.m } },
          item('Prize', { size: 108 }),
        ),
        repeatY: 3,
      } as Part,
    ]),
    button('OpenLimitLotteryBtn', { color: 'gold', textId: Show.takePart, width: 400 }),
  ],
);

export default popup([featuresPage, lotteryPage]);
