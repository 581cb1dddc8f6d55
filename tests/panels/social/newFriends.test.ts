import { describe, expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import type { TextInput } from '../../../src/engine/index.ts';
import { expectConsole } from '../../harness/console.ts';
import { Player } from '../../harness/player.ts';
import { MAPLE } from '../../harness/things.ts';
import { card, choose, know, many, open, somebody, tabs } from './people.ts';
import { JUNIPER, say } from './talk.ts';

test('one answer clears a friend request that was listed twice, and leaves the recommended players alone', async () => {
  const player = await Player.sighted();
  const { FriendManager: friends, RedPointManager: dots } = game;
  const recommended = friends.getRecommendList();
  const friend_Apply_info = { ...somebody(8), ts: 5 };
  await say(player, 'S2C_friendApplyNotice', { friend_Apply_info });
  await say(player, 'S2C_friendApplyNotice', { friend_Apply_info });
  expect([friends.getApplyList().map(({ applyTime }) => applyTime), dots.checkRedPoint(26, 8)]).toEqual([
    [5000, 5000],
    true,
  ]);
  await say(player, 'S2C_Friend_Agree', { agree: 1, friend_list: [somebody(8)] });
  expect([friends.getApplyList(), dots.checkRedPoint(26), friends.getRecommendList()]).toEqual([
    [],
    false,
    recommended,
  ]);
  expect([friends.getFriendData(8).name, friends.getFriendData(9)]).toEqual(['Cook 8', {}]);
  friends.clearAll();
  expect([friends.getFriendList(), friends.getRecommendList(), friends.applyCount]).toEqual([[], [], 0]);
});

test('a friend request has a red dot until it is answered', async () => {
  const player = await Player.sighted();
  await player.change(({ role: { friends } }) => void friends.applications.push({ id: JUNIPER, time: 1 }));
  await open(player);
  await player.tap(tabs.newcomers);
  await player.tap(tabs.friends);
  expect(game.RedPointManager.checkRedPoint('applicant')).toBe(true);
  await player.tap(tabs.newcomers);
  await player.tap('Main.NewFriend.List_3.0.Button_List_3_No');
  expect(game.RedPointManager.checkRedPoint('applicant')).toBe(false);
});

describe('new friends', () => {
  test('by ear: after accepting the last request, the player is back in the menu', async () => {
    const player = await Player.blind();
    await player.change(({ role: { friends } }) => {
      friends.applications.push({ id: JUNIPER, time: 1 });
      friends.blocked.push(...Array.from({ length: 55 }, (_, i) => MAPLE + i).filter((id) => id !== JUNIPER));
    });
    await open(player);
    expect(await choose(player, 1)).toBe('Friend requests');
    expect(await choose(player)).toMatch(/^Juniper,Level \d+,Portrait: /);
    expect(await choose(player)).toBe('Accept');
    player.heard();
    await player.doubleTap();
    await player.wait(10_000);
    expect(player.heard().split('\n')).toEqual(['You are friends now', 'Nobody here right now', 'Recommended players']);
    expect(game.RedPointManager.checkRedPoint(26)).toBe(false);
    expect(game.FriendManager.getFriendData(JUNIPER).name).toBe('Juniper');
  });

  test('by sight, a new request appears in the open list at once', async () => {
    const player = await Player.sighted();
    await open(player);
    await player.tap(tabs.newcomers);
    await say(player, 'S2C_friendApplyNotice', { friend_Apply_info: { ...somebody(8), ts: 5 } });
    expect(player.texts('Main.NewFriend.List_3.0')).toEqual(expect.arrayContaining(['Cook 8', 'Accept']));
  });

  test('by sight: requests are listed first and can be declined, and other players can be asked', async () => {
    const player = await Player.sighted();
    await player.change(({ role: { friends } }) => void friends.applications.push({ id: JUNIPER, time: 1 }));
    await open(player);
    await player.tap(tabs.newcomers);
    expect(player.texts('Main.NewFriend.List_3.0')).toEqual(expect.arrayContaining(['Juniper', 'Decline', 'Accept']));
    await player.tap('Main.NewFriend.List_3.0.Button_List_3_No');
    expect([player.toasts(), player.texts('Main.NewFriend.List_3.0')]).toEqual([
      ['Request declined'],
      expect.arrayContaining(['Add friend']),
    ]);
    await player.tap('Main.NewFriend.List_3.0.Button_List_3_Add');
    expect(player.toasts()).toContain('Your request is on its way');
  });

  test.each([
    ['10 requests a day', 3, 'At most 10 requests a day', 'You can ask 10 players a day'],
    [
      '50 friends',
      50,
      'Your list of friends is full. Remove somebody first',
      'Your list of friends is full. Remove somebody first',
    ],
  ])('no more than %s, neither here nor on a card', async (_, count, toast, words) => {
    for (const isCard of [false, true]) {
      const player = await Player.blind();
      await say(player, 'S2C_Friend_List', { friend_list: many(count), dayApplyNum: 8 });
      await say(player, 'S2C_Friend_Apply');
      await say(player, 'S2C_Friend_Apply');
      if (isCard) await open(player, 'FriendInfo', [{ ...card, role_type: 0 }, 0]);
      else {
        player.servers.game.hold('S2C_Friend_List');
        await open(player);
        await choose(player, 1);
        await choose(player, 2);
        await choose(player);
      }
      player.sent();
      expect(await choose(player, isCard ? 3 : 0)).toContain(words);
      expect([player.toasts().at(-1), player.sent()]).toEqual([toast, []]);
    }
  });

  test("a search refuses an empty text and the player's own number, and finds others by name", async () => {
    const player = await Player.sighted();
    await open(player);
    await player.tap(tabs.newcomers);
    const find = async (typed: string) => {
      player.node<TextInput>('Main.NewFriend.AddBox.TextInput').text = typed;
      await player.tap('Main.NewFriend.AddBox.FindBtn');
      return player.toasts().at(-1);
    };
    expect(await find('')).toBe('Type a name or a number first');
    expect(await find(`00${game.RoleManager.getRoleId()}`)).toBe('That is your own number');
    await find('Somebody else');
    expect(player.texts('Main.Nobody')).toEqual(['Nobody has this name or number']);
    await find('maPle');
    expect([player.texts('Main.Nobody'), player.texts('Main.NewFriend.List_3.0')]).toEqual([
      [],
      expect.arrayContaining(['Maple']),
    ]);
    await player.tap('Main.NewFriend.List_3.0.Button_List_3_Head');
    expect([player.panel, player.texts('FriendInfo.Title')]).toEqual(['FriendInfo', ['Player card']]);
    await player.tap('FriendInfo.BackButton');
    expect(player.texts('Main.NewFriend.List_3.0')).toContain('Maple');
  });

  test('a search offers only what can be done with the player it finds', async () => {
    const player = await Player.sighted();
    await know(player, MAPLE);
    await player.change(({ role: { friends } }) => void friends.applications.push({ id: JUNIPER, time: 1 }));
    await open(player);
    await player.tap(tabs.newcomers);
    expect(player.texts('Main.NewFriend.List_3.0')).toContain('Juniper');
    const found = async (typed: string) => {
      player.node<TextInput>('Main.NewFriend.AddBox.TextInput').text = typed;
      await player.tap('Main.NewFriend.AddBox.FindBtn');
      return player
        .texts('Main.NewFriend.List_3.0')
        .filter((word) => ['Add friend', 'Accept', 'Decline'].includes(word));
    };
    expect([await found('Maple'), await found('Juniper'), await found('Drizzle')]).toEqual([
      [],
      ['Decline', 'Accept'],
      ['Add friend'],
    ]);
  });

  test('by ear: a search begins in the text field and reads the player it finds', async () => {
    const player = await Player.blind();
    await open(player);
    await choose(player, 1);
    expect(await choose(player, 1)).toBe('Type a name or a number');
    await player.explore('Main.NewFriend.AddBox.FindBtn', 'Main.NewFriend.AddBox.TextInput');
    expect(player.heard()).toMatch(/\nFind\n(.*\n)*Type a name or a number$/);
    await player.doubleTap();
    game.TTSManager.inputCallback('Salt and Pepper');
    await player.doubleTap();
    expect(player.heard()).toMatch(/\nFind,Salt and Pepper,Nobody has this name or number$/);
    await choose(player, 1);
    game.TTSManager.inputCallback('Pepper');
    await player.doubleTap();
    expect(player.heard()).toMatch(/\nPepper Pot,Level.*$/);
  });

  test('by ear: a late search result leaves the focus alone, and is not read', async () => {
    const player = await Player.blind();
    await open(player);
    await choose(player, 1);
    await choose(player, 1);
    game.SenderService.C2S_Friend_OpenSearch();
    const release = player.servers.game.hold('S2C_Friend_Search');
    await player.doubleTap();
    game.TTSManager.inputCallback('Pepper');
    await choose(player, 1);
    await player.swipe('up');
    const first = await choose(player, 1);
    expect(first).toMatch(/,Level \d+,Portrait: /);
    release();
    await player.wait(0);
    expect(player.heard()).toBe('');
    await player.doubleTap();
    expect(player.heard()).toBe('Add friend');
  });

  test('by ear: touch exploration finds the menu and the tabs', async () => {
    const player = await Player.blind();
    await open(player);
    await choose(player, 1);
    await player.explore('Main.info3Button', 'List_1.1.Button_List_1');
    expect(player.heard()).toMatch(/\nRecommended players\n(.*\n)*My friends$/);
  });

  test.each([
    [101, 'Your list of friends is full. Remove somebody first'],
    [105, 'Nobody to recommend right now'],
    [112, 'Their list of friends is full'],
  ])('error %i of the server is shown once', async (error_code, toast) => {
    const player = await Player.sighted();
    await open(player);
    expectConsole('error_code');
    await say(player, 'S2C_ErrorResponse', { error_code });
    expect(player.toasts()).toEqual([toast]);
  });

  test('by ear: a refusal to recommend somebody says that nobody is there', async () => {
    const player = await Player.blind();
    await open(player);
    player.heard();
    expectConsole('error_code');
    await say(player, 'S2C_ErrorResponse', { error_code: 105 });
    expect(player.heard()).toMatch(/^Nobody here right now/);
  });
});
