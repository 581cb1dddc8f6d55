import { expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import type { Image } from '../../../src/engine/index.ts';
import type { BountyTaskInfo, RewardInfo, S2C_BountyTaskResults } from '../../../src/net/proto.gen.ts';
import { GAIN, RISK, scorePercents } from '../../../src/rules/bounties.ts';
import { COINS } from '../../../src/rules/things.ts';
import { Player } from '../../harness/player.ts';
import { PANCAKES, SAND, SHRIMP, SWALLOW } from '../../harness/things.ts';
import { seqIds, toBounties } from './board.ts';

const POT_OF_TEA = 402028;
const STRAWBERRIES = 401026;

const BAMBOO = 1002;
const REED = 1006;
/** A grower and two runners. The first runner's skills help with wrong turns and good weather. */
const staff = { [BAMBOO]: 10, [SWALLOW]: 10, [REED]: 10 };

const RAIN = 1;
const WRONG_TURN = 2;
const GOOD_WEATHER = 1;

const event = (event_id: number, percent: number) => ({ event_id, event_probability: 100 * percent, event_value: 0 });
const free = { start_time: 0, cost_list: [{ type: 2, id: PANCAKES, count: 2 }] };
/** A task for one, and tasks for two. */
const forOne = { ...free, task_type: 1, task_id: 1 };
const forTwo = { ...free, task_type: 2, task_id: 101 };

const seconds = () => Math.round(game.ServerTimeManager.serverTime / 1000);
const begun = (ago: number): Partial<BountyTaskInfo> => ({
  ...forOne,
  start_time: seconds() - ago,
  refresh_time: 0,
  stationed_card_list: [{ card_id: BAMBOO, is_hire: false }],
});

/** Opens the first task by ear. */
async function open(player: Player): Promise<void> {
  for (const _ of ['the starts', 'how to play']) await player.swipe('right');
  await player.doubleTap();
}

async function toEntry(player: Player, words: RegExp): Promise<void> {
  player.heard();
  for (let i = 0; i < 20; i++) {
    await player.swipe('right');
    if (words.test(player.heard())) return;
  }
  throw new Error(`No entry says ${words}`);
}

test('by ear: the player can choose a crew, send it off, speed it up and collect its reward', async () => {
  const player = await Player.blind({ cards: staff, items: { [PANCAKES]: 2, [SAND]: 1000 } });
  await toBounties(player, forOne);
  expect(player.heard()).toMatch(/^1 star,The Lost Kite,/);
  await open(player);
  expect(player.heard()).toMatch(
    /^How to play\n1 star,The Lost Kite,.*,takes 2 Pancakes,you have 2,.*,double tap to have a look\nThe Lost Kite,1 star,takes 15 min/,
  );
  await toEntry(player, /^Crew,room for 1,nobody/);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Choose who goes,/);
  await toEntry(player, /^Little Swallow/);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Goes with them,Done choosing/);
  await player.swipe('up');
  await toEntry(player, /^Crew,room for 1,Little Swallow/);
  await toEntry(player, /^Set off/);
  await player.doubleTap();
  await player.doubleTap();
  expect(player.asked('C2S_BountyTaskStart')).toEqual({
    task_index: 1,
    card_list: [{ card_id: SWALLOW, hire_stationed: false }],
    seq_id: seqIds(player).bounties[0],
  });
  expect(game.CardManager.getCard(SWALLOW).bountyTaskId).toBe(1);
  await player.wait(3000);
  expect(player.heard()).toMatch(/\nOff they go\nThe Lost Kite,1 star,takes 15 minutes$/);
  await player.swipe('right');
  expect(player.heard()).toMatch(/^Back in 14 minutes 5\d seconds,double tap to speed it up$/);
  await player.swipe('up');
  expect(player.heard()).toMatch(
    /^1 star,The Lost Kite,.*,Back in 14 minutes 5\d seconds,on the road, double tap for more$/,
  );
  await player.doubleTap();
  await toEntry(player, /^Crew,room for 1,Little Swallow$/);
  await toEntry(player, /^Back in/);
  await player.doubleTap();
  await player.learnPrice();
  await player.doubleTap();
  await player.wait(5000);
  expect(player.panel).toBe('BountyOrder');
  await toEntry(player, /^See how it went/);
  await player.doubleTap();
  await toEntry(player, /^They bring home,/);
  // A break of the connection leaves the player there.
  player.servers.game.close();
  await player.wait(3000);
  await player.doubleTap();
  expect(player.panel).toBe('RewardDialog');
  await player.doubleTap();
  expect(player.heard()).toMatch(/\n\d stars?,.*,not started yet,/);
  expect(game.CardManager.getCard(SWALLOW).bountyTaskId).toBe(0);
});

