import {
  arrange,
  found,
  label,
  layers,
  list,
  type Part,
  panel,
  plate,
  pressArea,
  row,
  Show,
  samples,
  screen,
  size,
  space,
  touch,
  ui,
} from '../../kit/index.ts';
import { explanation } from './explanation.ts';
import { details } from './goodsDetails.ts';
import { dailyReward, news, thanks } from './goodsOverlays.ts';
import { neighbours } from './neighbours.ts';
import { signButton } from './signButton.ts';

const WIDTH = 159;
const HEIGHT = 200;
const GAP = 12;

/** Who asks, in their place. */
const guest = { x: 2, y: -4, width: 146, height: 188 } as const;

/** One of the eight places for orders: who asks for what, how far the order is, and when the next one comes. */
const slot = layers({ width: WIDTH, height: HEIGHT }, [
  plate('Frame', 'due', { visible: false, layout: { left: -3, right: -3, top: -3, bottom: -3 } }),
  plate('Bg', 'cell', { layout: { left: 6, right: 6, top: 6, bottom: 6 } }),
  { type: 'Image', name: 'headIcon', ...guest },
  // It hides the guest's hands, and is as quiet as the place itself.
  {
    type: 'Shape',
    name: 'UI_sp_panel_sybt',
    drawings: [{ rect: [13, HEIGHT - 51, WIDTH - 26, 38], radius: 12, fill: '#fffef2' }],
    visible: false,
  },
  { type: 'Image', name: 'GoodsBg', width: 62, height: 62, x: WIDTH - 66, y: 92 },
  { type: 'Image', name: 'Goods', width: 52, height: 52, x: WIDTH - 61, y: 97 },
  label('refreshLabel', {
    look: 'small',
    // A clock stands before the time.
    fontSize: size.tight,
    fits: ['719:59'],
    align: 'center',
    layout: { left: 14, right: 14, bottom: 15 },
    height: 36,
    visible: false,
  }),
  label('unlockLabel', {
    look: 'small',
    lines: 3,
    fits: [`Text.${Show.fromLevel} 100`],
    align: 'center',
    layout: { left: 16, right: 16, centerY: 0 },
    visible: false,
  }),
  { type: 'Image', name: 'finish', skin: ui('clock'), width: 52, height: 52, x: 2, y: 2, visible: false },
  { type: 'Image', name: 'Logo', skin: ui('check'), width: 48, height: 48, layout: { right: 4, top: 4 } },
  pressArea('Button_List_Order'),
]);

/** The day's task and its reward. */
const task: Part = layers({ name: 'DailyReward', ground: 'inset', width: 200, height: 96 }, [
  row({ pad: space.s, gap: space.s }, [
    layers({ width: 80, height: 80 }, [
      { type: 'Image', name: 'Bg', width: 80, height: 80 },
      { type: 'Image', name: 'Icon', width: 64, height: 64 },
      label('Num', { look: 'count', fits: samples.count, align: 'right', x: 0, y: 48, width: 80 }),
    ]),
    layers({ name: 'Number', height: 48 }, [label('Label', { fits: ['10/10'], align: 'center' })]),
  ]),
  pressArea('DailyBtn'),
]);

/** How many orders can still be handed over today; the player can add some. */
const left: Part = layers({ name: 'OrderCount', ground: 'inset', width: 360, height: 96 }, [
  row({ pad: [space.l, space.s], gap: space.s }, [
    label('Lable', { fits: [`Text.${Show.deliveriesToday} 50 50`] }),
    { type: 'Image', skin: ui('plus'), width: 48, height: 48 },
  ]),
  pressArea('OrderCountBtn'),
]);

const orders = {
  ...panel({ title: Show.townOrders, help: true }, [
    row({ gap: GAP }, [
      task,
      left,
      signButton('NpcPageBtn', 'resources/image/sign/favour.png'),
      // The day's task pays the same rewards.
      { ...signButton('Button_DailyReward', 'resources/image/sign/prize.png'), x: 0, y: 0, visible: false },
    ]),
    list('List_Order', { columns: 4, rows: 2, gap: GAP }, slot),
    details,
  ]),
  name: 'Order',
};

export default arrange(
  layers({ width: screen.width, height: screen.height }, [
    orders,
    found('QueryBtn_A11y', {
      x: screen.width - space.l - touch,
      y: screen.top,
      width: touch,
      height: touch,
    }),
    neighbours,
    explanation(
      [Show.favour, Show.ordersFilled, Show.visits],
      [Show.whatFavourMeans, Show.whatOrdersMean, Show.whatVisitsMean],
    ),
    dailyReward,
    news,
    thanks,
  ]),
);
