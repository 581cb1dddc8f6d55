import {
  arrange,
  button,
  dim,
  found,
  inside,
  label,
  layers,
  list,
  type Part,
  panel,
  row,
  Show,
  screen,
  space,
  touch,
} from '../../kit/index.ts';
import { explanation, houseGround, rank } from './idleReward.ts';
import { capacityUp, speedUp } from './productBoxes.ts';
import { ABOVE, LINE_HEIGHT, line, SLOT } from './productLine.ts';
import { productList } from './productList.ts';
import { post } from './productStaff.ts';

const { width } = inside;
const LINES = 3 * LINE_HEIGHT + 2 * space.m;
const HOUSE = 596;

/** The plate with the earnings begins below it. */
const middle = { width: 336, height: 336, anchorX: 0.5, anchorY: 0.5, x: width / 2, y: 248 } as const;

/** Stands in the garden of the house. */
const tree = (name: string, x: number, y: number, side: number): Part => ({
  type: 'Image',
  skin: `resources/image/building/${name}.png`,
  x,
  y,
  width: side,
  height: side,
});

/** The house, how it does and what it earned by itself. */
const house = layers({ height: HOUSE }, [
  houseGround(width, HOUSE),
  tree('willow', 8, 120, 200),
  tree('flowers', 492, 252, 168),
  { type: 'Image', name: 'Image', ...middle },
  { type: 'Skeleton', name: 'SpineRender', ...middle },
  {
    type: 'Skeleton',
    name: 'SpineRenderZzz',
    source: 'resources/spine/asleep.skel',
    animation: 'Idle',
    x: 150,
    y: 408,
    visible: false,
  },
  label('LevelLabel', { look: 'title', fits: [`Text.${Show.level} 99`], x: space.l, y: space.m, width: 240 }),
  layers({ name: 'Score', width, height: HOUSE }, [
    { type: 'Image', skin: 'resources/image/sign/score.png', width: 36, height: 36, x: space.l, y: 66 },
    label('Label', { fits: ['99999 points', '99999分'], x: 68, y: 65, width: 200 }),
    rank(width, HOUSE, 'info4Button'),
  ]),
]);

/** Where the guide's hand points: at whoever works on a line. Fingers reach what lies below. */
const workplaces = list(
  'List_2',
  { x: space.l, y: ABOVE, width: SLOT, height: LINES - ABOVE, fit: true, gap: LINE_HEIGHT + space.m - SLOT },
  layers({ height: SLOT }, []),
);

const lines = layers({ height: LINES }, [
  // Its bar lies beyond the edge of the lines.
  list('List_8', { x: 0, y: 0, width, height: LINES }, line),
  { ...workplaces, mouseEnabled: false },
]);

const page = panel({ titles: ['TextBuilding.Building.nameId'], help: true }, [
  house,
  lines,
  row({ gap: space.m }, [
    layers({ width: (width - space.m) / 2, height: touch }, [
      button('OpenUpgradeBtn', { textId: Show.upgrade, wide: true }),
      found('info2Button'),
    ]),
    button('HarvestBtn', { color: 'jade', textId: Show.collectAll, wide: true }),
  ]),
]);

const help = { x: screen.width - space.l - touch, y: screen.top, width: touch, height: touch };
const parts = page.nodes ?? [];
const production: Part = {
  ...page,
  name: 'Production',
  nodes: [...parts.filter(({ name }) => name !== 'QueryBtn'), found('info1Button', help)],
};

export default arrange(
  layers({ width: screen.width, height: screen.height }, [
    dim(),
    production,
    // Here all screens have it.
    ...parts.filter(({ name }) => name === 'QueryBtn'),
    productList,
    post,
    capacityUp,
    speedUp,
    explanation,
    dim('AnimBg', { visible: false }),
    {
      type: 'Skeleton',
      name: 'ExpandAnimation',
      source: 'resources/spine/room.skel',
      x: screen.width / 2,
      y: screen.height / 2,
      visible: false,
    },
  ]),
);
