import { beforeEach, describe, expect, test, vi } from 'vitest';
import { game } from '../../src/core/game.ts';
import { clock, device, stage } from '../../src/engine/index.ts';
import { MessageManager } from '../../src/managers/MessageManager.ts';
import { HOUR } from '../harness/time.ts';
import '../../src/managers/services.ts';
import { decode } from '../../src/net/codec.ts';
import { type MailInfo, S2CMsgDefine } from '../../src/net/proto.gen.ts';
import { expectConsole } from '../harness/console.ts';
import { hear, Link } from './link.ts';

const ENDED = 'Maximum reconnection attempts reached';
const UNANSWERED = '心跳超时，强制重连';

let link: Link;

beforeEach(() => {
  link = new Link();
});

describe('frames', () => {
  test('a connection begins with a heartbeat', async () => {
    await link.start();
    expect(link.address).toBe('wss://game.test:443/ws');
    const first = link.frames[0] as Uint8Array;
    expect([...first.subarray(0, 4)]).toEqual([0x00, 0x00, 0x27, 0x11]);
    expect(decode('C2S_HeartbeatRequest', first.subarray(4))).toEqual({ serial_num: 0, ctime: clock.now / 1000 });
    expect(link.sent).toEqual(['C2S_HeartbeatRequest', 'C2S_EnterGameRequest']);
  });

  test('a request without data consists of its id alone', async () => {
    await link.start();
    game.SenderService.C2S_GetRankList();
    await link.time.advance(0);
    expect(link.frames.at(-1)).toHaveLength(4);
  });

  test('a reply has its id in the first byte, and the next three are ignored', async () => {
    await link.start(false);
    const entered = hear('S2C_EnterGameResponse');
    const named = hear('S2C_ChangeName');
    await link.bytes(0x9b, 1, 2, 3);
    await link.bytes(0xa3, 1, 2, 3);
    expect(entered).toEqual([{ msgId: 155, data: {} }]);
    expect(named).toEqual([{ msgId: 163, data: { name: '' } }]);
  });

  test('the managers are up to date when a panel gets a message', async () => {
    await link.start();
    const dispatcher = new MessageManager();
    vi.spyOn(game.MessageManager, 'handleServerMessage').mockImplementation((id, record) =>
      dispatcher.handleServerMessage(id, record),
    );
    const held: number[] = [];
    stage.on(String(S2CMsgDefine.S2C_MailRemove), () => held.push(game.MailManager.getMails().length));
    game.MailManager.initMails([{ mail_id: 4 } as MailInfo]);
    await link.say('S2C_MailRemove', { remove_id_list: [4] });
    expect(held).toEqual([0]);
  });

  test('panels get no reward until the player is back in the game', async () => {
    await link.start();
    const rewards = hear('S2C_PushReward');
    link.line.delay = 100;
    await link.drop();
    await link.time.advance(250);
    game.SenderService.C2S_CommonShopBuy({ gid: 1 });
    await link.say('S2C_PushReward', { reward_info: {} as never });
    await link.time.advance(5000);
    expect([link.sent.at(-1), rewards]).toEqual(['C2S_CommonShopBuy', []]);
  });

  test('no frame breaks the connection, whatever its bytes', async () => {
    // Logging each frame would take most of the time.
    const { log } = console;
    console.error = console.log = () => {};
    await link.start();
    const named = hear('S2C_ChangeName');
    let seed = 1;
    const random = (bound: number) => {
      seed = (Math.imul(seed, 1103515245) + 12345) >>> 0;
      return (seed >>> 8) % bound;
    };
    for (let i = 0; i < 100_000; i++) {
      const id = random(256);
      const frame = Uint8Array.from({ length: random(40) }, () => random(random(2) ? 256 : 32));
      if (frame.length) frame[0] = id === 1 ? 0 : id;
      link.receive(frame);
    }
    console.log = log;
    await link.say('S2C_ChangeName', { name: '小吃' });
    expect(named.at(-1)).toEqual({ msgId: 163, data: { name: '小吃' } });
    expect(link.dialogs).toEqual([]);
  });

  test('the log leaves out secrets and private messages', async () => {
    const logged = vi.spyOn(console, 'log');
    await link.start();
    const { SenderService } = game;
    SenderService.C2S_EnterGameRequest({ platform_id: 'ann-ticket', ticket: 'ann-ticket', ai: 'pannock' });
    SenderService.C2S_CdkExchange({ cdk_code: 'GIFT-CODE' });
    SenderService.C2S_Chat({ chat_type: 103, message: 'between us' });
    SenderService.C2S_Chat({ chat_type: 101, message: 'hello town' });
    await link.say('S2C_BuildRechargeOrders', {
      recharge_orders_info: { recharge_id: 7, same_recharge: false, param_info: 'order-token' },
    });
    const log = logged.mock.calls.join('\n');
    expect(log).toContain('Send message [C2S_Chat] ID 10035, data: {"chat_type":101,"message":"hello town"}');
    expect(log).toContain('Received Message[S2C_BuildRechargeOrders] : msgId =144, data ={"state":0');
    expect(log).not.toMatch(/ann-ticket|GIFT-CODE|between us|order-token/);
  });
});

