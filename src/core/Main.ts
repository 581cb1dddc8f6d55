import { DESIGN, device, Image, loader, make, Node, type NodeSpec, stage, texts } from '../engine/index.ts';
import { game } from './game.ts';
import type { TextTable } from './languages.ts';

export const SCENE = 'resources/prefabs/Scene.lh';

/** The width of the street behind everything, and the picture with which it goes on. */
const STREET = 1170;
const FURTHER = 'resources/image/load/UI_wjm_panel_jz.png';

/**
 * These services are made at the start, in this order. The first one also makes the recogniser for play by sight. The
 * phone shell's scripts may ask for the last one at any time.
 */
const services = [
  'AccessHandler',
  'TouchHandler',
  'PanelManager',
  'AppFocusHandler',
  'EditorTool',
  'RechargeManager',
] as const;

/** The start-up scene, in which everything else appears. */
export class Main {
  /** Opens the developer panel before anything else. */
  editor = false;
  /** Holds the panels. */
  canvas!: Node;
  /** The veil that covers everything while the client waits. */
  loading!: Node;

  /** Shows the scene once the engine is ready, starts the services and opens the first panel. */
  async start(engine?: Promise<unknown>): Promise<void> {
    const splash = () => device.shell?.splash;
    try {
      await engine;
      await loader.load([SCENE], 'prefab');
      splash()?.progress(1);
      await this.#open(stage.root.add(make(loader.get<NodeSpec>(SCENE) as NodeSpec)));
    } catch (error) {
      console.error('Initialization failed:\n', error);
    }
    splash()?.hide();
  }

  async #open(scene: Node): Promise<void> {
    texts.source = wordsOf;
    texts.language = () => game.LanguageManager.tag;
    this.canvas = scene.find('Canvas') as Node;
    this.loading = scene.find('Loading') as Node;
    const background = scene.find('Bg') as Node;
    frameDesign(background);
    leaveOutCovered(this.canvas, background);
    for (const name of services) void game[name];
    if (this.editor) await game.EditorTool.openLogPanel();
    game.PanelManager.openPanel('Init');
    console.warn('更新时间：2025年8月14日12:08:23');
  }
}

/** The words of a reference in a prefab, such as "Text.10024". */
function wordsOf(reference: string): string {
  const [table, id] = reference.split('.') as [TextTable, string];
  return game.StringUtil.getString(table, id);
}

/** Shows what lies around the street on the sides where the screen is larger than the design. */
function frameDesign(background: Node): void {
  background.zOrder = -1;
  const show = () => {
    const narrow = stage.width / stage.height < DESIGN.width / DESIGN.height;
    for (const bar of ['Top', 'Bottom', 'Left', 'Right'])
      (background.find(bar) as Node).visible = narrow === (bar === 'Top' || bar === 'Bottom');
    // Most phones never show so much of the street, and need not load it.
    if (stage.width <= STREET) return;
    for (const side of ['Left', 'Right']) for (const part of background.find(side)?.nodes ?? []) part.fill(FURTHER);
  };
  stage.on('resize', show);
  show();
}

/** The ground picture of full screens, and the name of grounds that are painted. */
const PAGE = 'resources/image/kit/page.png';
const PAPER = 'Paper';

/** The page that a node is, or that fills it: it hides all below it. */
function pageOn(node: Node): Node | undefined {
  const { width, height } = DESIGN;
  if (!node.visible || node.alpha < 1 || node.x > 0 || node.y > 0) return undefined;
  if (node.x + node.width < width || node.y + node.height < height) return undefined;
  if (node.name === PAPER || (node instanceof Image && node.skin === PAGE)) return node;
  for (const part of node.children) {
    const page = part instanceof Node && pageOn(part);
    if (page) return page;
  }
  return undefined;
}

/** The page of a screen. What lies below it there, such as a shade for later, isn't drawn. */
function pageOf(screen: Node): Node | undefined {
  let page: Node | undefined;
  screen.sortChildren();
  for (let i = screen.children.length - 1; i >= 0; i--) {
    const part = screen.children[i];
    if (!(part instanceof Node) || !part.visible) continue;
    if (part.culled !== !!page) part.culled = !!page;
    page ??= pageOn(part);
  }
  return screen.alpha === 1 ? page : undefined;
}

/** Whether a page hides the background, too. Some screens are wider than most pages. */
function reachesEdges(page: Node): boolean {
  const start = page.toStage(0, 0);
  const end = page.toStage(page.width, page.height);
  return start.x <= 0 && start.y <= 0 && end.x >= stage.width && end.y >= stage.height;
}

/**
 * Hides the nodes below a full screen. Otherwise a phone would draw the whole town behind it, and keep the large picture
 * of the street for nothing. The town reaches to all edges.
 */
function leaveOutCovered(screens: Node, background: Node): void {
  stage.on('draw', () => {
    let page: Node | undefined;
    let last: Node | undefined;
    // This runs for every frame, so it makes no lists, and looks into no screen that doesn't show or has none below it.
    screens.sortChildren();
    for (let i = screens.children.length - 1; i >= 0; i--) {
      const node = screens.children[i] as Node;
      if (!node.visible) continue;
      page ??= last && pageOf(last);
      if (node.culled !== !!page) node.culled = !!page;
      last = node;
    }
    // The town is the lowest screen.
    const isTown = last?.name === 'HomeViewRoot' && last.alpha === 1 && !last.culled;
    background.culled = screens.visible && (isTown || (page !== undefined && reachesEdges(page)));
  });
}
