import {
  amount,
  button,
  captionOn,
  column,
  found,
  inside,
  label,
  layers,
  list,
  meadow,
  type Part,
  panel,
  plateOf,
  row,
  Show,
  samples,
  size,
  space,
  tabs,
  touch,
  ui,
} from '../../kit/index.ts';

const { width } = inside;
const HEAD = 340;
const BUBBLE = 240;
/** How far his hat is above the plate. */
const HAT = 30;

/** Somebody who never tires of games shows the one that is open. Below his words stands what there is to play with. */
const host = layers({ ground: 'cell', height: HEAD }, [
  meadow(width, HEAD, 226),
  {
    type: 'Node',
    clip: true,
    x: 8,
    y: -HAT,
    width: 280,
    height: HEAD + HAT - 13,
    nodes: [{ type: 'Image', skin: 'resources/image/character/bust/he.png', x: -22, y: -10, width: 286, height: 368 }],
  },
  layers({ ground: 'chat', x: 256, y: space.m, width: width - 256 - space.m, height: BUBBLE }, [
    column({ pad: [space.l, 12], gap: 4 }, [
      row({ height: 144 }, [{ type: 'Image', name: 'Game', width: 252, height: 144 }]),
      label('Rule', {
        look: 'small',
        lines: 2,
        align: 'center',
        fits: [Show.tapInTheGreen, Show.keepTappingBestPlace, Show.turnMatchingCards, Show.popGloomyThoughts],
      }),
    ]),
  ]),
  amount('Currency', { ground: 'cell', width: 200, x: 256, y: HEAD - 76 }),
  found('CurrencyBtn', { width: 216, height: touch, x: 248, y: HEAD - 92 }),
]);

const CELL = { width: 528, height: 384 };
/** A locked level is the last one, so the room below it stays free. */
const LOW = 156;

const SIDE = 112;
/** A button, when there are two. */
const HALF = 232;

/** What a level costs or brings. There is room for two of each. */
const things = (title: string, textId: number, name: string, x: number): readonly Part[] => [
  label(title, { look: 'small', textId, x, y: 76, width: 160 }),
  {
    ...list(
      name,
      { sideways: true, columns: 2, fit: true, gap: space.s, x, y: 112 },
      layers({ width: SIDE, height: SIDE }, [
        plateOf('inset'),
        { type: 'Button', name: 'ItemBtn', width: SIDE - 12, height: SIDE - 12, x: 6, y: 4 },
        label('Number', {
          look: 'count',
          fontSize: size.text,
          fits: samples.count,
          align: 'right',
          x: 4,
          y: SIDE - 42,
          width: SIDE - 14,
        }),
      ]),
    ),
    bar: false,
  } as Part,
];

/** The screen makes it wider when it stands alone. */
const play: Part = {
  ...button('ChallengeBtn', { color: 'jade', x: 24, y: 280, width: HALF }),
  nodes: [
    label('Label', {
      ...captionOn('jade'),
      textId: Show.play,
      align: 'center',
      layout: { left: space.m, right: space.m, top: 21 },
    }),
  ],
};

/** A level that can be played. One that has been won has its prize to be taken too, right of the other button. */
const open = layers({ name: 'Main', x: 0, y: 0, ...CELL }, [
  row({ x: 340, y: 18, width: 164, height: 48, gap: space.s }, [
    label('Label', { look: 'small', textId: Show.alreadyDone, align: 'right' }),
    { type: 'Image', name: 'Tips', skin: ui('check'), width: 48, height: 48 },
  ]),
  ...things('Reward', Show.prize, 'List_Reward', 24),
  ...things('Consume', Show.cost, 'List_Consume', 272),
  label('Full', {
    look: 'small',
    fits: ['Level up your craft for more Sugar Boiling'],
    align: 'center',
    x: 24,
    y: 236,
    width: 480,
  }),
  play,
  button('SweepBtn', { color: 'gold', textId: Show.skipToPrize, x: 272, y: 280, width: HALF }),
]);

const locked = layers({ name: 'Lock', x: 0, y: 0, width: CELL.width, height: LOW, visible: false }, [
  label('LockLabel', { look: 'small', textId: Show.finishLevelBefore, lines: 2, x: 24, y: 68, width: 384 }),
  { type: 'Image', skin: ui('lock'), width: 80, height: 80, x: CELL.width - 104, y: 34 },
]);

/** The games of a craft, and the levels of each. */
export default panel({ title: Show.skillGames, town: true }, [
  host,
  row({ gap: space.m }, [
    tabs('List_1', ['Text.SubAttributeCfg.gameTapId']),
    column('Main', [
      list(
        'List_2',
        { gap: space.m },
        layers(CELL, [
          { ...plateOf('cell'), name: 'Plate', x: 0, y: 0, ...CELL },
          label('Name', { look: 'title', fits: [Show.beginner, Show.skilled, Show.master], x: 24, y: 18, width: 300 }),
          open,
          locked,
        ]),
      ),
    ]),
  ]),
]);
