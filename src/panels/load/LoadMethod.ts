import type { FocusItem } from '../../core/FocusItem.ts';
import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { game } from '../../core/game.ts';
import { PanelMethod } from '../../core/PanelMethod.ts';
import type { TextTable } from '../../core/StringUtil.ts';
import {
  type Button,
  type Image,
  type Label,
  type List,
  type Node,
  type ScrollPanel,
  type TextInput,
  tweens,
} from '../../engine/index.ts';
import type { LoadProgress } from '../../managers/StagedLoading.ts';
import { hasRole, listedServers, type Server, serverName } from './servers.ts';

const text = (table: TextTable, id: number, ...values: unknown[]) => game.StringUtil.getString(table, id, ...values);

/** The ten paragraphs of a legal text, by the id of the first. */
const paragraphs = (first: number) => Array.from({ length: 10 }, (_, i) => text('Text', first + i));

const AGREEMENT = 30001;
const PRIVACY = 30101;

/** How long the bar takes to where it should be, in milliseconds. */
const GLIDE = 250;

/** Pages that take turns, and boxes over them. */
const pages = ['LoadPage', 'Main', 'TempLogin'];
const boxes = ['Agreement', 'ServerList'];

/** An entry of the spoken list, for a node. Its parts are spoken one after the other. */
const entry = (name: string, ...parts: string[]): FocusItem => ({ TTS: parts.join(','), gameObj: { name } });

/** Draws the loading and server pages, and words what is heard of them. */
export class LoadMethod extends PanelMethod {
  static initConfigUI(root: Node): void {
    const { isInChina } = game.LoginManager;
    for (const name of ['AgeLogo', 'AgeBg']) show(root, name, isInChina);
    write(root, 'AgeBg.Label', isInChina ? `${text('TextLoad', 10243)}<br/>${text('TextLoad', 10244)}` : '');
    write(root, 'Agreement.Bottom.ConfirmButton.Label', text('TextLoad', 10547));
    write(root, 'Main.NoticeBtn.Label', text('TextLoad', 10247));
    write(root, 'LoadPage.Load', text('TextLoad', 10245));
    write(root, 'VersionBtn.Label', text('TextLoad', 10564, GlobalConfig.UpgradeVersion));
  }

  /** The words whose tables have arrived by now. */
  static initOtherUI(root: Node): void {
    write(root, 'Main.StartBtn.Label', text('Text', 10252));
    write(root, 'Main.AgreementBtn.Label', text('Text', 10246));
    write(root, 'Main.PrivacyBtn.Label', text('Text', 10257));
    write(root, 'ServerList.Label', text('Text', 10251));
    write(root, 'ServerList.RecBtn.Label', text('Text', 10249));
    write(root, 'ServerList.MyBtn.Label', text('Text', 10250));
    show(root, 'GameLogo', game.LoginManager.isInChina);
  }

  /** Shows one page, or none. */
  static openPage(root: Node, page?: 'LoadPage' | 'Main' | 'TempLogin'): void {
    for (const name of pages) show(root, name, name === page);
  }

  static closeAllDialog(root: Node): void {
    for (const name of boxes) show(root, name, false);
  }

  static initServerUI(root: Node, server: Server | undefined): void {
    write(root, 'Main.ServerBtn.Server', server ? serverName(server) : '');
  }

  /** Lets the bar glide to where the loading is. */
  static drawProgress(root: Node, { progress, curCount, maxCount, textId }: LoadProgress): void {
    write(root, 'LoadPage.Load', text('TextLoad', textId, curCount, maxCount));
    LoadMethod.drawBar(root, progress);
  }

  static drawBar(root: Node, progress: number): void {
    const bar = root.find('LoadPage.BarBg.Bar') as Node;
    const width = bar.width * progress;
    tweens.to(bar.child('Mask') as Node, { width }, GLIDE);
    tweens.to(root.find('LoadPage.BarBg.Leaf') as Node, { x: bar.x + width }, GLIDE);
  }

  // ---- boxes ----

  static initNoticeUI(root: Node, notice: string): void {
    showText(root, 10115, text('TextLoad', 10247), notice);
  }

