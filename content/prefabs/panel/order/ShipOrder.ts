import {
  arrange,
  dim,
  edges,
  found,
  label,
  layers,
  list,
  type Part,
  pressArea,
  ribbonTitle,
  Show,
  screen,
  space,
} from '../../kit/index.ts';
import { page } from './page.ts';
import { ship } from './ship.ts';
import { packing, speedUp } from './shipBoxes.ts';

const find = layers({ width: 120, height: 152 }, [
  { type: 'Image', name: 'Bg', width: 104, height: 104, x: 8, y: 0 },
  { type: 'Image', name: 'Icon', width: 74, height: 74, x: 23, y: 15 },
  label('Name', {
    look: 'small',
    fontSize: 24,
    lines: 2,
    leading: -6,
    fits: ['TextItem.ItemCfg.nameId'],
    align: 'center',
    x: 0,
    y: 104,
    width: 120,
  }),
  pressArea('IconBtn'),
]);

/** What ships bring home now and then. */
const finds: Part = layers({ name: 'Probability', ground: 'inset', height: 236 }, [
  label('Title', { bold: true, textId: Show.riverFinds, x: space.l, y: space.m, width: 620 }),
  list(
    'ListReward',
    { sideways: true, columns: 5, gap: space.s, fit: true, layout: { centerX: 0, top: 64 }, height: 152 },
    find,
  ),
  found('ProbabilyBtn', { layout: edges }),
]);

export default arrange(
  layers({ width: screen.width, height: screen.height }, [
    page({ name: 'Order', back: 'BackButton', heading: ribbonTitle('Title', 'TextBuilding.1005'), help: true }, [
      list('List_1', { gap: space.m }, ship),
      finds,
    ]),
    dim('Bg', { visible: false }),
    speedUp,
    packing,
  ]),
);
