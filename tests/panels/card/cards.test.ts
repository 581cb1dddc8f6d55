import { expect, test } from 'vitest';
import { addCard } from '../../../server/features/cards.ts';
import { game } from '../../../src/core/game.ts';
import type { List } from '../../../src/engine/index.ts';
import type { BuildingInfoMessage, CardInfoMessage } from '../../../src/net/proto.gen.ts';
import { Player } from '../../harness/player.ts';
import { CHESTNUT, INVITATIONS, MEDALS, PLUM } from '../../harness/things.ts';
import '../../harness/exact.ts';

const PINS = 107006;

/** A player with two staff cards, who has got far enough to invite the next four. */
const team = { level: 6, task: 1000024, cards: { [PLUM]: 1, [CHESTNUT]: 3 } };

/** Changes a card on the server, which sends it to the player. */
async function change(player: Player, fields: Partial<CardInfoMessage>, id = PLUM): Promise<void> {
  await player.change(({ role }) => {
    Object.assign(role.cards.find(({ card_id }) => card_id === id) as CardInfoMessage, fields);
  });
  player.heard();
}

const lines = (player: Player) => player.heard().split('\n');
/** The names in the list; each follows the icon of its trade. */
const names = (player: Player) =>
  player.texts('List.List_2').flatMap((text) => (text.startsWith('<img') ? text.split('> ').slice(1) : []));

// ---- the list ----

test('by sight, the player sorts and filters the list, and it is still the same after opening a card', async () => {
  const player = await Player.sighted(team);
  await player.openOver('CardList');
  expect(names(player).slice(0, 3)).toEqual(['Chestnut', 'Auntie Plum', 'Little Swallow']);
  expect(player.texts('List.List_2.2.Card')).toHaveLength(1);
  await player.tap('List.Box_2.SelectBtn_2');
  expect(names(player)[0]).toBe('Little Swallow');
  await player.tap('List.Box_1.SelectBtn_1');
  expect(player.node('List.Box_2.Image').visible).toBe(false);
  await change(player, { star_level: 2 });
  await player.tap('List_1.2.Button_List_1');
  expect(names(player)).toEqual(['Auntie Plum', 'Chestnut']);
  await player.tap('List.List_2.1.Button_List_2');
  expect(player.texts('Title')).toEqual(['Chestnut']);
  await player.tap('BackButton');
  expect([player.node('List.Box_1.Image').visible, ...names(player)]).toEqual([true, 'Auntie Plum', 'Chestnut']);
  await player.tap('List.Box_1.SelectBtn_1');
  expect(names(player)).toContain('Little Swallow');
  await player.tap('List.List_2.2.Button_List_2');
  await player.tap('BackButton');
  expect(player.node<List>('List.List_2').scrollY).toBe(0);
});

test('by ear, a card first says the value that the list is sorted by, and going back returns to the same card', async () => {
  const player = await Player.blind({ ...team, items: {} });
  await player.openOver('CardList', ...[]);
  expect(player.heard()).toBe('Staff by score');
  await player.swipe('right');
  await player.doubleTap();
  await player.swipe('right');
  await player.swipe('right');
  expect(lines(player)).toEqual([
    'Staff by level',
    'Chestnut,a story brings a reward,level 3,score 230,stars 0,Runner,quality SR，new',
    'Auntie Plum,level 1,score 110,stars 0,Cook,quality R',
    'Little Swallow,not on your team yet,Runner,quality R',
  ]);
  await player.doubleTap();
  expect(player.heard()).toBe('About Little Swallow');
  await player.explore('List_1.2.Button_List_1');
  expect([lines(player).at(-1), player.played().at(-1)]).toEqual(['Stories come once they join your team', 'refuse']);
  await player.swipe('up');
  expect(lines(player).at(-1)).toMatch(/^Little Swallow,not on your team yet/);
  await player.explore('List_1.2.Button_List_1');
  expect(lines(player).at(-1)).toBe('Staff by stars');
  await player.explore('QueryBtn', 'List.List_2.3.Button_List_2');
  // On its way the finger passes a filter and other cards.
  const found = lines(player);
  expect([found, found.at(-1)]).toEqual([
    expect.arrayContaining(['How to play']),
    expect.stringMatching(/^Old Bamboo/),
  ]);
});

