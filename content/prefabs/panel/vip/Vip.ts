import { label, layers, list, panel, row, space } from '../../kit/index.ts';
import { framedHead } from '../../kit/player.ts';
import { step } from './steps.ts';

const HEAD = 224;
const TOP = 288;
const crown = 'resources/image/feature/privileges.png';

/** What each VIP level brings to the player, who wears a crown here. */
export default panel({ title: 10431, help: true }, [
  row({ height: TOP, gap: space.l }, [
    layers({ width: HEAD, height: TOP }, [
      { type: 'Image', skin: 'resources/image/effect/glow.png', x: -58, y: -4, width: 340, height: 340 },
      ...framedHead(0, 56, HEAD),
      { type: 'Image', skin: crown, anchorX: 0.5, anchorY: 0.5, x: HEAD / 2, y: 56, width: 144, height: 144 },
    ]),
    row({ name: 'Header', ground: 'inset', height: 136, pad: [space.l, 0] }, [
      label('Label', { look: 'large', align: 'center', fits: ['Text.12228 99'] }),
    ]),
  ]),
  layers({}, [list('List_2', { rows: 7, gap: space.m }, step(['Text.12227 99'], { rewards: 2 }))]),
]);