test('finished tasks come first, then those on the way', async () => {
  const player = await Player.sighted({ cards: staff });
  await toBounties(player, forOne, begun(60), { ...forOne, task_id: 3 }, { ...begun(1000), task_id: 4 });
  const buttons = ['BtnReward', 'BtnIng', 'BtnCheck'];
  const shown = [0, 1, 2, 3].map((row) =>
    buttons.filter((button) => player.node(`OrderPlace.List_Order.${row}.${button}`).visible),
  );
  expect(shown).toEqual([['BtnReward'], ['BtnIng'], ['BtnCheck'], ['BtnCheck']]);
  const price = (row: number) => player.node(`OrderPlace.List_Order.${row}.BoxItem`).visible;
  expect([0, 1, 2, 3].map(price)).toEqual([false, false, true, true]);
  expect(player.texts('OrderPlace.List_Order.2').join()).toMatch(/The Lost Kite/);
  await player.wait(842_000);
  expect(player.node('OrderPlace.List_Order.1.BtnReward').visible).toBe(true);
});

test('a late reply to sending off one crew does not disturb the choice of another', async () => {
  const player = await Player.sighted({ cards: staff, items: { [PANCAKES]: 4 } });
  await toBounties(player, forOne, { ...forOne, task_id: 3 });
  const choose = async (task: number) => {
    await player.tap(`OrderPlace.List_Order.${task}.BtnCheck`);
    await player.tap('BountyDetail.CardBtn');
    await player.tap(`Card.List_Card.${task}.Button_List_Card`);
  };
  await choose(0);
  await player.tap('Card.ConfirmBtn');
  await player.tap('BountyDetail.SetOffBtn');
  player.servers.line.delay = 2000;
  await player.tap('TextBox.Confirm');
  await player.tap('BountyDetail.CloseButton');
  await choose(1);
  await player.wait(5000);
  expect(game.OrderManager.getBountyTaskTotalData().task_info_list[0]?.start_time).toBeGreaterThan(0);
  await player.tap('Card.ConfirmBtn');
  await player.tap('BountyDetail.SetOffBtn');
  expect(player.panel).toBe('Dialog');
});

test('by ear: the focus and the chosen crew are kept at midnight and after a late reward', async () => {
  const player = await Player.blind({ cards: staff });
  await toBounties(player, forTwo);
  await open(player);
  await toEntry(player, /^Crew,room for 2,nobody/);
  await player.doubleTap();
  await player.swipe('right');
  await player.doubleTap();
  await player.heardOut();
  const chosen = game.PanelManager.curCtrl?.getTTS();
  game.PanelManager.curCtrl?.renew();
  expect(await player.heardOut()).toEqual([]);
  expect([game.PanelManager.curCtrl?.getTTS(), chosen]).toEqual([chosen, expect.stringMatching(/,chosen,/)]);
  await player.change(({ reward }) => reward([{ kind: 1, id: COINS, count: 1 }]));
  expect(player.panel).toBe('RewardDialog');
  await player.heardOut();
  await player.doubleTap();
  expect(game.PanelManager.curCtrl?.getTTS()).toBe(chosen);
});

test('by ear: going back from the staff to a task, and from there to the list, returns to the same entries', async () => {
  const player = await Player.blind({ cards: staff });
  await toBounties(player);
  for (let i = 0; i < 2; i++) await player.swipe('right');
  const task = player.heard().split('\n').at(-1);
  await player.doubleTap();
  await toEntry(player, /^Swap/);
  await player.doubleTap();
  expect(player.panel).toBe('SelectCard');
  player.heard();
  await player.swipe('up');
  expect(player.heard()).toMatch(/^Swap/);
  await player.swipe('up');
  expect(player.heard()).toBe(task);
});

