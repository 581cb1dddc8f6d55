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
  layers,
  list,
  type Part,
  page,
  plate,
  pressArea,
  ribbonTitle,
  roundButton,
  samples,
  screen,
  space,
  touch,
  ui,
} from '../../kit/index.ts';
import { results } from './results.ts';

const { width, height } = inside;

const TABS = { y: touch + space.l, height: 200 };
const DRAW = 112;
const PRIZES = {
  y: TABS.y + TABS.height + space.l,
  height: height - TABS.y - TABS.height - DRAW - 3 * space.l,
};

/** From one rim of the page to the other. */
const street: Part = {
  type: 'Image',
  skin: 'resources/image/lottery/street.png',
  x: 4 - bleed.x - inside.x,
  y: TABS.y - space.l / 2,
  width: screen.width + 2 * bleed.x - 8,
  height: TABS.height + space.l,
};

const figure = (name: string, x: number, wide: number): Part => ({
  type: 'Image',
  name,
  x,
  y: 0,
  width: wide,
  height: Math.round((wide * 40) / 23),
});

/** A lottery: what it is about hangs there three times, and swings. */
const tab = layers({ width: 212, height: TABS.height }, [
  plate('', 'cell'),
  plate('Select', 'selected', { visible: false }),
  layers({ name: 'Role', anchorX: 0.5, x: 106, y: 8, width: 180, height: 140 }, [
    figure('Role_1', 4, 48),
    figure('Role_2', 128, 48),
    figure('Role_3', 50, 80),
  ]),
  layers({ name: 'Time', ground: 'trough', x: 10, y: 150, width: 192, height: 42 }, [
    label('Label', { look: 'small', align: 'center', fits: ['33 99d 23h', '33 99天23小时'], x: 6, y: 6, width: 180 }),
  ]),
  pressArea('Button_List_1'),
]);

const CELL = 208;

const prize = layers({ width: CELL, height: 204 }, [
  plate('', 'cell'),
  { type: 'Image', name: 'Bg', x: 40, y: 14, width: 128, height: 128 },
  { type: 'Image', name: 'Icon', x: 58, y: 32, width: 92, height: 92 },
  label('Number', { look: 'caption', align: 'right', fits: samples.count, x: 48, y: 108, width: 112 }),
  plate('Bg_2', 'trough', { layout: undefined, x: 14, y: 152, width: CELL - 28, height: 40 }),
  label('Remain', { look: 'small', align: 'center', fits: ['Text.10700 99', 10701], x: 20, y: 157, width: CELL - 40 }),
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
  label('Count', { look: 'small', bold: true, align: 'center', fits: ['Text.10705 99'], x: 6, y: 5, width: 140 }),
]);

/** Draws several times at once, when it is ticked. */
const switchOf: Part = {
  type: 'Button',
  name: 'SelectBtn_10',
  width: 212,
  height: DRAW,
  nodes: [
    { type: 'Image', skin: ground.field.skin, slice: ground.field.slice, width: 60, height: 60, x: 4, y: 26 },
    { type: 'Image', name: 'Image', skin: ui('check'), width: 52, height: 52, x: 8, y: 30 },
    label('Label', { textId: 10706, lines: 2, x: 72, y: 18, width: 132 }),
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
    draw('LeftBtn', 'cream', 10702, 200, [count]),
    draw('RightBtn', 'gold', 10704, 228),
    switchOf,
    button('RightNButton', { textId: 10706, width: 228, height: DRAW, visible: false }),
  ],
};

export default page([
  layers({ name: 'Main', ...inside }, [
    ribbonTitle('Title', ['Text.LimitLottery.lotterynameId'], { x: 96, y: 4, width: width - 192 }),
    street,
    list('List_1', { sideways: true, columns: 2, x: 0, width: 440, ...TABS }, tab),
    column({ ground: 'inset', x: 0, width, ...PRIZES, pad: space.m, gap: space.m }, [
      list('List_2', { columns: 3, gap: space.s }, prize),
      button('ContainBtn', { textId: 20045, width: 400 }),
    ]),
    buttons,
    { type: 'Node', name: 'CoverBox', x: 0, width, ...PRIZES },
  ]),
  layers({ name: 'Currency', x: screen.width - space.l - 200, y: screen.top + TABS.y, width: 200, height: 72 }, [
    amount('Image_1', { width: 200, height: 72 }),
  ]),
  roundButton('BackButton', 'back', { x: space.l, y: screen.top }),
  results(10707),
]);
