import {
  button,
  color,
  column,
  inside,
  item,
  label,
  layers,
  list,
  panel,
  plate,
  pressArea,
  Show,
  space,
  ui,
} from '../../kit/index.ts';
import { picture } from './picture.ts';

const { width } = inside;
const SLOT = 180;

/** The height of the furnace, which stands on the box with the materials. */
const TALL = 566;

/** Empty, or with a material that a tap takes out again. */
const slot = layers({ width: SLOT, height: SLOT }, [
  plate('', 'cell'),
  item('Item', { size: SLOT }),
  { type: 'Image', name: 'Null', skin: ui('plus'), width: 64, height: 64, visible: false },
  { type: 'Image', name: 'Sub', skin: ui('minus'), x: SLOT - 48, y: 0, width: 48, height: 48 },
  pressArea('Button_List_1'),
]);

const product = column({ width: 128, height: 156, gap: 4 }, [
  item('Item', { size: 112, press: 'Button_List_3' }),
  label('Label', { bold: true, fontSize: 27, align: 'center', fits: [`Text.${Show.productChance} 31.67`] }),
]);

const material = column({ height: 156, gap: 4 }, [
  picture('Button_List_2', 112),
  label('Label', { bold: true, fontSize: 27, align: 'center', fits: ['999/99.9K'] }),
]);

const heading = { look: 'title', textId: Show.inTheFurnace, align: 'center', height: 48 } as const;

/** What goes in. Below the materials and the button lies what may come out. */
const furnace = layers({ name: 'NeedItem', width, height: 1360 }, [
  { type: 'Image', skin: 'resources/image/backdrop/furnace.png', x: 0, y: 0, width, height: TALL },
  layers({ x: space.l, y: space.m, width: width - 2 * space.l, height: 48 }, [
    label('BgLabel', { ...heading, stroke: 8, strokeColor: color.cream }),
    label('Label', heading),
  ]),
  list(
    'List_1',
    { sideways: true, columns: 3, gap: space.m, fit: true, anchorX: 0.5, x: width / 2, y: 136, height: SLOT },
    slot,
  ),
  column({ name: 'Prob', ground: 'cell', x: 0, y: 1112, width, height: 248, pad: [space.l, 12], gap: space.s }, [
    label('Title', { bold: true, textId: Show.whatMayComeOut }),
    label('Hint', { textId: Show.furnaceEmpty, x: space.l, y: 56, width: width - 2 * space.l }),
    list('List_3', { sideways: true, columns: 4, gap: space.m, width: width - 2 * space.l, height: 172 }, product),
  ]),
]);

export default panel({ titles: ['TextCombination.CombinationCfg.nameId'], town: true }, [
  layers({ name: 'Main', width, height: 1360 }, [
    layers({ name: 'Goods', ground: 'wood', x: 0, y: TALL - space.xl, width, height: 620 }, []),
    list(
      'List_2',
      {
        columns: 5,
        centred: true,
        gap: space.m,
        x: space.m,
        y: TALL + space.m,
        width: width - 2 * space.m,
        height: 344,
      },
      material,
    ),
    { ...furnace, x: 0, y: 0 },
    layers({ ground: 'cell', x: 236, y: 328, width: 200, height: 72 }, []),
    label('NeedCount', { look: 'title', align: 'center', fits: ['99/99'], x: 244, y: 336, width: 184 }),
    pressArea('RepeatTTS', { x: 0, y: 320, width, height: 88, layout: undefined, visible: false }),
    pressArea('ProbButton', { x: 0, y: 1112, width, height: 248, layout: undefined, visible: false }),
    button('SynthesisBtn', { color: 'jade', textId: Show.makeIt, width: width - 2 * space.l, x: space.l, y: 1004 }),
  ]),
]);
