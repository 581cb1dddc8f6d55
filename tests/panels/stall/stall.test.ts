import { describe, expect, onTestFinished, test } from 'vitest';
import type { Role } from '../../../server/turn/role.ts';
import { game } from '../../../src/core/game.ts';
import { type Label, Shape } from '../../../src/engine/index.ts';
import type { SaleShopGoodsInfo } from '../../../src/net/proto.gen.ts';
import { placeNames } from '../../../src/panels/stall/stallGoods.ts';
import { COMMON, stallPlaces } from '../../../src/rules/stall.ts';
import { toMidnight } from '../../harness/midnight.ts';
import { Player } from '../../harness/player.ts';
import { PANCAKES, RICE_BOWL } from '../../harness/things.ts';
import { learnAll } from '../main/town.ts';

/** The hour without a hot sale. */
const USUAL = 113;
/** Dishes bring 5 percent more, sugar pictures 10. */
const DISHES = 110;
const SUGAR = 104;

/** The state of the player's stall; times are seconds from now. */
interface Stall {
  coins?: number;
  gems?: number;
  tips?: number;
  goods?: { index?: number; item?: number; count: number; since: number; hot?: number }[];
}

const stack =
  (now: number) =>
  ({
    index = 1,
    item = RICE_BOWL,
    count,
    since,
    hot = USUAL,
  }: NonNullable<Stall['goods']>[number]): SaleShopGoodsInfo => ({
    ...{ shop_type: 1, index, put_goods_time: now - since, hot_cfg_id: hot },
    item_info: { item_id: item, item_count: count },
  });

async function settle(player: Player, { coins = 0, gems = 0, tips = 0, goods = [] }: Stall): Promise<void> {
  player.servers.game.act('pat', ({ role, now }) => {
    role.stall = { coins, gems, tipsSince: now - tips, goods: goods.map(stack(now)) };
  });
  game.SenderService.C2S_GetSaleShopInfo();
  await player.wait(0);
}

async function enter(player: Player, stall: Stall = {}): Promise<Player> {
  await learnAll(player);
  await settle(player, stall);
  await player.goTo('Stall');
  player.sent();
  player.played();
  return player;
}

/** Lets bowls of rice sell in 30 seconds for one coin each, only for the client. */
function cheapRice(): void {
  const row = game.JsonTool.getExcelData('SaleShopCfg').find(({ itemId }) => itemId === RICE_BOWL);
  const { sellTime, rewardCount } = row ?? {};
  Object.assign(row ?? {}, { sellTime: 30, rewardCount: 1 });
  onTestFinished(() => void Object.assign(row ?? {}, { sellTime, rewardCount }));
}

const role = (player: Player) => player.servers.game.world.roles[0] as Role;
const plain = (texts: string[]) => texts.map((text) => text.replace(/<.*?>/g, '').trim());

describe('what was earned', () => {
  test.each([
    { name: 'as usual', goods: { count: 5, since: 95 }, coins: 3 },
    { name: 'while dishes sell better', goods: { count: 5, since: 95, hot: DISHES }, coins: 4 },
    { name: 'while something else sells better', goods: { count: 5, since: 95, hot: SUGAR }, coins: 3 },
    { name: 'put up a moment in the future', goods: { count: 5, since: -2 }, coins: 0 },
    { name: 'all of a stack', goods: { count: 50, since: 9000, hot: 112 }, coins: 56 },
    { name: 'not yet a tip', tips: 59, coins: 0 },
    { name: 'a tip', tips: 61, coins: 10 },
    { name: 'all tips', tips: 3600, coins: 100 },
  ])('$name', async ({ goods, tips = 0, coins }) => {
    const player = await Player.sighted();
    cheapRice();
    await settle(player, { tips, goods: goods ? [goods] : [] });
    expect(game.StallManager.getAllGoodsProfit().current).toEqual({ coin: coins, diamond: 0 });
    expect(game.StallManager.getAllGoodsProfit().delta).toEqual({ coin: 0, diamond: 0 });
  });

  test('the client knows how many goods are left and for how long, and a privilege shortens that', async () => {
    const player = await Player.sighted();
    cheapRice();
    await settle(player, { goods: [{ count: 5, since: 95 }] });
    const { StallManager } = game;
    const goods = StallManager.getGoodsInfo(1, 1);
    const { remainCount, remainTime } = StallManager.getRemainGoodsCountAndTime(goods);
    expect(remainCount).toBe(2);
    expect(Math.abs(remainTime - 55_000)).toBeLessThanOrEqual(1000);
    await player.change((turn) => {
      turn.role.privileges = [{ function_type: 4, function_value: 12, expired_time: 1e10 }];
    });
    expect(goods?.table && StallManager.getSellingTime(goods.table)).toBe(26);
  });
});

