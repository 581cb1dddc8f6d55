import {
  button,
  column,
  inside,
  label,
  layers,
  list,
  type Part,
  panel,
  plateOf,
  pressArea,
  progress,
  row,
  Show,
  size,
  space,
  ui,
} from '../../kit/index.ts';

/** A way out of the studio, in a box of its own for the sign of news. */
const way = (box: string, name: string, textId: number, color: 'cream' | 'gold' = 'cream'): Part =>
  row({ name: box }, [button(name, { textId, color, wide: true })]);

/** The craft at a glance, and where it leads. */
const craft = column({ name: 'InventInfo', ground: 'jade', pad: space.l, gap: space.l }, [
  row({ gap: space.l, height: 168 }, [
    { type: 'Image', name: 'Icon', width: 140, height: 168 },
    column({ gap: space.s, pack: 'center' }, [
      label('Name', { look: 'sign', fontSize: size.large, fits: ['Text.RoleCareer.nameId'] }),
      label('Label', { look: 'sign', fits: [`Text.${Show.atLevel} 12`] }),
    ]),
  ]),
  row({ gap: space.m }, [
    way('FirstOpen', 'FirstBtn', Show.firstMakers),
    way('Album', 'AlbumBtn', Show.openAlbum),
    way('Level', 'UpBtn', Show.school, 'gold'),
  ]),
]);

const ROW = 148;
const PICTURE = 120;

/** How much room there is between a recipe's picture and its state. */
const WORDS = inside.width - 2 * space.m - PICTURE - 56 - 2 * space.m;

/** A recipe: known, or what is still missing for it. */
const recipe = layers({ height: ROW }, [
  plateOf('cell'),
  { ...plateOf('selected'), name: 'Next', visible: false },
  row({ height: ROW, pad: [space.m, 0], gap: space.m }, [
    layers({ name: 'Item', width: PICTURE, height: PICTURE }, [
      { type: 'Image', name: 'Bg', width: PICTURE, height: PICTURE },
      { type: 'Image', name: 'Icon', width: 100, height: 100 },
    ]),
    layers({ height: ROW }, [
      label('Name', { bold: true, fits: ['TextItem.ItemCfg.nameId'], y: 14, width: WORDS }),
      label('Need', {
        look: 'small',
        fits: [Show.readyToResearch, `Text.${Show.lessonPointsNeeded} Sugar 1200`, 'Sugar Boiling 1200/1200'],
        y: 54,
        width: WORDS,
      }),
      progress('Bar', { y: 98, width: WORDS, height: 28 }),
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
