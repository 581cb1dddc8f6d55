import { beforeEach, expect, test, vi } from 'vitest';
import { game } from '../../src/core/game.ts';
import { Label } from '../../src/engine/index.ts';
import { standIn } from '../core/services.ts';
import { expectConsole } from '../harness/console.ts';
import { startManagers, tell } from './startManagers.ts';

const open = { functionType: [], functionParam: [], functionParam1: [], functionParam2: [] };
const free = { ...open, costType: [], costId: [], costCount: [] };
const closed = { ...free, functionType: [1], functionParam: [99] };

/** Levels 1 to 40 of card 1; from level 11 on it takes 6 stars to learn on, from 31 on 12. */
const levels = Array.from({ length: 40 }, (_, i) => ({
  id: 1001 + i,
  cardId: 1,
  level: i + 1,
  needExp: 4 + 10 * i,
  functionType: [1, 5],
  functionParam1: [1, 1],
  functionParam2: [0, i < 10 ? 0 : i < 30 ? 6 : 12],
  score: i + 1,
  cardSkillId: [i < 9 ? 1 : i < 29 ? 2 : 3],
}));
const stars = Array.from({ length: 31 }, (_, star) => ({
  id: 1000 + star,
  cardId: 1,
  level: star,
  ...free,
  score: 100 * star,
  cardSkillId: [star < 6 ? 11 : 12],
}));
const step = (id: number, skillType: number, starLevelId: number) => ({ id, cardId: 1, skillType, starLevelId });
const effect = (id: number, skillType: number, amount: number) => ({
  id,
  skillType,
  skillParam: [amount],
  skillEffectDesId: skillType,
});
const skill = (id: number, ...skillEffectId: number[]) => ({ id, skillNameId: 3, skillEffectId });

const walkers = { homeCardPool: new Set<number>(), addHomeCard: vi.fn() };
const cards = (...card_list: object[]) => ({ card_list });

beforeEach(async () => {
  await startManagers({
    RoleLevelCfg: [{ id: 3 }, { id: 4 }],
    FunctionOpen: [{ id: 55, functionType: [1], functionParam: [4] }],
    Card: [
      { id: 1, isShow: true, quality: 1, order: 9, score: 50, ...free },
      { id: 2, isShow: true, quality: 2, order: 9, ...free },
      { id: 3, isShow: true, quality: 1, order: 2, ...free },
      { id: 4, isShow: true, quality: 1, order: 1, ...closed },
      { id: 5, isShow: true, quality: 1, order: 2, ...free },
      { id: 6, isShow: false, quality: 1, order: 0, ...free },
    ],
    CardLevel: levels,
    CardStarLevel: stars,
    CardSkillTree: [step(1, 2, 0), step(2, 1, 1), step(3, 1, 10), step(4, 1, 30), step(5, 2, 6), step(6, 1, 77)],
    CardSkill: [skill(1), skill(2, 1, 3), skill(3, 1, 1), skill(11, 2), skill(12, 4)],
    CardSkillEffect: [effect(1, 1, 0.05), effect(2, 1, 0.03), effect(3, 2, 0.2), effect(4, 1, 0.1)],
    CardSkillText: ['${0}% faster', '${0}% more', 'Quick Hands'].map((china, i) => ({
      id: i + 1,
      china,
      english: china,
    })),
    CardStoryCfg: [1, 2, 3, 4].map((order) => ({ id: 10 + order, cardId: 1, order, ...(order < 4 ? closed : open) })),
    TempCardCfg: [{ id: 21 }, { id: 22, upPercentage: 0.1 }],
  });
  walkers.homeCardPool.clear();
  walkers.addHomeCard.mockReset();
  standIn('CharacterManager', walkers);
  tell('S2C_RoleInfoResponse', { level: 4, guideId: 1 });
});

test('only the skills that were unlocked last count, each with all its effects', () => {
  const staff = game.CardManager;
  const current = (level: number, star: number) =>
    staff.getCardCurrentSkill(1, level, star).map(({ skillId }) => skillId[0]);
  expect([current(0, 0), current(9, 0), current(10, 5), current(29, 6)]).toEqual([[11], [1, 11], [2, 11], [2, 12]]);
  // A step without a row is left out.
  expect(staff.getCardLevenAndStarSkill(1, 10, 5)).toMatchObject([
    { skillId: [11], level: 0, type: 1, lock: false },
    { skillId: [1], level: 1, type: 0, lock: false },
    { skillId: [2], level: 10, type: 0, lock: false },
    { skillId: [3], level: 30, type: 0, lock: true },
    { skillId: [12], level: 6, type: 1, lock: true },
  ]);

  expect(staff.getCardCurrentSkill(1, 10, 0)[0]).toMatchObject({ name: 'Quick Hands', desc: '5% faster。20% more' });

  const work = (level: number, star_level: number) => {
    tell('S2C_ChangePackageInfo', cards({ card_id: 1, level, star_level }));
    const { speedUp, yieldPercentage } = staff.getCard(1);
    return [Number(speedUp.toFixed(6)), yieldPercentage];
  };
  expect([work(10, 5), work(10, 6), work(30, 6)]).toEqual([
    [0.08, 0.2],
    [0.15, 0.2],
    [0.2, 0],
  ]);
  expect(staff.getCard(2)).toMatchObject({ level: 0, speedUp: 0, table: { quality: 2 } });
});

