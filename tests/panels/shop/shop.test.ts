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

/** Enters the shops, where the pedlar offers this. */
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
  test('by ear: after the help of the first visit the player stands at the tabs', async () => {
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

  test('by ear: what is left is told first; the third place is bought as the third, though it holds the same as the first', async () => {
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
    expect(player.heard()).toMatch(/\nBuy it for 200 Coins,Double tap to confirm, swipe up to go back$/);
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

  test('a rare offer is asked about before each refresh, until it is bought', async () => {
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
  ])('a paid refresh with $gems gems and $items', async ({ gems, items, rtype, toasts }) => {
    const player = await sighted({}, { gems, items });
    await player.learnPrice();
    await player.tap('Bg_2.TicketBtn');
    expect([player.asked('C2S_MysteriousShopRefresh')?.rtype, player.toasts()]).toEqual([rtype, toasts]);
  });

  test('by ear new goods are told, also to who left the shop before it was up to date', async () => {
    const player = await blind();
    game.PanelManager.curCtrl?.renew();
    await player.swipe('up');
    game.SenderService.C2S_OpenMysteriousShop();
    await player.wait(500);
    await player.explore('Bg_2.FreshBtn');
    await player.doubleTap();
    expect(player.heard()).toMatch(/\nNew goods are here,/);
  });

  test('by ear: new goods come together with what is left of the price', async () => {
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

  test('at midnight new goods lie there, and no open box buys by the place of an old one', async () => {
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

  test('by ear: other goods in the place of the focused ones are told, and so is the way back from the help', async () => {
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
  ] as const)('by ear a purchase that comes late leaves whoever has gone on at the %s', async (_, ways) => {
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

  test('who wanted new goods yesterday finds them after midnight, and pays nothing', async () => {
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
    expect([names(player).length, game.ItemManager.getCurrencyCount(GEMS)]).toEqual([8, 100]);
  });

  test('at midnight a player who still chooses a shop by ear stays at its tab', async () => {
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

  test('when nothing comes for free any more, the button counts to midnight', async () => {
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
    expect([player.heard(), player.sent()]).toEqual(['That was all for today', []]);
  });

  test('however often the player taps, goods are paid once until the server answers', async () => {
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

  test('a purchase whose answer was lost with the line is told on coming back, once', async () => {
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

  test('a full warehouse takes nothing more', async () => {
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
  test('by ear: the last purchase leaves the focus where it is, and the next only hears that it is sold out', async () => {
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
    // From another list the finger looks through all of them.
    await player.swipe('up');
    await player.explore('Bg_2.List_2.1.Button_List_2');
    expect(player.heard()).toMatch(/\n5 Stone,/);
  });

  test('a shop of the season closes while the player is about to buy', async () => {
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

  test('the tab of the tokens leads to them, also after a plus whose answer was lost', async () => {
    const player = await sighted();
    expectConsole('while disconnected');
    game.WebSocketManager.tempClose();
    game.PanelManager.curCtrl?.onClick({ name: 'RechargeBtn' });
    await player.wait(8000);
    await player.tap('List_1.3.Button_List_1');
    await player.wait(100);
    expect(player.panel).toBe('Shop');
  });

  test('a late answer to the plus opens nothing for a player who has turned to other goods and back', async () => {
    const player = await sighted();
    await visit(player, TOKENS);
    player.servers.line.delay = 600;
    await player.tap('Currency.Image_2.RechargeBtn');
    for (const tab of [2, 3]) await player.tap(`List_1.${tab}.Button_List_1`);
    await player.wait(3000);
    expect(player.panel).toBe('Shop');
  });

  test('one after the other takes the place of what is sold out', async () => {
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

  test('a price above the shop tokens is refused, and gems are bought next door', async () => {
    const player = await sighted();
    change(player, ({ tokens }) => {
      tokens.count = 1;
    });
    await visit(player, TOKENS);
    await player.tap('Bg_2.List_2.0.Button_List_2');
    player.sent();
    await player.tap('Buy.BuyBtn');
    expect([player.sent(), player.toasts()]).toEqual([[], ['Not enough: Shop tokens']]);
    await player.tap('Buy.CloseButton');
    const before = names(player);
    await player.tap('Currency.Image_2.RechargeBtn');
    expect([player.panel, player.sent()]).toEqual(['Recharge', ['C2S_TongBaoShop_Open', 'C2S_DirectPurchase_Open']]);
    await player.tap('BackButton');
    expect([player.panel, player.sent(), names(player)]).toEqual(['Shop', [], before]);
  });

  test('by ear: what can be in a gift ends at both sides', async () => {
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