test('by ear, the player filters the list, and going back leads to the card and then to the filter', async () => {
  const player = await Player.blind({ ...team, items: {} });
  await player.openOver('CardList', ...[]);
  const turnTo = async (words: string) => {
    while (!player.heard().startsWith(words)) await player.swipe('right');
  };
  await turnTo('Only those on your team');
  await player.doubleTap();
  await player.swipe('left');
  expect(lines(player)).toEqual([expect.stringMatching(/^Chestnut/), expect.stringMatching(/^Auntie Plum/)]);
  await player.doubleTap();
  await player.swipe('up');
  expect([player.panel, player.heard()]).toEqual(['CardList', expect.stringMatching(/\nAuntie Plum,[^\n]*$/)]);
  await player.swipe('up');
  expect(player.heard()).toBe('Only those on your team,chosen,double tap for all');
  await player.doubleTap();
  await player.swipe('left');
  expect(lines(player)[1]).toMatch(/,not on your team yet,/);
});

test('by ear, going back returns to the same card, even if it has moved in the list', async () => {
  const player = await Player.blind(team);
  await player.openOver('CardList', ...[]);
  await player.doubleTap();
  for (let i = 0; i < 2; i++) await player.swipe('right');
  await player.doubleTap();
  expect(lines(player).at(-1)).toBe('About Little Swallow');
  player.servers.game.act('pat', ({ role }) => addCard(role, 1003));
  await change(player, { level: 9 }, 1003);
  await player.swipe('up');
  expect([lines(player).at(-1), player.panel]).toEqual([
    expect.stringMatching(/^Little Swallow,.*level 9/),
    'CardList',
  ]);
});

// ---- medals ----

test('medals first fill the current level of a card, and then count towards the next one', async () => {
  const player = await Player.blind({ ...team, items: { [MEDALS]: 10 } });
  await change(player, { exp: 2 });
  await player.openOver('CardInfo', 0, 0, 1);
  await player.doubleTap();
  await player.swipe('right');
  await player.doubleTap();
  expect(lines(player).at(-1)).toMatch(/^Give 2 Training Medals, you have 10,Swipe/);
  await player.swipe('right');
  await player.swipe('left');
  await player.swipe('left');
  expect(lines(player)).toEqual(['Maximum value reached', '1 chosen', 'Minimum value reached']);
  game.WebSocketManager.tempClose();
  await player.wait(5000);
  expect(player.texts('Experience.Quantity')).toContain('1/2');
  await player.swipe('right', 2);
  await player.doubleTap();
  expect(player.asked('C2S_CardUpLevel')).toEqual({ card_id: PLUM, cost_item_id: MEDALS, cost_item_count: 2 });
  expect(lines(player).at(-1)).toMatch(/^now level 2,Give 8 Training Medals, you have 8,/);
  expect(player.toasts()).toContain('Going up a level!');
  await player.doubleTap();
  expect(player.heard()).toBe('Experience gained,now level 2');
  expect(player.toasts()).toContain('Experience gained');
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Missing 1 Training Medal: /);
  expect(player.toasts()).toContain('Not enough: Training Medal');
});

test('a new level names the skill that it brings, and a locked one says what is missing', async () => {
  const player = await Player.sighted({ ...team, level: 5, cards: { [PLUM]: 9 }, items: { [MEDALS]: 500 } });
  await player.openOver('CardInfo', 0, 1, 0);
  expect(player.texts('Info.Box_1')).toContain('0/87');
  await player.tap('Info.Box_1.UpgradeBtn');
  await player.tap('Experience.Quantity.MinButton');
  expect(player.texts('Experience')).toEqual(expect.arrayContaining(['1/87']));
  await player.tap('Experience.Quantity.MaxButton');
  await player.tap('Experience.ConfirmBtn');
  expect(player.toasts()).toContain('New skill: Quick Hands 2');
  expect(player.node('Experience').visible).toBe(false);
  expect(player.texts('Info.Box_1')).toEqual(expect.arrayContaining(['Level 10', '0/100']));
  await player.tap('Info.Box_1.UpgradeBtn');
  expect(player.toasts()).toContain('Reach player level 6');
  await change(player, { level: 100, exp: 103_899, star_level: 30 });
  await player.tap('List_1.0.Button_List_1');
  expect(player.texts('Info.Box_1')).toContain('-/-');
  player.servers.game.act('pat', ({ role }) => {
    role.info.level = 60;
  });
  await player.tap('Info.Box_1.UpgradeBtn');
  expect(player.toasts()).toContain('This is the highest level');
});

// ---- stars ----

