import { service } from '../../core/game.ts';
import type { MailInfo } from '../../net/proto.gen.ts';

/** The player's letters. Here their times are milliseconds. */
export class MailManager {
  readonly #mails = new Map<number, MailInfo>();

  /** Whether a letter brings something. */
  hasReward({ reward_info }: MailInfo): boolean {
    return !!reward_info && reward_info.reward_item.length + reward_info.reward_currency.length > 0;
  }

  initMails(mails: readonly MailInfo[]): void {
    this.#mails.clear();
    this.updateMails(mails);
  }

  updateMails(mails: readonly MailInfo[]): void {
    for (const mail of mails)
      this.#mails.set(mail.mail_id, {
        ...mail,
        send_time: mail.send_time * 1000,
        expire_time: mail.expire_time * 1000,
      });
  }

  removeMails(ids: readonly number[]): void {
    for (const id of ids) this.#mails.delete(id);
  }

  getMail(id: number): MailInfo | undefined {
    return this.#mails.get(id);
  }

  getMails(): MailInfo[] {
    return [...this.#mails.values()];
  }

  clearAll(): void {
    this.#mails.clear();
  }
}

declare module '../../core/game.ts' {
  interface Game {
    MailManager: MailManager;
  }
}
service('MailManager', () => new MailManager());
