import { Rectangle, WebGLRenderer } from 'pixi.js';
import 'pixi.js/graphics';
import 'pixi.js/text';
import 'pixi.js/sprite-nine-slice';
import 'pixi.js/filters';
import { useFont } from '../../src/engine/browser/font.ts';
import { browserMachine } from '../../src/engine/browser/machine.ts';
import { useSheets } from '../../src/engine/browser/sheet.ts';
import { device, type Label, loader, make, Node, type NodeSpec, stage } from '../../src/engine/index.ts';
import { places, written } from '../harness/looks.ts';

/** Runs in the page: draws each node and answers its colours. */
export async function draw(nodes: Readonly<Record<string, NodeSpec>>): Promise<Record<string, string>> {
  await loadDisc();
  const renderer = new WebGLRenderer();
  await renderer.init({ width: 200, height: 200, manageImports: false });
  const frame = new Rectangle(0, 0, 200, 200);
  const drawn: Record<string, string> = {};
  for (const [name, node] of Object.entries(nodes)) {
    const { pixels } = renderer.extract.pixels({ target: make(node), frame, resolution: 1 });
    drawn[name] = written(places.map((at) => pixels.subarray((at * 200 + at) * 4)));
  }
  return drawn;
}

async function loadDisc(): Promise<void> {
  const canvas = new OffscreenCanvas(100, 100);
  const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D;
  context.arc(50, 50, 30, 0, 7);
  context.fill();
  const bitmap = canvas.transferToImageBitmap();
  device.read = async () => new Uint8Array();
  device.decode = async () => ({ width: 100, height: 100, bitmap });
  await loader.load(['disc'], 'image');
}

/** Runs in the page: shows texts before the game's font is there, and answers how wide they are with it. */
export async function widthsOf(labels: readonly NodeSpec[]): Promise<number[]> {
  Object.assign(device, browserMachine());
  const shown = labels.map((label) => stage.root.add(make(label)));
  await useFont('game', '/resources/font/SourceHanSansCN-Normal.otf');
  return shown.map(({ width }) => width);
}

/** Runs in the page: in how many places these texts look otherwise on shared sheets, each time after many have changed. */
export async function strayPixels(labels: readonly NodeSpec[], changes: number): Promise<number[]> {
  const [own = [], shared = []] = [await drawTexts(labels, changes, false), await drawTexts(labels, changes, true)];
  return own.map(
    (pixels, i) => pixels.filter((channel, at) => Math.abs(channel - (shared[i]?.[at] ?? -99)) > 16).length,
  );
}

async function drawTexts(labels: readonly NodeSpec[], changes: number, share: boolean): Promise<Uint8ClampedArray[]> {
  const renderer = new WebGLRenderer();
  await renderer.init({ manageImports: false });
  if (share) useSheets(renderer);
  const target = new Node();
  const shown = labels.map((label) => target.add(make<Label>(label)));
  return Array.from({ length: changes }, (_, change) => {
    for (const [i, label] of shown.entries())
      if (i % (change + 1) === 0) label.text = `${label.text.slice(change)} ${i}`;
    return renderer.extract.pixels({ target, frame: new Rectangle(0, 0, 720, 1560), resolution: 1 }).pixels;
  });
}