test('by sight, the player sees what a star changes, a celebration, and then the next star', async () => {
  const player = await Player.sighted({ ...team, cards: { [PLUM]: 10 }, items: { [PINS]: 5 } });
  await change(player, { star_level: 5 });
  await player.openOver('CardInfo', 0, 1, 0);
  await player.tap('Info.Box_1.StarBtn');
  const side = (box: number) => player.texts(`UpStar.Box_${box}`);
  expect(side(1)).toEqual(['Score', '350', 'Highest level', '10', 'Full Pot', 'Novice']);
  expect(side(2)).toEqual(['Score', '380', 'Highest level', '30', 'Full Pot 2', 'Bronze']);
  const answer = player.servers.game.hold('S2C_CardUpStarLevel');
  await player.tap('UpStar.UpStarBtn');
  await player.wait(300);
  await player.tap('UpStar.UpStarBtn');
  expect(player.played().at(-1)).toBe('refuse');
  answer();
  await player.wait(0);
  expect([player.panel, player.sent()]).toEqual(['StarUp', ['C2S_CardUpStarLevel']]);
  expect(player.texts()).toEqual(expect.arrayContaining(['350', '380', 'Novice', 'Bronze', 'Makes 10% more']));
  await player.wait(3000);
  expect(player.panel).toBe('CardInfo');
  expect(side(2)).toEqual(['Score', '410', 'Full Pot 2']);
  await player.tap('UpStar.Box_2.List.1.SkillBtn');
  expect(player.texts('SkillDescBox').at(-1)).toMatch(/Makes 10% more$/);
});

test('by ear, the player hears what a star costs and brings, and then the score gained', async () => {
  const player = await Player.blind({ ...team, cards: { [PLUM]: 10 }, items: { [PINS]: 2 } });
  await change(player, { star_level: 5 });
  await player.openOver('CardInfo', 0, 1, 0);
  await player.doubleTap();
  await player.swipe('right');
  await player.swipe('right');
  await player.doubleTap();
  expect(lines(player).at(-1)).toBe(
    'Confirm to use this item?,2 Star Pins,It leads to Bronze, 6 stars,It brings,levels up to 30,score up 30,' +
      'skill Full Pot, Makes 5% more, then Full Pot 2, Makes 10% more,Double tap for the star, swipe up to go back',
  );
  player.sent();
  await player.doubleTap();
  expect(player.sent()).toEqual([]);
  // A lost connection does not close the question.
  game.WebSocketManager.tempClose();
  await player.wait(5000);
  await player.doubleTap();
  expect(player.heard()).toBe('Bronze, 6 stars!,score 380, up 30');
  await player.wait(3000);
  expect(player.heard()).toMatch(/^Confirm to use this item\?,3 Star Pins,you have 0,It leads to Bronze, 7 stars/);
  await player.wait(1000);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Missing 3 Star Pins: /);
  await player.swipe('up');
  expect(player.heard()).toBe('Next star,stage Bronze,stars 6,double tap to hear what it takes');
});

test.each([
  [10, 5, 'Raise Auntie Plum to 6 stars first'],
  [100, 30, 'This is the highest level'],
])('by ear, a card at level %i with %i stars says why it cannot train', async (level, star_level, words) => {
  const player = await Player.blind({ ...team, level: 60 });
  await change(player, { level, star_level });
  await player.openOver('CardInfo', 0, 1, 0);
  await player.doubleTap();
  await player.swipe('right');
  expect(lines(player).at(-1)).toBe(`Practice,level ${level},${words}`);
});

test.each([
  [29, 90, 'Confirm to use this item?,10 Star Pins,you have 0,It leads to Legend, 30 stars,It brings,score up 30,'],
  [
    11,
    10,
    'Confirm to use this item?,4 Star Pins,you have 0,Raise Auntie Plum to level 30 first,It leads to Silver, 12 stars,',
  ],
  [30, 90, 'You have all stars,there is nothing more to reach'],
])('by ear, a card with %i stars at level %i says what its next star takes', async (star_level, level, words) => {
  const player = await Player.blind({ ...team, cards: { [PLUM]: level } });
  await change(player, { star_level });
  await player.openOver('CardInfo', 0, 1, 0);
  await player.doubleTap();
  await player.swipe('right');
  await player.swipe('right');
  player.played();
  await player.doubleTap();
  expect(lines(player).at(-1)?.startsWith(words)).toBe(true);
  expect(player.played().includes('refuse')).toBe(star_level === 30);
});

