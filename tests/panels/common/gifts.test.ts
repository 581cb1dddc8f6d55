import { describe, expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import type { PanelControl } from '../../../src/core/PanelControl.ts';
import { type List, stage } from '../../../src/engine/index.ts';
import type { ItemRecord } from '../../../src/managers/items/ItemManager.ts';
import { GIFT_CARD } from '../../../src/rules/packs.ts';
import { COINS, currency, GEMS } from '../../../src/rules/things.ts';
import { Player } from '../../harness/player.ts';
import { BRICKS, MARKET_BASKET, PICNIC_BASKET, RICE_BOWL, SAND, SMALL_GIFT } from '../../harness/things.ts';

const reward = {
  reward_currency: [
    { currency_id: COINS, currency_count: 50 },
    { currency_id: COINS, currency_count: 70 },
  ],
  reward_item: [
    { item_id: SAND, item_count: 3600 },
    { item_id: BRICKS, item_count: 2 },
  ],
  reward_sub_attributes: [],
};

test("by ear: a reward adds up equal things, and swipes to the left, right or down don't close it", async () => {
  const player = await Player.blind();
  await player.openOver('RewardDialog', reward);
  expect(player.heard()).toBe('You received,120 Coins,1 hour of Hourglass Sand,2 Bricks,Double tap to close');
  for (const way of ['left', 'right', 'down'] as const) await player.swipe(way);
  expect(player.panel).toBe('RewardDialog');
  await player.doubleTap();
  expect(player.panel).toBe('MainUI');
});

describe.each([
  ['RewardDialog', 'RewardBox.Bg', 'MainUI', reward],
  ['FunctionOpen', 'FunctionOpen.Bottom.BackButton', 'MainUI', 1, 6],
  ['ErrorDialog', 'TextBox.ConfirmButton', 'Load', 6],
] as const)('%s, which opens by itself,', (panel, button, next, ...args) => {
  const come = (player: Player) => player.openOver(panel, ...(args as never[]));

  test.each(['swipe', 'double tap'])('is not closed by a hasty %s before the player has heard it', async (gesture) => {
    const player = await Player.blind();
    await come(player);
    player.heard();
    await (gesture === 'swipe' ? player.fingers.swipe('up') : player.fingers.doubleTap());
    expect([player.panel, player.heard()]).toEqual([panel, '']);
    await player.fingers.doubleTap();
    await player.fingers.doubleTap();
    expect(player.panel).toBe(next);
  });

  test('is not closed by a tap that was meant for the panel below', async () => {
    const player = await Player.sighted();
    await come(player);
    // By then its own sound is over.
    await player.wait(640);
    player.played();
    await player.fingers.tap(player.node(button));
    expect([player.panel, player.played()]).toEqual([panel, []]);
    await player.tap(button);
    expect(player.panel).toBe(next);
  });
});

test('a tap beside a reward that has only just opened neither closes it nor makes a sound', async () => {
  const player = await Player.sighted();
  await player.openOver('RewardDialog', reward);
  await player.wait(640);
  player.played();
  const tap = () => player.fingers.longPress(50, { x: 20, y: 700 });
  await tap();
  expect([player.panel, player.played()]).toEqual(['RewardDialog', []]);
  await tap();
  expect([player.panel, player.played()]).toEqual(['MainUI', ['close']]);
});

test('by ear: rewards that arrive during a locked text wait for it and for what it leads to, and are read together', async () => {
  const player = await Player.blind();
  await player.openOver('Setting');
  const panel = game.PanelManager.curCtrl as PanelControl;
  game.TTSManager.lockTTS('This is done', () => panel.onClick({ name: 'BackButton' }));
  for (const note of [1, 2]) player.servers.game.say('S2C_PushReward', { reward_info: reward, note });
  await player.wait(5000);
  expect([player.panel, player.heard()]).toEqual(['RewardDialog', expect.stringMatching(/\nYou received,240 Coins,/)]);
  await player.doubleTap();
  expect(player.panel).toBe('MainUI');
});

test('by ear: a staff card that was paid for is introduced, even if other rewards came before it', async () => {
  const player = await Player.blind({ cards: { [GIFT_CARD]: 1 } });
  await player.openOver('Dialog', 1, ['', 'Really?']);
  for (const card_id of [0, GIFT_CARD])
    player.servers.game.say('S2C_PushReward', { reward_info: reward, note: card_id + 1, card_id });
  await player.wait(1000);
  await player.swipe('up');
  await player.wait(9000);
  expect([player.panel, player.heard()]).toEqual(['RewardDialog', expect.stringContaining('You received,120 Coins,')]);
  await player.doubleTap();
  await player.wait(1000);
  expect(player.panel).toBe('CardInfo');
});

test('by ear: a reward that opened while the player was in another window is read before it can be closed', async () => {
  const player = await Player.blind();
  stage.raise('blur');
  await player.openOver('RewardDialog', reward);
  await player.wait(60_000);
  stage.raise('focus');
  player.heard();
  await player.fingers.doubleTap();
  expect([player.panel, player.heard()]).toEqual(['RewardDialog', expect.stringMatching(/^You received/)]);
});

test('by sight: a reward lists each gain separately, and a tap on one shows its details', async () => {
  const player = await Player.sighted();
  await player.openOver('RewardDialog', reward);
  expect(player.texts('RewardBox.Bg.List_1')).toEqual(['50', '70', '1h', '2']);
  await player.tap('RewardBox.Bg.List_1.2.Button_List_1');
  expect(player.texts('GainBox')).toContain('Hourglass Sand');
  await player.tap('GainBox.CloseGainButton');
  expect(player.texts('RewardBox.Bg.List_1')).toEqual(['50', '70', '1h', '2']);
  await player.tap('RewardBox.Bg');
  expect(player.panel).toBe('MainUI');
});

test('more rewards than the screen holds can be scrolled', async () => {
  const player = await Player.sighted();
  const reward_item = Array.from({ length: 40 }, (_, i) => ({ item_id: BRICKS, item_count: i + 1 }));
  await player.openOver('RewardDialog', { ...reward, reward_item });
  const { height } = player.node('RewardBox');
  expect(height).toBeLessThan(1400);
  const list = player.node<List>('RewardBox.Bg.List_1');
  list.scrollTo(41);
  expect(player.texts('RewardBox.Bg.List_1')).toContain('40');
});

const basket = () => game.ItemManager.getItem(MARKET_BASKET) as ItemRecord;

test('by ear: a gift to choose from begins with its first option', async () => {
  const player = await Player.blind();
  await player.openOver('SelectDialog', basket(), 1);
  expect(player.heard()).toMatch(/^Choose your gifts, .*,3 Honey,not chosen,/);
});

test('by sight: in a gift to choose from, one choice too many replaces the first, and the bag shows what was taken', async () => {
  const player = await Player.sighted();
  await player.openOver('Dialog', 3, { data: basket(), isTwoConfirm: false, count: 2 });
  await player.tap('UseBox.ConfirmButton');
  // Two baskets are opened, with three of each thing.
  expect(player.texts('SelectDialog.List.0')).toContain('6');
  await player.tap('SelectDialog.ConfirmBtn');
  expect(player.toasts()).toContain('Choose 2 more');
  for (const row of [0, 1, 2]) await player.tap(`SelectDialog.List.${row}.SelectBtn`);
  await player.tap('SelectDialog.ConfirmBtn');
  expect(player.panel).toBe('Dialog_2');
  expect(player.texts('TextBox')[1]).toMatch(/Fish.*Strawberry/);
  expect(player.sent()).toEqual([]);
  await player.tap('TextBox.Confirm');
  expect(player.asked('C2S_ChooseItem')).toEqual({
    item_id: MARKET_BASKET,
    use_count: 2,
    items: [{ item_id: 401021 }, { item_id: 401026 }],
  });
  expect(player.panel).toBe('Backpack');
  expect(player.toasts().filter((words) => words.endsWith('+6'))).toHaveLength(2);
  expect(game.ItemManager.getItem(401021)?.count).toBe(18);
});

test('by ear: the options of a gift say whether they are chosen, and the reward is read before the bag opens', async () => {
  const player = await Player.blind();
  await player.openOver('SelectDialog', basket(), 1);
  player.heard();
  await player.swipe('right');
  expect(player.heard()).toBe(
    '3 Fish,not chosen,2 still to choose,The kitchens of the town cook with it.,Double tap to choose or undo',
  );
  await player.doubleTap();
  expect(player.heard()).toBe('You chose Fish,Chosen: 3 Fish,1 still to choose');
  await player.doubleTap();
  expect(player.heard()).toBe('You put back Fish,Nothing is chosen,2 still to choose');
  await player.doubleTap();
  await player.swipe('right');
  await player.doubleTap();
  expect(player.heard()).toContain('0 still to choose,Go to the last entry to take them');
  await player.swipe('right');
  await player.swipe('right');
  await player.doubleTap();
  expect(player.heard()).toContain('Open the gift and take Fish, Strawberry?');
  await player.doubleTap();
  expect(player.panel).toBe('RewardDialog');
  expect(player.heard()).toContain('You received,3 Fish,3 Strawberries');
  await player.doubleTap();
  expect(player.panel).toBe('Backpack');
});

test('a choice that needs no question is sent at once, and only once', async () => {
  const player = await Player.sighted({ items: { [PICNIC_BASKET]: 2 } });
  await player.openOver('SelectDialog', game.ItemManager.getItem(PICNIC_BASKET) as ItemRecord, 1);
  await player.tap('SelectDialog.List.0.SelectBtn');
  const answer = player.servers.game.hold('S2C_PushReward');
  await player.tap('SelectDialog.ConfirmBtn');
  await player.tap('SelectDialog.ConfirmBtn');
  expect(player.sent()).toEqual(['C2S_ChooseItem']);
  answer();
  await player.wait(0);
  expect(player.panel).toBe('Backpack');
});

test('if another reward opens while a gift is being opened, closing it leads back to the bag', async () => {
  const player = await Player.sighted({ items: { [PICNIC_BASKET]: 2 } });
  await player.openOver('SelectDialog', game.ItemManager.getItem(PICNIC_BASKET) as ItemRecord, 1);
  await player.tap('SelectDialog.List.0.SelectBtn');
  player.servers.game.hold('S2C_PushReward');
  await player.tap('SelectDialog.ConfirmBtn');
  await player.openOver('RewardDialog', reward);
  game.PanelManager.closePanelAndOpenParent('RewardDialog');
  expect(player.panel).toBe('Backpack');
});

test('gems that arrive during a choice do not end it', async () => {
  const player = await Player.sighted();
  await player.openOver('SelectDialog', basket(), 1);
  await player.tap('SelectDialog.List.0.SelectBtn');
  await player.change(({ reward }) => reward(currency(GEMS, 60)));
  expect([player.panel, player.toasts()]).toEqual(['SelectDialog', [expect.stringContaining('+60')]]);
  expect(player.texts('SelectDialog')).toContain("Chosen: <font color='#56c356'>1</font>/2");
});

test('by ear: a choice for which the warehouse has no room is refused', async () => {
  const player = await Player.blind({ items: { [PICNIC_BASKET]: 1, [RICE_BOWL]: 500 } });
  await player.openOver('SelectDialog', game.ItemManager.getItem(PICNIC_BASKET) as ItemRecord, 1);
  await player.doubleTap();
  await player.swipe('left');
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toBe('The warehouse is full. Make room first.');
  expect(player.sent()).toEqual([]);
});

test('going back from the choice returns to the count, and both start again', async () => {
  const player = await Player.sighted();
  await player.openOver('Dialog', 3, { data: basket(), isTwoConfirm: false });
  await player.tap('UseBox.Number.MaxButton');
  await player.tap('UseBox.ConfirmButton');
  await player.tap('SelectDialog.List.0.SelectBtn');
  await player.tap('SelectDialog.BackButton');
  expect(player.texts('UseBox.Number')[0]).toBe('1/4');
  await player.tap('UseBox.ConfirmButton');
  expect(player.texts('SelectDialog')).toContain("Chosen: <font color='#56c356'>0</font>/2");
});

test('the list of what a gift may contain shows no chances', async () => {
  const player = await Player.sighted();
  await player.openOver('ContainDialog', SMALL_GIFT);
  expect(player.texts('Main.List')).toEqual(['100', 'Coins', '2', 'Bowl of Rice', '2', 'Pancakes', '2', 'Custard']);
  await player.wait(700);
  await player.tap('BackButton');
  expect(player.panel).toBe('MainUI');
});
