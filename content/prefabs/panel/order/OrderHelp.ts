import {
  button,
  column,
  label,
  layers,
  list,
  nothingOnCard,
  type Part,
  panel,
  pressArea,
  row,
  Show,
  samples,
  seen,
  space,
  tabs,
} from '../../kit/index.ts';

const WIDTH = 528;
const kinds = [Show.friend, Show.neighbour];

const coin = row({ width: 140, height: 64, gap: 4 }, [
  layers({ width: 60, height: 60 }, [
    { type: 'Image', name: 'Bg', width: 60, height: 60 },
    { type: 'Image', name: 'Icon', width: 48, height: 48 },
  ]),
  label('Number', { look: 'small', fontSize: 25, bold: true, fits: samples.count }),
  pressArea('Button_List_4'),
]);

const thing = layers({ width: 88, height: 88 }, [
  { type: 'Image', name: 'Bg', width: 80, height: 80 },
  { type: 'Image', name: 'Icon', width: 62, height: 62 },
  { type: 'Image', name: 'Frame', width: 80, height: 80 },
  label('Number', { look: 'count', fits: samples.count, align: 'right', x: 4, y: 52, width: 80 }),
  pressArea('Button_List_5'),
]);

/** Who needs help, with what, and what helping brings. */
const request = column({ ground: 'cell', pad: space.m, gap: space.m }, [
  row({ gap: space.m, align: 'start' }, [
    { type: 'Image', name: 'Head', width: 108, height: 108 },
    column({}, [
      label('PlayerName', { look: 'title', fontSize: 35, fits: samples.player }),
      label('Type', { look: 'small', fits: kinds }),
      label('OrderName', { bold: true, fits: ['TextItem.ItemCfg.nameId'] }),
    ]),
    layers({ name: 'Item', width: 120, height: 120 }, [
      { type: 'Image', name: 'Bg', width: 120, height: 120 },
      { type: 'Image', name: 'Icon', width: 94, height: 94 },
      label('Number', { look: 'count', fits: ['999K/12', '99.99万/12'], align: 'right', x: 0, y: 88, width: 120 }),
      pressArea('ItemBtn'),
    ]),
  ]),
  row({ ground: 'inset', height: 104, pad: [space.s, 0], gap: space.s }, [
    list('List_4', { columns: 2, gap: space.s, fit: true, height: 64 }, coin),
    list('List_5', { sideways: true, columns: 2, gap: space.s, fit: true, width: 184, height: 88 }, thing),
  ]),
  seen(button('Button_List_3', { color: 'jade', textId: Show.helpFriend, wide: true })),
]);

/** Who has helped, and when. */
const record = column({ ground: 'cell', height: 152, pad: [space.l, space.m], gap: 4 }, [
  label('Content', { lines: 2, fits: [`Text.${Show.helpRecord} Wandering_Cook Neighbour 12 Savoury_Skewer`] }),
  label('Date', { look: 'small', fits: ['2026-12-25 05:41'] }),
]);

const shown: readonly Part[] = [
  list('List_3', { gap: space.m }, request),
  list('List_2', { gap: space.m, visible: false }, record),
  nothingOnCard('Tips', [Show.nobodyNeedsHelp, Show.noHelpYet], {
    x: 0,
    y: 0,
    width: WIDTH,
    height: 1280,
    folk: ['he', 'shi'],
  }),
];

/** Friends ask, friends help. */
export default panel({ title: Show.helpAmongFriends, help: true, town: true }, [
  row({ gap: space.m, align: 'start' }, [
    tabs('List_1', [Show.whoNeedsHelp, Show.whoHelpedYou]),
    column({ gap: space.m }, [
      row({ ground: 'inset', height: 64, pad: [space.l, 0] }, [
        label('LabelTimes', { fits: [`Text.${Show.timesToHelpLeft} 10`] }),
      ]),
      layers({}, shown),
    ]),
  ]),
]);
