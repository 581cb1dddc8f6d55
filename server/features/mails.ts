import type { Tables } from '../../src/core/tables.gen.ts';
import type { MailInfo } from '../../src/net/proto.gen.ts';
import { BOARD } from '../../src/rules/ranks.ts';
import { asReward, thingsOf } from '../../src/rules/rewards.ts';
import { rowsBy } from '../../src/rules/rowsBy.ts';
import { summed, type Thing, things } from '../../src/rules/things.ts';
import type { Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { DAY } from '../turn/seconds.ts';
import * as tables from '../turn/tables.ts';

declare module '../turn/role.ts' {
  interface Role {
    /** The newest last. */
    mails: MailInfo[];
    /** The number of letters so far. */
    mailCount: number;
  }
}

const WELCOME = 60001;

/** Seconds for which a letter is kept. */
const KEPT = 30 * DAY;
/** The same once its presents are taken. Boards write every day, so that ninety letters would lie there. */
const KEPT_EMPTY = 3 * DAY;

/**
 * Adds a letter, a row of "MailCfg", with its own presents or with these. Presents join an earlier letter of the same
 * kind, so that after an absence there aren't forty letters.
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
      reward_info: asReward(summed(presents ?? things(rewardType, rewardId, rewardCount))),
    }),
  );
}

const waits = (mail: MailInfo): boolean => !mail.receive_reward && thingsOf(mail.reward_info).length > 0;

/** The time of the last letter, or of the last presents that were added to one. */
const latest = ({ mails }: Role): number => Math.max(0, ...mails.map(({ send_time }) => send_time));

/** The places on rank boards that a letter rewards. */
const placesFor = rowsBy(({ mailId }: Tables['RankRewardCfg']) => mailId);

/** Whether a letter is the prize of a weekly board. Daily boards write to players each day, also while they are away. */
const isWeekly = (id: number): boolean =>
  placesFor(tables.rows('RankRewardCfg'), id).some(
    ({ rankId }) => tables.find('RankConf', rankId)?.rankType === BOARD.week,
  );

/** Whether the presents of a letter are the player's own, and not those that its row gives to everybody. */
const isEarned = (mail: MailInfo): boolean =>
  waits(mail) && (!tables.find('MailCfg', mail.mail_cfg_id)?.rewardType.length || isWeekly(mail.mail_cfg_id));

/** False for letters with earned rewards that came since the player's last visit. */
const isSeen = ({ login }: Role, mail: MailInfo): boolean => mail.send_time < login || !isEarned(mail);

/** The next letter whose time ends. */
const firstOld = (role: Role): MailInfo | undefined =>
  role.mails.reduce<MailInfo | undefined>(
    (first, mail) => (!(first && first.expire_time <= mail.expire_time) && isSeen(role, mail) ? mail : first),
    undefined,
  );

const find = ({ mails }: Role, id: number): MailInfo =>
  mails.find(({ mail_id }) => mail_id === id) ?? refuse('not there', `no mail ${id}`);

/** The player's letters, and the presents in them. */
export const mails: Feature = {
  role: () => ({ mails: [], mailCount: 0 }),

  hears: {
    begin: ({ role, now }) => post(role, now, WELCOME),
    /** For a player who was away, the time of earned letters begins on the return. */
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

  /** Tells a player in the game at once about a new letter. */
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

    /** 0 takes the presents of all letters. */
    C2S_MailReceiveReward({ role, now, reward, send }, { mail_id }) {
      const mail_list = (mail_id ? [find(role, mail_id)] : role.mails).filter(waits);
      if (!mail_list.length) refuse('already taken');
      for (const mail of mail_list) {
        const expire_time = Math.min(mail.expire_time, now + KEPT_EMPTY);
        Object.assign(mail, { read: true, receive_reward: true, expire_time });
      }
      reward(mail_list.flatMap(({ reward_info }) => thingsOf(reward_info)));
      send('S2C_MailRewardReceive', { mail_list });
    },

    /** 0 removes all read letters, except those with presents. */
    C2S_MailRemove({ role, send }, { mail_id }) {
      const isDone = (mail: MailInfo) => mail.read && !waits(mail);
      const gone = mail_id ? [find(role, mail_id)] : role.mails.filter(isDone);
      if (!gone.every(isDone)) refuse('not now');
      role.mails = role.mails.filter((mail) => !gone.includes(mail));
      send('S2C_MailRemove', { remove_id_list: gone.map((mail) => mail.mail_id) });
    },
  },
};
