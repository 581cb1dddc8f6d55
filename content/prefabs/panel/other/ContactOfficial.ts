import { button, dialog, label, layers, popup, space } from '../../kit/index.ts';

export default popup([
  dialog({ name: 'Main', title: 10947, close: 'CloseButton', host: 'yu', width: 640 }, [
    layers({ ground: 'inset', height: 160, pad: [space.s, 0] }, [
      label('Label', { fits: ['Text.10948 help@snacktown.example'], lines: 3, align: 'center' }),
    ]),
    button('ConfirmBtn', { color: 'jade', textId: 10908 }),
  ]),
]);
