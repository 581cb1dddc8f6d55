import { at, box, circle, color, emoji, flat, inked, line, outline, oval, path, shape } from '../draw.ts';

/** What a person carries, some 100 high; the hand holds it at (0, 0). */
const held = (name: string, size = 100, turn = 0, x = -0.5, y = -0.72) =>
  at(0, 0, shape('g', flat, at(size * x, size * y, emoji(name, size))), 1, turn);

const ladle = inked(
  4.5,
  line('M0 24V-74', 13, color.brown) +
    line('M0 24V-74', 6, '#d9a45f') +
    path('M-28 -92H28Q26 -58 0 -58Q-26 -58 -28 -92Z', '#cfd6d6') +
    oval(0, -92, 28, 8, '#eef2ef'),
);

const wok = inked(
  4.5,
  line('M0 20L22 -34', 14, color.brown) +
    line('M0 20L22 -34', 7, '#b98550') +
    path('M-44 -62H92Q82 -16 24 -16Q-34 -16 -44 -62Z', '#59616b') +
    oval(24, -62, 68, 15, '#77818c'),
);

const flames = at(-20, -134, shape('g', flat, emoji('fire', 88)));

const pan = inked(
  4.5,
  line('M0 18V-26', 15, color.brown) +
    line('M0 18V-26', 8, '#b98550') +
    circle(0, -68, 44, '#59616b') +
    circle(0, -68, 33, '#f4c56a', { 'stroke-width': 3 }) +
    path('M-16 -78Q-4 -90 12 -84', 'none', outline(5, '#ffffff88')),
);

const oar = inked(
  4.5,
  line('M0 96V-96', 13, color.brown) +
    line('M0 96V-96', 6, '#d9a45f') +
    path('M-15 -84H15L19 -154Q0 -170 -19 -154Z', '#d9a45f'),
);

const bamboo = inked(
  4,
  line('M0 92V-150', 21, color.brown) +
    line('M0 92V-150', 13, color.jadeLight) +
    path('M-10 -106H10M-10 -50H10M-10 40H10', 'none') +
    path('M6 -112Q48 -150 62 -116Q36 -96 6 -112ZM-6 -124Q-40 -168 -58 -136Q-38 -110 -6 -124Z', color.jade),
);

const lantern = inked(
  4.5,
  line('M0 0V-30Q0 -42 18 -42H40V-22', 8, color.brownDark) +
    path('M16 -22H64Q82 12 64 46H16Q-2 12 16 -22Z', '#ffd873') +
    path('M40 -22V46M24 -22Q14 12 24 46M56 -22Q66 12 56 46', 'none', { 'stroke-width': 3, 'stroke-opacity': 0.5 }) +
    box(22, -30, 36, 10, 4, color.red) +
    box(22, 44, 36, 10, 4, color.red) +
    line('M40 56V74', 5, color.gold),
);

const glow = circle(40, 12, 62, '#ffe48c', { 'fill-opacity': 0.35 });

const boxes = inked(
  4.5,
  box(-36, -62, 72, 46, 9, '#d98d4f') +
    box(-36, -100, 72, 42, 9, '#efb877') +
    path('M0 -100V-16', 'none', outline(7, color.red)) +
    path('M-18 -102Q0 -128 18 -102', 'none'),
);

const steamer = inked(
  4.5,
  box(-44, -44, 88, 36, 10, '#e3b56f') +
    path('M-44 -26H44', 'none', { 'stroke-width': 3 }) +
    [-24, 2, 26]
      .map(
        (x) =>
          path(`M${x - 20} -44Q${x - 18} -74 ${x} -76Q${x + 18} -74 ${x + 20} -44Z`, color.white) +
          path(`M${x} -74v10M${x - 6} -72l-3 9M${x + 6} -72l3 9`, 'none', { 'stroke-width': 2.5 }),
      )
      .join(''),
);

const spyglass = inked(
  4,
  at(
    0,
    0,
    box(-11, -46, 22, 66, 6, '#b4503a') +
      box(-15, -94, 30, 50, 6, color.gold) +
      box(-17, -104, 34, 13, 5, color.goldLight),
    1,
    24,
  ),
);

const drum = inked(
  4.5,
  path('M-48 -82V-26Q-46 -4 0 -4Q46 -4 48 -26V-82Z', color.red) +
    path('M-48 -70L-30 -8L-10 -66L10 -4L30 -66L46 -18', 'none', outline(4, color.goldLight)) +
    oval(0, -82, 48, 17, '#fff0cf') +
    line('M-14 -84L34 -128', 10, color.brown) +
    line('M-14 -84L34 -128', 5, '#d9a45f') +
    circle(-16, -84, 8, '#d9a45f'),
);

