import { describe, expect, onTestFinished, test } from 'vitest';
import type { Role } from '../../../server/turn/role.ts';
import { game } from '../../../src/core/game.ts';
import { DELIVERY_NOTE } from '../../../src/rules/orders.ts';
import { asReward } from '../../../src/rules/rewards.ts';
import { COINS, currency, ENERGY } from '../../../src/rules/things.ts';
import { expectConsole } from '../../harness/console.ts';
import { Player } from '../../harness/player.ts';
import { BRICKS, PANCAKES, RICE_BOWL, SAND, SMALL_GIFT, TIMBER } from '../../harness/things.ts';
import { visit } from '../../harness/visit.ts';

const BACKPACK = 101;
const WAREHOUSE = 102;

const LANTERNS = 106001;

const stacks = (player: Player) => player.texts('Bg_2.List_2');
const capacity = (player: Player) => player.texts('Bg_2.Capacity');
const lines = (player: Player) => player.heard().split('\n');

/** Limits how many of an item go into one cell. */
function stackBy(most: number, id: number): void {
  const row = game.JsonTool.getExcelData('ItemCfg', id) as { maxCount?: number };
  const { maxCount } = row;
  row.maxCount = most;
  onTestFinished(() => {
    row.maxCount = maxCount;
  });
}

// ---- items ----

test.each([
  [250, ['100', '100', '50']],
  [200, ['100', '100']],
])('%i of an item are shown in stacks of a hundred', async (count, cells) => {
  const player = await Player.blind({ items: { [TIMBER]: count, [SAND]: 7200 } });
  stackBy(100, TIMBER);
  stackBy(100, SAND);
  await visit(player, 'Backpack', BACKPACK);
  expect(stacks(player)).toEqual([...cells, '2 hours']);
  await player.doubleTap();
  for (const _ of cells) await player.swipe('right');
  const heard = lines(player).slice(-cells.length - 1);
  expect(heard.map((line) => line.split('. ')[0])).toEqual([
    ...cells.map((cell) => `Timber, ${cell}`),
    expect.stringMatching(/, 2 hours$/),
  ]);
});

test('by ear, the player hears the tabs, the details of an item, an empty tab, and the coins and gems', async () => {
  const player = await Player.blind({ items: { [TIMBER]: 40, [SMALL_GIFT]: 30 } });
  await visit(player, 'Backpack', BACKPACK);
  expect(lines(player).at(-1)).toBe('Supplies');
  await player.doubleTap();
  expect(player.heard()).toBe(
    'Timber, 40. Common. For building and upgrading houses. Reward from the order board,Sold in the shops,you can sell it',
  );
  await player.swipe('up');
  await player.swipe('right');
  await player.swipe('right');
  await player.doubleTap();
  expect(lines(player).at(-1)).toBe('Empty');
  expect(player.toasts()).toEqual(['Nothing here yet']);
  await player.swipe('right');
  await player.doubleTap();
  expect(lines(player)).toEqual(['Coins and gems', expect.stringMatching(/^Coins, you have 25000,Gems, you have 300/)]);
  await player.explore('Bg_2.List_2.0.Button_List_2', 'List_1.1.Button_List_1', 'Currency.CurrencyBtn');
  expect([...new Set(lines(player))].slice(-3)).toEqual([
    expect.stringMatching(/^Timber, 40/),
    'Items',
    'Coins and gems',
  ]);
});

test('using a gift leads back to the gifts that are left', async () => {
  const player = await Player.sighted({ items: { [SMALL_GIFT]: 30 } });
  await visit(player, 'Backpack', BACKPACK);
  await player.tap('List_1.1.Button_List_1');
  await player.tap('Bg_2.List_2.0.Button_List_2');
  await player.tap('UseBox.Number.AddButton');
  await player.tap('UseBox.ConfirmButton');
  await player.tap('TextBox.Confirm');
  expect(player.asked('C2S_UseItem')).toEqual({ item_id: SMALL_GIFT, use_count: 2 });
  expect([player.panel, stacks(player)]).toEqual(['Backpack', ['28']]);
});

test('an item for the order board or the bounty board says that it is used there', async () => {
  const player = await Player.sighted({ items: { [DELIVERY_NOTE]: 1 } });
  await visit(player, 'Backpack', BACKPACK);
  await player.tap('List_1.1.Button_List_1');
  await player.tap('Bg_2.List_2.0.Button_List_2');
  expect([player.toasts(), player.sent()]).toEqual([['Use it at the order board or the bounty board'], []]);
});

