import { describe, expect, onTestFinished, test } from 'vitest';
import type { Role } from '../../../server/turn/role.ts';
import { game } from '../../../src/core/game.ts';
import type { Tables } from '../../../src/core/tables.gen.ts';
import { type List, useRandom } from '../../../src/engine/index.ts';
import { GEMS } from '../../../src/rules/things.ts';
import { expectConsole } from '../../harness/console.ts';
import { toMidnight } from '../../harness/midnight.ts';
import { Player } from '../../harness/player.ts';
import { RICE_BOWL, TICKET } from '../../harness/things.ts';
import { learnAll } from '../main/town.ts';

type Goods = Tables['GoodsCfg'];
type Coming = Parameters<typeof Player.blind>[0];

// Goods of the pedlar: salt, a star pin for gems, and an invitation at a bargain price.
const SALT = 102001;
const PINS = 102017;
const BARGAIN = 102024;

const SEASON = 0;
const EXCHANGE = 1;
const TOKENS = 3;

function change(player: Player, does: (role: Role) => void): void {
  player.servers.game.act('pat', ({ role }) => does(role));
}

/** Opens the shops, with these offers of the pedlar. */
async function enter(player: Player, pedlar: Partial<Role['pedlar']> = {}): Promise<Player> {
  await learnAll(player);
  change(player, (role) => Object.assign(role.pedlar, { goods_id_list: [SALT, PINS, SALT], ...pedlar }));
  game.SenderService.C2S_OpenMysteriousShop();
  await player.wait(0);
  player.sent();
  player.played();
  return player;
}

const blind = async (pedlar?: Partial<Role['pedlar']>, coming: Coming = {}) =>
  enter(await Player.blind({ level: 10, coins: 5000, gems: 100, items: {}, ...coming }), pedlar);
const sighted = async (pedlar?: Partial<Role['pedlar']>, coming: Coming = {}) =>
  enter(await Player.sighted({ level: 10, coins: 5000, gems: 100, items: {}, ...coming }), pedlar);

const names = (player: Player) =>
  player.node<List>('Bg_2.List_2').array.map(({ data }) => (data as { goods: { id: number } }).goods.id);

async function visit(player: Player, tab: number): Promise<void> {
  await player.tap(`List_1.${tab}.Button_List_1`);
  await player.wait(0);
}

