import { beforeEach, describe, expect, test, vi } from 'vitest';
import { game } from '../../src/core/game.ts';
import { Say } from '../../src/core/named.gen.ts';
import { ControlConfig, type PanelKey } from '../../src/core/PanelConfig.ts';
import { PanelControl } from '../../src/core/PanelControl.ts';
import { TouchType } from '../../src/core/TouchType.ts';
import type { FocusItem } from '../../src/core/words.ts';
import { type Label, type Node, type NodeSpec, Shape, stage } from '../../src/engine/index.ts';
import { expectConsole } from '../harness/console.ts';
import { CHARACTER } from '../harness/devices.ts';
import { Frame } from '../harness/frame.ts';

const items = (...names: string[]): FocusItem[] => names.map((name) => ({ TTS: name, gameObj: { name } }));

/** The events of the panels, in order. */
let story: string[];

/** A panel with three entries that notes its events. */
class Shown extends PanelControl {
  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    story.push(`${this.name} opens with ${JSON.stringify(openArgs)}`);
    this.curButtonList = items('one', 'two', 'three');
  }
  override onClose(): void {
    super.onClose();
    story.push(`${this.name} closes`);
  }
  override addListener(): void {
    stage.on('news', this.onNews, this);
  }
  override removeListener(): void {
    stage.off('news', this.onNews, this);
  }
  onNews(): void {
    story.push(`${this.name} hears`);
  }
}

let frame: Frame;
const view = (key: PanelKey) => stage.find(`root.Scene2D.Canvas.${key}View`) as Node;
const front = () => (stage.find('root.Scene2D.Canvas') as Node).nodes.at(-1)?.name;

beforeEach(async () => {
  story = [];
  frame = await Frame.start();
  for (const key of ['MainUI', 'Shop', 'Dialog', 'Load'] as const) frame.add(key, Shown);
  await frame.open('MainUI', ['X']);
  story = [];
});

test('a panel replaces its opener, and an upward swipe brings the opener back as it was', async () => {
  await frame.open('Shop', [1], 'MainUI', ['X']);
  expect(story).toEqual(['MainUI closes', 'Shop opens with [1]']);
  expect([view('MainUI').visible, view('Shop').visible]).toEqual([false, true]);
  expect(frame.played()).toEqual([10004]);
  stage.raise('news');
  await frame.fingers.swipe('up');
  stage.raise('news');
  expect(story.slice(2)).toEqual(['Shop hears', 'Shop closes', 'MainUI opens with ["X"]', 'MainUI hears']);
  expect([view('MainUI').visible, view('Shop').visible]).toEqual([true, false]);
  expect(frame.played()).toEqual([10030]);
});

test('a panel over its opener leaves it visible, silent and with its focus', async () => {
  const opener = game.PanelManager.getPanelCtrl('MainUI') as PanelControl;
  opener.selectButton(2);
  await frame.open('Dialog', [], opener, opener.openArgs, true);
  stage.raise('news');
  expect([view('MainUI').visible, opener.curIndex, front()]).toEqual([true, 2, 'DialogView']);
  await frame.fingers.swipe('up');
  expect(story).toEqual(['Dialog opens with []', 'Dialog hears', 'Dialog closes', 'MainUI opens with ["X"]']);
});

test('going back never runs in a circle, even if a panel was opened again over panels that lie over it', async () => {
  await frame.open('Dialog', [1], 'MainUI', ['X'], true);
  await frame.open('Shop', [], 'Dialog', [1], true);
  await frame.open('Dialog', [2], 'Shop', [], true);
  story = [];
  for (let i = 0; i < 2; i++) await frame.fingers.swipe('up');
  expect(story).toEqual(['Dialog closes', 'Shop opens with []', 'Shop closes', 'MainUI opens with ["X"]']);
  expect([view('Dialog').visible, view('Shop').visible]).toEqual([false, false]);
});

test('a panel that reopens itself keeps its way back', async () => {
  await frame.open('Dialog', [1], 'MainUI', ['X'], true);
  await frame.open('Dialog', [2], 'Dialog', [1], true);
  await frame.fingers.swipe('up');
  expect(story.slice(1)).toEqual(['Dialog opens with [2]', 'Dialog closes', 'MainUI opens with ["X"]']);
});

