import { describe, expect, test, vi } from 'vitest';
import { settings } from '../../../server/turn/settings.ts';
import { game } from '../../../src/core/game.ts';
import type { PlatformInfo } from '../../../src/core/needs.ts';
import { device, type List } from '../../../src/engine/index.ts';
import { GEMS } from '../../../src/rules/things.ts';
import { expectConsole } from '../../harness/console.ts';
import { toMidnight } from '../../harness/midnight.ts';
import { Player } from '../../harness/player.ts';
import { change } from '../../harness/rows.ts';
import { DAY } from '../../harness/time.ts';

const [SMALL, LARGE, GIFT] = [101, 106, 125];
/** A card. The game asks before it orders the same one again. */
const CARD = 123;

const home = { language: 'zh' };
const overseas = { language: 'en' };

const isWaiting = () => game.Main.loading?.visible;

/** The player's account has this age. */
function beOfAge(age: number): void {
  vi.spyOn(game.LoginManager, 'getAccountInfo').mockReturnValue({ ...game.LoginManager.getAccountInfo(), age });
}

/** The app came from this store. */
function comeFrom(channel: string, more: Partial<PlatformInfo> = {}): void {
  const platform = { ...game.LoginManager.getPlatformInfo(), channel, ...more };
  vi.spyOn(game.LoginManager, 'getPlatformInfo').mockReturnValue(platform);
}

/** Records the calls to the phone's shell from now on, without those for speech. */
function listenToShell(): [string, object][] {
  const calls: [string, object][] = [];
  const call = (message: string, text: string) => {
    calls.push([message, JSON.parse(text)]);
    return null;
  };
  device.shell = { call };
  return calls;
}

/** The server makes an order, which nobody pays. */
async function order(player: Player, recharge_id: number, more: object = {}): Promise<void> {
  const param_info = JSON.stringify({ orderNo: 'A7', clientSdkInfo: 'a/b?c' });
  const recharge_orders_info = { recharge_id, same_recharge: false, param_info, ...more };
  player.servers.game.say('S2C_BuildRechargeOrders', { state: 0, recharge_orders_info });
  await player.wait(0);
}

/** Asks for the shop tokens. Their arrival opens the packs over the main screen. */
async function openPacks(player: Player): Promise<void> {
  game.SenderService.C2S_TongBaoShop_Open();
  await player.wait(0);
  player.sent();
}

async function openGems(player: Player): Promise<void> {
  change('RechargeCfg', SMALL, { rewardCount: [60], firstRewardCount: [60] });
  await player.openOver('Recharge', 1);
  player.sent();
}

async function openList(player: Player): Promise<void> {
  await player.goTo('ActivityList', { type: 0 });
}

/** The place of an offer in the list of specials. */
const placeOf = (panel: string): number =>
  game.PanelManager.curCtrl?.curButtonList.findIndex(({ data }) => data.panel === panel) ?? -1;

/** Taps beside a box once it has been open long enough to be closed. */
async function tapBeside(player: Player): Promise<void> {
  await player.wait(700);
  await player.fingers.longPress(50, { x: 20, y: 20 });
}

const names = (player: Player) =>
  player.node<List>('Bg_2.List_2_1').array.map(({ data }) => (data as { id: number }).id);

