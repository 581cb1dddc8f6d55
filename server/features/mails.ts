import type { MailInfo } from '../../src/net/proto.gen.ts';
import { asReward, thingsOf } from '../../src/rules/rewards.ts';
import { summed, type Thing, things } from '../../src/rules/things.ts';
import type { Feature } from '../feature.ts';
import { whole } from '../messages.ts';
import { refuse } from '../refusal.ts';
import type { Role } from '../role.ts';
import * as tables from '../tables.ts';

declare module '../role.ts' {
  interface Role {
    /** The newest last. */
    mails: MailInfo[];
    /** How many letters the player has ever had. */
    mailCount: number;
  }
}

const WELCOME = 60001;

/** How long a letter is kept, in seconds. */
const KEPT = 30 * 24 * 60 * 60;

/**
 * Puts a letter into a player's box: a row of "MailCfg", with what it brings unless told otherwise. Such presents join
 * those that still lie in a letter of the kind, so that nobody comes back to forty letters.
 */
export function post(role: Role, now: number, mail_cfg_id: number, presents?: readonly Thing[]): void {
  const { rewardType, rewardId, rewardCount } = tables.row('MailCfg', mail_cfg_id);
  const last = presents && role.mails.find((mail) => mail.mail_cfg_id === mail_cfg_id && waits(mail));
  if (last) {
    const reward_info = asReward(summed([...thingsOf(last.reward_info), ...presents]));
    return void Object.assign(last, { reward_info, read: false, send_time: now, expire_time: now + KEPT });
  }
  role.mailCount += 1;
  role.mails.push(
    whole<MailInfo>('MailInfo', {
      mail_id: role.mailCount,
      mail_cfg_id,
      send_time: now,
      expire_time: now + KEPT,
      reward_info: asReward(presents ?? things(rewardType, rewardId, rewardCount)),
    }),
  );
}

const waits = (mail: MailInfo): boolean => !mail.receive_reward && thingsOf(mail.reward_info).length > 0;

/** When the last one came, or more was put into one. */
const latest = ({ mails }: Role): number => Math.max(0, ...mails.map(({ send_time }) => send_time));

/** Whether a letter brings what the player has earned, and not what all such letters bring. */
const isEarned = (mail: MailInfo): boolean =>
  waits(mail) && !tables.find('MailCfg', mail.mail_cfg_id)?.rewardType.length;

/** Letters with earned rewards wait for a player who hasn't been here since they came. */
const isSeen = ({ login }: Role, mail: MailInfo): boolean => !isEarned(mail) || mail.send_time < login;

/** The letter whose time ends first. */
const firstOld = (role: Role): MailInfo | undefined =>
  role.mails.reduce<MailInfo | undefined>(
    (first, mail) => (isSeen(role, mail) && !(first && first.expire_time <= mail.expire_time) ? mail : first),
    undefined,
  );

const find = ({ mails }: Role, id: number): MailInfo =>
  mails.find(({ mail_id }) => mail_id === id) ?? refuse('not there', `no mail ${id}`);

/** The player's letters, and the presents in them. */
export const mails: Feature = {
  role: () => ({ mails: [], mailCount: 0 }),

  hears: {
    begin: ({ role, now }) => post(role, now, WELCOME),
    /** For a player who was away, the time of such letters begins on the return. */
    come({ role, now }) {
      for (const mail of role.mails)
        if (isEarned(mail) && mail.send_time >= role.info.lastLoginTime) mail.expire_time = now + KEPT;
    },
  },

  due: [
    {
      when: (role) => firstOld(role)?.expire_time,
      happen({ role }) {
        const old = firstOld(role);
        role.mails = role.mails.filter((mail) => mail !== old);
      },
    },
  ],

  /** A player in the game is told at once that a letter has come. */
  settles({ before, role, isHere, send }) {
    if (isHere && latest(role) > latest(before)) send('S2C_GetMailList', { mail_list: role.mails });
  },

  answers: {
    C2S_GetMailList: ({ role, send }) => send('S2C_GetMailList', { mail_list: role.mails }),

    C2S_ReadMail({ role, send }, { mail_id }) {
      const mail_info = find(role, mail_id);
      mail_info.read = true;
      send('S2C_ReadMail', { mail_info });
    },

    /** 0 takes out of all letters what is still in them. */
    C2S_MailReceiveReward({ role, reward, send }, { mail_id }) {
      const mail_list = (mail_id ? [find(role, mail_id)] : role.mails).filter(waits);
      if (!mail_list.length) refuse('already taken');
      for (const mail of mail_list) Object.assign(mail, { read: true, receive_reward: true });
      reward(mail_list.flatMap(({ reward_info }) => thingsOf(reward_info)));
      send('S2C_MailRewardReceive', { mail_list });
    },

    /** 0 removes all that were read. A present that nobody has taken keeps its letter. */
    C2S_MailRemove({ role, send }, { mail_id }) {
      const isDone = (mail: MailInfo) => mail.read && !waits(mail);
      const gone = mail_id ? [find(role, mail_id)] : role.mails.filter(isDone);
      if (!gone.every(isDone)) refuse('not now');
      role.mails = role.mails.filter((mail) => !gone.includes(mail));
      send('S2C_MailRemove', { remove_id_list: gone.map((mail) => mail.mail_id) });
    },
  },
};
