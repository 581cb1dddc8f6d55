import {
  button,
  dialog,
  dim,
  item,
  label,
  layers,
  list,
  type Part,
  row,
  Show,
  screen,
  space,
} from '../../kit/index.ts';

const whole = { width: screen.width, height: screen.height, x: 0, y: 0, visible: false } as const;

/** The reward for many orders in a day. */
export const dailyReward: Part = layers({ name: 'DailyRewardPanel', ...whole }, [
  dim(),
  dialog({ titles: [Show.ordersOfTheDay], width: 600 }, [
    label('Label_1', { fits: [`Text.${Show.deliveredToday} 50`], align: 'center' }),
    label('Label_2', { fits: [`Text.${Show.rewardAfter} 50`], align: 'center' }),
    list('List', { sideways: true, columns: 3, fit: true, height: 120 }, item('Item')),
    row({ gap: space.l }, [
      button('CloseButton', { textId: Show.cancelButton, wide: true }),
      button('getDailyRewardBtn', { color: 'jade', fits: [Show.collect, Show.collected], wide: true }),
    ]),
  ]),
]);

/** Slides in from the left edge. */
export const news: Part = layers({ name: 'OrderFinish', x: 0, y: 176, width: 300, height: 112, visible: false }, [
  layers({ name: 'Bg', ground: 'toast', width: 300, height: 112, pad: [space.m, space.s] }, [
    label('Label', {
      look: 'light',
      fontSize: 27,
      lines: 2,
      fits: [Show.wordGetsAround, Show.somebodyIsCurious, Show.visitorComingSoon, Show.neighbourIsVisiting],
      align: 'center',
    }),
  ]),
]);

/** Who has been served says so before leaving. */
export const thanks: Part = layers({ name: 'Thanks', width: 146, height: 188, mouseEnabled: false, visible: false }, [
  { type: 'Image', name: 'Image', width: 146, height: 188 },
  layers({ name: 'Words', ground: 'toast', x: -15, y: -28, width: 172, height: 52 }, [
    label('Label', { look: 'light', fontSize: 27, textId: Show.thankYouForHelp, align: 'center' }),
  ]),
]);
