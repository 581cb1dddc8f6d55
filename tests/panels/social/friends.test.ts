import { describe, expect, test, vi } from 'vitest';
import { refuse } from '../../../server/turn/refusal.ts';
import { game } from '../../../src/core/game.ts';
import { expectConsole } from '../../harness/console.ts';
import { friend } from '../../harness/others.ts';
import { Player } from '../../harness/player.ts';
import { MAPLE, PEPPER } from '../../harness/things.ts';
import { DAY } from '../../harness/time.ts';
import { card, choose, know, many, open, somebody, tabs } from './people.ts';
import { JUNIPER, say } from './talk.ts';

const HEARTS = 105;
const LUNCH_BOX = 104002;
const ids = (...roles: number[]) => roles.map((id) => ({ id, sendTime: 1 }));
const hasGifts = (player: Player) => !player.node('Main.MyFriend.ButtonBox.ReceiveAllBtn').gray;

// ---- friends and their gifts ----

describe('friends', () => {
  const four = [somebody(30, 5), somebody(20), somebody(10), somebody(40, 1, 2000)];

  test('are listed in order, and gifts for all are sent in the same order', async () => {
    const player = await Player.sighted();
    await open(player);
    expect(player.texts('Main.MyFriend.FriendCount')).toEqual(['0/50']);
    expect(player.texts('Main.Nobody')).toEqual(['You have no friends here yet. Find some under New friends.']);
    await player.tap('Main.MyFriend.ButtonBox.SendAllBtn');
    expect(player.toasts()).toHaveLength(1);
    await say(player, 'S2C_Friend_List', { friend_list: four });
    expect(player.texts('Main.Nobody')).toEqual([]);
    const names = [0, 1, 2, 3].map((row) =>
      player.texts(`Main.MyFriend.List_2.${row}`).find((text) => text.startsWith('Cook')),
    );
    expect([player.texts('Main.MyFriend.FriendCount'), names]).toEqual([
      ['4/50'],
      ['Cook 40', 'Cook 10', 'Cook 20', 'Cook 30'],
    ]);
    // The server doesn't know them.
    player.servers.game.hold('S2C_ErrorResponse');
    await player.tap('Main.MyFriend.ButtonBox.SendAllBtn');
    expect(player.asked('C2S_Friend_BatchSendCoin')).toEqual({ id_list: '40,10,20,30' });
  });

  test('by ear: are read in the same order, each with what can be done', async () => {
    const player = await Player.blind();
    await open(player);
    expect(player.heard()).toBe('My friends');
    expect(await choose(player)).toBe('List of friends');
    expect(await choose(player)).toMatch(/^You have no friends here yet/);
    player.servers.game.hold('S2C_Friend_List');
    await player.doubleTap();
    await say(player, 'S2C_Friend_List', { friend_list: four });
    for (let i = 0; i < 3; i++) await player.swipe('right');
    expect(player.heard().match(/Cook \d+,Level \d/g)).toEqual([
      'Cook 40,Level 1',
      'Cook 10,Level 7',
      'Cook 20,Level 7',
      'Cook 30,Level 5',
    ]);
    expect(await choose(player)).toBe('Collect the gift');
    await player.swipe('up');
    expect(player.heard()).toMatch(/^Cook 30/);
  });

  test('by ear: can all be sent gifts without opening the list first', async () => {
    const player = await Player.blind();
    await know(player, MAPLE, PEPPER);
    await open(player);
    await choose(player);
    expect(await choose(player, 1)).toBe('Collect all gifts');
    expect(await choose(player, 1)).toBe('Sent. Each gift brings you 2 hearts');
    expect(player.asked('C2S_Friend_BatchSendCoin')?.id_list.split(',').sort()).toEqual(['1001', '1002']);
    expect(await choose(player)).toBe('All your friends have their gifts,You can send 10 more today');
  });

  test('send gifts, which the player collects one by one or all at once', async () => {
    const player = await Player.blind();
    await know(player, MAPLE, PEPPER, JUNIPER);
    await player.change(({ role: { friends } }) => {
      friends.received = friends.list.map((id) => ({ id, state: 0, sendTime: 1, reciveTime: 0 }));
    });
    await open(player);
    await player.explore('Main.MyFriend.List_2.0.Button_List_2_Head');
    await player.doubleTap();
    expect(await choose(player)).toMatch(/You received,5 Energy/);
    await player.doubleTap();
    expect(hasGifts(player)).toBe(true);
    await player.swipe('up');
    await player.swipe('up');
    await choose(player);
    await choose(player, 1);
    expect(await choose(player)).toMatch(/You received,10 Energy/);
    await player.doubleTap();
    expect(hasGifts(player)).toBe(false);
  });

  test('by ear: a gift that waits is announced with its sender, until it is collected', async () => {
    const player = await Player.blind({ level: 12 });
    await know(player, MAPLE);
    const bob = await friend(player, 'Bob');
    await bob.ask('C2S_Friend_SendCoin', { targetId: game.RoleManager.getRoleId() });
    await open(player);
    await choose(player);
    const told = await choose(player);
    await player.swipe('right');
    expect([told, player.heard()].sort()).toEqual([
      expect.stringMatching(/^Bob,.*，a gift waits for you$/),
      expect.stringMatching(/^Maple,[^，]+$/),
    ]);
    await player.swipe('up');
    await player.swipe('right');
    expect(player.heard()).toMatch(/\nGifts for everybody，a gift waits for you$/);
    await choose(player);
    await player.doubleTap();
    await player.doubleTap();
    await player.swipe('up');
    expect(player.heard()).toMatch(/\nGifts for everybody$/);
  });

  test('have no more gifts to collect if only the reply to collecting them was lost with the connection', async () => {
    const player = await Player.sighted();
    await know(player, MAPLE);
    await player.change(({ role: { friends } }) => {
      friends.received = [{ id: MAPLE, state: 0, sendTime: 1, reciveTime: 0 }];
    });
    await open(player);
    expect(hasGifts(player)).toBe(true);
    player.servers.game.hold('S2C_Friend_BatchGetCoin');
    await player.tap('Main.MyFriend.ButtonBox.ReceiveAllBtn');
    player.servers.game.close();
    await player.wait(1500);
    expect(hasGifts(player)).toBe(false);
  });

  test('who were found while the connection was broken are in the open list', async () => {
    const player = await Player.sighted();
    await open(player);
    player.servers.game.close();
    player.servers.game.act('pat', ({ role }) => void role.friends.list.push(MAPLE));
    await player.wait(3000);
    expect(player.texts('Main.MyFriend.FriendCount')).toEqual(['1/50']);
  });

  test('by ear: an end of the friendship is heard, even if it came while the connection was broken', async () => {
    const player = await Player.blind();
    await know(player, PEPPER);
    await open(player);
    for (const _ of ['friends', 'list', 'Pepper Pot']) await choose(player);
    await player.heardOut();
    player.servers.game.close();
    await player.wait(3000);
    expect(player.heard()).toBe('');
    player.servers.game.close();
    player.servers.game.act('pat', ({ role }) => void role.friends.list.pop());
    await player.wait(5000);
    expect(player.heard()).toBe('You two are not friends any more.\nList of friends');
  });

  test('are requested only once more if the server refuses the list itself', async () => {
    const player = await Player.sighted();
    await open(player);
    expectConsole('error_code');
    vi.spyOn(player.servers.game.world, 'play').mockImplementation(() => refuse('not now'));
    player.sent();
    await player.tap(tabs.newcomers);
    await player.wait(2000);
    expect(player.sent()).toEqual(['C2S_Friend_OpenSearch', 'C2S_Friend_List', 'C2S_Friend_OpenSearch']);
  });

  test('by ear: a refusal is said once for each press, however many requests were refused', async () => {
    const player = await Player.blind();
    await open(player);
    await choose(player, 1);
    expectConsole('error_code');
    vi.spyOn(player.servers.game.world, 'play').mockImplementation(() => refuse('not now'));
    for (const _ of [1, 2]) {
      player.heard();
      player.sent();
      await player.doubleTap();
      await player.wait(2000);
      expect([player.sent().length, player.heard()]).toEqual([3, 'This is not possible right now.']);
    }
  });

  test('get more gifts a day with a privilege, of which only the first counts', async () => {
    const player = await Player.blind();
    const sendEnergyList = ids(...Array.from({ length: 17 }, (_, i) => 3000 + i));
    const privilege = (function_value: number) => ({ function_type: 10, function_value, expired_time: 0 });
    await say(player, 'S2C_PrivilegeFunctionInfo', { privilege_function_list: [privilege(5), privilege(9)] });
    await open(player);
    const isOver = async (daySendEnergy: number) => {
      await say(player, 'S2C_Friend_List', { friend_list: many(20), sendEnergyList, daySendEnergy });
      return player.node('Main.MyFriend.ButtonBox.SendAllBtn').gray;
    };
    expect([await isOver(16), await isOver(17)]).toEqual([false, true]);
    expect(player.texts('Main.MyFriend.ButtonBox')[0]).toBe('Gifts a day: 17 to send, 10 to collect');
    await player.explore('Main.MyFriend.List_2.0.Button_List_2_Head');
    await player.doubleTap();
    player.played();
    player.sent();
    expect(await choose(player, 1)).toBe('You have sent all gifts for today,You can send 0 more today');
    expect([player.toasts(), player.sent()]).toEqual([["That's all for today"], []]);
    expect(player.played()).toContain('refuse');
  });

  test.each([
    [
      'is waiting is collected',
      [
        { id: 2000, state: 1 },
        { id: 2000, state: 0 },
      ],
      0,
      '',
      ['C2S_Friend_ReciveCoin'],
    ],
    [
      'was already collected is refused',
      [{ id: 2000, state: 1 }],
      1,
      'You have collected this gift already,You can collect 9 more today',
      [],
    ],
    ['never came is refused', [{ id: 2001, state: 0 }], 0, 'No gifts to collect', []],
    [
      'is over the daily limit is refused',
      [{ id: 2000, state: 0 }],
      10,
      'You have collected all gifts for today,You can collect 0 more today',
      [],
    ],
  ])('by ear: a gift that %s', async (_, gifts, dayGetEnergy, heard, sent) => {
    const player = await Player.blind();
    await open(player);
    const recvEnergyList = gifts.map((gift) => ({ ...gift, sendTime: 1, reciveTime: 0 }));
    await say(player, 'S2C_Friend_List', { friend_list: many(2), recvEnergyList, dayGetEnergy });
    await player.explore('Main.MyFriend.List_2.0.Button_List_2_Head');
    await player.doubleTap();
    player.sent();
    player.servers.game.hold('S2C_ErrorResponse');
    expect([await choose(player), player.sent()]).toEqual([heard, sent]);
  });

  test('show when they last played', async () => {
    const player = await Player.sighted();
    await open(player);
    const now = Math.floor(game.ServerTimeManager.serverTime / 1000);
    const friend_list = [0, 1, 6.99, 7].map((days, i) => somebody(50 + i, 7, now - Math.ceil((days * DAY) / 1000)));
    await say(player, 'S2C_Friend_List', { friend_list });
    const since = [0, 1, 2, 3].map((row) =>
      player.texts(`Main.MyFriend.List_2.${row}`).find((text) => /lately|ago|gone/.test(text)),
    );
    expect(since).toEqual(['Here lately', '1d ago', '6d ago', 'Long gone']);
  });
});

