import type { NodeSpec } from '../../../src/engine/index.ts';
import { type Common, layers, row } from './boxes.ts';
import { label } from './label.ts';
import type { Part } from './layout.ts';
import { ground, text, ui } from './theme.ts';

/**
 * One tint of the golden star for each stage of a card; a later stage lies over those before. They also differ in
 * brightness, for players who mix up their colours.
 */
const stages = ['#ffffff', '#ffb080', '#d0504a', '#b6ff9c', '#7a3cff'] as const;

/** Six places for stars, "1" to "6", which the screen shows one by one. */
const places = (name: string, size: number, look: Partial<NodeSpec>): Part =>
  row(
    { name, width: 6 * size, height: size },
    [1, 2, 3, 4, 5, 6].map(
      (place) => ({ type: 'Image', name: `${place}`, skin: ui('star'), width: size, height: size, ...look }) as Part,
    ),
  );

/** Six places for stars over six empty ones. */
export const sixStars = (name: string, size: number, fields: Common = {}): Part =>
  layers({ name, width: 6 * size, height: size, ...fields }, [
    places('Empty', size, { skin: ui('star_empty') } as Partial<NodeSpec>),
    ...(places('', size, { visible: false }).nodes ?? []).map((star, place) => ({ ...star, x: place * size, y: 0 })),
  ]);

/** The stars of a card: "Star_0" to "Star_4", one upon another, each with its places "1" to "6". */
export const stars = (name: string, size: number, fields: Common = {}, more: readonly Part[] = []): Part =>
  layers({ name, width: 6 * size, height: size, ...fields }, [
    places('Empty', size, { skin: ui('star_empty') } as Partial<NodeSpec>),
    ...stages.map((color, stage) => {
      const line = places(`Star_${stage}`, size, { visible: false, color } as Partial<NodeSpec>);
      return { ...line, nodes: [...(line.nodes ?? []), ...more] } as Part;
    }),
  ]);

export interface StaffCardOptions extends Common {
  width: number;
  /** The frame around the card, which the screen colours. */
  frame?: string;
  /** Without it the card is as high as its picture. */
  height?: number;
  /** How high the band is, at whose lower edge the name stands. */
  band?: number;
}

/** How wide a card's frame is. */
const EDGE = 8;

/**
 * A member of staff: "Bg" and "Icon", the band "Bottom" with the "Name", and the trade, "Career".
 * "Bg_1" and "Icon_1" show somebody absent in evening light. What else lies on it has places of its own.
 */
export function staffCard(name: string, options: StaffCardOptions, more: readonly Part[] = []): Part {
  const { width, height = 0, frame = 'Frame', band = 60, ...fields } = options;
  const inner = width - 2 * EDGE;
  const tall = height ? height - 2 * EDGE : Math.round(inner * 1.3);
  const picture = { x: EDGE, y: EDGE, width: inner, height: tall } as const;
  const size = Math.min(1, (tall * 233) / (inner * 300));
  const bust = {
    x: EDGE + Math.round((inner * (1 - size)) / 2),
    y: EDGE + tall - Math.round((inner * size * 300) / 233),
    width: Math.round(inner * size),
    height: Math.round((inner * size * 300) / 233),
  };
  return layers({ name, width, height: tall + 2 * EDGE, ...fields }, [
    {
      type: 'Image',
      name: frame,
      skin: ground.field.skin,
      slice: ground.field.slice,
      layout: { left: 0, right: 0, top: 0, bottom: 0 },
    },
    { type: 'Image', name: 'Bg', ...picture },
    { type: 'Image', name: 'Icon', ...bust },
    {
      type: 'Image',
      name: 'Bg_1',
      skin: ui('dusk'),
      slice: [2, 2, 2, 2],
      ...picture,
      height: tall - band + 4,
      visible: false,
    },
    { type: 'Image', name: 'Icon_1', color: '#e2dbea', ...bust, visible: false },
    { type: 'Image', name: 'Bottom', x: EDGE, y: EDGE + tall - band, width: inner, height: band },
    label('Name', {
      ...text.caption,
      // Only a thin rim: the letters stay sharp.
      stroke: 1,
      fontSize: 26,
      bold: true,
      fits: ['TextItem.Card.nameId'],
      align: 'center',
      valign: 'bottom',
      x: EDGE + 8,
      y: EDGE + tall - band + 12,
      width: inner - 16,
      height: band - 24,
    }),
    { type: 'Image', name: 'Career', width: 48, height: 48, x: EDGE + 8, y: EDGE + 8 },
    ...more,
  ]);
}
