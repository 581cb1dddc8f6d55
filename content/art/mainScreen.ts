import { at, box, circle, color, emoji, icon, line, outline, type Pictures, path, picture } from './draw.ts';
import { roundButton } from './glyphs.ts';

/** A picture with a smaller sign at its lower right corner. */
const marked = (name: string, sign: string) =>
  picture(96, 96, at(0, 0, emoji(name, 84)), circle(73, 73, 20, color.jade, outline(4)), sign);

/** What stands in the town can be moved anywhere. */
const arrange = picture(
  96,
  96,
  path(
    'M48 4L66 24H54V42H72V30L92 48L72 66V54H54V72H66L48 92L30 72H42V54H24V66L4 48L24 30V42H42V24H30Z',
    color.jade,
    outline(5),
  ),
);

/** Where the goods lie: a shed with a wide door. */
const warehouse = picture(
  96,
  96,
  box(12, 36, 72, 52, 4, '#ecd9b0', outline(5)),
  path('M4 40L48 8L92 40L86 48L48 22L10 48Z', '#d9614a', outline(5)),
  box(27, 50, 42, 38, 3, '#b98650', outline(4)),
  line('M29 52L67 86M67 52L29 86', 4, color.brownDark),
  box(40, 30, 16, 12, 4, color.brownDark),
);

const more = picture(
  96,
  96,
  ...[color.jade, color.gold, color.red, '#7cc4e8'].map((fill, i) =>
    at(i % 2 ? 52 : 10, i > 1 ? 52 : 10, box(0, 0, 34, 34, 9, fill, outline(5)) + line('M10 9H20', 5, '#ffffff99')),
  ),
);

/** The chest of the main task: closed, ready to be opened, and empty. */
const lid = (y: number, fill: string) =>
  path(`M10 ${y + 30}V${y + 18}Q10 ${y} 30 ${y}H66Q86 ${y} 86 ${y + 18}V${y + 30}Z`, fill, outline(5)) +
  line(`M26 ${y + 3}V${y + 28}M70 ${y + 3}V${y + 28}`, 6, color.gold);
const trunk = box(10, 46, 76, 40, 6, '#b98650', outline(5)) + line('M26 50V82M70 50V82', 6, color.gold);
const bolt = box(39, 40, 18, 20, 5, color.gold, outline(4)) + circle(48, 50, 3, color.brownDark);
const open = path('M12 46L18 20H78L84 46Z', '#6b4a2c', outline(5)) + lid(2, '#a4703f');

const chests = {
  chest: picture(96, 96, trunk, lid(16, '#c9955a'), bolt),
  chest_full: picture(
    96,
    96,
    open,
    at(24, 14, emoji('glowing-star', 48)),
    at(8, 26, emoji('coin', 30)),
    at(58, 26, emoji('gem-stone', 30)),
    trunk,
  ),
  chest_empty: picture(96, 96, open, trunk),
};

const pictures = {
  backpack: icon('backpack'),
  festival: icon('party-popper'),
  more,
  mail: icon('closed-mailbox-with-raised-flag'),
  warehouse,
  album: picture(96, 96, emoji('open-book', 96), at(17, 23, emoji('lollipop', 32))),
  settings: icon('gear'),
  gift_code: icon('red-envelope'),
  invite: icon('megaphone'),
  contact: icon('telephone-receiver'),
  story: icon('performing-arts'),
  second_craft: icon('graduation-cap'),
  limited: marked('wrapped-gift', line('M73 62V73L80 78', 5, color.white)),
  visits: icon('waving-hand'),
  arrange,
  build: marked('house', line('M73 62V84M62 73H84', 6, color.white)),
  // Whoever plays by sight can go on by ear, and back.
  by_sight: roundButton('cream', 'ear', color.brown),
  by_ear: roundButton('cream', 'eye', color.brown),
  ...chests,
};

export default Object.fromEntries(
  Object.entries(pictures).map(([name, drawn]) => [`main/${name}.png`, drawn]),
) satisfies Pictures;
