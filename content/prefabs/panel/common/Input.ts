import {
  across,
  arrange,
  button,
  dialog,
  dim,
  label,
  layers,
  type Part,
  ribbonTitle,
  roundButton,
  row,
  Show,
  screen,
  space,
  touch,
  typing,
} from '../../kit/index.ts';

const width = 640;

/** A new player has no town yet to stand behind the box. */
const street: Part = {
  type: 'Image',
  name: 'PanelBg',
  skin: 'resources/image/load/UI_wjm_panel_hb.png',
  width: 1170,
  height: 1680,
  layout: { centerX: 0, centerY: 0 },
  mouseThrough: false,
  // The sign hangs where it has hung since the first page.
  nodes: [
    { type: 'Image', skin: 'resources/image/load/logo.png', x: 231, y: 210 },
    { type: 'Image', name: 'Name', x: 375, y: 331, width: 420, height: 112 },
  ],
};

/** What a new name costs, on the button that takes it. */
const badge = row({ name: 'ChangeName', x: 0, y: 0, width: 300, height: touch - space.s, gap: space.s }, [
  { type: 'Image', name: 'Icon', width: 64, height: 64 },
  label('Label', { look: 'call', textId: Show.confirm, width: 150 }),
]);

const note = { look: 'small', align: 'center', lines: 2, x: 0, y: 0, width: width - 2 * space.xl } as const;

const confirm = button('ConfirmBtn', { color: 'jade', fits: [Show.confirm], width: 300 });

export default arrange(
  layers({ width: screen.width, height: screen.height }, [
    dim(),
    street,
    // The box hides the player from the chest down.
    { type: 'Image', name: 'Player', width: 270, height: 400, layout: { centerX: 0, centerY: -336 } },
    dialog({ name: 'SetName', close: 'CloseButton', width, open: true }, [
      row({ gap: space.m }, [
        typing('Input', { prompts: [Show.yourName], maxChars: 16 }),
        roundButton('RandomBtn', 'refresh'),
      ]),
      // What a name may be stands there until one is refused.
      layers({ height: 80 }, [
        label('Label_1', { ...note, fits: [`Text.${Show.nameRulesInChinese} 16`, `Text.${Show.nameRules} 16`] }),
        label('Label_2', {
          ...note,
          color: '#b3341c',
          fits: ['TextErrorCode.*', Show.needRenameCard, `Text.${Show.daysUntilRename} 7`],
        }),
      ]),
      { ...confirm, nodes: [...(confirm.nodes ?? []), badge] },
      ribbonTitle('Bottom', [Show.yourName], across(width)),
    ]),
  ]),
);
