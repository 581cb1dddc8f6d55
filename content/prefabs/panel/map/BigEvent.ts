import {
  across,
  arrange,
  button,
  color,
  column,
  dim,
  found,
  ground,
  item,
  label,
  layers,
  list,
  type Part,
  paragraph,
  plate,
  pressArea,
  roundButton,
  Show,
  samples,
  screen,
  scrolling,
  size,
  space,
  title,
  ui,
} from '../../kit/index.ts';
import { staff } from './eventStaff.ts';

const { width, height } = screen;
const MAIN = { x: space.l, y: 280, width: 672, height: 1012 } as const;
const inner = MAIN.width - 2 * space.l;

/** The road, where all events are met, and below it the story. */
const ROAD = { x: space.l, y: 70, width: inner, height: 253 } as const;
const STORY = { x: space.l, y: 339, width: inner, height: 153 } as const;

/** The lower part of an event, for each of its stages. */
const BOX = { x: 0, y: 508, width: MAIN.width, height: 504 } as const;
const LAST = 376;

const giveUp = button('GiveUpBtn', { textId: Show.giveUp, x: 24, y: LAST, width: 300 });
const close = (fields: object = { x: 348, width: 300 }) =>
  button('CloseBtn', { color: 'jade', textId: Show.close, y: LAST, ...fields });

const option = layers({ ground: 'cell', width: inner, height: 168 }, [
  label('Des', { bold: true, fits: ['TextEvent.EventSelect.textId'], lines: 2, x: 20, y: 14, width: inner - 100 }),
  { type: 'Image', name: 'Next', skin: ui('next'), x: inner - 64, y: 28, width: 48, height: 48 },
  label('Need', {
    look: 'small',
    fits: ['Needs Total Bookkeeper ally score ≥1200, count ≤3', '需要 账房的员工总评分≥1200，最多3人'],
    lines: 2,
    x: 20,
    y: 90,
    width: 400,
  }),
  {
    type: 'Image',
    name: 'Bg_2',
    skin: ground.inset.skin,
    slice: ground.inset.slice,
    x: 428,
    y: 98,
    width: 184,
    height: 56,
  },
  { type: 'Image', name: 'Image', skin: ui('clock'), x: 436, y: 106, width: 40, height: 40 },
  label('Time', { look: 'small', fits: samples.time, align: 'center', x: 480, y: 111, width: 124 }),
  pressArea('Button_List_1'),
]);

const options = layers({ name: 'Box_1', ...BOX }, [
  list('List_1', { rows: 2, gap: space.m, x: 24, y: 0, width: inner }, option),
  giveUp,
  close({ color: 'cream', x: 348, width: 300 }),
]);

/** While somebody is at work. */
const task = layers({ name: 'Box_2', ...BOX, visible: false }, [
  label('Label', { look: 'title', textId: Show.peopleAtWork, align: 'center', x: 24, y: 40, width: inner }),
  layers({ name: 'Bg', x: 156, y: 120, width: 360, height: 120 }, [
    plate('', 'inset'),
    { type: 'Image', skin: ui('clock'), x: 24, y: 28, width: 64, height: 64 },
    label('Time', { look: 'large', fits: samples.time, align: 'center', x: 96, y: 30, width: 244 }),
  ]),
  giveUp,
  close(),
]);

const reward = layers({ width: 154, height: 236 }, [
  item('', { size: 140, x: 7, y: 0 }),
  label('Name', {
    fontSize: size.tight,
    fits: ['TextItem.ItemCfg.nameId'],
    align: 'center',
    lines: 2,
    x: 0,
    y: 148,
    width: 154,
  }),
]);

/** What it brought, all of it in view: up to four things. */
const outcome = layers({ name: 'Box_3', ...BOX, visible: false }, [
  list('List_4', { columns: 4, rows: 1, gap: space.s, fit: true, y: 50, layout: { centerX: 0 } }, reward),
  found('RewardBtn', { x: 24, y: 40, width: inner, height: 250 }),
  close({ x: 136, width: 400 }),
]);

const main = layers({ name: 'Main', ground: 'panel', ...MAIN, visible: false }, [
  layers({ name: 'Bg_3', ground: 'title', height: 80, ...across(MAIN.width) }, [
    label('Title', {
      look: 'ribbon',
      fits: ['TextEvent.EventRefresh.eventTitlleId'],
      align: 'center',
      x: 48,
      y: 0,
      width: 400,
      height: 72,
    }),
  ]),
  { type: 'Image', skin: 'resources/image/banner/road.png', ...ROAD },
  layers({ name: 'Bg_4', ...STORY }, [
    plate('', 'inset'),
    {
      ...scrolling(
        'TextPanel',
        paragraph('Label', {
          align: 'center',
          fits: ['TextEvent.EventRefresh.eventDesId', 'TextEvent.EventSelect.textId'],
        }),
      ),
      x: 24,
      y: 20,
      width: inner - 48,
      height: STORY.height - 40,
    },
    found('DetailBtn'),
  ]),
  options,
  task,
  outcome,
]);

