import {
  button,
  edges,
  found,
  item,
  label,
  layers,
  list,
  type Part,
  plate,
  pressArea,
  row,
  space,
  type TextId,
  touch,
  ui,
} from '../../kit/index.ts';

const reward = layers({ width: 104, height: 104 }, [item('', { size: 104 }), pressArea('Button_List_1')]);

/** A level with its rewards, and the button that collects them. */
export const step = (fits: readonly TextId[]): Part =>
  layers({ height: 136 }, [
    plate('', 'cell'),
    plate('Next', 'selected', { visible: false }),
    plate('Lit', 'due', { visible: false }),
    row({ height: 136, pad: [space.l, 0], gap: space.m }, [
      row({ ground: 'inset', height: 64, pad: [space.m, 0] }, [
        label('Level', { look: 'title', align: 'center', fits }),
      ]),
      list('List_1', { sideways: true, columns: 2, gap: space.m, width: 2 * 104 + space.m, height: 104 }, reward),
      layers({ width: 168, height: touch }, [
        button('Button_List_2', { color: 'gold', textId: 10040, width: 168 }),
        { type: 'Image', name: 'Lock', skin: ui('lock'), x: 104, y: 16, width: 56, height: 56 },
        label('Got', { textId: 10432, align: 'center', width: 168, height: touch }),
      ]),
    ]),
    // Beside a single reward there is room for its name.
    label('Name', {
      look: 'small',
      lines: 2,
      fits: ['Town Vouchers', '小镇礼券'],
      width: 116,
      layout: { right: 204, centerY: 0 },
    }),
    found('LevelBtn4A11y', { layout: edges }),
  ]);
