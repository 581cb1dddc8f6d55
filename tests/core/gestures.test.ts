import { beforeEach, describe, expect, test, vi } from 'vitest';
import { Direction } from '../../src/core/Direction.ts';
import { game } from '../../src/core/game.ts';
import { PanelControl } from '../../src/core/PanelControl.ts';
import { TouchType } from '../../src/core/TouchType.ts';
import { clock, device, frames, type Node, type NodeSpec, stage, type Touch } from '../../src/engine/index.ts';
import { expectConsole } from '../harness/console.ts';
import { Frame } from '../harness/frame.ts';

/** The gestures that reached the panel in front. */
let told: string[];

/** A panel that notes its gestures. */
class Listening extends PanelControl {
  override oneClickEvent = () => void told.push('tap');
  override doubleClickEvent = () => void told.push('double tap');
  override oneLongPressEvent = () => void told.push('long press');
  override oneSwipeEvent = (direction: Direction) => void told.push(Direction[direction] as string);
  override doubleSwipeEvent = (direction: Direction) => void told.push(`two ${Direction[direction]}`);
  override oneTouchEvent = ({ name }: Node) => void told.push(`on ${name}`);
}

/** A panel with a list of three. */
class Listed extends PanelControl {
  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    this.curButtonList = ['one', 'two', 'three'].map((name) => ({ TTS: name, gameObj: { name } }));
  }
}

const street: NodeSpec = { type: 'Button', name: 'Street', width: 720, height: 1560 };
const title: NodeSpec = { ...street, name: 'Title', y: 900, height: 80, nodes: [{ type: 'Label', text: 'Market' }] };

let frame: Frame;
const wait = (ms: number) => frame.time.advance(ms);
const touch = (type: 'down' | 'move' | 'up' | 'cancel', x: number, y: number, id = 1) => stage.touch(type, id, x, y);

/** A finger lands and lifts at the same place. */
function tap(x = 300, y = 700): void {
  touch('down', x, y);
  touch('up', x, y);
}

/** A finger moves this far from the middle of the screen. */
async function sweep(dx: number, dy: number, ms = 100): Promise<void> {
  touch('down', 360, 780);
  await wait(ms);
  touch('move', 360 + dx, 780 + dy);
  touch('up', 360 + dx, 780 + dy);
}

beforeEach(async () => {
  told = [];
  frame = await Frame.start();
  frame.add('MainUI', Listening, street);
  frame.add('Shop', Listed, title);
  await frame.open('MainUI');
});

describe('taps', () => {
  test.each([
    [499, ['double tap'], ['double tap']],
    [900, ['tap'], ['tap', 'tap']],
  ])('%i ms apart', async (apart, soon, later) => {
    tap();
    await wait(apart);
    tap();
    await wait(499);
    expect(told).toEqual(soon);
    await wait(1);
    expect(told).toEqual(later);
  });

  test('of slow hands may last long, too, and are still a double tap', async () => {
    for (const pause of [350, 0]) {
      touch('down', 300, 700);
      await wait(400);
      touch('up', 300, 700);
      await wait(pause);
    }
    expect(told).toContain('double tap');
  });

  test('a third tap right after a double tap is dropped', async () => {
    for (const pause of [100, 200, 1000]) {
      tap();
      await wait(pause);
    }
    expect(told).toEqual(['double tap']);
  });

  test('a double tap that follows another one too soon does not spoil the next ones', async () => {
    for (const pause of [150, 200, 150, 700, 150, 700, 150, 700]) {
      tap();
      await wait(pause);
    }
    expect(told).toEqual(['double tap', 'tap', 'double tap', 'double tap']);
  });

  test.each([
    [60, ['tap']],
    [61, []],
  ])('that slip by %i units in both directions', async (away, heard) => {
    await sweep(away, away);
    await wait(1000);
    expect(told).toEqual(heard);
  });

  test('a tap just before a swipe is reported after the swipe', async () => {
    tap();
    await wait(100);
    await sweep(200, 0);
    await wait(1000);
    expect(told).toEqual(['Right', 'tap']);
  });

  test('a finger that is held still makes a long press, not a tap', async () => {
    touch('down', 300, 700);
    await wait(499);
    expect(told).toEqual([]);
    await wait(1);
    touch('up', 300, 700);
    await wait(1000);
    expect(told).toEqual(['long press']);
  });
});

