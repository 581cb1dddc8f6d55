import type { NodeSpec } from '../../../src/engine/index.ts';
import { type BoxOptions, type Common, column, layers, plateOf, row } from './boxes.ts';
import { roundButton } from './buttons.ts';
import { label, type TextId } from './label.ts';
import { arrange, type Part } from './layout.ts';
import { bleed, screen, space, touch, ui } from './theme.ts';
import { hills, town as townAtFoot } from './town.ts';

export interface PanelOptions extends BoxOptions {
  /** Its title, when it never changes. */
  title?: TextId;
  /** The titles that the screen gives itself. */
  titles?: readonly TextId[];
  /** The button for the how-to-play pages, "QueryBtn"; "own" leaves room for one that the screen places. */
  help?: boolean | 'own';
  /** The town stands at its foot, where there may be little to show. */
  town?: boolean;
  /** A street lamp stands below its tabs, which leave room on their left side. */
  lit?: boolean;
}

/** Where the parts of a full screen stand: clear of its edges, and of what the phone shows at the top. */
export const inside = {
  x: space.l,
  y: screen.top,
  width: screen.width - 2 * space.l,
  height: screen.height - screen.top - space.l,
} as const;

/** Hangs from the cloth over a page, where a title has nothing on its right. */
export const lamp: NodeSpec = {
  type: 'Node',
  width: touch,
  height: touch,
  nodes: [{ type: 'Image', skin: ui('lantern'), width: 124, height: 126, x: -18, y: -32 }],
};

const iron = { fill: '#5f4328', stroke: '#3d2614', strokeWidth: 4 } as const;

/** As wide as the tabs above it. */
const streetLamp: NodeSpec = {
  type: 'Shape',
  x: 48,
  y: 1190,
  drawings: [
    { rect: [-22, 306, 58, 20], radius: 8, ...iron },
    { rect: [0, 0, 14, 312], radius: 6, ...iron },
    { rect: [-12, 18, 76, 12], radius: 6, ...iron },
  ],
  nodes: [{ type: 'Image', skin: ui('lantern'), x: -14, y: 10, width: 124, height: 126 }],
};

/** A full screen: a page with back button, title and help button, and below them the parts in a column. */
export function panel(options: PanelOptions, parts: readonly Part[]): NodeSpec {
  const { name = 'Node', title: own, titles = [], help, town, lit, ...body } = options;
  const bar = row({ gap: space.s }, [
    roundButton('BackButton', 'back'),
    title('Title', own ?? titles),
    help ? (help === 'own' ? { ...lamp, nodes: [] } : roundButton('QueryBtn', 'help')) : lamp,
  ]);
  const all = column({ ...inside, gap: space.l }, [bar, column({ gap: space.m, ...body }, parts)]);
  return page([...(town ? [townAtFoot] : []), ...(lit ? [streetLamp] : []), all], { name });
}

/** Cloth over a page, as over a stall. Only its upper part stretches. */
export const eaves: NodeSpec = {
  type: 'Image',
  skin: ui('eaves'),
  slice: [2, 2, 2, 56],
  x: 4,
  y: 4,
  width: screen.width + 2 * bleed.x - 8,
  // The title hangs below it.
  height: bleed.y + screen.top - 4,
};

/** What a full screen lies on. */
export const sheet: NodeSpec = {
  ...plateOf('page'),
  x: -bleed.x,
  y: -bleed.y,
  width: screen.width + 2 * bleed.x,
  height: screen.height + 2 * bleed.y,
  nodes: [{ type: 'Node', x: bleed.x, y: bleed.y, nodes: hills }, eaves],
};

/** A full screen that places its own back button and title. */
export const page = (parts: readonly Part[], fields: Common = {}): NodeSpec => {
  const { width, height } = screen;
  return arrange(layers({ ...fields, width, height }, [sheet, ...parts]));
};

/**
 * The ribbon with a screen's title: one that never changes, or any of those that the screen gives it. Chinese titles stand
 * in "Label"; all others in "Rotation.Label", where those that are too long slide to and fro.
 */
export function title(name: string, words: TextId | readonly TextId[], fields: Common = {}): Part {
  const [textId, fits] = typeof words === 'object' ? [undefined, words] : [words, [words]];
  const look = { look: 'ribbon', fits, height: undefined } as const;
  return layers({ name, ground: 'title', height: 80, pad: [28, 4], align: 'start', ...fields }, [
    label('Label', { ...look, textId, layout: { centerX: 0, centerY: -4 } }),
    layers({ name: 'Rotation', height: 64, clip: true }, [
      label('Label', { ...look, layout: { centerX: 0, centerY: 0 } }),
    ]),
  ]);
}

/** Darkens what lies behind, on the widest desktops and long phones too, and keeps touches from it. */
export const dim = (name = 'Bg', fields: Common = {}): NodeSpec => ({
  type: 'Image',
  name,
  skin: ui('shade'),
  // So that its edges don't fade as it is stretched.
  slice: [3, 3, 3, 3],
  width: 8 * screen.width,
  height: 2 * screen.height,
  layout: { centerX: 0, centerY: 0 },
  mouseThrough: false,
  ...fields,
});

/** A screen of boxes in the middle, over whatever was open. */
export const popup = (boxes: readonly Part[]): NodeSpec =>
  arrange(layers({ width: screen.width, height: screen.height }, [dim(), ...boxes]));
