import { parse } from 'node:path';
import { describe, expect, test } from 'vitest';
import { place } from '../../../server/host/place.ts';
import { game } from '../../../src/core/game.ts';
import { nameOf } from '../../../src/core/words.ts';
import { type Label, type List, useRandom } from '../../../src/engine/index.ts';
import type { CargoShipInfo, OrdersInfo, UnlockRecipe } from '../../../src/net/proto.gen.ts';
import { OrderState } from '../../../src/rules/orders.ts';
import { expectConsole } from '../../harness/console.ts';
import { goOnTo } from '../../harness/midnight.ts';
import { Player } from '../../harness/player.ts';
import { change } from '../../harness/rows.ts';
import {
  BAMBOO,
  CHESTNUT,
  COOK_FOR_HIRE,
  EGGS,
  GARDEN,
  GREENS,
  KITCHEN,
  PANCAKES,
  PLUM,
  RICE,
  RICE_BOWL,
  SAND,
  SUGAR_BENCH,
} from '../../harness/things.ts';
import { swipeTo } from '../main/town.ts';
import '../../harness/exact.ts';

const HELPER = 2001;

/** Opens the screen of a building. The player has already seen the help. */
async function enter(player: Player, kind = KITCHEN): Promise<void> {
  change('ProductsCostCfg', PANCAKES, { time: 40 });
  player.servers.game.act('pat', ({ role, send }) => {
    role.info.gameIntro = [7];
    send('S2C_Role_SetGameIntro', { gameIntro: [7] });
  });
  await player.wait(10);
  const id = game.SceneManager.getBuildingDataById(kind)?.id ?? 0;
  game.PanelManager.openPanel('Product', [id], game.PanelManager.curCtrl, []);
  await player.wait(10);
}

/** The first production line of a building, as requests name it. */
const lineOf = (kind = KITCHEN) => ({
  building_seq_id: game.SceneManager.getBuildingDataById(kind)?.id ?? 0,
  produce_line_id: 100 * kind + 1,
});

/** Assigns a staff card to the first production line of a building, and starts these products. */
async function employ(player: Player, card_id: number, products: readonly number[], kind = KITCHEN): Promise<void> {
  const hire_stationed = card_id > 2000;
  const { SenderService: ask } = game;
  if (hire_stationed) ask.C2S_CardHire({ card_id });
  ask.C2S_CardStationed({ ...lineOf(kind), card_id, hire_stationed });
  for (const [place, products_id] of products.entries()) {
    if (place) ask.C2S_UnlockProductionQueue(lineOf(kind));
    ask.C2S_ProductProduction({ ...lineOf(kind), products_id });
    await player.wait(0);
  }
  await player.wait(10);
}

test('by ear, the player assigns staff, starts a product, hears the time left and collects it', async () => {
  useRandom(() => 0);
  const player = await Player.blind({ items: { [RICE]: 20, [EGGS]: 20 } });
  await enter(player);
  expect(player.heard()).toBe('Line 1,staff,nobody,double tap to choose,swipe for more');
  await player.swipe('right');
  await player.swipe('left');
  expect(player.heard()).toMatch(/^Line 1,products,Assign somebody first\n/);
  await player.doubleTap();
  expect(player.heard()).toMatch(
    /^Chestnut,free, double tap to assign,speed \+0%,yield \+0%,skill 4,quality SR,score \d+,stars 0,/,
  );
  await player.swipe('right');
  expect(player.heard()).toMatch(/^Auntie Plum,free, .*speed \+5%/);
  await player.doubleTap();
  expect(player.sent()).toContain('C2S_CardStationed');
  expect(player.heard()).toMatch(
    /^Off to work,staff score \d+,speed \+5%,yield \+5%,Line 1,products,1 free,2 more to unlock,double tap to choose$/,
  );

  await player.doubleTap();
  expect(player.heard()).toMatch(
    /^Pancakes,.*makes 2,.*takes 38 seconds,needs 1 Egg,1 Rice Ear,double tap to make it,swipe for more$/,
  );
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Started,Line 1,products,next one in 37 seconds,0 free,/);
  await player.doubleTap();
  await player.wait(10_000);
  await player.swipe('right');
  player.heard();
  await player.swipe('left');
  expect(player.heard()).toMatch(/^Pancakes,2\d seconds left,double tap to speed it up$/);
  // The finished main task is announced, and after it the product with its present time.
  await player.change((turn) => {
    place({ task: 1000022 })(turn);
    turn.role.mainTask.currval = 9;
    turn.did('harvest', PANCAKES, 1, KITCHEN);
  });
  await player.wait(10_000);
  expect(player.heard()).toMatch(/^Main task done\. Swipe down for the reward\.\nPancakes,2\d seconds left,/);
  await player.wait(30_000);
  expect(player.heard()).toMatch(/Pancakes,ready,double tap to collect$/);
  await player.doubleTap();
  expect(player.heard()).toMatch(/Free place,double tap to choose a product\n.*2 Pancakes/);
});

test('by ear, assigning staff moves the focus to the products of the same line, even if another line is done', async () => {
  const player = await Player.blind({ coins: 1000, items: { [RICE]: 4, [EGGS]: 1 } });
  await employ(player, CHESTNUT, [PANCAKES]);
  game.SenderService.C2S_UnlockProduceLine({ ...lineOf(), produce_line_id: 100 * KITCHEN + 2 });
  await player.wait(60_000);
  await enter(player);
  while (!player.heard().startsWith('Line 2,staff,nobody')) await player.swipe('right');
  await player.doubleTap();
  await player.doubleTap();
  expect(player.heard()).toMatch(/\nOff to work,.*,Line 2,products,1 free,/);
});

