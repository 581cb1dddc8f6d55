import {
  button,
  column,
  inside,
  label,
  layers,
  list,
  page,
  plate,
  pressArea,
  redDot,
  roundButton,
  row,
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

/** The stories that wait, and the one that was chosen. */
export default page([
  town,
  column({ name: 'Bg', ...inside, gap: space.l }, [
    row({ gap: space.s }, [
      side,
      layers({ name: 'titleBg', ground: 'title', height: 80, pad: [48, 0], align: 'start' }, [
        label('Title', { look: 'ribbon', textId: 12073, align: 'center', height: 72, mouseThrough: false }),
      ]),
      side,
    ]),
    column({ ground: 'cell', pad: space.l, gap: space.m }, [
      // Who tells the story stands on what there is to do.
      column({}, [
        label('Title_2', { look: 'large', fits: ['TextItem.PlotTaskCfg.nameId'] }),
        row({ gap: space.m }, [
          label('content', { fontSize: 34, fits: ['TextItem.PlotTaskCfg.des'], lines: 5, valign: 'top' }),
          { type: 'Image', name: 'Person', width: 248, height: 320 },
        ]),
        column({ name: 'Bg_3', ground: 'inset', pad: [space.l, space.m], gap: 4 }, [
          label('Title', { look: 'small', textId: 10614 }),
          label('content', { fits: ['Have a chat with Carpenter Shek', 'Sticky Rice: 12/12'], lines: 2, bold: true }),
        ]),
      ]),
      button('SureButton', { color: 'jade', textId: 10619, width: 400 }),
    ]),
    label('Title_1', { look: 'sky', textId: 12074 }),
    list('List_Task', { gap: space.s }, task),
  ]),
  roundButton('BackButton', 'back', { x: space.l, y: screen.top }),
]);