test('going back with arguments reopens the opener with them', async () => {
  await frame.open('Shop', [], 'MainUI', ['X']);
  game.PanelManager.closePanelAndOpenParent('Shop', ['new']);
  expect(story.at(-1)).toBe('MainUI opens with ["new"]');
});

test('the old panel stays active until the prefab of the new one has loaded', async () => {
  game.PanelManager.openPanel('Shop', [], 'MainUI');
  expect([game.PanelManager.curCtrl?.name, view('MainUI').visible, story]).toEqual(['MainUI', true, []]);
});

test('a replaced panel stays visible behind the loading veil until the prefab of the new one has loaded', async () => {
  const old = await frame.open('Shop');
  game.PanelManager.replacePanel('Shop', 'Dialog');
  expect([game.PanelManager.curCtrl, old.panel.visible, game.Main.loading.visible]).toEqual([old, true, true]);
  await frame.time.advance(0);
  expect([game.PanelManager.curCtrl?.name, old.panel.visible, game.Main.loading.visible]).toEqual([
    'Dialog',
    false,
    false,
  ]);
});

test('panels whose prefabs have loaded open at once, in the order of the calls', async () => {
  await frame.open('Dialog', [], 'MainUI');
  await game.PanelManager.loadPanelPrefab(['Shop', 'Dialog']);
  game.PanelManager.closeAllPanel();
  game.PanelManager.openPanel('Shop', [1], 'MainUI', undefined, true);
  game.PanelManager.openPanel('Dialog', [1], 'Shop', undefined, true);
  expect([game.PanelManager.curCtrl?.name, front()]).toEqual(['Dialog', 'DialogView']);
  await frame.fingers.swipe('up');
  expect([game.PanelManager.curCtrl?.name, view('Dialog').visible]).toEqual(['Shop', false]);
});

test('a panel that is opened while another one opens comes after it', async () => {
  await game.PanelManager.loadPanelPrefab(['Dialog']);
  const shop = await frame.open('Shop', [], 'MainUI');
  const { onOpen } = shop;
  shop.onOpen = function (openArgs) {
    onOpen.call(this, openArgs);
    if (openArgs) game.PanelManager.openPanel('Dialog', [1], this, undefined, true);
    this.firstTTS('Shop');
  };
  game.PanelManager.openPanel('Shop', [1], 'MainUI');
  expect([game.PanelManager.curCtrl?.name, story.at(-1)]).toEqual(['Dialog', 'Dialog opens with [1]']);
  expect(frame.heard()).toEqual(['Shop']);
  await frame.fingers.swipe('up');
  expect(game.PanelManager.curCtrl).toBe(shop);
});

test('opening a panel twice during its first load creates one panel', async () => {
  game.PanelManager.openPanel('Shop', [1], 'MainUI');
  game.PanelManager.openPanel('Shop', [2], 'MainUI');
  await frame.time.advance(0);
  const views = (stage.find('root.Scene2D.Canvas') as Node).nodes.filter(({ name }) => name === 'ShopView');
  expect(views).toHaveLength(1);
  expect(game.PanelManager.curCtrl?.openArgs).toEqual([2]);
  stage.raise('news');
  expect(story.filter((line) => line === 'Shop hears')).toHaveLength(1);
});

test('a downward swipe closes everything and leads to the main screen', async () => {
  await frame.open('Shop', [], 'MainUI');
  await frame.open('Dialog', [], 'Shop', [], true);
  story = [];
  frame.played();
  await frame.fingers.swipe('down');
  expect(story).toEqual(['MainUI closes', 'Shop closes', 'Dialog closes', 'MainUI opens with []']);
  expect(frame.played()).toEqual([10030]);
});

test('going back is refused on a panel without an opener', async () => {
  const shop = await frame.open('Shop');
  shop.onClick = () => game.PanelManager.closePanelAndOpenParent(shop);
  frame.played();
  await frame.fingers.swipe('up');
  await frame.fingers.doubleTap();
  expect([view('Shop').visible, frame.played()]).toEqual([true, [10011, 10011]]);
});

