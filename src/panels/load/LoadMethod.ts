import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { game } from '../../core/game.ts';
import { Picture, Say, SayEarly, Show, ShowEarly } from '../../core/named.gen.ts';
import { fill, nothing, PanelMethod, snug } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { early, earlySpoken, entry, type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import { type TextInput, tweens } from '../../engine/index.ts';
import type { LoadProgress } from '../../managers/login/StagedLoading.ts';
import { gameName } from '../shared/gameName.ts';
import { typedEntry } from '../shared/typeByEar.ts';
import { hasRole, listedServers, type Server, serverName } from './servers.ts';

// The paragraphs of the legal texts.
const agreement = [
  Show.agreementWelcome,
  Show.agreementOwnership,
  Show.agreementAccount,
  Show.agreementManners,
  Show.agreementFairPlay,
  Show.agreementVirtualGoods,
  Show.agreementPurchases,
  Show.agreementMinors,
  Show.agreementPenalties,
  Show.agreementChanges,
] as const;
const privacy = [
  Show.privacyPurpose,
  Show.privacyLogin,
  Show.privacySavedGame,
  Show.privacyPublicProfile,
  Show.privacyHomeCity,
  Show.privacyChat,
  Show.privacyPayments,
  Show.privacyVoice,
  Show.privacySettings,
  Show.privacyYourRights,
] as const;

/** Milliseconds that the bar takes to reach a new value. */
const GLIDE = 250;

/** The height of a text. The least one keeps the button in its place when the notice arrives; longer texts scroll. */
const SHORTEST = 200;
const LONGEST = 580;
/** The room below the text. */
const GAP = 32;

const pages = ['LoadPage', 'Main', 'TempLogin'] as const;

/** Draws the loading and server pages, and makes the spoken entries. */
export class LoadMethod extends PanelMethod {
  static initConfigUI(root: RootOf<'Load'>): void {
    const { isInChina } = game.LoginManager;
    fill(root, {
      WideLogo: { visible: !isInChina },
      Name: gameName(),
      AgeLogo: { visible: isInChina },
      AgeBg: { visible: isInChina },
      'AgeBg.Label': isInChina ? `${early(ShowEarly.playFair)}<br/>${early(ShowEarly.playInModeration)}` : '',
      'Agreement.Bottom.ConfirmButton.Label': early(ShowEarly.ok),
      'Main.NoticeBtn.Label': early(ShowEarly.notice),
      'LoadPage.Load': early(ShowEarly.stillLoading),
      'VersionBtn.Label': early(ShowEarly.version, GlobalConfig.UpgradeVersion),
    });
  }

  /** Shows the words whose tables are loaded by now. */
  static initOtherUI(root: RootOf<'Load'>): void {
    fill(root, {
      'Main.StartBtn.Label': text(Show.startGame),
      'Main.AgreementBtn.Label': text(Show.userAgreement),
      'Main.PrivacyBtn.Label': text(Show.privacyPolicy),
      'ServerList.Label': text(Show.chooseServer),
      'ServerList.RecBtn.Label': text(Show.recommended),
      'ServerList.MyBtn.Label': text(Show.myServers),
      GameLogo: { visible: game.LoginManager.isInChina },
    });
  }

  // ---- pages ----

  static openPage(root: RootOf<'Load'>, page: (typeof pages)[number]): void {
    for (const name of pages) fill(root, { [name]: { visible: name === page } });
  }

  static initServerUI(root: RootOf<'Load'>, server: Server | undefined): void {
    fill(root, { 'Main.ServerBtn.Server': server ? serverName(server) : '' });
  }

  static initTempLoginUI(root: RootOf<'Load'>): void {
    LoadMethod.openPage(root, 'TempLogin');
    fill(root, {
      'TempLogin.TextInput': { prompt: text(Show.userName) },
      'TempLogin.LoginBtn.Label': text(Show.logIn),
    });
  }

  static drawProgress(root: RootOf<'Load'>, { progress, curCount, maxCount, textId }: LoadProgress): void {
    fill(root, { 'LoadPage.Load': early(textId, curCount, maxCount) });
    LoadMethod.drawBar(root, progress);
  }

  static drawBar(root: RootOf<'Load'>, progress: number): void {
    const bar = root.find('LoadPage.BarBg');
    const width = bar.width * progress;
    tweens.to(bar.find('Bar.Mask'), { width }, GLIDE);
    tweens.to(bar.find('Leaf'), { x: width }, GLIDE);
  }

  // ---- boxes over them ----

  static closeAllDialog(root: RootOf<'Load'>): void {
    fill(root, { Agreement: { visible: false }, ServerList: { visible: false } });
  }

  static initNoticeUI(root: RootOf<'Load'>, notice: string): void {
    showText(root, Picture.textPanel, early(ShowEarly.notice), notice);
  }

  static initAgreementUI(root: RootOf<'Load'>): void {
    showText(root, Picture.textPanel, text(Show.agreementTitle), agreement.map((id) => text(id)).join('<br/><br/>'));
  }

  static initPrivacyUI(root: RootOf<'Load'>): void {
    showText(root, Picture.textPanel, text(Show.privacyTitle), privacy.map((id) => text(id)).join('<br/><br/>'));
  }

  static initAddictionUI(root: RootOf<'Load'>): void {
    showText(root, Picture.noticePanel, text(Show.pleaseNote), text(Show.minorsPlayingHours));
  }

  static initAgeUI(root: RootOf<'Load'>): void {
    showText(root, Picture.noticePanel, early(ShowEarly.ageNotice), early(ShowEarly.ageNoticeWords));
  }

  /** Shows the list of servers: all, or only those with a role of the player. */
  static initServerListUI(root: RootOf<'Load'>, mine = false): void {
    const servers = listedServers().filter((server) => !mine || hasRole(server));
    const list = root.find('ServerList.List_2');
    list.render = (cell, index) => {
      cell.gray = servers[index]?.serverState !== 0;
    };
    fill(root, {
      ServerList: { visible: true },
      'ServerList.RecBtn': { selected: !mine },
      'ServerList.MyBtn': { selected: mine },
      'ServerList.List_2': servers.map((server) => ({ Label: serverName(server), data: server.serverId })),
      ...nothing('ServerList.Nothing', servers.length ? '' : text(Show.empty)),
    });
    list.scrollTo(0);
  }

  static initNoticeByA11y(notice: string): FocusItem[] {
    return [entry('ConfirmButton', early(ShowEarly.notice), notice, earlySpoken(SayEarly.tapToConfirm))];
  }

  /** The last entries are the texts that have buttons on the page. */
  static initMainByA11y(server: Server | undefined): FocusItem[] {
    const age = game.LoginManager.isInChina ? [entry('AgeLogo', early(ShowEarly.ageNotice))] : [];
    return [
      entry('StartBtn', ...(server ? [serverName(server)] : []), spoken(Say.tapToEnter)),
      entry('ServerBtn', spoken(Say.chooseAnotherServer)),
      {
        gameObj: { name: 'SpeedBtn' },
        get TTS() {
          return [spoken(Say.speechSpeed, game.TTSManager.getTTSSpeed()), spoken(Say.tapToChange)].join(',');
        },
      },
      entry('VersionBtn', earlySpoken(SayEarly.version, GlobalConfig.UpgradeVersion)),
      entry('NoticeBtn', early(ShowEarly.notice)),
      entry('AgreementBtn', spoken(Say.userAgreement)),
      entry('PrivacyBtn', spoken(Say.privacyPolicy)),
      ...age,
    ];
  }

  static initServerListByA11y(): FocusItem[] {
    return listedServers().map((server, index) => {
      const words = [serverName(server)];
      if (hasRole(server)) words.push(spoken(Say.playedHere));
      if (server.serverState !== 0) words.push(spoken(Say.serverClosed));
      return rowEntry('Button_List_2', index, server.serverId, ...words);
    });
  }

  static initTempLoginByA11y(field: TextInput): FocusItem[] {
    return [
      typedEntry(field, 'InputBtn', text(Show.userName), spoken(Say.tapToType)),
      typedEntry(field, 'LoginBtn', '', text(Show.logIn), spoken(Say.tapToConfirm)),
    ];
  }

  static initAgreementByA11y(): FocusItem[] {
    return spokenText(Say.userAgreement, agreement);
  }

  static initPrivacyByA11y(): FocusItem[] {
    return spokenText(Say.privacyPolicy, privacy);
  }

  /** The entry also says the advice at the foot of the page. */
  static initAgeByA11y(): FocusItem[] {
    return [
      entry('ConfirmButton', early(ShowEarly.ageNotice), spoken(Say.tapToCloseNotice), early(ShowEarly.ageNoticeWords)),
      entry('ConfirmButton', early(ShowEarly.playFair), early(ShowEarly.playInModeration)),
    ];
  }

  static initAddictionByA11y(): FocusItem[] {
    const words = [
      spoken(Say.noticeForMinors),
      spoken(Say.tapToCloseNotice),
      text(Show.pleaseNote),
      text(Show.minorsPlayingHours),
    ];
    return [entry('ConfirmButton', ...words)];
  }
}

/** The entries of a legal text: its title with the way out, then a paragraph each. */
const spokenText = (title: number, paragraphs: readonly number[]): FocusItem[] => [
  entry('ConfirmButton', spoken(title), spoken(Say.tapToCloseNotice), spoken(Say.tenParagraphs)),
  ...paragraphs.map((id) => entry('ConfirmButton', text(id))),
];

function showText(root: RootOf<'Load'>, plate: number, title: string, words: string): void {
  const box = root.find('Agreement');
  fill(box, {
    'Bottom.Bg': game.JsonTool.getExcelData('ResourceUI', plate)?.url ?? '',
    'Bottom.Title.Label': title,
    'Bottom.TextPanel.Label': words,
  });
  const page = box.find('Bottom.TextPanel');
  page.height = Math.min(Math.max(page.find('Label')?.height ?? 0, SHORTEST), LONGEST);
  page.scrollTo(0, 0);
  fill(box, { 'Bottom.ConfirmButton': { y: page.y + page.height + GAP } });
  snug(box.find('Bottom'), 'ConfirmButton');
  box.visible = true;
}
