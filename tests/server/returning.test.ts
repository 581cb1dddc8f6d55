import { expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { expectConsole } from '../harness/console.ts';
import { Player } from '../harness/player.ts';

const coins = () => game.ItemManager.getCurrencyCount(102);

test('a player whose connection breaks is back within two seconds, with everything', async () => {
  const player = await Player.blind({ coins: 500, items: { 105001: 2 } });
  player.servers.game.close();
  await player.wait(2000);
  expect(player.sent()[0]).toBe('C2S_EnterGameRequest');
  expect(player.asked('C2S_EnterGameRequest')?.relink).toBe(true);
  expect([coins(), game.ItemManager.getItem(105001)?.count]).toEqual([500, 2]);
});

test('the news of a day come once, however often the connection breaks', async () => {
  const player = await Player.blind();
  const isNews = () => game.RedPointManager.checkRedPoint(20);
  expect(isNews()).toBe(true);
  game.RedPointManager.removeRedPointInfo(20);
  player.servers.game.close();
  await player.wait(2000);
  expect([player.sent()[0], isNews()]).toEqual(['C2S_EnterGameRequest', false]);
});

test('a player comes back to the same role after the servers were away', async () => {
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

test('after 200 gifts and a break after every tenth, both sides agree', async () => {
  const player = await Player.blind({ coins: 0 });
  player.servers.game.world.login('pat');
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