test('a destroyed panel is created again, and "Load" is never destroyed', async () => {
  const shop = await frame.open('Shop');
  const load = await frame.open('Load');
  game.PanelManager.destroyAllPanels();
  expect((stage.find('root.Scene2D.Canvas') as Node).nodes.map(({ name }) => name)).toEqual(['LoadView']);
  expect(await frame.open('Load')).toBe(load);
  expect(await frame.open('Shop')).not.toBe(shop);
});

test('a panel without a controller is shown, and never called', async () => {
  delete ControlConfig.Invent;
  expectConsole('没有找到名为 Invent 的控制器');
  frame.add('Invent', Shown);
  delete ControlConfig.Invent;
  await frame.open('Invent', [101], 'MainUI');
  expect([game.PanelManager.curCtrl?.name, view('Invent').visible]).toEqual(['MainUI', true]);
  game.PanelManager.closeAllPanel();
  game.PanelManager.destroyAllPanels();
});

test('a panel opens when its controller has loaded, unless the player has gone elsewhere', async () => {
  const bring = async (key: PanelKey, meanwhile?: PanelKey) => {
    frame.add(key, Shown);
    const Control = ControlConfig[key];
    delete ControlConfig[key];
    let come = (): void => {};
    const coming = new Promise<void>((resolve) => {
      come = resolve;
    });
    game.PanelManager.later = () => coming;
    await frame.open(key);
    const before = game.PanelManager.curCtrl?.name;
    if (meanwhile) await frame.open(meanwhile);
    ControlConfig[key] = Control;
    game.PanelManager.later = undefined;
    come();
    await frame.time.advance(0);
    return [before, game.PanelManager.curCtrl?.name];
  };
  await frame.open('Shop');
  expect(await bring('Invent')).toEqual(['Shop', 'Invent']);
  expect(await bring('Album', 'Shop')).toEqual(['Invent', 'Shop']);
});

test('a player who waits for a panel that is still loading is asked to wait', async () => {
  await frame.open('Shop');
  frame.add('Invent', Shown);
  delete ControlConfig.Invent;
  game.PanelManager.later = () => new Promise(() => {});
  frame.heard();
  game.PanelManager.openPanel('Invent');
  await frame.time.advance(500);
  expect(frame.heard()).toEqual([]);
  await frame.time.advance(500);
  game.PanelManager.later = undefined;
  expect(frame.heard()).toEqual([`TextTTS ${Say.oneMoment}`]);
});

test('a refusal plays its sound once, after a gesture as well as after a reply', async () => {
  const shop = await frame.open('Shop');
  shop.onClick = () => shop.refuse('', 'No');
  frame.played();
  frame.heard();
  await frame.fingers.doubleTap();
  shop.refuse('', 'Not now');
  expect([frame.played(), frame.heard()]).toEqual([
    [10011, 10011],
    ['No', 'Not now'],
  ]);
});

test('opening or closing a panel that does not exist is reported, and changes nothing', async () => {
  expectConsole('PanelConfig中不存在名为Nowhere的界面');
  expectConsole('不存在名为Shop的界面');
  game.PanelManager.openPanel('Nowhere' as PanelKey);
  game.PanelManager.closePanel('Shop');
  game.PanelManager.closePanelAndOpenParent('Shop');
  game.PanelManager.destroyPanel('Shop');
  await expect(game.PanelManager.loadPanelPrefab([])).rejects.toThrow('Names array is empty');
  expect([game.PanelManager.curCtrl?.name, story]).toEqual(['MainUI', []]);
});