const die = (name: string, x: number): Part => ({
  type: 'Image',
  name,
  skin: `resources/image/game/dice/${name.at(-1)}.png`,
  anchorX: 0.5,
  anchorY: 0.5,
  x,
  y: 100,
  width: 200,
  height: 200,
});

/** The cup comes down, and the dice lie there. */
const game = layers({ name: 'Game', ground: 'panel', x: 60, y: 460, width: 600, height: 640, visible: false }, [
  layers({ ground: 'title', x: 70, y: -64, width: 460, height: 80 }, [
    label('Label', {
      look: 'ribbon',
      fits: [`Text.${Show.throwAtLeast} 12`],
      align: 'center',
      x: 48,
      y: 0,
      width: 364,
      height: 72,
    }),
  ]),
  layers({ name: 'Result', x: 60, y: 110, width: 480, height: 200 }, [die('Image_1', 120), die('Image_2', 360)]),
  layers({ name: 'Bottom', ground: 'jade', x: 60, y: 360, width: 480, height: 100 }, [
    label('Title', {
      look: 'sign',
      fontSize: size.title,
      fits: [Show.diceHighEnough, Show.diceTooLow],
      align: 'center',
      x: 20,
      y: 24,
      width: 440,
    }),
  ]),
  { type: 'Image', name: 'Move', skin: 'resources/image/game/dice/cup.png', x: 190, y: 20, visible: false },
  button('AgainBtn', { color: 'jade', textId: Show.throwAgain, x: 120, y: 500, width: 360 }),
]);

const question = layers({ name: 'Dialog', ground: 'panel', x: 40, y: 560, width: 640, height: 400, visible: false }, [
  label('Label_1', {
    look: 'title',
    fits: [Show.confirmSend, Show.confirmGiveUp, Show.confirmCallBack],
    align: 'center',
    x: 40,
    y: 50,
    width: 560,
  }),
  label('Label_2', {
    fits: [Show.awayUntilDone, Show.endsWithNothing, Show.workNotDoneYet],
    lines: 3,
    align: 'center',
    x: 40,
    y: 120,
    width: 560,
  }),
  button('CloseDiaBtn', { textId: Show.close, x: 40, y: 272, width: 268 }),
  button('ConfirmBtn', { color: 'jade', textId: Show.confirm, x: 332, y: 272, width: 268 }),
]);

const prize = layers({ width: 142, height: 142 }, [item('', { size: 142 })]);

const counter = { rect: [0, 0, 660, 28], radius: 10, fill: '#e9bd85', stroke: color.brown, strokeWidth: 4 } as const;

/**
 * While nobody is on the road: when to come back, and what for. The captain looks out from behind a counter, on which the
 * cat sleeps.
 */
const quiet = column(
  { name: 'Quiet', ground: 'panel', x: 40, y: 780, width: 640, pad: [space.l, 38, 32], gap: space.s, visible: false },
  [
    { type: 'Image', skin: 'resources/image/character/willow.png', x: 40, y: -614, width: 480, height: 618 },
    { type: 'Shape', x: -10, y: -14, drawings: [counter] },
    { type: 'Image', skin: ui('asleep'), x: 356, y: -186, width: 264, height: 198 },
    label('Label', { textId: Show.nothingToDoOutside, lines: 2, align: 'center' }),
    label('Today', { look: 'small', fits: [`Text.${Show.helpedToday} 99`], align: 'center' }),
    label('Title', { look: 'title', textId: Show.whatHelpingCanBring, align: 'center' }),
    list('List_5', { columns: 4, rows: 2, gap: space.s }, prize),
  ],
);

const pancakes: Part = {
  ...roundButton('OpenPannockBtn', 'round_cream', { x: 568, y: 1380, width: 128, height: 128 }),
  nodes: [
    { type: 'Image', skin: 'resources/image/game/pancake/packed.png', x: 30, y: 10, width: 70, height: 89 },
    label('Name', { look: 'place', textId: 'TextItem.102007', align: 'center', x: -20, y: 122, width: 168 }),
  ],
} as Part;

/** What happens outside the town: a map with signs, and the event whose sign was pressed. */
export default arrange(
  layers({ width, height }, [
    dim('Bg', { visible: false, zOrder: -1 }),
    quiet,
    title('Title', Show.eventOnTheRoad, { x: 160, y: 68, width: 400 }),
    roundButton('BackButton', 'back', { x: space.l, y: 64 }),
    pancakes,
    main,
    game,
    staff,
    question,
  ]),
);
