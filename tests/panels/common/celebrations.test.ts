import { expect, test, vi } from 'vitest';
import { game } from '../../../src/core/game.ts';
import type { PanelControl } from '../../../src/core/PanelControl.ts';
import type { CardRecord } from '../../../src/managers/cards/CardManager.ts';
import { celebrateBreakthrough, celebrateStar } from '../../../src/panels/common/celebrations.ts';
import { useTables } from '../../harness/files.ts';
import { Player } from '../../harness/player.ts';
import { KITCHEN, PANCAKES, PLUM } from '../../harness/things.ts';

const main = () => game.PanelManager.curCtrl as PanelControl;

/** The role reaches a stage, and the panel in front celebrates it. */
async function breakthrough(player: Player, stage: number): Promise<void> {
  await player.change(({ send }) => send('S2C_RoleBreakthroughLevel', { breakthrough_level: stage }));
  celebrateBreakthrough(main());
  await player.wait(0);
}

const row = { cardId: 1, functionType: [], functionParam: [], costType: [], costId: [], costCount: [] };
const card = (star: number, score: number) => ({ ...game.CardManager.getCard(PLUM), id: 1, level: 3, star, score });

/** A card whose name changes with star 2, and its skill with star 3. */
function useCard(): void {
  useTables({
    CardLevel: [{ ...row, id: 11, level: 1, cardSkillId: [8] }],
    CardStarLevel: [
      { ...row, id: 11, level: 1, nameId: 940001, cardSkillId: [1] },
      { ...row, id: 12, level: 2, nameId: 940002, cardSkillId: [1] },
      { ...row, id: 13, level: 3, nameId: 940002, cardSkillId: [2] },
    ],
    CardSkillTree: [
      { id: 1, cardId: 1, skillType: 2, starLevelId: 1 },
      { id: 2, cardId: 1, skillType: 2, starLevelId: 3 },
      { id: 3, cardId: 1, skillType: 1, starLevelId: 1 },
    ],
    CardSkill: [
      { id: 1, skillNameId: 1, skillEffectId: [1] },
      { id: 2, skillNameId: 2, skillEffectId: [1, 2] },
      { id: 8, skillNameId: 1, skillEffectId: [] },
    ],
    CardSkillEffect: [
      { id: 1, skillType: 1, skillParam: [0.29], skillEffectDesId: 3 },
      { id: 2, skillType: 9, skillParam: [2], skillEffectDesId: 4 },
    ],
    CardSkillText: ['Quick', 'Quicker', '${0}% faster', '${0} more tries'].map((english, i) => ({
      id: i + 1,
      english,
    })),
  });
}

/** The card gains a star while the main screen is in front. */
async function star(player: Player, before: CardRecord, after: CardRecord): Promise<void> {
  celebrateStar(main(), before, after);
  await player.wait(0);
}

test('a breakthrough is celebrated for three seconds', async () => {
  const player = await Player.blind();
  await breakthrough(player, 2);
  const words = 'Street Seller! New top level: 20';
  expect(player.heard()).toBe(words);
  await player.explore('LevelBreak');
  expect(player.heard()).toContain(words);
  expect(player.texts()).toEqual(expect.arrayContaining(['20', 'You can now rise to level 20']));
  await player.wait(1000);
  expect(player.panel).toBe('LevelBreak');
  await player.wait(2000);
  expect(player.panel).toBe('MainUI');
  expect(player.sent()).toEqual([]);
});

test('by ear: a finished main task is announced only after a celebration has closed', async () => {
  const player = await Player.blind({ task: 1000022 });
  await breakthrough(player, 2);
  await player.change((turn) => {
    turn.role.mainTask.currval = 9;
    turn.did('harvest', PANCAKES, 1, KITCHEN);
  });
  player.heard();
  await player.wait(2500);
  expect([player.panel, player.heard()]).toEqual(['LevelBreak', '']);
  await player.wait(4000);
  expect(player.heard()).toMatch(/\nDone! Swipe to your main task for the reward\.$/);
});

test('a breakthrough that offers another career requests the data for it, even if the celebration is closed early', async () => {
  const player = await Player.blind();
  await breakthrough(player, 4);
  await player.swipe('down');
  expect(player.panel).toBe('LevelBreak');
  await player.swipe('up');
  expect([player.panel, player.sent()]).toEqual(['MainUI', []]);
  await player.wait(3000);
  expect(player.sent()).toEqual(['C2S_GetProfessionStats']);
});

test('a star celebration that was closed early does not close a dialog that has opened since', async () => {
  useCard();
  const player = await Player.blind();
  await star(player, card(1, 1250), card(2, 1430));
  expect(player.heard()).toBe('Street Seller, 2 stars!,score 1430, up 180');
  await player.swipe('up');
  expect(player.panel).toBe('MainUI');
  const yes = vi.fn();
  await player.openOver('Dialog', 1, ['', 'Really?'], yes);
  await player.wait(5000);
  expect(player.panel).toBe('Dialog');
  await player.doubleTap();
  expect(yes).toHaveBeenCalledOnce();
});

test('a celebration under another panel shows when that one closes, and then goes back', async () => {
  useCard();
  const player = await Player.sighted();
  const onOpen = vi.spyOn(main(), 'onOpen');
  await star(player, card(1, 1250), card(2, 1430));
  await player.openOver('Dialog', 1, ['', 'Really?']);
  await player.wait(5000);
  await player.tap('TextBox.Confirm');
  expect([player.panel, player.texts()]).toEqual(['StarUp', expect.arrayContaining(['1250', '1430'])]);
  await player.wait(3000);
  expect(player.panel).toBe('MainUI');
  expect(onOpen).toHaveBeenCalledOnce();
});

test.each([
  ['a new name', 1, 2, ['Newcomer', 'Street Seller', 'Quick', '29% faster'], 715, false],
  ['a new skill', 2, 3, ['Quicker', '29% faster。2 more tries'], 620, true],
])('a star brings %s', async (_, before, after, texts, y, isNew) => {
  useCard();
  const player = await Player.sighted();
  await star(player, card(before, 1250), card(after, 1430));
  expect(player.texts('StarUp').slice(-texts.length - 2)).toEqual(['1250', '1430', ...texts]);
  expect(player.texts('StarUp.Card').join()).toContain('Auntie Plum');
  expect(player.node('StarUp.Bg_3').y).toBe(y);
  expect(player.node('StarUp.Bg_3.Skill.Logo.New').visible).toBe(isNew);
});
