import {
  amount,
  button,
  column,
  found,
  label,
  layers,
  list,
  type Part,
  panel,
  plateOf,
  row,
  samples,
  space,
  tabs,
  touch,
  ui,
} from '../../kit/index.ts';

const CELL = { width: 528, height: 384 };

/** The side of a prize or a price. */
const THING = 108;

/** What a level costs or brings. */
const things = (title: string, textId: number, name: string, x: number, columns: number): readonly Part[] => [
  label(title, { look: 'small', textId, x, y: 72, width: 230 }),
  {
    ...list(
      name,
      { sideways: true, columns, fit: true, gap: space.m, x, y: 108 },
      layers({ width: THING, height: THING }, [
        plateOf('inset'),
        { type: 'Button', name: 'ItemBtn', width: THING - 8, height: THING - 8, x: 4, y: 2 },
        label('Number', {
          look: 'caption',
          fits: samples.count,
          align: 'right',
          x: 4,
          y: THING - 34,
          width: THING - 12,
        }),
      ]),
    ),
    bar: false,
  } as Part,
];

/** A level that can be played. One that has been won has its prize to be taken too, right of the other button. */
const open = layers({ name: 'Main', x: 0, y: 0, ...CELL }, [
  row({ x: 340, y: 18, width: 164, height: 48, gap: space.s }, [
    label('Label', { look: 'small', textId: 10735, align: 'right' }),
    { type: 'Image', name: 'Tips', skin: ui('check'), width: 48, height: 48 },
  ]),
  ...things('Reward', 10737, 'List_Reward', 24, 2),
  ...things('Consume', 10736, 'List_Consume', 272, 2),
  label('Full', {
    look: 'small',
    fits: ['Level up your craft for more Sugar Boiling'],
    align: 'center',
    x: 24,
    y: 228,
    width: 480,
  }),
  button('ChallengeBtn', { color: 'jade', textId: 10738, x: 24, y: 272, width: 232 }),
  button('SweepBtn', { color: 'gold', textId: 10739, x: 272, y: 272, width: 232 }),
]);

const locked = column({ name: 'Lock', x: 24, y: 104, width: CELL.width - 48, gap: space.m, visible: false }, [
  row({ height: 96, pack: 'center' }, [{ type: 'Image', skin: ui('lock'), width: 96, height: 96 }]),
  label('LockLabel', { textId: 10740, align: 'center', lines: 2 }),
]);

/** The games of a craft, and the levels of each. */
export default panel({ titles: ['Skill Games', '手艺游戏'], town: true }, [
  row({ height: 104, gap: space.m }, [
    { type: 'Image', name: 'Game', width: 168, height: 96 },
    label('Rule', { look: 'small', lines: 3, fits: [10741, 10799, 10823, 72037] }),
    layers({ width: 220, height: touch }, [
      amount('Currency', { width: 220, y: 12, x: 0 }),
      found('CurrencyBtn', { width: 220, height: touch }),
    ]),
  ]),
  row({ gap: space.m }, [
    tabs('List_1', ['Text.SubAttributeCfg.gameTapId']),
    column('Main', [
      list(
        'List_2',
        { gap: space.m },
        layers({ ground: 'cell', ...CELL }, [
          label('Name', { look: 'title', fits: [12001, 12002, 12003], x: 24, y: 18, width: 300 }),
          open,
          locked,
        ]),
      ),
    ]),
  ]),
]);
