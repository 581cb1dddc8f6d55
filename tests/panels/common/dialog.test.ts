import { expect, test, vi } from 'vitest';
import { game } from '../../../src/core/game.ts';
import { device, escapeText } from '../../../src/engine/index.ts';
import type { DialogCtrl } from '../../../src/panels/common/DialogCtrl.ts';
import type { DialogArgs } from '../../../src/panels/shared/dialogArgs.ts';
import { Player } from '../../harness/player.ts';
import { BRICKS, KITCHEN, SMALL_GIFT, TICKET } from '../../harness/things.ts';

const LOVE_LETTER = 103001;

const question = ['Sell items', 'Sell 12 bricks?', 'They are gone for good.'] as const;

const ask = (player: Player, ...args: DialogArgs) => player.openOver('Dialog', ...args);
const owned = (id: number) => game.ItemManager.getItem(id) as NonNullable<ReturnType<typeof game.ItemManager.getItem>>;

/** Records each answer to a question, and the panel in front at that time. */
function answers() {
  const heard: string[] = [];
  const note = (answer: string) => () => heard.push(`${answer} in ${game.PanelManager.curCtrl?.name}`);
  return { heard, yes: note('yes'), no: note('no') };
}

// ---- a question ----

test('by ear: a double tap confirms a question unless it comes too soon, and a swipe up closes it', async () => {
  const player = await Player.blind();
  const { heard, yes, no } = answers();
  await ask(player, 1, question, yes, no);
  expect(player.heard()).toBe('Sell 12 bricks?Double tap to confirm, swipe up to go back');
  await player.swipe('up');
  expect(player.panel).toBe('MainUI');
  expect(heard).toEqual([]);
  await ask(player, 1, question, yes, no);
  await player.fingers.doubleTap();
  expect([player.panel, heard]).toEqual(['Dialog', []]);
  await player.doubleTap();
  expect(heard).toEqual(['yes in MainUI']);
});

test('by ear: after a confirmed question, the panel below keeps silent until the server has replied', async () => {
  const player = await Player.blind();
  const use = () => game.SenderService.C2S_UseItem({ item_id: SMALL_GIFT, use_count: 1 });
  await ask(player, 1, question, use);
  await player.learnPrice();
  player.servers.line.delay = 400;
  const hush = vi.spyOn(device.speech, 'cancel');
  await player.doubleTap();
  await player.wait(2000);
  expect(hush).toHaveBeenCalledOnce();
  expect(player.heard()).toMatch(/\nOne moment\nYou received/);
});

test.each([
  ['Confirm', 'yes in MainUI'],
  ['Cancel', 'no in MainUI'],
  ['CloseButton', 'no in MainUI'],
])('by sight: a tap on %s answers "%s"', async (button, answer) => {
  const player = await Player.sighted();
  const { heard, yes, no } = answers();
  await ask(player, 1, question, yes, no);
  expect(player.texts()).toEqual([...question, 'Cancel', 'Confirm']);
  await player.tap(`TextBox.${button}`);
  expect(heard).toEqual([answer]);
});

test('by sight: the otter waves only to a player who leaves', async () => {
  const player = await Player.sighted();
  const waves: boolean[] = [];
  for (const title of ['Leave the game', 'Sell items', 'Log out']) {
    await ask(player, 1, [title]);
    waves.push(player.node('TextBox.Otter').visible);
    await player.tap('TextBox.Cancel');
  }
  expect(waves).toEqual([true, false, true]);
});

test('by ear: touch exploration finds the question and the way back', async () => {
  const player = await Player.blind();
  const { heard, yes } = answers();
  await ask(player, 1, question, yes);
  player.heard();
  await player.explore('TextBox', 'TextBox.Cancel', 'TextBox.Confirm');
  expect(player.heard()).toMatch(/Sell 12 bricks\?.*\nBack\nSell 12 bricks\?/);
  await player.explore('TextBox.Cancel');
  await player.doubleTap();
  expect(player.panel).toBe('MainUI');
  expect(heard).toEqual([]);
});

test('the name of another player is shown and heard as it was typed', async () => {
  const player = await Player.blind();
  await ask(player, 1, ['', `Block ${escapeText('Tom & <b>')}?`]);
  expect(player.heard()).toMatch(/^Block Tom & <b>\?/);
});

