import { box, circle, color, outline, type Picture, type Pictures, picture } from './draw.ts';

/** The colours of the seven qualities, from common to unique, as texts show them too. */
const qualities = ['#9ee380', '#9fcfec', '#cb8ef1', '#eaaf54', '#dc5e3c', '#f89dc2', '#d0d1fd'];

const side = 120;

/** The frame counts its quality in pearls, for those who can't tell the colours apart. */
const frame = (fill: string, quality: number): Picture => {
  const pearl = (i: number) => circle(side / 2 + (i - (quality - 1) / 2) * 13, 9, 5, color.white, outline(2.5));
  return picture(
    side,
    side,
    box(5, 5, side - 10, side - 10, 24, 'none', outline(10)),
    box(5, 5, side - 10, side - 10, 24, 'none', outline(5, fill)),
    ...Array.from({ length: quality }, (_, i) => pearl(i)),
  );
};

/** The colour of a quality, paled by the cream below it. */
const pale = { 'fill-opacity': 0.62 };

const background = (fill: string) =>
  picture(
    side,
    side,
    box(4, 4, side - 8, side - 8, 24, color.cream),
    box(4, 4, side - 8, side - 8, 24, fill, pale),
    box(6, 6, side - 12, side - 12, 22, 'none', outline(4, fill)),
    box(6, 6, side - 12, side - 12, 22, 'none', { ...outline(4, '#1e2a44'), 'stroke-opacity': 0.3 }),
  );

export default Object.fromEntries(
  qualities.flatMap((fill, i) => [
    [`UI/gydiban/frame_${i + 1}.png`, frame(fill, i + 1)],
    [`UI/gydiban/background_${i + 1}.png`, background(fill)],
  ]),
) satisfies Pictures;