describe('an order', () => {
  test.each([
    ['in the home market, a child of 8 is refused', home, 8, []],
    ['in the home market, a child of 9 may buy', home, 9, ['C2S_BuildRechargeOrders']],
    ['elsewhere, a child of 8 may buy', overseas, 8, ['C2S_BuildRechargeOrders']],
  ])('%s', async (_, where, age, sent) => {
    const player = await Player.sighted(where);
    beOfAge(age);
    game.RechargeManager.createRechargeOrderUnify(SMALL);
    await player.wait(0);
    expect(player.sent()).toEqual(sent);
    expect(player.panel).toBe(sent.length ? 'MainUI' : 'Dialog');
  });

  test('keeps the player waiting until the store reports a payment or a cancellation, or for ten seconds', async () => {
    const player = await Player.blind(overseas);
    const shell = listenToShell();
    game.RechargeManager.createRechargeOrderUnify(SMALL);
    await player.wait(0);
    expect(player.asked('C2S_BuildRechargeOrders')).toEqual({
      recharge_id: SMALL,
      pay_type_sub: 1,
      pay_channel: 2,
      params: '',
    });
    expect(shell).toEqual([['googlePay', expect.objectContaining({ productId: 'offer_101', isConsumable1: false })]]);
    expect(isWaiting()).toBe(true);
    await player.wait(2500);
    expect([isWaiting(), player.panel]).toEqual([false, 'RewardDialog']);

    await order(player, SMALL);
    (globalThis as unknown as { GoogleBuyCancled(): void }).GoogleBuyCancled();
    expect(isWaiting()).toBe(false);
    expect(globalThis).toHaveProperty('RechargeManager', game.RechargeManager);

    await order(player, SMALL);
    await player.wait(6000);
    await order(player, SMALL);
    await player.wait(9900);
    expect(isWaiting()).toBe(true);
    await player.wait(200);
    expect(isWaiting()).toBe(false);

    // The payment comes after all, while something else keeps the player waiting.
    game.Utilities.showLoading(true);
    player.servers.game.say('S2C_PushRecharge');
    await player.wait(0);
    expect(isWaiting()).toBe(true);
  });

  test.each([
    ['vemo', 1, ['openBrowser', { _url: 'a%2Fb%3Fc', para: 'a/b?c' }]],
    ['rustore', 3, ['rustorePay', { orderId: 'A7', productId: 'offer_101' }]],
    [
      'iosen',
      4,
      ['ios_pay', { rechargeCfgId: '101', amount: '1', serverId: '1', userid: '10001', roleId: 'A7', uid: 'A7' }],
    ],
    ['vemochina', 1, undefined],
  ])('sends the right call to the shell of %s', async (channel, pay_channel, call) => {
    const player = await Player.sighted(overseas);
    comeFrom(channel);
    const shell = listenToShell();
    player.servers.game.hold('S2C_BuildRechargeOrders');
    game.RechargeManager.createRechargeOrder(SMALL);
    await player.wait(0);
    expect(player.asked('C2S_BuildRechargeOrders')?.pay_channel).toBe(pay_channel);
    await order(player, SMALL);
    expect([shell[0], isWaiting()]).toEqual([call, true]);
  });

  test('is sent only once until the server replies, however often the player taps', async () => {
    const player = await Player.sighted(overseas);
    player.servers.game.hold('S2C_BuildRechargeOrders');
    const order = async () => {
      game.RechargeManager.createRechargeOrderUnify(SMALL);
      await player.wait(0);
      return player.sent();
    };
    const once = ['C2S_BuildRechargeOrders'];
    expect([await order(), await order()]).toEqual([once, []]);
    expectConsole('"error_code":');
    player.servers.game.say('S2C_ErrorResponse', { error_code: 204 });
    await player.wait(0);
    expect([await order(), await order()]).toEqual([once, once]);
  });

  test('for a card that is already ordered needs a confirmation, which does not count if it comes too soon', async () => {
    const player = await Player.sighted(overseas);
    const shell = listenToShell();
    await order(player, CARD, { same_recharge: true });
    expect([player.panel, shell]).toEqual(['Dialog', []]);
    await player.tap('TextBox.Cancel');
    expect([isWaiting(), shell]).toEqual([false, []]);
    await order(player, CARD, { same_recharge: true });
    await player.tap('TextBox.Confirm');
    expect([isWaiting(), shell]).toEqual([false, []]);
    await player.learnPrice();
    await player.tap('TextBox.Confirm');
    expect([isWaiting(), shell.length]).toEqual([true, 1]);
  });

  test('that was refused, is unknown or unreadable does not keep the player waiting', async () => {
    const player = await Player.sighted(overseas);
    expectConsole('No payment for the order');
    expectConsole('unreadable');
    player.servers.game.say('S2C_BuildRechargeOrders', { state: 3 });
    await order(player, 999);
    for (const param_info of ['{', '7']) await order(player, SMALL, { param_info });
    expect(isWaiting()).toBe(false);
  });

  test('is granted at once if there is no payment platform', async () => {
    const player = await Player.sighted(overseas);
    vi.spyOn(game.LoginManager, 'isTestPlatform', 'get').mockReturnValue(true);
    settings.areAllDevelopers = true;
    game.RechargeManager.createRechargeOrderUnify(SMALL);
    expect(isWaiting()).toBe(true);
    await player.wait(0);
    expect([player.sent(), isWaiting()]).toEqual([['C2S_GmRecharge'], false]);
  });
});

