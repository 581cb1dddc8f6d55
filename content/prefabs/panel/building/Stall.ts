import type { NodeSpec } from '../../../../src/engine/index.ts';
import {
  button,
  column,
  found,
  inside,
  label,
  layers,
  list,
  meadow,
  type Part,
  panel,
  row,
  Show,
  space,
  touch,
  ui,
} from '../../kit/index.ts';
import { withOverlays } from '../../kit/overlay.ts';
import { chooser, hotSale } from './stall/chooser.ts';
import { place } from './stall/stack.ts';

const { width } = inside;
const top = 176;
const OFFER = 104;
const SCENE = { y: top + OFFER + space.m, height: 664 };
const GOODS = 560;
const COUNTER = SCENE.y + SCENE.height + space.m;

/** Two columns: the keeper stands at her goods, and beside her what they bring, over the treasures. */
const left = { x: space.l, width: 440 };
const right = { x: left.x + left.width + space.m, width: 216 };
const keeper = { x: left.x, y: COUNTER - space.m - 490, width: left.width, height: 482 };
const collect = { x: right.x + 4, y: COUNTER - space.m - space.l - touch, width: right.width - 20 };

/** The title, with the nodes of two rims that its plain look leaves out. */
const title = (bar: NodeSpec): NodeSpec => {
  const words = {
    look: 'ribbon',
    textId: Show.marketStall,
    align: 'center',
    x: 48,
    y: 0,
    width: 384,
    height: 72,
  } as const;
  return {
    ...bar,
    nodes: [
      label('Title_Bg_2', { ...words, visible: false }),
      label('Title_Bg_1', { ...words, visible: false }),
      label('Title', words),
    ],
  };
};

/** The keeper, and what has been earned. */
const scene: readonly Part[] = [
  layers({ name: 'Place', ground: 'inset', x: space.l, width, ...SCENE }, [
    meadow(width, SCENE.height + 5, 300),
    { type: 'Image', skin: 'resources/image/building/stall_1.png', x: 296, y: 112, width: 372, height: 372 },
  ]),
  {
    type: 'Skeleton',
    name: 'Spine',
    source: 'resources/spine/keeper.skel',
    animation: 'Idle',
    scale: { x: 1.55, y: 1.55 },
    x: -64,
    y: COUNTER - space.m - 24 - 1.55 * 360,
    width: 372,
    height: 360,
  },
  { type: 'Button', name: 'SpineBtn', ...keeper },
  row(
    {
      name: 'Profit',
      ground: 'cell',
      x: 40,
      y: SCENE.y + space.m,
      width: 640,
      height: 96,
      pad: [space.l, 0],
      gap: space.m,
    },
    [
      layers({ name: 'Title', width: 196, height: 48 }, [label('Label', { bold: true, textId: Show.waitingAtStall })]),
      layers({ name: 'Frame', height: 56 }, [
        list(
          'List_2',
          { columns: 2, gap: space.m, fit: true, x: 0, y: 0, width: 380 },
          row({ ground: 'inset', height: 56, pad: [space.s, 0] }, [
            label('Label', {
              fits: ["<img src='resources/image/item/coin.png' width='30' height='30'/> 999.99K"],
              align: 'center',
            }),
          ]),
        ),
      ]),
    ],
  ),
  {
    type: 'Image',
    name: 'Money',
    skin: 'resources/image/sign/purse.png',
    width: 96,
    height: 96,
    anchorX: 0.5,
    anchorY: 0.5,
    x: right.x + right.width / 2 - 6,
    y: collect.y - 140,
  },
  button('GetBtn', { color: 'jade', textId: Show.collect, ...collect }),
];

const offer = row(
  {
    name: 'Discount',
    ground: 'jade',
    x: space.l,
    y: top,
    width,
    height: OFFER,
    pad: [space.l, 0],
    gap: space.m,
  },
  [
    { type: 'Image', name: 'Image', skin: ui('tab_synthesis_2'), width: 56, height: 56 },
    label('Label', { look: 'sign', lines: 2, fits: ['Text.SaleShopHotCfg.outsideText'] }),
    { type: 'Image', skin: ui('next'), width: 56, height: 56 },
  ],
);

const cell = [200, 260] as const;

const common = layers({ name: 'Common', ground: 'brown', ...left, y: COUNTER, height: GOODS }, [
  list(
    'List_1',
    { columns: 2, fit: true, gap: space.m, x: 12, y: 12, width: 416 },
    layers({ width: cell[0], height: cell[1] }, place('Button_List_1', cell, 144)),
  ),
  found('moneyButton', {
    ...collect,
    x: collect.x - left.x,
    y: collect.y - COUNTER,
    height: touch,
  }),
]);

const special = column(
  {
    name: 'Special',
    ground: 'jade',
    ...right,
    y: COUNTER,
    height: GOODS,
    pad: [8, space.m],
    gap: space.m,
  },
  [
    layers({ name: 'Frame', height: 56 }, [
      label('Label', { look: 'sign', textId: Show.treasuresTab, align: 'center' }),
    ]),
    layers({ height: GOODS - 104 }, place('SpecialBtn', [200, GOODS - 104], 176)),
  ],
);

const page = panel({ titles: [Show.marketStall], help: true }, []);
const nodes = page.nodes?.map((node) => (node.name === 'Title' ? title(node) : node));

export default withOverlays({ ...page, nodes }, [
  ...scene,
  offer,
  { type: 'Button', name: 'OpenHotBtn', x: space.l, y: top, width, height: OFFER },
  common,
  special,
  chooser,
  hotSale,
]);
