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
  size,
  space,
  touch,
  ui,
} from '../../kit/index.ts';
import { page } from './page.ts';

/** Four tasks fill the list of a usual phone. */
const HEIGHT = 304;
const LEFT = 156;
const right = { x: LEFT + 2 * space.m + space.s, width: 448 } as const;

const special = { skin: ui('privilege_2'), visible: false } as const;

/** The stars of a level; one of the five rows shows. */
const stars = (name: string, skin: string, visible = false): Part =>
  list(
    name,
    { sideways: true, columns: 5, gap: 2, fit: true, anchorX: 0.5, x: space.m + LEFT / 2, y: 207, height: 28, visible },
    layers({ width: 28, height: 28 }, [{ type: 'Image', skin, width: 28, height: 28 }]),
  );

const sign = (name: string): string => `resources/image/sign/${name}.png`;

/** What is done with a task: only one of the three shows. */
const action = { x: right.width - 200, y: HEIGHT - space.m - touch, width: 200 } as const;

const task = layers({ height: HEIGHT }, [
  plate('Bottom_1', 'cell'),
  plate('Bottom_2', 'cell', special),
  plate('Lit', 'due', { visible: false }),
  layers({ name: 'OrderIconBg', ground: 'inset', x: space.m, y: space.m, width: LEFT, height: 184 }, [
    plate('Bg_1', 'inset', special),
    { type: 'Image', name: 'OrderIcon', width: 132, height: 170, layout: { centerX: 0, bottom: 5 } },
    { type: 'Image', name: 'Bg_2', skin: sign('star_special'), width: 48, height: 48, x: -8, y: -8, visible: false },
  ]),
  stars('List_Star0', sign('star_bronze')),
  stars('List_Star1', sign('star_silver')),
  stars('List_Star2', ui('star'), true),
  stars('List_Star3', sign('star_rainbow')),
  stars('List_Star4', sign('star_special')),
  layers({ name: 'Bottom_3', ground: 'trough', x: space.m, y: HEIGHT - 60, width: LEFT, height: 44 }, [
    label('Label', {
      look: 'small',
      // A clock stands before the time.
      fontSize: size.tight,
      fits: ['3h 59m', '3小时59分'],
      align: 'center',
      layout: { left: 8, right: 8 },
      height: 40,
    }),
  ]),
  label('OrderName', { look: 'title', fits: ['Text.BountyTaskLibrary.nameId'], ...right, y: 10 }),
  label('OrderDesc', {
    look: 'small',
    lines: 2,
    valign: 'top',
    fits: ['Text.BountyTaskLibrary.desId'],
    ...right,
    y: 54,
  }),
  // The rest of the reward is told when the player has a look.
  label('FoodLabel', { bold: true, textId: Show.extra, x: right.x, y: 140, width: 128 }),
  list(
    'FoodList',
    { sideways: true, columns: 3, gap: space.m, fit: true, x: right.x + 140, y: 111, height: touch },
    layers({ width: touch, height: touch }, [
      { type: 'Image', name: 'Icon', width: 72, height: 72 },
      pressArea('Food_Button'),
    ]),
  ),
  layers({ name: 'BoxItem', ground: 'inset', x: right.x, y: action.y, width: 232, height: touch }, [
    { type: 'Image', name: 'Bg', width: 72, height: 72, x: 8, y: 8 },
    { type: 'Image', name: 'Icon', width: 52, height: 52, x: 18, y: 18 },
    label('Number', {
      fits: ['999/5'],
      align: 'center',
      x: 86,
      y: 25,
      width: 138,
    }),
    pressArea('BoxItem_Button'),
  ]),
  found('Button_List_Item', { layout: edges }),
  ...[
    button('BtnCheck', { textId: Show.haveALook, ...action }),
    button('BtnIng', { fits: samples.time, ...action, visible: false }),
    button('BtnReward', { color: 'jade', textId: Show.collectBounty, ...action, visible: false }),
  ].map((one): Part => ({ ...one, x: right.x + action.x })),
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
