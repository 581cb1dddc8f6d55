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
  Show,
  samples,
  screen,
  size,
  space,
  touch,
  ui,
} from '../../kit/index.ts';

const REWARD = 156;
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

/** The signs and the button stand on one line, the words below them on another. */
const SIGN = 64;

/** A fact about the reward: a sign, and below it a value. The button tells more. */
const fact = (name: string, sign: string, width: number, value: Part): Part =>
  layers({ width }, [
    column({}, [
      layers({ height: touch }, [
        { type: 'Image', name, width: SIGN, height: SIGN },
        { type: 'Image', skin: ui(sign), width: 32, height: 32, x: SIGN - 24, y: 50 },
      ]),
      value,
    ]),
    { type: 'Button', name: `${name}Btn` },
  ]);

/**
 * The place of a house among others, in the upper right corner of its picture, and at the foot what it
 * earned while the player was away. `press` is the reward's button for a player by ear.
 */
export const rank = (width: number, height: number, press: string): Part =>
  layers({ name: 'Rank', width, height }, [
    layers({ ground: 'cell', width: 288, height: 96, x: width - 288 - space.m, y: space.m }, [
      row({ pad: [space.m, space.s], gap: space.s }, [
        { type: 'Image', name: 'Image_1', width: 64, height: 64 },
        column({ pack: 'center' }, [
          label('Identity', { bold: true, fontSize: 28, fits: ['Text.RankTitle.titleId'] }),
          label('Proportion', { look: 'small', fits: [`Text.${Show.percent} 99.99`] }),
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
        row({ pad: [space.m, space.s], gap: space.s }, [
          fact('Count', 'arrow_up', 120, label('CountLabel', { look: 'title', align: 'center', fits: samples.count })),
          fact(
            'Time',
            'clock',
            168,
            label('TimeLabel', { align: 'center', fits: [`Text.${Show.amountEvery} 10 10m`] }),
          ),
          fact('Level', 'star', 104, label('LevelLabel', { align: 'center', fits: [`Text.${Show.percent} 150`] })),
          column({}, [
            layers({ height: touch }, [
              button('RewardBtn', { color: 'jade', textId: Show.collect, wide: true }),
              found(press),
            ]),
            label('AFKTimeLabel', { align: 'center', fits: [...samples.time, '29m 59s/30m', '29分59秒/30分'] }),
          ]),
        ]),
        label('Tips', {
          look: 'caption',
          fontSize: size.small,
          textId: Show.itIsFull,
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
          label('Name', { look: 'title', fits: [Show.waitingForYou, Show.whileYouAreAway, Show.rankBonus] }),
          label('Desc', {
            lines: 4,
            valign: 'top',
            fits: [Show.whatWaitingMeans, Show.whatBuildingEarns, Show.whatRankBonusMeans],
          }),
        ]),
      ]),
      label('', { look: 'small', textId: Show.tapToClose, align: 'center' }),
    ]),
    pressArea('CloseDialogBtn'),
  ],
);
