import type { Tables } from '../../src/core/tables.gen.ts';
import { oneOf, random } from '../../src/engine/random.ts';
import type {
  BountyTaskCountInfo,
  BountyTaskEventInfo,
  BountyTaskInfo,
  RewardInfo,
  S2C_BountyTaskResults,
} from '../../src/net/proto.gen.ts';
import { bountyRow, COOK, GAIN, RISK, START_TICKET, START_TIME, startLimit, tripOf } from '../../src/rules/bounties.ts';
import { FEATURE } from '../../src/rules/features.ts';
import { asReward, thingsOf } from '../../src/rules/rewards.ts';
import { timeLeft } from '../../src/rules/speedUp.ts';
import { ITEM } from '../../src/rules/things.ts';
import { useBookkeeper } from '../rules/bookkeepers.ts';
import { travel } from '../rules/bountyTrip.ts';
import { maker } from '../rules/goods.ts';
import { skip } from '../rules/speedUp.ts';
import { EARLY, type Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { mustBe, refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { HOUR } from '../turn/seconds.ts';
import { isOpen } from '../turn/standing.ts';
import * as tables from '../turn/tables.ts';

declare module '../turn/role.ts' {
  interface Role {
    bounties: {
      tasks: BountyTaskInfo[];
      /** The number of all tasks so far. */
      made: number;
      /** The starts that are left, and the time since which the next one has been coming. */
      starts: BountyTaskCountInfo;
      /** The results of finished tasks whose reward waits. */
      results: S2C_BountyTaskResults[];
    };
  }
}

const TASKS = 4;

/** One task in ten is special. */
const SPECIAL = 0.1;

/** Seconds until a task that isn't begun is replaced. */
const PATIENCE = 4 * HOUR;

/** Dishes and raw ingredients, by their categories. */
const DISH = 102;
const INGREDIENT = 401;

/** The chance of an event in hundredths of a percent: a base, and a part for each star. */
const LIKELY = { base: 1000, star: 500 } as const;

const { row, rows } = tables;

/** Some random entries, all different. */
function some<T>(all: readonly T[], count: number): T[] {
  const chosen: T[] = [];
  while (chosen.length < Math.min(count, all.length)) {
    const next = oneOf(all.filter((one) => !chosen.includes(one)));
    if (next) chosen.push(next);
  }
  return chosen;
}

const events = (
  event_type: number,
  all: readonly { readonly id: number }[],
  { starLevel, dispatchNum }: Tables['BountyTaskLibrary'],
): BountyTaskEventInfo => ({
  event_type,
  event_info: some(all, dispatchNum).map(({ id: event_id }) => ({
    event_id,
    event_probability: LIKELY.base + starLevel * LIKELY.star,
    event_value: 0,
  })),
});

const itemsOf = (type: number): number[] =>
  rows('ItemCfg')
    .filter(({ itemType }) => itemType === type)
    .map(({ id }) => id);

/** Ingredients that no building in town produces. */
const rare = (): number[] =>
  itemsOf(INGREDIENT).filter((id) => !rows('Building').some(({ productList }) => productList.includes(id)));

/** A new task that differs from the others. Its price are dishes that the player can make. */
function newTask(role: Role, task_index: number, now: number): BountyTaskInfo {
  const { bounties } = role;
  const known = bounties.tasks.map(({ task_id }) => task_id);
  const anyOf = (table: 'BountyTaskLibrary' | 'SpecialBountyTaskLibrary') =>
    oneOf(rows(table).filter(({ id }) => !known.includes(id)));
  const special = random() < SPECIAL ? anyOf('SpecialBountyTaskLibrary') : undefined;
  const task = special ?? anyOf('BountyTaskLibrary') ?? refuse('not there');
  const canMake = maker(role, role.items);
  const dish = oneOf(itemsOf(DISH).filter((id) => canMake(id, task.starLevel)));
  const extra = oneOf(rare());
  return whole<BountyTaskInfo>('BountyTaskInfo', {
    task_index,
    seq_id: ++bounties.made,
    task_id: task.id,
    task_type: special ? 2 : 1,
    refresh_time: now + PATIENCE,
    cost_list: dish ? [{ type: ITEM, id: dish, count: task.starLevel }] : [],
    extra_reward: whole<RewardInfo>('RewardInfo', {
      reward_item: extra ? [{ item_id: extra, item_count: 1 + task.starLevel }] : [],
    }),
    event_list: [events(RISK, rows('BountyTaskRiskLibrary'), task), events(GAIN, rows('BountyTaskYieldLibrary'), task)],
  });
}

/** Replaces a task by a new one, and returns it. */
function renew({ role, now }: { role: Role; now: number }, old: BountyTaskInfo): BountyTaskInfo {
  const task_info = newTask(role, old.task_index, now);
  role.bounties.tasks = role.bounties.tasks.map((task) => (task === old ? task_info : task));
  return task_info;
}

/** Whether a task wasn't begun in time. */
const isOver = ({ refresh_time }: BountyTaskInfo, now: number): boolean => refresh_time > 0 && refresh_time <= now;

function tasksOf(role: Role, now: number): BountyTaskInfo[] {
  if (!isOpen(role, row('FunctionOpen', FEATURE.bounties))) return [];
  const { bounties } = role;
  for (const task of bounties.tasks) if (isOver(task, now)) renew({ role, now }, task);
  for (let index = bounties.tasks.length + 1; index <= TASKS; index++) bounties.tasks.push(newTask(role, index, now));
  return bounties.tasks;
}

export const taskAt = ({ bounties }: Role, index: number): BountyTaskInfo =>
  bounties.tasks.find(({ task_index }) => task_index === index) ?? refuse('not there', `no bounty task ${index}`);

/** Whole seconds until a task that was started is finished. */
export function backIn(task: BountyTaskInfo, now: number): number {
  if (!task.start_time) return refuse('not now');
  const trip = tripOf(bountyRow(tables, task) ?? refuse('not there'), task);
  return Math.ceil(timeLeft(trip, now * 1000) / 1000);
}

const limitOf = ({ info }: Role): number => startLimit(tables, info.level) ?? 0;

const hasAllStarts = (role: Role): boolean => role.bounties.starts.task_count >= limitOf(role);

/** The events and the reward of a task, which are decided only once. */
function resultOf({ role, now }: { role: Role; now: number }, task: BountyTaskInfo): S2C_BountyTaskResults {
  const { results } = role.bounties;
  const known = results.find(({ task_index }) => task_index === task.task_index);
  if (known) return known;
  if (backIn(task, now) > EARLY) refuse('not ready');
  const crew = task.stationed_card_list.flatMap(({ card_id }) => role.cards.filter((card) => card.card_id === card_id));
  const members = crew.map(({ card_id: id, level, star_level: star }) => ({ id, level, star }));
  const { reward, ...news } = travel(task, members);
  const result = { ...news, task_reward: asReward(reward.filter(({ count }) => count > 0)) };
  results.push(result);
  return result;
}

/** Tasks outside the town, to which the player sends cards. */
export const bounties: Feature = {
  role: (now) => ({
    bounties: {
      tasks: [],
      made: 0,
      starts: { task_count: tables.rows('BountyTask')[0]?.recoverLimit ?? 0, check_time: now },
      results: [],
    },
  }),
  updates: { S2C_PushBountyTaskCount: (role) => ({ task_count_info: role.bounties.starts }) },

  due: [
    {
      when: (role) => (hasAllStarts(role) ? undefined : role.bounties.starts.check_time + START_TIME),
      happen({ role, now }) {
        role.bounties.starts = { task_count: role.bounties.starts.task_count + 1, check_time: now };
      },
    },
  ],

  /** Before this turn there were enough starts, so none was coming. */
  settles({ before, role, now }) {
    if (hasAllStarts(before) && !hasAllStarts(role)) role.bounties.starts.check_time = now;
  },

  hears: {
    use({ role }, item, count) {
      if (item === START_TICKET) role.bounties.starts.task_count += count;
    },
    newDay({ role }) {
      for (const card of role.cards) card.refresh_last = 0;
    },
  },

  answers: {
    C2S_GetBountyTask: ({ role, now, send }) => send('S2C_GetBountyTask', { task_info_list: tasksOf(role, now) }),

    C2S_RefreshBountyTask(turn, { task_index }) {
      const task = taskAt(turn.role, task_index);
      const task_info = isOver(task, turn.now + EARLY) ? renew(turn, task) : task;
      turn.send('S2C_RefreshBountyTask', { task_info });
    },

    C2S_BountyTaskRefresh(turn, { task_index, card_id, seq_id }) {
      const task = taskAt(turn.role, task_index);
      mustBe(task.seq_id, seq_id);
      if (task.start_time) refuse('not now');
      useBookkeeper(turn.role, card_id);
      turn.send('S2C_BountyTaskRefresh', { task_info: renew(turn, task) });
    },

    C2S_BountyTaskStart({ role, now, pay, send }, { task_index, card_list, seq_id }) {
      const task = taskAt(role, task_index);
      mustBe(task.seq_id, seq_id);
      const { starts } = role.bounties;
      if (task.start_time) refuse('not now');
      if (starts.task_count < 1) refuse('no more today');
      const crew = [...new Set(card_list.map(({ card_id }) => card_id))].map(
        (id) => role.cards.find(({ card_id, level }) => card_id === id && level > 0) ?? refuse('not there'),
      );
      const { dispatchNum } = bountyRow(tables, task) ?? refuse('not there');
      if (!crew.length || crew.length > dispatchNum) refuse('not ready');
      if (crew.some(({ card_id }) => row('Card', card_id).career === COOK)) refuse('not there');
      if (crew.some((card) => card.stationed_building || card.bounty_task_id)) refuse('busy');
      pay(task.cost_list.map(({ type: kind, id, count }) => ({ kind, id, count })));
      starts.task_count--;
      for (const card of crew) Object.assign(card, { bounty_task_id: task.task_id, bounty_task_type: task.task_type });
      const stationed_card_list = crew.map(({ card_id }) => ({ card_id, is_hire: false }));
      Object.assign(task, { start_time: now, speed_up_time: 0, refresh_time: 0, stationed_card_list });
      send('S2C_BountyTaskStart', { task_info: task });
    },

    C2S_BountyTaskSpeedup(turn, { task_index, ...offer }) {
      const task = taskAt(turn.role, task_index);
      const { seconds, cost_info } = skip(turn, backIn(task, turn.now), offer);
      task.speed_up_time += seconds;
      turn.send('S2C_BountyTaskSpeedup', { task_info: task, cost_info });
    },

    C2S_BountyTaskResults: (turn, { task_index }) =>
      turn.send('S2C_BountyTaskResults', resultOf(turn, taskAt(turn.role, task_index))),

    /** The crew is free again, and the next task comes. */
    C2S_BountyTaskReceiveReward(turn, { task_index }) {
      const { role, reward, send, did } = turn;
      const task = taskAt(role, task_index);
      const result = resultOf(turn, task);
      reward(thingsOf(result.task_reward));
      role.bounties.results = role.bounties.results.filter((one) => one !== result);
      for (const { card_id } of task.stationed_card_list)
        for (const card of role.cards)
          if (card.card_id === card_id) Object.assign(card, { bounty_task_id: 0, bounty_task_type: 0 });
      send('S2C_BountyTaskReceiveReward', { task_info: renew(turn, task) });
      did('bounty', task.task_id);
    },
  },
};
