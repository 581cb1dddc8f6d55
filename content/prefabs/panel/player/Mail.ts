import {
  arrange,
  button,
  column,
  dim,
  label,
  layers,
  list,
  nothingOnCard,
  type Part,
  panel,
  plate,
  pressArea,
  row,
  Show,
  screen,
  space,
  ui,
} from '../../kit/index.ts';
import { retitled } from '../../kit/retitled.ts';
import { openMail } from './openMail.ts';
import { BOARD, postmaster, postShelves, SHELF } from './postOffice.ts';

/** A letter stands on a board, clear of those around it. */
const ABOVE = 16;

/** A mail of the list. What has been read pales. */
const mail: Part = layers({ ground: 'cell', height: SHELF - ABOVE }, [
  row({ pad: [space.m, 0], gap: space.m }, [
    { type: 'Image', name: 'Mail', width: 88, height: 88 },
    column({ gap: space.s, pack: 'center' }, [
      label('Name', { bold: true, fits: ['TextMail.MailCfg.titleId'] }),
      row({ height: 34, gap: space.m }, [
        label('Time_1', { look: 'small', fits: ['2026-12-31 23:59'] }),
        label('Time_2', { look: 'small', align: 'right', fits: [`Text.${Show.daysLeft} 30`, Show.lastDay] }),
      ]),
    ]),
  ]),
  plate('Mask', 'inset', { alpha: 0.45, visible: false }),
  // On the envelope.
  { type: 'Image', name: 'Received', skin: ui('check'), width: 52, height: 52, x: 64, y: 68 },
  label('Index', { visible: false, fits: ['99'], x: 0, y: 0, width: 64 }),
  pressArea('Button_List_1'),
]);

const mails = retitled(
  panel({ titles: [Show.mail] }, [
    layers('MailList', [
      postShelves,
      list('List_1', { gap: BOARD + ABOVE, layout: { left: 12, right: 12, top: ABOVE, bottom: 0 } }, mail),
      nothingOnCard('Nothing', [Show.noMail], { width: 552, height: 460, layout: { centerX: 0, centerY: 0 } }),
    ]),
    postmaster,
    row({ gap: space.l }, [
      button('Delete', { textId: Show.deleteReadMail, wide: true }),
      button('GetAll', { color: 'jade', textId: Show.collectAllMail, wide: true }),
    ]),
  ]),
  ['Label_Bg', 'Label'],
  { textId: Show.mail },
);

/** The screen moves the shade between the list and the open mail. */
export default arrange(
  layers({ width: screen.width, height: screen.height }, [dim(), { ...mails, name: 'MailMain' }, openMail]),
);
