import { button, dialog, label, layers, popup, Show, space } from '../../kit/index.ts';

export default popup([
  dialog({ name: 'Main', title: Show.contactUs, close: 'CloseButton', host: 'yu', width: 640 }, [
    layers({ ground: 'inset', height: 160, pad: [space.s, 0] }, [
      label('Label', { fits: [`Text.${Show.writeToUs} help@snacktown.example`], lines: 3, align: 'center' }),
    ]),
    button('ConfirmBtn', { color: 'jade', textId: Show.copy }),
  ]),
]);