test('by ear, late replies to assigning staff and starting a product do not move the focus', async () => {
  const player = await Player.blind({ items: { [RICE]: 20, [EGGS]: 20 } });
  const focused = () => game.PanelManager.curCtrl?.getTTS();
  await enter(player);
  player.servers.line.delay = 700;
  for (const _ of ['staff', 'Chestnut']) await player.doubleTap();
  await player.swipe('up');
  await player.swipe('left');
  await player.wait(3000);
  expect(focused()).toMatch(/^While you were away,/);
  for (const _ of ['staff', 'products']) await player.swipe('right');
  for (const _ of ['products', 'Pancakes']) await player.doubleTap();
  await player.swipe('right');
  player.heard();
  await player.wait(20_000);
  expect([player.heard(), focused()]).toEqual(['Started', expect.stringMatching(/^Bowl of Rice,/)]);
});

test('by ear, a late reply to unlocking a place leaves the focus on the next place', async () => {
  const player = await Player.blind({ coins: 1000, items: { [RICE]: 20, [EGGS]: 20 } });
  await employ(player, CHESTNUT, [PANCAKES]);
  await enter(player);
  await player.doubleTap();
  await player.swipe('right');
  await player.doubleTap();
  await player.learnPrice();
  player.servers.line.delay = 1500;
  await player.doubleTap();
  for (const way of ['up', 'right'] as const) await player.swipe(way);
  await player.wait(3000);
  expect((await player.heardOut()).slice(-2)).toEqual([
    'There is more room now',
    'Locked place,double tap to unlock it',
  ]);
});

test('by ear, a late reply to opening a production line leaves the focus on the next line', async () => {
  const player = await Player.blind({ level: 12, coins: 1000 });
  await enter(player);
  for (let i = 0; i < 2; i++) await player.swipe('right');
  await player.learnPrice();
  player.servers.line.delay = 1500;
  await player.doubleTap();
  await player.swipe('right');
  await player.wait(5000);
  expect(player.asked('C2S_UnlockProduceLine')).toBeDefined();
  expect(game.PanelManager.curCtrl?.getTTS()).toMatch(/^Line 3,/);
});

test('by ear, a late reply to a speed-up leaves the player at the choice of the next product', async () => {
  const player = await Player.blind({ coins: 1000, items: { [RICE]: 20, [EGGS]: 20, [SAND]: 100 } });
  await employ(player, CHESTNUT, [PANCAKES]);
  game.SenderService.C2S_UnlockProductionQueue(lineOf());
  await enter(player);
  for (const _ of ['products', 'Pancakes']) await player.doubleTap();
  await player.learnPrice();
  player.servers.line.delay = 1500;
  await player.doubleTap();
  await player.swipe('up');
  await player.swipe('right');
  player.heard();
  await player.doubleTap();
  await player.wait(2000);
  expect(await player.heardOut()).toEqual([
    expect.stringMatching(/^Pancakes,/),
    expect.stringMatching(/^Sped up with/),
  ]);
  expect(game.PanelManager.curCtrl?.getTTS()).toMatch(/^Pancakes,.*double tap to make it/);
});

test('a late reply to a speed-up does not close the speed-up box of another production line', async () => {
  const player = await Player.sighted({ level: 6, coins: 600, items: { [RICE]: 20, [EGGS]: 20, [SAND]: 200 } });
  await employ(player, CHESTNUT, [PANCAKES]);
  const second = { ...lineOf(), produce_line_id: 100 * KITCHEN + 2 };
  const { SenderService: ask } = game;
  ask.C2S_UnlockProduceLine(second);
  ask.C2S_CardStationed({ ...second, card_id: PLUM, hire_stationed: false });
  ask.C2S_ProductProduction({ ...second, products_id: PANCAKES });
  await enter(player);
  player.servers.line.delay = 1500;
  await player.tap(`${box}.OpenSpeedUpBtn`);
  await player.learnPrice();
  await player.tap('SpeedUp.ConfirmBtn');
  await player.tap('SpeedUp.CancelBtn');
  await player.tap('Production.List_8.1.UnLockBox.OpenSpeedUpBtn');
  await player.wait(3000);
  expect(player.texts('SpeedUp')).not.toEqual([]);
});

test.each([
  ['in the queue', 1, /^Pancakes,ready,/],
  ['at the line', 2, /^Line 1,products,1 done,/],
])('by ear, a player who is back %s hears the late reply to a speed-up, and what is ready', async (_, ups, ready) => {
  const player = await Player.blind({ items: { [RICE]: 20, [EGGS]: 20, [SAND]: 100 } });
  await employ(player, CHESTNUT, [PANCAKES]);
  await enter(player);
  for (const _ of ['products', 'Pancakes']) await player.doubleTap();
  await player.learnPrice();
  player.servers.line.delay = 2000;
  await player.doubleTap();
  for (let i = 0; i < ups; i++) await player.swipe('up');
  player.heard();
  await player.wait(5000);
  expect(await player.heardOut()).toEqual([expect.stringMatching(/^Sped up with/), expect.stringMatching(ready)]);
});

test('by ear, the dish after the one that was sped up is said only once', async () => {
  const player = await Player.blind({ coins: 1000, items: { [RICE]: 20, [EGGS]: 20, [SAND]: 100 } });
  await employ(player, CHESTNUT, [PANCAKES, PANCAKES]);
  await enter(player);
  for (const _ of ['products', 'Pancakes']) await player.doubleTap();
  await player.learnPrice();
  player.heard();
  await player.doubleTap();
  await player.wait(9000);
  expect(player.heard()).toMatch(/^Sped up with .*\nPancakes,ready,Pancakes,\d+ seconds left,[^\n]*$/);
});

