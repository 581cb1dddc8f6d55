import { inside, label, layers, list, meadow, panel, row, Show, space } from '../../kit/index.ts';
import { framedHead } from '../../kit/player.ts';
import { step } from './steps.ts';

const { width } = inside;
const HEAD = 216;
const TOP = 288;
const crown = 'resources/image/feature/privileges.png';

/** What each VIP level brings to the player, who wears a crown here. */
export default panel({ title: Show.guestOfHonour, help: true }, [
  layers({ ground: 'cell', width, height: TOP }, [
    meadow(width, TOP, 196, true),
    { type: 'Image', skin: 'resources/image/effect/glow.png', x: 4, y: 4, width: 272, height: 272 },
    ...framedHead(space.l, 56, HEAD),
    { type: 'Image', skin: crown, anchorX: 0.5, anchorY: 0.5, x: space.l + HEAD / 2, y: 60, width: 136, height: 136 },
    row(
      { name: 'Header', ground: 'panel', x: 268, y: 152, width: width - 268 - space.l, height: 112, pad: [space.l, 0] },
      [label('Label', { look: 'large', align: 'center', fits: [`Text.${Show.yourRankIs} 99`] })],
    ),
  ]),
  layers({}, [list('List_2', { rows: 7, gap: space.m }, step([`Text.${Show.rank} 99`], { rewards: 2 }))]),
]);
