import { button, dialog, label, layers, popup, space } from '../../kit/index.ts';

export default popup([
  dialog({ name: 'Main', title: 10947, close: 'CloseButton', host: 'yu', width: 640 }, [
    label('Label', { textId: 10948, lines: 2, align: 'center' }),
    layers({ ground: 'inset', height: 88, pad: [space.l, 0] }, [
      label('Address', { bold: true, fits: ['help@snacktown.example'], align: 'center' }),
    ]),
    button('ConfirmBtn', { color: 'jade', textId: 10908 }),
  ]),
]);