test('by ear, a double tap collects everything that is done, and missing materials are named with their source', async () => {
  const player = await Player.blind({ items: { [RICE]: 4, [EGGS]: 1 } });
  await employ(player, CHESTNUT, [PANCAKES, RICE_BOWL]);
  await enter(player);
  expect(player.heard()).toMatch(/^Line 1,products,next one in/);
  await player.swipe('left');
  await player.swipe('left');
  expect(player.heard()).toMatch(/\nWhile you were away,/);
  await player.wait(110_000);
  player.heard();
  while (!player.heard().startsWith('Collect all,2 done,double tap')) await player.swipe('right');
  await player.doubleTap();
  expect(player.heard()).toMatch(/2 Pancakes,3 Bowls of Rice/);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Line 1,products,2 free/);
  await player.doubleTap();
  expect(player.heard()).toMatch(
    /^Pancakes,Insufficient Materials,.*takes 40 seconds,needs 0 of 1 Egg,0 of 1 Rice Ear,/,
  );
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Missing 1 Egg: From Farmyard\. 1 Rice Ear: From Kitchen Garden/);
});

test('by ear, it takes eight gestures to start a dish from the main screen and go back', async () => {
  const player = await Player.blind({ items: { [RICE]: 4, [EGGS]: 1 } });
  await employ(player, CHESTNUT, []);
  player.servers.game.act('pat', ({ role, send }) => {
    role.info.gameIntro = [7];
    send('S2C_Role_SetGameIntro', { gameIntro: [7] });
  });
  await player.wait(10);
  let gestures = 0;
  const act = async (gesture: () => Promise<void>, times = 1) => {
    for (let i = 0; i < times; i++, gestures++) await gesture();
  };
  await act(() => player.doubleTap(), 2);
  while (!/\nSnack Kitchen.*$|^Snack Kitchen/.test(player.heard())) await act(() => player.swipe('right'));
  await act(() => player.doubleTap(), 3);
  expect(player.asked('C2S_ProductProduction')).toMatchObject({ products_id: PANCAKES });
  await act(() => player.swipe('up'));
  expect([player.panel, player.heard(), gestures]).toEqual(['MainUI', expect.stringMatching(/Kitchen,.*at work/), 8]);
});

test('by ear, one double tap collects the products of a house and the coins earned while away', async () => {
  const player = await Player.blind({ items: { [RICE]: 4, [EGGS]: 1 } });
  await employ(player, CHESTNUT, [PANCAKES]);
  await player.wait(30 * 60_000);
  await enter(player);
  expect(player.heard()).toMatch(/\nCollect all,1 done,9 Coins,double tap to collect,swipe for more$/);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^[^\n]*received,9 Coins,[23] Pancakes,Double tap to close$/);
});

test.each([
  [490, /^Upgrade,can be upgraded,/],
  [489, /^Line 1,products,next one in /],
])('by ear, a busy house opens at its upgrade if the player can pay for it: with %i coins', async (coins, begin) => {
  const player = await Player.blind({ coins, items: { [RICE]: 1, [EGGS]: 1, [BAMBOO]: 1 } });
  await employ(player, CHESTNUT, [PANCAKES]);
  await enter(player);
  expect(player.heard()).toMatch(begin);
});

test('by ear, a house opens at its upgrade once all its staff are busy, unless the main task asks for its products', async () => {
  const player = await Player.blind({ level: 4, coins: 1090, items: { [RICE]: 1, [EGGS]: 1, [BAMBOO]: 1 } });
  game.SenderService.C2S_UnlockProduceLine({ ...lineOf(), produce_line_id: 100 * KITCHEN + 2 });
  await enter(player);
  expect(player.heard()).toMatch(/Line 1,staff,nobody,[^\n]*$/);
  await employ(player, CHESTNUT, [PANCAKES]);
  await enter(player);
  expect(player.heard()).toMatch(/Upgrade,can be upgraded,[^\n]*$/);
  // The main task asks for its products.
  await player.change(place({ task: 1000009 }));
  await player.swipe('down');
  await swipeTo(player, 'Main task');
  for (const _ of ['hint', 'kitchen']) await player.doubleTap();
  expect(player.heard()).toMatch(/\nLine 1,products,next one in [^\n]*$/);
});

test('by ear, a main task that needs one more production line leads to the line that is still closed', async () => {
  const player = await Player.blind({ level: 10, coins: 1000, buildings: { [GARDEN]: 2 }, task: 1000036 });
  await employ(player, CHESTNUT, [], GARDEN);
  await enter(player, GARDEN);
  await player.swipe('down');
  await swipeTo(player, 'Main task');
  for (const _ of ['hint', 'garden']) await player.doubleTap();
  expect(player.heard()).toMatch(/\nLine 2,costs [^\n]*$/);
});

test('by ear, the list of staff begins with whoever works here, and a double tap calls them back', async () => {
  const player = await Player.blind({ items: { [RICE]: 20, [EGGS]: 20 } });
  await employ(player, PLUM, []);
  await enter(player);
  await player.swipe('left');
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toMatch(
    /^Auntie Plum,works here, double tap to call them back,speed \+5%,yield \+5%,skill 3,/,
  );
  await player.swipe('left');
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toBe('Call Auntie Plum back first');
  await player.swipe('right');
  await player.doubleTap();
  await player.swipe('left');
  await player.doubleTap();
  expect(player.sent().slice(-2)).toEqual(['C2S_CardStationedCancel', 'C2S_CardStationed']);
});

const box = 'Production.List_8.0.UnLockBox';

