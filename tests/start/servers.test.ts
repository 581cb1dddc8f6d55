import { expect, test } from 'vitest';
import { complete, type Place, place } from '../../server/host/place.ts';
import { game } from '../../src/core/game.ts';
import { clock, type Socket, stage, type TextInput } from '../../src/engine/index.ts';
import { expectConsole } from '../harness/console.ts';
import { useTables } from '../harness/files.ts';
import { Player } from '../harness/player.ts';
import { byEar, openTo, phone, playerAt, toServers } from './phone.ts';

const hours = (count: number) => Math.floor(clock.now / 1000) + count * 3600;

/** Changes what the account service says about the player. */
function tell(player: Player, changes: object): void {
  player.devices.answer = async (request) => {
    const answer = await player.servers.answer(request);
    if (request.method !== 'post') return answer;
    const { data, ...rest } = JSON.parse(answer.text);
    return { ...answer, text: JSON.stringify({ ...rest, data: { ...data, ...changes } }) };
  };
}

test('a German player under 18 whose last server is gone gets the English notice, the age notice and the newest server', async () => {
  const server = (id: number, serverOpenTime: number, more = {}) => ({
    ...{ id, serverId: id, nameId: 70000 + id, serverState: 0, officialDisplay: true, serverOpenTime },
    ...more,
  });
  const player = playerAt();
  useTables({
    ServerInfoConfig: [
      server(1, hours(-9)),
      server(2, hours(-2)),
      server(3, hours(1)),
      server(4, hours(-1), { officialDisplay: false }),
    ],
  });
  tell(player, { age: 17, last_server_id: 4 });
  await openTo(player, byEar.replace('=en', '=de'));
  expect(player.devices.requests.map(({ url }) => url).join('\n')).toMatch(
    /\/tavik\/Notice\/Notice_english\.txt\?_t=\d+$/m,
  );
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Notice for players under 18,Double tap to close,Please note,.*,Swipe left or right/);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Lantern Alley,Double tap to enter/);
});

test('by ear the player can read all notices, and choose another server', async () => {
  const player = await toServers(playerAt(complete));
  expect(player.heard()).toBe('Maple Street,Double tap to enter,Swipe left or right to select,Double tap to confirm');
  const entries: string[] = [];
  for (let i = 0; i < 6; i++) {
    await player.swipe('right');
    entries.push(player.heard());
  }
  expect(entries).toEqual([
    'Choose another server',
    'Speech speed 3,Double tap to change it',
    'Version 1004',
    'Notice',
    'User agreement',
    'Privacy policy',
  ]);

  await player.doubleTap();
  expect(player.heard()).toBe('Privacy policy,Double tap to close,Ten paragraphs,Swipe left or right to select');
  await player.swipe('right');
  expect(player.heard()).toBe('This page tells you what the game knows about you, and why.');
  await player.swipe('up');
  expect([player.heard(), player.played().at(-1)]).toEqual(['Privacy policy', 'close']);

  for (let i = 0; i < 2; i++) await player.swipe('right');
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Maple Street,You've played here,Swipe/);
  player.played();
  await player.swipe('left');
  await player.doubleTap();
  expect(player.heard()).toMatch(/^River Market,(Closed at the moment, choose another server)\n\1$/);
  expect(player.played()).toEqual(['focus_left', 'refuse']);
  await player.swipe('left');
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Lantern Alley\nLantern Alley,Double tap to enter/);
  await player.swipe('up');
  await player.doubleTap();
  expect([player.panel, game.LoginManager.serverId]).toEqual(['SelectSkin', 2]);
});

test('by ear the app of the home market also says its age rating', async () => {
  const home = 'sdkId=5&ai=pannock&channel=vemochina&vemo_language=zh&ticket=pat&istouch=1';
  const player = await toServers(playerAt(complete), home);
  expect(player.texts('AgeBg')).toEqual([expect.stringMatching(/^抵制不良游戏/)]);
  await player.swipe('left');
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toMatch(/^适龄提示,双击关闭,本游戏适合/);
  await player.swipe('right');
  expect(player.heard()).toMatch(/^抵制不良游戏/);
  await player.doubleTap();
  expect([player.heard(), player.texts('Agreement')]).toEqual(['适龄提示', []]);
});

