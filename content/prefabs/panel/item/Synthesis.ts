import {
  button,
  column,
  ground,
  inside,
  item,
  label,
  layers,
  list,
  panel,
  row,
  Show,
  space,
  tabs,
  ui,
} from '../../kit/index.ts';
import { picture } from './picture.ts';

const { width } = inside;
const inner = width - 2 * space.m;
const HEIGHT = 184;
const TITLE = 160;

const recipe = layers({ height: HEIGHT }, [
  { type: 'Image', name: 'Bg', skin: ui('recipe'), slice: ground.cell.slice, height: HEIGHT },
  {
    type: 'Image',
    name: 'Select',
    skin: ground.selected.skin,
    slice: ground.selected.slice,
    height: HEIGHT,
    visible: false,
  },
  { type: 'Button', name: 'Button_List_2', height: HEIGHT },
  row({ height: HEIGHT, pad: [space.m, 0], gap: space.m }, [
    item('Item', { size: 160, press: 'Button_Recipe' }),
    column({ gap: 4 }, [
      label('Name', { look: 'title', fits: ['TextCombination.CombinationCfg.nameId'] }),
      label('Limit', {
        fits: [`Text.${Show.madeToday} 99 99`, `Text.${Show.madeThisWeek} 99 99`, `Text.${Show.madeInAll} 99 99`],
      }),
    ]),
  ]),
]);

const need = column({ width: 144, height: 148, gap: 4 }, [
  picture('Button_List_3', 104),
  label('Label', { bold: true, fontSize: 24, align: 'center', fits: ['999.9K/999.9K'] }),
]);

export default panel(
  { titles: [`Text.${Show.workshopTitle} Keepsakes`, `Text.${Show.workshopTitle} 纪念品`], help: true, town: true },
  [
    column({ gap: space.m }, [
      tabs('List_1', ['Text.CombinationTabCfg.tabNameId'], { sideways: true, columns: 2, gap: space.m, width }, 56),
      column({ name: 'Bg_2', ground: 'wood', height: 1256, pad: space.m, gap: space.m }, [
        list('List_2', { gap: space.s, width: inner }, recipe),
        layers({ name: 'NeedItem', ground: 'cell', height: 192 }, [
          label('Title', {
            look: 'title',
            align: 'center',
            lines: 2,
            textId: Show.furnaceNeeds,
            x: space.m,
            y: 46,
            width: TITLE,
          }),
          list(
            'List_3',
            {
              sideways: true,
              columns: 3,
              gap: space.s,
              fit: true,
              anchorX: 0.5,
              x: (inner + TITLE) / 2,
              y: 20,
              height: 148,
            },
            need,
          ),
        ]),
        button('SynthesisBtn', { color: 'jade', fits: [Show.makeIt, Show.toFurnace], width: inner }),
      ]),
    ]),
  ],
);