test('a new star raises the yield of the production line on which the card works', async () => {
  const player = await Player.sighted({ ...team, cards: { [PLUM]: 10 }, items: { [PINS]: 2 } });
  await player.change(({ role, send }) => {
    const kitchen = role.buildings.find(({ building_id }) => building_id === 1008) as BuildingInfoMessage;
    const stationed_card_list = [{ card_id: PLUM, is_hire: false }];
    kitchen.produce_line = [{ produce_line_id: 100801, stationed_card_list, produce_queue: [] } as never];
    Object.assign(role.cards[0] as CardInfoMessage, { star_level: 5, stationed_building: kitchen.building_seq_id });
    send('S2C_PushBuildingInfo', { building_info: [kitchen] });
  });
  const line = () => game.SceneManager.getBuildingDataById(1008)?.productionLine[0];
  expect(line()).toMatchObject({ cardSpeedUpPer: 0.08, yieldPercentage: 0.05 });
  game.SenderService.C2S_CardUpStarLevel({ card_id: PLUM });
  await player.wait(0);
  expect(line()).toMatchObject({ cardSpeedUpPer: 0.08, yieldPercentage: 0.1 });
});

// ---- somebody new ----

test('a new staff card is welcomed, and then the next one to invite comes up', async () => {
  const player = await Player.sighted({ ...team, cards: { [PLUM]: 1 }, items: { [INVITATIONS]: 6 } });
  await player.openOver('CardList');
  await player.tap('List.Box_2.SelectBtn_2');
  expect(names(player).slice(0, 3)).toEqual(['Chestnut', 'Little Swallow', 'Old Bamboo']);
  await player.tap('List.List_2.1.Button_List_2');
  expect(player.texts('Info.Box_2.List_Condition').at(-1)).toMatch(/×3/);
  await player.tap('Info.Box_2.RecruitBtn');
  expect(player.texts('Gain')).toEqual(
    expect.arrayContaining(['Little Swallow', 'Runner', 'Tap anywhere to continue']),
  );
  await player.wait(500);
  expect(player.played()).toContain('swallow_cheer');
  await player.tap('Gain.CloseBtn');
  expect(player.texts('Title')).toEqual(['Old Bamboo']);
  await player.tap('Info.Box_2.RecruitBtn');
  await player.tap('Gain.CloseBtn');
  expect(player.texts('Title')).toEqual(['Mister Abacus']);
  await player.tap('Info.Page_1');
  const who = () => [...player.texts('Title'), !!player.node('Info.Box_2.RecruitBtn').child('RedPoint')?.visible];
  expect(who()).toEqual(['Chestnut', true]);
  await player.fingers.drag({ x: 560, y: 400 }, { x: 300, y: 400 });
  expect(who()).toEqual(['Lady Osmanthus', false]);
  await player.tap('Info.Box_2.RecruitBtn');
  expect(player.toasts()).toContain('Reach player level 18');
});

test('by ear, a new staff card is announced, and when nobody is left to invite, the list opens again', async () => {
  const player = await Player.blind({ ...team, cards: { [PLUM]: 1 } });
  const others = [1002, 1003, 1004, 1005, 1006, 1007, 1008, 1010, 1011, 1012];
  player.servers.game.act('pat', ({ role }) => {
    for (const id of others) addCard(role, id);
  });
  // The larger team completes the main task, which is announced first.
  await player.wait(3000);
  await player.openOver('CardList', ...[]);
  game.PanelManager.openPanel('CardInfo', [0, 2, 0], 'CardList', [[0, 0, 0]]);
  await player.doubleTap();
  expect(lines(player).at(-1)).toMatch(/^Invite,Runner,Send them out. They'll find the way.,double tap to invite,/);
  await player.doubleTap();
  expect(lines(player).at(-1)).toBe(
    "You received,Staff,Chestnut,quality SR,Runner,Send them out. They'll find the way.," +
      'score 210,Double tap to re-read, swipe up to go back',
  );
  await player.swipe('up');
  expect(player.panel).toBe('CardList');
  expect(game.CardManager.getCard(CHESTNUT).level).toBe(1);
});

test('by ear, the player hears what is missing to invite somebody', async () => {
  const player = await Player.blind({ ...team, items: { [INVITATIONS]: 1 } });
  await player.openOver('CardInfo', 0, 2, 0);
  await player.doubleTap();
  expect(lines(player).at(-1)).toMatch(
    /^Invite,Runner,Send them out. They'll find the way.,It takes 3 Invitations, you have 1,/,
  );
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Missing 2 Invitations: /);
  expect([player.toasts(), player.sent()]).toEqual([['Not enough: Invitation'], []]);
});