test('by sight the player can read the notices, and choose another server', async () => {
  const player = await openTo(playerAt(complete), phone);
  expect(player.texts('Agreement.Bottom.ConfirmButton')).toEqual(['OK']);
  await player.tap('Agreement.Bottom.ConfirmButton');
  await player.tap('Main.PrivacyBtn');
  expect(player.texts('Agreement')).toContainEqual(
    expect.stringMatching(/^This page tells you .*(<br\/>){2}When you log in/),
  );
  await player.tap('Agreement.Bottom.ConfirmButton');
  await player.tap('Main.ServerBtn');
  player.played();
  await player.tap('ServerList.List_2.2');
  expect([player.played(), player.toasts()]).toEqual([['refuse'], ['Closed at the moment, choose another server']]);
  await player.tap('ServerList.MyBtn');
  expect(player.texts('ServerList.List_2')).toEqual(['Maple Street']);
  await player.tap('ServerList.RecBtn');
  await player.tap('ServerList.List_2.1');
  expect(player.texts('Main.ServerBtn')).toEqual(['Lantern Alley']);
  await player.tap('Main.StartBtn');
  expect([player.panel, player.heard()]).toEqual(['SelectSkin', '']);
});

test('touch exploration finds what the server page shows', async () => {
  const player = await toServers(playerAt(complete));
  player.heard();
  await player.explore('Main.StartBtn', 'Main.ServerBtn');
  expect(player.heard()).toMatch(/\nMaple Street,Double tap to enter\nChoose another server$/);
  await player.doubleTap();
  player.heard();
  await player.explore('ServerList.List_2.1');
  expect(player.heard()).toMatch(/\nLantern Alley$/);
});

test('without a server to choose, Start says so', async () => {
  useTables({ ServerInfoConfig: [{ id: 1, officialDisplay: false, serverId: 1 }] });
  const player = await toServers(playerAt());
  expect(player.heard()).toMatch(/^Double tap to enter,/);
  player.played();
  await player.doubleTap();
  expect([player.heard(), player.played()]).toEqual(['Closed at the moment, choose another server', ['refuse']]);
});

test.each<[string, Place | undefined, string, string[]]>([
  ['no role', undefined, 'SelectSkin', []],
  ['an avatar', { avatar: 102 }, 'Input', []],
  // The third day begins with a story.
  ['a name and two levels won', { avatar: 102, name: 'Pat', tutorial: 2 }, 'PlotDialog', []],
  ['all levels won', { avatar: 102, name: 'Pat', tutorial: 4 }, 'SelectCareer', ['C2S_GetProfessionStats']],
  ['a career', { avatar: 102, name: 'Pat', tutorial: 4, career: 101 }, 'MainUI', ['C2S_EnterGameRequest']],
])('with %s, Start continues where the player stopped', async (_, role, panel, requests) => {
  const player = await toServers(playerAt(role));
  await player.doubleTap();
  await player.wait(100);
  expect([player.panel, player.sent().slice(0, 1)]).toEqual([panel, requests]);
  const { guideId } = game.LoginManager.getPannockInfo();
  // One of the two figures is chosen for those who have none.
  const avatar = role ? (role.avatar ?? 0) : expect.toSatisfy((id) => id === 101 || id === 102);
  expect([guideId, game.LoginManager.getCreateRoleInfo().imageId]).toEqual(
    role?.career ? [0, 0] : [role?.tutorial ?? 0, avatar],
  );
});

test('Start sends who enters the game, and then the first requests', async () => {
  const player = await toServers(playerAt({ ...complete, level: 7 }));
  await player.doubleTap();
  expect(player.sent()).toEqual([
    'C2S_EnterGameRequest',
    'C2S_GetMailList',
    'C2S_GetFirstProductsInfo',
    'C2S_GetGlobalCurrency',
    'C2S_DirectPurchase_Open',
    'C2S_GetBountyTask',
    'C2S_GetContinuousTopUp',
    'C2S_GetPrivateChatMessage',
    'C2S_GetWorldChatMessage',
  ]);
  expect(player.asked('C2S_EnterGameRequest')).toMatchObject({
    ...{ platform_id: 'pat', account_id: '10001', server_id: 1, login_type: 1, ai: 'pannock_oversea', language: 'en' },
    ...{ ticket: 'pat', country_code: 'CN', relink: false, version: 1004 },
  });
});

