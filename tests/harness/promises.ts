import { env } from 'node:process';
import { afterEach, beforeEach } from 'vitest';
import { backIn, taskAt } from '../../server/features/bounties.ts';
import { workLeft } from '../../server/features/construction.ts';
import { leftOf, lessonOf } from '../../server/features/school.ts';
import { rowFor, timeOfOne } from '../../server/features/stall.ts';
import { answers } from '../../server/host/answers.ts';
import { buildingAt, endOf, siteAt } from '../../server/rules/productionLines.ts';
import { EARLY } from '../../server/turn/feature.ts';
import type { Role } from '../../server/turn/role.ts';
import { row } from '../../server/turn/tables.ts';
import type { Turn } from '../../server/turn/turn.ts';
import { game } from '../../src/core/game.ts';
import { Say, Show } from '../../src/core/named.gen.ts';
import type { PanelControl } from '../../src/core/PanelControl.ts';
import { StringUtil } from '../../src/core/StringUtil.ts';
import { nameFor } from '../../src/core/words.ts';
import { listRow, type Node, type Socket } from '../../src/engine/index.ts';
import { rowOf } from '../../src/managers/items/itemLists.ts';
import type { Requests } from '../../src/net/proto.gen.ts';
import { SHOP_TOKEN } from '../../src/rules/shops.ts';
import { CURRENCY, EXPERIENCE, ITEM, SKILL } from '../../src/rules/things.ts';
import { type Amount, amountsIn, read, timesIn } from './amounts.ts';

type Reasons = { readonly [K in keyof Requests]?: string };

/** Requests whose rewards can't be compared. */
const unknown: Reasons = {
  C2S_ActivityLottery: 'the prizes are drawn',
  C2S_DirectPurchase_FreeBuy: 'by sight the list of packs leaves out the contents',
  C2S_LimitLottery_Lottery: 'the prizes are drawn',
  C2S_PutGoods: 'the goods before them may have sold meanwhile',
};

/** Requests that may bring only a part of what was named. */
const partial: Reasons = {
  C2S_BuyGoods: 'each thing has a request of its own',
  C2S_OrdersNpcFavorReward: 'later rewards are named, too',
  C2S_OrdersReceiveReward: 'a friend may have brought the goods',
  C2S_ReceiveCycleTaskActiveReward: 'later rewards are named, too',
};

/** Requests that may bring a little more than was named. */
const growing: Reasons = {
  C2S_BuildingAFKReward: 'it grows until the server answers',
};

/** Requests that begin something, with the seconds until it ends; for goods, until the first piece is sold. */
const waits: { readonly [K in keyof Requests]?: (turn: Turn, asked: Requests[K]) => number | undefined } = {
  C2S_BountyTaskStart: ({ role, now }, { task_index }) => backIn(taskAt(role, task_index), now),
  C2S_BuildingConstruction(turn) {
    const building = turn.role.buildings.at(-1);
    return building && workLeft(turn, building);
  },
  C2S_BuildingUpLevel: (turn, { building_seq_id }) => workLeft(turn, buildingAt(turn.role, building_seq_id)),
  C2S_CardHire({ role, now }, { card_id }) {
    const helper = role.hires.find((one) => one.card_id === card_id);
    return helper && helper.expired_time - now;
  },
  C2S_LearnSubAttributes: ({ role, now }, { profession_id, sub_attribute_id }) =>
    leftOf(lessonOf(role, profession_id, sub_attribute_id), now),
  C2S_MapEvent_Dispath: (_, { selectId }) => row('EventSelect', selectId).eventTime,
  C2S_ProductProduction({ role, now }, asked) {
    const { line } = siteAt(role, asked);
    // Others may have to be made first.
    return line.produce_queue.length === 1 ? (endOf(role, line) ?? now) - now : undefined;
  },
  C2S_PutGoods({ role }, { shop_type, item_info }) {
    const offer = rowFor(shop_type, item_info?.item_id ?? 0);
    return offer && timeOfOne(offer, role.privileges);
  },
};

/** Whatever players were told and didn't get. */
let broken: string[] = [];

// ---- what the player is told ----

