import { GlobalConfig } from '../core/GlobalConfig.ts';
import { game } from '../core/game.ts';
import { PrefabsConfig } from '../core/resourceLists.ts';
import { TouchType } from '../core/TouchType.ts';
import { type Button, type Label, make, type Node, type NodeSpec, type ScrollPanel, stage } from '../engine/index.ts';
import { ConsoleLog } from './ConsoleLog.ts';
import { GmBox } from './GmBox.ts';
import { ownTaps } from './ownTaps.ts';
import { Statistics } from './Statistics.ts';

const GAP = 20;

/** The two labels of a switch: for off, and for on. */
const words = {
  Log: ['显示日志', '隐藏日志'],
  Switch: ['开启辅助功能', '关闭辅助功能'],
  Stat: ['开启性能统计', '隐藏性能统计'],
  Hide: ['显示界面', '隐藏界面'],
  GM: ['开启GM工具', '关闭GM工具'],
} as const;
type Switch = keyof typeof words;

/** The tools that developers see above every panel: the log, some switches and the box of commands. */
export class Overlay {
  readonly #box = stage.root.add(make({ type: 'Node', name: 'Panel_Editor', mouseThrough: true }));
  readonly #logView: ScrollPanel;
  readonly #log: ConsoleLog;
  readonly #buttons = new Map<Switch, Button>();
  readonly #closeAll: () => void;
  #gm?: GmBox;
  #statistics?: Statistics;
  #isClosed = false;

  constructor(closeAll: () => void) {
    this.#closeAll = closeAll;
    this.#box.resize(stage.width, stage.height);
    this.#logView = this.#box.add(make(logView()) as ScrollPanel);
    this.#log = new ConsoleLog(() => this.#drawLog());
    this.#box.add(make(version()));
    void this.#addButtons();
  }

  close(): void {
    this.#isClosed = true;
    this.#log.restore();
    this.#log.clear();
    this.#statistics?.close();
    this.#buttons.get('Hide')?.destroy();
    this.#box.destroy();
    game.ResourceManager.clearRes(PrefabsConfig[1006]);
  }

  async #addButtons(): Promise<void> {
    const prefab = await game.ResourceManager.load<NodeSpec>(PrefabsConfig[1006]);
    if (!prefab || this.#isClosed) return;
    const add = (name: string, text: string, place: object, act: () => void, parent = this.#box): Button => {
      const button = parent.add(make(prefab)) as Button;
      Object.assign(button, { name: `${name}Btn_EditorListener`, label: text, layout: place });
      ownTaps(button, act);
      return button;
    };
    const { width, height } = make(prefab);
    const row = (i: number) => GAP + i * (height + GAP);
    const right = { right: GAP };
    const left = { right: 2 * GAP + width };
    const toggle = (kind: Switch, name: string, place: object, isOn = false) =>
      this.#buttons.set(
        kind,
        add(name, words[kind][isOn ? 1 : 0], place, () => this.switchBtn(kind)),
      );
    toggle('Log', 'log', { ...right, top: row(0) });
    add('clear', '清空日志', { ...left, top: row(0) }, () => this.#clear());
    add('close', '关闭所有功能', { ...left, top: row(1) }, this.#closeAll);
    toggle('Switch', 'switch', { ...right, top: row(1) }, game.AccessHandler.isAccessibility);
    toggle('Stat', 'stat', { ...right, top: row(2) });
    const hide = add('hide', words.Hide[1], { left: GAP, top: GAP }, () => this.switchBtn('Hide'), stage.root);
    hide.scale.set(0.5, 1);
    this.#buttons.set('Hide', hide);
    toggle('GM', 'gm', { ...right, top: row(3) });
    this.#gm = new GmBox(this.#box);
  }

  switchBtn(kind: Switch): void {
    if (kind === 'Log') this.#show(kind, this.#logView, !this.#logView.visible);
    if (kind === 'GM' && this.#gm) this.#show(kind, this.#gm.node, !this.#gm.node.visible);
    if (kind === 'Hide') {
      this.#show(kind, this.#box, !this.#box.visible);
      this.#setStatistics(false);
    }
    if (kind === 'Stat') this.#setStatistics(!this.#statistics);
    if (kind === 'Switch') {
      const toEar = !game.AccessHandler.isAccessibility;
      game.TouchHandler.operationMode = toEar ? TouchType.Accessibility : TouchType.Common;
      this.#word(kind, toEar);
    }
    if (kind === 'Log' && this.#logView.visible) {
      this.#drawLog();
      this.#logView.scrollTo(0, Number.MAX_SAFE_INTEGER);
    }
  }

  #show(kind: Switch, node: Node, isOn: boolean): void {
    node.visible = isOn;
    this.#word(kind, isOn);
  }

  #word(kind: Switch, isOn: boolean): void {
    const button = this.#buttons.get(kind);
    if (button) button.label = words[kind][isOn ? 1 : 0];
  }

  #setStatistics(isOn: boolean): void {
    this.#statistics?.close();
    this.#statistics = isOn ? new Statistics() : undefined;
    this.#word('Stat', isOn);
  }

  #clear(): void {
    this.#log.clear();
  }

  /** A hidden log costs nothing. */
  #drawLog(): void {
    const label = this.#logView?.visible && this.#logView.child('Label');
    if (label) (label as Label).text = this.#log.text;
  }
}

const logView = (): NodeSpec => ({
  type: 'ScrollPanel',
  name: 'LogView',
  width: stage.width,
  height: 0.66 * stage.height,
  alpha: 0.8,
  visible: false,
  bar: false,
  nodes: [{ type: 'Label', name: 'Label', width: stage.width, fontSize: 25, wrap: true, background: '#222222' }],
});

const version = (): NodeSpec => ({
  type: 'Label',
  name: 'Version',
  x: 20,
  y: stage.height - 40,
  fontSize: 20,
  bold: true,
  color: '#ffd700',
  background: '#222222',
  alpha: 0.8,
  text: `${GlobalConfig.VERSION} | ${GlobalConfig.UpgradeVersion}`,
});
