import {
  dim,
  label,
  layers,
  type Part,
  paragraph,
  popup,
  row,
  Show,
  screen,
  size,
  space,
  type TextId,
  ui,
} from '../../kit/index.ts';
import { staffCard } from '../../kit/staff.ts';
import { letters } from './letters.ts';

const { width } = screen;
/** The card and the boxes below it stand in the middle of the screen. */
const whole = { width, height: screen.height, x: 0, y: 520 } as const;
const plate = { x: 60, width: width - 120 } as const;

/** How wide the picture of whoever got the star is. */
const PERSON = 430;

/** Where the card begins, to end above the title. */
const TOP = -166;

/** The new star, which crowns the card. */
const STAR = 150;

/** How far small stars fly from it. */
const FLIGHT = 280;

/** What a value was, and what it is now. */
const change = (
  name: string,
  y: number,
  parts: readonly [string, string],
  fits: readonly TextId[],
  sizes: readonly [number, number],
  ...sign: readonly Part[]
): Part =>
  row({ name, ground: 'panel', ...plate, y, height: 84, pad: [space.l, 0], gap: space.m }, [
    ...sign,
    label(parts[0], { look: 'title', fontSize: sizes[0], fits, align: 'center' }),
    { type: 'Image', skin: ui('next'), width: 48, height: 48 },
    label(parts[1], { look: 'title', fontSize: sizes[1], color: '#1d6a45', fits, align: 'center' }),
  ]);

/** A card's new star. The screen makes the box of the skill as high as its description. */
export default popup([
  // The words of the screen behind would shine through the light.
  dim('Shade'),
  layers({ name: 'StarUp', ...whole }, [
    { type: 'Image', name: 'Light', anchorX: 0.5, anchorY: 0.5, width: 1080, height: 1080, x: width / 2, y: 110 },
    // Small stars fly from the new one. They hardly reach the sides of the card, where it would hide half of them.
    {
      type: 'Node',
      name: 'StarBox',
      x: width / 2 - FLIGHT,
      y: TOP - 45 - FLIGHT,
      width: 2 * FLIGHT,
      height: 2 * FLIGHT,
    },
    staffCard('Card', { width: PERSON, x: (width - PERSON) / 2, y: TOP }),
    { type: 'Image', skin: ui('star'), width: STAR, height: STAR, x: (width - STAR) / 2, y: TOP - 0.6 * STAR },
    letters('Title', Show.newStar, { x: 0, y: 400, width }),
    change(
      'Bg_1',
      525,
      ['Score_1', 'Score_2'],
      ['9999'],
      [32, 56],
      { type: 'Image', skin: 'resources/image/sign/score.png', width: 48, height: 48 },
      label('Score', { textId: Show.score, look: 'title', width: 120 }),
    ),
    change('Bg_2', 620, ['Name_1', 'Name_2'], ['TextStage.CardStarLevel.nameId'], [size.title, 42]),
    layers({ name: 'Bg_3', ground: 'panel', ...plate, y: 715, height: 200 }, [
      {
        ...label('Skill', { bold: true, fits: ['CardSkillText.CardSkill.skillNameId'], x: 72, y: 10, width: 504 }),
        nodes: [
          {
            type: 'Image',
            name: 'Logo',
            skin: ui('star'),
            width: 40,
            height: 40,
            x: -48,
            y: -2,
            nodes: [
              {
                type: 'Image',
                name: 'New',
                skin: 'resources/image/effect/news.png',
                width: 40,
                height: 40,
                x: -28,
                y: -26,
              },
            ],
          },
        ],
      },
      paragraph('Desc', {
        look: 'small',
        fits: ['CardSkillText.*'],
        x: space.l,
        y: 48,
        width: plate.width - 2 * space.l,
      }),
    ]),
  ]),
]);