describe('a connection that is lost', () => {
  test.each([
    ['in the game: four attempts to reconnect, then the error dialog', true, {}, [0, 2000, 4000, 6000], [[8000, 0]]],
    ['before entering the game: the same', false, {}, [0, 2000, 4000, 6000], [[8000, 0]]],
    ['with an error: no attempt until the next request', true, { failing: true }, [], []],
  ])('%s', async (_, hasRole, how, calls, dialogs) => {
    await link.start(hasRole);
    if (dialogs.length) expectConsole(ENDED);
    link.up = false;
    await link.drop(how);
    await link.time.advance(20_000);
    expect(link.calls).toEqual(calls);
    expect(link.dialogs).toEqual(dialogs);
  });

  test('is retried from the start with each request', async () => {
    await link.start();
    link.up = false;
    await link.drop();
    expectConsole('Send attempt while disconnected');
    expectConsole(ENDED);
    await link.time.advance(500);
    game.SenderService.C2S_GetMailList();
    await link.time.advance(500);
    game.SenderService.C2S_GetMailList();
    await link.time.advance(20_000);
    expect(link.calls).toEqual([0, 500, 1000, 3000, 5000, 7000]);
    expect(link.dialogs).toEqual([[9000, 0]]);
  });

  test('with an error during a request is noticed when no reply comes', async () => {
    await link.start();
    game.SenderService.C2S_GetMailList();
    await link.drop({ failing: true });
    await link.time.advance(20_000);
    expect(link.calls).toEqual([5000]);
  });

  test('before a reply, even though other messages came, is reported after the reconnect', async () => {
    const told = vi.fn();
    stage.on('WebSocket_Back', told);
    await link.start();
    for (const ask of [() => {}, () => game.SenderService.C2S_CommonShopBuy({ gid: 1 })]) {
      ask();
      await link.say('S2C_WorldChat');
      await link.drop();
      await link.time.advance(100);
    }
    expect(told).toHaveBeenCalledTimes(1);
  });

  test('while the player was in another app is noticed when they return', async () => {
    link.up = false;
    await link.start();
    stage.raise('focus');
    await link.time.advance(20_000);
    expect([link.calls, link.dialogs]).toEqual([[], []]);

    link.up = true;
    await link.start();
    link.frames = [];
    stage.raise('focus');
    await link.time.advance(0);
    expect(link.sent).toEqual(['C2S_HeartbeatRequest']);
    await link.drop({ failing: true });
    await link.time.advance(10_000);
    stage.raise('focus');
    await link.time.advance(20_000);
    expect([link.calls, link.dialogs]).toEqual([[10_000], []]);
  });

  test('is restored at once if the phone reports the loss only after the return', async () => {
    await link.start();
    link.delay = Number.POSITIVE_INFINITY;
    stage.raise('focus');
    await link.drop({ failing: true });
    expect([link.calls, game.WebSocketManager.isConnected]).toEqual([[0], true]);
  });

  test('is retried once for all requests of one press, even if code takes its time', async () => {
    await link.start();
    link.time.pace = 1;
    link.up = false;
    await link.drop();
    expectConsole('Send attempt while disconnected');
    await link.time.advance(500);
    link.up = true;
    for (let i = 0; i < 5; i++) game.SenderService.C2S_GetMailList();
    link.time.pace = 0;
    await link.time.advance(20_000);
    expect([link.calls.length, link.dialogs]).toEqual([2, []]);
  });

  test('is restored over a slow network, where an attempt may take longer than the pause before the next one', async () => {
    await link.start();
    link.line.delay = 2100;
    await link.drop();
    await link.time.advance(20_000);
    expect([game.WebSocketManager.isConnected, link.dialogs]).toEqual([true, []]);
    expect(link.sent).toContain('C2S_EnterGameRequest');
  });

  test('is not retried if it never opened, even after an earlier one that did', async () => {
    for (const up of [false, true, false]) {
      link.up = up;
      await link.start(false);
      await link.time.advance(20_000);
      expect([link.calls, link.dialogs]).toEqual([[], []]);
    }
    link.up = true;
    await link.start();
    expect(link.sent).toContain('C2S_EnterGameRequest');
  });

  test('is not retried because of a request that came before it first opened', async () => {
    expectConsole('Send attempt while disconnected');
    const started = link.start();
    game.SenderService.C2S_GetMailList();
    await started;
    await link.time.advance(20_000);
    expect(link.calls).toEqual([]);
  });

  test('returns the guide to the main screen once, however often it breaks', async () => {
    await link.start();
    link.rookieId = 10005;
    link.up = false;
    await link.drop();
    await link.time.advance(3000);
    link.up = true;
    await link.time.advance(1000);
    stage.raise('Rookie_Running');
    expect(link.restarts).toBe(1);
    stage.raise('Rookie_Running');
    expect(link.restarts).toBe(1);
  });

  test('is noticed when the phone reports that the network is gone', async () => {
    const told = vi.fn<(changed: (status: number) => void) => void>();
    device.shell = { call: () => null, onNetwork: told };
    await link.start();
    const tell = told.mock.calls[0]?.[0];
    tell?.(1);
    expect(link.calls).toEqual([]);
    tell?.(0);
    expect(link.calls).toEqual([0]);
  });
});

