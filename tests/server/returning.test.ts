import { describe, expect, test } from 'vitest';
import { settings } from '../../server/turn/settings.ts';
import { game } from '../../src/core/game.ts';
import { stage } from '../../src/engine/index.ts';
import { expectConsole } from '../harness/console.ts';
import { Player } from '../harness/player.ts';
import { leaveHelp, visit } from '../harness/visit.ts';
import { find } from '../panels/school/craft.ts';
import { playerAt, toServers } from '../start/phone.ts';
import { Client } from './client.ts';

const coins = () => game.ItemManager.getCurrencyCount(102);

test('a player whose connection breaks is back within two seconds, and has lost nothing', async () => {
  const player = await Player.blind({ coins: 500, items: { 105001: 2 } });
  player.servers.game.close();
  await player.wait(2000);
  expect(player.sent()[0]).toBe('C2S_EnterGameRequest');
  expect(player.asked('C2S_EnterGameRequest')?.relink).toBe(true);
  expect([coins(), game.ItemManager.getItem(105001)?.count]).toEqual([500, 2]);
});

test('by ear a gesture during a reconnect is answered by "One moment", and then the focused entry is said', async () => {
  const player = await Player.blind();
  await player.swipe('right');
  const entry = player.heard();
  player.servers.game.hold('S2C_EnterGameResponse');
  player.servers.game.close();
  await player.wait(100);
  for (let i = 0; i < 2; i++) await player.swipe('right');
  expect(player.heard()).toBe('One moment');
  // The next connection breaks as well.
  const release = player.servers.game.hold('S2C_EnterGameResponse');
  player.servers.game.close();
  await player.wait(3000);
  expect(player.heard()).toBe('');
  release();
  await player.wait(2000);
  expect(player.heard()).toBe(entry);
});

test.each([
  [300, /^The town,/],
  [1500, /^One moment\nThe town,/],
])('by ear a choice that the server answers after twice %i ms is followed by %s', async (delay, words) => {
  const player = await Player.blind();
  for (let i = 0; i < 5; i++) await player.swipe('left');
  expect(player.heard()).toMatch(/\nTown$/);
  player.servers.line.delay = delay;
  await player.doubleTap();
  await player.wait(5000);
  expect(player.heard()).toMatch(words);
});

test.each([
  ['Friends', 'My friends\nOne moment\nMy friends'],
  ['Help out', 'Who needs help\nOne moment\nNobody needs help right now'],
])('by ear on a slow connection, whoever was asked to wait at "%s" hears when to go on', async (entry, words) => {
  const player = await Player.blind({ level: 30 });
  await find(player, entry);
  await player.doubleTap();
  await leaveHelp(player);
  await player.swipe('up');
  player.servers.line.delay = 1500;
  player.heard();
  await player.doubleTap();
  await player.wait(8000);
  expect(player.heard()).toBe(words);
});

test('by ear repeated taps while the server is silent are answered by "One moment"', async () => {
  const player = await Player.blind();
  for (let i = 0; i < 5; i++) await player.swipe('left');
  player.heard();
  player.servers.line.delay = 1500;
  for (let i = 0; i < 4; i++) await player.doubleTap();
  expect(player.heard()).toBe('One moment');
});

test('by ear "One moment" is not said where the next answer is likely to cut it off', async () => {
  const player = await Player.blind();
  for (let i = 0; i < 5; i++) await player.swipe('left');
  player.servers.line.delay = 650;
  const visits = [];
  for (let i = 0; i < 2; i++) {
    player.heard();
    await player.doubleTap();
    await player.wait(5000);
    visits.push(player.heard());
    await player.swipe('up');
  }
  expect(visits).toEqual([expect.stringMatching(/^One moment\nThe town,/), expect.stringMatching(/^The town,/)]);
});

test.each([
  [300, []],
  [1200, ['One moment']],
])('by sight a tap that the server answers after twice %i ms is followed by %j', async (delay, words) => {
  const player = await Player.sighted();
  player.servers.line.delay = delay;
  await player.tap('RightUI.BigIndex');
  await player.time.advance(1000);
  expect(player.toasts()).toEqual(words);
  await player.wait(1100);
  expect([player.panel, player.toasts()]).toEqual(['BigIndex', []]);
});

test('the client stops waiting for a reply that never comes after ten seconds', async () => {
  const player = await Player.sighted();
  player.servers.game.hold('S2C_Role_SetShieldStat');
  game.SenderService.C2S_Role_SetShieldStat({ stype: 101 });
  await player.wait(2000);
  expect(game.WebSocketManager.isWaiting).toBe(true);
  await player.wait(8000);
  expect(game.WebSocketManager.isWaiting).toBe(false);
});

test('a panel can send its request again if the server never replies', async () => {
  const player = await Player.sighted();
  await player.openOver('CDKInput');
  await player.tap('Main.Input');
  player.devices.type('WELCOME');
  player.servers.game.hold('S2C_CdkExchange');
  await player.tap('Main.ConfirmBtn');
  await player.wait(8000);
  player.sent();
  await player.tap('Main.ConfirmBtn');
  expect(player.sent()).toEqual(['C2S_CdkExchange']);
});

