import type { Node } from '../../src/engine/index.ts';
import type { TestPage } from '../harness/browser.ts';

type Engine = typeof import('../../src/engine/index.ts');

/** Half the size of the design. */
export const screen = { width: 360, height: 780 };

/** Taps the label with this text, as soon as nothing covers it and it stands still. */
export async function tap({ page }: TestPage, text: string): Promise<void> {
  const find = (text: string) => {
    const { stage } = (window as unknown as { engine: Engine }).engine;
    const labels = (node: Node): Node[] => [
      ...('text' in node && node.text === text ? [node] : []),
      ...node.nodes.filter(({ visible }) => visible).flatMap(labels),
    ];
    for (const label of labels(stage.root)) {
      const point = label.toStage(label.width / 2, label.height / 2);
      const hit = stage.root.hit(point.x, point.y);
      for (let node: Node | undefined = label; node; node = node.parentNode) if (node === hit) return point;
    }
    return undefined;
  };
  const look = async () => {
    const found = await page.waitForFunction(find, text, { polling: 100 });
    return (await found.jsonValue()) as { x: number; y: number };
  };
  let { x, y } = await look();
  for (let before = Number.NaN; before !== y; { x, y } = await look()) {
    before = y;
    // Nobody taps a thing as soon as it is drawn, and the game takes such a tap for one on the screen before.
    await page.evaluate(() => new Promise((seen) => requestAnimationFrame(() => requestAnimationFrame(seen))));
    await page.waitForTimeout(300);
  }
  await page.touchscreen.tap(x / 2, y / 2);
  // The game ignores a second tap right after the first.
  await page.waitForTimeout(300);
}