  static initAgreementUI(root: Node): void {
    showText(root, 10115, text('Text', 10688), paragraphs(AGREEMENT).join('<br/>'));
  }

  static initPrivacyUI(root: Node): void {
    showText(root, 10115, text('Text', 10689), paragraphs(PRIVACY).join('<br/>'));
  }

  static initAddictionUI(root: Node): void {
    showText(root, 10497, text('Text', 10546), text('Text', 30301));
  }

  static initAgeUI(root: Node): void {
    showText(root, 10497, text('TextLoad', 10559), text('TextLoad', 10560));
  }

  static initTempLoginUI(root: Node): void {
    LoadMethod.openPage(root, 'TempLogin');
    (root.find('TempLogin.TextInput') as TextInput).prompt = '用户名';
    write(root, 'TempLogin.LoginBtn.Label', '登录');
  }

  /** The servers to choose from, all or only those with a role of the player. */
  static initServerListUI(root: Node, mine = false): void {
    const servers = listedServers().filter((server) => !mine || hasRole(server));
    show(root, 'ServerList', true);
    (root.find('ServerList.RecBtn') as Button).selected = !mine;
    (root.find('ServerList.MyBtn') as Button).selected = mine;
    const list = root.find('ServerList.List_2') as List;
    list.array = servers.map((server) => ({ Label: serverName(server), serverId: server.serverId }));
    list.scrollTo(0);
  }

  // ---- what is heard ----

  static initNoticeByA11y(notice: string): FocusItem[] {
    return [entry('ConfirmButton', text('TextLoad', 10247), notice, text('TextTTSLoad', 10141))];
  }

  /** The texts can be read by eye only with a tap on their buttons, so here they come last. */
  static initMainByA11y(server: Server | undefined): FocusItem[] {
    return [
      entry('StartBtn', ...(server ? [serverName(server)] : []), text('TextTTS', 10865)),
      entry('ServerBtn', text('TextTTS', 10361)),
      entry('VersionBtn', text('TextTTSLoad', 10142, GlobalConfig.UpgradeVersion)),
      entry('NoticeBtn', text('TextLoad', 10247)),
      entry('AgreementBtn', text('TextTTS', 10927)),
      entry('PrivacyBtn', text('TextTTS', 10928)),
    ];
  }

  static initServerListByA11y(): FocusItem[] {
    return listedServers().map((server, index) => ({
      TTS: [serverName(server), ...(hasRole(server) ? [text('TextTTS', 10359)] : [])].join(','),
      gameObj: { name: 'Button_List_2', index },
      data: server.serverId,
    }));
  }

  static initTempLoginByA11y(): FocusItem[] {
    return [entry('InputBtn', '用户名'), entry('LoginBtn', '登录')];
  }

  static initAgreementByA11y(): FocusItem[] {
    return spokenText(10927, AGREEMENT);
  }

  static initPrivacyByA11y(): FocusItem[] {
    return spokenText(10928, PRIVACY);
  }

  static initAddictionByA11y(): FocusItem[] {
    const words = [text('TextTTS', 10929), text('TextTTS', 10930), text('Text', 10546), text('Text', 30301)];
    return [entry('ConfirmButton', ...words)];
  }
}

/** A legal text: what it is and how to leave it, then one entry a paragraph. */
const spokenText = (title: number, first: number): FocusItem[] => [
  entry('ConfirmButton', text('TextTTS', title), text('TextTTS', 10930), text('TextTTS', 10926)),
  ...paragraphs(first).map((paragraph) => entry('ConfirmButton', paragraph)),
];

function show(root: Node, path: string, visible: boolean): void {
  (root.find(path) as Node).visible = visible;
}

function write(root: Node, path: string, words: string): void {
  (root.find(path) as Label).text = words;
}

/** Shows a text in the box, from its beginning. */
function showText(root: Node, plate: number, title: string, words: string): void {
  const box = root.find('Agreement.Bottom') as Node;
  (box.find('Bg') as Image).skin = game.JsonTool.getExcelData('ResourceUI', plate)?.url ?? '';
  write(box, 'Title.Label', title);
  write(box, 'TextPanel.Label', words);
  (box.find('TextPanel') as ScrollPanel).scrollTo(0, 0);
  show(root, 'Agreement', true);
}
