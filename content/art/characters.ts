import { people } from '../skeletons/people.ts';
import { still } from '../skeletons/skeleton.ts';
import { at, box, type Picture, type Pictures, picture } from './draw.ts';

const ground = { girl: '#fbe3d4', boy: '#dcefe2', cook: '#fbeec3' };

/** Head and shoulders in a round frame. */
const bust = (whole: Picture, fill: string, size: number): Picture =>
  picture(
    size,
    size,
    box(0, 0, size, size, size * 0.2, fill),
    at(size * 0.03, size * 0.1, whole.shapes, (size * 0.94) / whole.width),
  );

export default Object.fromEntries(
  Object.entries(people).flatMap(([name, person]) => {
    const whole = still(person);
    return [
      [`character/${name}.png`, whole],
      [`character/${name}_head.png`, bust(whole, ground[name as keyof typeof ground], 128)],
    ];
  }),
) satisfies Pictures;