// ---- stories and skills ----

test('levels and stars unlock the stories of a card, and each story pays once', async () => {
  const player = await Player.sighted({ ...team, cards: { [PLUM]: 10 } });
  await player.openOver('CardInfo', 0, 1, 0);
  await player.tap('List_1.2.Button_List_1');
  const story = (row: number) => player.texts(`Story.ListStory.${row}`);
  expect(story(0)).toEqual(['Coming to town', expect.stringMatching(/^She packed one pan/), '1']);
  expect(story(1)).toEqual(['Raise Auntie Plum to 2 stars']);
  expect(story(2)).toEqual(['Raise Auntie Plum to level 20<br/>Raise Auntie Plum to 6 stars']);
  const dot = () => player.node('Story.ListStory.0.Open.RewardBtn').child('RedPoint');
  expect(dot()).toBeDefined();
  await player.tap('Story.ListStory.0.Open.RewardBtn');
  expect(dot()).toBeUndefined();
  await player.wait(3000);
  await player.tap('Story.ListStory.0.Open.RewardBtn');
  expect(player.sent()).toEqual(['C2S_ReceiveStoryReward']);
  expect(player.played().at(-1)).toBe('refuse');
  expect(player.node('Story.ListStory.0.Open.Cover').visible).toBe(true);
});

test('by ear, the player hears the reward of a story, and then the story again', async () => {
  const player = await Player.blind({ ...team, cards: { [PLUM]: 3 } });
  await player.openOver('CardInfo', 0, 1, 0);
  await player.explore('List_1.2.Button_List_1');
  await player.doubleTap();
  expect(lines(player).slice(-2)).toEqual([
    'Stories，reward to collect',
    expect.stringMatching(/^Story 1,double tap to collect,She packed one pan/),
  ]);
  await player.doubleTap();
  expect([player.panel, lines(player).at(-1)]).toEqual(['RewardDialog', expect.stringContaining('5 Gems')]);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Story 1,She packed one pan/);
  await player.explore('Story.ListStory.1');
  expect(lines(player).at(-1)).toMatch(/^Story 2,locked,Raise Auntie Plum to level 10 first,/);
});

test('a skill stays explained under a reward that comes by itself, until the player closes it', async () => {
  const player = await Player.sighted({ ...team, cards: { [PLUM]: 10 } });
  await player.openOver('CardInfo', 0, 1, 0);
  await player.tap('List_1.1.Button_List_1');
  await player.tap('Skill.List_Skill.1.SkillInfoBtn');
  const box = () => player.node('SkillDescBox').visible && player.texts('SkillDescBox.Name');
  expect(box()).toEqual(['Quick Hands 2']);
  player.servers.game.say('S2C_PushReward', { note: 1, head_image_list: [201] });
  await player.wait(1000);
  expect(player.panel).toBe('RewardDialog');
  game.PanelManager.closePanelAndOpenParent('RewardDialog');
  expect([player.panel, box()]).toEqual(['CardInfo', ['Quick Hands 2']]);
  await player.wait(1000);
  await player.tap('SkillDescBox.CloseSkillDescBtn');
  expect(box()).toBe(false);
});

test('by ear, swipes and touch exploration find the skills of a card', async () => {
  const player = await Player.blind({ ...team, cards: { [PLUM]: 10 } });
  await player.openOver('CardInfo', 0, 1, 0);
  await player.swipe('right');
  await player.doubleTap();
  for (let i = 0; i < 4; i++) await player.swipe('right');
  expect(lines(player).slice(2)).toEqual([
    'Auntie Plum,score 200,skill 3,Cook, They never leave their stove for a bounty.',
    'In effect now,Quick Hands 2,Works 8% faster,Full Pot,Makes 5% more,swipe right for all skills',
    'All skills',
    'Quick Hands,from level 1,Works 5% faster',
    'Quick Hands 2,from level 10,Works 8% faster,in effect now',
  ]);
  await player.explore('Skill.Info');
  expect(lines(player).at(-1)).toMatch(/^Auntie Plum,score/);
  await player.explore('Skill.Current.List.1');
  expect(lines(player).at(-1)).toMatch(/^In effect now,/);
  await player.explore('Skill.List_Skill.3');
  expect(lines(player).at(-1)).toBe('Quick Hands 3,from level 30,Works 11% faster');
});