test('confirming a question may open the next one at once, which keeps no texts of the first', async () => {
  const player = await Player.sighted();
  const next = vi.fn();
  await ask(player, 1, [...question, 'Collect'], () => void ask(player, 1, ['', 'Really?'], next));
  expect(player.texts()).toContain('Collect');
  await player.tap('TextBox.Confirm');
  expect(player.texts()).toEqual(['Really?', 'Cancel', 'Confirm']);
  await player.tap('TextBox.Confirm');
  expect(player.panel).toBe('MainUI');
  expect(next).toHaveBeenCalledOnce();
});

// ---- a count ----

test('by ear: swipes change a count by 1 or by 10, and the request is sent only after a second question', async () => {
  const player = await Player.blind();
  const use = (use_count: number) => game.SenderService.C2S_UseItem({ item_id: SMALL_GIFT, use_count });
  await ask(player, 3, { data: owned(SMALL_GIFT), count: 95 }, use);
  expect(player.heard()).toBe('Use,Small Gift,Quantity,Double tap to adjust');
  await player.doubleTap();
  expect(player.heard()).toMatch(/^95 chosen,Swipe left or right with one finger to adjust by 1\./);
  await player.swipe('left');
  await player.swipe('right');
  await player.swipe('right', 2);
  expect(player.heard()).toBe('94\n95\nMaximum value reached,100');
  await player.wait(30_000);
  expect(player.heard()).toMatch(/^100 chosen,/);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Confirm to use this item\?,100 Small Gifts,/);
  await player.swipe('up');
  await player.explore('UseBox.CloseButton');
  await player.swipe('left', 2);
  expect(player.heard()).toMatch(/^100 chosen,.*\n(Back\n)+90$/);
  await player.doubleTap();
  expect(player.sent()).toEqual([]);
  await player.doubleTap();
  expect(player.panel).toBe('RewardDialog');
  expect(player.asked('C2S_UseItem')).toEqual({ item_id: SMALL_GIFT, use_count: 90 });
  expect(owned(SMALL_GIFT).count).toBe(160);
});

test('by ear: touch exploration finds the button for the contents of a gift', async () => {
  const player = await Player.blind();
  await ask(player, 3, { data: owned(SMALL_GIFT) });
  await player.explore('UseBox.Item.ShowButton');
  expect(player.heard()).toMatch(/Details$/);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Can be inside,/);
});

test.each([
  [SMALL_GIFT, undefined, '1/100'],
  [SMALL_GIFT, 250, '100/100'],
  [TICKET, 20, '5/5'],
])('the box for item %i, opened with the count %s, shows %s', async (id, count, shown) => {
  const player = await Player.sighted();
  await ask(player, 3, { data: owned(id), count });
  expect(player.texts('UseBox.Number')[0]).toBe(shown);
});

test('by sight: buttons change a count, and cancelling the second question resets it', async () => {
  const player = await Player.sighted();
  const use = vi.fn();
  await ask(player, 3, { data: owned(SMALL_GIFT) }, use);
  const number = () => player.texts('UseBox.Number')[0];
  await player.tap('UseBox.Number.ReduceButton');
  expect(number()).toBe('1/100');
  await player.tap('UseBox.Number.MaxButton');
  await player.tap('UseBox.Number.ReduceButton');
  expect(number()).toBe('99/100');
  await player.tap('UseBox.ConfirmButton');
  expect(player.texts('TextBox')).toEqual(['Use items', 'Use 99 Small Gifts?', 'Cancel', 'Confirm']);
  await player.tap('TextBox.Cancel');
  expect(number()).toBe('1/100');
  await player.tap('UseBox.Number.AddButton');
  await player.tap('UseBox.ConfirmButton');
  await player.tap('TextBox.Confirm');
  expect(use).toHaveBeenCalledExactlyOnceWith(2);
});

test('with `isTwoConfirm: false`, a count needs no second question', async () => {
  const player = await Player.sighted();
  const use = vi.fn();
  await ask(player, 3, { data: owned(SMALL_GIFT), isTwoConfirm: false }, use);
  await player.tap('UseBox.ConfirmButton');
  expect(use).toHaveBeenCalledExactlyOnceWith(1);
});

