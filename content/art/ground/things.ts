import { at, box, circle, outline, oval, path, shape } from '../draw.ts';

/** The colours of the open country: quiet, so that houses and people stand out. */
export const land = {
  meadow: '#688c68',
  meadowLight: '#72956b',
  lawn: '#7a9d67',
  lawnLight: '#86a86b',
  shade: '#4f7560',
  deep: '#47705a',
  leaf: '#5c9160',
  leafLight: '#7fae68',
  leafDark: '#42765a',
  rim: '#2f5549',
  wood: '#8a6238',
  woodDark: '#54402f',
  road: '#b09284',
  roadLight: '#c4a692',
  roadDark: '#967a74',
  flag: '#a68880',
  kerb: '#705a62',
  earth: '#ab8d63',
  earthDark: '#8d7352',
  water: '#6f8fb0',
  waterLight: '#d9a3a0',
  waterDark: '#4f7294',
  stone: '#b3aa9c',
  stoneLight: '#d3c6ae',
  stoneDark: '#7d7569',
  petal: '#f6e3b4',
  rose: '#e5897c',
  gold: '#f2bd50',
} as const;

const lamplight = '#ffc766';

/** Light on the ground around a lamp, in rings like that of the lanterns in the title picture. */
export const pool = (x: number, y: number, size = 1): string =>
  [
    [132, 0.16],
    [90, 0.22],
    [50, 0.34],
  ]
    .map(([r = 0, strength = 0]) => oval(x, y, r * size, (r * size) / 2, lamplight, { 'fill-opacity': strength }))
    .join('');

const soft = (width = 3, stroke: string = land.rim) => outline(width, stroke);

/** Something that stands on the ground, drawn about its foot. */
export interface Thing {
  readonly wide: number;
  readonly high: number;
  readonly shapes: string;
}

const shadow = (rx: number, fill: string = land.shade) => oval(rx * 0.3, 0, rx, rx * 0.42, fill);

const ball = (x: number, y: number, r: number, fill: string) => circle(x, y, r, fill);

/** A crown of three balls with one outline around them all, and light from the left. */
export function crown(y: number, r: number, fill: string, light: string, dark: string): string {
  const balls = [
    [-r * 0.62, y + r * 0.3, r * 0.66],
    [r * 0.62, y + r * 0.34, r * 0.64],
    [0, y - r * 0.2, r * 0.86],
  ] as const;
  return (
    shape('g', soft(6), ...balls.map(([x, top, size]) => ball(x, top, size, land.rim))) +
    balls.map(([x, top, size]) => ball(x, top, size, dark)).join('') +
    ball(-r * 0.66, y + r * 0.2, r * 0.54, fill) +
    ball(-r * 0.08, y - r * 0.28, r * 0.74, fill) +
    ball(r * 0.5, y + r * 0.2, r * 0.46, fill) +
    ball(-r * 0.3, y - r * 0.5, r * 0.36, light)
  );
}

const trunk = (high: number, wide = 12) =>
  path(`M${-wide / 2} 0Q0 5 ${wide / 2} 0L${wide / 3} ${-high}H${-wide / 3}Z`, land.wood, soft(3, land.woodDark));

const tree: Thing = {
  wide: 104,
  high: 138,
  shapes: shadow(46) + trunk(60, 16) + crown(-82, 46, land.leaf, land.leafLight, land.leafDark),
};

const warmTree: Thing = {
  wide: 92,
  high: 126,
  shapes: shadow(42) + trunk(54, 14) + crown(-74, 42, '#b9bd63', '#cfd07c', '#9da552'),
};

const cherry: Thing = {
  wide: 62,
  high: 84,
  shapes: shadow(28) + trunk(38, 9) + crown(-50, 28, '#eebfb0', '#f7d8cb', '#dda393'),
};

const youngTree: Thing = {
  wide: 58,
  high: 82,
  shapes: shadow(26) + trunk(36, 9) + crown(-48, 27, land.leafLight, '#bcd58c', land.leaf),
};

const fruit = (...places: (readonly [number, number])[]) =>
  places.map(([x, y]) => circle(x, y, 5, '#e9a04c', soft(1.5, '#b9752f'))).join('');

const orange: Thing = {
  wide: 78,
  high: 100,
  shapes:
    shadow(36) +
    trunk(44, 12) +
    crown(-58, 35, land.leaf, land.leafLight, land.leafDark) +
    fruit([-24, -48], [-6, -72], [14, -54], [26, -42], [-2, -44]),
};

const bush: Thing = {
  wide: 56,
  high: 36,
  shapes: shadow(28) + crown(-14, 19, land.leaf, land.leafLight, land.leafDark),
};

const blossom: Thing = {
  wide: 50,
  high: 32,
  shapes:
    shadow(25) +
    crown(-12, 17, land.leafLight, '#bcd58c', land.leaf) +
    [
      [-14, -10],
      [-2, -22],
      [8, -8],
      [16, -16],
    ]
      .map(([x = 0, y = 0]) => circle(x, y, 4, land.rose))
      .join(''),
};

const stalk = (x: number, high: number, lean: number) => {
  const leaf = (t: number, side: number) => {
    const [left, top] = [x + lean * t, -high * t];
    return path(`M${left} ${top}q${side * 12} -10 ${side * 26} 2q${-side * 14} 5 ${-side * 26} -2z`, land.leafLight);
  };
  return (
    path(`M${x} 0Q${x} ${-high / 2} ${x + lean} ${-high}`, 'none', outline(7, land.rim)) +
    path(`M${x} 0Q${x} ${-high / 2} ${x + lean} ${-high}`, 'none', outline(4, '#a9bf63')) +
    [0.55, 0.7, 0.85, 1].map((t, i) => leaf(t, i % 2 ? 1 : -1) + leaf(t, i % 2 ? -0.7 : 0.7)).join('')
  );
};

