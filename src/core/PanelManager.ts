import { clock, ease, make, type Node, type NodeSpec, stage, tweens } from '../engine/index.ts';
import { game } from './game.ts';
import { Sound } from './named.gen.ts';
import { type ArgsOf, ControlConfig, PanelConfig, type PanelKey } from './PanelConfig.ts';
import type { PanelControl } from './PanelControl.ts';

/** The scale from which a panel grows as it opens, and the milliseconds that it takes. */
const FAR = 0.93;
const ARRIVAL = 150;

/** Milliseconds in which the files of a panel come on most connections. */
const SOON = 600;

interface Opening {
  readonly openArgs: unknown;
  /** The panel to go back to, and the arguments that reopen it. */
  readonly parent?: PanelKey | PanelControl;
  readonly parentArgs: unknown;
  /** The parent stays on screen and only falls silent. */
  readonly keepParent: boolean;
}

/** In place of the arguments that reopen a panel: it continues under what had come by itself. */
export const CONTINUE = Symbol('continue');

/** Opens screens, leads back from them, and hands the touches to the one in front. */
export class PanelManager {
  /** By key, in the order of their first opening. */
  readonly #views = new Map<PanelKey, Node>();
  readonly #controllers = new Map<PanelKey, PanelControl>();
  #curCtrl?: PanelControl;
  /** Requests to open panels that come while another one opens. They run when it is ready. */
  #next?: (() => void)[];
  /** Loads the controllers that aren't here yet. Their panels open when it is done. */
  later?: () => Promise<unknown>;

  /** The panel in front. */
  get curCtrl(): PanelControl | undefined {
    return this.#curCtrl;
  }

  /** A panel just opens, or comes back to the front. */
  get isOpening(): boolean {
    return !!this.#next;
  }

  getPanelCtrl(key: PanelKey): PanelControl | undefined {
    return this.#controllers.get(key);
  }