test('items in the backpack are sold one by one', async () => {
  const player = await Player.sighted({ items: { [TIMBER]: 2 }, coins: 0 });
  await visit(player, 'Backpack', BACKPACK);
  await player.tap('Bg_2.List_2.0.Button_List_2');
  await player.tap('ItemBox.SellButton');
  expect(player.asked('C2S_SellItem')).toEqual({ item_id: TIMBER, count: 1 });
  expect([stacks(player), player.texts('Currency.Image_1')]).toEqual([['1'], ['10']]);
});

test('by ear, selling one of an item leaves the focus on it', async () => {
  const player = await Player.blind({ items: { [TIMBER]: 2, [BRICKS]: 2 } });
  await visit(player, 'Backpack', BACKPACK);
  await player.doubleTap();
  await player.swipe('right');
  await player.doubleTap();
  await player.swipe('right');
  expect(lines(player).at(-1)).toBe('Sell 1 for 10 Coins, double tap to sell');
  await player.doubleTap();
  expect(player.asked('C2S_SellItem')).toEqual({ item_id: BRICKS, count: 1 });
  await player.doubleTap();
  expect([player.panel, lines(player).at(-1)]).toEqual(['Backpack', expect.stringMatching(/^Bricks, 1\./)]);
});

// ---- a sale ----

describe('a sale from the warehouse', () => {
  const stored = { [RICE_BOWL]: 25, [PANCAKES]: 7 };

  test('by ear, swipes change the amount by one, and with two fingers by ten, each as far as it goes', async () => {
    const player = await Player.blind({ items: stored });
    await visit(player, 'Backpack', WAREHOUSE);
    player.heard();
    await player.doubleTap();
    await player.doubleTap();
    expect(lines(player).at(-1)).toMatch(/^Sell 13 for 117 Coins,.*,swipe left or right/);
    await player.explore('Bg_2.List_2.0.Button_List_2', 'Item.Bg_4.Button_Add');
    expect(player.heard()).toMatch(/\nBowl of[^\n]*\nSell 13 /);
    await player.swipe('right');
    await player.swipe('right');
    await player.swipe('right', 2);
    await player.swipe('left');
    await player.swipe('right', 2);
    await player.swipe('right');
    await player.swipe('right');
    expect(lines(player)).toEqual([
      ...['14 to sell', '15 to sell', '15 to sell', '14 to sell'],
      ...['24 to sell', '25 to sell', 'Maximum value reached'],
    ]);
    await player.swipe('left', 2);
    await player.swipe('left', 2);
    await player.swipe('left', 2);
    expect(lines(player)).toEqual(['15 to sell', 'Minimum value reached,5 to sell', '5 to sell']);
    await player.doubleTap();
    expect(player.heard()).toMatch(/^Sell 5 Bowls of Rice for 45 Coins\?/);
    await player.swipe('up');
    expect(player.sent()).toEqual([]);
    expect([player.heard(), capacity(player)]).toEqual([expect.stringMatching(/^Bowl of Rice, 25\./), ['32/150']]);
    await player.doubleTap();
    await player.doubleTap();
    await player.doubleTap();
    expect(player.asked('C2S_SellItem')).toEqual({ item_id: RICE_BOWL, count: 13 });
    expect(player.panel).toBe('RewardDialog');
    await player.doubleTap();
    expect([lines(player).at(-1), capacity(player)]).toEqual([
      expect.stringMatching(/^Bowl of Rice, 12\./),
      ['19/150'],
    ]);
  });

  test('sold items are gone before the server replies, and return if it refuses the sale', async () => {
    const player = await Player.sighted({ items: stored });
    await visit(player, 'Backpack', WAREHOUSE);
    const sell = async () => {
      await player.tap('Bg_2.List_2.1.Button_List_2');
      await player.tap('Item.SellButton');
      const answers = (['S2C_ChangePackageInfo', 'S2C_PushReward'] as const).map((name) =>
        player.servers.game.hold(name),
      );
      await player.tap('TextBox.Confirm');
      const before = capacity(player);
      for (const release of answers) release();
      await player.wait(0);
      return [before, capacity(player)];
    };
    expect(await sell()).toEqual([['28/150'], ['28/150']]);
    // The server knows better how many there are.
    expectConsole('"error_code":201');
    player.servers.game.say('S2C_ChangePackageInfo', { warehouse_item_list: [{ item_id: PANCAKES, item_count: 50 }] });
    await player.wait(0);
    await player.tap('Bg_2.List_2.1.Button_List_2');
    await player.tap('Item.SellButton');
    await player.tap('TextBox.Confirm');
    expect(capacity(player)).toEqual(['75/150']);
  });

  test('a new player cannot sell yet, and a tap outside the box closes it', async () => {
    const player = await Player.sighted({ items: stored, level: 2 });
    await visit(player, 'Backpack', WAREHOUSE);
    await player.tap('Bg_2.List_2.1.Button_List_2');
    expect(player.texts('Item')).toEqual(expect.arrayContaining(['Pancakes', '4', '44']));
    await player.tap('Item.Bg_4.Button_Sub');
    expect(player.texts('Item')).toEqual(expect.arrayContaining(['3', '33']));
    await player.tap('Item.SellButton');
    expect([player.panel, player.sent(), player.node('Item').visible]).toEqual(['Backpack', [], false]);
    expect(player.toasts()).toEqual(['Reach player level 3']);
    await player.tap('Bg_2.List_2.0.Button_List_2');
    await player.tap('List_1.2.Button_List_1');
    expect(player.node('Item').visible).toBe(false);
  });
});

