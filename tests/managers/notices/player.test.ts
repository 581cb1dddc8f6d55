import { beforeEach, test } from 'vitest';
import { backpack, type Case, check, startTown } from './town.ts';

beforeEach(startTown);

const cards = (...held: readonly [card_id: number, level: number, experience?: number][]) => ({
  S2C_CardList: { card_list: held.map(([card_id, level, exp]) => ({ card_id, level, exp })) },
});
const mail = (mail_id: number, receive_reward: boolean, coins = 5) => ({
  mail_id,
  receive_reward,
  reward_info: { reward_currency: coins ? [{ currency_id: 102, currency_count: coins }] : [] },
});
const worships = (...counts: readonly number[]) => ({
  S2C_GetRankFirstInfo: {
    rank_first_list: [1, 2].map((rank_id) => ({ rank_id, rank_role_info: {} })),
    worship_info: counts.map((num, i) => ({ rank_id: i + 1, num })),
  },
});

test.each<Case>([
  ['a look', { S2C_AddImage: { image_id: 8 } }, [[1], [1, 8], [1, null]], [[1, 9], [2]]],
  ['a head image', { S2C_AddeHeadImage: { head_image_id: 8 } }, [[2], [2, 8]], [[2, 9], [3]]],
  ['a head frame', { S2C_AddHeadFrame: { frame_image_id: 8 } }, [[3], [3, 8]], [[3, 9], [4]]],
  ['a chat bubble', { S2C_AddChatBubble: { chat_bubble_id: 8 } }, [[4], [4, 8]], [[4, 9], [1]]],

  [
    'a level reward',
    { S2C_RoleExtraInfo: { level_reward_record: [3] } },
    [[5], [5, 5]],
    [
      [5, 3],
      [5, 8],
    ],
  ],
  ['level rewards, all taken', { S2C_RoleExtraInfo: { level_reward_record: [3, 5, 8] } }, [], [[5]]],
  ['the next stage', { S2C_RoleBreakthroughLevel: { breakthrough_level: 1 } }, [[6]], []],
  ['no stage after the last one', { S2C_RoleBreakthroughLevel: { breakthrough_level: 3 } }, [], [[6]]],
  ['full energy', { S2C_PushEnergyInfo: { energy: 50 } }, [[29]], []],
  ['energy that is not full', { S2C_PushEnergyInfo: { energy: 49 } }, [], [[29]]],

  [
    'experience for a card',
    { ...cards([1, 1, 60]), ...backpack(107003) },
    [[9], [9, 1]],
    [
      [9, 2],
      [9, 3],
    ],
  ],
  ['experience, but nothing left to learn', { ...cards([1, 1, 100]), ...backpack(107003) }, [], [[9], [9, 1]]],
  ['too little of it', { ...cards([1, 1, 59]), ...backpack(107003) }, [], [[9], [9, 1]]],
  ['a card that has to wait, and one at its last level', cards([2, 1, 100], [1, 2, 900]), [], [[9], [9, 1], [9, 2]]],
  ['a star', cards([1, 1]), [[10], [10, 1]], [[10, 2]]],
  ['a star that is too dear', cards([2, 1]), [], [[10], [10, 2]]],
  [
    'a new card',
    cards([1, 1]),
    [[11], [11, 3]],
    [
      [11, 1],
      [11, 4],
      [11, 5],
      [11, 6],
      [11, 99],
    ],
  ],
  ['no card that can be had', cards([3, 1]), [], [[11], [11, 3]]],
  [
    'a story',
    cards([1, 1]),
    [[12], [12, [1]], [12, [1, 1]]],
    [
      [12, [1, 2]],
      [12, [2]],
    ],
  ],
  [
    'a story, taken',
    { ...cards([1, 1]), S2C_PushUnlockStory: { unlock_story_list: [{ story_id: 11, receive_reward: true }] } },
    [],
    [[12], [12, [1, 1]]],
  ],

  [
    'a letter',
    { S2C_GetMailList: { mail_list: [mail(1, false), mail(2, true)] } },
    [[13], [13, 1]],
    [
      [13, 2],
      [13, 3],
    ],
  ],
  [
    'letters without a gift',
    { S2C_GetMailList: { mail_list: [mail(1, true), mail(2, false, 0)] } },
    [],
    [[13], [13, 2]],
  ],
  ['a friend to be', { S2C_friendApplyNotice: { friend_Apply_info: { roleId: 8 } } }, [[26], [26, 8]], [[26, 9]]],
  ['the first of a board', worships(1, 0), [[27], [27, 2]], [[27, 1]]],
  ['all boards worshipped', worships(1, 1), [], [[27]]],
  ['no more worship today', worships(6, 0), [], [[27], [27, 2]]],
])('red dots: %s', check);
