import { color, column, item, label, layers, type Part, row, samples, space, ui } from '../../../kit/index.ts';

/** Marks what sells best now. */
export const hot = (fields: object): Part =>
  ({
    type: 'Image',
    name: 'Hot',
    skin: ui('tab_synthesis_2'),
    color: color.red,
    width: 48,
    height: 48,
    ...fields,
  }) as Part;

/** A place of the stall: empty, or with what is sold there and how long it still takes. */
export const place = (press: string, [width, height]: readonly [number, number], size: number): readonly Part[] => [
  layers({ name: 'Bg', ground: 'inset', width, height }, [
    { type: 'Image', name: 'Image', skin: ui('plus'), width: 72, height: 72 },
  ]),
  layers({ name: 'Item', ground: 'cell', width, height }, [
    column({ gap: space.s, height, pad: [space.s, space.m], pack: 'center' }, [
      item('', { size, names: { count: 'Count' } }),
      row({ name: 'Time', ground: 'inset', width: width - 24, height: 52, pad: [space.s, 0], gap: 4 }, [
        { type: 'Image', name: 'Image', skin: ui('clock'), width: 32, height: 32 },
        label('Label', { fontSize: 27, fits: samples.time, align: 'center' }),
      ]),
    ]),
    hot({ x: width - 52, y: 6 }),
  ]),
  { type: 'Button', name: press, width, height },
];
