import {
  button,
  column,
  dialog,
  found,
  label,
  layers,
  list,
  type Part,
  plateOf,
  row,
  Show,
  size,
  space,
  ui,
} from '../../kit/index.ts';

const width = 680;
const pad = space.l;
const HEAD = 112;
const CARD = 152;

const small = { look: 'small' } as const;
const picture = (name: string, side: number, fields: object = {}): Part => ({
  type: 'Image',
  name,
  width: side,
  height: side,
  ...fields,
});

/** Somebody is at work right now. */
const work = (side: number): Part => picture('Work', 40, { skin: ui('clock'), x: side - 36, y: -4, visible: false });

/** Whoever works on the line. */
const slot = layers({ width: 136, height: 160 }, [
  { ...plateOf('cell'), name: 'Bottom', width: 136, height: 136, x: 0, y: 0 },
  picture('Head', 120, { x: 8, y: 8 }),
  picture('Lock', 64, { skin: ui('lock'), x: 36, y: 36, visible: false }),
  work(136),
  { ...plateOf('board'), name: 'ScoreBg', width: 112, height: 40, x: 12, y: 120 },
  label('Score', { look: 'light', fontSize: 27, align: 'center', fits: ['99999'], x: 16, y: 123, width: 104 }),
  { type: 'Button', name: 'Button_List_5' },
]);

/** Six stars; a card may have five such groups. */
const stars = row(
  { width: 96, height: 16 },
  [1, 2, 3, 4, 5, 6].map((star) => picture(`Star_${star}`, 16, { skin: ui('star') })),
);

const card = layers({ height: CARD }, [
  { ...plateOf('cell'), name: 'Bg' },
  { ...plateOf('selected'), name: 'Work', visible: false },
  row({ pad: [12, 0], gap: 12 }, [
    layers({ name: 'Head', width: HEAD, height: 128 }, [
      { ...plateOf('inset'), name: 'Bottom' },
      picture('Bg', HEAD),
      picture('Icon', 96),
      work(HEAD),
      row(
        { name: 'Time', ground: 'board', width: HEAD, height: 36, x: 0, y: 92, pad: [6, 0], gap: 2, visible: false },
        [
          picture('Image', 22),
          label('Label', { look: 'light', fontSize: size.tight, align: 'center', fits: ['6d 23h'] }),
        ],
      ),
    ]),
    column({ gap: 6 }, [
      row({ height: 36, gap: space.s }, [
        picture('Career', 36),
        label('Name', { bold: true, fontSize: 27, fits: ['Auntie Plum, level 30'] }),
      ]),
      layers({ height: 34 }, [
        row({ gap: space.s }, [
          label('Speed', { ...small, fits: [`Text.${Show.speedBonus} 99`] }),
          label('Score_1', { ...small, fits: [`Text.${Show.staffYield} 99`] }),
        ]),
        layers({ name: 'TempSpeed', visible: false }, [
          label('Label', { ...small, fits: [`Text.${Show.speedBonus} 99`] }),
        ]),
      ]),
      row({ height: 52, gap: space.s }, [
        label('Skill', { ...small, width: 96, fits: [`Text.${Show.skill} 9`] }),
        list('List_6', { columns: 2, fit: true, gap: 2, height: 52, anchorY: 0.5 }, stars),
      ]),
    ]),
    layers({ width: 152, height: 128 }, [
      column({ name: 'Building', gap: 4, pack: 'center', visible: false }, [
        picture('Image', 56),
        label('Label', { look: 'small', lines: 2, align: 'center', fits: [Show.onBounty, 'At work Place 1'] }),
      ]),
      // Its colour tells what it does, also while it is pressed.
      {
        ...button('Button_List_7', { color: 'gold', fits: [Show.assign, Show.callBack, '99999'], wide: true }),
        pressedSkin: '',
      } as Part,
    ]),
  ]),
]);

/** Chooses who works on a line. */
export const post: Part = dialog(
  { name: 'Post', title: Show.assign, close: 'CloseButton', width, pad: [pad, 64, pad], gap: space.m, visible: false },
  [
    layers({ height: 192 }, [
      row({ ground: 'inset', pad: [space.m, space.m], gap: space.l }, [
        list('List_5', { rows: 1, width: 148, height: 160 }, slot),
        column({ height: 160, gap: space.s, pack: 'center' }, [
          label('ScoreLabel', { fontSize: 27, fits: ['— Speed +150%, — Yield +150%'] }),
          label('Introduce', {
            look: 'small',
            lines: 2,
            fits: [`Text.${Show.whatSpeedDoes}`, `Text.${Show.whatYieldDoes}`],
          }),
        ]),
      ]),
      found('info3Button'),
    ]),
    layers({ name: 'Bg_2' }, [list('List_7', { rows: 6, gap: space.s }, card)]),
  ],
);