test('by ear: the player can hear what a gift may contain, and the chosen count is kept', async () => {
  const player = await Player.blind();
  await ask(player, 3, { data: owned(SMALL_GIFT), count: 7 });
  await player.swipe('left');
  expect(player.heard()).toBe('Use,Small Gift,Quantity,Double tap to adjust\nDetails');
  await player.doubleTap();
  for (let i = 0; i < 3; i++) await player.swipe('right');
  expect(player.heard().split('\n')).toEqual([
    'Can be inside,Bowl of Rice,Common, 2, Drop Rate: 50%',
    'Pancakes,Common, 2, Drop Rate: 30%',
    'Custard,Rare, 2, Drop Rate: 20%',
    'Coins,Common, 100, Drop Rate: 100%',
  ]);
  await player.doubleTap();
  expect(player.heard()).toBe('Coins,Common, 100, Drop Rate: 100%');
  await player.swipe('up');
  expect(player.texts('UseBox.Number')[0]).toBe('7/100');
});

test('by ear: touch exploration finds the things that a gift may contain', async () => {
  const player = await Player.blind();
  await ask(player, 7, [owned(SMALL_GIFT), 1]);
  player.heard();
  await player.explore('ContainBox.List_4.2');
  expect(player.heard()).toMatch(/\nCustard,Rare, 2, Drop Rate: 20%$/);
});

// ---- an item, and where to get it ----

test.each([
  [BRICKS, true],
  [LOVE_LETTER, false],
])('the box of the owned item %i offers to sell it: %s', async (id, isSold) => {
  const player = await Player.sighted();
  const { heard, yes } = answers();
  await ask(player, 2, [owned(id)], yes);
  expect(player.texts('ItemBox').includes('Sell')).toBe(isSold);
  if (isSold) await player.tap('ItemBox.SellButton');
  expect(heard).toEqual(isSold ? ['yes in MainUI'] : []);
});

test('the box of an owned item lists where to get more, and leads there', async () => {
  const places = ['Reward from the order board', 'Sold in the shops'];
  const player = await Player.sighted();
  await ask(player, 2, [owned(BRICKS)]);
  await player.tap('ItemBox.GainButton');
  expect(player.texts('GainBox.List_1')).toEqual(places);
  await player.tap('GainBox.List_1.0.Button_List_1');
  expect(player.panel).toBe('GoodsOrder');

  const listener = await Player.blind();
  await ask(listener, 2, [owned(BRICKS)]);
  listener.heard();
  await listener.doubleTap();
  await listener.swipe('right');
  expect(listener.heard().split('\n')).toEqual(places);
  listener.sent();
  await listener.doubleTap();
  expect(listener.sent()[0]).toBe('C2S_OpenMysteriousShop');
});

test('by sight: a tap beside the description of a thing closes only that', async () => {
  const player = await Player.sighted();
  const tapBeside = async () => {
    await player.wait(1000);
    await player.fingers.longPress(50, { x: 360, y: 200 });
  };
  await ask(player, 5, [owned(BRICKS)]);
  await tapBeside();
  expect(player.panel).toBe('MainUI');
  await ask(player, 2, [owned(BRICKS)]);
  await player.tap('ItemBox.GainButton');
  await tapBeside();
  expect([player.node('GainBox').visible, player.node('ItemBox').visible]).toEqual([false, true]);
  await tapBeside();
  expect(player.panel).toBe('Dialog');
});

test('choosing a place to get an item asks the server, whose reply opens that panel over the main screen', async () => {
  const player = await Player.sighted();
  await ask(player, 5, [owned(BRICKS)]);
  expect(player.texts('GainBox.List_1')).toEqual(['Reward from the order board', 'Sold in the shops']);
  // The test sends the reply itself.
  player.servers.game.hold('S2C_ErrorResponse');
  await player.tap('GainBox.List_1.0.Button_List_1');
  expect(player.sent()).toEqual(['C2S_GetOrdersList']);
  player.servers.game.say('S2C_GetOrdersList', {});
  await player.wait(10);
  expect(player.panel).toBe('GoodsOrder');
  expect(game.PanelManager.curCtrl?.parent?.name).toBe('MainUI');
});

test('by ear: the places to get an item are listed, and one that is not open yet says why', async () => {
  const player = await Player.blind({ level: 2 });
  await ask(player, 5, [owned(BRICKS)]);
  expect(player.heard()).toBe('Details,Bricks: 12,For a larger warehouse.');
  await player.swipe('right');
  await player.doubleTap();
  await player.swipe('right');
  expect(player.heard().split('\n')).toEqual(['How to Obtain', 'Reward from the order board', 'Sold in the shops']);
  await player.doubleTap();
  expect(player.heard()).toBe('Reach player level 4 first');
  expect(player.sent()).toEqual([]);
  expect(player.panel).toBe('Dialog');
});

