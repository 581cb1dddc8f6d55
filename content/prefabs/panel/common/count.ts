import { label, layers, samples } from '../../kit/index.ts';

/** How many there are of an item, upon its picture in a list. */
export const count = (side: number) =>
  layers({ name: 'Number', x: 8, y: side - 38, width: side - 16, height: 34 }, [
    label('Label', { look: 'caption', align: 'right', fits: samples.count }),
  ]);
