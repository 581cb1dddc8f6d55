import { at, box, circle, color, emoji, line, outline, oval, path } from './draw.ts';

/** The evening street behind the start-up and loading screens, part by part. */

const night = { top: '#27506b', low: '#f0b483', glow: '#f9d9a0', hill: '#3c6f6b', far: '#5f8f8c' };
const dark = '#4a3a2c';
const lamp = '#ffd98a';

const repeat = (count: number, one: (index: number) => string) =>
  Array.from({ length: count }, (_, i) => one(i)).join('');

/** The sky from night blue above to the last light over the hills, with the moon and a few stars. */
export function sky(width: number, height: number): string {
  const bands = [
    night.top,
    '#2d5a74',
    '#37677e',
    '#447687',
    '#62809c',
    '#9488a6',
    '#cb919d',
    '#eaa38a',
    night.low,
    night.glow,
  ];
  const step = height / bands.length;
  const stars = [
    [0.08, 0.07],
    [0.2, 0.2],
    [0.31, 0.05],
    [0.4, 0.15],
    [0.55, 0.06],
    [0.63, 0.22],
    [0.86, 0.05],
    [0.94, 0.18],
    [0.13, 0.33],
    [0.5, 0.3],
    [0.9, 0.34],
  ];
  return (
    bands
      .map((fill, i) => {
        const y = i * step;
        const wave = `M0 ${y}Q${width * 0.25} ${y - 26} ${width / 2} ${y}T${width} ${y}V${height}H0Z`;
        return i ? path(wave, fill) : box(0, 0, width, height, 0, fill);
      })
      .join('') + stars.map(([x = 0, y = 0], i) => circle(x * width, y * height, 2 + (i % 3), '#fff3cf')).join('')
  );
}

export const moon = (x: number, y: number, size: number) =>
  circle(x, y, size * 1.5, '#fff3cf', { 'fill-opacity': 0.1 }) +
  circle(x, y, size * 1.22, '#fff3cf', { 'fill-opacity': 0.14 }) +
  circle(x, y, size, '#fff0c2') +
  circle(x - size * 0.3, y - size * 0.2, size * 0.17, '#f3dfa8') +
  circle(x + size * 0.25, y + size * 0.3, size * 0.23, '#f3dfa8');

/** Round hills, one behind the other, the near ones darker and with trees. */
export function hills(width: number, y: number, hasTower = true): string {
  const ridge = (top: number, tops: readonly number[], fill: string) => {
    const step = width / tops.length;
    const way = tops.map((rise, i) => `Q${(i + 0.5) * step} ${top - rise} ${(i + 1) * step} ${top}`);
    return path(`M0 ${top}${way.join('')}V${top + 400}H0Z`, fill);
  };
  const tree = (x: number, height: number, size: number) =>
    line(`M${x} ${height}v${size}`, 5, '#2f5148') + circle(x, height - size * 0.2, size * 0.62, '#366359');
  const trees = [40, 95, 180, 420, 760, 985, 1050, 1130].map((x, i) =>
    tree(x, y + 26 - (i % 3) * 18, 34 + (i % 2) * 10),
  );
  return (
    ridge(y - 60, [230, 330, 200, 300], '#86a894') +
    ridge(y - 10, [200, 120, 260, 140, 210], night.far) +
    (hasTower ? pagoda(756, y - 60) : '') +
    trees.join('') +
    ridge(y + 50, [120, 170, 90, 150, 110], night.hill)
  );
}

/** A small tower on the hill. */
export const pagoda = (x: number, y: number) =>
  repeat(4, (i) => {
    const [half, top] = [40 - i * 7, y - i * 38];
    const roof = `M${x - half - 16} ${top}Q${x - half} ${top - 4} ${x - half + 8} ${top - 18}H${x + half - 8}Q${x + half} ${top - 4} ${x + half + 16} ${top}Z`;
    return (
      box(x - half + 6, top, 2 * half - 12, 24, 2, '#77665a') +
      box(x - 6, top + 6, 12, 14, 5, lamp) +
      path(roof, '#3f5f63')
    );
  }) + line(`M${x} ${y - 128}v-30`, 5, '#3f5f63');

/** A row of houses with lit windows, seen as shapes only. */
export function houses(width: number, y: number): string {
  const wide = 130;
  return repeat(Math.ceil(width / wide), (i) => {
    const [x, rise] = [i * wide, 150 + ((i * 53) % 4) * 26];
    const fill = ['#8b7566', '#7c7068', '#94806a'][i % 3] as string;
    const top = y - rise;
    const roof = `M${x - 16} ${top}Q${x + 4} ${top - 8} ${x + 24} ${top - 50}H${x + wide - 24}Q${x + wide - 4} ${top - 8} ${x + wide + 16} ${top}Z`;
    const window = (left: number, up: number, lit: boolean) =>
      box(left, up, 26, 32, 6, lit ? lamp : '#5a5552', outline(3, '#54453a'));
    return (
      box(x - 1, top, wide + 2, rise + 40, 0, fill) +
      path(roof, ['#4b6468', '#5d5348', '#456660'][i % 3] as string, outline(3, dark)) +
      window(x + 24, top + 28, i % 2 === 0) +
      window(x + 80, top + 28, i % 3 !== 0) +
      window(x + 24, top + 86, i % 3 === 1) +
      window(x + 80, top + 86, i % 2 === 1)
    );
  });
}

