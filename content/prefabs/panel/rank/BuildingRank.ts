import {
  column,
  found,
  inside,
  label,
  layers,
  meadow,
  panel,
  row,
  Show,
  samples,
  size,
  space,
  touch,
} from '../../kit/index.ts';
import { retitled } from '../../kit/retitled.ts';
import { face, lines, places, podium } from './board.ts';

const { width } = inside;
const names = ['TextBuilding.Building.nameId'];
const titles = ['Text.RankTitle.titleId'];
const share = [`Text.${Show.percent} 100.00`];

const SCENE = 322;
/** What tells the player's own place, at its foot. */
const OWN = { y: SCENE - 116, height: 100 } as const;

/** The house in its street, what it is good for, and the player's place among its likes. */
const house = layers({ height: SCENE }, [
  layers({ name: 'Building', ground: 'cell', x: 0, y: 0, width, height: SCENE }, [
    layers({ name: 'Name_Bg', width, height: SCENE }, [
      meadow(width, SCENE, 150),
      { type: 'Image', name: 'Building', x: 52, y: 0, width: 204, height: 204 },
    ]),
    label('Name', {
      look: 'title',
      align: 'center',
      fits: names,
      x: 300,
      y: 10,
      width: 348,
    }),
  ]),
  layers({ name: 'Des', ground: 'chat', x: 300, y: 62, width: 348, height: 132 }, [
    label('Label', { look: 'small', lines: 3, fits: ['TextBuilding.Building.desId'], x: 24, y: 14, width: 304 }),
  ]),
  layers({ ground: 'cell', x: 20, ...OWN, width: width - 40 }, []),
  label('MyRank', { look: 'title', fits: places, x: 128, y: OWN.y + 3, width: 500 }),
  {
    ...label('Identity', {
      fits: ['Your title: Known by Name', '你的称号：小有名气'],
      x: 128,
      y: OWN.y + 48,
      width: 500,
    }),
    nodes: [{ type: 'Image', name: 'Logo', x: -92, y: -39, width: 80, height: 80 }],
  },
]);

const board = column({ name: 'Rank', gap: space.m }, [
  house,
  podium(width, 76, [
    label('Score', { bold: true, align: 'center', fits: share }),
    label('Identity', { look: 'small', fontSize: size.tight, align: 'center', fits: titles }),
  ]),
  lines(
    [
      label('Place', { bold: true, align: 'center', fits: ['50'], width: 48 }),
      face,
      column({ pack: 'center' }, [
        label('Name', { bold: true, fits: samples.player }),
        row({ height: 34, gap: 4 }, [
          { type: 'Image', name: 'Logo', width: 34, height: 34 },
          label('Rank', { look: 'small', fits: titles }),
        ]),
      ]),
      label('Score', { bold: true, align: 'right', fits: share, width: 128 }),
    ],
    100,
  ),
  found('info1Button', { layout: { left: 0, right: 0, top: OWN.y }, height: OWN.height }),
  found('info2Button', { layout: { right: 0, top: -touch - space.l }, width: touch, height: touch }),
  found('info3Button', { layout: { left: 0, right: 0, top: 0 }, height: OWN.y }),
  found('info4Button', { layout: { left: 0, right: 0, bottom: -touch }, height: touch }),
]);

export default retitled(
  panel({ titles: [Show.buildingBoard], help: true }, [
    board,
    row({ ground: 'inset', height: 84, pad: [space.m, 0] }, [
      label('Tips', { look: 'small', lines: 2, align: 'center', textId: Show.whatShareMeans }),
    ]),
  ]),
  ['Label'],
  { textId: Show.buildingBoard },
);