test('quick staff shorten the time of a product wherever it is shown', async () => {
  const player = await Player.sighted({ items: { [RICE]: 3, [SAND]: 100 } });
  // One tenth quicker than the usual minute.
  await employ(player, COOK_FOR_HIRE, [RICE_BOWL]);
  await enter(player);
  expect(player.texts(box)).toEqual(expect.arrayContaining(['Busy', '54s', '3']));
  await player.wait(4000);
  expect(player.texts(box)).toContain('50s');
  await player.tap(`${box}.OpenSpeedUpBtn`);
  expect(player.texts('SpeedUp.Bg_2')).toEqual(['Time left', '50s']);
  expect(player.texts('SpeedUp.Number')[0]).toMatch(/50s$/);
  await player.learnPrice();
  await player.tap('SpeedUp.ConfirmBtn');
  expect(player.asked('C2S_SpeedUpProduction')).toMatchObject({ count: 49, use_currency: false });
  await player.wait(500);
  expect(player.texts(box).join()).toMatch(/Free.*Done/);
});

test('by sight, places in a production line are bought in order, and the product list closes when all are full', async () => {
  const player = await Player.sighted({ gems: 100, items: { [RICE]: 20, [EGGS]: 20 } });
  await employ(player, CHESTNUT, [PANCAKES]);
  await enter(player);
  const places = `${box}.List_9`;
  await player.wait(1000);
  player.played();
  await player.tap(`${places}.1.Button_List_9`);
  expect([player.played(), player.toasts()]).toEqual([['refuse'], ['First unlock the place before this one']]);
  await player.tap(`${places}.0.Button_List_9`);
  expect(player.texts('CapacityUp').join()).toMatch(/can then hold 2 jobs,Gems,.*100.*\/10/);
  await player.learnPrice();
  await player.tap('CapacityUp.CapConfirmBtn');
  await player.tap(`${places}.0.Button_List_9`);
  await player.tap(cellOf(player, 'Pancakes'));
  await player.tap('ProductList.ProductBtn');
  expect([player.sent().at(-1), player.texts('ProductList')]).toEqual(['C2S_ProductProduction', []]);
});

/** The cell of a product in the list. */
function cellOf(player: Player, name: string) {
  const list = player.node<List>('ProductList.List_12');
  const index = list.array.findIndex(({ data }) => nameOf(data.itemTable) === name);
  return list.cellAt(index)?.child('Button_List_12');
}

test('a full warehouse keeps dishes from being collected, but not ingredients', async () => {
  const player = await Player.blind({ items: { [RICE]: 20, [EGGS]: 20, [PANCAKES]: 150 } });
  await employ(player, CHESTNUT, [PANCAKES]);
  await employ(player, PLUM, [GREENS], GARDEN);
  await player.wait(60_000);
  await enter(player);
  expect(player.heard()).toMatch(/\nCollect all,1 done,The warehouse is full. Make room first,swipe for more$/);
  await player.swipe('right');
  await player.swipe('right');
  await player.doubleTap();
  player.sent();
  player.heard();
  await player.doubleTap();
  expect([player.heard(), player.sent()]).toEqual(['The warehouse is full. Make room first', []]);
  await player.swipe('up');
  await player.swipe('up');
  await enter(player, GARDEN);
  await player.swipe('right');
  await player.swipe('right');
  await player.doubleTap();
  await player.doubleTap();
  expect(player.asked('C2S_ProductHarvest')).toMatchObject({ ...lineOf(GARDEN), produce_seq_id: 1 });
  expect(game.ItemManager.getItem(GREENS)?.count).toBeGreaterThan(11);
});

test('a full warehouse does not keep the player from collecting the coins of a house', async () => {
  const player = await Player.blind({ items: { [RICE]: 20, [EGGS]: 20, [PANCAKES]: 150 } });
  await employ(player, CHESTNUT, [PANCAKES]);
  await goOnTo(player, game.ServerTimeManager.serverTime + 3_600_000);
  await enter(player);
  expect(player.heard()).toMatch(/^Collect all,1 done,The warehouse is full. Make room first,\d+ Coins,double tap/);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^You received,\d+ Coins,Double tap to close$/);
  expect(player.toasts()).toEqual(['The warehouse is full. Make room first']);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Collect all,1 done,The warehouse is full. Make room first(?!.*double tap)/);
  await player.doubleTap();
  expect(player.heard()).toBe('The warehouse is full. Make room first');
});

test('by ear, nothing can be made without staff, and a swipe up then leads to the staff', async () => {
  const player = await Player.blind({ items: { [RICE]: 20, [EGGS]: 20 } });
  await enter(player);
  await player.swipe('right');
  await player.doubleTap();
  await player.doubleTap();
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toBe('Assign somebody first, swipe up for the staff');
  await player.swipe('up');
  expect(player.heard()).toBe('Line 1,staff,nobody,double tap to choose');
  expect(player.sent()).not.toContain('C2S_ProductProduction');
});

/** An order and a ship's load ask for pancakes. */
function want(player: Player): CargoShipInfo {
  const orders_id = game.JsonTool.getExcelData('OrdersCfg').find(({ costId }) => costId[0] === PANCAKES)?.id ?? 0;
  const refresh_time = Math.round(game.ServerTimeManager.serverTime / 1000) + 3600;
  const wanted = (seq_id: number) => ({ seq_id, index: 1, orders_id, refresh_time, state: 0 }) as OrdersInfo;
  const ship = { cargo_ship_id: 1, start_time: 0, orders_list: [wanted(2)] } as unknown as CargoShipInfo;
  player.servers.game.say('S2C_GetShippingOrdersList', { cargo_ship_list: [ship] });
  player.servers.game.say('S2C_GetOrdersList', { orders_list: [wanted(1)] });
  player.servers.game.say('S2C_PushBountyTask', { task_info_list: [] });
  return ship;
}

/** The names of the icons on a product. */
function signsOn(player: Player, name: string): string[] {
  const signs = cellOf(player, name)?.parentNode?.child('List_14') as List;
  return signs.array.map(({ Icon }) => parse(Icon).name);
}

