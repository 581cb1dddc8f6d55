import { icon, type Pictures } from './draw.ts';

/** The sign of each feature, wherever it opens from. */
const signs = {
  cards: 'identification-card',
  shop: 'shopping-bags',
  chat: 'speech-balloon',
  friends: 'busts-in-silhouette',
  ranks: 'bar-chart',
  honour: 'trophy',
  help: 'handshake',
  first_gift: 'wrapped-gift',
  sign_in: 'spiral-calendar',
  spending: 'money-bag',
  privileges: 'crown',
  energy: 'high-voltage',
  bounties: 'scroll',
  stars: 'glowing-star',
  packs: 'package',
  selling: 'label',
  tasks: 'clipboard',
  raffle: 'admission-tickets',
  synthesis: 'alembic',
};

export default Object.fromEntries(
  Object.entries(signs).map(([name, emoji]) => [`feature/${name}.png`, icon(emoji)]),
) satisfies Pictures;