// ---- the shop ----

describe('the shop', () => {
  test('by ear: refuses a purchase without enough hearts, and one of goods that are sold out', async () => {
    const player = await Player.blind();
    await player.change(({ role: { currencies } }) => void Object.assign(currencies, { [HEARTS]: 15 }));
    await open(player);
    expect(await choose(player, 2)).toBe('Hearts: 15');
    expect(await choose(player, 2)).toBe(
      'Buy it for 20 Hearts,Double tap to confirm, swipe up to go back,Gives 30 energy.',
    );
    player.sent();
    expect(await choose(player)).toBe('Not enough, you still need 5 Hearts');
    expect([player.toasts(), player.sent()]).toEqual([['Not enough: Hearts'], []]);
    await player.change(({ role: { currencies } }) => void Object.assign(currencies, { [HEARTS]: 20 }));
    await player.doubleTap();
    expect([player.asked('C2S_FriendShopBuy'), player.panel]).toEqual([{ gid: LUNCH_BOX }, 'RewardDialog']);
    player.heard();
    await player.swipe('up');
    expect(player.heard()).toMatch(/^1 Lunch Box,Today: 1 of 1,Sold out$/);
    await player.wait(5000);
    player.played();
    expect([await choose(player), player.played()]).toEqual(['Sold out', expect.arrayContaining(['refuse'])]);
  });

  test('by ear: requests a purchase only once while the server takes long, and refuses a second double tap', async () => {
    const player = await Player.blind();
    await player.change(({ role: { currencies } }) => void Object.assign(currencies, { [HEARTS]: 50 }));
    await open(player);
    for (const steps of [2, 2]) await choose(player, steps);
    player.sent();
    player.played();
    player.servers.line.delay = 1500;
    await player.doubleTap();
    await player.doubleTap();
    expect([player.sent(), player.played()]).toEqual([['C2S_FriendShopBuy'], ['activate', 'refuse']]);
  });

  test('by ear: leaves the focus on the next goods if the player has moved there before a purchase arrives', async () => {
    const player = await Player.blind();
    await player.change(({ role: { currencies } }) => void Object.assign(currencies, { [HEARTS]: 50 }));
    await open(player);
    for (const steps of [2, 2]) await choose(player, steps);
    player.servers.line.delay = 1500;
    await player.doubleTap();
    for (const way of ['up', 'right'] as const) await player.swipe(way);
    await player.wait(4000);
    expect(player.panel).toBe('RewardDialog');
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toMatch(/^1 Small Gift,/);
  });

  test('by sight: shows the contents of a gift, and goes back step by step', async () => {
    const player = await Player.sighted();
    await open(player);
    await player.tap(tabs.shop);
    await player.tap('Main.FriendShop.List_4.2.Button_List_4');
    expect(player.texts('Gift')).toEqual(expect.arrayContaining(['Small Gift', 'Coins', '12']));
    await player.tap('Gift.Bottom.List_5.0.Button_List_5');
    expect([player.panel, player.texts('GainBox')]).toEqual(['Dialog', expect.arrayContaining(['Coins'])]);
    await player.tap('GainBox.CloseGainButton');
    await player.tap('Gift.CloseButton');
    expect([player.panel, player.texts('Gift')]).toEqual(['Friend', []]);
    await player.tap(tabs.friends);
    expect(player.texts('Main.FriendShop')).toEqual([]);
  });

  test('keeps the box for a purchase open when the goods are updated, unless they are sold out', async () => {
    const player = await Player.sighted();
    await open(player);
    await player.tap(tabs.shop);
    await player.tap('Main.FriendShop.List_4.1.Button_List_4');
    for (const num of [0, 1]) {
      expect(player.node('Buy').visible).toBe(true);
      await say(player, 'S2C_Friend_OpenShop', { goods_list: [{ goods_id: LUNCH_BOX, num }] });
    }
    expect(player.node('Buy').visible).toBe(false);
  });

  test('by ear: the contents of a gift are one level below it', async () => {
    const player = await Player.blind();
    await open(player);
    await choose(player, 2);
    expect(await choose(player, 3)).toMatch(/^Small Gift,It can hold 4 kinds of things,for 12 Hearts/);
    expect(await choose(player, 1)).toBe('100 Coins');
    await player.swipe('up');
    expect(player.heard()).toBe('Double tap to hear what can be in it');
    // At midnight new goods arrive, but a player who has left the shop hears nothing of it.
    for (let i = 0; i < 2; i++) await player.swipe('up');
    player.heard();
    await say(player, 'S2C_Friend_OpenShop', {});
    expect([player.heard(), game.PanelManager.curCtrl?.getTTS()]).toEqual(['', "Friends' shop"]);
  });
});

