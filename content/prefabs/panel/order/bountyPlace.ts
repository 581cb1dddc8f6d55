import {
  button,
  edges,
  found,
  label,
  layers,
  list,
  type Part,
  plate,
  pressArea,
  ribbonTitle,
  row,
  Show,
  samples,
  space,
  touch,
  ui,
} from '../../kit/index.ts';
import { page } from './page.ts';

/** Four tasks fill the list of a usual phone. */
const HEIGHT = 304;
/** The counter, behind which the person stands. */
const COUNTER = { x: 16, y: 186, width: 640, height: 100 } as const;
const right = { x: 208, width: 440 } as const;

const special = { skin: ui('privilege_2'), visible: false } as const;

/** The stars of a level; one of the five rows shows. */
const stars = (name: string, skin: string, visible = false): Part =>
  list(
    name,
    { sideways: true, columns: 5, gap: 2, fit: true, x: right.x, y: 66, height: 32, visible },
    layers({ width: 32, height: 32 }, [{ type: 'Image', skin, width: 32, height: 32 }]),
  );

const sign = (name: string): string => `resources/image/sign/${name}.png`;

/** What stands on the counter. */
const onCounter = { y: COUNTER.y + 6, height: touch } as const;

/** What is done with a task: only one of the three shows. */
const action = { ...onCounter, x: 448, width: 200 } as const;

const task = layers({ height: HEIGHT }, [
  plate('Bottom_1', 'cell'),
  plate('Bottom_2', 'cell', special),
  plate('Lit', 'due', { visible: false }),
  layers({ name: 'OrderIconBg', x: 22, y: 20, width: 168, height: 186 }, [
    plate('Bg_1', 'inset', special),
    { type: 'Image', name: 'OrderIcon', x: -9, y: -30, width: 192, height: 247 },
    { type: 'Image', name: 'Bg_2', skin: sign('star_special'), width: 48, height: 48, x: -8, y: -8, visible: false },
  ]),
  layers({ ground: 'inset', ...COUNTER }, []),
  stars('List_Star0', sign('star_bronze')),
  stars('List_Star1', sign('star_silver')),
  stars('List_Star2', ui('star'), true),
  stars('List_Star3', sign('star_rainbow')),
  stars('List_Star4', sign('star_special')),
  layers({ name: 'Bottom_3', x: right.x + right.width - 180, y: 62, width: 180, height: 40 }, [
    // A clock stands before the time.
    label('Label', { look: 'small', fits: ['3h 59m', '3小时59分'], align: 'right', width: 180, height: 40 }),
  ]),
  label('OrderName', { look: 'title', fits: ['Text.BountyTaskLibrary.nameId'], ...right, y: 12 }),
  label('OrderDesc', {
    look: 'small',
    lines: 2,
    valign: 'top',
    fits: ['Text.BountyTaskLibrary.desId'],
    ...right,
    y: 106,
  }),
  // The rest of the reward is told when the player has a look.
  label('FoodLabel', { bold: true, lines: 2, textId: Show.extra, ...onCounter, x: 32, width: 80 }),
  list(
    'FoodList',
    { sideways: true, columns: 2, gap: 0, fit: true, ...onCounter, x: 112 },
    layers({ width: touch, height: touch }, [
      { type: 'Image', name: 'Icon', width: 72, height: 72 },
      pressArea('Food_Button'),
    ]),
  ),
  layers({ name: 'BoxItem', ...onCounter, x: 280, width: 160 }, [
    { type: 'Image', name: 'Bg', width: 72, height: 72, x: 0, y: 8 },
    { type: 'Image', name: 'Icon', width: 56, height: 56, x: 8, y: 16 },
    label('Number', { fits: ['999/5'], align: 'center', x: 76, y: 25, width: 80 }),
    pressArea('BoxItem_Button'),
  ]),
  found('Button_List_Item', { layout: edges }),
  button('BtnCheck', { textId: Show.haveALook, ...action }),
  button('BtnIng', { fits: samples.time, ...action, visible: false }),
  button('BtnReward', { color: 'jade', textId: Show.collectBounty, ...action, visible: false }),
]);

/** The starts that are left, and when the next one comes back. */
const quota: Part = row({ ground: 'inset', height: touch, pad: [space.l, 0], gap: space.s }, [
  label('OrderTimes', {
    bold: true,
    fits: [`Text.${Show.tripsLeft} 6 6`],
    height: touch,
    width: 330,
    mouseThrough: false,
  }),
  label('NextTime', { look: 'small', fits: [`Text.${Show.oneMoreTripIn} 39m_59s`], align: 'right', height: 40 }),
]);

/** All tasks that are open, on the way or finished. */
export const orderPlace: Part = page(
  { name: 'OrderPlace', back: 'BackButton_1', heading: ribbonTitle('Title', Show.bountiesTitle), help: true },
  [quota, list('List_Order', { gap: space.m }, task)],
);
