import {
  amount,
  type ButtonColor,
  bleed,
  button,
  captionOn,
  column,
  ground,
  inside,
  label,
  lamp,
  layers,
  list,
  type Part,
  page,
  plate,
  plateOf,
  pressArea,
  ribbonTitle,
  roundButton,
  row,
  Show,
  samples,
  screen,
  size,
  space,
  touch,
  ui,
} from '../../kit/index.ts';
import { results } from './results.ts';

const { width, height } = inside;

const TABS = { y: touch + space.l, height: 312 };
const DRAW = 112;
const PRIZES = {
  y: TABS.y + TABS.height + space.l,
  height: height - TABS.y - TABS.height - DRAW - 3 * space.l,
};

/** Room for what the player has to draw with, beside the button below the prizes. */
const PURSE = 208;

const STREET = { width: screen.width + 2 * bleed.x - 8, height: TABS.height + space.l };

/** From one rim of the page to the other. */
const street: Part = {
  type: 'Node',
  x: 4 - bleed.x - inside.x,
  y: TABS.y - space.l / 2,
  ...STREET,
  clip: true,
  nodes: [
    {
      type: 'Image',
      skin: 'resources/image/lottery/street.png',
      x: -0.12 * STREET.width,
      width: 1.24 * STREET.width,
      height: STREET.height,
    },
  ],
};

const figure = (name: string, x: number, wide: number): Part => ({
  type: 'Image',
  name,
  x,
  y: 0,
  width: wide,
  height: Math.round((wide * 40) / 23),
});

/** A lottery: what it is about hangs over the street three times, and swings in the light when it is chosen. */
const tab = layers({ width: 320, height: TABS.height }, [
  { type: 'Image', name: 'Select', skin: 'resources/image/effect/glow.png', x: -30, y: -30, width: 380, height: 380 },
  layers({ name: 'Role', anchorX: 0.5, x: 160, y: 0, width: 320, height: 280 }, [
    figure('Role_1', 4, 80),
    figure('Role_2', 236, 80),
    figure('Role_3', 82, 156),
  ]),
  layers({ name: 'Time', ground: 'trough', x: 64, y: 264, width: 192, height: 42 }, [
    label('Label', { look: 'small', align: 'center', fits: ['33 99d 23h', '33 99天23小时'], x: 6, y: 6, width: 180 }),
  ]),
  pressArea('Button_List_1'),
]);

const CELL = { width: 208, height: 172 };

/** Those of which there are few have a golden card. */
const prize = layers(CELL, [
  plate('', 'cell'),
  plate('Bg_2', 'due'),
  { type: 'Image', name: 'Bg', x: 48, width: 112, height: 112 },
  { type: 'Image', name: 'Icon', x: 61, width: 86, height: 86 },
  label('Number', { look: 'count', fontSize: size.small, align: 'right', fits: samples.count, x: 47, width: 120 }),
  label('Remain', {
    bold: true,
    align: 'center',
    fits: [`Text.${Show.prizesLeft} 99`, Show.noneLeft],
    x: 8,
    y: 126,
    width: CELL.width - 16,
  }),
  pressArea('Button_List_2'),
]);

/** A button that says what it takes to draw. */
const draw = (name: string, color: ButtonColor, textId: number, width: number, more: readonly Part[] = []): Part => {
  const line = { align: 'center', ...captionOn(color) } as const;
  const nodes = [
    label('Label', { ...line, textId, layout: { left: space.m, right: space.m, top: 12 } }),
    label('Number', { ...line, bold: false, fits: ['33 999'], layout: { left: space.m, right: space.m, top: 54 } }),
    ...more,
  ];
  return { ...button(name, { color, width, height: DRAW }), nodes } as Part;
};

/** How many draws the first button still has. */
const count = layers({ name: 'BgCount', ground: 'trough', x: 24, y: -26, width: 152, height: 40 }, [
  label('Count', {
    look: 'small',
    bold: true,
    align: 'center',
    fits: [`Text.${Show.drawsLeft} 99`],
    x: 6,
    y: 5,
    width: 140,
  }),
]);

/** Draws several times at once, when it is ticked. */
const switchOf: Part = {
  type: 'Button',
  name: 'SelectBtn_10',
  width: 212,
  height: DRAW,
  nodes: [
    { ...plateOf('inset'), mouseThrough: true, width: 212, height: DRAW - 6 },
    { type: 'Image', skin: ground.field.skin, slice: ground.field.slice, width: 60, height: 60, x: 12, y: 23 },
    { type: 'Image', name: 'Image', skin: ui('check'), width: 52, height: 52, x: 16, y: 27 },
    label('Label', { look: 'small', textId: Show.severalAtOnce, lines: 2, x: 80, y: 15, width: 120 }),
  ],
};

/** Only the buttons that can be used now stand in the row. */
const buttons: Part = {
  type: 'HBox',
  name: 'Draw',
  space: space.m,
  anchorX: 0.5,
  x: width / 2,
  y: height - DRAW,
  nodes: [
    draw('LeftBtn', 'cream', Show.drawOneBasket, 200, [count]),
    draw('RightBtn', 'gold', Show.draw, 228),
    switchOf,
    button('RightNButton', { textId: Show.severalAtOnce, width: 228, height: DRAW, visible: false }),
  ],
};

export default page([
  layers({ name: 'Main', ...inside }, [
    ribbonTitle('Title', ['Text.LimitLottery.lotterynameId'], { x: 96, y: 4, width: width - 192 }),
    { ...lamp, x: width - touch, y: 0 },
    street,
    list('List_1', { sideways: true, columns: 2, fit: true, x: width / 2, anchorX: 0.5, ...TABS }, tab),
    column({ ground: 'wood', x: 0, width, ...PRIZES, pad: space.m, gap: space.m }, [
      list('List_2', { columns: 3, gap: space.s }, prize),
      row({ height: touch, gap: space.m }, [
        button('ContainBtn', { textId: Show.whatCanBeInside, width: 400 }),
        { type: 'Node', width: PURSE },
      ]),
    ]),
    buttons,
    { type: 'Node', name: 'CoverBox', x: 0, width, ...PRIZES },
  ]),
  layers(
    { name: 'Currency', x: 464, y: screen.top + PRIZES.y + PRIZES.height - space.m - 80, width: PURSE, height: 72 },
    [amount('Image_1', { width: PURSE, height: 72 })],
  ),
  roundButton('BackButton', 'back', { x: space.l, y: screen.top }),
  results(Show.turnAllOver),
]);
