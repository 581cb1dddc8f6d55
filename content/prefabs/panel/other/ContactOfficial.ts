import { button, dialog, label, popup } from '../../kit/index.ts';

export default popup([
  dialog({ name: 'Main', title: 10947, close: 'CloseButton', host: 'yu', width: 640 }, [
    label('Label', { fits: [10948], lines: 4, align: 'center' }),
    button('ConfirmBtn', { color: 'jade', textId: 10908 }),
  ]),
]);
