import {
  arrange,
  button,
  dim,
  type Ground,
  label,
  layers,
  list,
  type Part,
  paragraph,
  plateOf,
  roundButton,
  row,
  Show,
  screen,
  size,
  space,
  type TextId,
  touch,
} from '../../kit/index.ts';

const { width, height, top } = screen;

/** Whoever speaks, the words stand on the same sheet, which hides where pictures end and goes on below long phones. */
const sheet = { x: -4, y: 1130, width: width + 8, height: 510 } as const;
const margin = space.xl + 4;
const inner = sheet.width - 2 * margin;

const line = { fits: ['TextPlot.*'], fontSize: 42, leading: 4 } as const;

/** A sheet with its words in "blank". */
const said = (name: string, look: Ground, words: readonly Part[], more: readonly Part[] = []): Part => ({
  ...plateOf(look),
  name,
  ...sheet,
  visible: false,
  nodes: [{ type: 'Node', name: 'blank', x: 0, y: 0, width: sheet.width, height: sheet.height, nodes: words }, ...more],
});

/** Who speaks, on a ribbon across the upper edge. */
const speaker = (name: string, fits: readonly TextId[]): Part =>
  row({ ground: 'title', x: (sheet.width - 460) / 2, y: -44, width: 460, height: 80, pad: [44, 0], align: 'start' }, [
    label(name, { look: 'ribbon', fits, align: 'center', height: 72 }),
  ]);

const words = (name: string): Part => label(name, { ...line, lines: 3, valign: 'top', x: margin, y: 64, width: inner });

const townsperson = said('Dialog_A', 'panel', [speaker('txt_0', ['TextItem.Profile.nameId']), words('txt_1')]);

const player = said('Dialog_C', 'panel', [speaker('txt_1', [Show.you]), words('txt_0')]);

/** Nobody speaks: what happens is told. The screen measures the blank as one line of text. */
const narrator = said('Dialog_D', 'inset', [
  paragraph('txt_0', { ...line, text: ' ', align: 'center', x: margin, y: 100, width: inner }),
]);

/** The caption of a button under another name. */
const captioned = (name: string, of: Part): Part => ({
  ...of,
  nodes: of.nodes?.map((face) => ({ ...face, nodes: face.nodes?.map((caption) => ({ ...caption, name })) })) as Part[],
});

/** Somebody asks for items. */
const wish = said(
  'Dialog_B',
  'panel',
  [
    label('txt_0', { look: 'title', fits: [Show.bringMeThis], align: 'center', x: margin, y: 44, width: inner }),
    { ...plateOf('toast'), x: margin, y: 112, width: inner, height: 104 },
    label('txt_1', {
      look: 'tinted',
      fontSize: size.title,
      bold: true,
      fits: [`Text.${Show.wantedThing} 999 Bamboo 999 999`],
      align: 'center',
      x: margin,
      y: 122,
      width: inner,
      height: 84,
    }),
  ],
  [
    captioned(
      'Label_1',
      button('GiveButton', {
        color: 'jade',
        fits: [Show.handOver, Show.cancel],
        width: 360,
        x: (sheet.width - 360) / 2,
        y: 250,
      }),
    ),
  ],
);

/** What the player can answer: it grows upwards from the lower edge, over the hint to go on. */
const answers = list(
  'List_Opt',
  { gap: 12, fit: true, anchorY: 1, x: space.xl, y: height - space.xl, width: width - 2 * space.xl, visible: false },
  layers({ height: touch }, [
    captioned('label', button('List_Opt_Button', { fits: ['TextPlot.PlotDialogue.optId'], wide: true })),
  ]),
);

export default arrange(
  layers({ width, height }, [
    dim(''),
    // The screen behind has a button in the same corner.
    dim(''),
    { type: 'Image', name: 'Bg_Image', width, height, layout: { centerX: 0, centerY: 0 } },
    layers({ name: 'Bg', width, height }, [
      { type: 'Image', name: 'head', anchorX: 0.5, anchorY: 0.5, x: 360, y: 880, width: 932, height: 1200 },
      townsperson,
      player,
      narrator,
      label('Label', { fontSize: size.small, textId: Show.tapToContinue, align: 'center', x: 0, y: 1478, width }),
      { type: 'Button', name: 'SureButton', x: 0, y: 0, width, height, visible: false },
      wish,
      answers,
    ]),
    roundButton('BackButton', 'back', { x: space.l, y: top }),
    dim('Mask', { visible: false }),
  ]),
);