test('by ear: after using a Pot of Tea, the player hears how many starts are left', async () => {
  const player = await Player.blind({ items: { [POT_OF_TEA]: 2 } });
  await player.change(({ role }) => void Object.assign(role.bounties.starts, { task_count: 2 }));
  await toBounties(player);
  player.heard();
  // The double taps choose the tea, open its count, accept one, and confirm.
  for (let i = 0; i < 4; i++) await player.doubleTap();
  expect(player.asked('C2S_UseItem')).toEqual({ item_id: POT_OF_TEA, use_count: 1 });
  expect(player.heard()).toMatch(/\nTrips left: 3 of 4,[^\n]*$/);
});

test('a task asks for starts first, then for a crew, then for its price', async () => {
  const player = await Player.sighted({ cards: staff, items: {}, gems: 0 });
  const starts = (task_count: number) =>
    player.change(({ role }) => void Object.assign(role.bounties.starts, { task_count }));
  await starts(0);
  await toBounties(player, forOne);
  await player.tap('OrderPlace.List_Order.0.BtnCheck');
  await player.tap('BountyDetail.SetOffBtn');
  expect(player.toasts()).toEqual(['No trips left, and no Pot of Tea']);
  await player.change(({ give }) => void give([{ kind: 2, id: POT_OF_TEA, count: 1 }]));
  await player.tap('BountyDetail.SetOffBtn');
  expect(player.panel).toBe('Dialog');
  await player.tap('UseBox.ConfirmButton');
  await player.tap('TextBox.Confirm');
  expect(player.asked('C2S_UseItem')).toEqual({ item_id: POT_OF_TEA, use_count: 1 });

  await player.tap('BountyDetail.SetOffBtn');
  expect(player.toasts()).toContain('First choose who goes');
  expect(game.RookieManager.cursorList).toHaveLength(1);
  await player.wait(830);
  expect(game.RookieManager.cursorList).toHaveLength(0);

  await player.tap('BountyDetail.CardBtn');
  await player.tap('Card.List_Card.0.Button_List_Card');
  await player.tap('Card.ConfirmBtn');
  await player.tap('BountyDetail.SetOffBtn');
  expect(player.panel).toBe('CostDialog');
  await player.tap('Cost.BackButton');
  // The task is still open, with its crew.
  expect(player.node('BountyDetail.List_Card.0.Logo').visible).toBe(false);
});

test('with a full crew, by sight another choice replaces the first member, by ear it is refused', async () => {
  const sighted = await Player.sighted({ cards: staff });
  await toBounties(sighted, forTwo);
  await sighted.tap('OrderPlace.List_Order.0.BtnCheck');
  await sighted.tap('BountyDetail.CardBtn');
  for (const row of [0, 1, 2]) await sighted.tap(`Card.List_Card.${row}.Button_List_Card`);
  expect([0, 1, 2].map((row) => sighted.node(`Card.List_Card.${row}.Frame`).visible)).toEqual([false, true, true]);

  const blind = await Player.blind({ cards: staff });
  await toBounties(blind, forTwo);
  await open(blind);
  await toEntry(blind, /^Crew/);
  await blind.doubleTap();
  for (const name of [/^Old Bamboo/, /^Little Swallow/, /^Sister Reed/]) {
    await toEntry(blind, name);
    await blind.doubleTap();
  }
  expect(blind.heard()).toBe('The crew is complete');
});

test('the crew of a finished task cannot be changed', async () => {
  const player = await Player.sighted({ cards: staff });
  // No skill helps here, so the staff are in their usual order.
  await toBounties(player, { ...begun(890), event_list: [] });
  await player.tap('OrderPlace.List_Order.0.BtnIng');
  await player.wait(15_000);
  await player.tap('BountyDetail.CardBtn');
  await player.tap('Card.List_Card.1.Button_List_Card');
  expect([0, 1].map((row) => player.node(`Card.List_Card.${row}.Frame`).visible)).toEqual([true, false]);
  expect(player.toasts()).toEqual(['They are on the road already']);
});

