import { item, label, layers, list, pressArea, space } from '../../../kit/index.ts';
import { overlay } from '../../../kit/overlay.ts';

const width = 672;
const inner = width - 2 * space.xl;

/** A pack, and what is in it. */
export const packView = overlay(
  'Gift',
  { titles: ['Text.RechargeGoodsCfg.gamerechargenameId'], close: 'CloseButton', width },
  [
    layers({ width: inner, height: 220 }, [
      { type: 'Image', skin: 'resources/image/effect/rays.png', x: (inner - 280) / 2, y: -30, width: 280, height: 280 },
      { type: 'Image', name: 'Image_2', width: 160, height: 160 },
    ]),
    label('Des', { lines: 2, align: 'center', fits: ['Text.RechargeGoodsCfg.rechargedesId'] }),
    layers({ name: 'Bottom', ground: 'inset', height: 168 }, [
      list(
        'List_4',
        { sideways: true, fit: true, gap: space.m, height: 128, anchorX: 0.5, layout: { centerX: 0, centerY: 0 } },
        layers({ width: 128, height: 128 }, [item('', { size: 128 }), pressArea('Button_List_4')]),
      ),
    ]),
  ],
);