/** Sets the clock of the device back by an hour. Time passes as before. */
function setBack(): void {
  const { time } = link;
  clock.use({ now: () => time.now() - HOUR, steady: () => time.now(), after: (ms, run) => time.after(ms, run) });
}

describe('a heartbeat', () => {
  test('may take 4900 ms, now and every 3 minutes', async () => {
    link.delay = 4900;
    await link.start();
    await link.time.advance(HOUR);
    expect(link.calls).toEqual([]);
    expect(link.sent.filter((name) => name === 'C2S_HeartbeatRequest')).toHaveLength(21);
  });

  test.each([
    ['player returns to the app', 'focus'],
    ['phone has a network again', 'online'],
  ])('is sent as soon as the %s, because the connection may be gone', async (_, event) => {
    expectConsole(UNANSWERED);
    await link.start();
    await link.time.advance(1000);
    link.delay = 60_000;
    stage.raise(event);
    await link.time.advance(5000);
    expect(link.calls).toHaveLength(1);
  });

  test('without a reply after 5000 ms leads to a new connection, which open panels do not notice', async () => {
    expectConsole(UNANSWERED);
    link.delay = 5000;
    await link.start();
    const named = hear('S2C_ChangeName');
    await link.time.advance(4999);
    link.delay = 0;
    expect(link.calls).toEqual([]);
    await link.time.advance(1);
    expect(link.calls).toEqual([5000]);
    expect(link.sent).toEqual(['C2S_HeartbeatRequest', 'C2S_EnterGameRequest']);
    expect(decode('C2S_EnterGameRequest', (link.frames[1] as Uint8Array).subarray(4)).relink).toBe(true);
    await link.say('S2C_ChangeName');
    expect(named).toHaveLength(1);
  });

  test.each([
    ['answered, the connection is alive', 0, []],
    ['not answered, the connection is dead', Number.POSITIVE_INFINITY, [10_000]],
  ])('checks the connection when a request has no reply for five seconds: %s', async (_, delay, calls) => {
    if (calls.length) expectConsole(UNANSWERED);
    await link.start();
    link.delay = delay;
    game.SenderService.C2S_GetMailList();
    await link.time.advance(4999);
    expect(link.sent.at(-1)).toBe('C2S_GetMailList');
    await link.time.advance(1);
    expect(link.sent.at(-1)).toBe('C2S_HeartbeatRequest');
    await link.time.advance(5000);
    expect(link.calls).toEqual(calls);
  });

  test.each([
    ['the town chats', 7, () => link.say('S2C_WorldChat')],
    ['more requests are sent', 3, async () => game.SenderService.C2S_ChangeImage({ image_id: clock.now })],
    ['the clock of the device is set back', 1, async () => setBack()],
  ])('shows that the server has left out a reply, even if %s', async (_, times, happen) => {
    await link.start();
    link.delay = 300;
    game.SenderService.C2S_GetMailList();
    for (let i = 0; i < 7; i++) {
      await link.time.advance(1700);
      if (i < times) await happen();
    }
    expect([game.WebSocketManager.isWaiting, link.calls]).toEqual([false, []]);
  });

  test('whose reply waits while the page is frozen does not mean a dead connection', async () => {
    await link.start();
    link.line.delay = 80;
    stage.raise('focus');
    link.time.stall(10_000);
    await link.time.advance(20_000);
    expect(link.calls).toEqual([]);
  });

  test('without a reply on five connections in a row ends the attempts, but connections that keep breaking do not', async () => {
    for (const line of [UNANSWERED, ENDED]) expectConsole(line);
    await link.start();
    link.enter = () => {};
    link.delay = Number.POSITIVE_INFINITY;
    for (let breaks = 0; breaks < 20; breaks++) {
      await link.drop();
      await link.time.advance(1000);
    }
    expect(link.dialogs).toEqual([]);
    await link.time.advance(60_000);
    expect(link.dialogs).toEqual([[44_000, 0]]);
  });

  test('of a lost connection does not close the next one', async () => {
    link.delay = Number.POSITIVE_INFINITY;
    await link.start();
    await link.time.advance(4000);
    link.delay = 3000;
    await link.drop();
    await link.time.advance(60_000);
    expect(link.calls).toEqual([4000]);
  });
});

