import {
  button,
  column,
  dialog,
  dim,
  found,
  label,
  layers,
  meadow,
  type Part,
  pressArea,
  row,
  samples,
  screen,
  size,
  space,
  ui,
} from '../../kit/index.ts';

const REWARD = 192;
/** The room between the reward and the rim of the picture. */
const EDGE = 12;

/** Where a house stands. At the foot lie its earnings; flowers grow there if it has none. */
export const houseGround = (width: number, height: number): Part =>
  layers({ ground: 'cell', width, height, y: 0 }, [
    meadow(width, height, Math.round(height * 0.4)),
    layers(
      { name: 'Alone', width, height, visible: false },
      [64, width - 64 - 168].map(
        (x): Part => ({
          type: 'Image',
          skin: 'resources/image/building/flowers.png',
          width: 168,
          height: 168,
          x,
          y: height - 184,
        }),
      ),
    ),
  ]);

/** A fact about the reward: a sign so large, and beside it a value. The button tells more. */
const fact = (name: string, sign: string, side: number, width: number, value: Part): Part =>
  layers({ width, height: 88 }, [
    row({ gap: space.s }, [{ type: 'Image', name, width: side, height: side }, value]),
    { type: 'Image', skin: ui(sign), width: 32, height: 32, x: side - 26, y: 22 + side / 2 },
    { type: 'Button', name: `${name}Btn` },
  ]);

/**
 * The place of a house among others, in the upper right corner of its picture, and at the foot what it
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
    layers(
      {
        name: 'RewardBox',
        ground: 'cell',
        width: width - 2 * EDGE,
        height: REWARD,
        x: EDGE,
        y: height - REWARD - EDGE - 4,
      },
      [
        column({ pad: [space.m, space.s] }, [
          row({ gap: space.s }, [
            fact('Count', 'arrow_up', 72, 320, label('CountLabel', { look: 'large', fits: samples.count })),
            layers({ height: 88 }, [button('RewardBtn', { color: 'gold', textId: 10040, wide: true }), found(touch)]),
          ]),
          row({ gap: space.s }, [
            fact(
              'Time',
              'clock',
              44,
              208,
              label('TimeLabel', { look: 'small', lines: 2, fits: ['Text.12153 10 10m'] }),
            ),
            fact('Level', 'star', 44, 136, label('LevelLabel', { look: 'small', fits: ['Text.10758 150'] })),
            label('AFKTimeLabel', {
              look: 'small',
              align: 'center',
              fits: [...samples.time, '29m 59s/30m', '29分59秒/30分'],
            }),
          ]),
        ]),
        label('Tips', {
          look: 'caption',
          fontSize: size.small,
          textId: 12154,
          align: 'right',
          x: 300,
          y: -44,
          width: width - 2 * EDGE - 316,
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