describe('swipes', () => {
  test('are judged by the time of the touches, even if a busy machine handles them late', () => {
    const landed = frame.time.now();
    touch('down', 360, 780);
    frame.time.stall(2000);
    stage.touch('move', 1, 560, 780, landed + 100);
    stage.touch('up', 1, 560, 780, landed + 120);
    expect(told).toEqual(['Right']);
  });

  const at = (degrees: number) => [
    200 * Math.cos((degrees * Math.PI) / 180),
    200 * Math.sin((degrees * Math.PI) / 180),
  ];

  test.each([
    [0, 'Right'],
    [59.9, 'Right'],
    [60.1, 'Down'],
    [119.9, 'Down'],
    [120.1, 'Left'],
    [180, 'Left'],
    [-59.9, 'Right'],
    [-60.1, 'Up'],
    [-119.9, 'Up'],
    [-120.1, 'Left'],
  ])('at %f degrees go %s', async (degrees, way) => {
    await sweep(...(at(degrees) as [number, number]));
    expect(told).toEqual([way]);
  });

  test.each([
    [120, 100, ['Right']],
    [119, 100, []],
    [130, 400, ['Right']],
    [130, 500, ['on Street']],
  ])('of %i units in %i ms', async (far, ms, heard) => {
    await sweep(far, 0, ms);
    expect(told.filter((line) => line !== 'long press')).toEqual(heard);
  });

  /** Fingers side by side that all move right, and lift with this many milliseconds between them. */
  async function together(count: number, apart: number): Promise<void> {
    const ids = Array.from({ length: count }, (_, i) => i + 1);
    for (const id of ids) touch('down', 100 + 150 * id, 700, id);
    await wait(50);
    for (const id of ids) touch('move', 300 + 150 * id, 700, id);
    for (const id of ids) {
      touch('up', 300 + 150 * id, 700, id);
      await wait(apart);
    }
    await wait(1000);
  }

  test.each([
    [2, 0, ['two Right']],
    [2, 99, ['two Right']],
    [3, 30, []],
  ])('of %i fingers that lift %i ms apart', async (count, apart, heard) => {
    await together(count, apart);
    expect(told).toEqual(heard);
  });
});

test('after a two-finger swipe the finger that is still down makes no gesture', async () => {
  for (const id of [1, 2]) touch('down', 200 * id, 700, id);
  await wait(50);
  for (const id of [1, 2]) touch('move', 200 * id + 150, 700, id);
  touch('up', 350, 700, 1);
  await wait(150);
  touch('move', 600, 700, 2);
  touch('up', 600, 700, 2);
  await wait(1000);
  expect(told).toEqual(['two Right']);
});

/** The palm lies on the screen for a moment, and may even move a little. */
const palms: Record<string, () => void> = {
  'before the finger has gone far': () => touch('up', 600, 1400, 2),
  'until the finger has lifted': () => {},
  'until the system takes it away': () => {
    touch('move', 640, 1400, 2);
    touch('cancel', 640, 1400, 2);
  },
};

test.each(Object.keys(palms))('a swipe still counts when the palm touches the screen %s', async (palm) => {
  touch('down', 200, 700);
  await wait(50);
  touch('move', 260, 700);
  touch('down', 600, 1400, 2);
  await wait(50);
  palms[palm]?.();
  touch('move', 360, 700);
  touch('up', 360, 700);
  expect(told).toEqual(['Right']);
});