test('every level but the last has a limit of experience, and stars unlock higher levels', () => {
  const staff = game.CardManager;
  expect([1, 2, 40, 41].map((level) => staff.getNeedExpIncrement(1, level))).toEqual([4, 10, 0, 0]);
  expect([0, 5, 6, 11, 12, 30].map((star) => staff.getCardLevelLimit(star, 1))).toEqual([10, 10, 30, 30, 0, 0]);
  expect(staff.getCardLvDataByLvAndId(0, 1)?.level).toBe(1);
  expect([staff.getCardScoreByLvAndId(10, 5, 1), staff.getCardScoreByLvAndId(0, 31, 1)]).toEqual([560, 50]);
  expect([staff.getLevelTable(41, 1), staff.getStarTable(31, 1)]).toEqual([{}, {}]);
});

test.each([
  ['score', 0, 0, [2, 1, 3, 5, 4]],
  ['level', 1, 0, [1, 2, 3, 5, 4]],
  ['stars', 2, 0, [2, 1, 3, 5, 4]],
  ['used refreshes', 3, 0, [1, 2, 3, 5, 4]],
  ['score, only recruited ones', 0, 1, [2, 1]],
  ['score, only the others', 0, 2, [3, 5, 4]],
])('cards are sorted by %s', (_, sort, filter, order) => {
  tell(
    'S2C_CardList',
    cards(
      { card_id: 1, level: 6, score: 100, refresh_last: 1 },
      { card_id: 2, level: 5, score: 120, star_level: 1 },
      { card_id: 6, level: 9, score: 900 },
    ),
  );
  expect(game.CardManager.initCardByType(sort, filter).map(({ id }) => id)).toEqual(order);
});

test('a new staff card walks in town', () => {
  tell('S2C_CardList', cards({ card_id: 1, level: 1 }, { card_id: 2, level: 1 }));
  tell('S2C_CardList', cards({ card_id: 2, level: 2, stationed_building: 7, produce_line_id: 101 }));
  expect(game.CardManager.getAllCards().map(({ id, level }) => [id, level])).toEqual([
    [1, 1],
    [2, 2],
  ]);
  expect(game.CardManager.getCard(2)).toMatchObject({ buildingId: 7, productionLineId: 101 });
  expect([...walkers.homeCardPool]).toEqual([2]);
  expect(walkers.addHomeCard).not.toHaveBeenCalled();
  walkers.homeCardPool.clear();
  tell('S2C_ChangePackageInfo', cards({ card_id: 1, level: 3 }, { card_id: 3, level: 1 }));
  expect(game.CardManager.getAllCards().map(({ id }) => id)).toEqual([1, 2, 3]);
  expect([...walkers.homeCardPool]).toEqual([3]);
  expect(walkers.addHomeCard).toHaveBeenCalledOnce();
  tell('S2C_CardRefreshLast', { card_id: 1, refresh_last: 2 });
  tell('S2C_CardRefreshLast', { card_id: 4, refresh_last: 2 });
  expect(game.CardManager.getAllCards().map(({ refreshTimes }) => refreshTimes)).toEqual([2, 0, 0]);
});

test('hired helpers come and go', () => {
  const hired = () => game.CardManager.getAllCardHire().map(({ id, expiredTime }) => [id, expiredTime]);
  tell('S2C_GetAllCardHire', { card_hire_list: [{ card_id: 21, hire_time: 5, expired_time: 9 }] });
  tell('S2C_CardHire', { card_hire_info: [{ card_id: 22, hire_time: 6, expired_time: 8, stationed_building: 7 }] });
  expect(hired()).toEqual([
    [21, 9000],
    [22, 8000],
  ]);
  expect(game.CardManager.getCardHire(22)).toMatchObject({ buildingId: 7, table: { upPercentage: 0.1 } });
  tell('S2C_GetAllCardHire', { card_hire_list: [{ card_id: 22, hire_time: 6, expired_time: 8 }] });
  expect(hired()[0]).toEqual([21, 0]);
  game.CardManager.clearAll();
  expect(hired()[1]).toEqual([22, 0]);
});

test('a card can gain stars once the level of the player allows it, and none after the last', () => {
  const can = (star_level: number) => {
    tell('S2C_CardList', cards({ card_id: 1, level: 1, star_level }));
    return game.CardManager.canUpStar(1);
  };
  expect([can(29), can(30), game.CardManager.canUpStar(3)]).toEqual([true, false, false]);
  tell('S2C_RoleInfoResponse', { level: 3, guideId: 1 });
  expect(can(29)).toBe(false);
});

test('only the first three stories announce their reward', () => {
  tell('S2C_CardList', cards({ card_id: 1, level: 1 }));
  expect([game.CardManager.canReceiveStoryReward(1, 4), game.CardManager.hasStoryReward(1)]).toEqual([true, false]);
});

test('each quality has a name and a colour, and an unknown one looks like the first', () => {
  const label = new Label();
  expect(game.CardManager.getTextByQuality(4, label)).toBe('SSR+');
  expect([label.text, label.color]).toEqual(['SSR+', '#ffd631']);
  const looks = [1, 7].map((quality) => game.CardManager.getCardResByQuality({ id: 1, quality } as never));
  expect(looks[1]).toEqual(looks[0]);
  expectConsole('Card 1 has the unknown quality 7');
});
