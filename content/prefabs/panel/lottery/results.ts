import {
  button,
  dim,
  label,
  layers,
  type Part,
  pressArea,
  Show,
  samples,
  screen,
  type TextId,
  ui,
} from '../../kit/index.ts';
import { letters } from '../common/letters.ts';

const { width, height } = screen;
const middle = width / 2;

/** A card that turns over about its middle, with a prize on its front. */
const card = (name: string, press: string, wide: number, [x, y]: readonly [number, number]): Part => {
  const tall = (wide * 4) / 3;
  const plate = Math.round(wide * 0.62);
  const picture = Math.round(plate * 0.75);
  return {
    type: 'Image',
    name,
    skin: 'resources/image/card/back.png',
    width: wide,
    height: tall,
    anchorX: 0.5,
    anchorY: 0.5,
    x,
    y,
    nodes: [
      {
        type: 'Image',
        name: 'Bg',
        skin: ui('cell'),
        width: plate,
        height: plate,
        x: (wide - plate) / 2,
        y: tall * 0.12,
        visible: false,
        nodes: [
          { type: 'Image', name: 'Icon', width: picture, height: picture, layout: { centerX: 0, centerY: 0 } },
          label('Number', {
            fontSize: Math.round(wide * 0.18),
            bold: true,
            align: 'center',
            fits: samples.count,
            x: (plate - wide) / 2 + 14,
            y: plate + 4,
            width: wide - 28,
          }),
        ],
      },
      {
        type: 'Image',
        name: 'Light',
        width: wide,
        height: wide,
        anchorX: 0.5,
        anchorY: 0.5,
        x: wide / 2,
        y: tall / 2,
        visible: false,
      },
      pressArea(press),
    ],
  };
};

const view = (name: string, hint: TextId, top: number, bottom: number, cards: readonly Part[]): Part =>
  layers({ name, width, height, visible: false }, [
    letters('Title', Show.youReceived, { x: 0, y: top - 150, width }),
    ...cards,
    label('Label', { look: 'toast', align: 'center', textId: hint, x: 24, y: bottom + 30, width: width - 48 }),
    button('ConfirmBtn', { color: 'jade', textId: Show.confirm, width: 320, x: middle - 160, y: bottom + 96 }),
  ]);

const WIDE = 152;
const GAP = 16;
/** The top of the ten cards, which lie in rows of three, four and three. */
const TOP = 440;
const rows = [3, 4, 3];

const ten = rows.flatMap((count, row) =>
  Array.from({ length: count }, (_, i): readonly [number, number] => [
    middle + (i - (count - 1) / 2) * (WIDE + GAP),
    TOP + (row + 0.5) * ((WIDE * 4) / 3 + GAP),
  ]),
);

/** What was won in a lottery. The code that turns the cards is `PrizeCards`. */
export const results = (hint: TextId): Part =>
  layers({ name: 'Reward', width, height, visible: false }, [
    dim('Shade'),
    view('One', hint, 500, 920, [card('Item', 'ItemBtn', 300, [middle, 710])]),
    view(
      'Ten',
      hint,
      TOP,
      TOP + 3 * ((WIDE * 4) / 3 + GAP),
      ten.map((place, i) => card(`Item_${i}`, i ? `ItemBtn_${i}` : 'ItemBtn', WIDE, place)),
    ),
  ]);