test('a red dot for the day that was cleared stays cleared after a reconnect', async () => {
  const player = await Player.blind();
  const isNews = () => game.RedPointManager.checkRedPoint(20);
  expect(isNews()).toBe(true);
  game.RedPointManager.removeRedPointInfo(20);
  player.servers.game.close();
  await player.wait(2000);
  expect([player.sent()[0], isNews()]).toEqual(['C2S_EnterGameRequest', false]);
});

test('a player returns to the same role after the servers were down', async () => {
  const player = await Player.blind({ coins: 500 });
  expectConsole('Maximum reconnection attempts reached');
  player.servers.game.refuseCalls(10_000);
  player.servers.game.close();
  await player.wait(10_000);
  expect(player.panel).toBe('ErrorDialog');
  await player.doubleTap();
  await player.wait(300);
  expect(player.panel).toBe('Load');
  await player.doubleTap();
  await player.wait(500);
  expect(player.panel).toBe('MainUI');
  expect(coins()).toBe(500);
});

test('client and server agree after 200 gifts with a broken connection after every tenth', async () => {
  const player = await Player.blind({ coins: 0 });
  settings.areAllDevelopers = true;
  for (let i = 1; i <= 200; i++) {
    game.SenderService.C2S_GmCommand({ type: 1, id: 102, count: i });
    await player.wait(0);
    if (i % 10) continue;
    player.servers.game.close();
    await player.wait(100);
  }
  expect(coins()).toBe(20_100);
  const [role] = player.servers.game.world.roles;
  expect(role?.currencies[102]).toBe(20_100);
});

const BACK = 'Connected again. Did your last step work?';
/** Said when the lost requests could change nothing. */
const AGAIN = 'Connected again.';

describe('an action that is lost with the connection', () => {
  test.each([
    ['by ear', Player.blind, [BACK, expect.stringMatching(/^You received,20 Gems,/)]],
    ['by sight', Player.sighted, ['', '']],
  ] as const)('%s is reported, and its result shows after the reconnect', async (_, comes, [told, then]) => {
    const player = await comes();
    await visit(player, 'Mail');
    expect(player.texts()).toContain('Unread: 1 of 1');
    player.heard();
    for (const name of ['S2C_ChangePackageInfo', 'S2C_MailRewardReceive', 'S2C_PushReward'] as const)
      player.servers.game.hold(name);
    game.SenderService.C2S_MailReceiveReward({ mail_id: 0 });
    await player.wait(0);
    player.servers.game.close();
    await player.wait(500);
    expect([player.heard(), player.toasts()]).toEqual([told, [BACK]]);
    expect(player.texts()).toContain('Unread: 0 of 1');
    await player.wait(4000);
    expect(player.heard()).toEqual(then);
  });

  test('opens no panel later, when the server sends the whole state again', async () => {
    const player = await Player.sighted({ level: 12 });
    await visit(player, 'School');
    player.servers.game.hold('S2C_MetronomeGameInfo');
    await player.tap('Main.Function.PlayBtn');
    player.servers.game.close();
    await player.wait(5000);
    player.servers.game.act('pat', (turn) => turn.tellAll(true));
    await player.wait(500);
    expect(player.panel).toBe('School');
  });

  test('does not open the mail panel later, when a letter comes', async () => {
    const player = await Player.sighted();
    await player.tap('BottomUI.Bg.List_1.4.Button_List_1');
    player.servers.game.hold('S2C_GetMailList');
    await player.tap('BottomUI.ButtonBox.List_2.0.Button_List_2');
    player.servers.game.close();
    await player.wait(5000);
    player.servers.game.say('S2C_GetMailList');
    await player.wait(500);
    expect(player.panel).toBe('MainUI');
  });

  test('can be repeated as soon as the new connection is open', async () => {
    const player = await Player.sighted();
    // Over an open dialog a reconnect shows no loading veil.
    await player.openOver('Dialog', 1, ['', 'Really?']);
    player.servers.line.delay = 600;
    player.servers.game.close();
    while (!player.sent().includes('C2S_EnterGameRequest')) await player.time.advance(20);
    await player.tap('TextBox.Cancel');
    await player.tap('RightUI.BigIndex');
    expect(game.WebSocketManager.isReturning).toBe(true);
    await player.wait(3000);
    expect(player.panel).toBe('BigIndex');
  });

  test('is reported even if the next connection breaks at once', async () => {
    const player = await Player.blind();
    player.servers.game.hold('S2C_Role_SetShieldStat');
    game.SenderService.C2S_Role_SetShieldStat({ stype: 101 });
    await player.wait(0);
    stage.once('WebSocket_Back', () => player.servers.game.close(), player);
    player.servers.game.close();
    await player.wait(5000);
    expect(player.heard()).toContain(BACK);
  });

  test.each(['Mister', 'Miss'])(
    'by ear is reported to a newcomer who chose %s, and who can choose again',
    async (name) => {
      const player = await toServers(playerAt());
      await player.doubleTap();
      await player.wait(9000);
      if (!player.heard().endsWith(name)) await player.swipe('right');
      await player.wait(2000);
      player.servers.game.hold('S2C_InitRoleImage');
      await player.doubleTap();
      player.heard();
      player.servers.game.close();
      await player.wait(5000);
      expect(player.heard()).toBe(`${BACK}\n${name}`);
      await player.doubleTap();
      await player.wait(0);
      expect(player.panel).toBe('Input');
    },
  );

  test('is reported at once while there is no connection', async () => {
    expectConsole('Send attempt while disconnected');
    const player = await Player.blind();
    player.servers.game.refuseCalls(2000);
    player.servers.game.close();
    await player.wait(1000);
    // One touch may send several requests.
    for (let i = 0; i < 3; i++) game.SenderService.C2S_OpenMysteriousShop();
    await player.wait(300);
    const lost = 'The connection is lost. Reconnecting…';
    expect([player.heard(), player.toasts(), player.played()]).toEqual([lost, [lost], ['refuse']]);
    await player.wait(3000);
    expect([player.panel, player.heard()]).toEqual(['MainUI', expect.stringMatching(AGAIN)]);
  });

  test('is heard also by a player who opens a panel', async () => {
    expectConsole('Send attempt while disconnected');
    const player = await Player.blind({ level: 8 });
    player.servers.game.refuseCalls(4000);
    player.servers.game.close();
    await player.wait(100);
    await player.goTo('Friend');
    await player.wait(1000);
    expect([player.panel, player.heard()]).toEqual(['Friend', expect.stringMatching(/^My friends\n.*Reconnecting…$/m)]);
  });

  test('can be tried again and again without leaving the game', async () => {
    expectConsole('Send attempt while disconnected');
    const player = await Player.sighted({ level: 8 });
    player.servers.game.refuseCalls(6000);
    player.servers.game.close();
    for (let tries = 0; tries < 6; tries++) {
      await player.wait(500);
      game.SenderService.C2S_GetMailList();
    }
    await player.goTo('Chat', []);
    await player.wait(10_000);
    expect([player.panel, game.WebSocketManager.isConnected]).toEqual(['Chat', true]);
  });

  test('is noticed after ten seconds on a dead connection, and the panel stays open', async () => {
    expectConsole('心跳超时，强制重连');
    const player = await Player.blind({ level: 8 });
    await visit(player, 'School');
    player.servers.game.cut();
    game.SenderService.C2S_GetMailList();
    player.heard();
    await player.wait(10_500);
    expect([player.panel, player.heard()]).toEqual(['School', AGAIN]);
  });
});

