import {
  button,
  column,
  counter,
  dialog,
  label,
  layers,
  list,
  type Part,
  plateOf,
  pressArea,
  progress,
  row,
  Show,
  samples,
  space,
  type TextId,
  ui,
} from '../../kit/index.ts';
import { sixStars, stars } from '../../kit/staff.ts';
import { skillNames } from './boxes.ts';

const width = 672;
const inner = width - 2 * space.xl;
const middle = { layout: { centerX: 0, centerY: 0 }, width, visible: false } as const;

/** What the chosen amount will bring shows in gold behind what there is already. */
const expected = (): Part => {
  const bar = progress('ExpectBar', { fill: 'gold', width: inner });
  const now = progress('CurBar', { width: inner });
  const words = label('Label', {
    look: 'caption',
    fits: [`Text.${Show.expectedProgress} 9999 9999 9999`],
    align: 'center',
    width: inner,
    y: 1,
  });
  return { ...bar, nodes: [...(bar.nodes ?? []), { ...now, skin: '', nodes: [...(now.nodes ?? []), words] }] } as Part;
};

/** Spends medals on the experience of a card. */
export const experience = dialog({ name: 'Experience', title: Show.practice, mouseThrough: false, ...middle }, [
  row({ gap: space.l }, [
    layers({ name: 'Item', width: 136, height: 136 }, [
      { ...plateOf('cell'), name: 'Bg' },
      { type: 'Image', name: 'Icon', width: 98, height: 98 },
      pressArea('Button_Experience'),
    ]),
    column({ gap: 4 }, [
      label('Name', { look: 'title', fits: ['TextItem.107003'] }),
      label('Number', { fits: [`Text.${Show.owned} 999.99K`] }),
      label('Label', { look: 'small', textId: Show.medalsAreExperience, lines: 2 }),
    ]),
  ]),
  expected(),
  counter('Quantity', { ends: [Show.min, Show.max], fits: samples.share }),
  row({ gap: space.l }, [
    button('CloseButton', { textId: Show.cancelButton, wide: true }),
    button('ConfirmBtn', { color: 'jade', textId: Show.use, wide: true }),
  ]),
]);

const above = (bottom: number) => ({ width: inner, layout: { left: space.xl, bottom } });

const half = (inner - 56) / 2;

/** A value now, or with the next star. */
const value = row({ height: 64, gap: 4, pad: [space.s, 0] }, [
  {
    type: 'Image',
    name: 'Highlight',
    skin: ui('cell_selected'),
    slice: [34, 34, 34, 34],
    alpha: 0,
    x: 0,
    y: 0,
    width: half - 16,
    height: 64,
  },
  { type: 'Image', name: 'Icon', width: 35, height: 35 },
  label('Name', { look: 'small', fits: [Show.score, Show.highestLevel, ...skillNames] }),
  label('Value', { look: 'small', bold: true, align: 'right', fits: ['9999'], width: 60 }),
  pressArea('SkillBtn', { visible: false }),
]);

const state = (place: 1 | 2): Part =>
  column(
    { name: `Box_${place}`, ground: place === 1 ? 'inset' : 'selected', width: half, pad: [8, space.m], gap: space.s },
    [
      sixStars(`Star_${place}`, 40),
      list('List', { rows: 3, fit: true, gap: 0, width: half - 16 }, value),
      layers({ name: 'Bottom', ground: 'jade', height: 52, width: half - 32 }, [
        label('Label', { look: 'sign', align: 'center', fits: ['TextStage.CardStarLevel.nameId'] }),
      ]),
    ],
  );

const flash: Part = {
  type: 'Image',
  name: 'Animation',
  skin: ui('star'),
  anchorX: 0.5,
  anchorY: 0.5,
  width: 64,
  height: 64,
  x: 168,
  y: 28,
  alpha: 0,
};

const cost = row({ ground: 'cell', height: 72, pad: [space.m, 0], gap: space.s }, [
  { type: 'Image', name: 'Icon', width: 52, height: 52 },
  label('Number', { fits: ['9999/9999'] }),
]);

const heading = (name: string, textId: TextId): Part => label(name, { textId, bold: true });

/** What the next star brings, and what it takes. */
export const upStar = dialog(
  {
    name: 'UpStar',
    title: Show.nextStar,
    close: 'CloseButton',
    height: 944,
    gap: space.m,
    mouseThrough: false,
    ...middle,
  },
  [
    stars('List_Star', 56, {}, [flash]),
    layers({ name: 'Bottom', height: 48 }, [
      label('Label', { look: 'title', align: 'center', fits: ['TextStage.CardStarLevel.nameId'] }),
    ]),
    heading('Label_1', Show.withTheNextStar),
    row({ gap: space.s }, [
      state(1),
      { type: 'Image', name: 'Next', skin: ui('next'), width: 40, height: 40 },
      state(2),
    ]),
    // What follows keeps to the lower edge: the screen makes the box as high as what the star brings.
    { ...heading('Label_2', Show.neededForStar), ...above(304) },
    layers({ name: 'Content', height: 72, ...above(216) }, [
      list('List_Item', { columns: 2, fit: true, gap: space.m, x: 0, y: 0, width: inner }, cost),
    ]),
    row({ name: 'Tips', height: 56, gap: space.s, ...above(144) }, [
      { type: 'Image', name: 'Lock', width: 48, height: 48 },
      label('Label', { fontSize: 27, fits: [`Text.${Show.raisePersonToLevel} Lady_Osmanthus 20`] }),
    ]),
    { ...button('UpStarBtn', { color: 'gold', textId: Show.confirm }), ...above(space.xl) },
  ],
);