describe('levels of a panel', () => {
  let ctrl: PanelControl;
  beforeEach(() => {
    ctrl = game.PanelManager.curCtrl as PanelControl;
  });

  test.each([
    [7, 2],
    [-1, 0],
    [1, 1],
  ])('a deeper list that is opened at entry %i focuses entry %i', (index, focused) => {
    ctrl.setButtonList(items('a', 'b', 'c'), index);
    expect([ctrl.curLevel, ctrl.curIndex]).toEqual([2, focused]);
  });

  test('going back restores the focus of each level', async () => {
    ctrl.selectButton(1);
    ctrl.setButtonList();
    expect(ctrl.curLevel).toBe(1);
    ctrl.setButtonList(items('a', 'b'), 1);
    ctrl.setButtonList(items('x'));
    ctrl.backLastPage(0, true, false);
    expect([ctrl.curLevel, ctrl.getTTS()]).toEqual([2, 'b']);
    ctrl.touchToJumpLevel(1);
    expect(ctrl.getTTS()).toBe('two');
    ctrl.touchToJumpLevel(2);
    ctrl.setButtonList(items('x'));
    ctrl.backLastPage(1);
    expect([ctrl.curLevel, ctrl.getTTS()]).toEqual([1, 'two']);
    expect(frame.heard().slice(-1)).toEqual(['two']);
  });

  test('a list that became shorter focuses its last entry, even if that happened on another level', () => {
    ctrl.selectButton(2);
    ctrl.setButtonList(items('a'));
    ctrl.buttons[1] = items('one', 'two');
    ctrl.backLastPage();
    expect(ctrl.getTTS()).toBe('two');
    ctrl.curButtonList.pop();
    expect(ctrl.getTTS()).toBe('one');
  });

  test('a two-finger swipe moves by ten in a long list and by five in a shorter one, and reaches the panel like any swipe', async () => {
    const followed: string[] = [];
    const { oneSwipeEvent } = ctrl;
    ctrl.oneSwipeEvent = function (...swipe) {
      oneSwipeEvent.apply(this, swipe);
      followed.push(this.getTTS());
    };
    ctrl.curButtonList = items(...Array.from({ length: 31 }, (_, i) => String(i)));
    frame.heard();
    for (const way of ['right', 'right', 'right', 'right', 'left', 'left', 'up'] as const)
      await frame.fingers.swipe(way, 2);
    expect(followed).toEqual(['10', '20', '30', '0', '30', '20']);
    expect(frame.heard()).toEqual(followed);
    ctrl.curButtonList.pop();
    await frame.fingers.swipe('left', 2);
    expect(frame.heard()).toEqual(['15']);
    ctrl.curButtonList.splice(10);
    ctrl.selectButton(0);
    await frame.fingers.swipe('right', 2);
    expect(frame.heard()).toEqual([]);
  });

  test('closing the panel clears them', () => {
    ctrl.setButtonList(items('a'));
    ctrl.onClose();
    expect([ctrl.curLevel, ctrl.buttons, ctrl.indexList, ctrl.curButtonList]).toEqual([1, [], [], []]);
  });
});

describe('speech', () => {
  test('an entry is followed by its red dot, and an announcement by further texts', () => {
    const ctrl = game.PanelManager.curCtrl as PanelControl;
    ctrl.curButtonList = [{ TTS: 'Mail', RedPointTTS: 'new', gameObj: { name: 'Mail' } }];
    ctrl.speakCurTTS();
    ctrl.firstTTS('Welcome', 5);
    ctrl.firstTTS();
    expect(frame.heard()).toEqual(['Mail，new', 'Welcome,TextTTS 5', 'Mail，new']);
  });

  test('the panel in front repeats its entry every 30 seconds after the last gesture', async () => {
    await frame.fingers.swipe('right');
    frame.heard();
    await frame.time.advance(29_000);
    expect(frame.heard()).toEqual([]);
    await frame.time.advance(31_000);
    expect(frame.heard()).toEqual(['two', 'two']);
    class SpeaksForItself extends Shown {
      protected override readonly isRepeated = false;
    }
    frame.add('Shop', SpeaksForItself);
    await frame.open('Shop', [], 'MainUI', [], true);
    await frame.time.advance(60_000);
    expect(frame.heard()).toEqual([]);
  });

  test('an entry that was said without a gesture is not repeated for 30 seconds', async () => {
    await frame.time.advance(29_000);
    game.PanelManager.curCtrl?.speakCurTTS();
    await frame.time.advance(29_000);
    expect(frame.heard()).toEqual(['one']);
  });

  test('a panel that opens during locked speech is read out after it', async () => {
    game.TTSManager.lockTTS('It begins');
    await frame.open('Shop', [], 'MainUI');
    expect(frame.heard()).toEqual(['It begins']);
    await frame.time.advance(5000);
    expect(frame.heard()).toEqual(['one']);
  });

  test.each<[string, (ctrl: PanelControl) => void]>([
    ['a step of the guide', () => vi.spyOn(game.RookieManager, 'isRookie').mockReturnValue(true)],
    ['the input lock', () => game.AccessHandler.setTouchType(TouchType.Lock)],
    ['the pause of a panel', (ctrl) => Object.assign(ctrl, { isStopRepeat: true })],
    [
      'a long text',
      () => {
        game.TTSManager.TTSSpeak('x'.repeat(60_001 / CHARACTER + 1));
        frame.heard();
      },
    ],
  ])('nothing is repeated during %s', async (_, begin) => {
    begin(game.PanelManager.curCtrl as PanelControl);
    await frame.time.advance(60_000);
    expect(frame.heard()).toEqual([]);
  });
});