test('a touch that the system cancels makes no gesture', async () => {
  for (const x of [300, 305, 800]) {
    touch('down', 300, 700);
    touch('move', x, 700);
    touch('cancel', x, 700);
    await wait(200);
  }
  await wait(1000);
  expect(told).toEqual([]);
});

test('gestures that a busy machine handles late are recognised as the player made them', async () => {
  const begin = clock.now;
  const swipe = (ms: number) => {
    stage.touch('down', 1, 300, 700, begin + ms);
    stage.touch('move', 1, 500, 700, begin + ms + 80);
    stage.touch('up', 1, 500, 700, begin + ms + 90);
  };
  const tapAt = (ms: number) => {
    stage.touch('down', 1, 300, 700, begin + ms);
    stage.touch('up', 1, 300, 700, begin + ms);
  };
  await wait(900);
  swipe(100);
  swipe(400);
  tapAt(900);
  await wait(450);
  tapAt(1100);
  expect(told).toEqual(['Right', 'Right', 'double tap']);
});

test('touch exploration finds the back button, and a double tap presses it', async () => {
  await frame.open('Shop', [], 'MainUI');
  frame.heard();
  const back = stage.find('root.Scene2D.Other.A11yBox.A11y_BackButton') as Node;
  const { x, y } = back.toStage(80, 90);
  touch('down', x, y + 200);
  await wait(500);
  touch('move', x, y);
  expect(frame.heard()).toEqual(['TextTTS 11212']);
  touch('up', x, y);
  await wait(1000);
  await frame.fingers.doubleTap();
  expect(game.PanelManager.curCtrl?.name).toBe('MainUI');
});

test('touch exploration announces a node again only after another one', async () => {
  const box = stage.find('root.Scene2D.Other.A11yBox') as Node;
  box.visible = true;
  const { A11y_BackButton: back, A11y_MainButton: main } = Object.fromEntries(
    box.nodes.map((node) => [node.name, node]),
  );
  const at = (node?: Node) => (node as Node).toStage(80, 90);
  touch('down', 360, 700);
  await wait(500);
  for (const place of [{ x: 360, y: 600 }, at(back), { ...at(back), y: 40 }, at(main), at(back)])
    touch('move', place.x, place.y);
  expect(told).toEqual(['long press', 'on Street', 'on A11y_BackButton', 'on A11y_MainButton', 'on A11y_BackButton']);
});

test('touch exploration announces the last node again if an entry was spoken since', async () => {
  const ctrl = await frame.open<PanelControl>('Shop', [], 'MainUI');
  const { x, y } = (stage.find('root.Scene2D.Other.A11yBox.A11y_BackButton') as Node).toStage(80, 90);
  const explore = async () => {
    frame.heard();
    touch('down', x, y);
    await wait(600);
    touch('move', x, y + 20);
    touch('up', x, y + 20);
    await wait(600);
    return frame.heard();
  };
  expect([await explore(), await explore()]).toEqual([['TextTTS 11212'], []]);
  ctrl.speakCurTTS();
  expect(await explore()).toEqual(['TextTTS 11212']);
});

test('during touch exploration a second finger touches nothing', async () => {
  const touched = new Set<string | undefined>();
  stage.on('tap', ({ target }: Touch) => touched.add(target?.name));
  touch('down', 360, 700);
  await wait(550);
  for (const y of [600, 500]) {
    touch('move', 360, y);
    touch('down', 200, 900, 2);
    touch('up', 200, 900, 2);
    await wait(600);
  }
  touch('up', 360, 500);
  expect([...touched]).toEqual(['TouchBlocker']);
  expect(told.filter((line) => line.startsWith('on'))).toEqual(['on Street']);
});

