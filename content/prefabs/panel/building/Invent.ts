import {
  button,
  color,
  inside,
  label,
  layers,
  list,
  meadow,
  type Part,
  panel,
  plateOf,
  pressArea,
  progress,
  row,
  Show,
  space,
  touch,
  ui,
} from '../../kit/index.ts';

/** A way out of the studio, in a box of its own for the sign of news. */
const way = (box: string, name: string, textId: number, color: 'cream' | 'gold' = 'cream'): Part =>
  row({ name: box }, [button(name, { textId, color, wide: true })]);

const HERO = 420;

/** The legs under the picture of the craft. */
const easel: Part = {
  type: 'Shape',
  x: 0,
  y: 0,
  drawings: [50, 144].map((x) => ({ rect: [x, 260, 12, 40], radius: 4, fill: color.brown })),
};

/** The studio in its garden, the craft at a glance, and where it leads. */
const craft = layers({ name: 'InventInfo', ground: 'cell', height: HERO }, [
  meadow(inside.width, HERO, 210),
  { type: 'Image', skin: 'resources/image/building/willow.png', x: 466, y: 66, width: 196, height: 196 },
  { type: 'Image', name: 'House', x: 236, y: 8, width: 304, height: 304 },
  easel,
  { type: 'Image', name: 'Icon', x: 33, y: 110, width: 140, height: 168 },
  label('Name', { look: 'large', fontSize: 42, fits: ['Text.RoleCareer.nameId'], x: space.l, y: 14, width: 400 }),
  label('Label', { bold: true, fits: [`Text.${Show.atLevel} 12`], x: space.l, y: 66, width: 300 }),
  row({ x: space.l, y: HERO - touch - space.l, width: inside.width - 2 * space.l, gap: space.m }, [
    way('FirstOpen', 'FirstBtn', Show.firstMakers),
    way('Album', 'AlbumBtn', Show.openAlbum),
    way('Level', 'UpBtn', Show.school, 'gold'),
  ]),
]);

const ROW = 134;
const PICTURE = 112;

/** How much room there is between a recipe's picture and its state. */
const WORDS = inside.width - 2 * space.m - PICTURE - 56 - 2 * space.m;

/** A recipe: known, or what is still missing for it. */
const recipe = layers({ height: ROW }, [
  plateOf('cell'),
  { ...plateOf('selected'), name: 'Next', visible: false },
  row({ height: ROW - 4, pad: [space.m, 0], gap: space.m }, [
    layers({ name: 'Item', width: PICTURE, height: PICTURE }, [
      { type: 'Image', name: 'Bg', width: PICTURE, height: PICTURE },
      { type: 'Image', name: 'Icon', width: 100, height: 100 },
    ]),
    layers({ height: ROW - 4 }, [
      label('Name', { bold: true, fits: ['TextItem.ItemCfg.nameId'], y: 7, width: WORDS }),
      label('Need', {
        look: 'small',
        fits: [Show.readyToResearch, `Text.${Show.lessonPointsNeeded} Sugar 1200`, 'Sugar Boiling 1200/1200'],
        y: 47,
        width: WORDS,
      }),
      progress('Bar', { y: 89, width: WORDS, height: 28 }),
    ]),
    { type: 'Image', name: 'State', skin: ui('lock'), width: 56, height: 56 },
  ]),
  pressArea('Button_List_5'),
]);

/** The studio of a craft: what it can make by now, and what comes next. */
export default panel({ titles: ['TextBuilding.1006', 'TextBuilding.1007'], gap: space.l }, [
  craft,
  label('Title_1', { look: 'sky', align: 'center', textId: Show.recipes }),
  list('List_5', { gap: space.s }, recipe),
]);
