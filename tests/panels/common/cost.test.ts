import { expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import { TouchType } from '../../../src/core/TouchType.ts';
import { stage } from '../../../src/engine/index.ts';
import type { Answers, CostInfo, Requests } from '../../../src/net/proto.gen.ts';
import { Cost } from '../../../src/panels/shared/costArgs.ts';
import { COINS, currency, ENERGY, GEMS } from '../../../src/rules/things.ts';
import { expectConsole } from '../../harness/console.ts';
import { toMidnight } from '../../harness/midnight.ts';
import { Player } from '../../harness/player.ts';
import { LANTERN_TOKEN, RICE_BOWL, TIMBER } from '../../harness/things.ts';
import '../../harness/exact.ts';

const STONE = 101002;
const CUSTARD = 102019;

/** Opens the dialog with a price (counts by item id) for work with these ids, and waits until the player knows it. */
async function open(player: Player, kind: Cost, price: Record<number, number>, ...ids: number[]): Promise<void> {
  const things = Object.keys(price).map(Number);
  const types = things.map((id) => (id < 1000 ? 1 : 2));
  const list = game.ItemManager.getListByArray({ types, ids: things, counts: Object.values(price) });
  await player.openOver('CostDialog', list, kind, ids);
  await player.learnPrice();
}

test('only what is missing is bought', async () => {
  const player = await Player.blind({ gems: 8, items: { [CUSTARD]: 10 } });
  await open(player, Cost.Items, { [CUSTARD]: 5, [TIMBER]: 4 });
  expect(player.heard()).toBe('8 Gems for what is missing,4 Timber,Double tap to buy');
  await player.doubleTap();
  expect(player.sent()).toEqual(['C2S_BuyGoods']);
  expect(player.asked('C2S_BuyGoods')).toEqual({ goods_info: { item_id: TIMBER, item_count: 4 }, seq_id: 0 });
  await player.wait(1000);
  expect(player.heard()).toMatch(/^You bought it\./);
  expect(player.panel).toBe('MainUI');
  expect(game.ItemManager.getItem(TIMBER)?.count).toBe(4);
  expect(game.ItemManager.getCurrencyCount(GEMS)).toBe(0);
});

test("by ear: a double tap pays only after the price has been read, and later announcements don't undo that", async () => {
  const player = await Player.blind({ items: {} });
  const list = game.ItemManager.getListByArray({ types: [2], ids: [TIMBER], counts: [4] });
  await player.openOver('CostDialog', list, Cost.Items);
  await player.doubleTap();
  expect([player.heard(), player.sent()]).toEqual(['8 Gems for what is missing,4 Timber,Double tap to buy', []]);
  // "Double tap to buy" need not be heard.
  await player.wait(3000);
  game.TTSManager.TTSSpeak('Somebody has written to you');
  await player.doubleTap();
  expect(player.sent()).toEqual(['C2S_BuyGoods']);
});

test('by ear: repeated double taps let the price be read to its end, and then buy once', async () => {
  const player = await Player.blind({ items: {} });
  const list = game.ItemManager.getListByArray({ types: [2], ids: [TIMBER], counts: [4] });
  await player.openOver('CostDialog', list, Cost.Items);
  for (let i = 0; i < 10; i++) await player.doubleTap();
  expect(player.sent()).toEqual(['C2S_BuyGoods']);
});

test('by sight: quick taps pay nothing until the price has been visible for a second', async () => {
  const player = await Player.sighted({ items: {} });
  const list = game.ItemManager.getListByArray({ types: [2], ids: [TIMBER], counts: [4] });
  await player.openOver('CostDialog', list, Cost.Items);
  const sent: string[][] = [];
  for (let i = 0; i < 4; i++) {
    await player.fingers.tap(player.node('Cost.BuyBtn'));
    sent.push(player.sent());
  }
  expect(sent).toEqual([[], [], [], ['C2S_BuyGoods']]);
  expect(player.played()).toContain('refuse');
  expect(player.toasts()).toContain('Check the price first, then tap again');
});

test('a touch that began before the price was drawn again does not pay', async () => {
  const player = await Player.sighted({ items: {} });
  await open(player, Cost.Items, { [TIMBER]: 4 });
  const button = player.node('Cost.BuyBtn');
  const { x, y } = button.toStage(button.width / 2, button.height / 2);
  stage.touch('down', 1, x, y);
  await player.wait(1500);
  player.servers.game.act('pat', ({ send }) => send('S2C_PushEnergyInfo', { energy: 5, check_energy_time: 0 }));
  await player.wait(500);
  stage.touch('up', 1, x, y);
  await player.wait(500);
  expect(player.sent()).toEqual([]);
});

test('three missing things are each requested once, and the last reply closes the dialog', async () => {
  const player = await Player.sighted({ items: {} });
  await open(player, Cost.Order, { [TIMBER]: 1, [STONE]: 2, [RICE_BOWL]: 3 });
  expect(player.texts()).toContain('Buy what is missing');
  const answer = player.servers.game.hold('S2C_BuyGoods');
  await player.tap('Cost.BuyBtn');
  await player.tap('Cost.BuyBtn');
  expect(player.sent()).toEqual(['C2S_BuyGoods', 'C2S_BuyGoods', 'C2S_BuyGoods']);
  expect(player.panel).toBe('CostDialog');
  answer();
  await player.wait(0);
  expect(player.panel).toBe('MainUI');
});

test('by ear: after a refused purchase, the dialog offers what is still missing', async () => {
  const player = await Player.blind({ gems: 20, items: {} });
  await open(player, Cost.Items, { [TIMBER]: 4, [STONE]: 6 });
  // The client doesn't know yet that the gems are spent.
  player.servers.game.hold('S2C_ChangePackageInfo');
  player.servers.game.act('pat', ({ pay }) => pay(currency(GEMS, 10)));
  player.heard();
  expectConsole('Received Error Message');
  await player.doubleTap();
  expect(player.heard()).toBe('You do not have enough for this.');
  player.servers.game.act('pat', ({ give }) => void give(currency(GEMS, 10)));
  await player.wait(30_000);
  expect(player.heard()).toContain('12 Gems for what is missing,6 Stone');
  await player.learnPrice();
  player.sent();
  await player.doubleTap();
  expect(player.sent()).toEqual(['C2S_BuyGoods']);
  await player.wait(3000);
  expect(player.panel).toBe('MainUI');
});

test('by ear: a purchase that reaches the server too late says so and closes the dialog', async () => {
  expectConsole('Received Error Message');
  const player = await Player.blind({ gems: 500 });
  const tokens = game.ItemManager.getListByArray({ types: [2], ids: [LANTERN_TOKEN], counts: [1] });
  const end = game.ServerTimeManager.serverTime + 10_000;
  await player.openOver('CostDialog', tokens, Cost.Items, [], { end });
  await player.wait(end - game.ServerTimeManager.serverTime - 300);
  player.servers.line.delay = 300;
  player.heard();
  await player.doubleTap();
  expect(player.sent()).toEqual(['C2S_BuyGoods']);
  await player.wait(5000);
  expect([player.panel, player.heard()]).toEqual(['MainUI', expect.stringMatching(/^This is no longer there/)]);
});

test('the offer of missing goods stays open when the server refuses another request', async () => {
  const player = await Player.sighted({ items: {} });
  await open(player, Cost.Order, { [TIMBER]: 4 }, 1);
  expectConsole('Received Error Message');
  game.SenderService.C2S_GetOrder({ index: 99 });
  await player.wait(1000);
  expect(player.panel).toBe('CostDialog');
});

test('the dialog closes after a purchase even if its reply was lost with the connection', async () => {
  const player = await Player.sighted({ items: {} });
  await open(player, Cost.Items, { [TIMBER]: 4 });
  player.servers.game.hold('S2C_BuyGoods');
  await player.tap('Cost.BuyBtn');
  player.servers.game.close();
  await player.wait(5000);
  expect(player.panel).toBe('MainUI');
  expect(game.ItemManager.getItem(TIMBER)?.count).toBe(4);
});

test('while gems are not for sale yet, a player with too few hears how many are missing', async () => {
  const player = await Player.blind({ gems: 1, level: 3, items: {} });
  await open(player, Cost.Items, { [TIMBER]: 4 });
  player.heard();
  await player.doubleTap();
  expect(player.toasts()).toEqual(['Not enough: Gems']);
  expect(player.heard()).toBe('Not enough, you still need 7 Gems');
});

test('a player with too few gems is asked whether to get more, and led to the shop for them', async () => {
  // From this level on there is something in the list of activities.
  const player = await Player.blind({ gems: 1, level: 6, items: {} });
  await open(player, Cost.Items, { [TIMBER]: 4 });
  await player.doubleTap();
  expect(player.heard()).toContain('You are 7 gems short. Go and get more gems?');
  await player.doubleTap();
  expect(player.panel).toBe('Recharge');
  expect(player.heard()).toMatch(/\n\$6,\d+ Gems,.+$/);
  await player.swipe('up');
  await player.swipe('up');
  expect(player.panel).toBe('ActivityList');
  await player.swipe('up');
  expect(player.panel).toBe('MainUI');
});

test('coins cannot be bought with gems', async () => {
  const player = await Player.sighted({ coins: 20, items: {} });
  await open(player, Cost.Order, { [COINS]: 50, [TIMBER]: 4 });
  expect(player.node('Cost.BuyBtn').visible).toBe(false);
  expect(player.texts()).toContain("Coins can't be bought with gems");
  game.TouchHandler.operationMode = TouchType.Accessibility;
  await player.wait(0);
  game.PanelManager.curCtrl?.speakCurTTS();
  expect(player.heard()).toBe("Not enough yet,Missing,30 Coins,4 Timber,Coins can't be bought with gems");
});

test.each([
  ['is full', 150],
  ['would be full after the first thing', 120],
])('nothing at all is bought when the warehouse %s', async (_, rice) => {
  const player = await Player.blind({ items: { [RICE_BOWL]: rice } });
  await open(player, Cost.Items, { [STONE]: 5, [RICE_BOWL]: rice + 40, [CUSTARD]: 50 });
  await player.doubleTap();
  expect(player.heard()).toContain('The warehouse is full');
  expect(player.sent()).toEqual([]);
});

const cost_info: CostInfo = { type: 1, id: GEMS, count: 2 };

test.each<[Cost, number[], keyof Requests, object, keyof Answers]>([
  [
    Cost.Production,
    [5, 12, 3],
    'C2S_SpeedUpProduction',
    { building_seq_id: 5, produce_seq_id: 12, produce_line_id: 3 },
    'S2C_SpeedUpProduction',
  ],
  [Cost.Ship, [2], 'C2S_CargoShipSpeedup', { cargo_ship_id: 2 }, 'S2C_CargoShipSpeedup'],
  [Cost.Study, [101, 3], 'C2S_LearnSpeedUp', { profession_id: 101, sub_attribute_id: 3 }, 'S2C_LearnSpeedUp'],
  [Cost.Bounty, [4], 'C2S_BountyTaskSpeedup', { task_index: 4 }, 'S2C_BountyTaskSpeedup'],
])('gems speed up work of kind %i', async (kind, ids, request, fields, answer) => {
  const player = await Player.blind();
  await open(player, kind, { [GEMS]: 2 }, ...ids);
  // No such work is under way on this server.
  player.servers.game.hold('S2C_ErrorResponse');
  await player.doubleTap();
  expect(player.asked(request)).toEqual({ ...fields, count: 2, use_currency: true });
  player.servers.game.say(answer, { cost_info } as never);
  await player.wait(2000);
  expect(player.heard()).toContain('Sped up with 2 Gems');
  expect(player.panel).toBe('MainUI');
});

test('without enough gems, nothing is sped up', async () => {
  const player = await Player.sighted({ gems: 1 });
  await open(player, Cost.Ship, { [GEMS]: 2 }, 1);
  await player.tap('Cost.BuyBtn');
  expect(player.toasts()).toEqual(['Not enough: Gems']);
  expect(player.sent()).toEqual([]);
});

test('by ear: buying energy a second time costs more', async () => {
  const player = await Player.blind({ gems: 100 });
  await player.change(({ pay }) => pay(currency(ENERGY, 100)));
  for (const [price, energy] of [
    [20, 38],
    [40, 68],
  ]) {
    await open(player, Cost.Energy, { [ENERGY]: 1 });
    await player.swipe('right');
    expect(player.heard()).toContain(`Buy energy,for ${price} gems`);
    await player.doubleTap();
    expect(player.heard()).toContain(`Buy 30 energy for ${price} gems?`);
    await player.learnPrice();
    await player.doubleTap();
    await player.wait(4000);
    expect(player.heard()).toContain(`You bought it. You have ${energy} energy now`);
    expect(player.panel).toBe('MainUI');
  }
});

test('by ear: the dialog for energy offers the ways to more, and says when the next point comes by itself', async () => {
  const player = await Player.blind({ items: {} });
  const swipes = async () => {
    const said: string[] = [];
    for (let i = 0; i < 3; i++) {
      player.heard();
      await player.swipe('right');
      said.push(player.heard());
    }
    return said;
  };
  const [food, purchase] = ['Energy. Double tap to use a Lunch Box', 'Buy energy,for 20 gems, double tap to buy'];
  await open(player, Cost.Energy, { [ENERGY]: 1 });
  expect(await swipes()).toEqual([purchase, food, purchase]);
  await player.change(({ pay }) => pay(currency(ENERGY, 1)));
  expect(await swipes()).toEqual(['The next point of energy comes in 9 minutes 59 seconds', food, purchase]);
  await player.swipe('left');
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toBe('Empty');
});

test('by ear: a Lunch Box says how much energy it brought, and leads back to the dialog', async () => {
  const player = await Player.blind({ items: { 402001: 2 } });
  await open(player, Cost.Energy, { [ENERGY]: 1 });
  await player.doubleTap();
  for (let i = 0; i < 3; i++) await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual(['RewardDialog', expect.stringMatching(/received,\d+ Energy,/)]);
  await player.doubleTap();
  expect(player.panel).toBe('CostDialog');
});

test('after the last purchase of energy for the day, another is refused', async () => {
  const player = await Player.sighted();
  await player.change(({ role, send }) => {
    role.info.buyEnergy = 3;
    send('S2C_Role_BuyEnergy', { buyEnergy: 3 });
  });
  await open(player, Cost.Energy, { [ENERGY]: 1 });
  expect(player.texts('Cost.FlBtn')).toEqual(['60', 'Left today: 0/3']);
  await player.tap('Cost.FlBtn');
  expect(player.toasts()).toEqual(["That's all for today"]);
});

test('from midnight on, energy can be bought again, even in a dialog that is already open', async () => {
  const player = await Player.blind();
  await toMidnight(player);
  await player.change(({ role, send }) => {
    role.info.buyEnergy = 3;
    send('S2C_Role_BuyEnergy', { buyEnergy: 3 });
  });
  await open(player, Cost.Energy, { [ENERGY]: 1 });
  player.heard();
  await player.swipe('right');
  expect(player.heard()).toBe("Buy energy,You can't buy any more energy today");
  await player.wait(10_000);
  await player.swipe('right');
  await player.swipe('right');
  expect(player.heard()).toContain('Buy energy,for 20 gems, double tap to buy');
});