// ---- capacity ----

describe('the warehouse grows', () => {
  test('with expansions, places from other sources and a privilege', async () => {
    const player = await Player.blind({ items: { [RICE_BOWL]: 32, [BRICKS]: 9 } });
    await player.change(({ role }) => {
      role.warehouse = { addTimes: 3, otherAdd: 10 };
      role.privileges = [{ function_type: 3, function_value: 20, expired_time: 2e9 }];
    });
    player.servers.game.say('S2C_RoleWarehouseInfo', { addTimes: 3, otherAdd: 10 });
    await player.wait(0);
    await visit(player, 'Backpack', WAREHOUSE);
    expect(capacity(player)).toEqual(['32/240']);
    player.heard();
    for (let i = 0; i < 3; i++) await player.swipe('right');
    expect(lines(player).at(-1)).toBe('Capacity,room for 240,32 stored,double tap for more room');
    await player.doubleTap();
    expect(player.heard()).toMatch(/^8 Bricks,to make room for 20 more things,/);
    await player.doubleTap();
    expect(player.heard()).toBe('There is more room now,room for 260,32 stored');
    expect([game.ItemManager.getItem(BRICKS)?.count, capacity(player)]).toEqual([1, ['32/260']]);
    await player.doubleTap();
    await player.doubleTap();
    expect(player.panel).toBe('CostDialog');
    await player.swipe('up');
    expect([player.panel, player.node('CapacityUp').visible]).toEqual(['Backpack', true]);
    expect(lines(player).at(-1)).toMatch(/^10 Bricks,/);
    await player.swipe('up');
    expect([lines(player).at(-1), player.node('CapacityUp').visible]).toEqual([
      expect.stringMatching(/^Capacity,/),
      false,
    ]);
  });

  test('by ear, without moving the focus if the reply comes late', async () => {
    const player = await Player.blind({ items: { [RICE_BOWL]: 32, [BRICKS]: 9 } });
    await visit(player, 'Backpack', WAREHOUSE);
    for (let i = 0; i < 3; i++) await player.swipe('right');
    await player.doubleTap();
    player.servers.line.delay = 2000;
    await player.doubleTap();
    for (let i = 0; i < 2; i++) await player.swipe('left');
    await player.doubleTap();
    player.heard();
    await player.wait(9000);
    expect([player.heard(), game.PanelManager.curCtrl?.getTTS()]).toEqual([
      expect.stringMatching(/^There is more room now,/),
      expect.stringMatching(/^Bowl of Rice,/),
    ]);
  });

  test.each([
    [5, '11'],
    [199, '50'],
  ])('after %i expansions the next one costs %s', async (addTimes, price) => {
    const player = await Player.sighted({ items: { [BRICKS]: 3 } });
    player.servers.game.say('S2C_RoleWarehouseInfo', { addTimes });
    await visit(player, 'Backpack', WAREHOUSE);
    await player.tap('Bg_2.Button_Capacity');
    expect(player.texts('CapacityUp').join()).toContain(`/${price}`);
    await player.tap('CapacityUp.Bottom.List_9.0.Button_List_9');
    // The box shows how many the player has, not how many the expansion takes.
    expect(player.texts('GainBox.Item')).toEqual(['3']);
  });

  test('200 times and no more', async () => {
    const player = await Player.sighted({ items: { [RICE_BOWL]: 1 } });
    player.servers.game.say('S2C_RoleWarehouseInfo', { addTimes: 200 });
    await visit(player, 'Backpack', WAREHOUSE);
    expect(capacity(player)).toEqual(['1/4150']);
    expect(player.node('Bg_2.Button_Capacity').gray).toBe(true);
    await player.tap('Bg_2.Button_Capacity');
    expect([player.node('CapacityUp').visible, player.toasts()]).toEqual([
      false,
      ["The warehouse can't grow any more"],
    ]);
  });

  test('by ear, not offered again after the last time', async () => {
    const player = await Player.blind({ items: { [RICE_BOWL]: 1 } });
    player.servers.game.say('S2C_RoleWarehouseInfo', { addTimes: 200 });
    await visit(player, 'Backpack', WAREHOUSE);
    for (let i = 0; i < 3; i++) await player.swipe('right');
    expect(lines(player).at(-1)).toBe("Capacity,room for 4150,1 stored,The warehouse can't grow any more");
  });
});