  /** Opens at once if the prefab is loaded. Otherwise the old panel keeps working until then. */
  openPanel<K extends PanelKey>(
    key: K,
    openArgs?: ArgsOf<K>,
    parent?: PanelKey | PanelControl,
    parentArgs?: unknown,
    keepParent = false,
  ): void {
    const prefab = PanelConfig[key];
    if (!prefab) return console.warn(`PanelConfig中不存在名为${key}的界面`);
    if (!ControlConfig[key] && this.later) {
      const from = this.#curCtrl;
      // The player may have gone to another panel meanwhile.
      const open = () => this.#curCtrl === from && this.openPanel(key, openArgs, parent, parentArgs, keepParent);
      const coming = this.later();
      this.#askToWait(coming);
      return void coming.then(open);
    }
    if (this.#next) return void this.#next.push(() => this.openPanel(key, openArgs, parent, parentArgs, keepParent));
    const opening = { openArgs, parent, parentArgs, keepParent };
    const view = this.#views.get(key);
    if (view) return this.#open(key, view, opening);
    const loaded = game.ResourceManager.getRes<NodeSpec>(prefab);
    if (loaded) return this.#open(key, this.#addView(key, loaded), opening);
    const coming = game.ResourceManager.load<NodeSpec>(prefab);
    this.#askToWait(coming);
    coming.then(
      // Another request may have brought the view meanwhile.
      (spec) => spec && this.#open(key, this.#views.get(key) ?? this.#addView(key, spec), opening),
      // The resource manager has reported the fault.
      () => {},
    );
  }

  /** Without a word, the button of a panel that is still loading would seem to do nothing. */
  #askToWait(coming: Promise<unknown>): void {
    const from = this.#curCtrl;
    const stop = clock.after(SOON, () => {
      if (from && from === this.#curCtrl && !game.TTSManager.isBusy) game.TipsManager.askToWait();
    });
    coming.then(stop, stop);
  }

  /** Closes a panel and opens no other. */
  closePanel(panel: PanelKey | PanelControl): void {
    const ctrl = this.#known(panel);
    if (!ctrl) return;
    ctrl.onClose();
    this.#curCtrl = undefined;
    playBack();
    ctrl.clickAudio = 0;
  }

  /** Opens a panel in place of another one, without a way back. The old one stays, veiled, until the new one is loaded. */
  replacePanel<K extends PanelKey>(old: PanelKey | PanelControl, key: K, openArgs?: ArgsOf<K>): void {
    const replace = () => {
      this.closePanel(old);
      this.openPanel(key, openArgs);
    };
    if (ControlConfig[key] && game.ResourceManager.getRes(PanelConfig[key])) return replace();
    const from = this.#curCtrl;
    game.Utilities.showLoading(true);
    const loads = Promise.all([this.later?.(), this.loadPanelPrefab([key])]);
    // The player can try again when a load has failed, which the resource manager reports.
    const isLoaded = loads.then(Boolean, () => false);
    void isLoaded.then((isHere) => {
      game.Utilities.showLoading(false);
      if (isHere && this.#curCtrl === from) replace();
    });
  }

  /** Goes back. The parent opens with these arguments, else with those saved when it was left. */
  closePanelAndOpenParent(panel: PanelKey | PanelControl, args?: unknown): void {
    const ctrl = this.#known(panel);
    if (!ctrl) return;
    const { parent, parentArgs } = ctrl;
    ctrl.clickAudio = 0;
    if (!parent) return game.SoundManager.playEffectById(Sound.refused);
    ctrl.onClose();
    this.#bringToFront(parent);
    this.#show(parent, args || parentArgs, playBack);
  }

  closeAllPanel(openMain = true): void {
    for (const key of this.#views.keys()) this.getPanelCtrl(key)?.onClose();
    playBack();
    if (openMain) this.openPanel('MainUI', []);
  }

  /** Removes a panel's view; the next opening makes it anew. */
  destroyPanel(key: PanelKey): void {
    const view = this.#views.get(key);
    if (!view) return warnMissing(key);
    const ctrl = this.getPanelCtrl(key);
    ctrl?.onDestroy();
    view.destroy();
    if (ctrl === this.#curCtrl) this.#curCtrl = undefined;
    this.#views.delete(key);
    this.#controllers.delete(key);
  }

  /** Keeps "Load", from which the player starts again. */
  destroyAllPanels(): void {
    for (const key of [...this.#views.keys()]) if (key !== 'Load') this.destroyPanel(key);
  }

  /** Loads prefabs, so that their panels open in the order of the requests. */
  async loadPanelPrefab(keys: readonly PanelKey[]): Promise<void> {
    if (!keys.length) throw new Error('Names array is empty');
    await game.ResourceManager.load(keys.map((key) => PanelConfig[key]));
  }

  /** Makes a panel before it is opened; undefined without a prefab or a controller. */
  prepare(key: PanelKey): PanelControl | undefined {
    const known = this.getPanelCtrl(key);
    const Control = ControlConfig[key];
    const spec = game.ResourceManager.getRes<NodeSpec>(PanelConfig[key]);
    if (known || !Control || !spec) return known;
    const ctrl = new Control();
    const view = this.#addView(key, spec);
    view.visible = false;
    this.#controllers.set(key, ctrl);
    ctrl.initialize(key, view);
    return ctrl;
  }

  /** The controller of a panel that has a view; a panel without one is reported. */
  #known(panel: PanelKey | PanelControl): PanelControl | undefined {
    const ctrl = this.#find(panel);
    if (ctrl?.panel) return ctrl;
    warnMissing(typeof panel === 'string' ? panel : panel.name);
  }

  #find(panel: PanelKey | PanelControl | undefined): PanelControl | undefined {
    return typeof panel === 'string' ? this.getPanelCtrl(panel) : panel;
  }

  #addView(key: PanelKey, spec: NodeSpec): Node {
    const view = game.Main.canvas.add(make(spec));
    view.name = `${key}View`;
    // A panel is drawn as a group of its own, so that its nodes stay as they are while it opens and closes.
    view.enableRenderGroup();
    this.#views.set(key, view);
    return view;
  }

  #open(key: PanelKey, view: Node, { openArgs, parent: opener, parentArgs, keepParent }: Opening): void {
    const known = this.getPanelCtrl(key);
    const Control = ControlConfig[key];
    if (!known && !Control) return console.warn(`没有找到名为 ${key} 的控制器`);

    const parent = this.#find(opener);
    if (parent) {
      parent.clickAudio = 0;
      if (keepParent) parent.removeListener();
      else parent.onClose();
    }

    const ctrl = known ?? new (Control as new () => PanelControl)();
    this.#controllers.set(key, ctrl);
    // A panel that opens itself again keeps its way back.
    if (parent !== ctrl) {
      // What had opened over it leads past it from now on, or the ways back would run in a circle.
      let above = parent;
      while (above && above.parent !== ctrl) above = above.parent;
      if (above) Object.assign(above, { parent: ctrl.parent, parentArgs: ctrl.parentArgs });
      ctrl.parent = parent;
      ctrl.parentArgs = parentArgs;
    }
    game.Main.canvas.add(view);
    this.#bringToFront(ctrl);
    if (!known) ctrl.initialize(key, view, parent, parentArgs);
    this.#show(ctrl, openArgs, () => ctrl.openSound && game.SoundManager.playEffectById(ctrl.openSound));
    if (ctrl.comesNearer && !game.AccessHandler.isAccessibility) arrive(view);
  }

  #show(ctrl: PanelControl, openArgs: unknown, playSound: () => void): void {
    const isFirst = !this.#next;
    this.#next ??= [];
    try {
      if (openArgs === CONTINUE) ctrl.resume();
      else ctrl.onOpen(openArgs);
      ctrl.showNews();
      playSound();
      ctrl.clickAudio = 0;
    } finally {
      game.Perception.appear();
      stage.renew();
      if (isFirst) this.#openNext();
    }
  }

  #openNext(): void {
    const next = this.#next ?? [];
    this.#next = undefined;
    for (const open of next) open();
  }

  #bringToFront(ctrl: PanelControl): void {
    game.Perception.come();
    game.AccessHandler.setControllor(ctrl);
    game.TouchHandler.setControllor(ctrl);
    this.#curCtrl = ctrl;
  }
}

/** A panel grows a little as it opens. It isn't faded in: pictures that cover each other would shine through. */
function arrive(view: Node): void {
  tweens.finish(view);
  const { x, y } = view.position;
  const far = (1 - FAR) / 2;
  view.scale.set(FAR);
  view.position.set(x + far * view.width, y + far * view.height);
  tweens.to(view, { scale: { x: 1, y: 1 }, position: { x, y } }, ARRIVAL, { ease: ease.Cubic.Out });
}

const warnMissing = (key: string): void => console.warn(`不存在名为${key}的界面`);

/** An iPhone goes back without a sound. */
function playBack(): void {
  if (!game.Utilities.isIOS()) game.SoundManager.playEffectById(Sound.back);
}
