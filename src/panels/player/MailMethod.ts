import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill, nothing, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import { escapeText, type List, type Node, type ScrollPanel } from '../../engine/index.ts';
import type { MailInfo } from '../../managers/social/MailManager.ts';
import { DAY_MS } from '../../rules/days.ts';
import { artOf, exactCount } from '../shared/thing.ts';

/** The height of the line above the presents, with the edges. */
const AROUND = 80;

/** The heights of a letter: below its words, between them and the presents, and the most of all. */
const FOOT = 176;
const GAP = 16;
const HIGHEST = 856;

const words = (own: string, id?: number): string =>
  id === undefined ? escapeText(own) : game.StringUtil.getString('TextMail', id);

const titleOf = ({ title, table }: MailInfo): string => words(title, table?.titleId);
const contentOf = ({ content, table }: MailInfo): string => words(content, table?.contentId);

const daysLeft = ({ expire_time }: MailInfo): number =>
  Math.floor((expire_time - game.ServerTimeManager.serverTime) / DAY_MS);

/** A thing that doesn't fit in one stack lies in several. */
function piles(thing: RewardEntry): RewardEntry[] {
  const most = thing.table && 'maxCount' in thing.table ? thing.table.maxCount : 0;
  if (!most || thing.count <= most) return [thing];
  const count = Math.ceil(thing.count / most);
  return Array.from({ length: count }, (_, i) => ({
    ...thing,
    count: i === count - 1 ? thing.count - most * (count - 1) : most,
  }));
}

const presentsOf = ({ reward_info }: MailInfo) =>
  reward_info ? game.ItemManager.getListByRewardInfo(reward_info) : [];

export class MailMethod extends PanelMethod {
  /** Shows the list, or a letter over the darkened list. */
  static showLayer(root: RootOf<'Mail'>, isMail: boolean): void {
    fill(root, { MailInfo: { visible: isMail, zOrder: 3 }, Bg: { zOrder: isMail ? 2 : 0 }, MailMain: { zOrder: 1 } });
  }

  static initListUI(root: RootOf<'Mail'>): void {
    const mails = game.MailManager.getMails();
    const list = root.find('MailMain.MailList.List_1');
    list.array = mails.map((mail) => ({
      Name: titleOf(mail),
      Time_1: game.Utilities.timestampToDate(mail.send_time, text(Show.dateFormat) || 'yyyy-MM-dd HH:mm'),
      Time_2: daysLeft(mail) > 0 ? text(Show.daysLeft, daysLeft(mail)) : text(Show.lastDay),
      Mail: uiPicture(mail.read ? Picture.readLetter : Picture.newLetter),
      Mask: { visible: mail.read },
      Received: { visible: mail.receive_reward },
      data: mail,
    }));
    fill(root, {
      'MailMain.Count': text(Show.unreadCount, game.MailManager.getUnreadCount(), mails.length),
      'MailMain.GetAll': { gray: !game.MailManager.canReceive() },
      ...nothing('MailMain.MailList.Nothing', mails.length ? '' : text(Show.noMail)),
    });
  }

  static initMailUI(root: RootOf<'Mail'>, mail: MailInfo): void {
    const { MailManager } = game;
    MailMethod.showLayer(root, true);
    fill(root, {
      'MailInfo.Title.Label': titleOf(mail),
      'MailInfo.TextPanel.Label': contentOf(mail),
      'MailInfo.HandleMail': { label: text(MailManager.isWaiting(mail) ? Show.collect : Show.deleteMail) },
      'MailInfo.ItemList': { visible: MailManager.hasReward(mail) },
    });
    const presents = root.find('MailInfo.ItemList');
    if (MailManager.hasReward(mail)) MailMethod.initItemUI(presents, mail);
    MailMethod.#fold(root.find('MailInfo'), presents.visible ? presents.height + GAP : 0);
  }

  /** Makes a letter as high as its words and presents. Long words scroll. */
  static #fold(letter: Node, presents: number): void {
    const page = letter.find('TextPanel') as ScrollPanel;
    const around = page.y + presents + FOOT;
    page.height = Math.min(page.find('Label')?.height ?? 0, HIGHEST - around);
    letter.height = around + page.height;
  }

  static initItemUI(box: Node, mail: MailInfo): void {
    const list = box.find('List_2') as List;
    list.array = presentsOf(mail)
      .flatMap(piles)
      .map((thing) => {
        const { Bg, Icon } = artOf(thing);
        return { Bottom: uiPicture(Picture.mailCell), Bg, Item: Icon, 'Number.Label': exactCount(thing), data: thing };
      });
    box.height = list.height + AROUND;
  }

  static initFirstListByA11y(): FocusItem[] {
    return [
      entry('Btn_MailList', spoken(Say.mailDetails)),
      entry('Delete', spoken(Say.deleteReadMail)),
      entry('GetAll', spoken(Say.collectAllMail)),
    ];
  }

  static initSecondListByA11y(): FocusItem[] {
    return game.MailManager.getMails().map((mail, index) => {
      const left = daysLeft(mail) > 0 ? spoken(Say.daysLeft, daysLeft(mail)) : spoken(Say.lastDay);
      const words = [titleOf(mail), MailMethod.mailState(mail), left];
      return { ...rowEntry('Button_List_1', index, mail, ...words), about: mail.mail_id };
    });
  }

  static mailState(mail: MailInfo): string {
    if (!mail.read) return spoken(Say.mailUnread);
    if (!game.MailManager.hasReward(mail)) return spoken(Say.mailRead);
    return spoken(mail.receive_reward ? Say.presentsCollected : Say.presentsInside);
  }

  static initThirdListByA11y(mail: MailInfo): FocusItem[] {
    const isWaiting = game.MailManager.isWaiting(mail);
    const content = spoken(
      Say.mailContent,
      [titleOf(mail), contentOf(mail), spoken(isWaiting ? Say.swipeForPresents : Say.rereadOrGoBack)].join(','),
    );
    const handle =
      isWaiting && mail.reward_info
        ? [game.ItemManager.getListTTSByRewardInfo(mail.reward_info), spoken(Say.tapToCollectAll)]
        : [spoken(Say.deleteMail)];
    return [entry('Btn_MailContent', content), entry('HandleMail', ...handle)];
  }
}