describe('the pedlar', () => {
  test('by ear: after the help of the first visit, the focus is on the tabs', async () => {
    const player = await Player.blind({ level: 10 });
    game.SenderService.C2S_OpenMysteriousShop();
    await player.wait(0);
    expect(player.panel).toBe('GamePlay');
    player.heard();
    await player.swipe('up');
    await player.wait(1000);
    expect(player.heard().trim()).toBe("Pedlar's Cart");
    await player.doubleTap();
    expect(player.heard()).toMatch(/^Goods to buy: 8,/);
  });

  test('by ear: says how many goods are left, and sells the one in focus even if another place holds the same', async () => {
    const player = await blind({ buylog: [1] });
    expect([player.panel, player.heard()]).toEqual(['Shop', "Pedlar's Cart"]);
    await player.doubleTap();
    expect(player.heard()).toBe('Goods to buy: 2,double tap to hear more');
    await player.doubleTap();
    expect(player.heard()).toBe('5 Salt,Sold out');
    await player.doubleTap();
    expect([player.heard(), player.played().at(-1)]).toEqual(['Sold out', 'refuse']);
    await player.swipe('left');
    await player.doubleTap();
    expect(player.heard()).toMatch(
      /\nBuy it for 200 Coins,Double tap to confirm, swipe up to go back,The kitchens of the town cook with it\.$/,
    );
    player.sent();
    await player.doubleTap();
    expect([player.sent(), player.asked('C2S_MysteriousShopBuy')]).toEqual([
      ['C2S_MysteriousShopBuy'],
      { idx: 3, gid: SALT },
    ]);
    expect(player.panel).toBe('RewardDialog');
    player.heard();
    await player.doubleTap();
    expect([player.panel, player.heard()]).toEqual(['Shop', 'Goods to buy: 1,double tap to hear more']);
  });

  test('asks before new goods replace a rare offer that is not sold yet', async () => {
    const player = await sighted({ goods_id_list: [SALT, BARGAIN], freeNum: 1 });
    change(player, (role) => {
      role.privileges = [{ function_type: 9, function_value: 2, expired_time: 1e10 }];
    });
    game.SenderService.C2S_OpenMysteriousShop();
    await player.wait(0);
    expect(player.texts('Bg_2.FreshBtn')).toEqual(['New goods', 'Left today: 2']);
    player.sent();
    for (const button of ['FreshBtn', 'TicketBtn']) {
      await player.learnPrice();
      await player.tap(`Bg_2.${button}`);
      expect([player.panel, player.sent()]).toEqual(['Dialog', []]);
      await player.tap('TextBox.Cancel');
    }
    change(player, (role) => void role.pedlar.buylog.push(2));
    game.SenderService.C2S_OpenMysteriousShop();
    await player.wait(0);
    player.sent();
    await player.tap('Bg_2.FreshBtn');
    expect([player.panel, player.sent()]).toEqual(['Shop', ['C2S_MysteriousShopRefresh']]);
  });

  test.each<{ gems: number; items: Record<number, number>; rtype?: number; toasts: string[] }>([
    { gems: 9, items: {}, toasts: ['Not enough: Gems'] },
    { gems: 10, items: {}, rtype: 3, toasts: [] },
    { gems: 10, items: { [TICKET]: 1 }, rtype: 2, toasts: [] },
  ])('takes a ticket or else ten gems for new goods: $gems gems, $items', async ({ gems, items, rtype, toasts }) => {
    const player = await sighted({}, { gems, items });
    await player.learnPrice();
    await player.tap('Bg_2.TicketBtn');
    expect([player.asked('C2S_MysteriousShopRefresh')?.rtype, player.toasts()]).toEqual([rtype, toasts]);
  });

  test('impatient taps use no ticket to replace the goods that have just come', async () => {
    const player = await sighted({ goods_id_list: [SALT] }, { items: { [TICKET]: 2 } });
    await player.learnPrice();
    useRandom(() => 0.4);
    player.servers.line.delay = 500;
    const button = player.node('Bg_2.TicketBtn');
    await player.fingers.tap(button, 1050);
    for (const _ of [1, 2]) await player.fingers.tap(button);
    await player.wait(0);
    expect([player.panel, player.servers.game.world.role('pat', 1)?.items[TICKET]]).toEqual(['Shop', 1]);
  });

  test('by ear: announces new goods even if the player has left the list during an earlier update', async () => {
    const player = await blind();
    game.PanelManager.curCtrl?.renew();
    await player.swipe('up');
    game.SenderService.C2S_OpenMysteriousShop();
    await player.wait(500);
    await player.explore('Bg_2.FreshBtn');
    await player.doubleTap();
    expect(player.heard()).toMatch(/\nNew goods are here,/);
  });

  test.each([
    ['leads to the new goods', false, /\nNew goods are here,Goods to buy: 8,double tap to hear more$/],
    ['leaves whoever has gone on where they are', true, /\n10 Gems,Pay for new goods,3 left\nNew goods are here$/],
  ])('by ear: after the question whether to replace a rare offer, %s', async (_, goesOn, words) => {
    const player = await blind({ goods_id_list: [SALT, BARGAIN], freeNum: 0 });
    // This, too, asks the server, at another entry.
    await player.doubleTap();
    await player.swipe('right');
    await player.doubleTap();
    expect(player.panel).toBe('Dialog');
    player.servers.line.delay = 1000;
    await player.doubleTap();
    if (goesOn) await player.swipe('right');
    await player.wait(3000);
    expect(player.heard()).toMatch(words);
  });

  test('by ear: announces new goods together with the tickets or paid refreshes that are left', async () => {
    const player = await blind({}, { items: { [TICKET]: 1 } });
    await player.doubleTap();
    for (let i = 0; i < 2; i++) await player.swipe('right');
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toMatch(/^New goods are here,Refresh Ticket,0 left,Goods to buy: 8,/);
    for (let i = 0; i < 2; i++) await player.swipe('right');
    player.heard();
    change(player, ({ pedlar }) => {
      pedlar.buylog = pedlar.goods_id_list.map((_, i) => i + 1);
    });
    game.SenderService.C2S_OpenMysteriousShop();
    await player.wait(0);
    for (let i = 0; i < 2; i++) await player.swipe('right');
    await player.learnPrice();
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toMatch(/^New goods are here,that was one of 3 left today,Goods to buy: 8,/);
  });

  test('has new goods at midnight, and closes the box for one that is gone', async () => {
    // The pin isn't among the new goods.
    useRandom(() => 0);
    const player = await sighted({ freeNum: 1 });
    await toMidnight(player);
    await player.tap('Bg_2.List_2.1.Button_List_2');
    expect(player.texts('Buy')).not.toEqual([]);
    await player.wait(10_000);
    expect(player.texts('Buy')).toEqual([]);
    expect(names(player)).toEqual(player.servers.game.world.role('pat', 1)?.pedlar.goods_id_list);
    expect(player.texts('Bg_2.FreshBtn')).toContain('Left today: 1');
  });

  test('by ear: reads the goods that replace those in focus, and the number of goods again after the help', async () => {
    const player = await blind({ goods_id_list: [SALT] });
    for (let i = 0; i < 2; i++) await player.doubleTap();
    change(player, ({ pedlar }) => void pedlar.goods_id_list.splice(0, 1, SALT + 1));
    await player.heardOut();
    game.PanelManager.curCtrl?.renew();
    await player.wait(500);
    expect(player.heard()).toMatch(/^5 Garlic,for 200 Coins/);

    game.PanelManager.curCtrl?.renew();
    game.PanelManager.curCtrl?.onClick({ name: 'QueryBtn' });
    await player.wait(500);
    player.heard();
    await player.swipe('up');
    expect(await player.heardOut()).toContain('Goods to buy: 1,double tap to hear more');
  });

  test.each([
    ['next goods', ['up', 'right']],
    ['next tab', ['up', 'up', 'up', 'right']],
  ] as const)('by ear: a late purchase leaves the focus on the %s if the player is there', async (_, ways) => {
    const player = await blind();
    for (let levels = 0; levels < 3; levels++) await player.doubleTap();
    await player.learnPrice();
    player.servers.line.delay = 1500;
    await player.doubleTap();
    for (const way of ways) await player.swipe(way);
    const next = player.heard().split('\n').at(-1);
    await player.wait(4000);
    expect([player.panel, player.heard()]).toEqual(['RewardDialog', expect.stringMatching(/^You received,5 Salt,/)]);
    await player.doubleTap();
    expect(player.heard()).toBe(next);
  });

  test('takes no gems for new goods if the player confirms only after midnight, when there are new ones anyway', async () => {
    expectConsole('Received Error Message');
    const player = await sighted({ goods_id_list: [SALT, BARGAIN] });
    await toMidnight(player);
    await player.learnPrice();
    await player.tap('Bg_2.TicketBtn');
    await player.wait(10_000);
    expect(player.panel).toBe('Dialog');
    await player.tap('TextBox.Confirm');
    await player.wait(500);
    expect(player.toasts()).toEqual(['This is no longer there.']);
    // The client looks every second whether the question is still open, and then asks for the new goods.
    await player.wait(1000);
    expect([names(player).length, game.ItemManager.getCurrencyCount(GEMS)]).toEqual([8, 100]);
  });

  test('by ear: new goods at midnight leave the focus on the tabs', async () => {
    const player = await blind();
    await toMidnight(player);
    await player.swipe('right');
    const tab = game.PanelManager.curCtrl?.getTTS();
    await player.wait(10_000);
    expect([player.sent(), game.PanelManager.curCtrl?.getTTS()]).toEqual([
      expect.arrayContaining(['C2S_OpenMysteriousShop']),
      tab,
    ]);
  });

  test('by ear: after the last free refresh, says when the next one comes', async () => {
    const player = await blind({ freeNum: 1, diamondNum: 3 });
    expect(player.texts('Bg_2.FreshBtn')[0]).toMatch(/^\d+ \w+/);
    await player.doubleTap();
    player.heard();
    await player.swipe('right');
    expect(player.heard()).toMatch(/^New goods for free,0 left,the next free ones come in \d+ hours/);
    player.sent();
    await player.doubleTap();
    expect(player.heard()).toMatch(/^No new goods now,the next free ones come in /);
    await player.swipe('right');
    expect(player.heard()).toBe('10 Gems,Pay for new goods,0 left');
    await player.doubleTap();
    expect([player.heard(), player.sent()]).toEqual(["That's all for today", []]);
  });

  test('requests a purchase only once until the server replies, however often the player taps', async () => {
    const player = await sighted();
    for (const name of ['S2C_MysteriousShopBuy', 'S2C_PushReward'] as const) player.servers.game.hold(name);
    await player.tap('Bg_2.List_2.0.Button_List_2');
    await player.learnPrice();
    await player.tap('Buy.BuyBtn');
    await player.tap('Buy.BuyBtn');
    expect([player.sent(), player.played().at(-1)]).toEqual([['C2S_MysteriousShopBuy'], 'refuse']);
    expectConsole('"error_code":');
    player.servers.game.say('S2C_ErrorResponse', { error_code: 204 });
    await player.wait(0);
    await player.tap('Buy.CloseButton');
    await player.tap('Bg_2.List_2.1.Button_List_2');
    await player.learnPrice();
    await player.tap('Buy.BuyBtn');
    expect(player.sent()).toEqual(['C2S_MysteriousShopBuy']);
  });

  test('shows a purchase after reconnecting, and only once, if the reply was lost with the connection', async () => {
    const player = await sighted();
    for (const name of ['S2C_ChangePackageInfo', 'S2C_MysteriousShopBuy', 'S2C_PushReward'] as const)
      player.servers.game.hold(name);
    game.SenderService.C2S_MysteriousShopBuy({ idx: 2, gid: PINS });
    await player.wait(100);
    const lose = async () => {
      player.servers.game.close();
      await player.wait(3000);
      return player.panel;
    };
    expect(await lose()).toBe('RewardDialog');
    await player.fingers.longPress(50, { x: 20, y: 20 });
    // The shop knows what was bought, too.
    await player.tap('Bg_2.List_2.1.Button_List_2');
    expect(player.texts('Buy')).toEqual([]);
    expect(await lose()).toBe('Shop');
  });

  test('sells nothing for which the warehouse has no room', async () => {
    const player = await sighted({ goods_id_list: [SALT] }, { items: { [RICE_BOWL]: 10_000 } });
    const goods = game.JsonTool.getExcelData('GoodsCfg', SALT) as { rewardId: readonly number[] };
    const { rewardId } = goods;
    goods.rewardId = [RICE_BOWL];
    await player.tap('Bg_2.List_2.0.Button_List_2');
    await player.tap('Buy.BuyBtn');
    goods.rewardId = rewardId;
    expect([player.toasts(), player.sent()]).toEqual([['The warehouse is full. Make room first'], []]);
  });
});