describe('a connection that breaks while the player pays', () => {
  test.each([
    ['before the payment arrives', 500, []],
    ['while the news of it is on its way', 3500, ['S2C_PushRecharge', 'S2C_PushReward']],
  ] as const)('%s: after reconnecting, the player hears once what was bought', async (_, ms, lost) => {
    const player = await Player.blind({ level: 7, gems: 0 });
    await openGems(player);
    await player.learnPrice();
    await player.doubleTap();
    for (const name of lost) player.servers.game.hold(name);
    await player.wait(ms);
    expect([player.panel, game.ItemManager.getCurrencyCount(104)]).toEqual(['Recharge', lost.length ? 120 : 0]);
    player.heard();
    player.servers.game.refuseCalls(3000);
    player.servers.game.close();
    await player.wait(6000);
    expect([player.panel, player.heard(), isWaiting()]).toEqual([
      'RewardDialog',
      expect.stringMatching(/You received,120 Gems,/),
      false,
    ]);
    await player.doubleTap();
    expect(player.texts('Currency')).toContain('120');
    player.servers.game.close();
    await player.wait(3000);
    expect([player.panel, game.ItemManager.getCurrencyCount(104)]).toEqual(['Recharge', 120]);
  });

  test('a card that was bought is not offered again', async () => {
    const player = await Player.sighted();
    await player.openOver('Privilege');
    await player.learnPrice();
    await player.tap('Box.List.0.Button_Buy');
    player.servers.game.refuseCalls(3000);
    player.servers.game.close();
    await player.wait(6000);
    expect(player.panel).toBe('PrivilegeDaily');
    game.PanelManager.closePanelAndOpenParent('PrivilegeDaily');
    expect(player.node('Box.List.0.Button_Buy').visible).toBe(false);
  });

  test('after a restart of the game, the purchase is announced on the main screen', async () => {
    const player = await Player.blind({ level: 7, gems: 0 });
    await openGems(player);
    await player.learnPrice();
    await player.doubleTap();
    await player.wait(500);
    expectConsole('Maximum reconnection attempts reached');
    player.servers.game.refuseCalls(10_000);
    player.servers.game.close();
    await player.wait(10_000);
    await player.doubleTap();
    await player.wait(300);
    await player.doubleTap();
    await player.wait(500);
    expect([player.panel, player.heard()]).toEqual(['RewardDialog', expect.stringMatching(/You received,120 Gems,/)]);
    await player.doubleTap();
    expect([player.panel, game.ItemManager.getCurrencyCount(104)]).toEqual(['MainUI', 120]);
  });

  test.each(['Chat', 'BigIndex', 'Setting'] as const)(
    'a slow payment is announced in "%s", and only once',
    async (place) => {
      const player = await Player.blind({ level: 12 });
      game.RechargeManager.createRechargeOrder(SMALL);
      await player.openOver(place);
      await player.wait(1500);
      player.heard();
      await player.wait(1500);
      expect([player.panel, player.heard()]).toEqual(['RewardDialog', expect.stringMatching(/You received,\d+ Gems,/)]);
      await player.doubleTap();
      expect(player.panel).toBe(place);
      await player.wait(60_000);
      player.heard();
      player.servers.game.close();
      await player.wait(5000);
      expect([player.panel, player.heard()]).toEqual([place, expect.not.stringContaining('You received')]);
    },
  );

  test('payments are still announced after the server was restored from a backup', async () => {
    const player = await Player.sighted({ level: 12 });
    const { rows } = player.servers;
    const copy = [...rows];
    for (let i = 0; i < 2; i++) {
      game.RechargeManager.createRechargeOrder(SMALL);
      await player.wait(5000);
      expect(player.panel).toBe('RewardDialog');
      await tapBeside(player);
      rows.clear();
      for (const [key, row] of copy) rows.set(key, row);
      player.servers.restart();
      await player.wait(3000);
    }
  });

  test('a payment waits for an open question, and is reported as shown even if the first report was lost', async () => {
    const player = await Player.sighted({ level: 12 });
    game.RechargeManager.createRechargeOrder(SMALL);
    await player.openOver('Dialog', 1, ['Really?', 'Yes or no'] as never);
    await player.wait(5000);
    expect(player.panel).toBe('Dialog');
    await player.tap('TextBox.Cancel');
    player.servers.game.hold('S2C_RewardShown');
    await player.wait(500);
    expect(player.panel).toBe('RewardDialog');
    player.servers.game.act('pat', ({ role, before }) => {
      role.winnings.untold = [{ note: before.winnings.count, things: [], card: 0, isPaid: true, isAnswer: false }];
    });
    player.servers.game.close();
    await player.wait(500);
    // No message tells that something was lost.
    expect(player.toasts()).toEqual([]);
    await player.wait(2500);
    await tapBeside(player);
    await player.wait(3000);
    expect([player.panel, player.servers.game.world.role('pat', 1)?.winnings.untold]).toEqual(['MainUI', []]);
  });
});