describe('the title', () => {
  const title = () => view('Shop').find('Title') as Node;
  const words = () => ['Label', 'Rotation.Label'].map((path) => title().find<Label>(path) as Label);
  let shop: PanelControl;

  beforeEach(async () => {
    const label: NodeSpec = { type: 'Label', name: 'Label', fontSize: 30 };
    const nodes = [label, { type: 'Node', name: 'Rotation', width: 100, height: 40, nodes: [label] } as NodeSpec];
    frame.add('Shop', Shown, { type: 'Node', name: 'Title', nodes });
    shop = await frame.open('Shop', [], 'MainUI');
  });

  test('is upright in Chinese, and rotated in every other language', () => {
    shop.scrollTitleLabel(title(), 7);
    expect(words().map(({ text }) => text)).toEqual(['Text 7', '']);
    game.LanguageManager.switchLanguage('en');
    shop.scrollTitleLabel(title(), 'Shop');
    expect(words().map(({ text }) => text)).toEqual(['', 'Shop']);
  });

  test('slides to and fro when it is too long, until the panel closes', async () => {
    game.LanguageManager.switchLanguage('en');
    const [, label] = words() as [Label, Label];
    shop.scrollTitleLabel(title(), 'WWWWWWW');
    await frame.time.advance(10_000);
    expect(label.x).toBe(0);
    shop.scrollTitleLabel(title(), 'The shop of a very long name');
    const way = label.width - 100;
    await frame.time.advance(2000 + (way / 50) * 1000 + 500);
    expect(label.x).toBeCloseTo(-way);
    await frame.time.advance(1000);
    expect(label.x).toBe(0);
    await frame.time.advance(3000);
    game.PanelManager.closePanelAndOpenParent(shop);
    await frame.time.advance(20_000);
    expect(label.x).toBe(0);
  });
});

test('touch exploration outlines one node at a time, until the next gesture or until the panel closes', async () => {
  const middle: NodeSpec = { type: 'Node', x: 300, y: 500, width: 80, height: 40, anchorX: 0.5, anchorY: 0.5 };
  const row: NodeSpec = { type: 'HBox', x: 100, y: 900, nodes: [{ type: 'Node', width: 60, height: 30 }] };
  frame.add('Shop', Shown, middle, row);
  const shop = await frame.open('Shop', [], 'MainUI');
  const nodes = view('Shop').nodes as [Node, Node];
  const framed = () => view('Shop').nodes.flatMap((node) => (node instanceof Shape ? node.drawings : []));
  shop.addAccessibilityBorder(nodes[0]);
  expect(framed()).toMatchObject([{ polygon: [260, 480, 340, 480, 340, 520, 260, 520] }]);
  shop.addAccessibilityBorder(nodes[1], 5);
  expect(framed()).toMatchObject([{ polygon: [105, 900, 165, 900, 165, 930, 105, 930] }]);
  await frame.fingers.swipe('right');
  expect(framed()).toEqual([]);
  shop.addAccessibilityBorder(nodes[0]);
  shop.onClose();
  expect(framed()).toEqual([]);
});
