import { useFont } from '../../src/engine/browser/font.ts';
import { browserMachine } from '../../src/engine/browser/machine.ts';
import { openScreen } from '../../src/engine/browser/screen.ts';
import { device, Image, List, loader, make, Node, type NodeSpec, stage } from '../../src/engine/index.ts';

/** Stands where a screen puts a picture of its own. */
const SOME_PICTURE = 'resources/image/item/dumpling.png';

declare global {
  interface Window {
    draw(prefab: NodeSpec, show: readonly string[]): Promise<void>;
  }
}

/** Draws a prefab as it looks once its screen has filled it. `show` are paths of nodes that it hides. */
window.draw = async (prefab, show) => {
  Object.assign(device, browserMachine());
  await Promise.all([
    openScreen(document.querySelector('canvas') as HTMLCanvasElement),
    useFont('game', 'resources/font/SourceHanSansCN-Normal.otf'),
    loader.usePictures('resources/image/index.json'),
  ]);
  await loader.load([SOME_PICTURE], 'image');
  const canvas = stage.root.add(new Node());
  canvas.resize(stage.width, stage.height);
  const view = canvas.add(make(prefab));
  view.layout = { centerX: 0, centerY: 0 };
  for (const path of show) (view.find(path) ?? view).visible = true;
  fill(view);
};

/** Puts pictures where there are none, and rows into lists. */
function fill(node: Node): void {
  // A transparent button stays one.
  if (node instanceof Image && !node.skin && node.mouseThrough) node.skin = SOME_PICTURE;
  if (!(node instanceof List)) return node.nodes.forEach(fill);
  node.render = fill;
  node.array = Array.from({ length: node.fit ? Math.max(3, node.repeatX) : 50 }, () => ({}));
}