test('a server that refuses the connection or never answers is reported, and the player can try again', async () => {
  const player = await toServers(playerAt(complete));
  const { connect } = player.devices;
  const unreachable = "This server can't be reached. Try again, or use another network or server.";
  player.servers.game.refuseCalls(1000);
  for (const [connects, ms, heard] of [
    [connect, 500, unreachable],
    [() => ({ close() {} }) as never, 20_000, `${'One moment\n'.repeat(4)}${unreachable}`],
  ] as const) {
    player.heard();
    player.devices.connect = connects;
    await player.doubleTap();
    await player.wait(ms);
    expect([player.heard(), player.toasts(), player.played().at(-1)]).toEqual([heard, [unreachable], 'refuse']);
    await player.wait(3000);
  }
  player.devices.connect = connect;
  await player.doubleTap();
  expect(player.panel).toBe('MainUI');
});

test('pressing Start again on a slow connection does not connect twice, unless another server was chosen', async () => {
  const player = await openTo(playerAt(complete), phone);
  await player.tap('Agreement.Bottom.ConfirmButton');
  const calls: Socket[] = [];
  player.devices.connect = () => {
    const call = { send() {}, close() {} } as unknown as Socket;
    calls.push(call);
    return call;
  };
  for (let i = 0; i < 3; i++) {
    await player.tap('Main.StartBtn');
    await player.wait(1000);
    expect([calls.length, player.toasts()]).toEqual([1, ['One moment']]);
  }
  await player.tap('Main.ServerBtn');
  await player.tap('ServerList.List_2.1');
  // The first server answers only now.
  calls[0]?.onOpen();
  expect(player.sent()).toEqual([]);
  await player.tap('Main.StartBtn');
  expect(calls).toHaveLength(2);
});

test('a new player sees that the list of own towns is still empty', async () => {
  const player = await openTo(playerAt(), phone);
  await player.tap('Agreement.Bottom.ConfirmButton');
  await player.tap('Main.ServerBtn');
  await player.tap('ServerList.MyBtn');
  expect(player.texts('ServerList.Nothing')).toEqual(['Nothing here yet']);
  await player.tap('ServerList.RecBtn');
  expect(player.texts('ServerList.Nothing')).toEqual([]);
});

test('a new player who chooses another server while the first one is still being asked begins on the new one', async () => {
  const player = await openTo(playerAt(), phone);
  await player.tap('Agreement.Bottom.ConfirmButton');
  const { answer } = player.devices;
  player.devices.answer = async (request) => {
    await new Promise<void>((resolve) => void clock.after(2000, resolve));
    return answer(request);
  };
  await player.tap('Main.StartBtn');
  await player.tap('Main.ServerBtn');
  await player.tap('ServerList.List_2.1');
  await player.wait(3000);
  expect(player.panel).toBe('Load');
  await player.tap('Main.StartBtn');
  await player.wait(3000);
  expect([player.panel, game.LoginManager.getCreateRoleInfo().serverId]).toEqual(['SelectSkin', 2]);
});

test('a player who was refused and chooses another server does not enter the first one after a reconnect', async () => {
  expectConsole('Received Error Message');
  const player = await openTo(playerAt(complete), phone);
  await player.tap('Agreement.Bottom.ConfirmButton');
  player.servers.game.hold('S2C_RoleInfoResponse');
  player.servers.game.hold('S2C_EnterGameResponse');
  await player.tap('Main.StartBtn');
  await player.wait(500);
  player.servers.game.say('S2C_ErrorResponse', { error_code: 212 });
  await player.wait(500);
  player.servers.game.refuseCalls(3000);
  player.servers.game.close();
  await player.tap('Main.ServerBtn');
  await player.tap('ServerList.List_2.1');
  await player.wait(9000);
  expect(player.panel).toBe('Load');
});

test('if the connection dies while the player enters, they get in with the next one', async () => {
  expectConsole('心跳超时，强制重连');
  const player = await toServers(playerAt(complete));
  player.servers.game.hold('S2C_EnterGameResponse');
  await player.doubleTap();
  player.servers.game.cut();
  await player.wait(11_000);
  expect([player.panel, game.Main.loading.visible]).toEqual(['MainUI', false]);
});

