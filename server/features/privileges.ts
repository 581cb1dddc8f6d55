import type { Tables } from '../../src/core/tables.gen.ts';
import type { PrivilegeFunctionInfo, PrivilegeInfo } from '../../src/net/proto.gen.ts';
import { PRIVILEGE } from '../../src/rules/privileges.ts';
import { type Thing, things } from '../../src/rules/things.ts';
import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import { find, row, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { post } from './mails.ts';

declare module '../turn/role.ts' {
  interface Role {
    /** The privileges that the player's cards lend, one of each kind, and every look. The cards are in `recharge`. */
    privileges: PrivilegeFunctionInfo[];
  }
}

/** The letter with daily presents that weren't collected, in "MailCfg". */
const LEFT = 63004;

/** The parts of a role that count here. */
interface Lent {
  readonly privileges: readonly PrivilegeFunctionInfo[];
}

/** The value of a kind of privilege; 0 without one. */
export const lent = ({ privileges }: Lent, kind: keyof typeof PRIVILEGE): number =>
  privileges.find(({ function_type }) => function_type === PRIVILEGE[kind])?.function_value ?? 0;

/** Whether a privilege lends the player a look at this time. */
export const lends = ({ privileges }: Lent, kind: 'frame' | 'bubble', id: number, now: number): boolean =>
  privileges.some(
    (one) => one.function_type === PRIVILEGE[kind] && one.function_value === id && one.expired_time > now,
  );

/** Adds up the privileges of all cards. Each look stays apart, with its own end. */
function count({ role, did }: Turn): void {
  const before = role.privileges;
  role.privileges = [];
  for (const { privilege_id, expired_time } of role.recharge.privilege_list)
    for (const id of find('PrivilegeCfg', privilege_id)?.functionId ?? []) {
      const { functionType: function_type, functionParam1: function_value } = row('PrivilegeFunctionCfg', id);
      const isLook = function_type === PRIVILEGE.frame || function_type === PRIVILEGE.bubble;
      const known = role.privileges.find((one) => !isLook && one.function_type === function_type);
      if (known) known.function_value += function_value;
      else role.privileges.push({ function_type, function_value, expired_time });
    }
  did('lend', before);
}

/** Extends a card that still runs. */
function extend({ role, now }: Turn, { id, validTime }: Tables['PrivilegeCfg']): void {
  const cards = role.recharge.privilege_list;
  const card = cards.find(({ privilege_id }) => privilege_id === id);
  if (card) card.expired_time += validTime;
  else cards.push({ privilege_id: id, expired_time: now + validTime, receive_reward: false });
}

const presentOf = ({ privilege_id }: PrivilegeInfo): Thing[] => {
  const { rewardType, rewardId, rewardCount } = row('PrivilegeCfg', privilege_id);
  return things(rewardType, rewardId, rewardCount);
};

/** Daily presents were paid for, so those that weren't collected come by letter. */
function sendLeft({ role, now }: Turn, isMeant: (card: PrivilegeInfo) => boolean = () => true): void {
  const left = role.recharge.privilege_list.filter((card) => !card.receive_reward && isMeant(card));
  if (left.length) post(role, now, LEFT, left.flatMap(presentOf));
}

const tell = ({ role, send }: Turn): void => send('S2C_RechargeRecord', role.recharge);

/** Cards for money: they run for a while, bring a daily present, and lend privileges. */
export const privileges: Feature = {
  role: () => ({ privileges: [] }),
  updates: { S2C_PrivilegeFunctionInfo: (role) => ({ privilege_function_list: role.privileges }) },

  due: [
    {
      when: ({ recharge }) => recharge.privilege_list.map(({ expired_time }) => expired_time).sort((a, b) => a - b)[0],
      happen(turn) {
        const { role, now } = turn;
        sendLeft(turn, ({ expired_time }) => expired_time <= now);
        role.recharge.privilege_list = role.recharge.privilege_list.filter((card) => card.expired_time > now);
        count(turn);
        tell(turn);
      },
    },
  ],

  hears: {
    buy(turn, offer) {
      const card = rows('PrivilegeCfg').find(({ rechargeId }) => rechargeId === offer);
      if (!card) return;
      extend(turn, card);
      count(turn);
    },
    newDay(turn) {
      const cards = turn.role.recharge.privilege_list;
      sendLeft(turn);
      for (const card of cards) card.receive_reward = false;
      if (cards.length) tell(turn);
    },
  },

  answers: {
    C2S_ReceivePrivilegeReward({ role, reward, send }) {
      const { privilege_list } = role.recharge;
      const waiting = privilege_list.filter((card) => !card.receive_reward);
      if (!waiting.length) refuse('already taken');
      for (const card of waiting) card.receive_reward = true;
      reward(waiting.flatMap(presentOf));
      send('S2C_ReceivePrivilegeReward', { privilege_list });
    },
  },
};
