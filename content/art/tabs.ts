import { type Pictures, picture } from './draw.ts';
import { type Glyph, glyph } from './glyphs.ts';

const tab = (name: Glyph) => picture(64, 64, glyph(name, 64));

/** Pictures of tabs. They are white, because the screens colour the open tab and the others. */
const tabs: readonly Glyph[] = [
  // Buildings to choose from.
  ...(['pot', 'lantern', 'flower'] as const),
  // Staff: how they are sorted, and what is told of each.
  ...(['medal', 'levels', 'star', 'card', 'tools', 'book'] as const),
  // The crafts and their games.
  ...(['lollipop', 'doll', 'dial', 'mallet', 'pair', 'balloons'] as const),
  // The player.
  ...(['person', 'hat', 'coat', 'head', 'frame', 'bubble'] as const),
  // Friends and help.
  ...(['friends', 'newFriend', 'friendShop', 'help', 'list'] as const),
  // Bag, warehouse and shops.
  ...(['all', 'crate', 'bag', 'gem', 'baskets', 'gift', 'coinPlus', 'coins'] as const),
  // The channels of the chat.
  ...(['house', 'horn', 'letter'] as const),
  // One of the town's values.
  'tree',
];

export default {
  ...Object.fromEntries(tabs.map((name) => [`tab/${name}.png`, tab(name)])),
  'kit/tab_synthesis_1.png': tab('shell'),
  'kit/tab_synthesis_2.png': tab('flame'),
} satisfies Pictures;
