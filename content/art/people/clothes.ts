import { box, circle, color, flat, line, outline, oval, path } from '../draw.ts';
import { cloth, type Person, skin } from './person.ts';

/** Half the width of chest and hem, from the neck at (0, 0) down to 230. */
const sizes = { slim: [66, 76], middle: [76, 90], round: [90, 118], broad: [100, 104] } as const;

export const girth = ({ build, age }: Person): readonly [number, number] => (age === 'child' ? [66, 78] : sizes[build]);

const seam = { 'stroke-width': 4.5, 'stroke-opacity': 0.55 };

/** The trunk of a person down to `low`, the same in portraits and in the street. */
export function trunk(who: Person, low = 222): string {
  const [chest, hem] = girth(who);
  const [main, trim, under] = [cloth[who.wears], cloth[who.trim], cloth[who.under ?? 'cream']];
  const contour = `M-24 -4Q${-chest * 0.8} 2 ${-chest} 36C${-chest - 6} 96 ${-hem} 140 ${-hem} 222V${low}Q0 ${low + 24} ${hem} ${low}V222C${hem} 140 ${chest + 6} 96 ${chest} 36Q${chest * 0.8} 2 24 -4Z`;
  const front = {
    wrap:
      path('M-34 -4L0 46L34 -4Z', skin[who.skin], flat) +
      (who.apron ? '' : sash(chest, trim)) +
      path('M-36 -4L26 92L10 112L-58 4Z', trim) +
      path('M36 -4L-40 108L-24 122L58 4Z', trim),
    buttons:
      path('M-36 -6Q0 18 36 -6L34 16Q0 36 -34 16Z', trim) +
      [52, 96, 140, 184, 228, 272, 316]
        .filter((y) => y < low)
        .map((y) => line(`M-14 ${y}H14`, 7, trim) + circle(0, y, 6, trim, { 'stroke-width': 3 }))
        .join('') +
      path(`M0 30V${low + 6}`, 'none', seam),
    shirt:
      path('M-34 -6L0 44L34 -6Z', skin[who.skin], flat) +
      path('M-34 -6L0 44L34 -6L52 6L20 58L0 44L-20 58L-52 6Z', trim),
    coat:
      path(`M-34 -4L-24 ${low + 12}H24L34 -4Z`, under, flat) +
      path(`M-34 -6Q-14 60 -22 ${low + 12}M34 -6Q14 60 22 ${low + 12}`, 'none') +
      path('M-34 -6L-62 8L-54 66L-20 92ZM34 -6L62 8L54 66L20 92Z', trim),
    vest:
      path(`M-38 -4Q0 62 38 -4L${chest * 0.66} 0L0 130L${-chest * 0.66} 0Z`, under, flat) +
      path(`M${-chest * 0.62} 0L0 128L${chest * 0.62} 0M0 128V${low + 12}`, 'none') +
      path('M-34 -6Q0 20 34 -6', trim),
  };
  return path(contour, main) + front[who.cut] + apron(who, low) + shade(chest, hem, low) + neckwear(who);
}

const sash = (chest: number, fill: string) =>
  path(`M${-chest - 4} 148Q0 166 ${chest + 4} 148L${chest + 8} 178Q0 198 ${-chest - 8} 178Z`, fill);

/** The side away from the light, and the shade of the chin. */
const shade = (chest: number, hem: number, low: number) =>
  path(
    `M${chest * 0.7} 18Q${chest} 30 ${chest} 50C${chest + 4} 96 ${hem - 2} 140 ${hem - 2} 222V${low}L${hem * 0.7} ${low + 8}V222C${hem * 0.72} 150 ${chest * 0.8} 90 ${chest * 0.7} 18Z`,
    color.brownDark,
    { ...flat, 'fill-opacity': 0.12 },
  ) + path('M-56 4Q0 38 60 4Q40 -6 0 -6Q-40 -6 -56 4Z', color.brownDark, { ...flat, 'fill-opacity': 0.16 });