test('a product has icons for the orders and ships that needed it when the screen opened', async () => {
  const player = await Player.sighted();
  await employ(player, CHESTNUT, []);
  want(player);
  await enter(player);
  player.servers.game.say('S2C_GetOrdersList', { orders_list: [] });
  await player.tap(`${box}.ProductListBtn`);
  expect(signsOn(player, 'Pancakes')).toEqual(['for_order', 'for_ship']);
  expect(signsOn(player, 'Bowl of Rice')).toEqual([]);
});

test.each<[string, (ship: CargoShipInfo) => Partial<CargoShipInfo>]>([
  [
    'it is aboard the ship',
    ({ orders_list }) => ({ orders_list: orders_list.map((load) => ({ ...load, state: OrderState.Packed })) }),
  ],
  ['the ship has no voyages left today', () => ({ shipping_num: 4 })],
])('a product loses its icons once a friend has brought it for the order, and %s', async (_, change) => {
  const player = await Player.sighted();
  await employ(player, CHESTNUT, []);
  const ship = want(player);
  player.servers.game.say('S2C_OrdersHelpNotice', { seq_id: 1, index: 1 });
  player.servers.game.say('S2C_Shipment', { cargo_ship_info: { ...ship, ...change(ship) } });
  await enter(player);
  await player.tap(`${box}.ProductListBtn`);
  expect(signsOn(player, 'Pancakes')).toEqual([]);
});

test('in a production line without staff, the plus button leads to the staff', async () => {
  const player = await Player.sighted();
  await enter(player);
  await player.tap(`${box}.ProductListBtn`);
  await player.tap('ProductList.CurBox.CurOrderBtn');
  expect(player.texts('Post')).toContain('Assign');
});

test('by sight, trying to make a product without staff leads back to the button for staff', async () => {
  const player = await Player.sighted({ items: { [RICE]: 20, [EGGS]: 20 } });
  await enter(player);
  await player.tap(`${box}.ProductListBtn`);
  await player.tap('ProductList.ProductBtn');
  expect(player.toasts()).toContain('Assign somebody first');
  await player.wait(1000);
  await player.tap(`${box}.Button_List_8`);
  expect(player.texts('Post')).toContain('Assign');
});

test('gestures are blocked while a new production line is being built, and work again afterwards', async () => {
  const player = await Player.blind({ level: 6, coins: 1000 });
  await enter(player);
  await player.swipe('right');
  await player.swipe('right');
  expect(player.heard()).toMatch(/\nLine 2,costs 600 Coins, you have 1000 Coins,double tap to open it$/);
  await player.doubleTap();
  await player.swipe('right');
  expect(player.heard()).toBe('');
  await player.wait(2500);
  expect(player.heard()).toMatch(/^The new line is open,Line 2,staff,nobody,double tap to choose/);
  await player.swipe('right');
  expect(player.heard()).toMatch(/^Line 2,products/);
});

