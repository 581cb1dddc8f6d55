import {
  button,
  column,
  dialog,
  dim,
  found,
  label,
  layers,
  type Part,
  plateOf,
  pressArea,
  row,
  samples,
  screen,
  size,
  space,
  type TextId,
  ui,
} from '../../kit/index.ts';

const REWARD = 172;
/** The box of a house, which leaves room for the reward below it. A house without a reward stands there alone. */
export const houseBox = (width: number, height: number): Part =>
  layers({ width, height, y: 0 }, [
    { ...plateOf('inset'), width, height: height - REWARD - space.m, y: 0 },
    { ...plateOf('inset'), name: 'Alone', width, height, y: 0, visible: false },
  ]);

/** A fact about the reward: a sign with a number or without, and words. The button tells more. */
const fact = (name: string, sign: string, number: readonly TextId[] | undefined, words: Part): Part =>
  layers({ width: 148, height: 108 }, [
    column({}, [
      row({ width: 148, height: 48, gap: 14, pack: 'start' }, [
        { type: 'Image', name, width: 44, height: 44 },
        ...(number ? [label(`${name}Label`, { fontSize: 27, bold: true, fits: number })] : []),
      ]),
      words,
    ]),
    { type: 'Image', skin: ui(sign), width: 30, height: 30, x: 26, y: 20 },
    { type: 'Button', name: `${name}Btn` },
  ]);

const words = { fontSize: size.tight, lines: 2, valign: 'top' } as const;

/**
 * The place of a house among others, in the upper right corner of its box, and below the box what it
 * earned while the player was away. `touch` is the reward's button for a player by ear.
 */
export const rank = (width: number, height: number, touch: string): Part =>
  layers({ name: 'Rank', width, height }, [
    layers({ ground: 'cell', width: 288, height: 96, x: width - 288 - space.m, y: space.m }, [
      row({ pad: [space.m, space.s], gap: space.s }, [
        { type: 'Image', name: 'Image_1', width: 64, height: 64 },
        column({ pack: 'center' }, [
          label('Identity', { bold: true, fits: ['Text.RankTitle.titleId'] }),
          label('Proportion', { look: 'small', fits: ['Text.10758 99.99'] }),
        ]),
      ]),
      { type: 'Button', name: 'RankBtn' },
    ]),
    column(
      { name: 'RewardBox', ground: 'cell', width, height: REWARD, y: height - REWARD, pad: [space.l, 12], gap: 6 },
      [
        row({ gap: space.s }, [
          label('', { look: 'small', bold: true, textId: 12157 }),
          label('Tips', { look: 'small', textId: 12154, align: 'right', width: 200, visible: false }),
          label('AFKTimeLabel', {
            look: 'small',
            align: 'right',
            width: 152,
            fits: [...samples.time, '29m 59s/30m', '29分59秒/30分'],
          }),
        ]),
        row({ gap: space.s }, [
          fact('Count', 'arrow_up', samples.count, label('', { ...words, textId: 12156 })),
          fact('Time', 'clock', undefined, label('TimeLabel', { ...words, fits: ['Text.12153 10 10m'] })),
          fact('Level', 'star', ['Text.10758 150'], label('', { ...words, textId: 12158 })),
          layers({ height: 88 }, [button('RewardBtn', { color: 'gold', textId: 10040, wide: true }), found(touch)]),
        ]),
      ],
    ),
  ]);

const WIDTH = 560;

/** Tells what one of the facts means. A tap anywhere closes it. */
export const explanation: Part = layers(
  { name: 'Dialog', width: screen.width, height: screen.height, visible: false },
  [
    dim(''),
    dialog({ width: WIDTH }, [
      row({ gap: space.l }, [
        layers({ width: 120, height: 120 }, [
          { type: 'Image', name: 'Icon', width: 104, height: 104 },
          ...['arrow_up', 'clock', 'star'].map(
            (sign, index): Part => ({
              type: 'Image',
              name: `Logo_${index + 1}`,
              skin: ui(sign),
              width: 52,
              height: 52,
              x: 76,
              y: 76,
            }),
          ),
        ]),
        column({ gap: space.s }, [
          label('Name', { look: 'title', fits: [12156, 12157, 12158] }),
          label('Desc', { lines: 4, valign: 'top', fits: [12159, 12160, 12161] }),
        ]),
      ]),
      label('', { look: 'small', textId: 10194, align: 'center' }),
    ]),
    pressArea('CloseDialogBtn'),
  ],
);