function apron(who: Person, low: number): string {
  if (!who.apron) return '';
  const [chest, hem] = girth(who);
  const fill = cloth[who.apron];
  return (
    line(`M-44 70L-30 2M44 70L30 2`, 13, color.brown) +
    line(`M-44 70L-30 2M44 70L30 2`, 6, fill) +
    path(
      `M${-chest * 0.62} 66H${chest * 0.62}Q${chest * 0.66} 118 ${hem * 0.86} 132V${low + 4}Q0 ${low + 24} ${-hem * 0.86} ${low + 4}V132Q${-chest * 0.66} 118 ${-chest * 0.62} 66Z`,
      fill,
    ) +
    path('M-34 150H34V182Q34 198 0 198Q-34 198 -34 182Z', 'none', seam)
  );
}

function neckwear({ neck, trim, build }: Person): string {
  const fill = cloth[trim];
  if (neck === 'scarf')
    return (
      path('M-14 18L-40 96L-10 104L14 30Z', fill) +
      path('M-50 -12Q0 24 50 -12Q62 14 42 24Q0 48 -42 24Q-62 14 -50 -12Z', fill)
    );
  if (neck === 'shawl')
    return (
      path(
        `M-44 -10Q0 26 44 -10Q${build === 'round' ? 106 : 92} 20 ${build === 'round' ? 106 : 92} 92Q40 62 0 128Q-40 62 ${build === 'round' ? -106 : -92} 92Q${build === 'round' ? -106 : -92} 20 -44 -10Z`,
        fill,
      ) +
      path('M-60 40Q-20 50 0 96Q20 50 60 40', 'none', seam) +
      circle(0, 44, 9, color.goldLight)
    );
  if (neck === 'tape')
    return (
      path('M-40 -8Q-60 60 -46 140M40 -8Q60 50 50 108', 'none', outline(19)) +
      path('M-40 -8Q-60 60 -46 140M40 -8Q60 50 50 108', 'none', outline(12, color.goldLight)) +
      path('M-54 30h10M-57 54h10M-58 78h10M-54 102h10M46 30h10M48 54h10M50 78h10', 'none', { 'stroke-width': 3 })
    );
  if (neck === 'stethoscope')
    return line('M-36 0Q-40 80 0 92Q40 80 36 0M0 92V128', 8, '#5b6b78') + circle(0, 138, 13, '#cfd8da');
  if (neck === 'beads')
    return [-38, -26, -13, 0, 13, 26, 38]
      .map((x) => circle(x, 26 - (x * x) / 60, 8, color.jadeLight, { 'stroke-width': 3 }))
      .join('');
  return '';
}

/** A thick outlined line: arms in sleeves. */
export const limb = (d: string, width: number, fill: string, rim: number) =>
  line(d, width + 2 * rim, color.brown) + line(d, width, fill);

export const sleeve = (who: Person) => cloth[who.cut === 'vest' ? (who.under ?? 'cream') : who.wears];

export const hand = (x: number, y: number, who: Person, size = 17) => oval(x, y, size, size, skin[who.skin]);

/** A hand that holds something upright. */
export const fist = (x: number, y: number, { skin: tone }: Person) =>
  path(
    `M${x - 19} ${y - 8}Q${x - 20} ${y - 20} ${x - 6} ${y - 20}H${x + 10}Q${x + 21} ${y - 18} ${x + 20} ${y}Q${x + 20} ${y + 20} ${x} ${y + 20}Q${x - 20} ${y + 20} ${x - 19} ${y - 8}Z`,
    skin[tone],
  ) +
  path(`M${x + 2} ${y - 8}h15M${x + 1} ${y + 2}h17M${x + 2} ${y + 11}h13`, 'none', {
    'stroke-width': 3.4,
    'stroke-opacity': 0.6,
  });

export const cuff = (who: Person) => cloth[who.trim];

export const neck = (who: Person) =>
  path('M-24 -22V4Q0 24 24 4V-22Z', skin[who.skin]) + box(-20, -20, 40, 12, 6, '#7f5b3144', flat);
