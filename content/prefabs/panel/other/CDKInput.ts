import { button, column, dialog, label, popup, Show, space, typing } from '../../kit/index.ts';

export default popup([
  dialog({ name: 'Main', title: Show.giftCodeTitle, close: 'CloseButton', host: 'swallow', width: 640 }, [
    column({ gap: space.s }, [
      typing('Input', { prompts: [Show.typeGiftCode], maxChars: 50 }),
      label('Label_2', {
        look: 'small',
        fits: [Show.giftIsYours, Show.noSuchCode, Show.codeAlreadyUsed, Show.codeRunOut, Show.codeNotForYou],
        align: 'center',
      }),
    ]),
    button('ConfirmBtn', { color: 'jade', textId: Show.confirm }),
  ]),
]);
