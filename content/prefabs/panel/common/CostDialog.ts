import { button, column, dialog, label, layers, type Part, popup, row, Show, space, ui } from '../../kit/index.ts';
import { price } from './price.ts';

const width = 672;
/** Three pictures fill the box. */
const side = 192;
const middle = { layout: { centerX: 0, centerY: 0 } } as const;
const picture = (name: string) => `resources/image/item/${name}.png`;

/** Tells that a thing can be looked at. */
const sign: Part = {
  type: 'Image',
  name: 'Logo',
  skin: ui('search'),
  width: 48,
  height: 48,
  anchorX: 0.5,
  anchorY: 0.5,
  x: side - 24,
  y: 24,
};

/** Below it stands how many of the day's purchases are left. */
const buyEnergy: Part = button('FlBtn', { color: 'gold', icon: picture('gem'), fits: ['60'], wide: true });
const left = label('Count', {
  look: 'small',
  align: 'center',
  fits: [`Text.${Show.energyOffersLeft} 3 3`],
  layout: { left: 0, right: 0, bottom: -36 },
});

/** One button, or two ways to gain energy. */
const ways = layers({ height: 184 }, [
  column({ height: 184, pad: [0, 60, 0] }, [
    button('BuyBtn', { color: 'gold', icon: picture('gem'), fits: ['99999'], width: 300 }),
  ]),
  column({ height: 184, gap: space.m }, [
    layers({ height: 44 }, [
      label('Tips', {
        align: 'center',
        fits: [Show.buyWhatIsMissing, `Text.${Show.nextEnergyIn} 9m59s`, `Text.${Show.notSoldForGems} Coins`],
      }),
      { type: 'Button', name: 'ButtonTouch' },
    ]),
    row({ gap: space.l }, [
      button('BzBtn', { color: 'jade', icon: picture('lunch_box'), fits: [Show.refill], wide: true }),
      { ...buyEnergy, nodes: [...(buyEnergy.nodes ?? []), left] },
    ]),
  ]),
]);

export default popup([
  dialog(
    {
      name: 'Cost',
      titles: [Show.moreEnergy, Show.somethingMissing, Show.buyWhatIsMissing, Show.finishNow],
      close: 'BackButton',
      host: 'shi',
      width,
      pad: [space.l, 80, space.xl],
      gap: space.s,
      ...middle,
    },
    [price('List_1', 'Button_List_1', { side }, sign), ways],
  ),
]);
