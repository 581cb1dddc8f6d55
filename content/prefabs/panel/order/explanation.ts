import { dialog, dim, label, layers, type Part, pressArea, Show, screen, type TextId } from '../../kit/index.ts';

const whole = { width: screen.width, height: screen.height, x: 0, y: 0, visible: false } as const;

/** What a sign or a number means: its names, and what can be said about them. A tap anywhere closes it. */
export const explanation = (names: readonly TextId[], texts: readonly TextId[]): Part =>
  layers({ name: 'Dialog', ...whole }, [
    dim(),
    dialog({ titles: [], width: 560 }, [
      { type: 'Image', name: 'Icon', width: 96, height: 96 },
      label('Name', { look: 'title', fits: names, align: 'center' }),
      label('Desc', { lines: 3, fits: texts, align: 'center' }),
      label('', { look: 'small', textId: Show.tapToClose, align: 'center' }),
    ]),
    pressArea('CloseDialogBtn'),
  ]);
