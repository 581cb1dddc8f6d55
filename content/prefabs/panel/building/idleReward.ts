import {
  button,
  column,
  dialog,
  dim,
  found,
  label,
  layers,
  type Part,
  pressArea,
  row,
  samples,
  screen,
  space,
  type TextId,
  ui,
} from '../../kit/index.ts';

const REWARD_HEIGHT = 152;

/** A fact about the reward, below the picture of what comes in. The button tells more. */
const fact = (name: string, fits: readonly TextId[], sign: string): Part =>
  layers({ width: 136, height: 124 }, [
    column({ gap: 4 }, [
      { type: 'Image', name, width: 52, height: 52 },
      label(`${name}Label`, { look: 'small', lines: 2, align: 'center', fits }),
    ]),
    { type: 'Image', skin: ui(sign), width: 34, height: 34, x: 80, y: 26 },
    { type: 'Button', name: `${name}Btn` },
  ]);

/**
 * The place of a house among others, in the upper right corner of its box, and along the lower edge
 * what it earned while the player was away. `touch` is the reward's button for a player by ear.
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
    layers(
      {
        name: 'RewardBox',
        ground: 'cell',
        width: width - 2 * space.m,
        height: REWARD_HEIGHT,
        x: space.m,
        y: height - REWARD_HEIGHT - space.m,
      },
      [
        row({ pad: [12, 12], gap: space.s }, [
          fact('Count', samples.count, 'arrow_up'),
          fact('Time', ['Text.12153 10 10m'], 'clock'),
          fact('Level', ['Text.10758 150'], 'star'),
          column({ gap: 4 }, [
            label('AFKTimeLabel', {
              look: 'small',
              align: 'center',
              fits: [...samples.time, '29m 59s/30m', '29分59秒/30分'],
            }),
            layers({}, [button('RewardBtn', { color: 'gold', textId: 10040, wide: true }), found(touch)]),
          ]),
        ]),
        label('Tips', {
          look: 'caption',
          textId: 12154,
          align: 'right',
          x: 280,
          y: -34,
          width: width - 2 * space.m - 280 - space.s,
          visible: false,
        }),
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