describe('a list of three', () => {
  let ctrl: PanelControl;
  beforeEach(async () => {
    ctrl = await frame.open('Shop', [], 'MainUI');
    ctrl.selectButton(2);
    frame.played();
  });

  test('leads from the last entry to the first and back', async () => {
    await sweep(130, 0, 400);
    await wait(200);
    await sweep(-130, 0, 400);
    expect(frame.heard()).toEqual(['one', 'three']);
    expect(frame.played()).toEqual([10009, 10005]);
  });

  test('repeats its last entry if it does not wrap', async () => {
    ctrl.isLoop = false;
    await sweep(130, 0, 400);
    expect(frame.heard()).toEqual(['three']);
    expect(frame.played()).toEqual([10009, 10011]);
  });

  test('refuses swipes during locked speech', async () => {
    game.TTSManager.lockTTS('Listen');
    await sweep(-200, 0);
    expect(frame.played()).toEqual([10011]);
    await wait(1000);
    await sweep(-200, 0);
    expect(frame.heard()).toEqual(['Listen', 'two']);
    expect(frame.played()).toEqual([10005]);
  });

  test('quick hands choose what each swipe leads to, whatever they tapped before it', async () => {
    const chosen: string[] = [];
    ctrl.onClick = ({ name }) => void chosen.push(name);
    for (const taps of [1, 2, 2]) {
      for (let i = 0; i < taps; i++) {
        await wait(70);
        tap();
      }
      await wait(30);
      await sweep(200, 0, 70);
    }
    expect(chosen).toEqual(['one', 'two']);
  });

  test('plays the sound that its controller chose', async () => {
    await frame.fingers.doubleTap();
    ctrl.onClick = () => {
      ctrl.clickAudio = 10011;
    };
    await frame.fingers.doubleTap();
    ctrl.onClick = () => game.PanelManager.openPanel('MainUI', [], ctrl);
    await frame.fingers.doubleTap();
    expect(frame.played()).toEqual([10034, 10011]);
  });

  test.each<[string, () => unknown, heard: string[], sounds: number[]]>([
    ['first says the focused entry', () => {}, ['Market', 'three'], [10011, 10034]],
    ['does so after news as well', () => game.TTSManager.TTSSpeak('News'), ['News', 'three'], [10011, 10034]],
    ['does so if it is said between the taps', () => [tap(), ctrl.speakCurTTS()], ['Market', 'three'], [10011, 10034]],
    ['chooses at once an entry that was repeated meanwhile', () => wait(31_000), ['Market', 'three'], [10034, 10034]],
  ])('after touch exploration of its title a double tap %s', async (_, happens, heard, sounds) => {
    await frame.fingers.explore(ctrl.panel.find('Title') as Node);
    await happens();
    for (let i = 0; i < 2; i++) await frame.fingers.doubleTap();
    expect(frame.heard().slice(-2)).toEqual(heard);
    expect(frame.played()).toEqual(sounds);
  });

  test.each<[string, () => unknown, [heard: string, panel: string, chosen: number]]>([
    ['presses it', () => {}, ['TextTTS 11212', 'MainUI', 0]],
    ['chooses the entry that was said since', () => ctrl.speakCurTTS(), ['three', 'Shop', 1]],
    [
      'chooses the entry after a refused swipe, which says it',
      () => frame.fingers.swipe('left', 2),
      ['three', 'Shop', 1],
    ],
  ])('after touch exploration of the back button a double tap %s', async (_, happens, outcome) => {
    const choose = vi.spyOn(ctrl, 'onClick');
    await frame.fingers.explore('root.Scene2D.Other.A11yBox.A11y_BackButton');
    await happens();
    const heard = frame.heard().at(-1);
    await frame.fingers.doubleTap();
    expect([heard, game.PanelManager.curCtrl?.name, choose.mock.calls.length]).toEqual(outcome);
  });

  test('chooses an explored entry at once, even if its countdown has gone on since', async () => {
    let seconds = 100;
    vi.spyOn(ctrl, 'getTTS').mockImplementation(() => `${seconds--} seconds left`);
    const choose = vi.spyOn(ctrl, 'onClick');
    vi.spyOn(ctrl, 'oneTouchEvent').mockImplementation((node) => ctrl.focusFound(node));
    await frame.fingers.explore(ctrl.panel.find('Title') as Node);
    await frame.fingers.doubleTap();
    expect(choose).toHaveBeenCalledOnce();
  });

  test('chooses an entry that must be heard first only if it was spoken before the double tap', async () => {
    ctrl.curButtonList = [{ TTS: 'Ann', gameObj: { name: 'Ann' }, about: 'Ann' }];
    const choose = vi.spyOn(ctrl, 'onClick');
    tap();
    ctrl.speakCurTTS();
    tap();
    expect(choose).not.toHaveBeenCalled();
    await wait(1000);
    await frame.fingers.doubleTap();
    expect(choose).toHaveBeenCalledOnce();
  });

  test('refuses a double tap without a focused entry', async () => {
    expectConsole('当前无选中按钮');
    ctrl.curButtonList = [];
    await frame.fingers.doubleTap();
    expect(frame.played()).toEqual([10011]);
  });
});

