import { at, circle, color, line, outline, oval, path, picture } from '../art/draw.ts';
import type { Part } from './skeleton.ts';

/** What the town's otter is made of, some 300 pixels high. */

const fur = '#c8935f';
const dark = '#a9744a';
const light = '#fdebcb';
const night = '#3a2a1e';
const rim = outline(5);

const both = (shape: (way: 1 | -1) => string) => shape(-1) + shape(1);

const eyes = (...shapes: string[]): Part => ({ joint: [56, 16], picture: picture(112, 32, ...shapes) });
const mouth = (...shapes: string[]): Part => ({ joint: [30, 12], picture: picture(60, 44, ...shapes) });

const leg: Part = {
  joint: [26, 10],
  picture: picture(
    60,
    48,
    path('M8 6H44V34H8Z', fur, rim),
    path('M6 43Q2 24 22 24H38Q57 26 57 43Z', dark, rim),
    line('M30 41V35M43 41V35', 3, color.brown),
  ),
};

export const body = {
  tail: {
    joint: [14, 74],
    picture: picture(
      116,
      96,
      path('M10 88Q4 58 34 58Q66 60 74 30Q80 6 98 6Q114 10 110 36Q102 86 50 92Z', dark, rim),
      line('M42 76Q78 74 90 44', 6, '#ffffff33'),
    ),
  },
  leg,
  arm: {
    joint: [22, 18],
    picture: picture(
      44,
      82,
      path('M6 18Q6 4 22 4Q38 4 38 18L40 58Q40 78 23 78Q5 78 5 58Z', fur, rim),
      path('M7 58Q7 75 23 75Q38 75 38 58Q22 50 7 58Z', dark),
      line('M18 74V67M28 74V67', 3, color.brown),
    ),
  },
  body: {
    joint: [74, 124],
    picture: picture(
      148,
      138,
      path('M34 14Q74 0 114 14Q142 48 138 100Q132 134 74 134Q16 134 10 100Q6 48 34 14Z', fur, rim),
      path('M42 34Q74 24 106 34Q120 62 116 98Q108 124 74 124Q40 124 32 98Q28 62 42 34Z', light),
      path('M26 14Q74 32 122 14L124 28Q104 46 74 76Q44 46 24 28Z', color.red, rim),
      [
        [52, 34],
        [74, 40],
        [96, 34],
        [74, 59],
      ]
        .map(([x = 0, y = 0]) => circle(x, y, 4, color.cream))
        .join(''),
    ),
  },
  head: {
    joint: [115, 160],
    picture: picture(
      230,
      168,
      both((way) => at(115, 46, circle(way * 82, 0, 19, fur, rim) + circle(way * 80, 3, 9, '#e0a58a'))),
      path('M115 10C176 10 212 46 212 92C212 142 172 162 115 162C58 162 18 142 18 92C18 46 54 10 115 10Z', fur, rim),
      path('M30 116Q56 84 96 92Q123 102 150 92Q184 84 201 112Q192 157 115 157Q44 157 30 116Z', light),
      oval(62, 114, 15, 9, color.red, { 'fill-opacity': 0.32 }),
      oval(182, 112, 13, 9, color.red, { 'fill-opacity': 0.32 }),
      path('M106 90Q123 80 140 90Q140 106 123 108Q106 106 106 90Z', night),
      oval(118, 91, 6, 3, '#ffffff88'),
      line('M44 128L22 132M46 138L28 146M194 126L214 128M190 137L206 144', 3.5, color.brown),
      line('M70 30Q90 20 108 20', 7, '#ffffff44'),
    ),
  },
  eyes: eyes(both((way) => at(56 + way * 42, 16, oval(0, 0, 9.5, 13, night) + circle(3, -5, 4, color.white)))),
  eyes_glad: eyes(both((way) => at(56 + way * 42, 16, line('M-12 6Q0 -14 12 6', 6, night)))),
  eyes_sad: {
    joint: [56, 32],
    picture: picture(
      112,
      48,
      both((way) => at(56 + way * 42, 32, line(`M-11 -2Q0 12 11 -2M${way * 12} -16L${way * -8} -25`, 5, night))),
    ),
  },
  mouth: mouth(line('M30 2V10M12 8Q20 20 30 10Q40 20 48 8', 5, color.brownDark)),
  mouth_glad: mouth(
    path('M10 8Q30 16 50 8Q48 40 30 40Q12 40 10 8Z', '#8f3b2e', outline(4.5, color.brownDark)),
    path('M19 31Q30 22 41 31Q38 38 30 38Q22 38 19 31Z', '#f08a73'),
  ),
  mouth_sad: mouth(line('M30 2V10M14 24Q22 12 30 16Q38 20 46 22', 5, color.brownDark)),
  leaf: {
    joint: [84, 50],
    picture: picture(
      168,
      66,
      line('M84 16Q84 4 96 5', 8, color.jadeDark),
      path(
        'M84 12C126 12 158 30 164 48Q152 62 136 52Q122 66 104 56Q86 68 66 57Q48 66 34 53Q16 62 4 48C10 30 42 12 84 12Z',
        color.jade,
        rim,
      ),
      line('M84 20V48M72 22Q54 30 42 46M96 22Q114 30 126 46', 4, color.jadeLight),
    ),
  },
} satisfies Record<string, Part>;

/** Its face under the leaf, as wide as 230 and as high as 200 pixels. */
export const portrait = (
  [
    [body.head, 115, 198],
    [body.eyes, 123, 108],
    [body.mouth, 123, 146],
    [body.leaf, 111, 70],
  ] as const
)
  .map(([{ joint, picture }, x, y]) => at(x - joint[0], y - joint[1], picture.shapes))
  .join('');