// ---- the card of a player ----

describe('the card of a player', () => {
  test('by ear: describes the player, and lets a friend be blocked', async () => {
    const player = await Player.blind();
    await know(player, MAPLE);
    await open(player, 'FriendInfo', [{ ...card, role_type: 1 }, 1]);
    expect(player.heard()).toMatch(/^Maple,level 12,Street Seller,Total score: 900,Number: 1001,Contribution: 40,./);
    expect(await choose(player, 1)).toMatch(/^Crafts: 1,Level 2 ./);
    expect(await choose(player, 1)).toBe('Buildings: 1,Snack Kitchen level 3');
    await player.explore('FriendInfo.ShieldBtn');
    expect(player.heard()).toMatch(/\nBlock$/);
    await player.doubleTap();
    expect(player.heard()).toBe('Maple is blocked now');
    expect(player.node('FriendInfo.ShieldBtn').visible).toBe(false);
    const entries = game.PanelManager.curCtrl?.curButtonList.map(({ TTS }) => TTS);
    expect(entries?.slice(3)).toEqual(['Chat', 'Remove friend']);
    expect(await choose(player, 3)).toBe('You have blocked Maple');
    expect([player.panel, player.toasts().at(-1)]).toEqual(['FriendInfo', 'You have blocked this player']);
  });

  test('leads to the chat, from which the way back is to the main screen', async () => {
    const player = await Player.sighted();
    await know(player, MAPLE);
    await open(player, 'FriendInfo', [{ ...card, role_type: 1 }, 1]);
    await player.tap('FriendInfo.ConfirmBtn');
    expect([player.panel, game.PanelManager.curCtrl?.openArgs]).toEqual(['Chat', [103, MAPLE]]);
    expect(game.PanelManager.curCtrl?.parent?.name).toBe('MainUI');
  });

  test.each(['sighted', 'blind'] as const)('ends a friendship after a question: %s', async (mode) => {
    const player = await Player[mode]();
    await know(player, MAPLE);
    await open(player);
    await player.wait(10);
    if (mode === 'sighted') {
      await player.tap('Main.MyFriend.List_2.0.Button_List_2_Head');
      await player.tap('FriendInfo.CancelBtn');
      await player.tap('TextBox.Confirm');
    } else {
      await choose(player);
      await choose(player);
      await choose(player);
      await choose(player, 2);
      expect(await choose(player, 4)).toMatch(/^Take this friend off your list\?/);
      await player.doubleTap();
    }
    await player.wait(5000);
    expect([player.panel, game.FriendManager.getFriendList()]).toEqual(['Friend', []]);
    if (mode === 'blind') expect(player.heard()).toMatch(/Taken off your list\nList of friends$/);
    else expect(player.texts('Main.MyFriend.FriendCount')).toEqual(['0/50']);
  });

  test.each([
    [2, 'This is not open to you yet.', 'refuse'],
    [3, 'Your request is on its way', 'friends'],
  ])(
    'at level %i, says that a friend request was sent only if the server has accepted it',
    async (level, words, sound) => {
      const player = await Player.blind({ level });
      await open(player, 'FriendInfo', [{ ...card, role_type: 0 }, 0]);
      if (sound === 'refuse') expectConsole('error_code');
      expect([await choose(player, 3), player.toasts()]).toEqual([words, [words]]);
      expect(player.played().at(-1)).toBe(sound);
    },
  );

  test.each([
    ['a stranger', MAPLE, 0, ['Add friend']],
    ['the player themselves', 0, 0, []],
    ['somebody who is neither', MAPLE, 2, []],
  ])('has the right buttons for %s', async (_, roleId, relation, buttons) => {
    const player = await Player.sighted();
    await open(player, 'FriendInfo', [
      { ...card, roleId: roleId || game.RoleManager.getRoleId(), role_type: relation },
      relation,
    ]);
    const all = ['CancelBtn', 'ConfirmBtn'].flatMap((button) => player.texts(`FriendInfo.${button}`));
    expect([player.texts('FriendInfo.Title'), all]).toEqual([['Player card'], buttons]);
    expect(player.node('FriendInfo.ShieldBtn').visible).toBe(false);
  });
});

// ---- blocked players ----

test('by ear: blocked players are counted and listed, and a double tap unblocks one', async () => {
  const player = await Player.blind();
  await player.change(({ role: { friends } }) => void friends.blocked.push(MAPLE, PEPPER));
  game.SenderService.C2S_Friend_GetBlackList();
  await player.wait(0);
  await open(player, 'Blacklist');
  expect(player.heard()).toMatch(/^Maple,Level \d+,Portrait: .+,Double tap to unblock,Swipe left or right/);
  expect(player.texts('Blacklist.ListCount')).toEqual(['Blocked: 2 of 50']);
  expect(await choose(player)).toBe('Maple can write to you again');
  expect(player.texts('Blacklist.ListCount')).toEqual(['Blocked: 1 of 50']);
  expect(player.texts('Blacklist.List_1.0')).toContain('Pepper Pot');
  await player.wait(5000);
  await player.doubleTap();
  await player.wait(5000);
  player.heard();
  await player.swipe('right');
  expect(player.heard()).toBe("Nobody is blocked. A friend's card lets you block them");
});
