import { at, emoji, type Picture, type Pictures, picture } from './draw.ts';

const SIZE = 128;
/** From one gem to the next, as a share of its width. */
const STEP = 0.5;

/** Gems piled up: how many lie in each row, from the top one down. */
function heap(...rows: readonly number[]): Picture {
  const widest = Math.max(...rows);
  const gem = Math.min(116, SIZE / (1 + STEP * (widest - 1)));
  const step = STEP * gem;
  const rise = 0.42 * gem;
  const top = (SIZE - gem - rise * (rows.length - 1)) / 2;
  const gems = rows.flatMap((count, row) =>
    Array.from({ length: count }, (_, i) =>
      at((SIZE - gem) / 2 + (i - (count - 1) / 2) * step, top + row * rise, emoji('gem-stone', gem)),
    ),
  );
  return picture(SIZE, SIZE, ...gems);
}

/** The more money, the more gems. */
export default {
  'offer/gems_1.png': heap(1),
  'offer/gems_2.png': heap(2),
  'offer/gems_3.png': heap(1, 2),
  'offer/gems_4.png': heap(2, 3),
  'offer/gems_5.png': heap(1, 2, 3),
  'offer/gems_6.png': heap(2, 3, 4),
} satisfies Pictures;