test('a player who has meanwhile created the role on another device enters the game', async () => {
  const player = await toServers(playerAt());
  player.servers.game.act('pat', place(complete));
  await player.doubleTap();
  await player.wait(1000);
  expect(player.panel).toBe('MainUI');
});

test('a new player who is still choosing a figure when the role was created on another device enters the game', async () => {
  expectConsole('Received Error Message');
  expectConsole('Maximum reconnection attempts reached');
  const player = await toServers(playerAt());
  await player.doubleTap();
  await player.wait(9000);
  player.servers.game.act('pat', place(complete));
  for (const panel of ['ErrorDialog', 'Load', 'MainUI']) {
    await player.doubleTap();
    await player.wait(1000);
    expect(player.panel).toBe(panel);
  }
});

test('a player who is refused hears why, and can try again', async () => {
  expectConsole('Received Error Message');
  const player = await toServers(playerAt(complete));
  player.heard();
  player.servers.game.hold('S2C_RoleInfoResponse');
  player.servers.game.hold('S2C_EnterGameResponse');
  await player.doubleTap();
  await player.swipe('right');
  await player.wait(2000);
  expect([player.heard(), player.played().at(-1)]).toEqual(['One moment', 'refuse']);
  player.servers.game.say('S2C_ErrorResponse', { error_code: 211 });
  await player.wait(500);
  expect([player.heard(), player.toasts()]).toEqual(['This is busy right now.', ['This is busy right now.']]);
  await player.wait(3000);
  expect(player.heard()).toBe('');
  await player.doubleTap();
  expect(player.panel).toBe('MainUI');
});

test('errors that panels report themselves are not announced', async () => {
  expectConsole('Received Error Message');
  const player = await Player.blind();
  for (const error_code of [101, 105, 112]) player.servers.game.say('S2C_ErrorResponse', { error_code });
  await player.wait(500);
  expect([player.heard(), player.toasts(), player.played()]).toEqual(['', [], []]);
});

test('a player who is logged out for the night returns to the same role', async () => {
  expectConsole('Received Error Message');
  expectConsole('Maximum reconnection attempts reached');
  const player = await Player.blind({ level: 6 });
  const role = game.RoleManager.getRoleId();
  const light = stage.find('root.Scene2D.Other.LightBox');
  if (light) light.visible = true;
  player.servers.game.say('S2C_ErrorResponse', { error_code: 130 });
  await player.wait(1000);
  expect([player.panel, game.RoleManager.getRoleId(), light?.visible]).toEqual(['ErrorDialog', 0, false]);
  expect(game.PanelManager.getPanelCtrl('MainUI')).toBeUndefined();
  expect(player.heard()).toMatch(/^Please note,Players under 18 can play from/);
  await player.swipe('up');
  expect([player.panel, player.played().at(-1)]).toEqual(['ErrorDialog', 'refuse']);

  player.devices.requests.length = 0;
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Maple Street,Double tap to enter/);
  expect([player.panel, player.devices.requests]).toEqual(['Load', []]);
  await player.doubleTap();
  await player.wait(500);
  expect([player.panel, game.RoleManager.getRoleId(), game.RoleManager.getLevel()]).toEqual(['MainUI', role, 6]);
});

test('a player whose saved town is gone begins in a new one', async () => {
  expectConsole('Received Error Message');
  expectConsole('Maximum reconnection attempts reached');
  const player = await Player.blind();
  player.servers.rows.clear();
  player.servers.restart();
  await player.wait(1000);
  expect(player.panel).toBe('ErrorDialog');
  for (const panel of ['Load', 'SelectSkin']) {
    await player.doubleTap();
    await player.wait(500);
    expect(player.panel).toBe(panel);
  }
});

test('a player who comes back while nothing can be saved hears so, and gets in later', async () => {
  for (const words of ['the disk is full', 'Received Error Message', 'Maximum reconnection attempts'])
    expectConsole(words);
  const player = await Player.blind();
  player.servers.isFull = true;
  player.servers.game.close();
  await player.wait(1000);
  expect(player.heard()).toMatch(/^The game cannot be saved right now\. .* The connection to the town is lost\./);
  player.servers.isFull = false;
  for (const panel of ['Load', 'MainUI']) {
    await player.doubleTap();
    await player.wait(500);
    expect(player.panel).toBe(panel);
  }
});

