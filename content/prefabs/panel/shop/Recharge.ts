import { label, layers, list, panel, row, space, tabs, ui } from '../../kit/index.ts';
import { withOverlays } from '../../kit/overlay.ts';
import { counter, slot } from './counter.ts';
import { pack, topUp } from './recharge/offers.ts';
import { packView } from './recharge/packView.ts';

const width = 496;
const HIGH = 1014;

/** The keeper says what there is to gain on this page. */
const words = layers({ name: 'Chat', x: 192, y: 52, width: 464, height: 64, visible: false }, [
  { type: 'Image', skin: ui('chat'), slice: [32, 32, 24, 24], width: 464, height: 64 },
  label('Label', { fits: [76828, 76829], bold: true, align: 'center', x: 28, y: 0, width: 424, height: 64 }),
]);

const note = (name: string, y: number, fits: readonly (string | number)[]) =>
  label(name, { look: 'small', align: 'center', fits, x: space.m, y, width });

const page = panel({ title: 100019, gap: space.l }, [
  counter('abacus', [words, slot('Image_1', 'coin', [192, 122, 216]), slot('Image_2', 'gem', [424, 122, 232])], true),
  row({ gap: space.m, align: 'start' }, [
    tabs('List_1', [12049, 12131]),
    layers({ name: 'Bg_2', ground: 'inset' }, [
      list('List_2_1', { x: space.m, y: space.m, width, height: HIGH }, pack),
      list('List_2', { columns: 2, x: space.m, y: space.m, width, height: HIGH, visible: false }, topUp),
      note('Tips', 1038, [10870]),
      note('Percent', 1074, ['Text.10025 99']),
    ]),
  ]),
]);

/** Packs and gems for money. */
export default withOverlays(page, [packView]);
