import { label, layers, list, panel, row, space, touch } from '../../kit/index.ts';
import { step } from './steps.ts';

/** What each VIP level brings. */
export default panel({ titles: [10431], help: true }, [
  row({ gap: space.m }, [
    { type: 'Image', skin: 'resources/image/feature/privileges.png', width: touch, height: touch },
    row({ name: 'Header', ground: 'inset', height: touch, pad: [space.l, 0] }, [
      label('Label', { look: 'title', align: 'center', fits: ['Text.12228 99'] }),
    ]),
  ]),
  layers({}, [list('List_2', { gap: space.m }, step(['Text.12227 99']))]),
]);
