import {
  across,
  dialog,
  found,
  inside,
  item,
  label,
  layers,
  list,
  type Part,
  roundButton,
  row,
  Show,
  space,
  touch,
} from '../../kit/index.ts';

const { width } = inside;
const OVER = -36;
const later = { layout: { centerX: 0, centerY: 0 }, visible: false } as const;

const present = item('Present', { size: 124, names: { count: 'Count' }, press: 'Button_List_3' });

/** What the places of a board bring; the screen makes the box as high as the list. The areas are those of its help button and of its title. */
export const rewards = (help: string, time: string): Part =>
  dialog({ name: 'Reward', close: 'CloseButton', width, lit: false, ...later }, [
    list(
      'List_4',
      { rows: 6, gap: space.s, fit: true },
      row({ ground: 'cell', height: 152, pad: [space.m, 0], gap: space.m }, [
        label('Label', { look: 'title', align: 'center', fits: ['51-100', '100+'], width: 120 }),
        list('List_3', { sideways: true, columns: 3, gap: 20, height: 124 }, present),
        // Beside a single present there is room for its name.
        label('Name', { fits: ['TextItem.ItemCfg.nameId'], x: 300, y: 57, width: 272 }),
      ]),
    ),
    layers({ name: 'Bottom_1', ground: 'title', height: 80, pad: [48, 0], align: 'start', ...across(width) }, [
      label('Title', { look: 'ribbon', textId: Show.presents, align: 'center', height: 72 }),
    ]),
    roundButton('QueryBtn_2', 'help', { x: -16, y: OVER }),
    found(help, { layout: { left: -16, top: OVER }, height: touch }),
    found(time, { layout: { left: touch, right: touch, top: OVER }, height: touch }),
  ]);
