import {
  button,
  color,
  column,
  found,
  inside,
  label,
  layers,
  list,
  nothingOnCard,
  type Part,
  row,
  Show,
  samples,
  seen,
  space,
  type TextId,
  touch,
  typing,
} from '../../kit/index.ts';
import { playerHead } from '../../kit/player.ts';

/** When somebody was here last. */
const visits: readonly TextId[] = [Show.hereLately, `Text.${Show.daysAway} 6`, Show.longGone];

/** Somebody's picture. Who taps the name beside it means the same; the buttons below the name lie over this one. */
const head = (side: number, press: string, forEar?: false): Part =>
  layers({ width: side, height: side }, [
    playerHead(side),
    { type: 'Button', name: press, forEar, y: -40, width: side + 356, height: side + 40 },
  ]);

/** Who somebody is. */
const who = row({ height: 40, gap: space.s }, [
  label('Name', { bold: true, fits: samples.player }),
  label('Level', { look: 'small', fits: [`Text.${Show.playerLevel} 100`], align: 'right', width: 104 }),
]);

export const myFriends = column({ name: 'MyFriend', gap: space.m }, [
  row({ name: 'FriendCount', ground: 'inset', height: 64, pad: [space.m, 0], gap: space.s }, [
    { type: 'Image', skin: 'resources/image/tab/friends.png', color: color.brown, width: 44, height: 44 },
    label('Label', { fits: ['50/50'], bold: true }),
  ]),
  list(
    'List_2',
    { gap: space.s },
    row({ ground: 'cell', height: 200, pad: [space.m, 0], gap: space.m }, [
      head(120, 'Button_List_2_Head'),
      column({ gap: 4, pack: 'center' }, [
        who,
        label('Des', { look: 'small', fits: visits }),
        row({ gap: space.s }, [
          button('Button_List_2_Receive', { color: 'jade', textId: Show.collect, wide: true }),
          button('Button_List_2_Send', { textId: Show.give, wide: true }),
        ]),
      ]),
    ]),
  ),
  column({ name: 'ButtonBox', gap: space.s }, [
    row({ ground: 'inset', height: 56, pad: [space.m, 0] }, [
      label('CoinDes', { look: 'small', align: 'center', fits: [`Text.${Show.giftsPerDay} 99 99`] }),
    ]),
    row({ gap: space.m }, [
      button('SendAllBtn', { textId: Show.sendAll, wide: true }),
      button('ReceiveAllBtn', { color: 'jade', textId: Show.collectAllPresents, wide: true }),
    ]),
  ]),
]);

/** Stands where a list has nobody, as high as that of friends. */
export const nobody = nothingOnCard('Nobody', [Show.noFriendsYet, Show.nobodyFound, Show.nobodyToRecommend], {
  width: inside.width - 128 - space.m,
  height: 1112,
  folk: ['su', 'yu'],
});

/** The answers to a request; for everybody else the screen shows the button that asks. */
const answers: Part = layers({ height: touch }, [
  row({ gap: space.s }, [
    seen(button('Button_List_3_No', { textId: Show.decline, wide: true })),
    seen(button('Button_List_3_Yes', { color: 'jade', textId: Show.accept, wide: true })),
  ]),
  row({ gap: space.s }, [
    { type: 'Node' },
    seen(button('Button_List_3_Add', { color: 'jade', textId: Show.askToBeFriends, wide: true, visible: false })),
  ]),
]);

/** They stand over what an entry of the menu leads to. */
export const menuAreas: readonly Part[] = [
  found('info1Button', { layout: { left: 0, right: 0, top: 180 }, height: 560 }),
  found('info2Button', { layout: { left: 0, right: 0, top: 0 }, height: 172 }),
  found('info3Button', { layout: { left: 0, right: 0, top: 748 }, height: 560 }),
];

export const newFriends = column({ name: 'NewFriend', gap: space.m, visible: false }, [
  column({ name: 'AddBox', ground: 'inset', pad: space.m, gap: space.s }, [
    row({ name: 'Title', height: 44 }, [label('Label', { textId: Show.lookForAPlayer, bold: true })]),
    row({ gap: space.s }, [
      typing('TextInput', { prompts: [Show.nameOrNumber], maxChars: 20 }),
      button('FindBtn', { textId: Show.find, width: 140 }),
    ]),
  ]),
  list(
    'List_3',
    { gap: space.s },
    row({ ground: 'cell', height: 200, pad: [space.m, 0], gap: space.m }, [
      head(120, 'Button_List_3_Head', false),
      column({ gap: 4, pack: 'center' }, [
        who,
        label('Des', { look: 'small', fits: [Show.wantsToBeFriends, ...visits] }),
        answers,
      ]),
    ]),
  ),
]);
