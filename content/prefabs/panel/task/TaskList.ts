import {
  button,
  color,
  column,
  inside,
  label,
  lamp,
  layers,
  list,
  meadow,
  page,
  plate,
  pressArea,
  redDot,
  roundButton,
  row,
  Show,
  screen,
  space,
  touch,
  town,
} from '../../kit/index.ts';

const side = { type: 'Node', width: touch, height: touch } as const;

const task = layers({ height: 120 }, [
  plate('', 'cell'),
  plate('Select', 'selected', { visible: false }),
  row({ height: 120, pad: [space.m, 0], gap: space.m }, [
    { type: 'Image', name: 'Head', width: 84, height: 108 },
    label('Content', { fits: ['TextItem.PlotTaskCfg.nameId'], bold: true }),
  ]),
  pressArea('Button_List_Task'),
  redDot('RedPoint', { layout: { right: 4, top: -4 } }),
]);

const SCENE = 408;
const person = { width: 308, height: 397 } as const;

/** Who tells the story stands in the evening light, behind a counter. */
const story = layers({ height: SCENE }, [
  meadow(inside.width, SCENE, 270),
  { type: 'Image', name: 'Person', ...person, x: inside.width - person.width - 6, y: SCENE - 10 - person.height },
  {
    type: 'Shape',
    drawings: [
      {
        rect: [-10, SCENE - 26, inside.width + 20, 26],
        radius: 10,
        fill: '#e9bd85',
        stroke: color.brown,
        strokeWidth: 4,
      },
    ],
  },
  column({ ground: 'cell', x: 24, y: 24, width: 340, height: SCENE - 68, pad: [22, 16], gap: space.s }, [
    label('Title_2', { look: 'title', fits: ['TextItem.PlotTaskCfg.nameId'], lines: 2 }),
    label('content', { fits: ['TextItem.PlotTaskCfg.des'], lines: 5, valign: 'top' }),
  ]),
]);

/** The stories that wait, and the one that was chosen. */
export default page([
  town,
  column({ name: 'Bg', ...inside, gap: space.l }, [
    row({ gap: space.s }, [
      side,
      layers({ name: 'titleBg', ground: 'title', height: 80, pad: [48, 0], align: 'start' }, [
        label('Title', { look: 'ribbon', textId: Show.storyTasks, align: 'center', height: 72, mouseThrough: false }),
      ]),
      lamp,
    ]),
    column({ ground: 'cell', pad: [0, 0, space.l], gap: space.m }, [
      story,
      row({ pad: [space.l, 0] }, [
        column({ name: 'Bg_3', ground: 'inset', pad: [space.l, space.m], gap: 4 }, [
          label('Title', { look: 'small', textId: Show.whatToDo }),
          label('content', { fits: ['Have a chat with Carpenter Shek', 'Sticky Rice: 12/12'], lines: 2, bold: true }),
        ]),
      ]),
      button('SureButton', { color: 'jade', textId: Show.offWeGo, width: 400 }),
    ]),
    label('Title_1', { look: 'sky', textId: Show.storiesWaiting }),
    list('List_Task', { gap: space.s }, task),
  ]),
  roundButton('BackButton', 'back', { x: space.l, y: screen.top }),
]);
