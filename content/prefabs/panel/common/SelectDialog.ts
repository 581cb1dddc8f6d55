import {
  across,
  button,
  color,
  column,
  dialog,
  inside,
  item,
  label,
  layers,
  list,
  plate,
  popup,
  pressArea,
  row,
  Show,
  size,
  space,
  touch,
  ui,
} from '../../kit/index.ts';

const { width } = inside;
const letters = { look: 'ribbon', textId: Show.chooseYourGifts, align: 'center', height: 72 } as const;

/** The player chooses some of several gifts. The screen makes the box as high as the list. */
export default popup([
  dialog(
    {
      name: 'SelectDialog',
      close: 'BackButton',
      width,
      pad: [space.l, 64, space.xl],
      layout: { centerX: 0, centerY: 0 },
    },
    [
      label('Label', { align: 'center', fits: [`Text.${Show.chosenOutOf} 10 10`] }),
      list(
        'List',
        { rows: 5, gap: space.s, fit: true, width: width - 2 * space.l },
        row({ ground: 'cell', height: 208, pad: [20, 14, 18], gap: 20 }, [
          plate('Lit', 'selected', { visible: false }),
          item('Item', { size: 164 }),
          column({ gap: 4, pack: 'center' }, [
            row({ gap: space.m }, [
              label('Name', { look: 'title', fits: ['TextItem.ItemCfg.nameId'] }),
              layers({ ground: 'field', width: 64, height: 64 }, [
                { type: 'Image', name: 'Select', skin: ui('check'), width: 52, height: 52 },
              ]),
            ]),
            label('Des', {
              look: 'small',
              fontSize: size.tight,
              lines: 2,
              valign: 'top',
              fits: ['TextItem.ItemCfg.desId'],
            }),
          ]),
          pressArea('SelectBtn'),
        ]),
      ),
      { type: 'Node', height: touch },
      button('ConfirmBtn', {
        color: 'jade',
        textId: Show.takeThese,
        width: 400,
        layout: { centerX: 0, bottom: space.xl },
      }),
      layers({ ground: 'title', height: 80, pad: [48, 0], align: 'start', ...across(width) }, [
        label('Title_2', { ...letters, stroke: 8, strokeColor: color.red }),
        label('Title_1', { ...letters, stroke: 4, strokeColor: color.red }),
        label('Title', letters),
      ]),
      // For fingers that explore: all around the button belongs to it.
      pressArea('info1Button', { layout: { left: 0, right: 0, bottom: 0 }, height: 170 }),
    ],
  ),
]);
