import { Image, List, loader, make, type Node, type NodeSpec, stage } from '../../src/engine/index.ts';
import { newStage } from '../../tests/harness/stage.ts';
import { Texts } from '../build/prefabs/texts.ts';

/** Replaces pictures that a screen sets itself. */
const SOME_PICTURE = 'resources/image/item/dumpling.png';

/** Draws a prefab with the longest possible texts. `show` are paths of hidden nodes to show. */
export async function draw(prefab: NodeSpec, language: string, show: readonly string[]): Promise<void> {
  const time = newStage();
  await loader.usePictures('resources/image/index.json');
  await loader.load([SOME_PICTURE], 'image');
  // The prefab may contain others by address.
  await loader.load(JSON.stringify(prefab).match(/resources\/[\w/]+\.lh/g) ?? [], 'prefab');
  const view = stage.root.add(make(spoken(prefab, language)));
  view.layout = { centerX: 0, centerY: 0 };
  for (const path of show) (view.find(path) ?? view).visible = true;
  fill(view);
  await time.advance(1000);
}

/** The prefab with words in all its labels: their own, or the longest possible ones. */
function spoken(prefab: NodeSpec, language: string): NodeSpec {
  const texts = new Texts();
  return JSON.parse(JSON.stringify(prefab), (_, node) => {
    const { textId, fits = [], ...fields } = node ?? {};
    const samples: string[] = textId ? [textId] : fits;
    if (!samples.length) return node;
    const words = samples.flatMap((sample) => texts.words(sample, language)).sort((a, b) => b.length - a.length);
    const chinese = (text: string) => /[\u4e00-\u9fff]/.test(text);
    const isChinese = language === 'china' || language === 'tc';
    return { ...fields, text: words.find((text) => chinese(text) === isChinese) ?? words[0] };
  });
}

/** Adds missing pictures, and rows for the lists. */
function fill(node: Node): void {
  // Transparent buttons stay transparent.
  if (node instanceof Image && !node.skin && node.mouseThrough) node.skin = SOME_PICTURE;
  if (!(node instanceof List)) return node.nodes.forEach(fill);
  node.render = fill;
  node.array = Array.from({ length: node.fit ? Math.max(3, node.repeatX) : 50 }, () => ({}));
}
