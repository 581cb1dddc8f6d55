import { expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import { ENERGY } from '../../../src/rules/things.ts';
import type { Player } from '../../harness/player.ts';
import { BOILING, PATTERNS, POURING, PRESSING } from '../../harness/things.ts';
import { inList, openList, UNTIL_START } from './play.ts';

/** The progress of a game while none is under way. */
const at = (level: number, isOver = false) => ({
  level,
  isOver,
  playing: 0,
  rounds: { 1: [true] },
  board: '',
  time: 0,
});

/** The cells of the list: which buttons each has. */
const buttons = (player: Player, count: number) =>
  Array.from({ length: count }, (_, i) =>
    ['ChallengeBtn', 'SweepBtn'].filter(
      (name) => player.node(`Main.List_2.${i}.Main`).visible && player.node(`Main.List_2.${i}.Main.${name}`).visible,
    ),
  );

test('by sight, a won level can be played or skipped, the next one only played, and later ones are closed', async () => {
  const player = await inList('sighted', ({ role }) => {
    role.skillGames[POURING] = at(302);
    role.skillGames[PRESSING] = at(10003, true);
  });
  expect(player.texts('List_1')).toEqual(['Arrow', 'Tapping', 'Matching', 'Bubbles']);
  expect(buttons(player, 3)).toEqual([['ChallengeBtn', 'SweepBtn'], ['ChallengeBtn'], []]);
  await player.tap('List_1.1.Button_List_1');
  expect(player.sent()).toContain('C2S_CarveTapGame_Info');
  expect(player.texts('Rule')).toEqual(['Keep tapping the best place. It moves.']);
  expect(buttons(player, 3)).toEqual(Array(3).fill(['ChallengeBtn', 'SweepBtn']));

  await player.change(({ role }) => {
    role.currencies[ENERGY] = 4;
  });
  await player.tap('Main.List_2.0.Main.ChallengeBtn');
  await player.tap('Main.List_2.0.Main.SweepBtn');
  expect([player.sent(), player.toasts()[0], player.panel]).toEqual([[], 'Not enough Energy', 'SelectGame']);
  await player.tap('List_1.3.Button_List_1');
  await player.tap('Main.List_2.0.Main.ChallengeBtn');
  expect(player.toasts()).toContain('Not enough Sugar Craft Points');
});

test('no tapping game begins while skipping another one may still take the energy for it', async () => {
  const player = await inList('sighted', ({ role }) => {
    role.skillGames[PRESSING] = at(10002);
    role.currencies[ENERGY] = 6;
  });
  await player.tap('List_1.1.Button_List_1');
  player.servers.line.delay = 300;
  await player.tap('Main.List_2.0.Main.SweepBtn');
  await player.tap('Main.List_2.1.Main.ChallengeBtn');
  expect([player.panel, player.toasts()[0]]).toEqual(['SelectGame', 'One moment']);
  await player.wait(1000);
  await player.tap('Main.List_2.1.Main.ChallengeBtn');
  expect(player.toasts()).toContain('Not enough Energy');
});

test('on a slow connection, a tap right after changing tabs does not pay for a game of the old tab', async () => {
  const player = await inList('sighted');
  player.servers.line.delay = 1000;
  await player.tap('List_1.1.Button_List_1');
  await player.tap('Main.List_2.0.Main.ChallengeBtn');
  expect([player.panel, player.sent(), player.toasts()]).toEqual([
    'SelectGame',
    ['C2S_CarveTapGame_Info'],
    ['One moment'],
  ]);
  await player.wait(2000);
  await player.tap('Main.List_2.0.Main.ChallengeBtn');
  expect(player.panel).toBe('GameClick');
});

test('on a slow connection, the levels of a tab appear even if the player has opened a prize meanwhile', async () => {
  const player = await inList('sighted', ({ role }) => {
    role.skillGames[PRESSING] = at(10003, true);
  });
  player.servers.line.delay = 1500;
  await player.tap('List_1.1.Button_List_1');
  await player.tap('Main.List_2.0.Main.List_Reward.0.ItemBtn');
  await player.tap('GainBox.CloseGainButton');
  await player.wait(4000);
  expect([player.panel, buttons(player, 3)]).toEqual(['SelectGame', Array(3).fill(['ChallengeBtn', 'SweepBtn'])]);
});

test('on a slow connection, the level that was paid for begins, even if another one is tapped meanwhile', async () => {
  const player = await inList('sighted', ({ role }) => {
    role.skillGames[POURING] = at(302);
  });
  player.servers.line.delay = 600;
  await player.tap('Main.List_2.0.Main.ChallengeBtn');
  await player.tap('Main.List_2.1.Main.ChallengeBtn');
  await player.wait(1000);
  expect([player.panel, game.PanelManager.curCtrl?.openArgs]).toEqual(['GameArrow', [301, POURING]]);
});

test('by ear, the player skips a level for its prize, and the focus moves on to the next level', async () => {
  const player = await inList('blind', ({ role }) => {
    role.skillGames[POURING] = at(303);
  });
  await player.doubleTap();
  await player.swipe('right');
  await player.doubleTap();
  player.heard();
  await player.swipe('right');
  expect(player.heard()).toBe('Double tap to skip to the prize');
  const before = game.RoleManager.getEnergy();
  await player.doubleTap();
  expect([player.panel, player.asked('C2S_MetronomeGame_Sweep')]).toEqual([
    'RewardDialog',
    { id: 302, subAttType: POURING },
  ]);
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toBe('Master,costs 5 Energy,brings 24 Pouring,12 Experience,double tap to choose');
  for (let i = 0; i < 9 && !player.heard().startsWith('Energy'); i++) await player.swipe('right');
  await player.doubleTap();
  expect(player.heard()).toBe(`Energy: ${before - 5}`);
});

test.each([
  { points: 37, gains: ['3 Pouring', '5 Experience'], note: '' },
  {
    points: 40,
    gains: ['5 Experience'],
    note: 'Pouring: Full for now, level up your craft or learn something else,',
  },
])('with $points of 40 points in a skill, its game brings exactly what the list says', async (one) => {
  const player = await inList('blind', ({ role }) => {
    role.skillGames[POURING] = at(302);
    const skill = role.careers[0]?.sub_attributes.find(({ sub_attribute_id }) => sub_attribute_id === POURING);
    Object.assign(skill ?? {}, { sub_attribute_value: one.points });
  });
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toBe(`Beginner,won,costs 5 Energy,brings ${one.gains},${one.note}double tap to choose`);
  await player.doubleTap();
  await player.swipe('right');
  await player.doubleTap();
  const [, received = ''] = /received,(.*),Double tap to close$/.exec(player.heard()) ?? [];
  expect(received.split(',').sort()).toEqual([...one.gains].sort());
});

test('touch exploration finds games and levels', async () => {
  const player = await inList('blind');
  player.heard();
  await player.explore('Main.List_2.1', 'List_1.3.Button_List_1');
  expect(player.heard()).toMatch(/\nSkilled,not open yet,win the one before it first\nBubbles$/);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^First Thoughts,costs 8 /);
});