test.each([
  ['a building that is not built yet', { id: 1020, JumpType: 1, BuildId: 1020 }, 'You have not built this yet'],
  ['the second kitchen', { id: 1002, JumpType: 1, BuildId: 1002 }, 'Reach player level 7 first'],
  ['a raffle that is over', { id: 1069, JumpType: 0, BuildId: 0 }, 'There are no lucky baskets right now'],
])('the player is not sent to %s, but told why', async (_, route, refusal) => {
  const player = await Player.blind();
  const { getExcelData } = game.JsonTool;
  vi.spyOn(game.JsonTool, 'getExcelData').mockImplementation(((table: 'JumpPosition', id: number) =>
    table === 'JumpPosition' ? route : getExcelData.call(game.JsonTool, table, id)) as never);
  player.servers.game.say('S2C_pushLimitLotteryInfo', {});
  await ask(player, 5, [owned(BRICKS)]);
  (game.PanelManager.curCtrl as DialogCtrl).getJumpPosition(route.id);
  expect(player.heard()).toContain(refusal);
  expect(player.panel).toBe('Dialog');
});

test('the player is not sent to a building that is still under construction', async () => {
  const player = await Player.blind();
  player.servers.game.act('pat', ({ role, now, send }) => {
    const house = role.buildings.find(({ building_id }) => building_id === KITCHEN);
    if (!house) return;
    Object.assign(house, { state: 1, build_time: now });
    send('S2C_PushBuildingInfo', { building_info: [house] });
  });
  await ask(player, 5, [owned(BRICKS)]);
  (game.PanelManager.curCtrl as DialogCtrl).getJumpPosition(KITCHEN);
  expect([player.panel, player.toasts()]).toEqual(['Dialog', ['You have not built this yet']]);
});

// ---- a price ----

const price = (functionParam: number) => ({
  data: {
    functionType: [1],
    functionParam: [functionParam],
    functionParam2: [0],
    functionParam3: [0],
    costType: [1, 2],
    costId: [102, BRICKS],
    costCount: [500, 30],
  },
  title: 'New land',
  show: 'It costs',
  TTS: 'New land,needs',
});

test('a price can be paid only if its conditions are met and nothing is missing', async () => {
  const player = await Player.blind({ coins: 800, items: { [BRICKS]: 12 } });
  const pay = vi.fn();
  await ask(player, 6, price(20), pay);
  expect(player.heard()).toBe(
    'New land,needs,500 Coins,30 Bricks,you have only 12 Bricks,Reach player level 20 first,Double tap to confirm, swipe up to go back',
  );
  await player.doubleTap();
  expect(player.heard()).toBe('Reach player level 20 first');
  await ask(player, 6, price(1), pay);
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Missing 18 Bricks: Reward from the order board,/);
  expect(player.toasts()).toContain('Not enough: Bricks');
  expect(pay).not.toHaveBeenCalled();
  player.servers.game.act('pat', ({ give }) => void give([{ kind: 2, id: BRICKS, count: 18 }]));
  await player.wait(10);
  await player.doubleTap();
  expect(pay).toHaveBeenCalledOnce();
});

test.each<[string, number, () => [type: DialogArgs[0], args: unknown]]>([
  ['a question', 2, () => [1, question]],
  ['a price', 2, () => [6, price(1)]],
  ['the question after a count', 3, () => [3, { data: owned(SMALL_GIFT) }]],
])('by ear: hasty double taps do not confirm %s, and play the sound of a refusal', async (_, taps, args) => {
  const player = await Player.blind({ coins: 800, items: { [BRICKS]: 30, [SMALL_GIFT]: 2 } });
  const yes = vi.fn();
  await ask(player, ...([...args(), yes] as never as DialogArgs));
  for (let i = 0; i < taps; i++) await player.fingers.doubleTap();
  expect([player.panel, player.played().at(-1), yes.mock.calls]).toEqual(['Dialog', 'refuse', []]);
  await player.doubleTap();
  expect(yes).toHaveBeenCalledOnce();
});

test('a tap on a thing in a price shows where to get it, in a box over the price', async () => {
  const player = await Player.sighted();
  await ask(player, 6, price(1), () => {});
  await player.tap('ConsumeBox.Bottom.List.1.Button_Item');
  expect(player.texts('GainBox')).toContain('Sold in the shops');
  await expect(player.tap('ConsumeBox.ConfirmButton')).rejects.toThrow('Shade covers it');
  await player.tap('GainBox.CloseGainButton');
  expect(player.texts('GainBox')).toEqual([]);
  expect(player.texts('ConsumeBox')).toContain('It costs');
});