interface Press {
  readonly panel: string;
  /** By sight. */
  readonly button?: Node;
  /**
   * By ear the focused entry, then those that led to it, which a finger may have found without a press. By sight what is
   * on the button, then around it, and so on up to its row or its panel.
   */
  readonly texts: readonly string[];
  /** Whether the texts are only about this press. A whole panel may show much else. */
  readonly isExact: boolean;
  /** The things that were compared with these texts. */
  readonly compared: Set<string>;
}

/** The presses in the present panel and on the way to it, the last one first. */
let presses: readonly Press[] = [];

/** The entries through which a player by ear has come to the present level. */
const wayTo = ({ buttons, indexList, curLevel }: PanelControl): string[] =>
  buttons.slice(0, curLevel).flatMap((list, level) => list[indexList[level] ?? 0]?.TTS ?? []);

const isShown = (node?: Node): boolean => !node || (!node.destroyed && node.visible && isShown(node.parentNode));

/** Notes what the player sees or hears at a press. By ear there is no button. */
export function notePress(button?: Node): void {
  const front = game.PanelManager.curCtrl;
  // A reward tells what has already come.
  if (!front || front.name === 'RewardDialog') return;
  const row = button && listRow(button)?.cell;
  // The main screen names tasks, and what the player has.
  const end = row?.parentNode ?? (front.name === 'MainUI' ? button?.parentNode : front.panel.parentNode);
  const texts = button ? [] : [front.getTTS(), ...wayTo(front).toReversed()];
  for (let at = button; at && at !== end; at = at.parentNode) texts.push(read(at));
  const open = new Set<string>();
  for (let at: typeof front | undefined = front; at && at.name !== 'MainUI'; at = at.parent) open.add(at.name);
  // What a whole panel showed still counts in a question over it, but not after the next press there. Neither does a row
  // of a page that the player has left.
  const earlier = presses.filter(
    ({ panel, isExact, button }) => open.has(panel) && (panel !== front.name || (isExact && isShown(button))),
  );
  presses = [{ panel: front.name, button, texts, isExact: !button || !!row, compared: new Set() }, ...earlier];
}

/** Texts about what is left, such as "Trips left: 2 of 4", never name less than nothing. */
const { getString } = StringUtil.prototype;
StringUtil.prototype.getString = function (table, id, ...values) {
  const words = getString.call(this, table, id, ...values);
  const name = (table === 'Text' ? Show : Say)[Number(id)] ?? '';
  if (name.endsWith('Left') && values.some((value) => Number(value) < 0)) broken.push(`The player is told: ${words}`);
  return words;
};

// ---- what the server does ----

/** The presses before each request, which may arrive after others. */
const causes = new WeakMap<Uint8Array, readonly Press[]>();
/** Those before the request that the server answers now. */
let present: readonly Press[] = [];

export function followRequests(client: Socket, server: Socket): void {
  const send = client.send.bind(client);
  client.send = (frame) => {
    causes.set(frame, presses);
    send(frame);
  };
  const { onMessage } = server;
  server.onMessage = (frame) => {
    present = causes.get(frame as Uint8Array) ?? [];
    onMessage(frame);
  };
}

const keyOf = (kind: number, id: number | string): string => `${kind} ${id}`;

function thingOf(key: string) {
  const [kind = 0, id = 0] = key.split(' ').map(Number);
  return { kind, row: rowOf(kind, id) };
}

/** The amounts of all that the player has. */
function amountsOf({ currencies, items, careers, info, tokens }: Role): Map<string, number> {
  const skills = careers.flatMap(({ sub_attributes }) => sub_attributes);
  return new Map([
    ...Object.entries(currencies).map(([id, count]) => [keyOf(CURRENCY, id), count] as const),
    ...Object.entries(items).map(([id, count]) => [keyOf(ITEM, id), count] as const),
    ...skills.map((skill) => [keyOf(SKILL, skill.sub_attribute_id), skill.sub_attribute_value] as const),
    [keyOf(CURRENCY, EXPERIENCE), info.experience],
    [keyOf(CURRENCY, SHOP_TOKEN), tokens.count],
  ]);
}

