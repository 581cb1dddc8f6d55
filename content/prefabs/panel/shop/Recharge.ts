import { amount, label, layers, list, panel, row, samples, space, tabs } from '../../kit/index.ts';
import { withOverlays } from '../../kit/overlay.ts';
import { pack, topUp } from './recharge/offers.ts';
import { packView } from './recharge/packView.ts';

const width = 496;
const HIGH = 1164;

const purse = row({ name: 'Currency', gap: space.m, height: 72 }, [
  amount('Image_1', { width: 256, height: 72, fits: samples.amount }),
  amount('Image_2', { width: 256, height: 72, fits: ['9999999'] }),
]);

const note = (name: string, y: number, fits: readonly (string | number)[]) =>
  label(name, { look: 'small', align: 'center', fits, x: space.m, y, width });

const page = panel({ titles: [100019], gap: space.m }, [
  purse,
  row({ gap: space.m, align: 'start' }, [
    tabs('List_1', [12049, 12131]),
    layers({ name: 'Bg_2', ground: 'inset' }, [
      list('List_2_1', { x: space.m, y: space.m, width, height: HIGH }, pack),
      list('List_2', { x: space.m, y: space.m, width, height: HIGH, visible: false }, topUp),
      note('Tips', 1188, [10870]),
      note('Percent', 1224, ['Text.10025 99']),
    ]),
  ]),
]);

/** Packs and gems for money. */
export default withOverlays(page, [packView]);
