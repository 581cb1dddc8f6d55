import { parse } from 'node:path';
import { expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import type { Image } from '../../../src/engine/index.ts';
import type { Answers, applyInfo } from '../../../src/net/proto.gen.ts';
import { currency } from '../../../src/rules/things.ts';
import { Player } from '../../harness/player.ts';
import { home, swipeTo } from './town.ts';

type Said = NonNullable<Answers['S2C_WorldChat']['messageInfo']>;

const said = (role_name: string, message: string, sendTs: number) =>
  ({ role_id: 7, role_name, message, sendTs }) as Said;

test('the main screen shows the newest three chat messages as they were typed', async () => {
  const player = await Player.sighted();
  const { game: server } = player.servers;
  const lines = () => player.texts('TopUI.Chat.List_Chat');
  expect(lines()).toEqual(['All quiet. Say hello to the town!']);
  server.say('S2C_WorldChat', { messageInfo: said('Mei', 'first', 1) });
  server.say('S2C_WorldChat', { messageInfo: said('<b>Lin', 'second', 2) });
  server.say('S2C_PrivateChat', { messageInfo: said('Su', 'third', 3) });
  server.say('S2C_WorldChat', { messageInfo: said('Mei', 'fourth', 4) });
  await player.wait(0);
  expect(lines().map((line) => line.split('&nbsp;')[1])).toEqual(['Mei: fourth', 'Su: third', '&lt;b>Lin: second']);
  expect(player.node('TopUI.Chat.RedPoint').visible).toBe(true);
});

test('the chat invites the player to say hello only once the town channel is open', async () => {
  const player = await Player.sighted({ level: 4 });
  expect(player.texts('TopUI.Chat.List_Chat')).toEqual(['All quiet in town.']);
});

test('by ear: the entry for the chat says that there is a new letter', async () => {
  const player = await Player.blind();
  player.servers.game.say('S2C_PrivateChat', { messageInfo: said('Su', 'Hello', 3) });
  await swipeTo(player, 'Chat');
  await player.swipe('left');
  player.heard();
  await player.swipe('right');
  expect(player.heard()).toBe('Chat, new letter');
});

test('a reward shows as a toast, and something bought in a panel of its own', async () => {
  const player = await Player.sighted({ coins: 90 });
  const reward = () => {
    player.servers.game.act('pat', (turn) => turn.reward(currency(102, 5)));
    return player.wait(300);
  };
  await reward();
  expect([player.panel, player.toasts()]).toEqual(['MainUI', [expect.stringContaining('5')]]);
  const purse = () => player.texts('RightUI.Currency.Image_1');
  expect(purse()).toEqual(['90']);
  await player.wait(600);
  expect(purse()).toEqual(['95']);
  player.servers.game.say('S2C_PushRecharge');
  await reward();
  expect(player.panel).toBe('RewardDialog');
  game.PanelManager.closeAllPanel();
  await player.wait(300);
  await reward();
  expect(player.panel).toBe('MainUI');
});

test('news that arrives while the main screen is open gets its dot at once', async () => {
  const player = await Player.sighted({ level: 8, coins: 0, items: {} });
  const dots = () =>
    ['BottomUI.Bg.List_1.4.Image', 'BottomUI.Bg.List_1.1.Image', 'RightUI.List_5.1'].map(
      (place) => player.node(place).child('RedPoint') !== undefined,
    );
  // There is a first letter, but no friend request, and the player can't pay for any building.
  expect(dots()).toEqual([true, false, false]);
  player.servers.game.say('S2C_friendApplyNotice', { friend_Apply_info: { roleId: 8 } as applyInfo });
  await player.wait(0);
  expect(dots()).toEqual([true, true, false]);
  await player.change((turn) => turn.give(currency(102, 99_999)));
  expect(dots()).toEqual([true, true, true]);
  // A friend request waits for an answer. That something could be built is less urgent.
  const looks = ['BottomUI.Bg.List_1.1.Image', 'RightUI.List_5.1'].map(
    (place) => (player.node(place).child('RedPoint') as Image).skin,
  );
  expect(looks.map((skin) => parse(skin).name)).toEqual(['dot', 'dot_quiet']);
});

test('by ear: an empty hall of honour says so, and does not open', async () => {
  const player = await Player.blind({ level: 12 });
  await swipeTo(player, 'More');
  await player.doubleTap();
  await swipeTo(player, 'Honours');
  game.RankManager.clearAll();
  player.servers.game.hold('S2C_GetRankFirstInfo');
  await player.doubleTap();
  player.servers.game.say('S2C_GetRankFirstInfo');
  await player.wait(0);
  expect([player.panel, player.heard()]).toEqual(['MainUI', 'The hall of honour is still empty']);
});

test('visitors stand in their places until they leave, and a tap on one opens their task', async () => {
  const player = await Player.sighted();
  const come = (...places: number[]) => {
    const visits = places.map((pos) => ({ id: pos, plot: true, value: 0, pos, taskType: 30 }));
    player.servers.game.act('pat', ({ role }) => void Object.assign(role, { visits }));
    return player.wait(0);
  };
  await come(1, 2, 3);
  const figures = () => [1, 2, 3].map((place) => game.CharacterManager.getCharacter(`Visit_Npc_${place}`)?.sprite);
  const cells = figures().map((sprite) => sprite && home().screenToGrid(sprite));
  expect(cells).toEqual([
    { x: 22, y: 21 },
    { x: 38, y: 47 },
    { x: 22, y: 33 },
  ]);
  expect(figures().map((sprite) => sprite?.zOrder)).toEqual([42, 84, 54]);
  await come(2);
  expect(figures().map((sprite) => sprite?.visible)).toEqual([false, true, false]);
  await come(1);
  const [first] = figures();
  const root = home().getGridRoot().parentNode;
  home()
    .getDragHandler()
    .setScale(1, { x: (root?.x ?? 0) + (first?.x ?? 0), y: (root?.y ?? 0) + (first?.y ?? 0) });
  await player.tap(first?.child('ClickArea'));
  expect([player.panel, game.PanelManager.curCtrl?.openArgs]).toEqual(['VisitTask', 1]);
});