describe('packs', () => {
  test('by sight: the free pack can be taken once, as its price, its limit and the dots show', async () => {
    const player = await Player.sighted({ level: 7 });
    await openPacks(player);
    const cell = 'Bg_2.List_2_1.0';
    expect(player.texts(cell)).toEqual([
      'Daily Treat',
      'For everybody, once a day.',
      'Recommended',
      'Today: 0 of 1',
      'Free',
    ]);
    expect(player.node('List_1.0').child('RedPoint')).toBeDefined();
    await player.tap(`${cell}.RechargeGoodPageBtn`);
    expect(player.texts('Gift')).toEqual(['For everybody, once a day.', '200', '2', '5m', 'Daily Treat']);
    await player.tap('Gift.Bottom.List_4.0.Button_List_4');
    expect(player.panel).toBe('Dialog');
    await player.tap('GainBox.CloseGainButton');
    expect(player.node('Gift').visible).toBe(true);
    await player.tap('Gift.CloseButton');
    player.sent();
    await player.tap(`${cell}.RechargeGoodBuyBtn`);
    expect([player.panel, player.sent()]).toEqual(['RewardDialog', ['C2S_DirectPurchase_FreeBuy']]);
    await tapBeside(player);
    expect(player.texts(cell).slice(-2)).toEqual(['Today: 1 of 1', 'Sold out']);
    expect(player.node('List_1.0').child('RedPoint')).toBeUndefined();
    player.sent();
    await player.tap(`${cell}.RechargeGoodBuyBtn`);
    expect([player.sent(), player.toasts()]).toEqual([[], ['None left']]);
    await openList(player);
    const entry = game.PanelManager.curCtrl?.curButtonList.find(({ data }) => data.panel === 'Recharge');
    expect([entry?.TTS, entry?.RedPointTTS]).toEqual(['Gems and packs', undefined]);
  });

  test('by ear: the price is heard before anything is ordered', async () => {
    const player = await Player.blind({ level: 7 });
    await openPacks(player);
    expect(player.heard()).toBe('Packs,for the gems you spend you get 10% back in shop tokens，new');
    await player.doubleTap();
    player.heard();
    await player.swipe('right');
    expect(player.heard()).toBe(
      '$1,An Hour Saved,bought today 0 of 10,Wait an hour less.,1 hour of Hourglass Sand,double tap to get it',
    );
    await player.learnPrice();
    await player.doubleTap();
    expect([player.sent(), player.asked('C2S_BuildRechargeOrders')?.recharge_id]).toEqual([
      ['C2S_BuildRechargeOrders'],
      160,
    ]);
    await player.wait(2500);
    expect(player.heard()).toMatch(/You received,1 hour of Hourglass Sand,/);
    await player.doubleTap();
    expect(player.heard()).toMatch(/^Daily Treat,free,.*,double tap to get it/);
    await player.wait(2000);
    await player.doubleTap();
    await player.wait(2000);
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toMatch(/^Daily Treat,free,.*,Sold out/);
    await player.doubleTap();
    await player.doubleTap();
    player.heard();
    player.sent();
    await player.doubleTap();
    expect([player.sent(), player.heard()]).toEqual([[], 'None left for now']);
  });

  test('by ear: touch exploration finds tabs, packs and gems', async () => {
    const player = await Player.blind({ level: 7 });
    await openPacks(player);
    const find = async (place: string) => {
      player.heard();
      await player.explore(place);
      return player.heard().split('\n').at(-1);
    };
    expect(await find('Bg_2.List_2_1.2.Price')).toMatch(/^\$3,Open Door,/);
    expect(await find('List_1.1.Button_List_1')).toMatch(/^Gems,/);
    await player.doubleTap();
    expect(await find('Bg_2.List_2.1.Price')).toMatch(/^\$30,300 Gems,/);
    await player.learnPrice();
    await player.doubleTap();
    expect(player.asked('C2S_BuildRechargeOrders')?.recharge_id).toBe(102);
    player.heard();
    await player.wait(2500);
    // The new price waits until the reward was heard.
    expect(player.heard()).toMatch(/^You received,600 Gems,/);
  });

  test.each([
    [20, 107],
    [21, 111],
  ])('at level %i the building material is that of pack %i', async (level, pack) => {
    const player = await Player.sighted({ level });
    await openPacks(player);
    expect(names(player)[4]).toBe(pack);
  });

  test('a pack without an offer to pay for shows no price, and is reported', async () => {
    const player = await Player.sighted({ level: 7 });
    vi.spyOn(game.JsonTool, 'findRow').mockReturnValue(undefined);
    expectConsole('Pack 101 has no price');
    expectConsole(/Pack 1\d\d has no price/);
    await openPacks(player);
    expect(player.texts('Bg_2.List_2_1.1')).toEqual(['An Hour Saved', 'Wait an hour less.', 'Today: 0 of 10']);
  });

  test('the free pack is back at midnight, even while the panel is open', async () => {
    const player = await Player.sighted({ level: 7 });
    await openPacks(player);
    await player.tap('Bg_2.List_2_1.0.RechargeGoodBuyBtn');
    await tapBeside(player);
    player.servers.game.world.shift = DAY;
    await player.change(() => {});
    expect(player.texts('Bg_2.List_2_1.0')).toContain('Free');
    expect(player.node('List_1.0').child('RedPoint')).toBeDefined();
  });

  test('by ear: a new day leaves the focus on the same pack', async () => {
    const player = await Player.blind({ level: 7 });
    await openPacks(player);
    await toMidnight(player);
    await player.doubleTap();
    await player.swipe('right');
    const pack = player.heard().split('\n').at(-1);
    await player.wait(10_000);
    expect([player.heard(), game.PanelManager.curCtrl?.getTTS()]).toEqual(['', pack]);
  });

  test('by ear: a late pack leaves the focus on the one the player has moved to', async () => {
    const player = await Player.blind({ level: 7 });
    await openPacks(player);
    await player.doubleTap();
    player.servers.line.delay = 1500;
    await player.doubleTap();
    for (let i = 0; i < 2; i++) await player.swipe('right');
    const pack = player.heard().split('\n').at(-1);
    await player.wait(4000);
    expect(player.panel).toBe('RewardDialog');
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toBe(pack);
  });
});

