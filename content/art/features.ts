import { at, icon, type Pictures, picture } from './draw.ts';
import { players } from './people/players.ts';
import { headOnly } from './people/portrait.ts';

/** The sign of each feature, wherever it opens from. */
const signs = {
  cards: 'identification-card',
  shop: 'shopping-bags',
  chat: 'speech-balloon',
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
  music: 'violin',
  effects: 'bell',
  voice: 'parrot',
  pace: 'rabbit',
  home: 'house-with-garden',
};

export default {
  ...Object.fromEntries(Object.entries(signs).map(([name, emoji]) => [`feature/${name}.png`, icon(emoji)])),
  'feature/friends.png': picture(
    96,
    96,
    at(30, 62, headOnly(players.boy), 0.3),
    at(62, 90, headOnly(players.girl), 0.34),
  ),
} satisfies Pictures;
