import { button, column, dialog, label, popup, space, typing } from '../../kit/index.ts';

export default popup([
  dialog({ name: 'Main', title: 10816, close: 'CloseButton', host: 'swallow', width: 640 }, [
    column({ gap: space.s }, [
      typing('Input', { prompts: [10817], maxChars: 50 }),
      label('Label_2', { look: 'small', fits: [10818, 10819, 10820, 10821, 10822], align: 'center' }),
    ]),
    button('ConfirmBtn', { color: 'jade', textId: 10024 }),
  ]),
]);