describe('gems', () => {
  test('by ear: only the first purchase brings twice as many', async () => {
    const player = await Player.blind({ level: 7, gems: 0 });
    await openGems(player);
    expect(player.heard()).toBe(
      '$6,60 Gems,first purchase,and 60 Gems as a present, 120 Gems in all,swipe for other amounts,double tap to buy',
    );
    const shown = ['First time +', '60', 'You get 120 gems', '200%'];
    expect(player.texts('Bg_2.List_2.0')).toEqual(expect.arrayContaining(shown));
    await player.learnPrice();
    await player.doubleTap();
    await player.wait(2500);
    expect(player.heard()).toMatch(/You received,120 Gems,/);
    await player.doubleTap();
    expect(player.heard()).toBe('$6,60 Gems,swipe for other amounts,double tap to buy');
    expect(player.texts('Bg_2.List_2.0')).toEqual(['60 Gems', 'You get 60 gems', '$6']);
    expect(player.texts('Currency')).toContain('120');
    await player.swipe('up');
    expect(player.heard()).toBe('Packs，new');
  });

  test('by sight: every purchase brings as many gems as its offer shows', async () => {
    const player = await Player.sighted({ level: 7, gems: 0 });
    await player.openOver('Recharge', 1);
    const brought: unknown[] = [];
    // The third offer also has extra gems each time.
    for (const row of [0, 0, 2, 2]) {
      const before = game.ItemManager.getCurrencyCount(GEMS);
      const offer = player.texts(`Bg_2.List_2.${row}`);
      await player.learnPrice();
      await player.tap(`Bg_2.List_2.${row}.Button_List_2`);
      await player.wait(2500);
      const gems = game.ItemManager.getCurrencyCount(GEMS) - before;
      expect(offer).toContain(`You get ${gems} gems`);
      brought.push(gems);
      await tapBeside(player);
    }
    expect(new Set(brought).size).toBe(4);
  });

  test('by ear: one double tap too many on the reward buys nothing, but reads the price below it', async () => {
    const player = await Player.blind({ level: 7 });
    await openGems(player);
    await player.learnPrice();
    await player.doubleTap();
    await player.wait(2500);
    expect(player.panel).toBe('RewardDialog');
    await player.doubleTap();
    player.sent();
    await player.doubleTap();
    expect([player.heard().split('\n').at(-1), player.sent()]).toEqual([expect.stringMatching(/^\$6,60 Gems,/), []]);
    await player.wait(1500);
    await player.doubleTap();
    expect(player.sent()).toEqual(['C2S_BuildRechargeOrders']);
  });

  test.each([
    ['in the home market, every purchase after the first needs a confirmation', home, ['Recharge', 'Dialog', 'Dialog']],
    ['elsewhere, none does', overseas, ['Recharge', 'Recharge', 'Recharge']],
  ])('%s', async (_, where, panels) => {
    const player = await Player.sighted({ ...where, level: 7 });
    const orders = vi.spyOn(game.RechargeManager, 'createRechargeOrder').mockReturnValue();
    await openGems(player);
    const asked: unknown[] = [];
    for (const row of [2, 2, 0]) {
      await player.tap(`Bg_2.List_2.${row}.Button_List_2`);
      asked.push(player.panel);
      if (player.panel === 'Dialog') await player.tap('TextBox.Cancel');
    }
    expect(asked).toEqual(panels);
    expect(orders).toHaveBeenCalledTimes(panels.filter((panel) => panel === 'Recharge').length);
  });

  test('in the home market, the largest purchase needs a confirmation even the first time', async () => {
    const player = await Player.sighted({ ...home, level: 7 });
    await openGems(player);
    player.node<List>('Bg_2.List_2').scrollTo(5);
    await player.tap('Bg_2.List_2.5.Button_List_2');
    expect([player.panel, player.sent()]).toEqual(['Dialog', []]);
    expect(player.texts().join()).toContain('¥648');
    await player.learnPrice();
    await player.tap('TextBox.Confirm');
    expect(player.asked('C2S_BuildRechargeOrders')?.recharge_id).toBe(LARGE);
  });
});

