import {
  arrange,
  button,
  color,
  column,
  dialog,
  dim,
  found,
  inside,
  label,
  layers,
  list,
  type Part,
  panel,
  paragraph,
  plateOf,
  roundButton,
  row,
  Show,
  samples,
  screen,
  scrolling,
  space,
  touch,
} from '../../kit/index.ts';
import { explanation, houseGround, rank } from './idleReward.ts';

const { width } = inside;
const HOUSE = 720;
const middle = { anchorX: 0.5, anchorY: 0.5, x: width / 2, y: 312 } as const;

/** Who will come to help when the house has grown. */
const next = layers({ name: 'Box_Head', width: 152, height: 220, x: space.m, y: 120 }, [
  column({ gap: space.s }, [
    layers({ width: 104, height: 104 }, [plateOf('cell'), { type: 'Image', name: 'Head', width: 92, height: 92 }]),
    label('Label', {
      look: 'small',
      lines: 3,
      align: 'center',
      valign: 'top',
      fits: [`Text.${Show.levelBringsPerson} 10 Chestnut`],
    }),
  ]),
  found('Box_Head_Button'),
]);

/** The house, how it does and what it earned by itself. */
const house = layers({ height: HOUSE }, [
  houseGround(width, HOUSE),
  { type: 'Image', name: 'Image', width: 408, height: 408, ...middle },
  { type: 'Skeleton', name: 'SpineRender', width: 408, height: 408, ...middle },
  label('LevelLabel', { look: 'title', fits: [`Text.${Show.level} 99`], x: space.l, y: space.m, width: 240 }),
  layers({ name: 'Score', width, height: HOUSE }, [
    { type: 'Image', skin: 'resources/image/sign/score.png', width: 36, height: 36, x: space.l, y: 66 },
    label('Label', { fits: ['99999 points', '99999分'], x: 68, y: 65, width: 180 }),
    rank(width, HOUSE, 'info1Button'),
  ]),
  next,
]);

const value = row({ width: 208, height: 56, gap: 4 }, [
  { type: 'Image', name: 'Icon', width: 40, height: 40 },
  label('Name', { look: 'small', bold: true, fits: ['Comfort +99', '舒适 +99'] }),
]);

/** Turns to the story before or after this one. */
const page = (name: string, textId: number, align: 'left' | 'right'): Part =>
  label(name, { textId, align, height: touch, mouseThrough: false });

const BODY = 520;

/** What the house brings to the town, and its story so far. */
const story = layers({ name: 'Bg_2', height: BODY + space.m + touch }, [
  layers({ ground: 'cell', height: BODY, width, x: 0, y: 0 }, [
    column({ pad: [space.m, space.m], gap: space.m }, [
      layers({ height: 56 }, [
        list('List', { sideways: true, columns: 3, fit: true, gap: space.s, height: 56, anchorX: 0.5, x: 350 }, value),
        found('ListBtn4Bind'),
      ]),
      layers({}, [
        column({ ground: 'inset', pad: [space.l, space.m], gap: space.s }, [
          label('Name', {
            look: 'title',
            align: 'center',
            fits: [Show.howItBegan, Show.thirdLevelTitle, Show.aFullHouse, Show.anOldSecret, Show.hereToStay],
          }),
          scrolling('TextPanel', paragraph('Label', { leading: 6, fits: ['TextBuilding.BuildingLevel.storyId'] })),
        ]),
        found('StoryBtn4Bind'),
      ]),
      row({ gap: space.s }, [
        roundButton('PrevImg', 'previous'),
        page('Prev', Show.previousHouse, 'left'),
        page('Next', Show.nextHouse, 'right'),
        roundButton('NextImg', 'next'),
      ]),
    ]),
  ]),
  button('RewardPageBtn', { textId: Show.buildingLevelGifts, width: (width - space.m) / 2, x: 0, y: BODY + space.m }),
]);

const upgrade = { x: (width + space.m) / 2, y: BODY + space.m, width: (width - space.m) / 2, height: touch } as const;

const frame = panel({ titles: ['TextBuilding.Building.nameId'], help: true }, [
  house,
  layers({ height: BODY + space.m + touch }, [
    story,
    button('OpenUpgradeBtn', { color: 'jade', textId: Show.upgrade, ...upgrade }),
    found('OpenUpgradeBtn4Bind', upgrade),
  ]),
]);

// All screens have the button for help at the same place.
const parts = frame.nodes ?? [];
const help = parts.filter(({ name }) => name === 'QueryBtn');
const box: Part = { ...frame, name: 'Box', nodes: parts.filter((part) => !help.includes(part)) };

const gift = layers({ width: 104, height: 104 }, [
  { ...plateOf('cell'), name: 'Bg' },
  { type: 'Image', name: 'Icon', width: 76, height: 76 },
  label('Number', { look: 'count', fits: samples.count, align: 'right', x: 0, y: 71, width: 104 }),
  layers({ name: 'Mask', visible: false }, [
    { ...plateOf('toast'), mouseThrough: true },
    label('Label', { textId: Show.collected, align: 'center', fontSize: 27, color: color.light }),
  ]),
  { type: 'Button', name: 'Button_List_4' },
]);

const level = layers({ height: 136 }, [
  row({ name: 'Box_Reward', ground: 'cell', height: 136, pad: [space.l, 0], gap: space.m }, [
    label('Level', { bold: true, width: 116, fits: [`Text.${Show.level} 99`] }),
    list('List_5', { sideways: true, columns: 2, fit: true, gap: space.m, height: 104 }, gift),
    { type: 'Node', width: 168, height: touch },
  ]),
  button('Box_Reward_1', { color: 'jade', textId: Show.collect, width: 168, x: 440, y: 24 }),
  found('List4Btn4Bind'),
]);

/** The gifts for each level of the house. */
const gifts = layers({ name: 'LevelReward', width: screen.width, height: screen.height, visible: false }, [
  dim(),
  dialog({ width: 680, close: 'CloseButton', pad: [space.l, 64, space.l] }, [
    layers({ name: 'Bg_2' }, [list('List_4', { rows: 5, gap: space.s }, level)]),
    layers({ ground: 'title', height: 80, pad: [48, 0], align: 'start', x: touch, y: -36, width: 680 - 2 * touch }, [
      label('Label_1', { look: 'ribbon', textId: Show.buildingLevelGifts, align: 'center', height: 72 }),
    ]),
  ]),
]);

export default arrange(layers({ width: screen.width, height: screen.height }, [box, ...help, gifts, explanation]));
