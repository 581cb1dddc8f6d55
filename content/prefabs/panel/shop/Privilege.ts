import {
  button,
  column,
  inside,
  label,
  layers,
  list,
  type Part,
  page,
  plate,
  pressArea,
  ribbonTitle,
  roundButton,
  row,
  space,
  type TextId,
  touch,
  ui,
} from '../../kit/index.ts';

const inner = inside.width - 2 * space.l;

const mark = (name: string): Part => ({ type: 'Image', name, width: 36, height: 36 });

/** What the card brings or grants, below a heading with the card's mark. */
const heading = (name: string, sign: string, textId: TextId): Part =>
  row({ width: inner, height: 36, gap: space.s }, [mark(sign), label(name, { textId, fontSize: 27, bold: true })]);

/** A line of either list; it may hold a small picture. */
const line = (lineHeight: number, fits: readonly TextId[]): Part =>
  layers({ height: lineHeight }, [label('RewardItem', { look: 'small', fits, height: lineHeight })]);

const card = column({ height: 664, pad: [space.l, 20], gap: space.s }, [
  plate('CardBg', 'cell'),
  row({ width: inner, height: 76, gap: space.m }, [
    { type: 'Image', name: 'ImageIcon', width: 72, height: 72 },
    layers({ width: 300, height: 72 }, [
      { type: 'Image', name: 'Image_2', width: 300, height: 72 },
      label('Title', {
        bold: true,
        align: 'center',
        fits: [76823, 76824],
        height: 60,
        width: 164,
      }),
    ]),
    row({ name: 'Bottom_2', ground: 'trough', height: 48, pad: [space.m, 0], gap: space.s }, [
      { type: 'Image', skin: ui('clock'), width: 32, height: 31 },
      label('Label', { look: 'small', align: 'center', fits: ['30d', '30天'] }),
    ]),
  ]),
  heading('DailyText', 'ImageIcon_1_1', 10826),
  list(
    'List_Daily',
    { columns: 2, width: inner, height: 40, gap: 4 },
    line(40, ['Hourglass Sand +30m', '沙漏沙 +30分']),
  ),
  heading('PrivilegeText', 'ImageIcon_1_1_1', 10825),
  list(
    'List_Privilege',
    { width: inner, height: 296, gap: 0 },
    line(37, ['Text.PrivilegeFunctionCfg.textId', 'Head frame: Phoenix Feathers']),
  ),
  layers({ width: inner, height: touch }, [
    button('Button_Buy', { color: 'gold', width: inner, fits: ['$648 Buy', '¥648 购买'] }),
    row({ name: 'Box_Status', ground: 'jade', width: inner, height: 72, pad: [space.l, 0], gap: space.m }, [
      label('LabelStatus', { textId: 10828, align: 'right', width: 280 }),
      label('LabelTime', { bold: true, fits: ['29d 23h', '29天23小时'] }),
    ]),
  ]),
  pressArea('Button_Buy_Touch', { visible: false }),
]);

/** The cards for money, one below the other. */
export default page([
  column({ ...inside, gap: space.l }, [
    row({ gap: space.s, height: touch }, [
      roundButton('CloseButton', 'back'),
      ribbonTitle('Title', 10825, { height: 80 }),
      { type: 'Node', width: touch, height: touch },
    ]),
    layers({ name: 'Box' }, [list('List', { gap: space.m }, card)]),
  ]),
]);