test('trouble and good moments show how the crew changes their chances', async () => {
  const player = await Player.blind({ cards: staff });
  const event_list = [
    { event_type: RISK, event_info: [event(RAIN, 15), event(WRONG_TURN, 3)] },
    { event_type: GAIN, event_info: [event(GOOD_WEATHER, 98)] },
  ];
  await toBounties(player, { ...forOne, event_list });
  await open(player);
  await toEntry(player, /^Crew/);
  await player.doubleTap();
  await toEntry(player, /^Little Swallow,.*brings more here/);
  await player.doubleTap();
  const numbers = player.texts('Card.Attribute').filter((words) => words.includes('%'));
  expect(numbers.map((words) => words.replace(/<.*?>|&nbsp;| /g, ''))).toEqual(['15%-3%', '3%-3%', '20%+0%', '98%+2%']);
  await player.swipe('up');
  await toEntry(player, /^Good moments,Maybe,Good Weather,98 percent,with your crew it is certain/);
  await player.swipe('right');
  expect(player.heard()).toBe(
    'Trouble,Maybe,Rain,15 percent,your crew takes off 3 percent. Maybe,Wrong Turn,3 percent,your crew prevents it. ',
  );
});

test('staff whose skills help with the task are listed first', async () => {
  // Uncle Kite and Little Swallow have the same skills.
  const KITE = 1007;
  const player = await Player.sighted({ cards: { ...staff, [KITE]: 10 } });
  const event_list = [{ event_type: GAIN, event_info: [event(GOOD_WEATHER, 98)] }];
  await toBounties(player, { ...forOne, event_list });
  await player.tap('OrderPlace.List_Order.0.BtnCheck');
  await player.tap('BountyDetail.CardBtn');
  expect(player.texts('Card.List_Card').join()).toMatch(/Swallow.*Kite.*Bamboo.*Reed/);
});

const ABACUS = 1004;

test('by ear: a busy bookkeeper says so, without the advice to double tap', async () => {
  const player = await Player.blind({ cards: { [ABACUS]: 1 } });
  await player.change(({ role: { cards } }) => {
    for (const card of cards) card.stationed_building = 8;
  });
  player.heard();
  await player.openOver('SelectCard', 2, { index: 1, seqId: 1 });
  expect(player.heard()).toMatch(/Mister Abacus,swaps left: 3,busy right now,Swipe left or right to select,/);
});

test('a bookkeeper can swap a task, unless busy or out of swaps', async () => {
  const player = await Player.sighted({ cards: { [ABACUS]: 1 } });
  const used = (refresh_last: number, stationed_building: number) =>
    player.change(({ role: { cards } }) => {
      const card = cards.find(({ card_id }) => card_id === ABACUS);
      Object.assign(card as object, { refresh_last, stationed_building });
    });
  const exchange = async () => {
    await player.tap('OrderPlace.List_Order.0.BtnCheck');
    await player.tap('BountyDetail.GiveUpBtn');
    await player.tap('Box.SelectCardConfirmBtn');
  };
  await toBounties(player, forOne);
  const seq_id = seqIds(player).bounties[0];
  await exchange();
  expect(player.asked('C2S_BountyTaskRefresh')).toEqual({ task_index: 1, card_id: ABACUS, seq_id });
  expect([player.panel, player.toasts()]).toEqual(['BountyOrder', ['A new one is here']]);
  expect(player.node('BountyDetail').visible).toBe(false);
  player.sent();
  await used(3, 8);
  await exchange();
  expect(player.toasts()).toContain('Busy at work right now');
  await player.tap('Box.CloseButton');
  await player.tap('BountyDetail.CloseButton');
  await used(3, 0);
  await exchange();
  expect(player.toasts()).toContain('Mister Abacus has no swaps left');
  expect(player.sent()).toEqual([]);
});

test('by ear: a late swap leaves the focus on the task the player has moved to', async () => {
  const player = await Player.blind({ cards: { [ABACUS]: 1 } });
  await toBounties(player, forOne, { ...forOne, task_id: 3 });
  await open(player);
  await toEntry(player, /^Swap$/);
  await player.doubleTap();
  player.servers.line.delay = 1500;
  await player.doubleTap();
  for (const way of ['up', 'right'] as const) await player.swipe(way);
  const next = player.heard().split('\n').at(-1);
  await player.wait(3000);
  expect((await player.heardOut()).at(-1)).toBe('A new one is here');
  expect(game.PanelManager.curCtrl?.getTTS()).toBe(next);
});