describe('the gift for the first purchase', () => {
  test.each(['up', 'down'] as const)('by ear: is bought once, and a swipe %s then reads all of it', async (way) => {
    const player = await Player.blind({ level: 7 });
    await openList(player);
    await player.explore(`Main.List_1.${placeOf('FirstRecharge')}.Button_List_1`);
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toBe(
      '$6,First purchase gift: you get 60 Gems,5 Invitations,a portrait of Lady Osmanthus' +
        '. Lady Osmanthus, a cook, comes to work with you. Double tap to buy',
    );
    await player.learnPrice();
    await player.doubleTap();
    await player.wait(2500);
    expect(player.asked('C2S_BuildRechargeOrders')?.recharge_id).toBe(GIFT);
    expect([player.panel, player.heard()]).toEqual([
      'CardInfo',
      expect.stringMatching(/^One moment\nYou received,Staff,Lady Osmanthus,quality SSR\+,/),
    ]);
    await player.swipe(way);
    expect(player.heard()).toMatch(/You received,60 Gems,5 Invitations,a portrait of Lady Osmanthus,/);
    await player.doubleTap();
    expect(player.panel).toBe('ActivityList');
    expect(player.heard()).not.toContain('First purchase');
    await player.openOver('FirstRecharge');
    expect(player.panel).toBe('ActivityList');
  });

  test('by ear: a player who already has Lady Osmanthus hears what comes in her place', async () => {
    const player = await Player.blind({ level: 18, cards: { 1012: 1 } });
    await player.openOver('FirstRecharge');
    expect(player.heard()).toContain('Lady Osmanthus works with you already, so 45 Invitations come in her place');
    expect(player.texts('RewardBox')).toContain('Already on your team: 45 Invitations instead');
    await player.learnPrice();
    await player.doubleTap();
    await player.wait(2500);
    expect(player.heard()).toContain('50 Invitations');
  });

  test('by ear: touch exploration of the title reads the offer at once, without the title', async () => {
    const player = await Player.blind({ level: 7 });
    await player.openOver('FirstRecharge');
    player.heard();
    await player.explore('RewardBox.Title');
    expect(player.heard()).toMatch(/^Back\n\$6,First purchase gift.*$/);
  });

  test('by sight: a tap on a thing shows its details, unless it is the portrait', async () => {
    const player = await Player.sighted({ level: 7 });
    await openList(player);
    await player.tap(`Main.List_1.${placeOf('FirstRecharge')}.Button_List_1`);
    expect(player.texts('RewardBox')).toEqual(expect.arrayContaining(['All of this for $6', '60', '5']));
    await player.tap('RewardBox.GoodsBox.Good_3.ButtonGood_3');
    expect(player.panel).toBe('FirstRecharge');
    await player.tap('RewardBox.GoodsBox.Good_2.ButtonGood_2');
    expect(player.panel).toBe('Dialog');
    await player.tap('GainBox.CloseGainButton');
    const title = player.node('RewardBox.GiftTitle.Bg').toStage(10, 10);
    await player.fingers.longPress(50, title);
    expect(player.panel).toBe('FirstRecharge');
    await player.learnPrice();
    await player.tap('RewardBox.ConfirmButton');
    await player.wait(2500);
    expect(player.texts('Gain')).toContain('Lady Osmanthus');
    await player.tap('Gain.CloseBtn');
    const won = player.node<List>('RewardBox.Bg.List_1').nodes.filter(({ visible }) => visible);
    expect([player.panel, won.length]).toEqual(['RewardDialog', 3]);
    await player.tap('RewardBox.Bg.List_1.2.Button_List_1');
    expect(player.panel).toBe('ActivityList');
  });
});
