import {
  button,
  column,
  item,
  label,
  layers,
  list,
  type Part,
  panel,
  pressArea,
  progress,
  row,
  space,
  tabs,
  touch,
  ui,
} from '../../kit/index.ts';

const inner = 484;
const BUTTON = 168;

const reward = layers({ width: 96, height: 96 }, [
  item('', { size: 96, names: { icon: 'Item', count: 'Value' } }),
  pressArea('ItemInfoBtn'),
]);

/** How far the player is, and the button that collects the reward. */
const state = (name: string): Part =>
  row({ name, width: inner, height: touch, gap: space.m }, [
    column({ height: touch, gap: 4 }, [
      label('Process', { look: 'small', align: 'center', fits: ['1280.55/1280', 'Text.10735'] }),
      progress('ProgressBar'),
    ]),
    button('Button', {
      color: name === 'Type1' ? 'jade' : 'cream',
      gray: name === 'Type2',
      width: BUTTON,
      textId: 10721,
    }),
  ]);

const tier = column({ ground: 'cell', height: 272, pad: [space.m, 14], gap: 10 }, [
  label('Name', { bold: true, fits: ['Text.10720 1280', 'Text.10869 1280'] }),
  list('List_3', { sideways: true, columns: 4, gap: space.m, width: inner, height: 96 }, reward),
  layers({ width: inner, height: touch }, [
    row({ name: 'Type0', width: inner, height: touch, gap: space.s, pack: 'start' }, [
      { type: 'Image', skin: ui('check'), width: 48, height: 48 },
      label('Label', { textId: 10735, width: 300 }),
    ]),
    state('Type1'),
    state('Type2'),
  ]),
  pressArea('Button_List_2', { visible: false }),
]);

/** Rewards for what was topped up while the activity runs. */
export default panel({ titles: [10719] }, [
  row({ gap: space.m, align: 'start' }, [
    tabs('List_1', [10790]),
    column({ gap: space.m }, [
      row({ name: 'Time', ground: 'trough', height: 56, pad: [space.m, 0], gap: space.s }, [
        { type: 'Image', skin: ui('clock'), width: 32, height: 31 },
        label('Label', { look: 'small', fits: ['Time left: 29d 23h', '剩余时间：29天23小时'] }),
      ]),
      layers('Bg_2', [list('List_2', { gap: space.m }, tier)]),
    ]),
  ]),
]);
