import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { MailInfo as MailMessage } from '../../net/proto.gen.ts';

/** A letter. Its times are milliseconds. */
export interface MailInfo extends MailMessage {
  /** The row with the letter's text; a letter without one brings its own text. */
  table?: Tables['MailCfg'];
}

/** Replaces the text of a letter that is unknown. */
const UNKNOWN = 60000;

function mailInfo(message: MailMessage): MailInfo {
  const { mail_cfg_id, send_time, expire_time } = message;
  const mail: MailInfo = { ...message, send_time: send_time * 1000, expire_time: expire_time * 1000 };
  const { JsonTool } = game;
  if (mail_cfg_id) mail.table = JsonTool.findRow('MailCfg', mail_cfg_id) ?? JsonTool.getExcelData('MailCfg', UNKNOWN);
  return mail;
}

const isDone = ({ read, receive_reward }: MailInfo): boolean => read && receive_reward;

/** Keeps the player's letters, the newest first; those that are read and emptied come last. */
export class MailManager {
  readonly #mails = new Map<number, MailInfo>();
  #list: readonly MailInfo[] = [];

  /** Whether a letter brings something. */
  hasReward({ reward_info }: MailMessage): boolean {
    return !!reward_info && reward_info.reward_item.length + reward_info.reward_currency.length > 0;
  }

  initMails(mails: readonly MailMessage[]): void {
    this.clearAll();
    this.updateMails(mails);
  }

  /** Known letters change in place, so that an open panel sees the change. */
  updateMails(mails: readonly MailMessage[]): void {
    for (const message of mails) {
      const known = this.#mails.get(message.mail_id);
      const mail = mailInfo(message);
      if (known) Object.assign(known, mail, { table: known.table });
      else this.#mails.set(mail.mail_id, mail);
    }
    const added = [...this.#mails.values()].filter((mail) => !this.#list.includes(mail));
    this.#sort([...this.#list, ...added]);
  }

  removeMails(ids: readonly number[]): void {
    for (const id of ids) this.#mails.delete(id);
    this.#sort(this.#list.filter(({ mail_id }) => !ids.includes(mail_id)));
  }

  #sort(mails: readonly MailInfo[]): void {
    this.#list = [...mails].sort((a, b) => Number(isDone(a)) - Number(isDone(b)) || b.send_time - a.send_time);
  }

  readonly getMail = (id: number) => this.#mails.get(id);
  readonly getMails = () => [...this.#list];
  /** Letters that were read and hold nothing more. */
  readonly getReceivedCount = () => this.#list.filter((mail) => mail.read && !this.isWaiting(mail)).length;
  readonly getUnreadCount = () => this.#list.filter(({ read }) => !read).length;
  /** Whether a letter still holds something. */
  readonly isWaiting = (mail: MailInfo) => this.hasReward(mail) && !mail.receive_reward;
  readonly canReceive = () => this.#list.some((mail) => this.isWaiting(mail));

  clearAll(): void {
    this.#mails.clear();
    this.#list = [];
  }
}
