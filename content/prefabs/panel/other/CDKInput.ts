import { button, dialog, label, popup, typing } from '../../kit/index.ts';

export default popup([
  dialog({ name: 'Main', title: 10816, close: 'CloseButton', width: 640 }, [
    typing('Input', { prompts: [10817], maxChars: 50 }),
    label('Label_2', { fits: [10818, 10819, 10820, 10821, 10822], lines: 2, align: 'center' }),
    button('ConfirmBtn', { color: 'jade', textId: 10024 }),
  ]),
]);
