import { Container, Graphics, NineSliceSprite, Sprite, Text, TextStyle, type Texture, WebGLRenderer } from 'pixi.js';
import 'pixi.js/unsafe-eval';
import 'pixi.js/graphics';
import 'pixi.js/text';
import 'pixi.js/sprite-nine-slice';
import 'pixi.js/filters';
import { browserMachine } from '../../../src/engine/browser/machine.ts';
import { useSheets } from '../../../src/engine/browser/sheet.ts';
import { device, frames, type List, loader, make, type Node, type NodeSpec } from '../../../src/engine/index.ts';
import type { Row } from '../../bench.ts';

const atlas = 'resources/image/kit/Atlas_kit.atlas';
const picture = 'resources/image/kit/hand.png';
const plate = 'resources/image/kit/panel_jade.png';
const slice = [24, 24, 24, 24] as const;

const at = (i: number) => ({ x: (i % 20) * 34, y: Math.floor(i / 20) * 28 });
const count = (n: number) => Array.from({ length: n }, (_, i) => i);

/** 1,000 nodes: pictures, labels, buttons with their labels, and a list whose cells hold lists. */
const ours: NodeSpec = {
  type: 'Node',
  nodes: [
    ...count(414).map((i) => ({ type: 'Image', skin: picture, width: 30, height: 30, ...at(i) }) as const),
    ...count(300).map((i) => ({ type: 'Label', text: `Row ${i}`, fontSize: 20, ...at(i) }) as const),
    ...count(110).map(
      (i) => ({ type: 'Button', skin: plate, slice, width: 60, height: 50, label: 'Buy', ...at(i) }) as const,
    ),
    {
      type: 'List',
      name: 'List',
      width: 300,
      height: 395,
      cell: {
        type: 'Image',
        skin: plate,
        slice,
        width: 300,
        height: 50,
        nodes: [
          { type: 'Label', name: 'Name', fontSize: 20 },
          {
            type: 'List',
            name: 'Stars',
            x: 100,
            repeatY: 1,
            cell: { type: 'Image', skin: picture, width: 20, height: 20 },
          },
        ],
      },
    },
  ],
};
const records = count(100).map((i) => ({ Name: `Cell ${i}`, Stars: count(5) }));

/** The same picture in bare display objects; `moving` gets the counterpart of every node. */
function bare(moving: Container[]): Container {
  const style = new TextStyle({ fontFamily: 'game', fontSize: 20, fill: '#7f5b31' });
  const wide = new TextStyle({ fontFamily: 'game', fontSize: 30, fill: '#7f5b31' });
  const put = <T extends Container>(into: Container, made: T, x = 0, y = 0): T => {
    moving.push(into.addChild(made));
    made.position.set(x, y);
    return made;
  };
  const sprite = (size: number) => {
    const made = new Sprite(loader.get<Texture>(picture));
    made.setSize(size, size);
    return made;
  };
  const plateOf = (width: number, height: number) => {
    const texture = loader.get<Texture>(plate) as Texture;
    const [leftWidth, topHeight, rightWidth, bottomHeight] = slice;
    return new NineSliceSprite({ texture, leftWidth, topHeight, rightWidth, bottomHeight, width, height });
  };
  const root = new Container();
  moving.push(root);
  for (const i of count(414)) put(root, sprite(30), at(i).x, at(i).y);
  for (const i of count(300)) put(root, new Text({ text: `Row ${i}`, style }), at(i).x, at(i).y);
  for (const i of count(110)) {
    const button = put(root, new Container(), at(i).x, at(i).y);
    button.addChild(plateOf(60, 50));
    put(button, new Text({ text: 'Buy', style: wide }), 4, 6);
  }
  const list = put(root, new Container());
  const mask = list.addChild(new Graphics().rect(0, 0, 300, 395).fill('#fff'));
  list.mask = mask;
  for (const i of count(8)) {
    const cell = put(list, new Container(), 0, i * 50);
    cell.addChild(plateOf(300, 50));
    put(cell, new Text({ text: `Cell ${i}`, style }));
    const stars = put(cell, new Container(), 100);
    for (const star of count(5)) put(stars, sprite(20), star * 20);
  }
  return root;
}

const everyNode = (node: Node): Node[] => [node, ...node.nodes.flatMap(everyNode)];

/** Milliseconds of one run of each: run in turns, the fastest round, because others use the machine, too. */
function time(times: number, ...runs: (() => void)[]): number[] {
  const best = runs.map(() => Number.POSITIVE_INFINITY);
  for (let round = 0; round < 60; round++)
    for (const [i, run] of runs.entries()) {
      const start = performance.now();
      for (let n = 0; n < times; n++) run();
      best[i] = Math.min(best[i] ?? 0, (performance.now() - start) / times);
    }
  return best;
}

/** A renderer that does all its work except that of the graphics card. */
async function newRenderer(): Promise<WebGLRenderer> {
  const renderer = new WebGLRenderer();
  await renderer.init({ width: 720, height: 1560, manageImports: false });
  useSheets(renderer);
  const idle = () => {};
  Object.assign(renderer.gl, {
    drawElements: idle,
    drawArrays: idle,
    clear: idle,
    bufferData: idle,
    bufferSubData: idle,
  });
  return renderer;
}

export default async function run(): Promise<Row[]> {
  Object.assign(device, browserMachine());
  await loader.load([atlas], 'atlas');
  for (const address of [picture, plate]) if (!loader.get(address)) throw new Error(`There is no ${address}`);
  const renderer = await newRenderer();

  const tree = make(ours);
  const list = tree.find<List>('List') as List;
  list.array = records;
  const nodes = everyNode(tree);
  const moving: Container[] = [];
  const plain = bare(moving);
  if (nodes.length !== 1000 || moving.length !== 1000) throw new Error(`${nodes.length} nodes, ${moving.length} bare`);

  const draw = (root: Container) => renderer.render(root);
  const drawOurs = () => {
    frames.tick();
    draw(tree);
  };
  const [rest = 0, plainRest = 1] = time(300, drawOurs, () => draw(plain));
  let step = 1;
  const shift = (all: readonly Container[]) => {
    step = -step;
    for (const one of all) one.x += step;
  };
  const [moved = 0, plainMoved = 1] = time(
    20,
    () => {
      shift(nodes);
      drawOurs();
    },
    () => {
      shift(moving);
      draw(plain);
    },
  );
  return [
    { name: '1,000 nodes at rest, times bare PixiJS', value: rest / plainRest, limit: 1.15 },
    { name: '1,000 moving nodes, times bare PixiJS', value: moved / plainMoved, limit: 2 },
    ...scrolling(renderer),
  ];
}

/** A finger scrolls a long list by half a row in each frame. */
function scrolling(renderer: WebGLRenderer): Row[] {
  const tree = make(ours);
  const list = tree.find<List>('List') as List;
  list.array = count(10_000).map((i) => ({ Name: `Cell ${i}`, Stars: count(5) }));
  const [step = 0, frame = 0] = time(
    20,
    () => {
      list.scrollY += 25;
    },
    () => {
      list.scrollY += 25;
      renderer.render(tree);
    },
  );
  return [
    { name: 'cells of a list of 10,000 rows of which 8 show', value: list.nodes.length, limit: 9 },
    { name: 'a scroll step in it, milliseconds', value: step, limit: 1 },
    { name: 'a scroll step with its frame, milliseconds', value: frame, limit: 2 },
  ];
}
