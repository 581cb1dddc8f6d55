import {
  label,
  layers,
  type Part,
  plateOf,
  pressArea,
  samples,
  size,
  type TextId,
  touch,
  ui,
} from '../../kit/index.ts';
import { edge } from './places.ts';

const head = 136;
const pill = { width: 212, height: 60 } as const;
const [upper, lower] = [4, 72];

/** A sign and a number on a plate upon the map. A number without a width is as wide as its digits. */
const value = (name: string, at: Part, number: Part, more: readonly Part[] = []): Part => ({
  ...plateOf('panel'),
  name,
  ...pill,
  ...at,
  nodes: [{ type: 'Image', name: 'Image', width: 44, height: 44, x: (number.x ?? 0) - 52, y: 8 }, number, ...more],
});

const number = (fits: readonly TextId[], x: number, width?: number): Part => ({
  ...label('Label', { fits, bold: true, ...(width === undefined && { overflow: 'visible' }) }),
  x,
  y: 10,
  ...(width !== undefined && { width }),
});

/** Who plays: the head with its frame and the level. */
const player: Part = {
  type: 'Image',
  name: 'Bottom',
  x: 0,
  y: 0,
  width: head,
  height: head,
  nodes: [
    { type: 'Image', name: 'Image', x: 14, y: 14, width: head - 28, height: head - 28 },
    { type: 'Image', name: 'Frame', x: 0, y: 0, width: head, height: head },
    { type: 'Image', skin: ui('level'), x: 84, y: 86, width: 60, height: 60 },
    label('Label', {
      fontSize: size.small,
      fits: samples.level,
      bold: true,
      align: 'center',
      x: 92,
      y: 101,
      width: 44,
    }),
    pressArea('OpenRoleBtn'),
  ],
};

/** Beside the head stand the score, whose plate the screen makes as wide as it is, and the energy. */
export const role = layers({ name: 'RoleBox', width: 344, height: head }, [
  value('Image_1', { x: head - 28, y: upper } as Part, number(['9999999'], 96)),
  value('Image_2', { x: head - 28, y: lower } as Part, number(['298/298'], 96, 108)),
  player,
]);

/** What the player owns. More gems can be bought. */
export const currency = layers({ name: 'Currency', width: pill.width, height: head }, [
  value('Image_1', { x: 0, y: upper } as Part, number(samples.amount, 66, 134)),
  value('Image_2', { x: 0, y: lower } as Part, number(['99999'], 66, 90), [
    { type: 'Image', name: 'Logo', skin: ui('plus'), width: 52, height: 52, x: pill.width - 56, y: 5 },
    { type: 'Button', name: 'RechargeBtn', x: 0, y: -8, width: pill.width + edge, height: touch },
  ]),
]);