describe('the other shops', () => {
  test('by ear: the focus stays on goods that are sold out, and another double tap is refused', async () => {
    const player = await blind();
    const [first, last] = [103001, 103002];
    change(player, (role) => {
      role.purchases = { [first]: { num: 3, until: 1e10 }, [last]: { num: 2, until: 1e10 } };
    });
    await player.explore(`List_1.${SEASON}.Button_List_1`);
    await player.doubleTap();
    expect(player.heard()).toMatch(/\n5 Timber,Today: 2 of 3,for 900 Coins,you have 5000 Coins$/);
    await player.doubleTap();
    await player.doubleTap();
    expect(player.panel).toBe('RewardDialog');
    await player.doubleTap();
    expect(player.heard()).toMatch(/\n5 Timber,Today: 3 of 3,Sold out$/);
    player.sent();
    await player.doubleTap();
    expect([player.heard(), player.sent()]).toEqual(['Sold out', []]);
    // From the level above, touch exploration finds all goods.
    await player.swipe('up');
    await player.explore('Bg_2.List_2.1.Button_List_2');
    expect(player.heard()).toMatch(/\n5 Stone,/);
  });

  test('when a seasonal shop ends, its tab disappears and the box for a purchase closes', async () => {
    const player = await sighted();
    const shop = game.JsonTool.getExcelData('ShopCfg', 103) as { st: number; et: number };
    const now = Math.round(game.ServerTimeManager.serverTime / 1000);
    Object.assign(shop, { st: now - 100, et: now + 10 });
    onTestFinished(() => void Object.assign(shop, { st: 0, et: 0 }));
    await visit(player, SEASON);
    await player.tap('Bg_2.List_2.0.Button_List_2');
    // The message stays for a moment only.
    for (let i = 0; i < 11 && player.node('Buy').visible; i++) await player.wait(1000);
    expect(player.toasts()).toEqual(["Builder's Yard is over"]);
    expect([player.node('Buy').visible, player.texts('List_1')]).toEqual([
      false,
      expect.not.arrayContaining(["Builder's Yard"]),
    ]);
  });

  test('the tab of the shop tokens opens them, even if a request for more gems was lost before', async () => {
    const player = await sighted();
    expectConsole('while disconnected');
    game.WebSocketManager.tempClose();
    game.PanelManager.curCtrl?.onClick({ name: 'RechargeBtn' });
    await player.wait(8000);
    await player.tap('List_1.3.Button_List_1');
    await player.wait(100);
    expect(player.panel).toBe('Shop');
  });

  test('a late reply to the plus button opens nothing if the player has changed tabs meanwhile', async () => {
    const player = await sighted();
    await visit(player, TOKENS);
    player.servers.line.delay = 600;
    await player.tap('Currency.Image_2.RechargeBtn');
    for (const tab of [2, 3]) await player.tap(`List_1.${tab}.Button_List_1`);
    await player.wait(3000);
    expect(player.panel).toBe('Shop');
  });

  test('goods that are sold out are replaced by the next ones in their series', async () => {
    const player = await sighted();
    const goods = game.JsonTool.getExcelData('GoodsCfg').filter(({ sid }) => sid === 103);
    const [A, B, C, D] = goods as [Goods, Goods, Goods, Goods];
    const kept = goods.map((one) => ({ ...one }));
    for (const one of goods) Object.assign(one, { isContinuous: true, nextGoodId: [], dayLimit: -1 });
    Object.assign(A, { order: 5, dayLimit: 1, nextGoodId: [B.id], isContinuous: false });
    Object.assign(B, { order: 9, dayLimit: 2, nextGoodId: [C.id] });
    Object.assign(C, { order: 1 });
    Object.assign(D, { order: 6, isContinuous: false });
    await visit(player, SEASON);
    const shown = [];
    for (const num of [1, 2]) {
      const goods_list = [
        { goods_id: A.id, num: 1 },
        { goods_id: B.id, num },
      ];
      player.servers.game.say('S2C_OpenActiveShop', { goods_list });
      await player.wait(0);
      shown.push(names(player));
    }
    goods.forEach((one, i) => void Object.assign(one, kept[i]));
    expect(shown).toEqual([
      [D.id, B.id],
      [C.id, D.id],
    ]);
  });

  test("a price above the player's shop tokens is refused, and the plus button leads to the gems and back", async () => {
    const player = await sighted();
    change(player, ({ tokens }) => {
      tokens.count = 1;
    });
    await visit(player, TOKENS);
    await player.tap('Bg_2.List_2.0.Button_List_2');
    player.sent();
    await player.tap('Buy.BuyBtn');
    expect([player.sent(), player.toasts()]).toEqual([[], ['Not enough: Shop Tokens']]);
    await player.tap('Buy.CloseButton');
    const before = names(player);
    await player.tap('Currency.Image_2.RechargeBtn');
    expect([player.panel, player.sent()]).toEqual(['Recharge', ['C2S_TongBaoShop_Open', 'C2S_DirectPurchase_Open']]);
    await player.tap('BackButton');
    expect([player.panel, player.sent(), names(player)]).toEqual(['Shop', [], before]);
  });

  test('by ear: the list of what a gift can contain does not go round at its ends', async () => {
    const player = await blind({}, { items: { 107009: 50 } });
    await player.explore(`List_1.${EXCHANGE}.Button_List_1`);
    await player.doubleTap();
    for (let i = 0; i < 5; i++) await player.swipe('right');
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toMatch(/^4 Town Vouchers?,.*,It can hold \d+ kinds? of things,Double tap to buy$/);
    await player.swipe('right');
    await player.doubleTap();
    expect(player.heard()).toMatch(/^Double tap to hear what can be in it\n\d+ .*,chance [\d.]+%$/);
    player.played();
    await player.swipe('left');
    expect([player.heard(), player.played().length]).toEqual(['', 3]);
    await player.swipe('up');
    expect(player.heard()).toBe('Double tap to hear what can be in it');
  });
});
