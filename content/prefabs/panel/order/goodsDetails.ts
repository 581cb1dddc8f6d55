import {
  button,
  color,
  column,
  label,
  layers,
  list,
  meadow,
  nothingOnCard,
  type Part,
  pressArea,
  row,
  Show,
  space,
} from '../../kit/index.ts';

const width = 672;
/** The buttons reach beyond the box that hides with them. */
const rewards = 540;
const inner = 588;

/** The middles of the three buttons; a helped order moves its only one to the second place. */
const places = { replace: 52, help: 252, submit: 470 } as const;
const place = (x: number, width = 188) => ({ anchorX: 0.5, x, y: 222, width }) as const;

/** Who asks stands in the evening light, behind the counter with what is asked for. */
const SCENE = 344;
const person = { width: 300, height: 386 } as const;
const COUNTER = 306;

const thing = (press: string) =>
  row({ width: 184, height: 112, gap: space.s }, [
    {
      type: 'Image',
      name: 'iconBg',
      width: 104,
      height: 104,
      nodes: [{ type: 'Image', name: 'icon', width: 80, height: 80, layout: { centerX: 0, centerY: 0 } }],
    },
    label('num', { bold: true, fits: ['9999'] }),
    pressArea(press),
  ]);

const wood = { stroke: color.brown, strokeWidth: 4 } as const;

/** Its board reaches beyond the card. */
const counter: Part = {
  type: 'Shape',
  drawings: [
    { rect: [8, COUNTER, width - 16, 166], fill: color.sand },
    { rect: [8, COUNTER + 14, width - 16, 12], fill: '#e6d2a0' },
    { rect: [-10, COUNTER - 10, width + 20, 26], radius: 10, fill: '#e9bd85', ...wood },
  ],
};

/** The goods that are asked for, with the button over their picture. */
const goods: Part = layers({ name: 'OrderInfo', x: 0, y: 0, width, height: 478 }, [
  meadow(width, SCENE, 214),
  { type: 'Image', name: 'Person', ...person, x: width - person.width - 28, y: COUNTER + 12 - person.height },
  counter,
  column({ ground: 'cell', x: 28, y: 56, width: 324, height: 228 }, []),
  label('Desc', {
    look: 'small',
    lines: 3,
    valign: 'top',
    fits: ['TextItem.OrderMainBodyCfg.descId'],
    x: 52,
    y: 164,
    width: 276,
  }),
  row({ x: 16, y: COUNTER + 16, width: width - 32, height: 156, pad: [space.l, 6], gap: space.l }, [
    layers({ width: 140, height: 140 }, [
      {
        type: 'Image',
        name: 'Bg',
        width: 140,
        height: 140,
        nodes: [{ type: 'Image', name: 'icon', width: 116, height: 116, layout: { centerX: 0, centerY: 0 } }],
      },
      { type: 'Button', name: 'OrderBtn', width: 140, height: 140 },
    ]),
    column({ gap: space.s, pack: 'center' }, [
      label('Name', { look: 'title', fontSize: 42, fits: ['Savoury Skewer ×12'] }),
      label('require', { fits: [`Text.${Show.youHave} 999.99K`, `Text.${Show.helperBrought} Wandering_Cook`] }),
    ]),
  ]),
]);

/** What the order brings, and what can be done with it. */
const reward: Part = layers(
  { name: 'Reward', x: (width - inner) / 2 + 24, y: 486, width: rewards, height: 322, mouseThrough: false },
  [
    label('Title', { bold: true, textId: Show.reward, x: -24, y: 6, width: 300 }),
    list(
      'ListCurrency',
      { sideways: true, columns: 2, fit: true, gap: space.m, x: -24, y: 48, height: 112 },
      thing('CurrencyBtn'),
    ),
    list(
      'ListReward',
      { sideways: true, columns: 1, fit: true, gap: space.m, x: 376, y: 48, height: 112 },
      thing('IconBtn'),
    ),
    label('rewardLabel_1', {
      look: 'small',
      fits: [`Text.${Show.helpCallsLeft} 3 3`],
      align: 'center',
      x: -24,
      y: 172,
      width: inner,
    }),
    button('RefreshBtn', { textId: Show.swap, ...place(places.replace) }),
    button('FindHelpBtn', { fits: [Show.askForHelp, Show.alreadyAsked], ...place(places.help) }),
    button('submitBtn', { color: 'jade', fits: [Show.deliver, Show.collectGoods], ...place(places.submit, 224) }),
  ],
);

/** The chosen order. Between two orders the cat sleeps here. */
export const details: Part = layers({ name: 'Bg_2', ground: 'cell' }, [
  goods,
  label('Title', {
    look: 'title',
    lines: 2,
    fits: [`Text.${Show.orderOf} Postmaster_Yu`],
    x: 52,
    y: 70,
    width: 276,
  }),
  reward,
  nothingOnCard('Nothing', [Show.nextOrderComing, Show.noOrderYet], { x: 0, y: 0, width, height: 820 }),
]);
