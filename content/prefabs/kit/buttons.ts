import type { NodeSpec } from '../../../src/engine/index.ts';
import type { Common } from './boxes.ts';
import { label, type TextId } from './label.ts';
import { flowing, type Part } from './layout.ts';
import { type ButtonColor, buttons, ground, space, type TextLook, touch, ui } from './theme.ts';

export interface ButtonOptions extends Common {
  color?: ButtonColor;
  /** Its caption, when it never changes. */
  textId?: TextId;
  /** The captions that the screen gives it. */
  fits?: readonly TextId[];
  /** A picture before the caption. */
  icon?: string;
  /** Takes all the width that is left. */
  wide?: boolean;
}

/** The lower edge on which a button stands is no ground for its caption. */
const EDGE = 8;

/** How words look on a button of this colour. */
export const captionOn = (color: ButtonColor): { look: TextLook; bold: true; ground: string } => ({
  look: color === 'jade' ? 'call' : 'text',
  bold: true,
  ground: buttons[color],
});

/** A button with a caption, its child "Label". */
export function button(name: string, options: ButtonOptions): Part {
  const { color = 'cream', textId, fits, icon, wide, ...fields } = options;
  const caption = label('Label', { textId, fits, align: 'center', ...captionOn(color) });
  const parts: Part[] = icon
    ? [{ type: 'Image', name: 'Icon', skin: icon, width: 48, height: 48 }, caption]
    : [caption];
  const face = flowing({ type: 'Node', height: touch - EDGE, nodes: parts }, 'row', {
    gap: space.s,
    pad: [space.m, 0],
  });
  const box: NodeSpec = {
    type: 'Button',
    name,
    skin: ui(`button_${color}`),
    pressedSkin: ui(`button_${color}_pressed`),
    graySkin: ui('button_off'),
    slice: ground.panel.slice,
    height: touch,
    ...(!wide && { width: 260 }),
    ...fields,
    nodes: [face],
  };
  return flowing(box, 'column');
}

/** Fills the box around it. */
export const edges = { left: 0, right: 0, top: 0, bottom: 0 };

/** A round button with a sign: "back", "close", "help", "plus" … */
export const roundButton = (name: string, sign: string, fields: Common = {}): NodeSpec => ({
  type: 'Button',
  name,
  skin: ui(sign),
  width: touch,
  height: touch,
  ...fields,
});

/** Makes all of the box around it a button, such as a row of a list. It stands last, on top of the other parts. */
export const pressArea = (name: string, fields: Common = {}): NodeSpec => ({
  type: 'Button',
  name,
  layout: edges,
  ...fields,
});

/** An area over what the finger of a player by ear finds there. In play by sight touches pass through it. */
export const found = (name: string, place: Common = {}): NodeSpec => ({ type: 'Button', name, forEar: true, ...place });

/** A button that only sighted players press. By ear, the finger finds what it stands on. */
export const seen = (button: Part): Part => ({ ...button, forEar: false }) as Part;