describe('touch types', () => {
  test('when locked, a long press is refused twice', async () => {
    game.AccessHandler.setTouchType(TouchType.Lock);
    frame.played();
    await frame.fingers.longPress(500);
    expect(frame.played()).toEqual([10011]);
    await wait(500);
    expect(frame.played()).toEqual([10011]);
    expect(told).toEqual([]);
  });

  test('when muted, gestures are ignored without a sound', async () => {
    game.AccessHandler.setTouchType(TouchType.Mute);
    await frame.fingers.swipe('right');
    await frame.fingers.doubleTap();
    await frame.fingers.longPress(800);
    expect([told, frame.played()]).toEqual([[], []]);
  });

  test('before the player has chosen ear or sight, only touch exploration works', async () => {
    frame = await Frame.start(0);
    frame.add('MainUI', Listening, street);
    await frame.open('MainUI');
    await frame.fingers.swipe('right');
    await frame.fingers.doubleTap();
    await frame.fingers.explore();
    expect(told).toEqual(['on Street']);
  });

  test('a gesture without a panel to receive it is reported', async () => {
    game.AccessHandler.setControllor(undefined as never);
    expectConsole('AccessHandler:oneSwipeEvent is not defined or controllor is null');
    await frame.fingers.swipe('right');
  });
});

describe('the screen curtain', () => {
  const curtain = () => stage.find('root.Scene2D.BlackMask') as Node;
  const stored = () => JSON.parse(device.storage.get('AccessHandler_Settings') ?? '{}');

  test('covers the screen in play by ear only, and is remembered', async () => {
    game.AccessHandler.a11yMask = true;
    expect([curtain().visible, curtain().alpha, stored()]).toEqual([true, 0.5, { a11yMask: true }]);
    game.TouchHandler.operationMode = TouchType.Common;
    expect([curtain().visible, stored()]).toEqual([false, { a11yMask: true }]);
    game.TouchHandler.operationMode = TouchType.Accessibility;
    expect(curtain().visible).toBe(true);
  });

  test('is the only thing that a phone draws', async () => {
    device.system = { name: 'android', userAgent: '' };
    const drawn = () => curtain().parentNode?.nodes.filter(({ renderable }) => renderable);
    game.AccessHandler.a11yMask = true;
    expect(drawn()).toEqual([curtain()]);
    game.AccessHandler.a11yMask = false;
    expect(drawn()).toEqual(curtain().parentNode?.nodes);
  });

  test('need not be on for phones to draw half as often in play by ear', async () => {
    device.system = { name: 'android', userAgent: '' };
    game.AccessHandler.a11yMask = false;
    expect(frames.slow).toBe(true);
    game.TouchHandler.operationMode = TouchType.Common;
    expect(frames.slow).toBe(false);
  });
});
