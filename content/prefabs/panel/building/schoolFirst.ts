import {
  button,
  label,
  layers,
  list,
  plate,
  roundButton,
  row,
  Show,
  samples,
  screen,
  space,
  touch,
  ui,
} from '../../kit/index.ts';

const WIDE = screen.width - 2 * space.m;
const HIGH = 1300;
const inner = WIDE - 2 * space.l;

const head = { look: 'sign', align: 'center' } as const;
const columns = { recipe: 120, level: 100, button: 208 } as const;
/** The heads end with the names. The buttons beside them have none. */
const names = inner - columns.button - space.s;

/** A recipe, and who made it before all others. */
const maker = row({ ground: 'cell', height: 136, pad: [space.s, 0], gap: space.s }, [
  layers({ width: columns.recipe, height: 120 }, [
    layers({ name: 'Icon', width: 104, height: 104 }, [
      { type: 'Image', name: 'Bg', width: 104, height: 104 },
      { type: 'Image', name: 'Icon', width: 76, height: 76 },
      { type: 'Image', name: 'Cover', skin: ui('lock'), width: 48, height: 48, visible: false },
    ]),
    { type: 'Button', name: 'ItemBtn', width: 120, height: 120 },
  ]),
  label('Level', { width: columns.level - space.s, align: 'center', fits: samples.level }),
  label('Player', { lines: 2, align: 'center', fits: [Show.nobodyYet, ...samples.player] }),
  button('Button_List_7', { color: 'jade', textId: Show.congratulate, width: columns.button }),
]);

/** Over the dimmed school: the first makers of all recipes. */
export const first = layers({ name: 'First', x: space.m, y: 160, width: WIDE, height: HIGH, visible: false }, [
  plate('Bg', 'panel', { mouseThrough: false }),
  plate('Bg_2', 'jade', { layout: { left: space.m, right: space.m, top: 68, bottom: space.m } }),
  row({ name: 'Bottom', x: space.l, y: 76, width: names, height: 56, pad: [space.s, 0], gap: space.s }, [
    label('Formula', { ...head, width: columns.recipe, textId: Show.recipe }),
    label('Level', { ...head, width: columns.level - space.s, textId: Show.craftLevelShort }),
    label('Player', { ...head, textId: Show.firstMaker }),
  ]),
  list('List_7', { x: space.l, y: 136, width: inner, height: HIGH - 160, gap: space.s }, maker),
  { type: 'Image', name: 'Flower', x: -8, y: -60, width: 160, height: 96 },
  layers({ ground: 'title', x: touch, y: -36, width: WIDE - 2 * touch, height: 80, pad: [48, 4], align: 'start' }, [
    label('Title', { look: 'ribbon', align: 'center', height: 68, textId: Show.firstMakers }),
  ]),
  roundButton('CloseButton', 'close', { x: WIDE - 80, y: -40 }),
]);