test('a reconnect is silent if the player did nothing meanwhile', async () => {
  const player = await Player.blind();
  player.servers.game.close();
  await player.wait(2000);
  expect([player.heard(), player.toasts()]).toEqual(['', []]);
});

describe('while the player is away from the app', () => {
  test('a lost connection is restored only when the player returns, and the panel is still open', async () => {
    expectConsole('Send attempt while disconnected');
    const player = await Player.blind({ level: 8 });
    await visit(player, 'School');
    stage.raise('blur');
    player.heard();
    player.servers.game.refuseCalls(60_000);
    player.servers.game.close();
    await player.wait(120_000);
    // A timer sends a request.
    game.SenderService.C2S_GetMailList();
    await player.wait(1000);
    expect([player.panel, player.heard(), player.sent()]).toEqual(['School', '', []]);
    stage.raise('focus');
    await player.wait(1000);
    expect([player.panel, player.sent()[0]]).toEqual(['School', 'C2S_EnterGameRequest']);
  });

  test('the player can continue on another device', async () => {
    expectConsole('心跳超时，强制重连');
    const laptop = await Player.blind();
    stage.raise('blur');
    laptop.servers.game.cut('pat');
    const phone = new Client(laptop.servers.connect(), () => laptop.wait(0));
    await phone.ask('C2S_EnterGameRequest', { platform_id: 'pat', server_id: 1 });
    // The next heartbeat finds the connection dead.
    await laptop.wait(200_000);
    expect(phone.refusal).toBeUndefined();
  });
});

test('a refusal with an unknown error code is announced in general words', async () => {
  expectConsole('Received Error Message');
  expectConsole('TextErrorCode');
  const player = await Player.blind();
  player.servers.game.say('S2C_ErrorResponse', { error_code: 999 });
  await player.wait(0);
  const words = 'This is not possible right now.';
  expect([player.heard(), player.toasts()]).toEqual([words, [words]]);
});

test('a player who is logged out by another device hears the reason once', async () => {
  expectConsole('Received Error Message');
  expectConsole('Maximum reconnection attempts reached');
  const player = await Player.blind();
  player.servers.game.say('S2C_ErrorResponse', { error_code: 6 });
  await player.wait(500);
  const why = 'Your account is being used on another device.';
  expect(player.texts()).toContainEqual(expect.stringContaining(`${why}\nYou have lost touch`));
  expect(player.heard().split(why)).toEqual(['', expect.stringMatching(/^ The connection to the town is lost\./)]);
});
