import type { Tables } from '../../src/core/tables.gen.ts';
import { clock } from '../../src/engine/clock.ts';
import { random } from '../../src/engine/random.ts';
import type { visitask } from '../../src/net/proto.gen.ts';
import { nextDay } from '../../src/rules/days.ts';
import { priceOf } from '../../src/rules/prices.ts';
import { CONTRIBUTION, currency, things } from '../../src/rules/things.ts';
import { afterDeed, deedsThatCount } from '../rules/goals.ts';
import { maker } from '../rules/goods.ts';
import type { Deeds } from '../turn/deeds.ts';
import type { Feature } from '../turn/feature.ts';
import { mustBe, refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { find, row, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';

declare module '../turn/role.ts' {
  interface Role {
    visits: visitask[];
    /** The time of the last visits, in seconds. */
    visitTime: number;
  }
}

/** The visitors' places in town. */
const places = [1, 2, 3];

/** The hours at which visitors come. */
const hours = [8, 14, 20];

/** The score of a visit for the town. */
const WORTH = 2;

/** The time of the next visits, in seconds. */
function nextVisit({ visitTime }: Role): number {
  const last = visitTime * 1000;
  const times = [last, nextDay(last)].flatMap((day) => hours.map((hour) => clock.date(day).setHours(hour, 0, 0, 0)));
  return (times.find((time) => time > last) ?? last) / 1000;
}

/**
 * The next visit. Nobody comes twice at a time, or asks for products that the player can't make, or for other things
 * that she doesn't have.
 */
function whoComes(role: Role): Tables['VisitTaskCfg'] | undefined {
  const here = role.visits.map(({ id }) => row('VisitTaskCfg', id).profileId);
  const canMake = maker(role, role.items);
  const canGet = (id: number, count: number) =>
    find('ProductsCostCfg', id) ? canMake(id, count) : (role.items[id] ?? 0) >= count;
  const wishes = rows('VisitTaskCfg').filter(
    (wish) =>
      !here.includes(wish.profileId) &&
      priceOf(wish).every(({ id, count }) => canGet(id, count)) &&
      (!wish.param3 || canGet(wish.param3, 1)),
  );
  return wishes[Math.floor(random() * wishes.length)];
}

function fillPlaces({ role, did }: Turn): void {
  for (const pos of places) {
    const wish = role.visits.some((visit) => visit.pos === pos) ? undefined : whoComes(role);
    if (!wish) continue;
    role.visits.push({ id: wish.id, plot: false, value: 0, pos, taskType: wish.taskType });
    did('visitor', wish.mainBodyId);
  }
}

const visitAt = ({ visits }: Role, pos: number): visitask =>
  visits.find((visit) => visit.pos === pos) ?? refuse('not there', `no visitor at ${pos}`);

function leave(role: Role, pos: number): void {
  role.visits = role.visits.filter((visit) => visit.pos !== pos);
}

const note =
  <K extends keyof Deeds>(deed: K) =>
  ({ role }: Turn, ...about: Deeds[K]): void => {
    for (const visit of role.visits)
      visit.value = afterDeed(row('VisitTaskCfg', visit.id), visit.value, deed, ...about);
  };

/** Townspeople who visit the player and have a wish. */
export const visits: Feature = {
  role: (now) => ({ visits: [], visitTime: now }),
  updates: { S2C_pushVisitTaskInfo: ({ visits }) => ({ task_list: visits }) },

  due: [
    {
      when: nextVisit,
      happen(turn) {
        const { role, now, until } = turn;
        fillPlaces(turn);
        // With all places taken nobody else comes until the player is back.
        role.visitTime = role.visits.length < places.length ? now : until;
      },
    },
  ],

  hears: Object.fromEntries(deedsThatCount.map((deed) => [deed, note(deed)])),

  answers: {
    C2S_VisitTask_SetPlot({ role }, { pos }) {
      visitAt(role, pos).plot = true;
    },

    C2S_VisitTask_Finish({ role, pay, reward, did }, { pos, id: seen }) {
      const { id, value } = visitAt(role, pos);
      mustBe(id, seen);
      const wish = row('VisitTaskCfg', id);
      const price = priceOf(wish);
      if (!price.length && value < wish.param1) refuse('not ready');
      pay(price);
      leave(role, pos);
      reward([...things(wish.rewardType, wish.rewardId, wish.rewardCount), ...currency(CONTRIBUTION, WORTH)]);
      did('visit', id);
    },

    C2S_VisitTask_GiveUp({ role }, { pos, id: seen }) {
      const { id } = visitAt(role, pos);
      mustBe(id, seen);
      if (!row('VisitTaskCfg', id).isAbandon) refuse('not now');
      leave(role, pos);
    },
  },
};
