import { describe, expect, test } from 'vitest';
import type { Role } from '../../../server/role.ts';
import { game } from '../../../src/core/game.ts';
import type { PanelKey } from '../../../src/core/PanelConfig.ts';
import type { TextInput } from '../../../src/engine/index.ts';
import type { Answers, friendInfo } from '../../../src/net/proto.gen.ts';
import { expectConsole } from '../../harness/console.ts';
import { Player } from '../../harness/player.ts';

const DAY = 86_400_000;

const HEARTS = 105;
const LUNCH_BOX = 104002;

/** Townspeople. */
const MAPLE = 1001;
const PEPPER = 1002;
const JUNIPER = 1004;

const somebody = (roleId: number, level = 7, loginTime = 1000): friendInfo => ({
  roleId,
  name: `Cook ${roleId}`,
  level,
  loginTime,
  imageId: 101,
  headImageId: 201,
  headFrameId: 401,
  chatBubbleId: 501,
});

const many = (count: number) => Array.from({ length: count }, (_, i) => somebody(2000 + i));

const ids = (...roles: number[]) => roles.map((id) => ({ id, sendTime: 1 }));

async function open(player: Player, key: PanelKey = 'Friend', args?: unknown): Promise<void> {
  game.PanelManager.openPanel(key, args as never, 'MainUI', []);
  await player.wait(0);
  if (player.panel !== key) throw new Error(`${player.panel} is in front`);
}

/** The server says something; what is left out is 0 or empty. */
async function say<K extends keyof Answers>(player: Player, name: K, record: Partial<Answers[K]> = {}): Promise<void> {
  player.servers.game.say(name, record);
  await player.wait(0);
}

/** Something happens to the player's role. */
async function change(player: Player, does: (role: Role) => void): Promise<void> {
  player.servers.game.act('pat', ({ role }) => does(role));
  await player.wait(0);
}

const know = (player: Player, ...friends: number[]) =>
  change(player, (role) => void role.friends.list.push(...friends));

/** Goes on to the next entries and opens the last of them. */
async function choose(player: Player, steps = 0): Promise<string> {
  for (let i = 0; i < steps; i++) await player.swipe('right');
  player.heard();
  await player.doubleTap();
  return player.heard();
}

const tabs = { newcomers: 'List_1.0.Button_List_1', friends: 'List_1.1.Button_List_1', shop: 'List_1.2.Button_List_1' };

// ---- friends and their gifts ----