describe('by sight', () => {
  test('only coins earned while the player looks float up, and collecting them empties the purse', async () => {
    const player = await enter(await Player.sighted({ coins: 0 }), { coins: 499, goods: [{ count: 5, since: 23 }] });
    const purse = () => player.node<Label & { skin: string }>('Money').skin.split('/').at(-1);
    const floats = () => game.PanelManager.curCtrl?.panel.nodes.filter(({ name }) => name === 'Float').length;
    expect([purse(), floats()]).toEqual(['purse_small.png', 0]);
    await player.wait(8000);
    expect(purse()).toBe('purse.png');
    expect(plain(player.texts('Profit.Frame'))).toEqual(['513', '0']);
    await player.tap('GetBtn');
    expect([player.sent(), floats()]).toEqual([['C2S_ReceiveSaleReward'], 0]);
    expect(role(player).currencies[102]).toBe(513);
    await player.wait(1000);
    player.played();
    await player.tap('GetBtn');
    expect([player.sent(), player.played(), player.node('GetBtn').gray]).toEqual([[], ['refuse'], true]);
  });

  test('a tap on the keeper collects gems, but not coins alone', async () => {
    const player = await enter(await Player.sighted(), { coins: 2000 });
    expect(player.node<Label & { skin: string }>('Money').skin).toMatch(/purse_full/);
    await player.tap('SpineBtn');
    expect([player.sent(), player.played()]).toEqual([[], expect.arrayContaining(['shopkeeper'])]);
    await settle(player, { gems: 2 });
    player.sent();
    await player.tap('SpineBtn');
    expect(player.sent()).toEqual(['C2S_ReceiveSaleReward']);
  });

  test.each([
    { owned: 7, first: '4/7' },
    { owned: 250, first: '100/100' },
  ])('with $owned, the number begins at $first; the place fills with the reply', async ({ owned, first }) => {
    const player = await enter(await Player.sighted({ items: { [RICE_BOWL]: owned } }));
    await player.tap('Common.List_1.2.Button_List_1');
    expect(player.texts('Warehouse.Bg.Title')).toEqual(['Spot 3']);
    await player.tap('Warehouse.Bg.AddBtn');
    expect(player.texts('UseBox.Number.Number')).toEqual([first]);
    // Whoever closes the number still chooses goods for the place.
    await player.tap('UseBox.CloseButton');
    await player.tap('Warehouse.Bg.AddBtn');
    await player.tap('UseBox.ConfirmButton');
    expect(player.asked('C2S_PutGoods')).toMatchObject({ shop_type: 1, index: 3 });
    await player.wait(0);
    expect([player.node('Common.List_1.2.Item').visible, player.node('Warehouse').visible]).toEqual([true, false]);
  });

  test('goods that are already on the place come first in the list, and can be taken down', async () => {
    const player = await Player.sighted({ items: { [PANCAKES]: 2 } });
    await enter(player, { goods: [{ count: 9, since: 0 }] });
    await player.tap('Common.List_1.0.Button_List_1');
    const rows = () => plain(player.texts('Warehouse.Bg.Frame.List_4')).filter((text) => /Rice|Panc|sale/.test(text));
    expect(rows()).toEqual(['Bowl of Rice', 'On sale: 9', 'Pancakes']);
    await player.tap('Warehouse.Bg.DownBtn');
    expect(player.asked('C2S_RemoveGoods')).toEqual({ shop_type: 1, index: 1 });
    expect([role(player).items[RICE_BOWL], player.node('Common.List_1.0.Bg').visible]).toEqual([9, true]);
  });
});

test.each([
  ['OpenHotBtn', 'In demand'],
  ['Common.List_1.1.Button_List_1', 'Spot 2'],
])('by sight, a late reply to collecting the takings leaves open what was opened since: %s', async (place, title) => {
  const player = await enter(await Player.sighted({ items: { [RICE_BOWL]: 7 } }), { coins: 100 });
  player.servers.line.delay = 900;
  await player.tap('GetBtn');
  await player.tap(place);
  // The client answers this by itself.
  player.servers.game.say('S2C_PushMainTaskInfo', { currTaskId: 1000010, currval: 3 });
  await player.wait(4000);
  expect(player.sent()).toContain('C2S_MainTask_SetStatus');
  expect([player.texts('Profit.Frame')[0], player.texts()]).toEqual([
    expect.stringMatching(/ 0$/),
    expect.arrayContaining([title]),
  ]);
});

test('each place of the market stall has a name', () => {
  expect(placeNames).toHaveLength(stallPlaces[COMMON] ?? 0);
});

test('the hot sale changes every hour, even while the stall is open', async () => {
  const player = await Player.blind();
  await toMidnight(player);
  await enter(player);
  const { nextHotId } = game.StallManager;
  await player.wait(10_000);
  expect([game.StallManager.curHotId, game.StallManager.hotUpdateTime > 0]).toEqual([nextHotId, true]);
  const row = game.JsonTool.getExcelData('SaleShopHotCfg', nextHotId);
  player.heard();
  await player.swipe('right');
  await player.swipe('left');
  expect(player.heard()).toContain(`In demand,${game.StringUtil.getString('TextTTS', row?.outsideTts ?? 0)}`);
});

