import {
  button,
  color,
  column,
  dialog,
  label,
  layers,
  list,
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
  layers({ name: 'HeadFrame', ground: 'inset', width: 200, height: 200 }, [
    { type: 'Image', name: 'Head', width: 176, height: 176 },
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

const shelf = (name: string, textId: number, height: number, cells: Part): Part =>
  column({ name, ground: 'inset', pad: space.m, gap: space.s }, [
    label('Label', { textId, bold: true }),
    { ...cells, height },
  ]);

/** The sign of a craft, with its level on it. */
const craft = layers({ width: 108, height: 108 }, [
  { type: 'Image', name: 'Image' },
  label('Name', {
    look: 'title',
    stroke: 8,
    strokeColor: color.cream,
    align: 'center',
    fits: ['12'],
    layout: { left: 0, right: 0, bottom: 0 },
  }),
]);

const HOUSE = 256;

const house = column({ ground: 'cell', width: 181, height: HOUSE, pad: space.s, gap: 4 }, [
  { type: 'Image', name: 'Building', width: 150, height: 140 },
  label('Label', {
    look: 'small',
    fontSize: 24,
    align: 'center',
    lines: 3,
    valign: 'top',
    fits: ['Storytelling Teahouse\nLevel 10', '说书茶馆\n10级'],
  }),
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
      height: 752 + HOUSE,
      layout: { centerX: 0, centerY: 0 },
    },
    [
      person,
      shelf('Career', 10393, 108, list('List_1', { sideways: true, columns: 4, gap: space.m }, craft) as Part),
      shelf('Building', 10965, HOUSE, list('List_2', { sideways: true, columns: 3, gap: space.s }, house) as Part),
      button('CancelBtn', { fits: [10394], width: half, layout: { centerX: -155, bottom: space.xl } }),
      button('ConfirmBtn', {
        color: 'jade',
        fits: [10396, 10395],
        width: half,
        layout: { centerX: 155, bottom: space.xl },
      }),
      level,
      area('info1Button', 64, 224),
      area('info2Button', 312, 186),
      area('info3Button', 522, HOUSE + 78),
      // Beside it lies the button that ends a friendship.
      { ...area('info4Button', HOUSE + 624, touch), layout: { left: width / 2, right: space.l, top: HOUSE + 624 } },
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
