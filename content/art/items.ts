import { at, box, circle, color, emoji, icon, outline, type Picture, type Pictures, path, picture } from './draw.ts';
import { oneMaterial } from './recolour.ts';
import { lantern } from './street.ts';

/** A round token of metal or jade with a sign. */
const token = (fill: string, light: string, edge: string, sign: string): Picture =>
  picture(
    96,
    96,
    circle(48, 48, 42, fill, outline(5)),
    circle(48, 48, 32, 'none', outline(4, edge)),
    path('M22 34Q28 22 40 18', 'none', outline(6, light)),
    sign,
  );

const bronze = ['#d59a5b', '#ecc08a', '#a86f35'] as const;

/** A tree in full blossom. */
const tree =
  box(44, 50, 8, 26, 3, '#a4703f', outline(3)) +
  path('M48 20Q62 18 64 32Q76 36 70 48Q64 58 48 54Q32 58 26 48Q20 36 32 32Q34 18 48 20Z', '#d9b0e8', outline(4));

/** The colour of each value of the town, and its sign. */
export const townValues = {
  taste: ['#f08b15', at(18, 18, emoji('pot-of-food', 60))],
  comfort: ['#b07fcb', tree],
  joy: ['#6d990f', lantern(48, 18, 0.66, '#a5cf5a', false)],
} as const;

const currencies: Record<string, Picture> = {
  coin: token(color.gold, color.goldLight, '#d4922a', at(26, 26, emoji('steaming-bowl', 44))),
  gem: icon('gem-stone'),
  friend_coin: token('#f59bb0', '#ffc6d2', '#d8708a', at(25, 26, emoji('red-heart', 46))),
  energy: token('#7cc4e8', '#b9e4f7', '#4a98c0', at(24, 24, emoji('high-voltage', 48))),
  shop_coin: token(...bronze, box(36, 36, 24, 24, 5, color.cream, outline(5))),
  sugar_coin: token('#f2866b', '#fbb9a6', '#cc5f45', at(24, 24, emoji('lollipop', 48))),
  dough_coin: token('#b9a3e3', '#ddd0f5', '#8d74c0', at(24, 24, emoji('dumpling', 48))),
  bounty_coin: token(color.jade, color.jadeLight, color.jadeDark, at(24, 23, emoji('star', 48))),
  ...Object.fromEntries(
    Object.entries(townValues).map(([name, [edge, sign]]) => [
      `town_${name}`,
      picture(96, 96, circle(48, 48, 43, color.cream, outline(7, edge)), sign),
    ]),
  ),
};

/** Items that are an emoji as it is, by kind. */
const emojis: Record<string, string> = {
  // Food.
  rice: 'cooked-rice',
  noodles: 'steaming-bowl',
  dumpling: 'dumpling',
  pancake: 'pancakes',
  flatbread: 'stuffed-flatbread',
  rice_ball: 'rice-ball',
  sweet_skewer: 'dango',
  savoury_skewer: 'oden',
  hot_pot: 'pot-of-food',
  curry: 'curry-rice',
  lunch_box: 'bento-box',
  fried_shrimp: 'fried-shrimp',
  fish_cake: 'fish-cake-with-swirl',
  takeaway: 'takeout-box',
  moon_cake: 'moon-cake',
  cookie: 'cookie',
  custard: 'custard',
  shaved_ice: 'shaved-ice',
  sweet_potato: 'roasted-sweet-potato',
  chestnut: 'chestnut',
  popcorn: 'popcorn',
  milk_tea: 'bubble-tea',
  tea: 'teacup-without-handle',
  salad: 'green-salad',
  dough_twist: 'pretzel',
  ice_cream: 'soft-ice-cream',
  fried_noodles: 'spaghetti',
  drumstick: 'poultry-leg',
  waffle: 'waffle',
  leaf_parcel: 'tamale',
  sushi: 'sushi',
  layer_cake: 'shortcake',
  doughnut: 'doughnut',
  milk_bread: 'bread',
  seafood_rice: 'shallow-pan-of-food',
  stew: 'fondue',
  // What food is made of.
  egg: 'egg',
  grain: 'sheaf-of-rice',
  milk: 'glass-of-milk',
  honey: 'honey-pot',
  salt: 'salt',
  butter: 'butter',
  chili: 'hot-pepper',
  garlic: 'garlic',
  ginger: 'ginger-root',
  onion: 'onion',
  greens: 'leafy-green',
  carrot: 'carrot',
  potato: 'potato',
  tomato: 'tomato',
  eggplant: 'eggplant',
  mushroom: 'brown-mushroom',
  beans: 'beans',
  corn: 'ear-of-corn',
  peanuts: 'peanuts',
  meat: 'cut-of-meat',
  fish: 'fish',
  shrimp: 'shrimp',
  crab: 'crab',
  peach: 'peach',
  lemon: 'lemon',
  strawberry: 'strawberry',
  watermelon: 'watermelon',
  // Materials and tools.
  wood: 'wood',
  brick: 'brick',
  stone: 'rock',
  bolt: 'nut-and-bolt',
  thread: 'thread',
  yarn: 'yarn',
  feather: 'feather',
  bamboo: 'pine-decoration',
  jar: 'jar',
  seedling: 'seedling',
  paint: 'artist-palette',
  hammer: 'hammer',
  pick: 'pick',
  axe: 'axe',
  scissors: 'scissors',
  // What a craft is done with.
  brush: 'paintbrush',
  fingers: 'pinching-hand',
  // Gifts.
  gift: 'wrapped-gift',
  red_envelope: 'red-envelope',
  parcel: 'package',
  basket: 'basket',
  toy: 'teddy-bear',
  // Tickets and papers.
  ticket: 'ticket',
  entry_ticket: 'admission-tickets',
  rename_card: 'memo',
  letter: 'love-letter',
  scroll: 'scroll',
  map: 'world-map',
  // Books.
  recipe_book: 'notebook-with-decorative-cover',
  books: 'books',
  // What players use.
  hourglass: 'hourglass-not-done',
  medal: 'sports-medal',
  trophy: 'trophy',
  lantern: 'red-paper-lantern',
  fan: 'folding-hand-fan',
  puzzle: 'puzzle-piece',
};

/** The books of water, herbs and fire: a sign tells each from the others, also without its colour. */
const books = { blue: 'droplet', green: 'herb', orange: 'fire' } as const;
const book = (cover: string, sign: string): Picture =>
  picture(96, 96, emoji(`${cover}-book`, 96), circle(49, 40, 23, color.cream), at(33, 24, emoji(sign, 32)));

/** Sugar as it is poured. */
const syrup = picture(96, 96, oneMaterial(emoji('pouring-liquid', 96), ['#7a4a12', '#e8921f', '#ffd470', '#fff0b8']));

export default Object.fromEntries([
  ['item/syrup.png', syrup],
  ...Object.entries(books).map(([cover, sign]) => [`item/book_${cover}.png`, book(cover, sign)]),
  ...Object.entries(currencies).map(([name, drawn]) => [`item/${name}.png`, drawn]),
  ...Object.entries(emojis).map(([name, drawn]) => [`item/${name}.png`, icon(drawn)]),
]) satisfies Pictures;
