import {
  button,
  label,
  layers,
  list,
  nothing,
  type Part,
  plate,
  pressArea,
  row,
  Show,
  space,
  title,
  ui,
} from '../../kit/index.ts';
import { staffCard } from '../../kit/staff.ts';
import { attribute } from './bountyAttribute.ts';
import { page } from './page.ts';

const width = 212;
/** How wide the frame of a card is. */
const EDGE = 8;
const HEIGHT = 271;
/** What stands over the name. */
const above = { y: HEIGHT - 88, height: 36, look: 'small' } as const;

/** What a member of staff changes on the way, and whether that becomes more or less. */
const effect = layers({ width: 48, height: 48 }, [
  { type: 'Image', name: 'Logo', width: 48, height: 48 },
  { type: 'Image', name: 'Up', skin: ui('arrow_up'), width: 28, height: 28, x: 24, y: 24 },
  { type: 'Image', name: 'Down', skin: ui('arrow_down'), width: 28, height: 28, x: 24, y: 24 },
]);

/** A member of staff. One who is busy is dim. */
const card = layers({ width, height: HEIGHT }, [
  staffCard('Card', { width, frame: 'Plate', band: 88 }, [
    label('Level', { ...above, fits: [`Text.${Show.level} 100`], x: 18, width: 100 }),
    label('Score', { ...above, fits: ['9999'], align: 'right', x: width - 98, width: 80 }),
    list('List_Logo', { sideways: true, columns: 3, gap: 0, fit: true, x: 56, y: EDGE + 8, height: 48 }, effect),
    layers({ name: 'Label', ground: 'trough', x: EDGE + 4, y: 104, width: width - 24, height: 48, visible: false }, [
      { type: 'Image', name: 'Logo', width: 40, height: 40, x: 6, y: 4 },
      label('Label', { look: 'small', fits: [Show.busyAtWork, Show.onBounty], x: 50, y: 9, width: 134 }),
    ]),
  ]),
  { type: 'Image', name: 'Frame', skin: ui('check'), width: 72, height: 72, x: 70, y: 84, visible: false },
  pressArea('Button_List_Card'),
]);

/** As high as a name and two lines. */
const SKILL = 128;

/** A skill of the card that was chosen last. */
const skill = layers({ width: 324, height: SKILL }, [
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
  { name: 'Card', back: 'CloseBtn', heading: title('Title', Show.staff), visible: false },
  [
    label('Label', { look: 'sky', textId: Show.whatMayHappen }),
    attribute(false),
    layers({}, [
      list('List_Card', { columns: 3, gap: 12 }, card),
      nothing('Tips', [Show.nobodyToSend], { layout: undefined, x: 116, y: 160 }),
    ]),
    label('Label_1', { look: 'sky', fits: [Show.crewSkills, Show.tapToChooseCrew] }),
    list('List_Skill', { sideways: true, columns: 2, gap: space.m, height: SKILL }, skill),
    row({}, [button('ConfirmBtn', { color: 'jade', textId: Show.goOn, wide: true })]),
  ],
);
