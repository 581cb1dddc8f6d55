import {
  button,
  column,
  edges,
  found,
  item,
  label,
  layers,
  list,
  panel,
  plate,
  pressArea,
  progress,
  row,
  Show,
  space,
  touch,
  ui,
} from '../../kit/index.ts';
import { host } from './counter.ts';

const BUTTON = 168;
const ITEM = 160;

const reward = layers({ width: ITEM, height: ITEM }, [
  item('', { size: ITEM, names: { icon: 'Item', count: 'Value' } }),
  pressArea('ItemInfoBtn'),
]);

/** How far the player is. */
const progressOf = layers({ height: touch }, [
  progress('ProgressBar', { height: 52 }),
  label('Process', { bold: true, align: 'center', fits: ['1280.55/1280', `Text.${Show.alreadyDone}`] }),
]);

const collect = button('Button', { color: 'jade', width: BUTTON, textId: Show.collectGift });

const tier = row({ ground: 'cell', height: 208, pad: [space.l, 0], gap: space.l }, [
  plate('Next', 'selected', { visible: false }),
  plate('Lit', 'due', { visible: false }),
  list('List_3', { sideways: true, columns: 1, gap: space.m, width: ITEM, height: ITEM }, reward),
  column({}, [
    label('Name', { look: 'title', fits: [`Text.${Show.topUpYuan} 1280`, `Text.${Show.topUpDollars} 1280`] }),
    layers({ height: touch }, [
      row({ name: 'Type0', height: touch, gap: space.s }, [
        { type: 'Image', skin: ui('check'), width: 48, height: 48 },
        label('Label', { textId: Show.alreadyDone }),
      ]),
      ...['Type1', 'Type2'].map((name) => row({ name, height: touch, gap: space.m }, [progressOf, collect])),
    ]),
  ]),
  found('Button_List_2', { layout: edges }),
]);

/** There is one activity so far, so it needs no bar of tabs. */
const heading = row({ height: 64, gap: space.s }, [
  { type: 'Image', name: 'Tab', width: 56, height: 56 },
  label('Name', { look: 'title', fits: [Show.topUps] }),
  pressArea('Button_List_1'),
]);

/** Rewards for what was topped up while the activity runs. */
export default panel({ title: Show.topUpRewards, town: true }, [
  host('abacus', [
    list('List_1', { x: 208, y: 36, width: 272, height: 64 }, heading),
    row({ name: 'Time', ground: 'trough', x: 208, y: 116, width: 424, height: 56, pad: [space.m, 0], gap: space.s }, [
      { type: 'Image', skin: ui('clock'), width: 32, height: 31 },
      label('Label', { look: 'small', fits: ['Time left: 29d 23h', '剩余时间：29天23小时'] }),
    ]),
  ]),
  layers('Bg_2', [list('List_2', { gap: space.m }, tier)]),
]);
