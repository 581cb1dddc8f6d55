import { button, dialog, input, label, layers, popup, touch } from '../../kit/index.ts';

export default popup([
  dialog({ name: 'Main', titles: [10816], close: 'CloseButton', width: 640 }, [
    // On an iPhone the button covers the field, and opens the shell's own.
    layers({ height: touch }, [
      input('Input', { prompts: [10817] }),
      { type: 'Button', name: 'IOSButton', height: touch },
    ]),
    label('Label_2', { fits: [10818, 10819, 10820, 10821, 10822], lines: 2, align: 'center' }),
    button('ConfirmBtn', { color: 'jade', textId: 10024 }),
  ]),
]);
