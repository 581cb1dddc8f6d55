import { beforeEach, describe, expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { PanelControl } from '../../src/core/PanelControl.ts';
import { PanelMethod } from '../../src/core/PanelMethod.ts';
import { SwipeDetector } from '../../src/core/SwipeDetector.ts';
import { TouchType } from '../../src/core/TouchType.ts';
import { type Label, type List, make, Node, type NodeSpec, stage, type Touch } from '../../src/engine/index.ts';
import { expectConsole } from '../harness/console.ts';
import { Frame } from '../harness/frame.ts';

/** The gestures that reached the panel in front. */
let told: string[];

class Shown extends PanelControl {
  override onClick({ name }: { name: string }): void {
    told.push(name);
    if (name === 'Refused') this.clickAudio = 10011;
    if (name === 'Silent') this.clickAudio = 0;
  }
  override onDragStart(touch: Touch): void {
    super.onDragStart(touch);
    told.push('drag');
  }
}

const button = (name: string, y: number): NodeSpec => ({ type: 'Button', name, x: 100, y, width: 200, height: 100 });
const list: NodeSpec = {
  type: 'List',
  name: 'List_1',
  y: 1000,
  width: 720,
  height: 200,
  repeatX: 1,
  cell: {
    type: 'Node',
    width: 200,
    height: 100,
    nodes: [
      { ...button('Button_List_1', 0), x: 0 },
      { type: 'Label', name: 'Name' },
      { type: 'Image', name: 'Tab' },
    ],
  },
};

let frame: Frame;
const wait = (ms: number) => frame.time.advance(ms);
const node = (path: string) => stage.find(`root.Scene2D.Canvas.MainUIView.${path}`) as Node;
const touch = (type: 'down' | 'move' | 'up', x: number, y: number) => stage.touch(type, 1, x, y);
/** The names that are shown over the buttons. */
const names = () => {
  const view = stage.find('root.Scene2D.Canvas.MainUIView') as Node;
  return view.nodes.flatMap((shown) => (shown.child('Label') as Label | undefined)?.text ?? []);
};

beforeEach(async () => {
  told = [];
  frame = await Frame.start(TouchType.Common);
  frame.add(
    'MainUI',
    Shown,
    ...['Plain', 'Refused', 'Silent'].map((name, i) => button(name, i * 200)),
    { ...button('Picture', 600), type: 'Image', mouseThrough: false },
    list,
  );
  await frame.open('MainUI');
  await wait(1000);
});

describe('taps', () => {
  test.each([
    ['Plain', [10032]],
    ['Picture', [10034]],
    ['Refused', [10011]],
    ['Silent', []],
  ])('on %s', async (name, sounds) => {
    await frame.fingers.tap(node(name));
    expect([told, frame.played()]).toEqual([[name], sounds]);
  });

  test.each([
    [199, 1],
    [200, 2],
  ])('%i ms apart count as %i', async (apart, count) => {
    for (const pause of [apart, 0]) {
      touch('down', 150, 50);
      touch('up', 150, 50);
      await wait(pause);
    }
    expect(told).toHaveLength(count);
  });

  test.each([
    [340, ['Plain']],
    [350, ['Plain', 'Refused']],
  ])('at the same place, %i ms apart, hit %j when another button appears there', async (apart, hit) => {
    for (const pause of [apart, 0]) {
      touch('down', 150, 50);
      touch('up', 150, 50);
      node('Plain').visible = false;
      node('Refused').y = 0;
      await wait(pause);
    }
    expect(told).toEqual(hit);
  });

  test('count even if a busy machine notices late that the finger has lifted', () => {
    const landed = frame.time.now();
    touch('down', 150, 50);
    frame.time.stall(2000);
    stage.touch('up', 1, 150, 50, landed + 100);
    expect(told).toEqual(['Plain']);
  });

  test('may last any time on a button without a long press', async () => {
    await frame.fingers.longPress(5000, { x: 150, y: 50 });
    expect(told).toEqual(['Plain']);
  });

  test('that open another panel do nothing on that panel', async () => {
    node('Plain').on('tap', () => game.TouchHandler.setControllor(new Shown()));
    await frame.fingers.tap(node('Plain'));
    expect(told).toEqual([]);
  });

  test('are refused when locked, and ignored without a sound when muted', async () => {
    game.TouchHandler.setTouchType(TouchType.Lock);
    await frame.fingers.tap(node('Plain'));
    game.TouchHandler.setTouchType(TouchType.Mute);
    await frame.fingers.tap(node('Plain'));
    expect([told, frame.played()]).toEqual([[], [10011]]);
  });

  test('are stopped by the touch blocker in play by ear', async () => {
    game.TouchHandler.operationMode = TouchType.Accessibility;
    touch('down', 150, 50);
    touch('up', 150, 50);
    expect(told).toEqual([]);
  });

  test('without a panel to receive them are reported', async () => {
    frame = await Frame.start(0);
    await wait(1000);
    game.TouchHandler.setControllor(undefined as never);
    game.AccessHandler.setBlockerEnabled(false);
    stage.root.add(make({ ...button('Plain', 0), mouseThrough: false }));
    expectConsole('TouchHandler:onClick is not defined or controllor is null');
    await frame.fingers.tap('root.Plain');
  });
});

describe('a list button that is held', () => {
  beforeEach(() => {
    (node('List_1') as List).array = [{ Name: 'Snacks' }, {}];
    touch('down', 50, 1050);
  });

  test('shows its name until the finger lifts, which still counts as a tap', async () => {
    await wait(299);
    expect(names()).toEqual([]);
    await wait(1);
    expect(names()).toEqual(['Snacks']);
    await wait(5000);
    touch('up', 50, 1050);
    expect([names(), told]).toEqual([[], ['Button_List_1']]);
  });

  test.each([
    [100, ['Snacks'], 'Button_List_1'],
    [101, [], 'drag'],
  ])('and moves by %i', async (by, shown, heard) => {
    await wait(1000);
    touch('move', 50 + by, 1050);
    expect(names()).toEqual(shown);
    touch('move', 50, 1050);
    touch('up', 50, 1050);
    expect([names(), told]).toEqual([[], [heard]]);
  });

  test('hides its name when the finger lifts over an empty place', async () => {
    await wait(300);
    touch('move', 50, 960);
    expect([stage.root.hit(50, 960), names()]).toEqual([undefined, ['Snacks']]);
    touch('up', 50, 960);
    expect(names()).toEqual([]);
  });

  test('is ignored by a panel that has opened meanwhile', async () => {
    const next = new Shown();
    next.onLongPressStart = () => void told.push('held');
    game.TouchHandler.setControllor(next);
    await wait(1000);
    expect(told).toEqual([]);
  });

  test('shows no name if it has none', async () => {
    touch('up', 50, 1050);
    touch('down', 50, 1150);
    await wait(300);
    expect(names()).toEqual([]);
  });
});

test('a trembling thumb at the edge does not stop the taps of another finger', () => {
  (node('List_1') as List).array = [{ Name: 'Snacks' }];
  stage.touch('down', 2, 700, 1500);
  touch('down', 50, 1050);
  stage.touch('move', 2, 702, 1501);
  touch('up', 50, 1050);
  expect(told).toEqual(['Button_List_1']);
});

test('long presses and drags still work after a panel has switched them on and off', async () => {
  const { TouchHandler } = game;
  (node('List_1') as List).array = [{ Name: 'Snacks' }];
  TouchHandler.setLongPressEnabled(false);
  for (let i = 0; i < 2; i++) TouchHandler.addListenerOhter();
  await frame.fingers.drag({ x: 50, y: 300 }, { x: 50, y: 600 });
  expect(told).toEqual(['drag']);
  for (let i = 0; i < 2; i++) TouchHandler.removeListenerOhter();
  touch('down', 50, 1050);
  await wait(300);
  expect(names()).toEqual(['Snacks']);
  touch('move', 50, 600);
  expect(told).toEqual(['drag', 'drag']);
});

test('in play by ear a held button shows no name, but drags are reported', async () => {
  game.TouchHandler.operationMode = TouchType.Accessibility;
  (node('List_1') as List).array = [{ Name: 'Snacks' }];
  game.AccessHandler.setBlockerEnabled(false);
  touch('down', 50, 1050);
  await wait(400);
  expect(names()).toEqual([]);
  touch('move', 50, 800);
  expect(told).toEqual(['drag']);
});

describe('a swipe over a node', () => {
  test.each([
    [149, 149, 'none'],
    [150, -10, 'right'],
    [200, 200, 'right'],
    [-200, 200, 'down'],
    [200, -200, 'up'],
    [-200, -200, 'left'],
  ])('by %i, %i goes %s', (dx, dy, way) => {
    const cover = make({ type: 'Node', width: 720, height: 1560, mouseThrough: false });
    stage.root.add(cover);
    new SwipeDetector(cover);
    const ways: string[] = [];
    cover.on('sweep', (to: string) => ways.push(to));
    touch('move', 10, 10);
    touch('down', 360, 700);
    touch('move', 360 + dx, 700 + dy);
    touch('up', 360 + dx, 700 + dy);
    expect(ways).toEqual([way]);
  });

  test('ends where the finger leaves the node', () => {
    const cover = make({ type: 'Node', width: 400, height: 400, mouseThrough: false });
    stage.root.add(cover);
    new SwipeDetector(cover, 50);
    const ways: string[] = [];
    cover.on('sweep', (to: string) => ways.push(to));
    touch('down', 300, 200);
    touch('move', 500, 200);
    touch('move', 100, 200);
    touch('up', 100, 200);
    expect(ways).toEqual(['right']);
  });
});

describe('drawing', () => {
  test('only the selected tab is highlighted', () => {
    const tabs = make<List>(list);
    tabs.array = [{ Tab: 'a.png', Name: 'A' }, { Tab: { skin: 'b.png' }, Name: { text: 'B' } }, {}];
    PanelMethod.selectTab(tabs, 1);
    const [lit, other] = ['#5ead83', '#7f5b31'];
    expect(tabs.array).toEqual([
      { Tab: { skin: 'a.png', color: other }, Name: { text: 'A', color: other } },
      { Tab: { skin: 'b.png', color: lit }, Name: { text: 'B', color: lit } },
      {},
    ]);
    expect(frame.played()).toEqual([10100]);
  });

  test('tabs play a sound when their panel opens, but not when they are drawn again', async () => {
    class Tabbed extends PanelControl {
      override onOpen(openArgs?: unknown): void {
        super.onOpen(openArgs);
        this.draw();
      }
      draw = () => PanelMethod.drawTabs(this.panel, [{ Name: 'A' }], 0);
    }
    frame.add('Rank', Tabbed, list);
    const panel = await frame.open<Tabbed>('Rank');
    panel.draw();
    expect(frame.played()).toEqual([10100, 10004]);
  });

  test('the bars of a panel slide out and back in', async () => {
    const panel = new Node();
    for (const name of ['TopUI', 'RightUI']) panel.add(make({ type: 'Node', name, width: 100, height: 80 }));
    const places = () => panel.nodes.map(({ x, y }) => [x, y]);
    PanelMethod.showOrHideUI(panel, false);
    await wait(200);
    expect(places()).toEqual([
      [0, -80],
      [820, 0],
    ]);
    PanelMethod.showOrHideUI(panel, true);
    await wait(200);
    expect(places()).toEqual([
      [0, 0],
      [720, 0],
    ]);
    stage.fit(1170, 1560);
    PanelMethod.showOrHideUI(panel, false);
    await wait(200);
    stage.fit(720, 1560);
    expect(places()[1]).toEqual([820 + 225, 0]);
  });
});