test('by ear: touch exploration finds the entries of the list and of an open task', async () => {
  const player = await Player.blind({ cards: staff });
  await toBounties(player, forOne, begun(60));
  player.heard();
  // The task whose crew is away is listed first.
  await player.explore('OrderPlace.List_Order.1.Button_List_Item');
  expect(player.heard()).toMatch(/\n1 star,The Lost Kite,/);
  await player.doubleTap();
  player.heard();
  const places = ['State.ItemStateBtn', 'Reward', 'Attribute.Box_1.RiskValueBtn', 'CardBtn', 'SetOffBtn'];
  await player.explore(...places.map((place) => `BountyDetail.${place}`));
  const begins = ['takes ', 'Reward,', 'Trouble,', 'Crew,', 'Set off'];
  const heard = player.heard().split('\n');
  expect(begins.filter((begin) => !heard.some((line) => line.startsWith(begin)))).toEqual([]);
  await player.doubleTap();
  expect(player.heard()).toBe('First choose who goes');
});

test("a crew's scores give percentages of what a task asks for, or NaN if its row asks for none", () => {
  const table = { scoreRisk: 0.1, scoreChance: 0.2, scoreYield: 0.3 };
  const row = { riskBase: 80, riskMax: 100, chanceBase: 10, chanceMax: 40, yieldMax: 200 };
  const crew = [
    { score: 100, table },
    { score: 50, table },
  ];
  type Row = Parameters<typeof scorePercents>[0];
  expect(scorePercents(row as Row, crew)).toEqual({ curRisk: 65, curChance: 100, curYield: 22 });
  expect(scorePercents({} as Row, crew)).toEqual({ curRisk: Number.NaN, curChance: Number.NaN, curYield: Number.NaN });
});

// ---- the result of a task ----

/** Opens the bounties with a single finished task that has this result. */
async function finished(
  player: Player,
  outcome: Partial<S2C_BountyTaskResults>,
  extra: Partial<RewardInfo> = {},
  seq_id = 1001,
) {
  const reward = { reward_currency: [], reward_item: [], reward_sub_attributes: [] };
  const task = { ...begun(1000), task_id: 2, seq_id, extra_reward: { ...reward, ...extra } };
  const result = { task_index: 1, seq_id, final_event_list: [], event_affect_list: [], chance_library_id: 0 };
  await player.change(({ role }) => {
    role.bounties.results = [{ ...result, ...outcome, task_reward: { ...reward, ...outcome.task_reward } }];
  });
  await toBounties(player, task);
}

test('the same task always tells the same story', async () => {
  const risks = { event_type: RISK, event_info: [{ ...event(RAIN, 15), event_value: 2000 }] };
  const player = await Player.blind();
  await finished(player, { final_event_list: [risks] });
  await open(player);
  const third = game.StringUtil.getString('Text', 74612);
  const words = `Trouble on the way,On the way: Rain. ${third},Nobody knew what to do. It cost part of the reward: 20%.`;
  expect(player.heard()).toContain(`${words},swipe for more`);
  expect(player.texts('OrderReward.ContentPanel').join()).toContain(third);
});

// The task itself promises four peaches, and eleven are extra.
test.each([
  [15, undefined],
  [12, 'arrow_down'],
  [16, 'arrow_up'],
])('a reward of %i is compared with the 15 promised', async (item_count, mark) => {
  const player = await Player.sighted();
  const reward_item = [
    { item_id: SHRIMP, item_count },
    { item_id: STRAWBERRIES, item_count: 1 },
  ];
  const task_reward = { reward_currency: [], reward_item, reward_sub_attributes: [] };
  await finished(player, { task_reward }, { reward_item: [{ item_id: SHRIMP, item_count: 11 }] });
  await player.tap('OrderPlace.List_Order.0.BtnReward');
  const marks = [0, 1].map((row) => {
    const { visible, skin } = player.node<Image>(`OrderReward.ListReward.List.${row}.Logo`);
    return visible ? /(\w+)\.png$/.exec(skin)?.[1] : undefined;
  });
  expect(marks).toEqual([mark, 'not_promised']);
  // The town's meadow is drawn behind them.
  const drawn = player.node('OrderReward').nodes.map(({ name }) => name);
  expect(drawn.indexOf('Town')).toBeLessThan(drawn.indexOf('ListReward'));
  await player.tap('OrderReward.ListReward.List.0.Button_Item_Click');
  expect(player.panel).toBe('Dialog');
  await player.tap('GainBox.CloseGainButton');
  expect(player.texts('OrderReward')).toContain('A quiet trip');
});