describe('an impatient player', () => {
  const buy = (gid: number) => game.SenderService.C2S_CommonShopBuy({ gid });
  const bought = () => link.sent.filter((name) => name === 'C2S_CommonShopBuy').length;

  test('sends no request twice before its reply, whatever else the server sends', async () => {
    await link.start();
    buy(1);
    buy(1);
    await link.say('S2C_ChangePackageInfo');
    buy(1);
    expect(await counted()).toBe(1);
    buy(2);
    expect(await counted()).toBe(2);
    await link.say('S2C_CommonShopBuy');
    buy(2);
    expect(await counted()).toBe(3);
  });

  test('hands over an order once, whatever else the server sends before the reward', async () => {
    await link.start();
    const handOver = async () => {
      game.SenderService.C2S_OrdersReceiveReward({ index: 1, seq_id: 7 });
      await link.time.advance(0);
      return link.sent.filter((name) => name === 'C2S_OrdersReceiveReward').length;
    };
    await handOver();
    await link.say('S2C_HeartbeatResponse');
    expect(await handOver()).toBe(1);
    await link.say('S2C_PushReward');
    expect(await handOver()).toBe(2);
  });

  test('pays for nothing twice when a refusal comes that may answer another request', async () => {
    expectConsole('Received Error Message');
    link.delay = 300;
    await link.start();
    const told = vi.fn();
    stage.on('WebSocket_Refused', told);
    game.SenderService.C2S_MailReceiveReward({ mail_id: 1 });
    buy(1);
    await link.say('S2C_ErrorResponse', { error_code: 101 });
    buy(1);
    // Another payment, which the server hasn't answered when it has answered all before.
    buy(2);
    await link.time.advance(300);
    expect([bought(), told.mock.calls.length]).toEqual([2, 0]);
    await link.time.advance(300);
    buy(1);
    expect([await counted(), told.mock.calls.length]).toEqual([3, 1]);
  });

  test('pays for nothing twice, even with another purchase in between, but can change looks back and forth', async () => {
    await link.start();
    for (const id of [1, 2, 1]) {
      buy(id);
      game.SenderService.C2S_ChangeImage({ image_id: id });
    }
    expect(await counted()).toBe(2);
    expect(link.sent.filter((name) => name === 'C2S_ChangeImage')).toHaveLength(3);
  });

  test('pays once, even if the reply takes very long and the town chats meanwhile', async () => {
    await link.start();
    buy(1);
    link.delay = 4000;
    await link.time.advance(8000);
    await link.say('S2C_WorldChat');
    buy(1);
    expect(await counted()).toBe(1);
    await link.time.advance(1000);
    buy(1);
    expect(await counted()).toBe(2);
  });

  test('speeds up a product once, even if less time is left at the second press', async () => {
    await link.start();
    for (const count of [60, 59]) game.SenderService.C2S_SpeedUpProduction({ produce_seq_id: 1, count });
    await link.time.advance(0);
    expect(link.sent.filter((name) => name === 'C2S_SpeedUpProduction')).toHaveLength(1);
  });

  test.each(['a refusal', 'silence', 'a reconnect'])('can ask again after %s', async (end) => {
    await link.start();
    buy(1);
    await link.time.advance(0);
    if (end === 'a refusal') {
      expectConsole('Received Error Message');
      await link.say('S2C_ErrorResponse', { error_code: 101 });
    }
    if (end === 'silence') await link.time.advance(5000);
    const before = end === 'a reconnect' ? 0 : 1;
    if (!before) await link.drop();
    buy(1);
    expect(await counted()).toBe(before + 1);
  });

  async function counted(): Promise<number> {
    await link.time.advance(0);
    return bought();
  }
});