describe('by ear', () => {
  test('the player goes to a place and its goods, and back; a place that is sold out meanwhile is empty', async () => {
    const player = await Player.blind({ items: { [RICE_BOWL]: 3, [PANCAKES]: 2 } });
    cheapRice();
    await enter(player, { goods: [{ index: 2, count: 1, since: 15 }] });
    expect(player.heard()).toMatch(/^In demand,.*,double tap to hear more$/);
    await player.swipe('right');
    expect(player.heard()).toBe('Market stall, 4 spots,goods are on sale');
    await player.doubleTap();
    expect(player.heard()).toMatch(/^Spot 1,empty,double tap to choose goods,/);
    await player.wait(20_000);
    await player.swipe('right');
    expect(player.heard()).toBe('Spot 2,empty,double tap to choose goods');
    await player.doubleTap();
    expect(player.heard()).toBe('All goods');
    await player.doubleTap();
    expect(player.heard()).toMatch(
      /^(Bowl of Rice|Pancakes),.*each brings \d+ Coins,you have \d+,double tap to choose,Swipe left or right/,
    );
    await player.doubleTap();
    expect(player.heard()).toBe('Put on sale');
    await player.swipe('right');
    await player.doubleTap();
    expect(player.heard()).toMatch(/^About these goods\n.*,you have \d,each brings \d+ Coins,one sells in /);
    await player.swipe('left');
    await player.doubleTap();
    expect(player.panel).toBe('Dialog');
    await player.swipe('up');
    expect([player.panel, player.heard()]).toEqual(['Stall', expect.stringMatching(/\nPut on sale$/)]);
    for (const words of [/double tap to choose$/, /^All goods$/, /^Spot 2,empty/, /^Market stall/]) {
      await player.swipe('up');
      expect(player.heard()).toMatch(words);
    }
    expect(player.node('Warehouse').visible).toBe(false);
    await player.swipe('up');
    expect(player.panel).toBe('MainUI');
  });

  test('after putting something up for sale, the player is back at the same goods', async () => {
    const player = await enter(await Player.blind({ items: { [RICE_BOWL]: 3 } }));
    await player.explore('Common.List_1.3.Button_List_1');
    expect(player.heard()).toMatch(/\nSpot 4,empty,double tap to choose goods$/);
    for (let i = 0; i < 4; i++) await player.doubleTap();
    expect(player.panel).toBe('Dialog');
    await player.doubleTap();
    await player.doubleTap();
    expect([player.panel, player.asked('C2S_PutGoods')?.item_info?.item_count]).toEqual(['Stall', 2]);
    expect((await player.heardOut()).slice(-2)).toEqual([
      'Done',
      expect.stringMatching(/^Bowl of Rice,.*,on sale here: 2,/),
    ]);
    await player.swipe('up');
    await player.swipe('up');
    expect(player.heard()).toMatch(/^All goods\nSpot 4,Bowl of Rice,.*2 left,all sold in \d+/);
    await player.swipe('up');
    expect(player.heard()).toMatch(/^Market stall/);
  });

  test('"Put on sale", found by touch exploration, means the goods that were heard last', async () => {
    const player = await enter(await Player.blind({ items: { [PANCAKES]: 2, [RICE_BOWL]: 3 } }));
    const isFramed = () => game.PanelManager.curCtrl?.panel.nodes.some((node) => node instanceof Shape);
    await player.explore('Common.List_1.0.Button_List_1');
    expect(isFramed()).toBe(true);
    // The focus frame of the place doesn't stay over its goods.
    await player.doubleTap();
    expect(isFramed()).toBe(false);
    await player.explore('Warehouse.Bg.Frame.List_4.1.Button_List_4', 'Warehouse.Bg.AddBtn');
    expect(player.heard()).toMatch(/\nBowl of Rice,.*\nPut on sale$/);
    await player.doubleTap();
    expect(player.heard()).toMatch(/^Put on sale,Bowl of Rice,/);
  });

  test('the focus stays on the takings after the player has collected them', async () => {
    const player = await enter(await Player.blind(), { coins: 7 });
    await player.doubleTap();
    await player.doubleTap();
    expect(player.heard()).toMatch(/7 Coins,.*\nCollect the takings$/);
  });

  test('a place without suitable goods is refused; touch exploration finds the keeper and the takings', async () => {
    const player = await enter(await Player.blind({ items: {} }), { coins: 7 });
    player.heard();
    await player.explore('Special.SpecialBtn');
    await player.doubleTap();
    expect(player.heard()).toMatch(/\nYou have nothing to sell here yet$/);
    await player.explore('SpineBtn', 'Common.moneyButton');
    expect(player.heard()).toMatch(/\nThe keeper.*\nCollect the takings$/);
    await player.explore('Profit');
    await player.doubleTap();
    expect(player.heard()).toMatch(/\nWaiting for you: 7 coins,0 gems$/);
  });
});