test('after a lost connection the server that was chosen last is selected', async () => {
  expectConsole('Maximum reconnection attempts reached');
  const player = await toServers(playerAt(complete));
  for (const way of ['right', 'tap', 'right', 'tap', 'tap'] as const)
    await (way === 'tap' ? player.doubleTap() : player.swipe(way));
  expect([player.panel, game.LoginManager.serverId]).toEqual(['SelectSkin', 2]);
  player.servers.game.refuseCalls(9000);
  player.servers.game.close();
  await player.wait(9000);
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Lantern Alley,Double tap to enter/);
});

test.each([
  [3, 'Please note', 'This account has been suspended.'],
  [4, 'Disconnected', 'You have lost touch with the town.'],
  [0, 'Disconnected', 'You have lost touch with the town.'],
])('the connection ends with code %i: "%s"', async (code, title, message) => {
  const player = await Player.sighted();
  game.PanelManager.openPanel('ErrorDialog', code);
  await player.wait(100);
  expect(player.texts()).toEqual(expect.arrayContaining([title, expect.stringContaining(message), 'Confirm']));
  await player.tap('TextBox.ConfirmButton');
  expect(player.panel).toBe('Load');
});

test('an account name with a capital letter leads to the same role', async () => {
  const { servers } = new Player();
  const login = async (platform_id: string) => {
    const body = JSON.stringify({ platform_id });
    const asked = { method: 'post', url: '/login/accountLogin', headers: {}, timeout: 0, body } as const;
    return JSON.parse((await servers.answer(asked)).text).data;
  };
  const ann = await login('Ann');
  expect(ann).toMatchObject({ platform_id: 'ann', user_server_list: [{ server_id: 1 }] });
  expect(await login('ann')).toEqual(ann);
});

test.each(['is answered', 'fails'])(
  'a player who corrects the name at once logs in with it, even if the first login %s later',
  async (end) => {
    const player = playerAt();
    await player.open();
    await player.wait(4000);
    await player.tap('Agreement.Bottom.ConfirmButton');
    const { answer } = player.devices;
    const fail = () => Promise.reject(new Error('timeout'));
    if (end === 'fails') expectConsole('HTTP Error');
    for (const [name, pause, reply] of [
      ['Bo', 2000, end === 'fails' ? fail : answer],
      ['Bob', 500, answer],
    ] as const) {
      player.devices.answer = (request) =>
        new Promise((resolve) => void clock.after(pause, () => resolve(reply(request))));
      player.node<TextInput>('TempLogin.TextInput').type(name);
      await player.tap('TempLogin.LoginBtn');
    }
    await player.wait(3000);
    expect([game.LoginManager.getAccountInfo().platformId, player.toasts()]).toEqual(['bob', []]);
  },
);

test('without a platform the player logs in with a name, and only confirms it for the new role', async () => {
  const player = playerAt();
  await player.open();
  await player.wait(4000);
  await player.tap('Agreement.Bottom.ConfirmButton');
  expectConsole('用户名不能为空');
  await player.tap('TempLogin.LoginBtn');
  expect([player.texts('TempLogin'), player.played().at(-1)]).toEqual([['登录'], 'refuse']);
  expect(player.toasts()).toEqual(['太短了，请多写几个字。']);
  await player.tap('TempLogin.TextInput');
  player.devices.type(' Bob ');
  const { answer } = player.devices;
  player.devices.answer = async () => ({ status: 200, text: '{"code":5}', headers: {} });
  expectConsole('httpLogin refused');
  await player.tap('TempLogin.LoginBtn');
  await player.tap('TextBox.ConfirmButton');
  player.devices.answer = answer;
  await player.tap('TempLogin.LoginBtn');
  expect(player.texts('Main')).toContain('开始');
  expect(game.LoginManager.getAccountInfo()).toMatchObject({ platformId: 'bob', age: 99 });
  await player.tap('Main.StartBtn');
  await player.tap('SelectSkin.ConfirmButton');
  expect(player.panel).toBe('Input');
  await player.tap('SetName.ConfirmBtn');
  expect(player.asked('C2S_InitRoleName')?.role_name).toBe('Bob');

  const back = new Player(player);
  await back.open();
  await back.wait(4000);
  await back.tap('Agreement.Bottom.ConfirmButton');
  await back.tap('TempLogin.LoginBtn');
  expect(game.LoginManager.getAccountInfo().platformId).toBe('bob');
});
