import {
  color,
  column,
  label,
  layers,
  list,
  type Part,
  panel,
  pressArea,
  row,
  Show,
  size,
  space,
  tabs,
  touch,
  ui,
} from '../../kit/index.ts';
import { staffCard, stars } from '../../kit/staff.ts';

/** A box to tick; the screen shows the mark, "Image". */
const filter = (place: number, textId: number) =>
  row({ name: `Box_${place}`, height: touch, gap: space.s }, [
    layers({ ground: 'field', width: 60, height: 60 }, [
      { type: 'Image', name: 'Image', skin: ui('check'), width: 48, height: 48 },
    ]),
    label('Label', { textId, look: 'small' }),
    pressArea(`SelectBtn_${place}`),
  ]);

const width = 250;
/** Four rows fill the list of a usual phone. */
const height = 294;

/** The card can get its next star. An arrow alone already marks all else that can be done for it. */
const starUp: Part = {
  type: 'Image',
  name: 'Upgrade',
  skin: ui('star'),
  width: 52,
  height: 52,
  x: width - 66,
  y: 64,
  nodes: [{ type: 'Image', skin: ui('plus'), width: 28, height: 28, x: 28, y: 26 }],
};

const card = layers({ width, height: height + 14 }, [
  staffCard('Card', { width, height, band: 92, x: 0, y: 14 }, [
    // On the frame it hides nobody's hair.
    { type: 'Image', name: 'Badge', anchorX: 1, scale: { x: 0.8, y: 0.8 }, x: width - 34, y: -12 },
    { type: 'Image', name: 'Lock', skin: ui('lock'), width: 48, height: 48, x: width - 62, y: 14 },
    row({ name: 'Level', ground: 'trough', x: 12, y: height - 128, width: 112, height: 36, pad: [space.s, 0] }, [
      label('Label', {
        look: 'small',
        fontSize: size.tight,
        color: color.ink,
        fits: [`Text.${Show.level} 100`],
        align: 'center',
      }),
    ]),
    stars('Star', 32, { x: (width - 192) / 2, y: height - 90 }),
    starUp,
  ]),
  pressArea('Button_List_2'),
]);

/** Everybody who works in town, and who may yet come. */
export default panel({ title: Show.staff, help: true, lit: true }, [
  row({ gap: space.m }, [
    column({ width: 128 }, [
      tabs('List_1', [Show.staffByScore, Show.staffByLevel, Show.staffByStars]),
      { type: 'Node' },
    ]),
    column({ name: 'List', gap: space.m }, [
      row({ ground: 'panel', height: touch + 8, pad: [space.m, 0, 8], gap: space.s }, [
        filter(1, Show.onYourTeam),
        filter(2, Show.stillToCome),
      ]),
      { ...list('List_2', { columns: 2, gap: space.m }, card), spaceY: 2 } as Part,
    ]),
  ]),
]);
