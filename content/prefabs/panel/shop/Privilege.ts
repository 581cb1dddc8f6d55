import {
  button,
  column,
  edges,
  found,
  inside,
  type LabelOptions,
  label,
  lamp,
  layers,
  list,
  type Part,
  page,
  plate,
  ribbonTitle,
  roundButton,
  row,
  Show,
  space,
  touch,
  ui,
} from '../../kit/index.ts';
import { framedHead } from '../../kit/player.ts';

const inner = inside.width - 2 * space.l;

/** One of either list: a small picture and a few words. */
const benefit = (height: number, options: LabelOptions): Part =>
  layers({ height }, [label('RewardItem', { ...options, height })]);

const HEAD = 176;

/** The player in the frame that the card lends, with the presents of each day in its chat bubble. */
const wearer = layers({ width: inner, height: HEAD }, [
  ...framedHead(0, 0, HEAD),
  { type: 'Image', name: 'Bubble', skin: ui('chat'), slice: [32, 32, 24, 24], x: 192, y: 0, width: 432, height: HEAD },
  label('DailyText', { look: 'small', textId: Show.everyDay, bold: true, x: 228, y: 14, width: 376 }),
  list(
    'List_Daily',
    { gap: 0, x: 228, y: 56, width: 376, height: 104 },
    benefit(52, { bold: true, fits: ['Hourglass Sand +30m', '沙漏沙 +30分'] }),
  ),
]);

const card = column({ height: 672, pad: [space.l, space.l], gap: space.s }, [
  plate('CardBg', 'cell'),
  row({ width: inner, height: 72, gap: space.m }, [
    { type: 'Image', name: 'ImageIcon', width: 72, height: 72 },
    layers({ width: 300, height: 72 }, [
      { type: 'Image', name: 'Image_2', width: 300, height: 72 },
      label('Title', {
        bold: true,
        align: 'center',
        fits: [Show.lotusCard, Show.phoenixCard],
        height: 60,
        width: 268,
      }),
    ]),
    row({ name: 'Bottom_2', ground: 'trough', height: 48, pad: [space.m, 0], gap: space.s }, [
      { type: 'Image', skin: ui('clock'), width: 32, height: 31 },
      label('Label', { look: 'small', align: 'center', fits: ['30d', '30天'] }),
    ]),
  ]),
  wearer,
  column({ width: inner, pad: [space.m, 6], gap: 8 }, [
    label('PrivilegeText', { look: 'small', textId: Show.privilegeCards, bold: true }),
    list(
      'List_Privilege',
      { columns: 2, width: inner - 2 * space.m, height: 4 * 47, gap: 0 },
      benefit(47, {
        look: 'small',
        fits: [
          `Text.${Show.moreHelpToGive} 2`,
          `Text.${Show.moreHelpToAsk} 2`,
          `Text.${Show.moreWarehouseRoom} 300`,
          `Text.${Show.moreFreeRefreshes} 5`,
          `Text.${Show.moreEnergyToGive} 3`,
          `Text.${Show.moreEnergyToGet} 3`,
          'Phoenix Feather',
        ],
      }),
    ),
  ]),
  layers({ width: inner, height: touch + space.m, align: 'end' }, [
    button('Button_Buy', { color: 'gold', width: inner, fits: ['Buy for $648', '¥648购买'] }),
    row({ name: 'Box_Status', ground: 'jade', width: inner, height: 72, pad: [space.l, 0], gap: space.m }, [
      label('LabelStatus', { look: 'sign', textId: Show.privilegeTimeLeft, align: 'right', width: 280 }),
      label('LabelTime', { look: 'sign', fits: ['29d 23h', '29天23小时'] }),
    ]),
  ]),
  found('Button_Buy_Touch', { layout: edges }),
]);

/** The cards for money, one below the other. */
export default page([
  column({ ...inside, gap: space.l }, [
    row({ gap: space.s, height: touch }, [
      roundButton('CloseButton', 'back'),
      ribbonTitle('Title', Show.privilegeCards, { height: 80 }),
      lamp,
    ]),
    layers({ name: 'Box' }, [list('List', { gap: space.m }, card)]),
  ]),
]);
