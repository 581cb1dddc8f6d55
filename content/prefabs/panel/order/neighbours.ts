import {
  column,
  edges,
  found,
  label,
  layers,
  list,
  type Part,
  pressArea,
  ribbonTitle,
  row,
  Show,
  samples,
  space,
  touch,
  town,
  ui,
} from '../../kit/index.ts';
import { page } from './page.ts';

const ROW = 280;
const LEFT = 148;

/** A number, and what it counts. */
const number = (name: string, textId: number, press: string, fits: readonly string[]): Part =>
  column({ name, ground: 'inset', height: touch, pad: [space.s, space.s] }, [
    label('Name', { look: 'small', textId, align: 'center' }),
    label('Score', { bold: true, fits, align: 'center' }),
    pressArea(press),
  ]);

const CELL = 88;

/** A reward, the hearts that it takes, and whether it can be had. */
const reward = layers({ width: CELL, height: 116 }, [
  {
    type: 'Image',
    name: 'CanReceive',
    skin: ui('cell_selected'),
    slice: [30, 30, 30, 30],
    x: 0,
    y: 0,
    width: CELL,
    height: 116,
  },
  { type: 'Image', name: 'Bg', x: 6, y: 6, width: 76, height: 76 },
  { type: 'Image', name: 'Item', x: 17, y: 17, width: 54, height: 54 },
  label('Number', { look: 'count', fontSize: 24, fits: samples.count, align: 'right', x: 6, y: 50, width: 76 }),
  row({ name: 'Count', x: 0, y: 83, width: CELL, height: 34, gap: 4 }, [
    { type: 'Image', skin: ui('heart'), width: 28, height: 28 },
    label('Number', { look: 'small', fits: ['5'], width: 24 }),
  ]),
  label('Received', {
    look: 'small',
    fontSize: 24,
    textId: Show.collected,
    align: 'center',
    x: 0,
    y: 84,
    width: CELL,
    visible: false,
  }),
  pressArea('Button_List_Item'),
]);

const heart = layers({ width: 28, height: 28 }, [
  { type: 'Image', name: 'Black', skin: ui('heart_empty'), width: 28, height: 28 },
  { type: 'Image', name: 'Red', skin: ui('heart'), width: 28, height: 28 },
]);

const inside = { x: 0, y: 0, width: 660, height: ROW } as const;
const right = { x: LEFT + 2 * space.m, width: 660 - LEFT - 3 * space.m } as const;

/** A neighbour: how well the player knows them, and what that brings. */
const neighbour = layers({ ground: 'cell', height: ROW }, [
  layers({ name: 'ImageBg', ground: 'inset', x: space.m, y: space.m, width: LEFT, height: 156 }, [
    { type: 'Image', name: 'Image', width: 112, height: 144, layout: { centerX: 0, bottom: 4 } },
  ]),
  layers({ name: 'Name', x: space.m, y: 172, width: LEFT, height: 68 }, [
    label('Label', {
      look: 'small',
      bold: true,
      lines: 2,
      fits: ['TextItem.OrderMainBodyCfg.nameId', Show.newFaces],
      align: 'center',
    }),
  ]),
  found('Npc_List_Button', { layout: edges }),
  layers({ name: 'Having', ...inside }, [
    list('List_Heart', { sideways: true, columns: 5, gap: 2, fit: true, x: space.m, y: 240, height: 28 }, heart),
    row({ ...right, y: space.m, height: touch, gap: space.s }, [
      number('Relationship', Show.favour, 'RelationshipBtn', ['49/50']),
      number('Order', Show.ordersFilled, 'OrderBtnnn', ['999']),
      number('Count', Show.visits, 'CountBtn', ['999']),
    ]),
    layers({ name: 'Item', ...right, y: 132, height: 116 }, [
      list('List_Item', { sideways: true, columns: 5, gap: 4, fit: true, x: 0, y: 8, height: 116 }, reward),
    ]),
  ]),
  column(
    {
      name: 'Unfamiliar',
      ...right,
      y: space.m,
      height: ROW - 2 * space.m,
      pack: 'center',
      gap: space.s,
      visible: false,
    },
    [
      label('Label', { look: 'title', fits: [`Text.${Show.stillToMeet} 99`] }),
      label('Label_1', { lines: 2, textId: Show.fillOrdersToMeet }),
    ],
  ),
]);

/** The neighbours who order, over the orders. */
export const neighbours: Part = page(
  { name: 'Relationship', back: 'BackBtn', heading: ribbonTitle('Title', Show.neighbours), town, visible: false },
  [list('List_1', { gap: space.m }, neighbour)],
);
