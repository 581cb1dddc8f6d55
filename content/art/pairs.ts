import { at, box, circle, color, emoji, line, outline, oval, type Pictures, path, picture } from './draw.ts';

/** The cards of the matching game: ten things of the kitchen and the festival, each on a colour of its own. */

const width = 160;
const height = 196;
const rim = outline(5);

const card = (ground: string, edge: string, ...shapes: string[]) =>
  picture(
    width,
    height,
    box(3, 3, width - 6, height - 6, 24, color.cream, rim),
    box(14, 14, width - 28, height - 28, 16, ground, outline(3, edge)),
    ...shapes,
  );

/** A thing of 120 × 120 in the middle of its card. */
const middle = (...shapes: string[]) => at(20, 38, shapes.join(''));

const steam = (x: number) => line(`M${x} 22Q${x - 8} 14 ${x} 7Q${x + 8} 0 ${x} -8`, 5, '#b9a98a');

const basket = (y: number) =>
  box(10, y, 100, 32, 8, '#e8c27c', rim) +
  line([26, 42, 58, 74, 90].map((x) => `M${x} ${y + 6}V${y + 26}`).join(''), 4, '#c99a4e');

const steamer =
  [38, 60, 82].map(steam).join('') +
  basket(80) +
  basket(50) +
  path('M6 50Q8 28 60 28Q112 28 114 50Z', '#f3d79b', rim) +
  box(50, 20, 20, 12, 5, color.brownLight, outline(4));

const ladle =
  line('M100 6Q88 18 72 62', 15, color.brown) +
  line('M100 6Q88 18 72 62', 6, '#e0b57c') +
  path('M8 66H96Q94 112 52 112Q10 112 8 66Z', '#a9b7bd', rim) +
  oval(52, 66, 44, 13, '#f2a33a', outline(5)) +
  line('M22 84Q26 98 40 104', 6, '#dfe8ea');

const whisk =
  path('M50 4H70V52H50Z', color.brownLight, rim) +
  path('M60 50Q14 74 32 104Q44 122 60 122Q76 122 88 104Q106 74 60 50Z', 'none', outline(10)) +
  path('M60 50Q14 74 32 104Q44 122 60 122Q76 122 88 104Q106 74 60 50Z', 'none', outline(4.5, '#d5dde0')) +
  path('M60 50Q40 84 50 116M60 50Q80 84 70 116M60 50V120', 'none', outline(10)) +
  path('M60 50Q40 84 50 116M60 50Q80 84 70 116M60 50V120', 'none', outline(4.5, '#d5dde0'));

const faces = {
  10801: card('#fdeac3', '#e9cf93', middle(steamer)),
  10802: card('#dff0e0', '#b3d6bd', middle(ladle)),
  10803: card('#fbdcd2', '#eab5a5', middle(emoji('chopsticks', 120))),
  10804: card('#d8ecf5', '#a9cfe0', middle(emoji('bowl-with-spoon', 120))),
  10805: card('#e9e2f6', '#c7b9e4', middle(emoji('teapot', 120))),
  10806: card('#fff3b8', '#e6d27c', middle(whisk)),
  10807: card('#fde0b8', '#e9bd83', middle(emoji('red-paper-lantern', 120))),
  10808: card('#f9dbe6', '#e6aec2', middle(emoji('folding-hand-fan', 120))),
  10809: card('#d3eee8', '#9dd0c5', middle(emoji('drum', 120))),
  10810: card('#d7e6fb', '#a6c2ea', middle(emoji('kite', 120))),
};

/** The otter's paw. */
const paw =
  path('M0 -10Q22 -10 32 12Q38 34 16 34Q6 30 0 30Q-6 30 -16 34Q-38 34 -32 12Q-22 -10 0 -10Z', color.cream) +
  [
    [-38, -10, -24],
    [-15, -32, -8],
    [15, -32, 8],
    [38, -10, 24],
  ]
    .map(([x = 0, y = 0, turn = 0]) => at(x, y, oval(0, 0, 11, 15, color.cream), 1, turn))
    .join('');

const back = picture(
  width,
  height,
  box(3, 3, width - 6, height - 6, 24, color.cream, rim),
  box(14, 14, width - 28, height - 28, 16, color.jade, outline(4, color.jadeDark)),
  ...[32, width - 32].flatMap((x) => [32, height - 32].map((y) => circle(x, y, 6, color.gold))),
  circle(width / 2, height / 2, 58, color.jadeLight),
  at(width / 2, height / 2 + 4, paw),
);

export default Object.fromEntries(
  Object.entries({ back, ...faces }).map(([name, drawn]) => [`game/pairs/${name}.png`, drawn]),
) satisfies Pictures;
