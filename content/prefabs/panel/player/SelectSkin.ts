import {
  arrange,
  button,
  column,
  ground,
  label,
  layers,
  meadow,
  type Part,
  ribbonTitle,
  Show,
  screen,
  space,
  ui,
} from '../../kit/index.ts';
import { faraway, paper } from '../minigame/parts.ts';

const { width, height } = screen;
const inner = width - 2 * space.l;
const half = (inner - space.m) / 2;
const STAGE = { top: 316, height: 750 };

/** One of the two figures, on a quiet plate to be pressed; that of the chosen one is "selected" and lights up. */
const choice = (name: string, press: string, source: string, x: number): readonly Part[] => [
  {
    type: 'Button',
    name: press,
    skin: ui('panel_inset'),
    selectedSkin: ui('cell_selected'),
    slice: ground.cell.slice,
    x,
    y: STAGE.top,
    width: half,
    height: STAGE.height,
    nodes: [meadow(half, STAGE.height + 5, 520, true)],
  },
  {
    type: 'Skeleton',
    name,
    source: `resources/spine/${source}.skel`,
    animation: 'Idle',
    x: x + half / 2 + 4,
    y: STAGE.top + STAGE.height - 64,
    scale: { x: 1.44, y: 1.44 },
  },
];

const leaf = (name: string, layout: Part['layout'], mirrored = false): Part => ({
  type: 'Image',
  name,
  skin: 'resources/image/sign/leaf.png',
  width: 45,
  height: 45,
  anchorX: 0.5,
  anchorY: 0.5,
  scale: { x: mirrored ? -1 : 1, y: 1 },
  layout: { centerY: -4, ...layout },
});

const confirm = button('ConfirmButton', { color: 'jade', textId: Show.confirm, x: 130, y: 1334, width: 460 });

/** Who the new player is. */
export default arrange(
  layers({ width, height }, [
    paper(1450),
    faraway({ name: 'Page', mouseThrough: false }),
    layers({ name: 'SelectSkin', width, height, x: 0, y: 0 }, [
      ribbonTitle('Title', [Show.whoAreYou], { x: 90, y: 206, width: 540 }),
      ...choice('Left', 'NanButton', 'boy', space.l),
      ...choice('Right', 'NvButton', 'girl', width - space.l - half),
      column(
        {
          name: 'Bg',
          ground: 'panel',
          x: space.l,
          y: 1090,
          width: inner,
          height: 206,
          pad: [space.l, 12],
          gap: space.s,
        },
        [
          label('Name', { look: 'large', align: 'center', fits: ['TextItem.90001', 'TextItem.90002'] }),
          label('Des', { align: 'center', lines: 3, fits: ['TextItem.RoleDecoration.chooseDesId'] }),
        ],
      ),
      {
        ...confirm,
        nodes: [...(confirm.nodes ?? []), leaf('Logo_1', { centerX: -140 }, true), leaf('Logo_2', { centerX: 140 })],
      } as Part,
    ]),
  ]),
);
