import { arrange, edges, found, layers, paragraph, plate, samples } from '../../kit/index.ts';

/** A line of the town in a chat. The screen makes the plate a little higher than the words. */
export default arrange(
  layers({ width: 522, height: 100 }, [
    plate('Bg', 'inset', { layout: { left: 0, right: 0, top: 0 }, height: 90 }),
    paragraph('Content', { fits: samples.chat, x: 20, y: 12, width: 482 }),
    found('LineTTS', { layout: edges }),
  ]),
);