const sumOf = (amounts: readonly Amount[]): Amount => ({
  count: amounts.reduce((sum, { count }) => sum + count, 0),
  slack: amounts.reduce((sum, { slack }) => sum + slack, 0),
});

/**
 * Compares how much of a thing the player got or paid with the last text that names an amount of it. Returns this text
 * if it promised a reward, and nothing else.
 */
function compare(request: string, key: string, had: number, has: number): string | undefined {
  const { kind, row } = thingOf(key);
  const isReward = has > had;
  if (!row || (isReward && request in unknown)) return;
  const change = Math.abs(has - had);
  const growth = (count: number) => (request in growing ? 1 + count / 40 : 0);
  const fits = ({ count, slack }: Amount) => {
    const more = change - count;
    // A price may fall: that of a speed-up does with the time that is left.
    return more <= slack + (isReward ? growth(count) : 0) && (!isReward || more >= -slack);
  };
  const isOwned = ({ count }: Amount) => [had, has].some((own) => Math.abs(own - count) <= own / 100);
  for (const { texts, isExact, compared } of present) {
    if (compared.has(key)) continue;
    for (const text of texts) {
      const amounts = amountsIn(text, kind, row);
      const isKept = amounts.length > 0 && [...amounts, sumOf(amounts)].some(fits);
      if (!isKept && amounts.every(isOwned)) continue;
      for (const press of present) press.compared.add(key);
      if (!isKept)
        broken.push(`${request} changes ${nameFor(2, row)} by ${has - had}, but the player was told: ${text}`);
      return isReward && isExact ? text : undefined;
    }
  }
  return undefined;
}

const tables = { [CURRENCY]: 'CurrencyCfg', [ITEM]: 'ItemCfg', [SKILL]: 'SubAttributeCfg' } as const;

/** Checks that the player has got, or paid, each thing in the text of a reward. Some things share a picture. */
function findMissing(request: string, text: string): void {
  const known = present.flatMap(({ compared }) => [...compared]);
  const pictures = known.map((key) => thingOf(key).row?.icon);
  for (const kind of [CURRENCY, ITEM, SKILL] as const)
    for (const row of game.JsonTool.getExcelData(tables[kind])) {
      if (known.includes(keyOf(kind, row.id)) || pictures.includes(row.icon)) continue;
      if (amountsIn(text, kind, row).some(({ count }) => count))
        broken.push(`${request} brings no ${nameFor(2, row)}, but the player was told: ${text}`);
    }
}

/** Compares how long the player has to wait with the last text that names a time. */
function compareTime(request: string, real?: number): void {
  const text = present.flatMap(({ texts }) => texts).find((one) => timesIn(one).length);
  if (!real || !text) return;
  // Only the two largest units are told.
  if (!timesIn(text).some((told) => Math.abs(told - real) <= EARLY + real / 50))
    broken.push(`${request} takes ${real} seconds, but the player was told: ${text}`);
}

for (const [name, answer] of Object.entries(answers) as [keyof Requests, (turn: Turn, request: never) => void][])
  Object.assign(answers, {
    [name](turn: Turn, request: never) {
      const had = amountsOf(turn.role);
      answer(turn, request);
      if (turn.role.info.role_id !== game.RoleManager?.getRoleId()) return;
      compareTime(name, waits[name]?.(turn, request));
      const has = amountsOf(turn.role);
      const rewards = new Set<string>();
      for (const key of new Set([...had.keys(), ...has.keys()])) {
        const [before = 0, after = 0] = [had.get(key), has.get(key)];
        const text = before === after ? undefined : compare(name, key, before, after);
        if (text && !(name in partial)) rewards.add(text);
      }
      for (const text of rewards) findMissing(name, text);
      // Some tests repeat a request, for which nobody has pressed anything.
      present = [];
    },
  });

/** Fails each test in which the player gets less than they were told, or pays more. */
export function watchPromises(): void {
  if (env.FAULT) return;
  beforeEach(() => {
    presses = [];
    broken = [];
  });
  afterEach(() => {
    if (broken.length) throw new Error([...new Set(broken)].join('\n'));
  });
}
