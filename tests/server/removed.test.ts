import { expect, test } from 'vitest';
import { place } from '../../server/host/place.ts';
import { roleWith } from '../../server/host/restore.ts';
import { World } from '../../server/host/world.ts';
import type { Role } from '../../server/turn/role.ts';
import { rows } from '../../server/turn/tables.ts';
import { item } from '../../src/rules/things.ts';
import { expectConsole } from '../harness/console.ts';
import { CHESTNUT, KITCHEN, SWALLOW, TIMBER } from '../harness/things.ts';
import { Machine } from './client.ts';

const GONE = 999_999;

/** All numbers of a role, without what waits for its rows. */
const inUse = (role?: Role) =>
  JSON.stringify({ ...role, missing: {} })
    .match(/\d+/g)
    ?.map(Number);

test('a player can go on after things that they had were removed from the tables', async () => {
  const machine = new Machine();
  const { game } = machine.servers;
  const ann = await machine.ann({ level: 12, cards: { 1009: 3, 1001: 3 } });
  await ann.ask('C2S_GetBountyTask');
  const saved = structuredClone(game.world.role('ann', 1));
  if (!saved) throw new Error('Ann has no role');
  const { cards, hires, careers, buildings, today, orders, bounties, ranks, mainTask } = saved;
  const { items, info, looks, winnings, stall, mails } = saved;
  const changes: [object | undefined, object][] = [
    [cards[0], { card_id: GONE }],
    [cards[1], { stationed_building: buildings.at(-1)?.building_seq_id }],
    [buildings.at(-1), { building_id: GONE }],
    [hires[0], { card_id: GONE }],
    [careers[0], { profession: GONE, profession_level: 3 }],
    [careers[0]?.sub_attributes[0], { sub_attribute_id: GONE }],
    [careers[0]?.sub_attributes[1], { learn_cfg_id: GONE, start_learn_time: 1 }],
    [today.tasks[0], { task_id: GONE }],
    [orders[1], { orders_id: GONE }],
    [bounties.tasks[1], { task_id: GONE }],
    [bounties.tasks[0]?.extra_reward?.reward_item[0], { item_id: GONE }],
    [mails[0]?.reward_info?.reward_item[0], { item_id: GONE }],
    [stall, { goods: [{ shop_type: 1, index: 1, item_info: { item_id: GONE, item_count: 2 }, put_goods_time: 1 }] }],
    [saved, { packs: [{ id: GONE, buy: 1, day: [1, 0, 0] }] }],
    [ranks, { week: GONE }],
    [winnings, { untold: [{ note: 1, things: item(GONE, 3), card: GONE, isPaid: true, isAnswer: false }] }],
    [mainTask, { currTaskId: mainTask.currTaskId - 0.5 }],
    [items, { [GONE]: 5 }],
    [looks, { image_id_list: [GONE] }],
    [info, { image_id: GONE, head_image_id: GONE, headFrameId: GONE, chatBubbleId: GONE }],
  ];
  for (const [part, news] of changes) {
    if (!part) throw new Error(`nothing to change: ${Object.keys(news)}`);
    Object.assign(part, news);
  }
  expectConsole(/^Ann \(\d+\) goes on without what the tables no longer have: ItemCfg 999999, Card 999999, /);
  const read = roleWith(saved, game.world.now);
  game.act('ann', ({ role, town }) => {
    Object.assign(role, read);
    town.firstMakers.push({ recipe: GONE, role: role.info.role_id, level: 1 });
  });

  const again = await machine.enter('ann');
  expect(again.refusal).toBeUndefined();
  expect(again.got('S2C_PushMainTaskInfo')?.currTaskId).toBe(Math.ceil(mainTask.currTaskId));
  expect(again.got('S2C_CardList')?.card_list).toMatchObject([{ card_id: cards[1]?.card_id, stationed_building: 0 }]);
  expect(again.got('S2C_PushProfessionInfo')?.profession_info).toMatchObject([
    { profession: 101, profession_level: 3 },
  ]);
  const { image_id, head_image_id, headFrameId, chatBubbleId } = game.world.role('ann', 1)?.info ?? {};
  expect([image_id, head_image_id, headFrameId, chatBubbleId]).toEqual([101, 201, 401, 501]);
  // Removed things are gone, and each place has something new.
  expect(inUse(game.world.role('ann', 1))).not.toContain(GONE);
  expect(again.got('S2C_GetOrdersList')?.orders_list.map(({ orders_id }) => orders_id > 0)).not.toContain(false);
  await again.ask('C2S_GetFirstProductsInfo');
  expect(again.got('S2C_GetFirstProductsInfo')).toEqual({ first_products_list: [] });
  await again.ask('C2S_GetBountyTask');
  const tasks = again.got('S2C_GetBountyTask')?.task_info_list;
  expect(tasks?.map(({ task_id }) => task_id > 0)).toEqual(bounties.tasks.map(() => true));
  // The rest of the letters can be taken.
  await again.ask('C2S_MailReceiveReward', { mail_id: 0 });
  expect(again.refusal).toBeUndefined();
});

test('what players own returns with its rows, though others have taken its place', () => {
  const world = new World();
  world.login('ann');
  const last = rows('MainTaskCfg').at(-1)?.id ?? 0;
  const own = {
    items: { [TIMBER]: 7 },
    cards: { [CHESTNUT]: 3, [SWALLOW]: 2 },
    buildings: { [KITCHEN]: 4 },
    task: last,
  };
  world.play('ann', 1, place({ level: 30, ...own }));
  const saved = structuredClone(world.role('ann', 1)) as Role;
  const houseOf = (role: Role) => role.buildings.find(({ building_id }) => building_id === KITCHEN);
  const house = houseOf(saved);
  house?.produce_line[0]?.stationed_card_list.push({ card_id: SWALLOW, is_hire: false });

  // To change the ids in the role has the same effect as to take the rows out of the tables.
  const ids = [
    ['"', TIMBER, GONE],
    ['"card_id":', CHESTNUT, GONE + 1],
    ['"building_id":', KITCHEN, GONE + 2],
    ['"currTaskId":', last, 2 * GONE],
    ['"currTaskId":', last - 1, 2 * GONE - 1],
  ] as const;
  const take = ids.reduce((text, [key, id, gone]) => text.replaceAll(key + id, key + gone), JSON.stringify(saved));
  expectConsole(/^Ann \(\d+\) goes on without /);
  const without = roleWith(JSON.parse(take), 0);
  for (const [, , gone] of ids.slice(0, 4)) expect(inUse(without)).not.toContain(gone);
  expect(without.mainTask.finishFlag).toBe(1);

  const other = without.buildings.at(-1);
  Object.assign(other ?? {}, { building_seq_id: house?.building_seq_id, location: house?.location });
  const give = ids.reduce((text, [, id, gone]) => text.replaceAll(`${gone}`, `${id}`), JSON.stringify(without));
  const back = roleWith(JSON.parse(give), 0);
  expect(back.items).toEqual(saved.items);
  expect(back.mainTask).toMatchObject({ currTaskId: last, finishFlag: 0 });
  expect(back.cards.find(({ card_id }) => card_id === CHESTNUT)).toMatchObject({ level: 3 });
  expect(houseOf(back)).toMatchObject({ level: 4, produce_line: [{ stationed_card_list: [] }] });
  for (const key of ['building_seq_id', 'location'] as const)
    expect(new Set(back.buildings.map((one) => JSON.stringify(one[key]))).size).toBe(saved.buildings.length);
});
