import { box, circle, outline, oval, path } from '../draw.ts';
import { type Area, type Piece, type Point, piece, spot, straight } from './land.ts';
import { land } from './things.ts';

/** Places along a line, about `step` cells apart, with how far along each lies. */
function along([u0, v0, u1, v1]: Area, step: number): (readonly [u: number, v: number])[] {
  const count = Math.round(Math.hypot(u1 - u0, v1 - v0) / step);
  return Array.from({ length: count + 1 }, (_, i) => [u0 + ((u1 - u0) * i) / count, v0 + ((v1 - v0) * i) / count]);
}

/** A low hedge of bushes that have grown together. */
export function hedge(way: Area): Piece {
  const points = along(way, 0.36).map(([u, v]) => spot(u, v, 9));
  const bushes = (r: number, fill: string) =>
    points.map(([x, y], i) => circle(x, y - (i % 2) * 2, r + (i % 3), fill)).join('');
  const strand = (wide: number, up: number, fill: string, right = 0) =>
    path(
      straight(
        points.map(([x, y]): Point => [x + right, y - up]),
        '',
      ),
      'none',
      outline(wide, fill),
    );
  return piece(
    points,
    strand(20, -9, land.shade, 6) +
      bushes(15, land.rim) +
      bushes(12, land.leafDark) +
      strand(17, 3, land.leaf) +
      strand(5, 8, land.leafLight, -2),
    34,
  );
}

/** A low fence of wood, length by length, so that trees may stand before and behind it. */
export const fence = (way: Area): Piece[] =>
  along(way, 0.8).flatMap(([u, v], i, posts) => {
    const [s, t] = posts[i + 1] ?? [u, v];
    const rail = (z: number) => {
      const wood = straight([spot(u, v, z), spot(s, t, z)], '');
      return path(wood, 'none', outline(7, land.woodDark)) + path(wood, 'none', outline(3, '#c39a63'));
    };
    const post = straight([spot(u, v), spot(u, v, 26)], '');
    return piece(
      [spot(u, v), spot(u, v, 26), spot(s, t)],
      rail(10) + rail(20) + path(post, 'none', outline(9, land.woodDark)) + path(post, 'none', outline(5, '#b98f5b')),
      10,
    );
  });

/** The north gate: two pillars and a tiled roof over the market road. */
export function gate(u0: number, u1: number, v: number): Piece {
  const pillar = (u: number) => {
    const way = straight([spot(u, v), spot(u, v, 128)], '');
    const foot = straight([spot(u, v), spot(u, v, 14)], '');
    return (
      path(way, 'none', outline(19, '#8e4a38')) +
      path(way, 'none', outline(12, '#c9705a')) +
      path(foot, 'none', outline(28, land.stoneDark)) +
      path(foot, 'none', outline(21, land.stone))
    );
  };
  const lantern = (u: number) => {
    const [x, y] = spot(u, v, 96);
    return (
      path(`M${x} ${y}v34`, 'none', outline(3, land.woodDark)) +
      oval(x, y + 18, 12, 11, '#e0705a', outline(3, '#8e4a38')) +
      box(x - 5, y + 5, 10, 4, 2, land.gold)
    );
  };
  const beam = (z: number, high: number, fill: string) =>
    path(
      straight([spot(u0 - 0.3, v, z), spot(u1 + 0.3, v, z), spot(u1 + 0.3, v, z + high), spot(u0 - 0.3, v, z + high)]),
      fill,
      outline(4, land.woodDark),
    );
  const roof = (from: number, to: number, z: number, high: number) => {
    const [a, b, c, d] = [
      spot(from, v + 0.35, z),
      spot(to, v + 0.35, z),
      spot(to - 0.5, v, z + high),
      spot(from + 0.5, v, z + high),
    ];
    const [x, y] = [(a[0] + b[0]) / 2, (a[1] + b[1]) / 2 + 9];
    const ribs = Array.from({ length: 9 }, (_, i) => {
      const t = (i + 1) / 10;
      const mix = (p: Point, q: Point): Point => [p[0] + (q[0] - p[0]) * t, p[1] + (q[1] - p[1]) * t];
      const low = mix(a, b);
      return `M${low[0]} ${low[1] + 14 * t * (1 - t)}L${mix(d, c).join(' ')}`;
    }).join('');
    return (
      path(
        `M${a.join(' ')}Q${x} ${y} ${b.join(' ')}L${c.join(' ')}L${d.join(' ')}Z`,
        '#6f9c93',
        outline(5, '#4a6f69'),
      ) +
      path(ribs, 'none', outline(2.5, '#5c877f')) +
      path(straight([d, c], ''), 'none', outline(10, '#4a6f69')) +
      path(straight([d, c], ''), 'none', outline(5, land.gold))
    );
  };
  return piece(
    [spot(u0 - 1, v), spot(u1 + 1, v), spot(u0 - 1, v, 210), spot(u1 + 1, v, 210)],
    pillar(u0) +
      pillar(u1) +
      beam(96, 14, '#b98f5b') +
      beam(116, 30, '#f3e3b4') +
      lantern(u0 + 0.9) +
      lantern(u1 - 0.9) +
      roof(u0 - 0.8, u1 + 0.8, 162, 38),
    30,
  );
}
