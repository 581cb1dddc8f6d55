import { arrange, dim, layers, panel, row, Show, screen, space, tabs } from '../../kit/index.ts';
import { buy, gift } from './friendBoxes.ts';
import { menuAreas, myFriends, newFriends, nobody } from './friendLists.ts';
import { friendShop } from './friendShop.ts';

const friends = panel({ title: Show.friendsTitle, lit: true }, [
  row({ gap: space.m, align: 'start' }, [
    tabs('List_1', [Show.newFriends, Show.myFriends, Show.shop]),
    layers('Main', [myFriends, newFriends, friendShop, nobody, ...menuAreas]),
  ]),
]);

/** The screen moves the shade between its parts and the boxes of the shop. */
export default arrange(
  layers({ width: screen.width, height: screen.height }, [dim(), ...(friends.nodes ?? []), buy, gift]),
);
