import { label, layers, list, panel, row, Show, space, tabs } from '../../kit/index.ts';
import { withOverlays } from '../../kit/overlay.ts';
import { counter, slot } from './counter.ts';
import { pack, topUp } from './recharge/offers.ts';
import { packView } from './recharge/packView.ts';

const width = 496;
const HEIGHT = 1030;

const note = (name: string, y: number, fits: readonly (string | number)[]) =>
  label(name, { look: 'small', align: 'center', fits, x: space.m, y, width });

const page = panel({ title: Show.gemsAndPacks, lit: true, gap: space.l }, [
  counter('abacus', [slot('Image_1', 'coin', [192, 122, 216]), slot('Image_2', 'gem', [424, 122, 232])]),
  row({ gap: space.m, align: 'start' }, [
    tabs('List_1', [Show.packs, Show.gems]),
    layers({ name: 'Bg_2', ground: 'wood' }, [
      list('List_2_1', { x: space.m, y: space.m, width, height: HEIGHT }, pack),
      list('List_2', { columns: 2, x: space.m, y: space.m, width, height: HEIGHT, visible: false }, topUp),
      note('Tips', 1044, [Show.spendWithCare]),
      note('Percent', 1078, [`Text.${Show.gemsReturnTokens} 99`]),
    ]),
  ]),
]);

/** Packs and gems for money. */
export default withOverlays(page, [packView]);