const kite = inked(
  4,
  line('M0 0Q-6 -20 -6 -34', 3, color.brown) +
    path('M-6 -154L44 -98L-6 -34L-56 -98Z', '#e0604a') +
    path('M-6 -154L44 -98H-56Z', color.goldLight) +
    path('M-6 -154V-34M-56 -98H44', 'none', { 'stroke-width': 3 }) +
    circle(-6, -98, 12, color.white, { 'stroke-width': 3 }),
);

const letter = inked(
  4.5,
  box(-48, -78, 96, 64, 8, color.white) +
    path('M-46 -74L0 -38L46 -74', 'none') +
    circle(0, -40, 11, color.red, { 'stroke-width': 3 }),
);

const ears = [-34, -17, 0, 17, 34];

const rice = inked(
  3.5,
  ears.map((x) => path(`M0 20Q${x * 0.3} -40 ${x} -84`, 'none', outline(6, '#b98a35'))).join('') +
    ears
      .flatMap((x) =>
        [0, 1, 2, 3].map((i) => at(x * (1 + i * 0.16), -70 - i * 13, oval(0, 0, 7.5, 11, color.goldLight), 1, x * 0.9)),
      )
      .join('') +
    path('M-16 -10L16 -10L12 8H-12Z', color.red),
);

const osmanthus = inked(
  3.5,
  path('M-58 -58Q-44 -100 0 -104Q44 -100 58 -58L0 0Z', '#fff3cf') +
    path('M0 0L-30 -88M0 0L0 -104M0 0L30 -88', 'none', { 'stroke-width': 3, 'stroke-opacity': 0.5 }) +
    [
      [-24, -70],
      [-8, -80],
      [8, -64],
      [24, -76],
      [-4, -58],
    ]
      .map(([x = 0, y = 0]) => circle(x, y, 7, color.gold, { 'stroke-width': 2 }))
      .join('') +
    line('M0 0V20', 9, color.brown),
);

const bunch =
  shape(
    'g',
    flat,
    at(-52, -104, emoji('tulip', 70), 1, -14) +
      at(2, -114, emoji('tulip', 70), 1, 12) +
      at(-40, -118, emoji('blossom', 62)) +
      at(-8, -80, emoji('sunflower', 46)) +
      at(-44, -74, emoji('cherry-blossom', 44)),
  ) + inked(4.5, path('M-34 -42H34L12 26H-12Z', color.cream) + line('M-19 0H19', 7, color.red));

const sesame = inked(
  4.5,
  path('M-38 -68Q-48 -6 -24 2H24Q48 -6 38 -68Z', '#c77b4e') +
    oval(0, -70, 38, 12, '#efe3c6') +
    [
      [-18, -72],
      [-4, -68],
      [8, -74],
      [20, -69],
    ]
      .map(([x = 0, y = 0]) => oval(x, y, 4, 2.4, '#43332c', flat))
      .join('') +
    box(-20, -44, 40, 28, 6, color.cream, { 'stroke-width': 3 }) +
    [
      [-8, -34],
      [4, -28],
      [10, -36],
    ]
      .map(([x = 0, y = 0]) => oval(x, y, 4, 2.6, '#43332c', flat))
      .join(''),
);

export const things = {
  ladle,
  wok,
  'wok on fire': flames + wok,
  pan,
  oar,
  bamboo,
  lantern: glow + lantern,
  boxes,
  steamer,
  spyglass,
  kite,
  'osmanthus fan': osmanthus,
  flowers: bunch,
  sesame,
  abacus: held('abacus', 108, 0, -0.5, -0.88),
  ginger: held('ginger-root', 96),
  rice,
  ledger: held('ledger', 104, 0, -0.5, -0.86),
  chestnuts: held('chestnut', 94, 0, -0.5, -0.86),
  book: held('open-book', 112, 0, -0.5, -0.84),
  scissors: held('scissors', 88, 200, -0.5, -0.3),
  honey: held('honey-pot', 100, 0, -0.5, -0.92),
  letter,
  tea: held('teapot', 108, 0, -0.5, -0.94),
  hammer: held('hammer', 104, 0, -0.3, -0.62),
  drum,
  key: held('old-key', 100, 90, -0.66, -0.34),
  bowl: held('steaming-bowl', 98),
  skewer: held('dango', 92, 0, -0.3, -0.7),
};

export type Thing = keyof typeof things;