test('a staff card works in one place at a time, and leaves it only when the work there is done', async () => {
  const player = await Player.sighted({ coins: 150, items: { [RICE]: 20, [EGGS]: 20 } });
  await employ(player, PLUM, [GREENS], GARDEN);
  await enter(player);
  await player.tap(`${box}.Button_List_8`);
  const staff = (row: number) => player.texts(`Post.Bg_2.List_7.${row}`).join();
  const press = async (row: number) => {
    await player.tap(`Post.Bg_2.List_7.${row}.Button_List_7`);
    return [player.toasts().at(-1), player.sent().at(-1)];
  };
  // Free staff come first, then busy staff, then helpers, beginning with those who cost nothing.
  expect([staff(0), staff(1)]).toEqual([
    expect.stringMatching(/Chestnut.*Assign/),
    expect.stringMatching(/Plum.*At work\nLine 1/),
  ]);
  expect([staff(2), staff(3)]).toEqual([expect.stringMatching(/Cousin Wren/), expect.stringMatching(/Cousin Finch/)]);
  expect(await press(4)).toEqual(['Hired!', 'C2S_CardHire']);
  expect(staff(4)).toMatch(/Neighbour's Son.*Assign$/);
  expect(await press(5)).toEqual(['Not enough: Coins', undefined]);
  expect(await press(0)).toEqual(['Off to work!', 'C2S_CardStationed']);
  expect(await press(2)).toEqual(['Somebody is already working here', undefined]);
  await enter(player);
  await player.tap(`${box}.ProductListBtn`);
  await player.tap('ProductList.ProductBtn');
  await player.tap(`${box}.Button_List_8`);
  expect(await press(0)).toEqual(['Wait until the work here is done', 'C2S_ProductProduction']);
  await player.wait(40_000);
  expect(await press(0)).toEqual(['Called back', 'C2S_CardStationedCancel']);
});

test('by ear, busy staff say where they work, and a hired helper says how long they stay', async () => {
  const player = await Player.blind({ coins: 1000 });
  await employ(player, PLUM, [GREENS], GARDEN);
  await enter(player);
  await player.doubleTap();
  await player.swipe('right');
  expect(player.heard()).toMatch(/\nAuntie Plum,at the Kitchen Garden, Line 1,speed/);
  player.sent();
  await player.doubleTap();
  expect([player.heard(), player.sent()]).toEqual([expect.stringMatching(/^Busy somewhere else\./), []]);
  // Two cousins who cost nothing come first.
  for (const _ of [1, 2, 3]) await player.swipe('right');
  expect(player.heard().split('\n').at(-1)).toBe(
    "Neighbour's Son,helper,quality R,speed +5%,skill 2,stays for 8 hours,costs 150 Coins,double tap to hire",
  );
  await player.doubleTap();
  expect(player.heard()).toMatch(
    /^Hired,Neighbour's Son,free, double tap to assign,.*,stays for another (8 hours|7 hours 59 minutes)$/,
  );
});

test.each(['sighted', 'blind'] as const)(
  'a player who starts a product just as the hired helper leaves is told so, and can assign somebody else, %s',
  async (mode) => {
    expectConsole('Received Error Message');
    const player = await Player[mode]({ coins: 1000, items: { [RICE]: 20, [EGGS]: 20 } });
    await employ(player, COOK_FOR_HIRE, []);
    await enter(player);
    await (mode === 'blind' ? player.doubleTap() : player.tap(`${box}.ProductListBtn`));
    await player.learnPrice();
    await player.change(({ role, now }) => {
      for (const helper of role.hires) helper.expired_time = now + 2;
    });
    player.servers.line.delay = 1500;
    await (mode === 'blind' ? player.doubleTap() : player.tap('ProductList.ProductBtn'));
    player.heard();
    await player.time.advance(3500);
    const why = 'Nobody works here any more. Assign somebody first.';
    expect(player.sent()).toContain('C2S_ProductProduction');
    expect(player.toasts()).toEqual([why]);
    if (mode === 'sighted') return expect(player.texts('ProductList.ProductBtn')).toEqual(['Assign somebody first']);
    expect(player.heard()).toContain(why);
    await player.doubleTap();
    expect(player.heard()).toBe('Assign somebody first, swipe up for the staff');
  },
);

test('by ear, quick double taps do not hire a helper when all staff are busy', async () => {
  const player = await Player.blind({ coins: 1000 });
  // The cousins, who cost nothing, are gone after a week.
  await goOnTo(player, game.ServerTimeManager.serverTime + 8 * 86_400_000);
  await employ(player, PLUM, [GREENS], GARDEN);
  await employ(player, CHESTNUT, [], SUGAR_BENCH);
  await enter(player);
  // Collects what the house earned, closes the reward, opens the staff, and goes on.
  for (let i = 0; i < 4; i++) await player.doubleTap();
  expect(player.heard()).toMatch(/\nBusy somewhere else\.[^\n]*$/);
  expect(player.sent()).not.toContain('C2S_CardHire');
});

test('the speed-up box stays open until its product is done, whatever happens in other buildings', async () => {
  const player = await Player.sighted({ items: { [RICE]: 20, [EGGS]: 20, [SAND]: 100 } });
  await employ(player, CHESTNUT, [RICE_BOWL]);
  await employ(player, PLUM, [GREENS], GARDEN);
  await enter(player);
  await player.tap(`${box}.OpenSpeedUpBtn`);
  await player.tap('SpeedUp.Number.ReduceBtn');
  const count = () => player.texts('SpeedUp.Number')[0];
  expect(count()).toMatch(/59s$/);
  await player.wait(57_500);
  expect(player.texts('SpeedUp')).not.toEqual([]);
  await player.wait(3000);
  expect(player.texts('SpeedUp')).toEqual([]);
});

test.each([
  ['in the queue', 1],
  ['over the hourglass sand', 2],
])('by ear, a player who waits %s hears what is done, and then what is next', async (_, taps) => {
  const player = await Player.blind({ items: { [RICE]: 20, [EGGS]: 20, [SAND]: 100 } });
  await employ(player, CHESTNUT, [RICE_BOWL, PANCAKES]);
  await enter(player);
  for (let i = 0; i < taps; i++) await player.doubleTap();
  await player.wait(50_000);
  player.heard();
  await player.wait(10_000);
  expect(player.heard().split('\n').at(-1)).toMatch(/^Bowl of Rice,ready,Pancakes,\d+ seconds left,/);
});

test('by ear, the speed-up box and the chosen amount survive a reconnection', async () => {
  const player = await Player.blind({ items: { [RICE]: 20, [EGGS]: 20, [SAND]: 50 } });
  await employ(player, CHESTNUT, [RICE_BOWL]);
  await enter(player);
  await player.doubleTap();
  await player.doubleTap();
  await player.swipe('left', 2);
  // A reply is lost.
  game.SenderService.C2S_GetMailList();
  player.servers.game.close();
  await player.wait(3000);
  player.heard();
  await player.swipe('left');
  expect(player.heard()).toBe('39 seconds of Hourglass Sand chosen');
  await player.learnPrice();
  await player.doubleTap();
  expect(player.asked('C2S_SpeedUpProduction')).toMatchObject({ count: 39 });
});

test('the offer to finish a dish for gems closes when the dish is done by itself', async () => {
  const player = await Player.sighted({ items: { [RICE]: 20, [EGGS]: 20 } });
  await employ(player, CHESTNUT, [PANCAKES]);
  await enter(player);
  await player.tap(`${box}.OpenSpeedUpBtn`);
  expect(player.texts('Cost.Tips')).toEqual(['Pancakes']);
  await player.wait(45_000);
  expect([player.panel, player.texts(box).join()]).toEqual(['Product', expect.stringContaining('Done')]);
});

test('a player can choose not to be asked again before speed-ups in a building', async () => {
  const player = await Player.sighted({ items: { [RICE]: 20, [EGGS]: 20, [SAND]: 100 } });
  await employ(player, CHESTNUT, [RICE_BOWL, RICE_BOWL]);
  await enter(player);
  await player.tap(`${box}.OpenSpeedUpBtn`);
  await player.tap('SpeedUp.SelectBtn');
  await player.learnPrice();
  await player.tap('SpeedUp.ConfirmBtn');
  await player.learnPrice();
  await player.tap(`${box}.OpenSpeedUpBtn`);
  expect(player.texts('SpeedUp')).toEqual([]);
  expect(player.asked('C2S_SpeedUpProduction')).toMatchObject({ produce_seq_id: 2, use_currency: false });
});

test('by ear, a dish can be sped up as soon as its name was heard, if no question comes first', async () => {
  const player = await Player.blind({ items: { [RICE]: 20, [EGGS]: 20, [SAND]: 100 } });
  await employ(player, CHESTNUT, [RICE_BOWL]);
  await enter(player);
  game.SceneManager.chanageBuildingSpeedUpState(game.SceneManager.getBuildingDataById(KITCHEN)?.id ?? 0, true);
  await player.doubleTap();
  await player.wait(1500);
  expect(game.TTSManager.isBusy).toBe(true);
  await player.doubleTap();
  expect(player.asked('C2S_SpeedUpProduction')).toMatchObject({ use_currency: false });
});

test('by ear, the player chooses how much sand speeds up a dish, and pays with gems when there is none', async () => {
  const player = await Player.blind({ gems: 10, items: { [RICE]: 20, [EGGS]: 20, [SAND]: 5 } });
  await employ(player, CHESTNUT, [RICE_BOWL]);
  await enter(player);
  await player.doubleTap();
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toMatch(/^5 seconds of Hourglass Sand chosen,.* seconds left,/);
  await player.swipe('right');
  expect(player.heard()).toBe('Maximum value reached');
  await player.swipe('left', 2);
  expect(player.heard()).toBe('Minimum value reached,1 second of Hourglass Sand chosen');
  await player.swipe('right');
  expect(player.heard()).toBe('2 seconds of Hourglass Sand chosen');
  await player.swipe('up');
  expect(player.heard()).toMatch(/^Bowl of Rice,\d+ seconds left,double tap to speed it up$/);
  await player.doubleTap();
  await player.learnPrice();
  await player.doubleTap();
  expect(player.heard()).toMatch(/\nSped up with 5 /);
  await player.wait(5000);
  expect(player.heard()).toMatch(/^Bowl of Rice,\d+ seconds left,/);
  await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual([
    'CostDialog',
    '1 Gem,Finish now,Bowl of Rice,Double tap to buy,you have 10 Gems',
  ]);
  await player.learnPrice();
  await player.doubleTap();
  await player.wait(3000);
  expect(player.panel).toBe('Product');
  expect(player.heard()).toMatch(/Bowl of Rice,ready,double tap to collect/);
});

test('by ear, the player hears the result of a speed-up and of a collection even if the reply was lost', async () => {
  const player = await Player.blind({ items: { [RICE]: 20, [SAND]: 100 } });
  await employ(player, CHESTNUT, [RICE_BOWL]);
  await enter(player);
  await player.doubleTap();
  await player.doubleTap();
  for (const outcome of [/\nBowl of Rice,ready,double tap to collect$/, /\nYou received,\d Bowls of Rice,[^\n]*$/]) {
    await player.learnPrice();
    player.servers.line.delay = 1000;
    await player.doubleTap();
    await player.time.advance(1000);
    game.WebSocketManager.tempClose();
    player.servers.line.delay = 0;
    await player.wait(5000);
    expect(player.heard()).toMatch(outcome);
  }
});

test('touch exploration finds the right entry on each page of a building', async () => {
  const player = await Player.blind({ items: { [RICE]: 20, [EGGS]: 20 } });
  await employ(player, CHESTNUT, [PANCAKES, RICE_BOWL]);
  await enter(player);
  const find = async (place: string) => {
    player.heard();
    await player.explore(place);
    return player.heard().split('\n').at(-1);
  };
  const line = 'Production.List_8.0';
  expect(await find(`${line}.UnLockBox.Button_List_8`)).toMatch(/^Line 1,staff,Chestnut,/);
  expect(await find(`${line}.Button_List_UnLock`)).toMatch(/^Line 1,products,/);
  expect(await find('Production.List_8.1.Button_List_Open')).toMatch(/^Line 2,costs/);
  expect(await find('Production.info2Button')).toMatch(/^Upgrade,/);
  expect(await find('Production.HarvestBtn')).toBe('Nothing is done yet');
  expect(await find('Production.Score.Rank.RewardBox.info4Button')).toMatch(/^While you were away,/);
  await player.explore(`${line}.Button_List_UnLock`);
  await player.doubleTap();
  expect(await find('ProductList.List_11.0.Button_List_11')).toBe('Bowl of Rice,waits its turn');
  expect(await find('ProductList.CurBox.CurOrderBtn')).toMatch(/^Pancakes,\d+ seconds left/);
  expect(await find('ProductList.List_12.1.Button_List_12')).toMatch(
    /^Bowl of Rice,.*makes 3,you have 0,takes 1 minute,needs 3 Rice Ears$/,
  );
  await player.doubleTap();
  expect(player.heard()).toBe('The line is full');
});

test('a recipe unlocks its product, and a hard product needs skilled staff', async () => {
  const player = await Player.sighted();
  await employ(player, HELPER, [], SUGAR_BENCH);
  await enter(player, SUGAR_BENCH);
  await player.tap(`${box}.ProductListBtn`);
  const press = async (name: string) => {
    const list = player.node<List>('ProductList.List_12');
    list.scrollTo(list.array.findIndex(({ data }) => nameOf(data.itemTable) === name));
    await player.tap(cellOf(player, name));
    await player.tap('ProductList.ProductBtn');
    return [player.texts('ProductList.ProductBtn')[0], player.toasts().at(-1)];
  };
  expect(await press('Sugar Rabbit')).toEqual([
    'Still locked',
    expect.stringMatching(/^You don't know this recipe yet/),
  ]);
  const unlock_recipe_list = [110002, 110013].map((recipe_id) => ({ recipe_id, time: 1 }) as UnlockRecipe);
  player.servers.game.say('S2C_PushUnlockRecipe', { unlock_recipe_list });
  await player.wait(0);
  expect(await press('Sugar Rabbit')).toEqual(['Make it', 'Some materials are missing']);
  expect(await press('Sugar Horse')).toEqual(['Nobody here can make it', 'This takes somebody with skill 3']);
  const horse = cellOf(player, 'Sugar Horse')?.parentNode;
  expect(player.texts('ProductList.Bg_4')).toEqual(['Sugar Horse']);
  expect(horse?.find<Label>('Number')?.text).toBe('4');
});

test('by ear, a locked product says which player level unlocks it', async () => {
  const player = await Player.blind();
  await employ(player, CHESTNUT, [], GARDEN);
  await enter(player, GARDEN);
  await player.doubleTap();
  for (let i = 0; i < 20 && !/^[^,]+,locked/.test(player.heard()); i++) await player.swipe('right');
  await player.doubleTap();
  expect(player.heard()).toBe('Reach player level 6 first');
});

test('a quick tap meant for the town does not buy a production line', async () => {
  const player = await Player.sighted({ level: 6, coins: 9000 });
  await enter(player);
  player.sent();
  await player.tap('Production.List_8.1.Bg_7.OpenLineBtn');
  expect([player.toasts(), player.sent()]).toEqual([['Check the price first, then tap again'], []]);
  await player.learnPrice();
  await player.tap('Production.List_8.1.Bg_7.OpenLineBtn');
  expect(player.sent()).toEqual(['C2S_UnlockProduceLine']);
});

test('by sight, a panel that opens before a line is paid for shows the coins that are left', async () => {
  const player = await Player.sighted({ level: 6, coins: 9000 });
  await enter(player);
  await player.learnPrice();
  player.servers.line.delay = 900;
  await player.tap('Production.List_8.1.Bg_7.OpenLineBtn');
  await player.tap('Production.OpenUpgradeBtn');
  expect(player.texts().join()).toContain('9K');
  await player.wait(4000);
  expect([player.panel, player.texts().join()]).toEqual(['UpgradeBuilding', expect.not.stringContaining('9K')]);
});

test('a building pays for the time away only after half an hour', async () => {
  const player = await Player.sighted();
  const received = (minutes: number) => {
    const last_receive_time = Math.floor(game.ServerTimeManager.serverTime / 1000) - minutes * 60;
    player.servers.game.say('S2C_BuildingAFKReward', { building_seq_id: lineOf().building_seq_id, last_receive_time });
  };
  const reward = 'Production.Score.Rank.RewardBox';
  await enter(player);
  received(29);
  await player.wait(0);
  await player.tap(`${reward}.RewardBtn`);
  expect(player.toasts()).toContain('Let it grow for half an hour');
  expect(player.sent()).not.toContain('C2S_BuildingAFKReward');
  received(150);
  await player.wait(0);
  // Three coins every ten minutes, and a tenth more for its rank.
  expect(player.texts(reward)).toEqual(expect.arrayContaining(['49', '2h 30m', '110%']));
  expect(player.texts(reward)).not.toContain("It's full. Collect it!");
  await player.tap(`${reward}.TimeBtn`);
  expect(player.texts('Dialog')).toContain('While you are away');
  await player.tap('Dialog.CloseDialogBtn');
  expect(player.texts('Dialog')).toEqual([]);
});

test('a player who leaves while a production line is being built can go on at once', async () => {
  const player = await Player.blind({ level: 6, coins: 1000 });
  await enter(player);
  await player.swipe('right');
  await player.swipe('right');
  await player.doubleTap();
  game.PanelManager.closeAllPanel();
  await player.wait(100);
  player.heard();
  await player.swipe('right');
  expect([player.panel, player.heard()]).toEqual(['MainUI', expect.stringMatching(/./)]);
  await player.wait(3000);
  expect(player.toasts()).toEqual([]);
});

describe('a product that was finished while the connection was broken', () => {
  /** Starts two products, and opens the page. */
  async function begin(player: Player): Promise<void> {
    await employ(player, CHESTNUT, [PANCAKES, PANCAKES]);
    await enter(player);
  }

  /** The connection breaks, and the first product is finished before the player is back. */
  async function breakOff(player: Player): Promise<void> {
    player.servers.game.close();
    player.servers.game.act('pat', ({ role }) => {
      const [item] = role.buildings.flatMap(({ produce_line }) => produce_line).flatMap((line) => line.produce_queue);
      if (item) item.speed_up_time = 40;
    });
    await player.wait(3000);
  }

  const rich = { coins: 90_000, items: { [RICE]: 20, [EGGS]: 20 } };

  test('is shown as done', async () => {
    const player = await Player.sighted(rich);
    await begin(player);
    expect(player.texts('Production.List_8.0')).toContain('Queued');
    await breakOff(player);
    expect(player.texts('Production.List_8.0')).toContainEqual(expect.stringContaining('Done'));
  });

  test('is not sped up any more, and neither is the next one in its place', async () => {
    const player = await Player.sighted({ ...rich, items: { ...rich.items, [SAND]: 100 } });
    await begin(player);
    await player.tap('Production.List_8.0.UnLockBox.OpenSpeedUpBtn');
    expect(player.texts('SpeedUp')).not.toEqual([]);
    await breakOff(player);
    expect(player.texts('SpeedUp')).toEqual([]);
  });

  test.each([
    ['line', 0, /^Line 1,products,1 done,[^\n]*$/],
    ['queue', 1, /^Pancakes,ready,Pancakes,\d+ seconds left,[^\n]*$/],
  ])('is heard by a player who waits at the %s', async (_, taps, words) => {
    const player = await Player.blind(rich);
    await begin(player);
    while (!player.heard().includes('Line 1,products')) await player.swipe('right');
    for (let i = 0; i < taps; i++) await player.doubleTap();
    await player.heardOut();
    await breakOff(player);
    expect(player.heard()).toMatch(words);
  });
});