describe('an error from the server', () => {
  test('is a message like any other', async () => {
    expectConsole('Received Error Message: msgId = 1 data = {"error_code":101}');
    await link.start();
    const errors = hear('S2C_ErrorResponse');
    await link.say('S2C_ErrorResponse', { error_code: 101 });
    expect(errors).toEqual([{ msgId: 1, data: { error_code: 101 } }]);
    expect(link.dialogs).toEqual([]);
  });

  test('is told again only if it may belong to another press', async () => {
    await link.start();
    expectConsole('error_code');
    const press = async (...mails: number[]) => {
      await link.time.advance(300);
      game.Perception.touched = clock.now;
      for (const mail_id of mails) game.SenderService.C2S_ReadMail({ mail_id });
    };
    const isToldAgain = async (error_code: number) => {
      await link.say('S2C_ErrorResponse', { error_code });
      return game.WebSocketManager.isToldAgain;
    };
    await press(1, 2, 3);
    expect([await isToldAgain(212), await isToldAgain(203), await isToldAgain(212)]).toEqual([false, false, true]);
    await press(1);
    expect(await isToldAgain(212)).toBe(false);
    await press(2);
    await press(3);
    expect([await isToldAgain(212), await isToldAgain(212)]).toEqual([false, false]);
  });

  test('can end the connection for good, and the next one reconnects as usual', async () => {
    expectConsole('Received Error Message');
    expectConsole(ENDED);
    link.delay = Number.POSITIVE_INFINITY;
    await link.start();
    const errors = hear('S2C_ErrorResponse');
    await link.say('S2C_ErrorResponse', { error_code: 130 });
    await link.drop();
    await link.time.advance(20_000);
    expect(errors).toEqual([]);
    expect(link.calls).toEqual([]);
    expect(link.dialogs).toEqual([[0, 130]]);
    await link.start(false);
    link.up = false;
    await link.drop();
    await link.time.advance(8000);
    expect(link.dialogs.at(-1)).toEqual([8000, 0]);
  });
});
