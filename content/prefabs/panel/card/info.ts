import {
  button,
  column,
  found,
  label,
  layers,
  list,
  type Part,
  plateOf,
  pressArea,
  progress,
  roundButton,
  row,
  Show,
  space,
  type TextId,
  touch,
  ui,
} from '../../kit/index.ts';
import { stars } from '../../kit/staff.ts';

/** A page stands beside the tabs. */
export const page = { width: 528, height: 1360 } as const;

const { width } = page;
/** How high the pictures are. */
const tall = { owned: 936, wanted: 656 } as const;
const PLATE = 116;

/** A picture that stands in the middle of the lower edge, and is cut off at the sides. */
const standing = (name: string, frame: { width: number; height: number }, wide: number, high: number): Part => {
  const scale = Math.max(1, frame.height / 780);
  const size = { width: wide * scale, height: high * scale };
  return { type: 'Image', name, x: (frame.width - size.width) / 2, y: frame.height - size.height, ...size };
};

/** Somebody of the staff in front of the place of work, with name, badge and trade. */
const person = (height: number, gray: boolean, ...more: readonly Part[]): Part => {
  // It ends behind the plate with the name, where that begins to round its corners.
  const frame = { width: width - 16, height: height - 48 };
  return layers({ height }, [
    { ...plateOf('cell'), mouseThrough: true },
    layers({ name: 'Picture', gray, clip: true, x: 8, y: 8, ...frame }, [
      standing('Bg', frame, 600, 780),
      standing('Icon', frame, 560, 721),
    ]),
    { type: 'Image', name: 'Badge', x: 16, y: 16 },
    row(
      {
        ground: 'panel',
        x: 8,
        y: height - PLATE,
        width: width - 16,
        height: PLATE - 16,
        pad: [space.m, 0],
        gap: space.m,
      },
      [
        { type: 'Image', name: 'CareerIcon', width: 64, height: 64 },
        column({ gap: 0 }, [
          label('Name', { look: 'caption', stroke: 2, fontSize: 34, bold: true, fits: ['TextItem.Card.nameId'] }),
          label('Career', { look: 'small', fits: ['Text.CardCareer.nameId'] }),
        ]),
        { type: 'Node', width: 72 },
      ],
    ),
    ...more,
  ]);
};

const words = (name: string, fits: readonly TextId[]): Part =>
  column({ ground: 'cell', pad: [space.l, 12, space.m] }, [label(name, { fits, lines: 2, look: 'small' })]);

const owned = column({ name: 'Box_1', ...page, gap: space.m, visible: false }, [
  person(
    tall.owned,
    false,
    row({ ground: 'panel', x: width - 196, y: 16, width: 180, height: 64, pad: [space.m, 0], gap: space.s }, [
      { type: 'Image', skin: 'resources/image/sign/score.png', width: 44, height: 44 },
      label('Score', { bold: true, fits: ['99999'] }),
    ]),
    roundButton('CareerBtn', 'search', { x: width - 108, y: tall.owned - PLATE + 8 }),
  ),
  column({ ground: 'cell', pad: [space.l, space.m], gap: space.s }, [
    row({ height: 56, gap: space.m }, [
      label('Stage', { look: 'title', fits: ['TextStage.CardStarLevel.nameId'] }),
      stars('Star', 48),
    ]),
    row({ height: 56, gap: space.m }, [
      label('Level', { look: 'title', fits: [`Text.${Show.level} 100`], width: 176 }),
      layers({ height: 56 }, [
        progress('LevelBar'),
        label('Exp', { look: 'caption', fits: ['99999/99999'], align: 'center' }),
      ]),
    ]),
  ]),
  column({ ground: 'cell', height: undefined, pad: [space.l, space.m] }, [
    label('Des', { fits: ['TextItem.Card.desId'], align: 'center', wrap: true, height: undefined }),
  ]),
  row({ gap: space.m }, [
    button('UpgradeBtn', { color: 'jade', textId: Show.practice, wide: true }),
    button('StarBtn', { textId: Show.nextStar, wide: true }),
  ]),
]);

/** A condition, or something to bring, which can be looked at. */
const condition = row({ ground: 'cell', height: touch, pad: [space.l, 0], gap: space.m }, [
  // As high as the picture of a thing.
  label('Label', { fits: [`Text.${Show.reachPlayerLevel} 100`], height: 56 }),
  { type: 'Image', name: 'State', skin: ui('check'), width: 48, height: 48 },
  pressArea('ItemBtn'),
]);

const wanted = column({ name: 'Box_2', ...page, gap: space.m, visible: false }, [
  person(tall.wanted, true),
  words('Des', ['Text.CardCareer.recruitDesTextId']),
  label('Title', { look: 'sky', textId: Show.neededForLevel, height: 48 }),
  list('List_Condition', { rows: 3, gap: space.s, fit: true }, condition),
  words('Condition', ['TextItem.Card.conditionId']),
  button('RecruitBtn', { color: 'jade', textId: Show.invite, width }),
]);

const turn = { y: 300 } as const;

/** Who it is. A swipe over the picture, or an arrow beside it, turns to the next one. */
export const info = layers({ name: 'Info', ...page }, [
  { type: 'Node', name: 'Swipe', x: 0, y: 0, width, height: tall.wanted, mouseThrough: false },
  owned,
  wanted,
  roundButton('Page_1', 'previous', { x: 8, ...turn }),
  roundButton('Page_2', 'next', { x: width - touch - 8, ...turn }),
  found('BaseInfoBtn', { x: 0, y: 0, width, height: tall.owned - PLATE }),
  found('CareerBtn', { x: 0, y: tall.owned - PLATE, width, height: PLATE }),
  found('StarBtn', { x: 0, y: tall.owned + space.m, width, height: 76 }),
  found('UpgradeBtn', { x: 0, y: tall.owned + space.m + 76, width, height: 76 }),
]);