test('for a player without a record, only the first level is open', async () => {
  const player = await inList('sighted');
  player.servers.game.say('S2C_MetronomeGameInfo', { MetronomeList: [] });
  await player.wait(0);
  expect(buttons(player, 2)).toEqual([['ChallengeBtn'], []]);
});

test('unfinished games of cards and bubbles go on, whichever tab is open', async () => {
  const player = await inList('sighted');
  await player.tap('List_1.1.Button_List_1');
  await player.change(({ role }) => {
    role.skillGames[PATTERNS] = { ...at(702), playing: 701 };
    role.skillGames[BOILING] = { ...at(901), playing: 901, rounds: { 901: [true, false] } };
  });
  await player.tap('List_1.2.Button_List_1');
  expect([player.panel, game.PanelManager.curCtrl?.openArgs]).toEqual(['GameCard', [101, PATTERNS, 701, 0, null]]);
  await player.change(({ role }) => {
    role.skillGames[PATTERNS] = at(702);
  });
  game.PanelManager.closeAllPanel();
  await openList(player);
  expect([player.panel, game.PanelManager.curCtrl?.openArgs]).toEqual(['GameBubble', [901, BOILING, [true, false]]]);
});

test('a game of cards begun by ear keeps its longer time when the player goes on by sight', async () => {
  const player = await inList('sighted', ({ role }) => {
    role.skillGames[PATTERNS] = { ...at(702), playing: 701, time: 50 };
  });
  await player.wait(UNTIL_START + 1000);
  expect([player.panel, player.asked('C2S_FlopGame_Update')]).toEqual(['GameCard', undefined]);
});
