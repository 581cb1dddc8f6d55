import { color, line, outline, oval, type Picture, path, picture } from '../draw.ts';

const tail = 'M124 56Q134 78 100 76Q74 76 60 74';

/** A cat asleep: where nobody works, and where there is nothing to show. `pen`: the width of its outlines. */
export const cat = (pen: number): Picture =>
  picture(
    140,
    84,
    path('M18 60Q14 18 66 16Q124 16 126 58Q126 78 70 78Q20 78 18 60Z', '#f2b266', outline(pen)),
    path('M64 17Q68 28 62 36M84 19Q90 30 84 40M102 27Q108 38 102 46', 'none', outline(6, '#d98f41')),
    path('M8 50L10 24L26 32Q34 28 42 32L58 26L60 52Q58 74 34 74Q10 74 8 50Z', '#f7c384', outline(pen)),
    line('M18 52Q23 57 28 52M40 52Q45 57 50 52', 0.8 * pen, color.brownDark),
    oval(34, 60, 4, 3, color.brownDark),
    path(tail, 'none', outline(14, color.brown)),
    path(tail, 'none', outline(14 - 1.4 * pen, '#f2b266')),
  );