const bamboo: Thing = {
  wide: 90,
  high: 140,
  shapes: shadow(36) + stalk(-22, 106, -14) + stalk(20, 112, 16) + stalk(0, 134, 2) + stalk(9, 84, 20),
};

const willow: Thing = {
  wide: 124,
  high: 146,
  shapes:
    shadow(50) +
    trunk(84, 16) +
    crown(-96, 42, land.leafLight, '#bcd58c', land.leaf) +
    [-52, -36, -20, 22, 38, 54]
      .map((x, i) =>
        path(`M${x * 0.8} -88Q${x * 1.12} -66 ${x} ${-34 + (i % 2) * 10}`, 'none', soft(8, land.leafLight)),
      )
      .join('') +
    [-44, -28, 30, 46].map((x) => path(`M${x * 0.8} -84Q${x * 1.1} -66 ${x} -46`, 'none', soft(3, land.leaf))).join(''),
};

const stone: Thing = {
  wide: 40,
  high: 22,
  shapes:
    shadow(20) +
    path('M-17 0Q-20 -12 -8 -17Q6 -22 14 -12Q20 -4 15 1Q0 6 -17 0Z', land.stone, soft(3, land.stoneDark)) +
    path('M-11 -8Q-6 -15 4 -15', 'none', soft(3, land.stoneLight)),
};

const hay: Thing = {
  wide: 70,
  high: 66,
  shapes:
    shadow(38) +
    path('M-32 -2Q-34 -36 0 -62Q34 -36 32 -2Q0 12 -32 -2Z', '#e3c77c', outline(4, '#b18f4c')) +
    path('M-16 2Q-20 -24 -4 -48M2 6V-40M18 0Q20 -20 10 -38', 'none', outline(3, '#cdae63')),
};

/** A lamp of stone, low enough to stand between a road and a garden. */
const lamp: Thing = {
  wide: 26,
  high: 56,
  shapes:
    shadow(15) +
    box(-10, -6, 20, 8, 3, land.stone, soft(3, land.stoneDark)) +
    box(-4, -26, 8, 21, 2, land.stone, soft(3, land.stoneDark)) +
    circle(0, -34, 27, lamplight, { 'fill-opacity': 0.25 }) +
    circle(0, -34, 18, lamplight, { 'fill-opacity': 0.4 }) +
    box(-9, -41, 18, 15, 4, '#ffe38f', soft(3, land.stoneDark)) +
    path('M-16 -39Q-7 -42 0 -54Q7 -42 16 -39Z', land.stoneDark, soft(3, '#857c68')),
};

/** A lantern of paper that stands on the ground: so low that nobody can walk behind it. */
const lantern: Thing = {
  wide: 28,
  high: 28,
  shapes:
    oval(0, 0, 14, 6, land.woodDark) +
    box(-12, -24, 24, 24, 10, '#f2553a', soft(3, land.woodDark)) +
    oval(0, -12, 7, 8, '#ffe38f') +
    path('M-6 -25h12M-6 0h12', 'none', soft(5, land.gold)),
};

const well: Thing = {
  wide: 100,
  high: 84,
  shapes:
    shadow(50) +
    path('M-36 -22V-4A36 17 0 0 0 36 -4V-22Z', land.stone, soft(4, land.stoneDark)) +
    path('M-36 -13A36 17 0 0 0 36 -13M-14 -6V11M14 -6V11M-26 -14V-2M26 -14V-2', 'none', soft(2.5, land.stoneDark)) +
    oval(0, -22, 36, 17, land.stoneLight, soft(4, land.stoneDark)) +
    oval(0, -21, 25, 11, '#5f9a9c', soft(3, land.stoneDark)) +
    box(-34, -70, 7, 50, 2, land.wood, soft(3, land.woodDark)) +
    box(27, -70, 7, 50, 2, land.wood, soft(3, land.woodDark)) +
    path('M-28 -56H28M0 -56V-36', 'none', soft(4, land.woodDark)) +
    path('M-8 -38H8L6 -26H-6Z', land.wood, soft(3, land.woodDark)) +
    path('M-46 -64L-30 -82H30L46 -64Z', '#b98a58', soft(4, land.woodDark)),
};

const flower = (x: number, y: number, fill: string) => circle(x, y, 4.5, fill) + circle(x, y, 1.6, land.gold);

/** A round bed with a rim of stones, flat enough for any gap. */
const flowers: Thing = {
  wide: 70,
  high: 22,
  shapes:
    oval(0, -4, 36, 19, land.stone, soft(3, land.stoneDark)) +
    oval(0, -6, 29, 14, land.leaf) +
    flower(-18, -7, land.rose) +
    flower(-7, -13, land.petal) +
    flower(-5, -2, land.rose) +
    flower(6, -8, land.petal) +
    flower(16, -12, land.rose) +
    flower(17, -2, land.petal),
};

const tuft: Thing = {
  wide: 24,
  high: 14,
  shapes: path('M-8 0Q-9 -7 -12 -9M-2 0V-13M4 0Q5 -8 10 -10', 'none', outline(3, land.shade)),
};

const daisies: Thing = {
  wide: 30,
  high: 12,
  shapes: circle(-9, -3, 3.4, land.petal) + circle(3, -8, 3.4, land.petal) + circle(10, -1, 3.4, land.gold),
};

export const things = {
  tree,
  warmTree,
  cherry,
  youngTree,
  orange,
  bush,
  blossom,
  bamboo,
  willow,
  stone,
  hay,
  lamp,
  lantern,
  well,
  flowers,
  tuft,
  daisies,
} as const;

export const placed = ({ shapes }: Thing, x: number, y: number, size = 1) => at(x, y, shapes, size);
