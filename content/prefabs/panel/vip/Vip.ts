import { label, layers, list, panel, row, space } from '../../kit/index.ts';
import { framedHead } from '../../kit/player.ts';
import { step } from './steps.ts';

const HEAD = 176;
const crown = 'resources/image/feature/privileges.png';

/** What each VIP level brings to the player, who wears a crown here. */
export default panel({ title: 10431, help: true }, [
  row({ height: 216, gap: space.l }, [
    layers({ width: HEAD, height: 216 }, [
      { type: 'Image', skin: 'resources/image/effect/glow.png', x: -52, y: -20, width: 280, height: 280 },
      ...framedHead(0, 40, HEAD),
      { type: 'Image', skin: crown, anchorX: 0.5, anchorY: 0.5, x: HEAD / 2, y: 40, width: 112, height: 112 },
    ]),
    row({ name: 'Header', ground: 'inset', height: 112, pad: [space.l, 0] }, [
      label('Label', { look: 'title', align: 'center', fits: ['Text.12228 99'] }),
    ]),
  ]),
  layers({}, [list('List_2', { gap: space.m }, step(['Text.12227 99']))]),
]);
