import {
  button,
  column,
  dialog,
  label,
  layers,
  list,
  meadow,
  type Part,
  plate,
  popup,
  row,
  Show,
  samples,
  space,
  touch,
  ui,
} from '../../kit/index.ts';

const width = 672;
const half = 280;
const HEAD = 272;

const fact = (name: string, fits: string): Part => label(name, { look: 'small', fits: [fits] }) as Part;

/** The head, and beside it who somebody is. */
const person = row({ height: HEAD, gap: space.l }, [
  layers({ name: 'HeadFrame', ground: 'cell', width: HEAD, height: HEAD }, [
    meadow(HEAD, HEAD, 212, true),
    { type: 'Image', name: 'Head', x: 16, y: 12, width: 240, height: 240 },
  ]),
  column({ gap: 4, pack: 'center' }, [
    label('Name', { look: 'large', fontSize: 44, fits: samples.player }),
    layers({ name: 'LevelName', height: 44 }, [
      label('Label', { fits: ['TextStage.RoleBreakthroughLevelCfg.epithetId'] }),
    ]),
    column({ name: 'Info', gap: 4 }, [
      fact('Uid', `Text.${Show.playerNumber} 88888888`),
      fact('Score', `Text.${Show.playerTotalScore} 999.99K`),
      fact('Vip', `Text.${Show.contribution} 999.99K`),
    ]),
  ]),
]);

/** The level stands on a badge at the corner of the head. */
const level = layers({ name: 'Level', x: space.xl - 16, y: HEAD - 12, width: 76, height: 76 }, [
  { type: 'Image', skin: ui('round_cream'), width: 76, height: 76 },
  label('FontClip', { bold: true, align: 'center', fits: samples.level, x: 8, y: 0, width: 60, height: 68 }),
]);

const CRAFT = 124;

/** The sign of a craft, with its level on a badge beside it. */
const craft = layers({ ground: 'cell', width: 276, height: CRAFT, pad: [0, 8, 12] }, [
  { type: 'Image', name: 'Image', width: 100, height: 100 },
  layers({ width: 148, height: 104 }, [
    { type: 'Image', skin: ui('round_cream'), x: 100, y: 56, width: 48, height: 48 },
    label('Name', { bold: true, align: 'center', fits: ['12'], x: 102, y: 56, width: 44, height: 44 }),
  ]),
]);

const place = { layout: undefined, height: CRAFT, alpha: 0.4 } as const;
const two = { columns: 2, gap: space.s } as const;

/** Under the crafts a faint place shows that there is room for a second one. */
const crafts = column({ name: 'Career', ground: 'inset', pad: space.m, gap: space.s }, [
  label('Label', { textId: Show.theirCrafts, bold: true }),
  layers({ height: CRAFT }, [
    row({ gap: space.s }, [plate('', 'cell', place), plate('', 'cell', place)]),
    list('List_1', { sideways: true, ...two, height: CRAFT }, craft),
  ]),
]);

const HOUSE = 302;

const house = column({ ground: 'cell', height: HOUSE, pad: space.s, gap: 4 }, [
  { type: 'Image', name: 'Building', width: 210, height: 196 },
  label('Label', {
    align: 'center',
    lines: 2,
    fits: ['Storytelling Teahouse\nLevel 10', '说书茶馆\n10级'],
  }),
]);

const houses = column({ name: 'Building', ground: 'inset', pad: space.m, gap: space.s }, [
  label('Label', { textId: Show.theirBuildings, bold: true }),
  list('List_2', { sideways: true, ...two, height: HOUSE }, house),
]);

/** Over what the finger of a player by ear looks for. */
const area = (name: string, top: number, height: number): Part => ({
  type: 'Button',
  name,
  visible: false,
  height,
  layout: { left: space.l, right: space.l, top },
});

/** The card of a player. The screen sets the buttons side by side, or one in the middle. */
export default popup([
  dialog(
    {
      name: 'FriendInfo',
      titles: [Show.friendTitle, Show.playerCard],
      close: 'BackButton',
      width,
      height: 814 + HOUSE,
      layout: { centerX: 0, centerY: 0 },
    },
    [
      person,
      crafts,
      houses,
      button('CancelBtn', { fits: [Show.remove], width: half, layout: { centerX: -155, bottom: space.xl } }),
      button('ConfirmBtn', {
        color: 'jade',
        fits: [Show.write, Show.addFriend],
        width: half,
        layout: { centerX: 155, bottom: space.xl },
      }),
      level,
      area('info1Button', 64, HEAD),
      area('info2Button', 360, 200),
      area('info3Button', 584, HOUSE + 78),
      // Beside it lies the button that ends a friendship.
      { ...area('info4Button', HOUSE + 686, touch), layout: { left: width / 2, right: space.l, top: HOUSE + 686 } },
      {
        type: 'Button',
        name: 'ShieldBtn',
        skin: 'resources/image/sign/blocked.png',
        width: touch,
        height: touch,
        x: 18,
        y: 44,
      },
    ],
  ),
]);
