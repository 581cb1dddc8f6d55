import { at, circle, outline, oval, type Pictures, path, picture } from './draw.ts';
import { type Point, soft } from './ground/land.ts';
import { crown, land } from './ground/things.ts';

/** What lies on land that nobody has cleared yet: mud, stones and brambles. Much of it is seen at once, so it is quiet. */

const mud = { rim: '#6b845a', ground: '#8f8f65', light: '#9d9a6e', dark: '#777c5c' };

const rock = { fill: '#9b9a98', light: '#bdb5a6', shade: '#7d7f8c', edge: '#68676f' };

/** A patch of mud that keeps to its square of cells, with soft and uneven edges. */
function patch(side: number): string {
  const layer = (size: number, lower: number, fill: string) => {
    const points = Array.from({ length: 16 }, (_, i): Point => {
      const turn = (i * Math.PI) / 8;
      const [x, y] = [Math.cos(turn), Math.sin(turn)];
      const far = (size * (i % 2 ? 0.97 : 0.9 + 0.06 * Math.sin(i * 2.4))) / (Math.abs(x) + Math.abs(y)) ** 0.86;
      return [Math.round((side / 2) * (1 + x * far)), Math.round(side * 0.75 + (side / 4) * y * far + lower)];
    });
    return path(soft(points), fill);
  };
  return layer(0.95, 0, mud.rim) + layer(0.9, 2, mud.ground);
}

const stone = (x: number, y: number, wide: number, high: number, moss = false) =>
  at(
    x,
    y,
    path(
      `M${-wide} 0Q${-wide * 1.1} ${-high * 0.7} ${-wide * 0.4} ${-high}Q${wide * 0.4} ${-high * 1.15} ${wide * 0.85} ${-high * 0.6}Q${wide * 1.2} ${-high * 0.1} ${wide * 0.9} 2Q0 ${high * 0.22} ${-wide} 0Z`,
      rock.fill,
      outline(3.5, rock.edge),
    ) +
      path(
        `M${wide * 0.25} ${-high * 0.95}Q${wide * 0.3} ${-high * 0.4} ${wide * 0.1} ${high * 0.05}Q${wide * 0.6} ${high * 0.08} ${wide * 0.88} 0Q${wide * 1.1} ${-high * 0.2} ${wide * 0.82} ${-high * 0.58}Z`,
        rock.shade,
      ) +
      path(
        `M${-wide * 0.7} ${-high * 0.5}Q${-wide * 0.55} ${-high * 0.8} ${-wide * 0.2} ${-high * 0.86}`,
        'none',
        outline(4, rock.light),
      ) +
      (moss
        ? path(
            `M${-wide * 0.42} ${-high}Q${wide * 0.4} ${-high * 1.15} ${wide * 0.7} ${-high * 0.7}Q${wide * 0.3} ${-high * 0.62} ${wide * 0.1} ${-high * 0.74}Q${-wide * 0.2} ${-high * 0.6} ${-wide * 0.42} ${-high}Z`,
            land.leafLight,
          )
        : ''),
  );

const blades = (x: number, y: number, size = 1) =>
  at(
    x,
    y,
    path(
      'M-12 0Q-13 -16 -20 -24M-4 0Q-5 -20 -8 -34M4 0Q5 -18 8 -30M11 0Q13 -12 21 -20',
      'none',
      outline(6, land.leafDark),
    ) +
      path(
        'M-12 0Q-13 -16 -20 -24M-4 0Q-5 -20 -8 -34M4 0Q5 -18 8 -30M11 0Q13 -12 21 -20',
        'none',
        outline(3, land.leafLight),
      ),
    size,
  );

const stones = picture(
  360,
  360,
  patch(360),
  path(
    'M104 246Q150 226 196 232Q214 242 172 250Q140 264 112 260Q88 256 104 246ZM232 290Q264 276 292 282Q296 292 262 300Q228 304 232 290Z',
    mud.light,
  ),
  oval(194, 290, 78, 20, mud.dark),
  stone(156, 266, 24, 28),
  stone(228, 274, 28, 32, true),
  stone(186, 290, 38, 46, true),
  stone(238, 300, 15, 14),
  stone(146, 302, 17, 15),
  stone(92, 274, 12, 10),
  blades(118, 262, 0.8),
  blades(262, 286, 0.8),
  blades(200, 324, 0.7),
);

/** The same land elsewhere: fewer, larger stones beside a pool of rain. */
const pool = picture(
  360,
  360,
  patch(360),
  oval(212, 292, 84, 26, mud.dark),
  oval(126, 272, 58, 24, land.waterDark),
  oval(126, 275, 51, 19, land.water),
  path('M98 272Q112 266 130 268M120 282H146', 'none', outline(3, land.waterLight)),
  stone(238, 262, 32, 40),
  stone(206, 292, 46, 70, true),
  stone(258, 302, 24, 22),
  stone(170, 306, 14, 12),
  stone(78, 268, 12, 11),
  blades(84, 290, 0.8),
  blades(152, 256, 0.9),
  blades(284, 284, 0.8),
  blades(226, 326, 0.7),
);

const bramble = (d: string) => path(d, 'none', outline(6, '#7b6a45')) + path(d, 'none', outline(3, '#a58f60'));

const thicket = picture(
  240,
  240,
  patch(240),
  oval(126, 198, 66, 16, mud.dark),
  at(84, 182, crown(-24, 32, land.leaf, land.leafLight, land.leafDark)),
  at(156, 188, crown(-26, 34, '#8a9c54', '#a5b565', land.leaf)),
  at(118, 206, crown(-24, 32, land.leaf, land.leafLight, land.leafDark)),
  bramble('M52 194Q70 150 104 168'),
  bramble('M142 206Q164 160 194 186'),
  [
    [96, 172],
    [124, 188],
    [146, 166],
    [170, 180],
    [110, 200],
  ]
    .map(([x = 0, y = 0]) => circle(x, y, 4, land.rose))
    .join(''),
  blades(46, 200, 0.7),
  blades(192, 200, 0.7),
);

const wood = outline(3.5, land.woodDark);

/** A thicket around the stump of a tree, with its trunk beside it. */
const stump = picture(
  240,
  240,
  patch(240),
  oval(124, 200, 70, 17, mud.dark),
  at(150, 178, crown(-26, 34, '#8a9c54', '#a5b565', land.leaf)),
  at(78, 190, crown(-20, 27, land.leaf, land.leafLight, land.leafDark)),
  path('M94 206L98 170Q118 178 136 170L142 206Q118 218 94 206Z', land.wood, wood),
  oval(117, 170, 20, 9, '#c9a272', wood),
  oval(117, 170, 9, 4, 'none', outline(2, land.wood)),
  path('M150 216L188 196Q198 200 196 210L158 230Q146 228 150 216Z', land.wood, wood),
  oval(154, 223, 7, 8, '#c9a272', wood),
  bramble('M50 200Q64 160 92 172'),
  [
    [66, 172],
    [160, 146],
    [178, 160],
    [140, 152],
  ]
    .map(([x = 0, y = 0]) => circle(x, y, 4, land.rose))
    .join(''),
  blades(84, 214, 0.7),
  blades(196, 192, 0.7),
);

export default {
  'building/mud_stones.png': stones,
  'building/mud_pool.png': pool,
  'building/mud_thicket.png': thicket,
  'building/mud_stump.png': stump,
} satisfies Pictures;
