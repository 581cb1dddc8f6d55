import {
  button,
  column,
  label,
  layers,
  list,
  type Part,
  plate,
  plateOf,
  pressArea,
  row,
  Show,
  size,
  space,
  touch,
  ui,
} from '../../kit/index.ts';
import { skillNames, skillWords } from './boxes.ts';
import { page } from './info.ts';

const { width } = page;
const whole = { layout: { left: 0, right: 0, top: 0, bottom: 0 } } as const;

const story = layers({ height: 442 }, [
  plate('', 'cell'),
  column({ name: 'Open', height: 442, pad: [space.l, space.m], gap: space.s }, [
    label('Title', { look: 'title', fits: [Show.comingToTown, Show.smallFear, Show.quietPride] }),
    label('Story', {
      fontSize: 28,
      fits: ['TextStory.CardStoryCfg.storyId'],
      wrap: true,
      valign: 'top',
      height: undefined,
    }),
    layers({ width: 152, height: touch }, [
      button('RewardBtn', { color: 'gold', icon: 'resources/image/main/chest.png', fits: ['3'], width: 152 }),
      layers({ name: 'Cover', ground: 'inset', mouseThrough: true, width: 152, height: touch }, [
        { type: 'Image', skin: ui('check'), width: 56, height: 56 },
      ]),
    ]),
  ]),
  column({ name: 'Locked', height: 442, pad: [space.l, 96], gap: space.m, visible: false }, [
    { type: 'Image', skin: ui('lock'), width: 88, height: 88 },
    label('Label', { lines: 3, align: 'center', fits: [`Text.${Show.raisePersonToLevel} Lady_Osmanthus 20`] }),
  ]),
]);

/** What there is to tell. */
export const stories = layers({ name: 'Story', ...page, visible: false }, [list('ListStory', { gap: space.m }, story)]);

/** A skill on the ground of its kind, with the level or star that brings it. */
const skill = (...more: readonly Part[]): Part =>
  layers({ height: 136 }, [
    { ...plateOf('cell'), name: 'Bg', ...whole, mouseThrough: true },
    row({ height: 136, pad: [space.m, 0], gap: space.m }, [
      ...more,
      column({ gap: 4 }, [
        label('Name', { bold: true, fits: skillNames }),
        label('Des', { look: 'small', lines: 2, valign: 'top', fits: skillWords }),
      ]),
    ]),
  ]);

const tag = layers({ width: 104, height: 104 }, [
  { ...plateOf('jade'), name: 'Band', mouseThrough: true },
  { type: 'Image', name: 'Icon', width: 48, height: 48, x: 28, y: 10 },
  // The band has one of two dark colours.
  label('Level', {
    look: 'tinted',
    fontSize: size.small,
    bold: true,
    align: 'center',
    fits: ['Lv100'],
    x: 4,
    y: 60,
    width: 96,
  }),
]);

const any = skill(tag);
const listed = {
  ...any,
  nodes: [
    ...(any.nodes ?? []),
    { type: 'Image', name: 'SelectImg', skin: ui('check'), width: 48, height: 48, layout: { right: 12, top: 8 } },
    pressArea('SkillArea'),
    { type: 'Button', name: 'SkillInfoBtn', width: touch, height: touch, layout: { left: 16, centerY: 0 } },
  ],
} as Part;

/** What somebody is good at. */
export const skills = column({ name: 'Skill', ...page, gap: space.m, visible: false }, [
  column({ name: 'Info', ground: 'cell', pad: space.m, gap: space.s }, [
    row({ gap: space.m }, [
      { type: 'Image', name: 'Head', width: 120, height: 120 },
      column({ gap: space.s }, [
        row({ gap: space.s }, [
          { type: 'Image', name: 'CareerIcon', width: 48, height: 48 },
          label('Career', { look: 'title', fits: ['Text.CardCareer.nameId'] }),
        ]),
        row({ gap: space.s }, [
          label('Score', { fits: [`Text.${Show.scoreNow} 99999`] }),
          label('Growth', { fits: [`Text.${Show.skill} 99`] }),
        ]),
      ]),
    ]),
    label('Des', { look: 'small', lines: 2, fits: ['Text.CardCareer.recruitDesTextId'] }),
  ]),
  layers({ name: 'Current', height: 344 }, [
    label('Title', { look: 'sky', textId: Show.inEffectNow, x: 0, y: 0, width, height: 48 }),
    list('List', { rows: 2, gap: space.s, fit: true, x: 0, y: 56, width }, skill()),
  ]),
  label('Title', { look: 'sky', textId: Show.allSkills, height: 48 }),
  list('List_Skill', { gap: space.s }, listed),
]);
