import {
  button,
  color,
  ground,
  label,
  layers,
  list,
  nothingOnCard,
  type Part,
  panel,
  plate,
  pressArea,
  redDot,
  roundButton,
  row,
  Show,
  samples,
  space,
  tabs,
  touch,
  typing,
  ui,
} from '../../kit/index.ts';
import { framedHead } from '../../kit/player.ts';

/** The tabs stand beside the lines. What is written has the whole width below both. */
const LEFT = 136;
const BELOW = touch + space.m;
/** The screen begins the lines this far below the upper edge of their view. */
const HEAD = 100;
const STRIP = 184;

const lines = (name: string): Part => ({
  type: 'Node',
  name,
  layout: { left: LEFT, right: 0, top: space.m - HEAD, bottom: BELOW + space.m },
  visible: false,
  nodes: [
    {
      type: 'ScrollPanel',
      name: 'ContentPanel',
      layout: { left: 0, right: 0, top: HEAD, bottom: 0 },
      nodes: [{ type: 'VBox', name: 'ContentBox', x: 6, width: 522 }],
    },
  ],
});

/** A small cross on an area that a finger finds. */
const remove: Part = {
  type: 'Button',
  name: 'Button_List_2_Delete',
  x: 32,
  y: 0,
  width: touch,
  height: touch,
  nodes: [{ type: 'Image', skin: ui('close'), x: 36, y: 0, width: 52, height: 52 }],
};

const side = 88;
const head = { x: 18, y: 2, width: side, height: side };

const talk = layers({ width: 124, height: 152 }, [
  { type: 'Image', skin: ground.inset.skin, slice: ground.inset.slice, ...head },
  ...framedHead(head.x, head.y, side),
  label('Name', { look: 'small', align: 'center', lines: 2, fits: samples.player, x: 0, y: 92, width: 124 }),
  redDot('RedPoint', { layout: { right: 4, top: 0 } }),
  pressArea('Button_List_2'),
  remove,
]);

/** The conversations of a player. */
const friendBox = row(
  {
    name: 'FriendBox',
    x: LEFT,
    y: 0,
    width: 536,
    height: STRIP,
    pad: [space.m, 0],
    gap: space.m,
    visible: false,
  },
  [
    plate('Plate', 'cell'),
    list('List_2', { sideways: true, columns: 3, gap: 2, height: 160 }, talk),
    {
      ...button('OpenFriendBtn', { width: 112, height: 120 }),
      nodes: [
        {
          type: 'Image',
          skin: 'resources/image/tab/friends.png',
          color: color.brown,
          x: 32,
          y: 12,
          width: 48,
          height: 48,
        },
        label('Label', {
          look: 'small',
          bold: true,
          textId: Show.chatFriends,
          align: 'center',
          x: 6,
          y: 62,
          width: 100,
        }),
      ],
    },
  ],
);

const inputBox = row({ name: 'InputBox', height: touch, gap: space.s, layout: { left: 0, right: 0, bottom: 0 } }, [
  { type: 'Button', name: 'ShieldBtn', skin: 'resources/image/sign/not_shielded.png', width: touch, height: touch },
  row({ name: 'InputBg', gap: space.s }, [
    typing('TextInput', { prompts: [Show.saySomethingNice], maxChars: 50 }),
    {
      ...roundButton('ExpressionBtn', 'round_cream'),
      nodes: [{ type: 'Image', skin: ui('heart'), x: 20, y: 18, width: 48, height: 48 }],
    },
  ]),
  button('SendBtn', { color: 'jade', textId: Show.send, width: 132 }),
]);

export default panel({ title: Show.chat }, [
  layers({}, [
    layers('Main', [
      layers({ name: 'Bg', layout: { left: LEFT - 4, right: -4, top: 0, bottom: BELOW } }, [
        nothingOnCard('Nothing', [Show.quietHere, Show.noNews, Show.noLettersYet], {
          width: 660 - LEFT,
          height: 1240,
          folk: ['lan', 'tang'],
          layout: { left: 16, top: 0 },
        }),
      ]),
      lines('HeadChat'),
      lines('TextChat'),
      inputBox,
      friendBox,
    ]),
    tabs('List_1', ['Text.Talk.nameId'], { x: 0, y: 0 }),
  ]),
]);
