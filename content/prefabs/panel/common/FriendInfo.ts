import {
  button,
  column,
  dialog,
  label,
  layers,
  list,
  meadow,
  type Part,
  popup,
  row,
  samples,
  space,
  touch,
  ui,
} from '../../kit/index.ts';

const width = 672;
const half = 280;

const fact = (name: string, fits: string): Part => label(name, { look: 'small', fits: [fits] }) as Part;

/** The head, and beside it who somebody is. */
const person = row({ height: 224, gap: space.l }, [
  layers({ name: 'HeadFrame', ground: 'cell', width: 224, height: 224 }, [
    meadow(224, 224, 132),
    { type: 'Image', name: 'Head', width: 200, height: 200 },
  ]),
  column({ gap: 4, pack: 'center' }, [
    label('Name', { look: 'title', fits: samples.player }),
    layers({ name: 'LevelName', height: 44 }, [
      label('Label', { fits: ['TextStage.RoleBreakthroughLevelCfg.epithetId'] }),
    ]),
    column({ name: 'Info', gap: 4 }, [
      fact('Uid', 'Text.10392 88888888'),
      fact('Score', 'Text.10391 999.99K'),
      fact('Vip', 'Text.10397 999.99K'),
    ]),
  ]),
]);

/** The level stands on a badge at the corner of the head. */
const level = layers({ name: 'Level', x: space.xl - 16, y: 212, width: 76, height: 76 }, [
  { type: 'Image', skin: ui('round_cream'), width: 76, height: 76 },
  label('FontClip', { bold: true, align: 'center', fits: samples.level, x: 8, y: 0, width: 60, height: 68 }),
]);

/** The sign of a craft, with its level on a badge beside it. */
const craft = layers({ width: 124, height: 108 }, [
  { type: 'Image', name: 'Image', x: 0, y: 4, width: 100, height: 100 },
  { type: 'Image', skin: ui('round_cream'), x: 76, y: 60, width: 48, height: 48 },
  label('Name', { bold: true, align: 'center', fits: ['12'], x: 78, y: 60, width: 44, height: 44 }),
]);

const crafts = row({ name: 'Career', ground: 'inset', pad: space.m, gap: space.m }, [
  label('Label', { textId: 10393, bold: true, width: 130 }),
  list('List_1', { sideways: true, columns: 3, gap: space.s, height: 108 }, craft),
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
  label('Label', { textId: 10965, bold: true }),
  list('List_2', { sideways: true, columns: 2, gap: space.s, height: HOUSE }, house),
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
      titles: [10390, 10079],
      close: 'BackButton',
      width,
      height: 706 + HOUSE,
      layout: { centerX: 0, centerY: 0 },
    },
    [
      person,
      crafts,
      houses,
      button('CancelBtn', { fits: [10394], width: half, layout: { centerX: -155, bottom: space.xl } }),
      button('ConfirmBtn', {
        color: 'jade',
        fits: [10396, 10395],
        width: half,
        layout: { centerX: 155, bottom: space.xl },
      }),
      level,
      area('info1Button', 64, 224),
      area('info2Button', 312, 140),
      area('info3Button', 476, HOUSE + 78),
      // Beside it lies the button that ends a friendship.
      { ...area('info4Button', HOUSE + 578, touch), layout: { left: width / 2, right: space.l, top: HOUSE + 578 } },
      {
        type: 'Button',
        name: 'ShieldBtn',
        skin: 'resources/image/sign/blocked.png',
        width: touch,
        height: touch,
        x: width - touch - space.xl,
        y: 184,
      },
    ],
  ),
]);
