import { at, box, circle, color, emoji, line, outline, type Pictures, path, picture } from './draw.ts';
import { garland, houses, lantern, sky } from './street.ts';

/** What the draws are about. It hangs from its upper edge, about which it swings. */
const [width, height] = [276, 480];
const middle = width / 2;

const cord = line(`M${middle} 0V76`, 8, color.brown);
const bow = at(middle - 54, 34, emoji('ribbon', 108));

/** A basket full of presents, hung up by its handle. */
const basket = picture(
  width,
  height,
  cord,
  path('M52 300Q46 110 138 108Q230 110 224 300', 'none', outline(26, color.brown)),
  path('M52 300Q46 110 138 108Q230 110 224 300', 'none', outline(14, '#d9a566')),
  at(48, 196, emoji('wrapped-gift', 104)),
  at(126, 184, emoji('blossom', 92)),
  at(96, 214, emoji('cookie', 84)),
  at(160, 226, emoji('hibiscus', 78)),
  path('M30 296H246L222 420Q218 440 196 440H80Q58 440 54 420Z', '#d9a566', outline(8)),
  line('M46 340H230M54 384H222', 6, '#a8763a'),
  ...[-72, -36, 0, 36, 72].map((x) => line(`M${middle + x} 304L${middle + x * 0.82} 432`, 6, '#a8763a')),
  box(20, 284, 236, 34, 16, '#e8bb80', outline(8)),
  bow,
);

/** A lantern with a slip of paper, on which the riddle stands. */
const riddle = picture(
  width,
  height,
  at(middle, 0, lantern(0, 0, 2.9, undefined, false)),
  at(middle, 268, box(-46, 0, 92, 190, 12, color.cream, outline(7))),
  line(`M${middle} 250V276`, 6, color.brown),
  circle(middle, 288, 7, color.gold, outline(4)),
  // A question, drawn in lines because pictures know no fonts.
  line('M112 342Q112 316 138 316Q166 316 164 342Q162 360 138 370V388', 14, color.red),
  circle(middle, 420, 9, color.red),
);

/** The street on the evening of a lottery. */
const street = picture(
  736,
  224,
  sky(736, 224),
  at(0, 0, houses(736 / 0.6, 380), 0.6),
  garland([-60, 20], [368, 16], 56, 5),
  garland([368, 16], [796, 20], 56, 5),
  line('M0 2H736M0 222H736', 4, color.brown),
);

export default {
  'lottery/street.png': street,
  'lottery/basket.png': basket,
  'lottery/riddle.png': riddle,
} satisfies Pictures;
