import {
  button,
  column,
  dialog,
  ground,
  label,
  layers,
  list,
  nothingOnCard,
  popup,
  roundButton,
  row,
  Show,
  samples,
  size,
  space,
  ui,
} from '../../kit/index.ts';

const width = 656;
const side = 104;

const player = row({ ground: 'cell', height: 136, pad: [space.m, 0], gap: space.m }, [
  layers({ width: side, height: side }, [
    { type: 'Image', skin: ground.inset.skin, slice: ground.inset.slice, width: side, height: side },
    {
      type: 'Image',
      name: 'Head',
      width: side,
      height: side,
      nodes: [
        { type: 'Image', name: 'Image', x: 10, y: 10, width: side - 20, height: side - 20 },
        { type: 'Image', skin: ui('round_cream'), x: -8, y: side - 36, width: 44, height: 44 },
        label('Level', {
          fontSize: 27,
          align: 'center',
          fits: samples.level,
          x: -4,
          y: side - 36,
          width: 36,
          height: 40,
        }),
      ],
    },
  ]),
  column({ gap: 4, pack: 'center' }, [
    label('Name', { bold: true, fits: samples.player }),
    row({ height: 34, gap: space.s }, [
      label('Level', { look: 'small', fontSize: size.tight, fits: [`Text.${Show.playerLevel} 100`], width: 104 }),
      label('Des', {
        look: 'small',
        fontSize: size.tight,
        fits: [Show.hereLately, `Text.${Show.daysAway} 6`, Show.longGone],
      }),
    ]),
  ]),
  button('Button_List_1', { textId: Show.unblock, width: 144 }),
]);

/** Players who can't write to this one. The screen makes the box as high as the list. */
export default popup([
  dialog({ name: 'Blacklist', title: Show.blockedPlayers, width, layout: { centerX: 0, centerY: 0 } }, [
    row({ name: 'ListCount', height: 40 }, [
      label('Label', { align: 'center', fits: [`Text.${Show.blockedCount} 50 50`] }),
    ]),
    list('List_1', { rows: 6, gap: space.s, fit: true, width: width - 2 * space.xl - 12 }, player),
    nothingOnCard('Nothing', [Show.nobodyBlocked], {
      width: width - 2 * space.xl,
      height: 420,
      layout: { centerX: 0, top: 128 },
    }),
  ]),
  roundButton('BackButton', 'close'),
]);