test('an item that cannot be sold is only described', async () => {
  const player = await Player.sighted({ items: { [LANTERNS]: 2 } });
  const row = game.JsonTool.getExcelData('ItemCfg', LANTERNS) as { canSell: boolean };
  row.canSell = false;
  onTestFinished(() => {
    row.canSell = true;
  });
  await visit(player, 'Backpack', WAREHOUSE);
  await player.tap('Bg_2.List_2.0.Button_List_2');
  expect(player.texts('Item').at(-1)).toBe('Confirm');
  await player.tap('Item.SureBtn');
  expect(player.node('Item').visible).toBe(false);
});

test('a reward that comes with a change of the backpack is announced', async () => {
  const player = await Player.blind();
  await visit(player, 'Backpack', BACKPACK);
  const reward_info = asReward(currency(COINS, 30));
  player.servers.game.say('S2C_ChangePackageInfo', { reward_info });
  await player.wait(0);
  expect(player.heard()).toContain('30 Coins');
});

describe('a new item', () => {
  const PICTURE = 108051;

  test('has a red dot until the player has looked at it, even if it cannot be sold', async () => {
    const player = await Player.sighted({ items: { [PICTURE]: 1 } });
    game.RedPointManager.unseen.add('boughtForWarehouse', [PICTURE]);
    await visit(player, 'Backpack', WAREHOUSE);
    const dots = () => ['List_1.0', 'Bg_2.List_2.0'].map((cell) => !!player.node(cell).child('RedPoint'));
    expect(dots()).toEqual([true, true]);
    await player.tap('Bg_2.List_2.0.Button_List_2');
    expect(dots()).toEqual([false, false]);
  });

  test('is called new until the focus moves on', async () => {
    const player = await Player.blind({ items: { [TIMBER]: 1, [BRICKS]: 1 } });
    game.RedPointManager.unseen.add('boughtForBackpack', [TIMBER]);
    await visit(player, 'Backpack', BACKPACK);
    expect(lines(player).at(-1)).toBe('Supplies，new');
    await player.doubleTap();
    for (const way of ['right', 'left', 'up'] as const) await player.swipe(way);
    expect(lines(player).map((line) => line.endsWith('，new'))).toEqual([true, false, false, false]);
  });
});

test('the box of an item stays open through a reconnection, unless another device has used the item up', async () => {
  const player = await Player.sighted({ items: { [PANCAKES]: 8, [RICE_BOWL]: 3 } });
  await visit(player, 'Backpack', WAREHOUSE);
  await player.tap('Bg_2.List_2.1.Button_List_2');
  const after = async (change: Partial<Role>) => {
    player.servers.game.cut();
    player.servers.game.act('pat', ({ role }) => void Object.assign(role, change));
    game.WebSocketManager.tempClose();
    await player.wait(5000);
    return [player.node('Item').visible, stacks(player)];
  };
  expect(await after({ currencies: { [ENERGY]: 1 } })).toEqual([true, ['3', '8']]);
  expect(await after({ items: { [PANCAKES]: 8, [RICE_BOWL]: 0 } })).toEqual([true, ['8']]);
  expect(await after({ items: { [PANCAKES]: 0, [RICE_BOWL]: 3 } })).toEqual([false, ['3']]);
});
