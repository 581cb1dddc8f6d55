import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { spoken, text } from '../../core/words.ts';
import { due } from '../../managers/redpoints/news.ts';
import type { MailInfo } from '../../managers/social/MailManager.ts';
import { type Actions, type Hearing, type News, Panel } from '../Panel.ts';
import { sayMeanwhile } from '../shared/waiting.ts';
import { MailMethod } from './MailMethod.ts';

/** The list of the player's letters, and the open one over it. */
export class MailCtrl extends Panel<'Mail'> {
  protected override readonly found = { Mail2Button: 'HandleMail' };
  protected override readonly foundIn = { TextPanel: 'Btn_MailContent' };
  protected override readonly follows = { Button_List_1: 'MailMain.MailList.List_1' };
  /** The letter that was opened last. */
  #id = 0;

  get mailInfo(): MailInfo | undefined {
    return game.MailManager.getMail(this.#id);
  }

  protected override readonly levels = [
    () => MailMethod.initFirstListByA11y(),
    () => MailMethod.initSecondListByA11y(),
    () => (this.mailInfo ? MailMethod.initThirdListByA11y(this.mailInfo) : []),
  ];

  /** After a look at presents the player is where they were, in the list or in a letter. */
  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    const mails = game.MailManager.getMails();
    const letter = this.curLevel === 3 ? this.mailInfo : undefined;
    this.#showList();
    if (letter) {
      MailMethod.initMailUI(this.panel, letter);
      this.indexList[2] = mails.indexOf(letter);
    }
    this.enter(letter ? 3 : Math.min(this.curLevel, 2));
    if (this.curLevel > 1) return this.speakCurTTS();
    const waiting = mails.filter((mail) => game.MailManager.isWaiting(mail)).length;
    this.sayFirst(spoken(Say.mailCount, mails.length, waiting));
  }

  #showList(): void {
    MailMethod.showLayer(this.panel, false);
    MailMethod.initListUI(this.panel);
  }

  #open(mail: MailInfo): void {
    this.#id = mail.mail_id;
    // A letter that has just come brings all records anew.
    const place = game.MailManager.getMails().findIndex(({ mail_id }) => mail_id === mail.mail_id);
    game.SenderService.C2S_ReadMail({ mail_id: mail.mail_id });
    MailMethod.initMailUI(this.panel, mail);
    this.panel.find('MailInfo.TextPanel').scrollTo(0, 0);
    this.enter(2, place);
    this.enter(3, 0);
  }

  protected override readonly answers: Hearing = {
    S2C_GetMailList: () => this.openAnew(),
    S2C_ReadMail: () => {
      MailMethod.initListUI(this.panel);
      if (this.curLevel !== 3) return;
      if (this.hasGoneOn) this.enter(3);
      else this.enterAloud(3, 0);
    },
    S2C_MailRewardReceive: ({ data }) => this.#mailsChanged(data.mail_list.map(({ mail_id }) => mail_id)),
    S2C_MailRemove: ({ data }) => this.#mailsChanged(data.remove_id_list),
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  /** After the letter, its place in the list has the focus. Players who have gone on by now stay there. */
  #mailsChanged(ids: readonly number[]): void {
    game.SoundManager.playEffectById(Sound.mailDone);
    if (this.hasGoneOn || this.curLevel !== 3 || !ids.includes(this.#id)) return this.openAnew();
    this.#showList();
    if (game.MailManager.getMails().length) this.enter(2);
    else this.enter(1, 0);
    this.speakCurTTS();
  }

  override readonly news: News = {
    Btn_MailList: { ear: () => due('mail') },
    List_1: {
      eye: ({ mail_id }: MailInfo) => due('mail', mail_id),
      // The words of a read letter already say so.
      ear: ({ mail_id, read }: MailInfo) => !read && due('mail', mail_id) && Say.presentsInside,
    },
  };

  protected override readonly actions: Actions = {
    Btn_MailList: () => {
      if (!game.MailManager.getMails().length) return this.refuse('', spoken(Say.mailboxEmpty));
      this.enterAloud(2, 0);
    },
    Delete: () => {
      const count = game.MailManager.getReceivedCount();
      if (!count) return this.refuse(text(Show.noMailToDelete), spoken(Say.noMailToDelete));
      const remove = () => game.SenderService.C2S_MailRemove({ mail_id: 0 });
      this.openOver('Dialog', [
        1,
        [text(Show.readMailTitle), text(Show.confirmDeleteReadMail), text(Show.toBeDeleted, count)],
        remove,
      ]);
    },
    GetAll: () => {
      if (!game.MailManager.canReceive()) return this.refuse(text(Show.nothingToCollect), spoken(Say.nothingToCollect));
      game.SenderService.C2S_MailReceiveReward({ mail_id: 0 });
      game.TipsManager.showTip(Show.presentsComing);
      sayMeanwhile(() => game.TTSManager.publicTTS(Say.presentsComing));
    },
    Button_List_1: (mail: MailInfo) => this.#open(mail),
    Button_List_2: this.showThing,
    HandleMail: () => {
      const letter = this.mailInfo;
      if (!letter) return;
      const { mail_id } = letter;
      if (game.MailManager.isWaiting(letter)) game.SenderService.C2S_MailReceiveReward({ mail_id });
      else game.SenderService.C2S_MailRemove({ mail_id });
    },
    CloseInfo: () => {
      MailMethod.showLayer(this.panel, false);
      if (this.curLevel === 3) this.enter(2);
    },
  };

  // ---- gestures of play by ear ----

  /** From a letter back to the list. */
  override backLastPage(): void {
    if (this.curLevel === 3) MailMethod.showLayer(this.panel, false);
    super.backLastPage(undefined, true, false);
  }
}
