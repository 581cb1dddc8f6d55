import {
  amount,
  button,
  column,
  item,
  label,
  layers,
  list,
  panel,
  paragraph,
  pressArea,
  progress,
  redDot,
  roundButton,
  row,
  samples,
  scrolling,
  space,
  tabs,
} from '../../content/prefabs/kit/index.ts';

/** A friend in a list: the whole row can be pressed, and has two buttons of its own. */
const friend = row({ name: 'Friend', ground: 'cell', height: 136, pad: space.m, gap: space.m }, [
  item('Head', { size: 104, fits: samples.level }),
  column({ gap: space.s }, [
    label('Name', { fits: samples.player, bold: true }),
    label('Login', { look: 'small', fits: ['3小时前来过', 'Here 3 hours ago'] }),
  ]),
  pressArea('Button_List_2'),
  roundButton('Button_List_2_Send', 'plus'),
]);

/** A screen with every part of the kit, to look at and to measure. */
export default panel({ titles: ['我的好朋友', 'All of my good friends'], help: true, gap: space.m }, [
  row({ gap: space.m }, [amount('Currency'), amount('Energy'), progress('Progress', { value: 0.6 })]),
  row({ gap: space.m }, [
    tabs('List_1', ['推荐好友', 'New Friends']),
    column({ name: 'Main', gap: space.m }, [
      layers('News', [
        scrolling(
          'TextPanel',
          paragraph('Des', {
            fits: ['今天的小吃街特别热闹，灯笼都亮了。'.repeat(8), 'The street is busy today. '.repeat(12)],
          }),
          { height: 180 },
        ),
        redDot('RedPoint', { visible: true }),
      ]),
      list('List_2', {}, friend),
      row({ gap: space.m }, [
        button('SendAllBtn', { fits: ['全部赠送', 'Send to all'], wide: true }),
        button('ReceiveAllBtn', { color: 'jade', fits: ['全部领取', 'Collect all'], wide: true }),
      ]),
    ]),
  ]),
]);
