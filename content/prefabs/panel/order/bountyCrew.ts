import {
  button,
  color,
  label,
  layers,
  list,
  type Part,
  plate,
  pressArea,
  row,
  size,
  space,
  title,
  ui,
} from '../../kit/index.ts';
import { attribute } from './bountyAttribute.ts';
import { page } from './page.ts';

const WIDTH = 212;
const HEIGHT = 264;
/** The dark band with the name. */
const BAND = 72;
const whole = { width: WIDTH, height: HEIGHT, x: 0, y: 0 } as const;
const bust = { width: 160, height: 206, x: 26, y: 12 } as const;
const onBand = { look: 'light', fontSize: size.small } as const;

/** What a member of staff changes on the way. */
const effect = layers({ width: 48, height: 48 }, [
  { type: 'Image', name: 'Logo', width: 48, height: 48 },
  { type: 'Image', name: 'Up', skin: ui('arrow_up'), width: 28, height: 28, x: 24, y: 24 },
]);

/** A member of staff. One who is busy lies under a shade. */
const card = layers({ width: WIDTH, height: HEIGHT }, [
  { type: 'Image', name: 'Bg', skin: 'resources/image/card/front_2.png', ...whole },
  { type: 'Image', name: 'Icon', ...bust },
  {
    type: 'Image',
    name: 'Bottom',
    skin: 'resources/image/card/band.png',
    x: 3,
    y: HEIGHT - BAND - 3,
    width: WIDTH - 6,
    height: BAND,
  },
  { type: 'Image', name: 'Career', width: 44, height: 44, x: WIDTH - 54, y: 10 },
  label('Name', {
    ...onBand,
    stroke: 4,
    strokeColor: color.outline,
    fits: ['TextItem.Card.nameId'],
    align: 'center',
    x: 10,
    y: HEIGHT - BAND,
    width: WIDTH - 20,
  }),
  label('Level', { ...onBand, fits: ['Text.10118 100'], x: 14, y: HEIGHT - 40, width: 110 }),
  layers({ name: 'Bottom_2', x: 128, y: HEIGHT - 40, width: 70, height: 30 }, [
    label('Score', { ...onBand, fits: ['9999'], align: 'right' }),
  ]),
  list('List_Logo', { sideways: true, columns: 3, gap: 0, fit: true, x: 8, y: 8, height: 48 }, effect),
  plate('Bg_1', 'toast', { visible: false }),
  { type: 'Image', name: 'Icon_1', ...bust, visible: false },
  layers({ name: 'Label', ground: 'trough', x: 10, y: 104, width: WIDTH - 20, height: 48, visible: false }, [
    { type: 'Image', name: 'Logo', width: 40, height: 40, x: 6, y: 4 },
    label('Label', { look: 'small', fits: [10526, 10863], x: 50, y: 9, width: 136 }),
  ]),
  { type: 'Image', name: 'Frame', skin: ui('check'), width: 72, height: 72, x: 70, y: 84, visible: false },
  pressArea('Button_List_Card'),
]);

/** A skill of the card that was chosen last. */
const skill = layers({ width: 324, height: 112 }, [
  plate('Bg', 'cell'),
  label('Name', { bold: true, fits: ['Listening to the Wind', '闻着香味找路'], x: space.m, y: 10, width: 292 }),
  label('Desc', {
    look: 'small',
    overflow: 'ellipsis',
    lines: 2,
    valign: 'top',
    fits: ['Less of the risk “A Long Detour”: 12.5%', '“绕了一大圈”的风险降低12.5%'],
    x: space.m,
    y: 46,
    width: 292,
  }),
  pressArea('SkillInfoBtn'),
]);

/** Here the player chooses who goes. */
export const crewPage: Part = page(
  { name: 'Card', back: 'CloseBtn', heading: title('Title', [10002]), visible: false },
  [
    label('Label', { look: 'title', textId: 12101 }),
    attribute(false),
    layers({}, [
      list('List_Card', { columns: 3, gap: 12 }, card),
      {
        type: 'Image',
        name: 'Mao',
        skin: 'resources/image/sign/add_worker.png',
        width: 120,
        height: 120,
        visible: false,
      },
      label('Tips', { textId: 12133, align: 'center', x: 0, y: 380, width: 672, visible: false }),
    ]),
    label('Label_1', { look: 'title', textId: 12102 }),
    list('List_Skill', { sideways: true, columns: 2, gap: space.m, height: 112 }, skill),
    row({}, [button('ConfirmBtn', { color: 'jade', textId: 10709, wide: true })]),
  ],
);
