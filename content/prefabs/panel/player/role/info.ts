import type { NodeSpec } from '../../../../../src/engine/index.ts';
import {
  button,
  type Common,
  captionOn,
  color,
  column,
  found,
  inside,
  label,
  layers,
  list,
  meadow,
  type Part,
  pressArea,
  progress,
  roundButton,
  row,
  Show,
  samples,
  space,
  type TextId,
  touch,
  ui,
} from '../../../kit/index.ts';

const { width } = inside;

/** The button of the how-to-play pages, in the bar with the screen's title. */
export const helpButton = (name: string, right: number): NodeSpec =>
  roundButton(name, 'help', { x: right - touch, y: -touch - space.l });

/** A button that looks like a tab. */
const side = (name: string, sign: string, textId: TextId): Part => ({
  ...column({ name, ground: 'cell', width: 136, height: 152, gap: 4, pad: [12, space.s] }, [
    { type: 'Image', name: 'Icon', skin: `resources/image/tab/${sign}.png`, color: color.brown, width: 56, height: 56 },
    label('Label', { look: 'tab', textId, lines: 2, align: 'center' }),
  ]),
  type: 'Button' as never,
});

const bar = (name: string, fill: 'filled' | 'gold'): NodeSpec => {
  const part = progress(name, { value: 0.6, fill, height: 40 }) as NodeSpec & { nodes: NodeSpec[] };
  const count = label('BarLabel', {
    look: 'caption',
    fits: ['99999999/99999999'],
    align: 'center',
    layout: { left: 0, right: 0, centerY: 0 },
  });
  return { ...part, nodes: [...part.nodes, count] };
};

const progressOf = (names: readonly [string, string], textId: TextId, fill: 'filled' | 'gold'): Part =>
  row({ gap: space.m }, [label(names[0], { textId, width: 170 }), bar(names[1], fill)]);

/** What the total score is made of. */
export const scores = (fields: Common, columns = 1): NodeSpec =>
  list(
    'List_8',
    { columns, gap: space.s, fit: true, ...fields },
    row({ height: 48, pad: [space.s, 0], gap: space.s }, [
      label('Label_1', { fits: [Show.scoreFromStaff, Show.scoreFromStories, Show.scoreFromCrafts, Show.buildings] }),
      label('Label_2', { fits: ['9999999'], align: 'right', bold: true, width: 130 }),
    ]),
  );

const level = column({ name: 'Level', ground: 'cell', pad: space.l, gap: space.m }, [
  row({ height: touch, gap: space.m }, [
    layers({ name: 'Bg_1', width: touch, height: touch }, [
      { type: 'Image', skin: ui('round_jade'), width: touch, height: touch },
      label('FontClip', { look: 'title', fits: samples.level, align: 'center', width: 72 }),
    ]),
    layers({ name: 'Bg_2' }, [
      label('Label', { look: 'title', fontSize: 34, fits: ['TextStage.RoleBreakthroughLevelCfg.epithetId'] }),
    ]),
    { type: 'Node', width: 240, height: touch },
  ]),
  progressOf(['LevelLabel', 'LevelBar'], Show.experience, 'filled'),
  progressOf(['VipLabel', 'VipBar'], Show.contributionTitle, 'gold'),
]);

const score = column({ name: 'TotalScore', ground: 'cell', pad: [space.l, space.m] }, [
  row({ height: 56 }, [
    label('Name', { look: 'title', fits: ['Total score: 9999999', '总评分：9999999'] }),
    label('Score', { visible: false, fits: ['9999999'], x: 0, y: 0, width: 200 }),
    { type: 'Image', skin: ui('search'), width: 56, height: 56 },
  ]),
  { type: 'Node', height: 104 },
]);

const BOTTOM = 892;
const SCORE = 268;

const bottom = layers({ name: 'Bottom', x: 0, y: BOTTOM, width, height: 1360 - BOTTOM }, [
  { ...level, x: 0, y: 0, width },
  { ...score, x: 0, y: SCORE, width },
  scores({ x: space.m, y: SCORE + 72, width: width - 2 * space.m }, 2),
]);

const figure = layers({ name: 'RoleImage', ground: 'cell', x: 0, y: 0, width, height: BOTTOM - space.m }, [
  meadow(width, BOTTOM - space.m, 500),
  { type: 'Image', skin: 'resources/image/building/dumplings_1.png', x: 8, y: 340, width: 300, height: 300 },
  { type: 'Image', skin: 'resources/image/building/willow.png', x: 440, y: 400, width: 220, height: 220 },
  { type: 'Image', name: 'Image', skin: 'resources/image/character/girl.png', width: 486, height: 720, x: 93, y: 20 },
]);

const name = layers({ name: 'Up', x: 40, y: 740, width: 592, height: 120 }, [
  row({ ground: 'panel', width: 592, height: 120, pad: [space.l, space.s], gap: space.m }, [
    { type: 'Image', name: 'Image', skin: ui('star'), width: 56, height: 56, anchorX: 0.5, anchorY: 0.5 },
    column({ gap: 0 }, [
      layers({ name: 'Name', height: 48 }, [label('Label', { look: 'title', fits: samples.player })]),
      label('Uid', { look: 'small', fits: [`Text.${Show.playerNumber} 999999999`] }),
    ]),
    { type: 'Node', width: 160 },
  ]),
]);

/** The player: looks, name, level and score. */
export const info: Part = layers({ name: 'RoleInfo', width, height: 1360, x: space.l, y: 176 }, [
  figure,
  name,
  found('BaseInfoBtn', { x: 40, y: 740, width: 400, height: 120 }),
  button('ChangeNameBtn', { textId: Show.change, width: 160, x: 448, y: 756 }),
  { ...side('DecorationBtn', 'coat', Show.outfits), x: width - 136 - space.m, y: space.m },
  { ...side('LevelRewardBtn', 'gift', Show.levelGifts), x: width - 136 - space.m, y: 176 },
  bottom,
  pressArea('OpenScoreBtn', { x: 0, y: BOTTOM + SCORE, width, height: 200, layout: undefined }),
  found('OpenUpgradeButton', { x: 0, y: BOTTOM, width, height: 252 }),
  found('ScoreButton', { x: 0, y: BOTTOM + SCORE, width, height: 200 }),
  upgradeButton(),
  {
    type: 'Button',
    name: 'OpenVipBtn',
    visible: false,
    x: 0,
    y: 0,
    width: 240,
    height: touch,
    nodes: [label('Label', { textId: Show.guestRank, width: 240, align: 'center' })],
  },
  helpButton('QueryBtn_1', width),
  found('info1Button', {
    x: width - touch,
    y: -touch - space.l,
    width: touch,
    height: touch,
  }),
]);

/** Grows and shrinks about its middle. */
function upgradeButton(): Part {
  const part = button('OpenUpgradeBtn', { color: 'jade', width: 240, anchorX: 0.5, anchorY: 0.5 });
  return {
    ...part,
    nodes: [
      label('UpLabel', {
        textId: Show.breakThrough,
        align: 'center',
        ...captionOn('jade'),
        x: 12,
        y: 0,
        width: 216,
        height: touch - 8,
      }),
    ],
    x: width - space.l - 120,
    y: BOTTOM + space.l + touch / 2,
  };
}