describe('friends', () => {
  const four = [somebody(30, 5), somebody(20), somebody(10), somebody(40, 1, 2000)];

  test('stand in their order, and a gift for all names them so', async () => {
    const player = await Player.sighted();
    await open(player);
    expect(player.texts('Main.MyFriend.FriendCount')).toEqual(['0/50']);
    expect(player.texts('Main.Nobody')).toEqual(['You have no friends here yet. Find some under New friends.']);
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

  test('are heard in the same order, each with what can be done', async () => {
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

  test('get their gifts right after the player has come, without a look at the list', async () => {
    const player = await Player.blind();
    await know(player, MAPLE, PEPPER);
    await open(player);
    await choose(player);
    expect(await choose(player, 1)).toBe('Collect all gifts');
    expect(await choose(player, 1)).toBe('Sent. Each gift brings you 2 hearts');
    expect(player.asked('C2S_Friend_BatchSendCoin')?.id_list.split(',').sort()).toEqual(['1001', '1002']);
    expect(await choose(player)).toBe('All your friends have their gifts,You can send 10 more today');
  });

  test('bring gifts, which are collected one by one or all at once', async () => {
    const player = await Player.blind();
    await know(player, MAPLE, PEPPER, JUNIPER);
    await change(player, ({ friends }) => {
      friends.received = friends.list.map((id) => ({ id, state: 0, sendTime: 1, reciveTime: 0 }));
    });
    await open(player);
    await player.explore('Main.MyFriend.List_2.0.Button_List_2_Head');
    await player.doubleTap();
    expect(await choose(player)).toMatch(/You received,5 Energy/);
    await player.doubleTap();
    expect(player.texts('Main.MyFriend.ButtonBox')[0]).toBe('Gifts: 3 to send, 2 to collect');
    await player.swipe('up');
    await player.swipe('up');
    await choose(player);
    await choose(player, 1);
    expect(await choose(player)).toMatch(/You received,10 Energy/);
    await player.doubleTap();
    expect(player.texts('Main.MyFriend.ButtonBox')[0]).toBe('Gifts: 3 to send, 0 to collect');
  });

  test('more gifts by a privilege, of which only the first counts; then no more', async () => {
    const player = await Player.blind();
    const sendEnergyList = ids(...Array.from({ length: 17 }, (_, i) => 3000 + i));
    const privilege = (function_value: number) => ({ function_type: 10, function_value, expired_time: 0 });
    await say(player, 'S2C_PrivilegeFunctionInfo', { privilege_function_list: [privilege(5), privilege(9)] });
    await open(player);
    const left = async (daySendEnergy: number) => {
      await say(player, 'S2C_Friend_List', { friend_list: many(20), sendEnergyList, daySendEnergy });
      return player.texts('Main.MyFriend.ButtonBox')[0];
    };
    expect(await left(13)).toBe('Gifts: 4 to send, 0 to collect');
    expect(await left(17)).toBe('Gifts: 0 to send, 0 to collect');
    await player.explore('Main.MyFriend.List_2.0.Button_List_2_Head');
    await player.doubleTap();
    player.played();
    player.sent();
    expect(await choose(player, 1)).toBe('You have sent all gifts for today,You can send 0 more today');
    expect([player.toasts(), player.sent()]).toEqual([['That was all for today'], []]);
    expect(player.played()).toContain('refuse');
  });

  test.each([
    [
      'waits',
      [
        { id: 2000, state: 1 },
        { id: 2000, state: 0 },
      ],
      0,
      '',
      ['C2S_Friend_ReciveCoin'],
    ],
    ['was taken', [{ id: 2000, state: 1 }], 1, 'You have collected this gift already,You can collect 9 more today', []],
    ['never came', [{ id: 2001, state: 0 }], 0, 'No gifts to collect', []],
    [
      'comes too late',
      [{ id: 2000, state: 0 }],
      10,
      'You have collected all gifts for today,You can collect 0 more today',
      [],
    ],
  ])('a gift that %s', async (_, gifts, dayGetEnergy, heard, sent) => {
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

  test('were here lately, some days ago, or long ago', async () => {
    const player = await Player.sighted();
    await open(player);
    const now = Math.floor(game.ServerTimeManager.serverTime / 1000);
    const friend_list = [0, 1, 6.99, 7].map((days, i) => somebody(50 + i, 7, now - Math.ceil((days * DAY) / 1000)));
    await say(player, 'S2C_Friend_List', { friend_list });
    const since = [0, 1, 2, 3].map((row) =>
      player.texts(`Main.MyFriend.List_2.${row}`).find((text) => /lately|ago|gone/.test(text)),
    );
    expect(since).toEqual(['Here lately', '1 d ago', '6 d ago', 'Long gone']);
  });
});

test('who asks twice is listed twice and noticed once; an answer leaves the rest as it was', async () => {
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

// ---- players who may become friends ----

describe('new friends', () => {
  test('by ear: the last request is accepted, and the player is back in the menu', async () => {
    const player = await Player.blind();
    await change(player, ({ friends }) => {
      friends.applications.push({ id: JUNIPER, time: 1 });
      friends.blocked.push(...Array.from({ length: 55 }, (_, i) => MAPLE + i).filter((id) => id !== JUNIPER));
    });
    await open(player);
    expect(await choose(player, 1)).toBe('Friend requests');
    game.RedPointManager.addRedPointInfo('applicant', JUNIPER);
    expect(await choose(player)).toMatch(/^Juniper,Level \d+,Portrait: /);
    expect(game.RedPointManager.checkRedPoint('applicant')).toBe(false);
    expect(await choose(player)).toBe('Accept');
    player.heard();
    await player.doubleTap();
    await player.wait(10_000);
    expect(player.heard().split('\n')).toEqual(['You are friends now', 'Nobody here right now', 'Recommended players']);
    expect(game.RedPointManager.checkRedPoint(26)).toBe(false);
    expect(game.FriendManager.getFriendData(JUNIPER).name).toBe('Juniper');
  });

  test('by sight: requests come first, are answered, and others are asked', async () => {
    const player = await Player.sighted();
    await change(player, ({ friends }) => void friends.applications.push({ id: JUNIPER, time: 1 }));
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

  test('a search: nothing typed, the own number, and a name', async () => {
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

  test('a search offers what can be done with whom it finds', async () => {
    const player = await Player.sighted();
    await know(player, MAPLE);
    await change(player, ({ friends }) => void friends.applications.push({ id: JUNIPER, time: 1 }));
    await open(player);
    await player.tap(tabs.newcomers);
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

  test('a search by ear leads through the field to who was found', async () => {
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

  test('a search that is answered late leaves the player where they are', async () => {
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

  test('the finger finds the menu and the tabs', async () => {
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
  ])('refusal %i of the server is told once', async (error_code, toast) => {
    const player = await Player.sighted();
    await open(player);
    expectConsole('error_code');
    await say(player, 'S2C_ErrorResponse', { error_code });
    expect(player.toasts()).toEqual([toast]);
  });
});

// ---- the shop ----

describe('the shop', () => {
  test('by ear: too few hearts, then enough, then sold out', async () => {
    const player = await Player.blind();
    await change(player, ({ currencies }) => void Object.assign(currencies, { [HEARTS]: 15 }));
    await open(player);
    expect(await choose(player, 2)).toBe('Hearts: 15');
    expect(await choose(player, 2)).toBe('Buy it for 20 Hearts,Double tap to confirm, swipe up to go back');
    player.sent();
    expect(await choose(player)).toBe('Not enough, you still need 5 Hearts');
    expect([player.toasts(), player.sent()]).toEqual([['Not enough: Hearts'], []]);
    await change(player, ({ currencies }) => void Object.assign(currencies, { [HEARTS]: 20 }));
    await player.doubleTap();
    expect([player.asked('C2S_FriendShopBuy'), player.panel]).toEqual([{ gid: LUNCH_BOX }, 'RewardDialog']);
    player.heard();
    await player.swipe('up');
    expect(player.heard()).toMatch(/^1 Lunch Box,Today: 1 of 1,for 20 Hearts,Hearts: 0$/);
    await player.wait(5000);
    player.played();
    expect([await choose(player), player.played()]).toEqual(['Sold out', expect.arrayContaining(['refuse'])]);
  });

  test('by sight: a gift, what is in it, and back', async () => {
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

  test('a new day closes the box, so that nothing under it can be pressed', async () => {
    const player = await Player.sighted();
    await open(player);
    await player.tap(tabs.shop);
    await player.tap('Main.FriendShop.List_4.0.Button_List_4');
    expect(player.node('Buy').visible).toBe(true);
    game.SenderService.C2S_Friend_OpenShop();
    await player.wait(0);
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
  });
});

// ---- the card of a player ----

const card = {
  roleId: MAPLE,
  name: 'Maple',
  level: 12,
  totalScore: 900,
  contribute: 40,
  imageId: 101,
  breakthrough_level: 2,
  building_list: [{ building_id: 1008, level: 3 }],
  profession_info: [{ profession: 101, profession_level: 2 }],
};

describe('a card', () => {
  test('by ear: who it is, and a friend is blocked', async () => {
    const player = await Player.blind();
    await know(player, MAPLE);
    await open(player, 'FriendInfo', [{ ...card, role_type: 1 }, 1]);
    expect(player.heard()).toMatch(/^Maple,Total score: 900,Number: 1001,Contribution: 40,./);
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

  test('leads to the chat, from which one comes back to the main screen', async () => {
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
    if (mode === 'blind') expect(player.heard()).toMatch(/Taken off your friends\nList of friends$/);
    else expect(player.texts('Main.MyFriend.FriendCount')).toEqual(['0/50']);
  });

  test.each([
    [2, 'This is not open to you yet.', 'refuse'],
    [3, 'Your request is on its way', 'friends'],
  ])(
    'asks for friendship at level %i, and only what the server has taken is told as sent',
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
    ['the player', 0, 0, []],
    ['somebody who is neither', MAPLE, 2, []],
  ])('of %s has its buttons', async (_, roleId, relation, buttons) => {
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

test('blocked players are counted, told and unblocked', async () => {
  const player = await Player.blind();
  await change(player, ({ friends }) => void friends.blocked.push(MAPLE, PEPPER));
  game.SenderService.C2S_Friend_GetBlackList();
  await player.wait(0);
  await open(player, 'Blacklist');
  expect(player.heard()).toMatch(/^Maple,Level \d+,Portrait: .+,Double tap to unblock,Swipe left or right/);
  expect(player.texts('Blacklist.ListCount')).toEqual(['Blocked: 2 of 50']);
  expect(await choose(player)).toBe('Maple can write to you again');
  expect(player.texts('Blacklist.ListCount')).toEqual(['Blocked: 1 of 50']);
  expect(player.texts('Blacklist.List_1.0')).toContain('Pepper Pot');
});
