import {
  button,
  column,
  edges,
  found,
  inside,
  label,
  lamp,
  layers,
  list,
  type Part,
  page,
  plate,
  pressArea,
  progress,
  roundButton,
  row,
  Show,
  samples,
  screen,
  space,
  touch,
  ui,
} from '../../kit/index.ts';

const { width: inner } = inside;
const side = { type: 'Node', width: touch, height: touch } as const;

/** The screen sets the chests along the bar: the last one ends with it. */
const bar = { x: 40, width: inner - 80 } as const;
const chest = { width: 104, height: 200 } as const;

const reward = layers({ name: 'Reward', ground: 'cell', height: 284 }, [
  layers({ name: 'Bottom', x: space.l, y: 12, width: 320, height: 48 }, [
    label('Label', { look: 'title', fits: [Show.today, Show.thisWeek], height: 48 }),
  ]),
  label('Label', {
    fits: [`Text.${Show.taskPoints} 999`],
    align: 'right',
    x: 352,
    y: 12,
    width: inner - 352 - space.l,
    height: 48,
  }),
  // The chests stand on a shelf, whose front is the bar.
  plate('', 'brown', { layout: { left: space.l, right: space.l, top: 178, bottom: 52 } }),
  progress('RewardPro', { ...bar, y: 186, fill: 'gold' }),
  {
    ...list(
      'List_3',
      { sideways: true, columns: 4, gap: 31, x: 76, y: 70, width: inner - 76, height: chest.height },
      layers(chest, [
        { type: 'Image', name: 'Icon', width: 120, height: 120, x: -8, y: 0 },
        label('Number', {
          fits: [`Text.${Show.chestPoints} 16`],
          align: 'center',
          bold: true,
          x: 0,
          y: 162,
          width: chest.width,
        }),
        pressArea('Button_List_3'),
      ]),
    ),
  } as Part,
  found('info2Button', { layout: edges }),
]);

const prize = row({ width: 136, height: touch, gap: 4 }, [
  { type: 'Image', name: 'Icon', width: 52, height: 52 },
  label('Number', { bold: true, fits: [`Text.${Show.rewardCount} 120`] }),
  pressArea('Button_List_2'),
]);

/** A place for one more task, and its price. */
const add = row({ name: 'Add', ground: 'cell', height: 168, pad: [space.l, 0], gap: space.m, visible: false }, [
  { type: 'Image', name: 'Logo', width: 88, height: 88 },
  label('Name', { textId: Show.addTask, bold: true }),
  { type: 'Image', name: 'Icon', width: 56, height: 56 },
  label('Number', { fits: samples.count, width: 100 }),
  pressArea('AddBtn'),
]);

const task = layers({ height: 168 }, [
  plate('', 'cell'),
  plate('Lit', 'due', { visible: false }),
  row({ height: 168, pad: [space.m, 0], gap: space.m }, [
    { type: 'Image', name: 'Icon', width: 104, height: 104 },
    column({ height: 136, gap: 4 }, [
      label('Name', { fits: ['Text.CycleTaskCfg.des'], bold: true, height: 44 }),
      label('Detail', {
        look: 'title',
        fontSize: 37,
        align: 'center',
        fits: [`Text.${Show.taskProgress} 8000 8000`],
        x: 368,
        y: 0,
        width: 152,
        height: 48,
      }),
      layers({ height: touch }, [
        layers({ name: 'Bottom_2', ground: 'inset', x: 0, y: 8, width: 304, height: 72 }, []),
        list('List_2', { sideways: true, columns: 2, gap: 0, fit: true, x: 12, y: 0 }, prize),
        label('Lock', {
          look: 'small',
          fits: [`Text.${Show.reachPlayerLevel} 20`],
          x: 0,
          y: 0,
          width: 504,
          height: touch,
        }),
      ]),
    ]),
    layers({ width: 152, height: 136 }, [
      { type: 'Image', name: 'Done', skin: ui('check'), width: 72, height: 72, x: 40, y: 56, visible: false },
      button('Button_List_1', { color: 'jade', textId: Show.collect, x: 0, y: 48, width: 152 }),
    ]),
  ]),
  add,
  found('Button_List_1_1', { layout: edges }),
]);

/** The tasks of the day or of the week, and the chests that they open. */
export default page([
  column({ name: 'Main', ...inside, gap: space.l }, [
    row({ gap: space.s }, [
      side,
      layers({ name: 'Title', ground: 'title', height: 80, pad: [48, 0], align: 'start' }, [
        label('Label', { look: 'ribbon', textId: Show.dailyAndWeeklyTitle, align: 'center', height: 72 }),
        label('Label_1', {
          look: 'ribbon',
          textId: Show.dailyAndWeeklyTitle,
          align: 'center',
          height: 72,
          visible: false,
        }),
        label('Label_2', {
          look: 'ribbon',
          textId: Show.dailyAndWeeklyTitle,
          align: 'center',
          height: 72,
          visible: false,
        }),
      ]),
      lamp,
    ]),
    row({ ground: 'inset', height: 120, pad: [space.m, 0], gap: space.m }, [
      { type: 'Image', name: 'Image', width: 96, height: 96 },
      row({ name: 'Time', height: touch }, [
        label('Label', { look: 'small', fits: ['Time left: 23h 59m', '剩余时间：23小时59分'] }),
        found('info1Button', { layout: edges }),
      ]),
      layers({ width: 264, height: touch }, [
        button('ReturnBtn', { fits: [Show.weeklyTasks, Show.dailyTasks], width: 264 }),
        found('info3Button'),
      ]),
    ]),
    reward,
    list('List_1', { gap: space.m }, task),
  ]),
  roundButton('BackButton', 'back', { x: space.l, y: screen.top }),
]);
