import { at, box, flat, inked, type Picture, path, picture, shape } from '../draw.ts';
import { cuff, fist, girth, limb, neck, sleeve, trunk } from './clothes.ts';
import { aids, eyes, face, features, headSize } from './face.ts';
import { above, behind } from './hair.ts';
import { hat } from './hats.ts';
import type { Person } from './person.ts';
import { things } from './things.ts';

/** The head from the neck at (0, 0) upwards, without the eyes and what hangs behind. */
export const head = (who: Person) => face(who) + features(who) + above(who) + hat(who) + aids(who);

/** The middle between the eyes. */
export const sight = { x: 14, y: -76 } as const;

/** A person down to the waist, the neck at (0, 0), with the thing of the trade held up. */
function half(who: Person, rim: number, busy = true): string {
  const [chest] = girth(who);
  const [shoulder, elbow, wrist] = [chest - 12, chest + 24, 122];
  const [fill, arm] = [sleeve(who), who.age === 'child' ? 34 : 42];
  const down = limb(`M${shoulder} 54Q${elbow} 110 ${elbow - 6} 340`, arm, fill, rim);
  const resting = limb(`M${-shoulder} 54Q${-elbow} 110 ${6 - elbow} 340`, arm, fill, rim);
  const holding =
    limb(`M${-shoulder} 56Q${-elbow + 4} 110 ${-elbow + 4} 196`, arm, fill, rim) +
    limb(`M${-elbow + 4} 198L${-wrist} 134`, arm - 2, fill, rim) +
    limb(`M${-wrist - 2} 130L${-wrist} 126`, arm - 5, cuff(who), rim);
  const thing = busy ? things[who.thing] : '';
  return inked(
    rim,
    at(0, 0, behind(who), headSize(who)),
    down,
    thing ? '' : resting,
    neck(who),
    trunk(who, 330),
    at(0, 0, head(who) + at(sight.x, sight.y, shape('g', flat, eyes(who))), headSize(who)),
    thing ? holding + at(-wrist, 96, shape('g', flat, thing), 1.12) + fist(-wrist, 98, who) : '',
  );
}

/** The head alone, with an outline that stays visible on small signs. */
export const headOnly = (who: Person): string =>
  inked(10, behind(who), head(who), at(sight.x, sight.y, shape('g', flat, eyes(who))));

/** A half-length portrait in the measure of all cards. */
export const bust = (who: Person): Picture => picture(233, 300, at(121, 178, half(who, 5.2), 0.64));

/** The same for a whole screen, with more air around the person. */
export const portrait = (who: Person): Picture => picture(699, 900, at(362, 462, half(who, 4.4), 1.72));

/** How far hats and hair reach above the neck, where it is further than usual. */
const tall = {
  // Low, but its knot needs room at the side.
  band: 220,
  straw: 224,
  toque: 214,
  beret: 214,
  pin: 206,
  brim: 200,
  cap: 202,
  bun: 224,
  knot: 206,
  loops: 240,
  buns: 200,
};

function top({ hat: worn, back, top: crown }: Person): number {
  const reach = (name = '') => (name in tall ? tall[name as keyof typeof tall] : 178);
  return Math.max(reach(worn), reach(back), crown === 'tousled' || crown === 'curls' ? 200 : 178);
}

/** The head on its own ground, for lists and chats. */
export function icon(who: Person): Picture {
  const size = 128;
  const high = Math.min(0.6, 104 / top(who));
  // The knot of a band hangs on the left.
  const middle = who.hat === 'band' ? 68 : 62;
  return picture(
    size,
    size,
    shape('clipPath', { id: 'frame' }, box(0, 0, size, size, size * 0.2, 'none')),
    shape(
      'g',
      { 'clip-path': 'url(#frame)' },
      box(0, 0, size, size, 0, ground(who)),
      path('M0 128Q64 76 128 128Z', '#ffffff55'),
      at(middle, 114, half(who, 5.4, false), high),
    ),
  );
}

/** A pale ground that keeps apart from the clothes. */
const ground = ({ wears }: Person) =>
  wears === 'white' ? '#fbe0d2' : /red|orange|gold|rose|plum|cream/.test(wears) ? '#d9ecdf' : '#fbeec3';
