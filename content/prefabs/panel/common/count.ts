import { label, layers, samples } from '../../kit/index.ts';

/** How many there are of an item, upon its picture in a list. */
export const count = (side: number) =>
  layers({ name: 'Number', x: 0, y: side - 36, width: side, height: 36 }, [
    label('Label', { look: 'count', align: 'right', fits: samples.count }),
  ]);
