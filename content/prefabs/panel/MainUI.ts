import {
  arrange,
  button,
  label,
  layers,
  list,
  type Part,
  plateOf,
  pressArea,
  redDot,
  roundButton,
  Show,
  screen,
  size,
  space,
  touch,
  ui,
} from '../kit/index.ts';
import { bottom } from './main/bottom.ts';
import { marker, markers, OVER, under } from './main/marker.ts';
import { bar, edge, rows, task } from './main/places.ts';
import { currency, role } from './main/purse.ts';

const { width, height } = screen;
const half = { width: width / 2, height } as const;

/** How far the discs stand apart, with room for their names. */
const pitch = marker.width + 30;

/** All buttons and words stand in two rows above the task, where fingers reach them; the houses above stay free. */
const lower = height - bar - task - 2 * space.m - marker.height;
const upper = lower - marker.gap - marker.height;

const chat = { width: width - 2 * edge - 2 * pitch, height: 120, line: 34 } as const;

/** The newest words of the town, and whether it is played by sight or by ear. */
const top = layers({ name: 'TopUI', x: 0, y: 0, width, height }, [
  layers({ name: 'Chat', layout: { left: edge, top: lower }, width: chat.width, height: chat.height }, [
    // As high as its lines.
    { ...plateOf('toast'), name: 'Plate', layout: { left: 0, right: 0, bottom: 0 }, height: chat.height },
    { type: 'Image', skin: 'resources/image/feature/chat.png', x: 14, y: 73, width: 40, height: 40 },
    list(
      'List_Chat',
      { gap: 0, fit: true, x: 60, width: chat.width - 60 - space.s, layout: { bottom: 12 } },
      layers({ height: chat.line }, [
        // Longer lines end in dots; the chat has them in full.
        label('Label', { look: 'light', fontSize: size.small, fits: [Show.sayHelloToTown], overflow: 'ellipsis' }),
      ]),
    ),
    pressArea('OpenChatBtn'),
    // At the sign, which stays where it is.
    redDot('RedPoint', { layout: { left: 30, bottom: 32 } }),
  ]),
  {
    ...roundButton('EyeBtn', 'round_cream', { layout: { right: edge + pitch, top: lower } }),
    nodes: [under('Label', [Show.byEar, Show.bySight], { layout: { centerX: 0, top: marker.name } })],
  } as Part,
]);

/** The discs at the sides stand as far from the edges as everything else. */
const side = edge - (marker.width - touch) / 2;

/** Side by side. A fifth one stands above the first, so that none of them moves. */
const inRow = { columns: 4, gap: pitch - marker.width + 8, anchorY: 1, upwards: true };

/** The player, and what only some days or some players have. */
const left = layers({ name: 'LeftUI', x: 0, y: 0, width, height }, [
  { ...role, x: edge, y: rows.role },
  markers(
    'List_6',
    [Show.stories, Show.secondCraft, Show.specials, Show.helpOut, Show.visitors],
    { ...inRow, x: side, y: upper + marker.height },
    'Name_1',
  ),
]);

/** For players by ear the screen makes it wider than its picture. */
const town: Part = {
  type: 'Button',
  name: 'BigIndex',
  width: 85,
  height: marker.height,
  layout: { right: edge + pitch, top: upper },
  nodes: [
    { type: 'Image', skin: ui('round_cream'), width: touch, height: touch, layout: { right: 0, top: 0 } },
    {
      type: 'Image',
      skin: 'resources/image/feature/town_street.png',
      width: 62,
      height: 62,
      layout: { right: 13, top: 10 },
    },
    under('Label', [Show.town], { layout: { right: side - edge - OVER, top: marker.name } }),
  ],
};

/** What the player owns, how the town does, and what can be built in it. */
const right = layers({ name: 'RightUI', anchorX: 1, x: width, y: 0, ...half }, [
  { ...currency, layout: { right: edge, top: rows.role } },
  town,
  button('LogoutBtn', { textId: Show.logOut, width: 200, layout: { right: edge, top: rows.sides }, visible: false }),
  {
    type: 'Button',
    name: 'BuildingListBtn',
    skin: 'resources/image/sign/record.png',
    width: touch,
    height: touch,
    layout: { right: edge, top: upper - marker.gap - marker.height },
    visible: false,
    nodes: [under('Label', [Show.buildings], { layout: { centerX: 0, top: marker.name } })],
  },
  markers('List_5', [Show.arrange, Show.build], { layout: { right: side, top: upper } }),
]);

/** The way out of arranging the town, and beside it what to do there. */
const arranging: Part = {
  ...roundButton('BackMainBtn', 'back', { x: space.l, y: screen.top, visible: false }),
  nodes: [
    layers({ name: 'Plate', ground: 'panel', x: touch + space.m, y: 4, width: 548, height: 80, mouseEnabled: false }, [
      label('Label', { bold: true, align: 'center', textId: Show.dragHouse }),
    ]),
  ],
};

export default arrange(
  layers({ width, height }, [
    top,
    // By ear what tells of the town is wide; what stands beside it is found all the same.
    right,
    left,
    bottom,
    arranging,
  ]),
);