test('the result of one task is not shown for the next, even if it was requested several times', async () => {
  const player = await Player.sighted();
  await finished(player, { chance_library_id: 1 });
  for (const _ of ['a tap', 'another one']) game.SenderService.C2S_BountyTaskResults({ task_index: 1 });
  await player.tap('OrderPlace.List_Order.0.BtnReward');
  expect(player.texts('OrderReward.ContentPanel')).toContain('A lucky find');
  await player.tap('OrderReward.CityBtn');
  await finished(player, {}, {}, 1002);
  await player.wait(500);
  await player.tap('OrderPlace.List_Order.0.BtnReward');
  expect(player.texts('OrderReward.ContentPanel')).toContain('A quiet trip');
});

test.each([
  ['the next task', ['up', 'right', 'right']],
  ['an entry before the tasks', ['up', 'left']],
] as const)('by ear: a late reward leaves the focus on %s if the player has moved there', async (_, ways) => {
  const player = await Player.blind();
  const reward_currency = [{ currency_id: COINS, currency_count: 5 }];
  await finished(player, { task_reward: { reward_currency, reward_item: [], reward_sub_attributes: [] } });
  await open(player);
  player.servers.line.delay = 1500;
  await toEntry(player, /^They bring home,/);
  await player.doubleTap();
  for (const way of ways) await player.swipe(way);
  const next = game.PanelManager.curCtrl?.getTTS();
  await player.wait(4000);
  expect(player.panel).toBe('RewardDialog');
  await player.heardOut();
  await player.doubleTap();
  expect(game.PanelManager.curCtrl?.getTTS()).toBe(next);
});

test('by ear: an open task that runs out is replaced, and the new one is read', async () => {
  const player = await Player.blind();
  await toBounties(player, { ...forOne, refresh_time: seconds() + 60 });
  await open(player);
  player.heard();
  await player.wait(63_000);
  expect(player.heard()).toMatch(/This bounty is gone, a new one is here\n\d stars?,/);
});

test('by ear: an open task announces that its crew is back, and a double tap tells how it went', async () => {
  const player = await Player.blind({ cards: staff });
  const stationed_card_list = [{ card_id: 1002, is_hire: false }];
  await toBounties(player, { ...forOne, start_time: seconds() - 870, refresh_time: 0, stationed_card_list });
  await open(player);
  await player.wait(20_000);
  player.heard();
  await player.wait(15_000);
  expect(player.heard()).toMatch(/^They are back home/);
  await player.doubleTap();
  expect(player.sent()).toContain('C2S_BountyTaskResults');
  const story = player.heard().split('\n').at(-1);
  await player.doubleTap();
  expect(player.heard()).toBe(story);
});

test('by ear: if a task was replaced after it was read, a double tap opens the new one', async () => {
  const player = await Player.blind();
  await toBounties(player, { ...forOne, refresh_time: seconds() + 20 });
  for (let i = 0; i < 2; i++) await player.swipe('right');
  await player.wait(23_000);
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toMatch(/,\d stars?,takes 15 minutes,replaced in 3 hours/);
});

test('a crew chosen for one task does not set off for the one that replaces it', async () => {
  const player = await Player.sighted({ cards: staff, items: { [PANCAKES]: 9 } });
  await toBounties(player, { ...forOne, refresh_time: seconds() + 60 });
  await player.tap('OrderPlace.List_Order.0.BtnCheck');
  await player.tap('BountyDetail.CardBtn');
  await player.tap('Card.List_Card.0.Button_List_Card');
  await player.tap('Card.ConfirmBtn');
  await player.tap('BountyDetail.SetOffBtn');
  await player.wait(63_000);
  player.sent();
  await player.tap('TextBox.Confirm');
  expect([player.sent(), player.toasts()]).toEqual([[], ['This bounty is gone, a new one is here']]);
});
