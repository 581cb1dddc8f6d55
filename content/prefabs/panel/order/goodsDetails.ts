import { button, column, label, layers, list, nothing, type Part, pressArea, row, space } from '../../kit/index.ts';

const inner = 588;
/** The buttons reach beyond the box that hides with them. */
const rewards = 540;

/** The middles of the three buttons; a helped order moves its only one to the second place. */
const places = { replace: 58, help: 234, submit: 444 } as const;
const place = (x: number, width = 164) => ({ anchorX: 0.5, x, y: 236, width }) as const;

/** Who asks stands on what is asked for, beside the words. */
const person = { width: 132, height: 170 } as const;
const words = inner - person.width - space.l;

const thing = (press: string) =>
  row({ width: 184, height: 112, gap: space.s }, [
    {
      type: 'Image',
      name: 'iconBg',
      width: 112,
      height: 112,
      nodes: [{ type: 'Image', name: 'icon', width: 86, height: 86, layout: { centerX: 0, centerY: 0 } }],
    },
    label('num', { bold: true, fits: ['9999'] }),
    pressArea(press),
  ]);

/** The goods that are asked for, with the button over their picture. */
const goods: Part = column({ name: 'OrderInfo', width: inner, gap: space.l }, [
  row({ width: inner, pack: 'start' }, [
    label('Desc', { lines: 2, valign: 'top', fits: ['TextItem.OrderMainBodyCfg.descId'], width: words }),
  ]),
  { type: 'Image', name: 'Person', ...person, x: inner - person.width, y: 102 - person.height },
  row({ ground: 'inset', height: 192, pad: space.m, gap: space.l }, [
    layers({ width: 160, height: 160 }, [
      {
        type: 'Image',
        name: 'Bg',
        width: 160,
        height: 160,
        nodes: [{ type: 'Image', name: 'icon', width: 116, height: 116, layout: { centerX: 0, centerY: 0 } }],
      },
      { type: 'Button', name: 'OrderBtn', width: 160, height: 160 },
    ]),
    column({ gap: space.s, pack: 'center' }, [
      label('Name', { look: 'title', fits: ['Savoury Skewer ×12'] }),
      label('require', { fits: ['Text.12045 999.99K', 'Text.10514 Wandering_Cook'] }),
    ]),
  ]),
]);

/** What the order brings, and what can be done with it. */
const reward: Part = layers({ name: 'Reward', width: rewards, height: 324, mouseThrough: false }, [
  label('Title', { look: 'title', textId: 10353, x: -24, y: 0, width: 300 }),
  list(
    'ListCurrency',
    { sideways: true, columns: 2, fit: true, gap: space.m, x: -24, y: 60, height: 112 },
    thing('CurrencyBtn'),
  ),
  list(
    'ListReward',
    { sideways: true, columns: 1, fit: true, gap: space.m, x: 376, y: 60, height: 112 },
    thing('IconBtn'),
  ),
  label('rewardLabel_1', {
    look: 'small',
    fits: ['Text.10358 3 3'],
    align: 'center',
    x: -24,
    y: 194,
    width: inner,
  }),
  button('RefreshBtn', { textId: 10359, ...place(places.replace) }),
  button('FindHelpBtn', { fits: [10354, 10355], ...place(places.help) }),
  button('submitBtn', { color: 'jade', fits: [10356, 10357], ...place(places.submit, 240) }),
]);

/** The chosen order. Between two orders the cat sleeps here. */
export const details: Part = layers({ name: 'Bg_2', ground: 'cell' }, [
  column({ pad: [(672 - inner) / 2, space.l], gap: space.m }, [
    row({ width: inner, pack: 'start' }, [
      label('Title', { look: 'title', fits: ['Text.10470 Postmaster_Yu'], width: words }),
    ]),
    goods,
    reward,
  ]),
  nothing('Nothing', [10509, 10533]),
]);
