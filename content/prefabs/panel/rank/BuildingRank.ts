import { column, found, inside, label, layers, panel, row, samples, space, touch } from '../../kit/index.ts';
import { retitled } from '../../kit/retitled.ts';
import { lines, places, podium } from './board.ts';

const { width } = inside;
const names = ['TextBuilding.Building.nameId'];
const titles = ['Text.RankTitle.titleId'];
const share = ['Text.10758 100.00'];

/** The name stands on a plate over the picture. */
const building = layers({ name: 'Building', width: 240, height: 208 }, [
  layers({ name: 'Name_Bg', ground: 'inset', width: 240, height: 208 }, [
    { type: 'Image', name: 'Building', x: 40, y: 4, width: 160, height: 152 },
  ]),
  label('Name', { fontSize: 26, bold: true, align: 'center', fits: names, x: 12, y: 164, width: 216 }),
]);

const about = column({ gap: space.s, pack: 'center' }, [
  layers({ name: 'Des', height: 102 }, [
    label('Label', { look: 'small', lines: 3, fits: ['TextBuilding.Building.desId'] }),
  ]),
  label('MyRank', { bold: true, fits: places }),
  row({ height: 56, gap: space.s }, [
    { type: 'Node', width: 56 },
    {
      ...label('Identity', { fits: ['Your title: Known by Name', '你的称号：小有名气'] }),
      nodes: [{ type: 'Image', name: 'Logo', x: -64, y: -8, width: 56, height: 56 }],
    },
  ]),
]);

const board = column({ name: 'Rank', gap: space.m }, [
  row({ ground: 'cell', height: 240, pad: [space.m, 0], gap: space.l }, [building, about]),
  podium(width, [
    label('Identity', { look: 'small', align: 'center', fits: titles }),
    label('Score', { look: 'small', bold: true, align: 'center', fits: share }),
  ]),
  lines([
    { type: 'Image', name: 'Logo', width: 56, height: 56 },
    label('Name', { fits: samples.player }),
    label('Rank', { look: 'small', fits: titles, width: 196 }),
    label('Score', { look: 'small', bold: true, align: 'right', fits: share, width: 112 }),
  ]),
  found('info1Button', { layout: { left: 280, right: 0, top: 104 }, height: touch }),
  found('info2Button', { layout: { right: 0, top: -touch - space.l }, width: touch, height: touch }),
  found('info3Button', { layout: { left: 0, top: 0 }, width: 264, height: 240 }),
  found('info4Button', { layout: { left: 0, right: 0, bottom: -touch }, height: touch }),
]);

export default retitled(
  panel({ titles: [12065], help: true }, [
    board,
    label('Tips', { look: 'small', lines: 2, align: 'center', textId: 12141 }),
  ]),
  ['Label'],
  { textId: 12065 },
);
