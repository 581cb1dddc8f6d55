import {
  button,
  edges,
  found,
  label,
  layers,
  list,
  type Part,
  pressArea,
  ribbonTitle,
  Show,
  samples,
  screen,
  space,
  townAbove,
} from '../../kit/index.ts';
import { page } from './page.ts';

/** The boxes of the story are so wide, and the scroll bar keeps beside them. */
const STORY = 600;
const stories = { x: (screen.width - STORY) / 2, y: 195, width: STORY + 24, height: 1010 } as const;

/** For fingers that explore: the first three boxes of the story. */
const part = (i: number): Part => ({
  type: 'Button',
  name: `info${i + 1}Button`,
  ...stories,
  y: stories.y + (i * stories.height) / 3,
  height: stories.height / 3,
  visible: false,
});

/** Five of them fill the row. */
const PRIZE = 131;

const prize = layers({ width: PRIZE, height: 176 }, [
  { type: 'Image', name: 'Bg', width: 104, height: 104, x: 13, y: 0 },
  { type: 'Image', name: 'Icon', width: 74, height: 74, x: 28, y: 15 },
  label('Num', { look: 'count', fits: samples.count, align: 'right', x: 13, y: 72, width: 104 }),
  { type: 'Image', name: 'Logo', width: 40, height: 40, x: 85, y: -2 },
  label('Name', {
    look: 'small',
    lines: 2,
    leading: -8,
    fits: ['TextItem.ItemCfg.nameId'],
    align: 'center',
    x: 0,
    y: 104,
    width: PRIZE,
  }),
  pressArea('Button_Item_Click'),
]);

/** What happened on a task, and what came of it. */
export const results: Part = layers(
  { name: 'OrderReward', x: 0, y: 0, width: screen.width, height: screen.height, visible: false },
  [
    // Most stories are short. Longer ones lie over the town.
    page({ back: 'BackButton', heading: ribbonTitle('TitleBg', Show.backFromTheRoad), town: townAbove(352) }, [
      { type: 'Node' },
      layers({ name: 'ListReward', ground: 'cell', height: 220 }, [
        list(
          'List',
          // The scroll bar lies below the names.
          { sideways: true, columns: 5, gap: 2, fit: true, layout: { centerX: 0, top: space.m }, height: 192 },
          prize,
        ),
        found('Btn_List_Click', { layout: edges }),
      ]),
      button('CityBtn', { color: 'jade', textId: Show.collectBounty, width: 672 }),
    ]),
    {
      type: 'ScrollPanel',
      name: 'ContentPanel',
      ...stories,
      nodes: [{ type: 'VBox', name: 'ContentBox', space: space.m }],
    },
    ...[0, 1, 2].map(part),
  ],
);