/** A round paper lantern that hangs from the point given. */
export const lantern = (x: number, y: number, size: number, fill: string = '#e8583f', isLit = true): string =>
  at(
    x,
    y,
    (isLit
      ? circle(0, 44, 62, lamp, { 'fill-opacity': 0.13 }) + circle(0, 44, 45, lamp, { 'fill-opacity': 0.2 })
      : '') +
      line('M0 0V18', 3, dark) +
      line('M0 70V92M-6 74V86M6 74V86', 3, '#c98a1e') +
      oval(0, 44, 32, 26, fill, outline(4, dark)) +
      path('M-12 20Q-22 44 -12 68M12 20Q22 44 12 68M0 18V70', 'none', outline(2, '#b93c29')) +
      path('M-20 32Q-14 25 -6 24', 'none', outline(5, '#ffb08f')) +
      box(-13, 14, 26, 8, 4, color.gold, outline(3, dark)) +
      box(-13, 66, 26, 8, 4, color.gold, outline(3, dark)),
    size,
  );

/** A slack cord from one point to another with lanterns on it. `light` lies behind and upon each of them. */
export function garland(
  from: readonly [number, number],
  to: readonly [number, number],
  slack: number,
  count: number,
  light?: readonly [behind: string, upon: string],
) {
  const on = (t: number): [number, number] => [
    from[0] + (to[0] - from[0]) * t,
    from[1] + (to[1] - from[1]) * t + 4 * slack * t * (1 - t),
  ];
  const [x, y] = on(0.5);
  const cord = `M${from.join(' ')}Q${x} ${y + slack} ${to.join(' ')}`;
  const fills = ['#e8583f', color.gold, '#e8583f', color.jade];
  const size = (i: number) => 0.62 + (i % 2) * 0.12;
  const hung = repeat(count, (i) => lantern(...on((i + 0.5) / count), size(i), fills[i % fills.length]));
  const [behind, upon] = light?.map((shapes) =>
    repeat(count, (i) => at(...on((i + 0.5) / count), shapes, size(i))),
  ) ?? ['', ''];
  return behind + line(cord, 4, dark) + hung + upon;
}

/** A pole beside the street that carries cords. */
export const pole = (x: number, top: number, foot: number) =>
  oval(x, foot, 26, 7, '#2b2018', { 'fill-opacity': 0.3 }) +
  box(x - 7, top, 14, foot - top, 6, '#8a6238', outline(4, dark)) +
  circle(x, top, 11, color.gold, outline(4, dark));

/** A stall: a counter of wood under a striped awning, with its dish on the sign and steam over the pot. */
export function stall(x: number, y: number, stripe: string, dish: string, goods: readonly string[], size = 1): string {
  const width = 300;
  const part = width / 8;
  const awning = repeat(8, (i) => {
    const left = -width / 2 + i * part;
    const fill = i % 2 ? color.cream : stripe;
    const low = -width / 2 - 14 + (i * (width + 28)) / 8;
    const wide = (width + 28) / 8;
    return path(
      `M${left + 6} -262H${left + part + 6 - (i === 7 ? 12 : 0)}L${low + wide} -196V-182A${wide / 2} 16 0 0 1 ${low} -182V-196Z`,
      fill,
      outline(4, dark),
    );
  });
  const steam = (left: number) =>
    path(`M${left} -128q-12 -14 0 -26t0 -26`, 'none', { ...outline(7, color.white), 'stroke-opacity': 0.55 });
  return at(
    x,
    y,
    oval(0, 4, 190, 22, '#2b2018', { 'fill-opacity': 0.3 }) +
      box(-140, -220, 280, 130, 0, '#6b4a2c') +
      box(-140, -220, 280, 130, 0, lamp, { 'fill-opacity': 0.55 }) +
      line('M-110 -160H110', 8, '#8a6238') +
      repeat(6, (i) =>
        box(-100 + i * 36, -182, 20, 20, 5, [color.jade, color.red, color.gold][i % 3] as string, outline(3, dark)),
      ) +
      box(-150, -264, 14, 264, 5, '#8a6238', outline(4, dark)) +
      box(136, -264, 14, 264, 5, '#8a6238', outline(4, dark)) +
      goods.map((name, i) => at(-118 + i * 82, -152, emoji(name, 68))).join('') +
      steam(-84) +
      steam(80) +
      box(-164, -92, 328, 24, 10, '#b98650', outline(4, dark)) +
      box(-150, -68, 300, 66, 8, '#94683b', outline(4, dark)) +
      repeat(5, (i) => line(`M${-100 + i * 50} -64V-8`, 3, '#7a5430')) +
      awning +
      box(-54, -322, 108, 80, 20, color.cream, outline(5, dark)) +
      at(-30, -312, emoji(dish, 60)) +
      lantern(-128, -182, 0.66) +
      lantern(128, -182, 0.66),
    size,
  );
}

/** The paved ground, with a pool of lamp light before the stalls. */
export function ground(width: number, y: number, height: number): string {
  const stone = (x: number, top: number, wide: number, high: number) =>
    box(x, top, wide, high, high * 0.4, '#7a685a', { 'fill-opacity': 0.75 });
  return (
    box(0, y, width, height, 0, '#6a5a4f') +
    repeat(8, (row) => {
      const high = 16 + row * 9;
      const top = y + 16 + row * 26 + row * row * 6.2;
      const wide = 74 + row * 34;
      return repeat(Math.ceil(width / wide) + 1, (i) =>
        stone(i * wide - (row % 2 ? wide / 2 : 0), top, wide - 12, high),
      );
    }) +
    oval(width / 2, y + 40, width * 0.46, 92, lamp, { 'fill-opacity': 0.2 }) +
    oval(width / 2, y + 30, width * 0.34, 54, lamp, { 'fill-opacity': 0.22 })
  );
}
