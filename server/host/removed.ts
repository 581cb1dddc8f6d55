import type { Tables } from '../../src/core/tables.gen.ts';
import type { BuildingInfoMessage } from '../../src/net/proto.gen.ts';
import { putBack, settleIn } from '../features/buildings.ts';
import { openSkills } from '../features/careers.ts';
import { nextTask } from '../features/tasks.ts';
import { PLAIN_BUBBLE, PLAIN_FRAME, type Role } from '../turn/role.ts';
import { find, rows } from '../turn/tables.ts';

declare module '../turn/role.ts' {
  interface Role {
    /** Belongings without a row in the tables: by their path below, then by id. */
    missing?: Record<string, Record<string, unknown>>;
  }
}

/**
 * The fields of a role that name rows, with their tables: a field of the entries in a list, or an id alone. An entry
 * without its row is removed; with a "?" it is a place that stays and becomes empty.
 */
const named: Readonly<Record<string, readonly (keyof Tables)[]>> = {
  currencies: ['CurrencyCfg'],
  items: ['ItemCfg'],
  'cards.card_id': ['Card'],
  'hires.card_id': ['TempCardCfg'],
  'careers.profession?': ['RoleCareer'],
  'careers.sub_attributes.sub_attribute_id': ['SubAttributeCfg'],
  'careers.sub_attributes.learn_cfg_id?': ['SubAttributeSchoolCfg'],
  'recipes.recipe_id': ['RecipeCfg'],
  'buildings.building_id': ['Building'],
  'buildings.produce_line.produce_line_id': ['BuildingProduceLine'],
  'buildings.produce_line.produce_queue.products_id': ['ProductsCostCfg'],
  'buildings.produce_line.stationed_card_list.card_id': ['Card', 'TempCardCfg'],
  'today.tasks.task_id': ['CycleTaskCfg'],
  'today.more.task_id': ['CycleTaskCfg'],
  'week.tasks.task_id': ['CycleTaskCfg'],
  'week.more.task_id': ['CycleTaskCfg'],
  'orders.orders_id?': ['OrdersCfg'],
  'ships.cargo_ship_id': ['OrdersUnlockCfg'],
  'ships.orders_list.orders_id?': ['OrdersCfg'],
  'townHelp.calls.orders_id': ['OrdersCfg'],
  'bounties.tasks.task_id?': ['BountyTaskLibrary', 'SpecialBountyTaskLibrary'],
  'bounties.tasks.extra_reward.reward_item.item_id': ['ItemCfg'],
  'bounties.results.task_reward.reward_item.item_id': ['ItemCfg'],
  'visits.id': ['VisitTaskCfg'],
  'mails.mail_cfg_id?': ['MailCfg'],
  'mails.reward_info.reward_item.item_id': ['ItemCfg'],
  'stall.goods.item_info.item_id': ['ItemCfg'],
  'packs.id': ['ShortcutDeal'],
  'winnings.untold.card?': ['Card'],
  'winnings.untold.things.id': ['ItemCfg', 'CurrencyCfg', 'RoleHead', 'SubAttributeCfg'],
  'mapEvents.eid': ['EventRefresh'],
  'limitLotteries.id': ['LimitLottery'],
  'recharge.privilege_list.privilege_id': ['PrivilegeCfg'],
  'ranks.week': ['RankConf'],
  'looks.image_id_list': ['RoleDecoration'],
  'looks.head_image_list.head_image_id': ['RoleHead'],
  'looks.head_frame_list.head_frame_id': ['RoleHeadFrame'],
  'looks.chat_bubble_list.chat_bubble_id': ['RoleChatBubble'],
  'info.image_id': ['RoleDecoration'],
  'info.head_image_id': ['RoleHead'],
  'info.headFrameId': ['RoleHeadFrame'],
  'info.chatBubbleId': ['RoleChatBubble'],
};

/** What players own for good. They get it back with its row, such as after an older version was started by mistake. */
const lasting: ReadonlySet<string> = new Set([
  'currencies',
  'items',
  'cards.card_id',
  'recipes.recipe_id',
  'buildings.building_id',
  'recharge.privilege_list.privilege_id',
  'looks.image_id_list',
  'looks.head_image_list.head_image_id',
  'looks.head_frame_list.head_frame_id',
  'looks.chat_bubble_list.chat_bubble_id',
]);

/** The state of an empty place, which gets its next content at once. */
const empty = { state: 0, start_time: 0, start_learn_time: 0, refresh_time: 1 };

type Part = Record<string, unknown>;

/** Whether an id is in the tables. `entry` is what the player has under it. */
type IsThere = (id: unknown, entry?: unknown) => boolean;

