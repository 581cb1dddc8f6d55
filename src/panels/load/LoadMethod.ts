import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { game } from '../../core/game.ts';
import { fill, nothing, PanelMethod, snug } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { early, earlySpoken, entry, type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import { type TextInput, tweens } from '../../engine/index.ts';
import type { LoadProgress } from '../../managers/login/StagedLoading.ts';
import { gameName } from '../shared/gameName.ts';
import { typedEntry } from '../shared/typeByEar.ts';
import { hasRole, listedServers, type Server, serverName } from './servers.ts';

// The paragraphs of the legal texts.
const agreement = [30001, 30002, 30003, 30004, 30005, 30006, 30007, 30008, 30009, 30010] as const;
const privacy = [30101, 30102, 30103, 30104, 30105, 30106, 30107, 30108, 30109, 30110] as const;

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
      'AgeBg.Label': isInChina ? `${early(10243)}<br/>${early(10244)}` : '',
      'Agreement.Bottom.ConfirmButton.Label': early(10547),
      'Main.NoticeBtn.Label': early(10247),
      'LoadPage.Load': early(10245),
      'VersionBtn.Label': early(10564, GlobalConfig.UpgradeVersion),
    });
  }

  /** Shows the words whose tables are loaded by now. */
  static initOtherUI(root: RootOf<'Load'>): void {
    fill(root, {
      'Main.StartBtn.Label': text(10252),
      'Main.AgreementBtn.Label': text(10246),
      'Main.PrivacyBtn.Label': text(10257),
      'ServerList.Label': text(10251),
      'ServerList.RecBtn.Label': text(10249),
      'ServerList.MyBtn.Label': text(10250),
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
    fill(root, { 'TempLogin.TextInput': { prompt: text(12703) }, 'TempLogin.LoginBtn.Label': text(12704) });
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
    showText(root, 10115, early(10247), notice);
  }

  static initAgreementUI(root: RootOf<'Load'>): void {
    showText(root, 10115, text(10688), agreement.map((id) => text(id)).join('<br/><br/>'));
  }

  static initPrivacyUI(root: RootOf<'Load'>): void {
    showText(root, 10115, text(10689), privacy.map((id) => text(id)).join('<br/><br/>'));
  }

  static initAddictionUI(root: RootOf<'Load'>): void {
    showText(root, 10497, text(10546), text(30301));
  }

  static initAgeUI(root: RootOf<'Load'>): void {
    showText(root, 10497, early(10559), early(10560));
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
      ...nothing('ServerList.Nothing', servers.length ? '' : text(10069)),
    });
    list.scrollTo(0);
  }

  static initNoticeByA11y(notice: string): FocusItem[] {
    return [entry('ConfirmButton', early(10247), notice, earlySpoken(10141))];
  }

  /** The last entries are the texts that have buttons on the page. */
  static initMainByA11y(server: Server | undefined): FocusItem[] {
    const age = game.LoginManager.isInChina ? [entry('AgeLogo', early(10559))] : [];
    return [
      entry('StartBtn', ...(server ? [serverName(server)] : []), spoken(10865)),
      entry('ServerBtn', spoken(10361)),
      {
        gameObj: { name: 'SpeedBtn' },
        get TTS() {
          return [spoken(10830, game.TTSManager.getTTSSpeed()), spoken(72054)].join(',');
        },
      },
      entry('VersionBtn', earlySpoken(10142, GlobalConfig.UpgradeVersion)),
      entry('NoticeBtn', early(10247)),
      entry('AgreementBtn', spoken(10927)),
      entry('PrivacyBtn', spoken(10928)),
      ...age,
    ];
  }

  static initServerListByA11y(): FocusItem[] {
    return listedServers().map((server, index) => {
      const words = [serverName(server)];
      if (hasRole(server)) words.push(spoken(10359));
      if (server.serverState !== 0) words.push(spoken(10360));
      return rowEntry('Button_List_2', index, server.serverId, ...words);
    });
  }

  static initTempLoginByA11y(field: TextInput): FocusItem[] {
    return [
      typedEntry(field, 'InputBtn', text(12703), spoken(10113)),
      typedEntry(field, 'LoginBtn', '', text(12704), spoken(10141)),
    ];
  }

  static initAgreementByA11y(): FocusItem[] {
    return spokenText(10927, agreement);
  }

  static initPrivacyByA11y(): FocusItem[] {
    return spokenText(10928, privacy);
  }

  /** The entry also says the advice at the foot of the page. */
  static initAgeByA11y(): FocusItem[] {
    return [
      entry('ConfirmButton', early(10559), spoken(10930), early(10560)),
      entry('ConfirmButton', early(10243), early(10244)),
    ];
  }

  static initAddictionByA11y(): FocusItem[] {
    const words = [spoken(10929), spoken(10930), text(10546), text(30301)];
    return [entry('ConfirmButton', ...words)];
  }
}

/** The entries of a legal text: its title with the way out, then a paragraph each. */
const spokenText = (title: number, paragraphs: readonly number[]): FocusItem[] => [
  entry('ConfirmButton', spoken(title), spoken(10930), spoken(10926)),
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