/** Follows a path to its last name, and removes the ids there that aren't in the tables. */
function clean(part: Part, [name = '', ...names]: readonly string[], isThere: IsThere): void {
  const value = part[name];
  const [field = ''] = names;
  if (!value) return;
  if (typeof value === 'number') part[name] = isThere(value) ? value : 0;
  else if (!Array.isArray(value)) {
    if (field) clean(value as Part, names, isThere);
    else part[name] = Object.fromEntries(Object.entries(value).filter(([id, count]) => isThere(id, count)));
  } else if (!field) part[name] = value.filter((id) => isThere(id, id));
  else if (names.length > 1) for (const entry of value) clean(entry, names, isThere);
  else part[name] = cleanList(value, field, isThere);
}

function cleanList(entries: Part[], field: string, isThere: IsThere): Part[] {
  if (!field.endsWith('?')) return entries.filter((entry) => isThere(entry[field], entry));
  const key = field.slice(0, -1);
  for (const entry of entries.filter((one) => !isThere(one[key]))) {
    entry[key] = 0;
    for (const [name, blank] of Object.entries(empty)) if (name in entry) entry[name] = blank;
  }
  return entries;
}

/** Frees cards whose place of work is gone. */
function freeStaff({ cards, hires, buildings, bounties }: Role): void {
  const lines = buildings.flatMap(({ produce_line }) => produce_line);
  const isWorking = (id: number) =>
    lines.some((line) => line.stationed_card_list.some(({ card_id }) => card_id === id));
  for (const one of [...cards, ...hires]) {
    if (!isWorking(one.card_id)) Object.assign(one, { stationed_building: 0, produce_line_id: 0 });
    if (!bounties.tasks.some(({ task_id }) => task_id === one.bounty_task_id))
      Object.assign(one, { bounty_task_id: 0, bounty_task_type: 0 });
  }
}

/** Replaces worn looks that are gone by others of the player, or by those of new players. */
function dress({ info, looks }: Role): void {
  const [first] = rows('RoleDecoration');
  if (!info.name || !first) return;
  if (!looks.image_id_list.length) looks.image_id_list = [first.id];
  info.image_id ||= looks.image_id_list[0] ?? 0;
  info.head_image_id ||= find('RoleDecoration', info.image_id)?.headImageId ?? 0;
  info.headFrameId ||= PLAIN_FRAME;
  info.chatBubbleId ||= PLAIN_BUBBLE;
}

/** Players whose craft is gone continue with another one, on the same level. */
function changeCrafts(role: Role): void {
  for (const career of role.careers) {
    if (career.profession) continue;
    career.profession =
      rows('RoleCareer').find(({ id }) => !role.careers.some((one) => one.profession === id))?.id ?? 0;
    openSkills(role, career);
    settleIn(role, career.profession);
  }
  role.careers = role.careers.filter(({ profession }) => profession);
}

/** Gives players back what was missing, as far as the tables have it again. */
function returnMissing(role: Role): void {
  for (const [path, entries] of Object.entries(role.missing ?? {}))
    for (const [id, entry] of Object.entries(entries)) {
      if (!named[path]?.some((table) => find(table, Number(id)))) continue;
      let owned: unknown = role;
      for (const name of path.split('.')) if (!Array.isArray(owned)) owned = (owned as Part)[name];
      if (owned === role.buildings) putBack(role, entry as BuildingInfoMessage);
      else if (Array.isArray(owned)) owned.push(entry);
      else (owned as Part)[id] = entry;
      delete entries[id];
      freeStaff(role);
    }
}

/** Removes content from a saved role that the tables have lost. The log names it. */
export function dropRemoved(role: Role): void {
  returnMissing(role);
  const gone: string[] = [];
  for (const [path, tables] of Object.entries(named))
    clean(role as unknown as Part, path.split('.'), (id, entry) => {
      const isThere = !id || tables.some((table) => find(table, Number(id)));
      if (isThere) return true;
      gone.push(`${tables[0]} ${id}`);
      if (lasting.has(path)) {
        role.missing ??= {};
        role.missing[path] = { ...role.missing[path], [String(id)]: entry };
      }
      return false;
    });
  const { mainTask, info } = role;
  if (!mainTask.finishFlag && !find('MainTaskCfg', mainTask.currTaskId)) {
    gone.push(`MainTaskCfg ${mainTask.currTaskId}`);
    // Where no task follows, the player has done all before this one, and goes on with it if it comes back.
    Object.assign(mainTask, { currTaskId: mainTask.currTaskId - 1 }, nextTask(mainTask.currTaskId));
  }
  if (!gone.length) return;
  // Where the goods are gone, the place at the stall is free.
  role.stall.goods = role.stall.goods.filter(({ item_info }) => item_info?.item_id);
  freeStaff(role);
  dress(role);
  changeCrafts(role);
  console.warn(`${info.name} (${info.role_id}) goes on without what the tables no longer have: ${gone.join(', ')}`);
}
