import { setTimeout as sleep } from 'node:timers/promises';
import { vi } from 'vitest';
import type { Way } from '../harness/fingers.ts';
import type { Guest } from './Guest.ts';

/** What players do, how often compared to the others, and whether only one driver can do it. */
export type Deeds = readonly (readonly [often: number, does: (guest: Guest) => unknown, only?: 'Chromium'])[];

const ways: readonly Way[] = ['right', 'left', 'up', 'down'];
const keys = ['ArrowRight', 'ArrowLeft', 'ArrowUp', 'ArrowDown', 'Enter', ' ', 'Escape', 'a'];
const texts = ['Bo', 'hello', '12', 'x y ', '!<b>', '😀'];
const chinese = ['小吃', '你好', 'ni hao'];
const pastes = ['pasted', 'a\nb', 'x'.repeat(300)];

/** Pixels of the page. */
const upright = { width: 360, height: 780 };
/** The place of a text field that has none of its own. */
const field = { x: 360, y: 545 };

// ---- by ear ----

const swipesRight = ({ fingers }: Guest) => fingers.swipe('right');
const swipesLeft = ({ fingers }: Guest) => fingers.swipe('left');
const swipesUp = ({ fingers }: Guest) => fingers.swipe('up');
const swipesDown = ({ fingers }: Guest) => fingers.swipe('down');
const swipesByTwo = (guest: Guest) => guest.fingers.swipe(guest.oneOf(ways), 2);
const tapsTwice = ({ fingers }: Guest) => fingers.doubleTap();
const explores = async (guest: Guest) => guest.fingers.drag({ x: 5, y: 5 }, await guest.button(), { ms: 900 });

export const byEar: Deeds = [
  [30, swipesRight],
  [28, tapsTwice],
  [8, swipesLeft],
  [5, swipesUp],
  [2, swipesDown],
  [4, swipesByTwo],
  [4, explores],
];

// ---- by sight ----

const taps = async (guest: Guest) => guest.fingers.longPress(50, await guest.button());
const tapsAnywhere = (guest: Guest) => guest.fingers.longPress(50, guest.somewhere());
const drags = (guest: Guest) => guest.fingers.drag(guest.somewhere(), guest.somewhere());

export const bySight: Deeds = [
  [50, taps],
  [8, tapsAnywhere],
  [6, drags],
];

// ---- in a text field, and out of it ----

const types = (guest: Guest) => guest.browser.type(guest.oneOf(texts));
const pressesEnter = ({ browser }: Guest) => browser.type('Enter');
const leavesByKey = (guest: Guest) => guest.browser.type(guest.oneOf(['Escape', 'Tab']));
const tapsTheField = ({ fingers }: Guest) => fingers.longPress(50, field);
const dragsFromTheField = (guest: Guest) => guest.fingers.drag(field, guest.somewhere());

async function hasAKeyThatBounces({ browser }: Guest): Promise<void> {
  for (const _ of [1, 2]) await browser.type('Enter');
}

async function clicks(guest: Guest): Promise<void> {
  const button = await guest.button();
  for (const type of ['down', 'up'] as const) await guest.touch(type, 'mouse', button);
}

async function composes(guest: Guest): Promise<void> {
  const { devtools } = guest.chromium;
  const text = guest.oneOf(chinese);
  await devtools.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length });
  await sleep(50);
  const end = guest.oneOf(['takes it', 'takes it by Enter', 'goes on']);
  if (end === 'takes it') await devtools.send('Input.insertText', { text });
  else if (end === 'takes it by Enter') await guest.browser.type('Enter');
}
const pastesText = (guest: Guest) => guest.chromium.devtools.send('Input.insertText', { text: guest.oneOf(pastes) });

export const typing: Deeds = [
  [25, types],
  [3, pressesEnter],
  [4, hasAKeyThatBounces],
  [3, leavesByKey],
  [10, tapsTwice],
  [3, taps],
  [2, clicks],
  [2, swipesRight],
  [2, tapsTheField],
  [2, dragsFromTheField],
  [4, composes, 'Chromium'],
  [2, pastesText, 'Chromium'],
];

// ---- mishaps of players, and of their browsers ----

async function laysSeveralFingers(guest: Guest): Promise<void> {
  const ids = guest.random() < 0.7 ? [2, 3] : [2, 3, 4];
  for (const id of ids) {
    await guest.touch('down', id, guest.somewhere());
    await guest.pause(80);
  }
  if (guest.random() < 0.5) for (const id of ids) await guest.touch('move', id, guest.somewhere());
  for (const id of guest.random() < 0.5 ? ids : ids.reverse()) {
    await guest.touch('up', id, guest.somewhere());
    await guest.pause(100);
  }
}

const leavesAFinger = (guest: Guest) => guest.touch('down', 7, guest.somewhere());
const pressesLong = async (guest: Guest) => guest.fingers.longPress(700 + guest.random() * 600, await guest.button());

async function dragsByMouseAndFinger(guest: Guest): Promise<void> {
  await guest.touch('down', 'mouse', await guest.button());
  await guest.touch('move', 'mouse', guest.somewhere());
  await tapsAnywhere(guest);
  await guest.touch('up', 'mouse', guest.somewhere());
}

const pressesAKey = (guest: Guest) => guest.browser.type(guest.oneOf(keys));

async function holdsAKey(guest: Guest): Promise<void> {
  const key = guest.oneOf(keys);
  for (let i = 0; i < 12; i++) {
    await guest.browser.key('keyDown', key);
    await sleep(i ? 33 : 400);
  }
  await guest.browser.key('keyUp', key);
}

async function isAway(guest: Guest): Promise<void> {
  if (guest.random() < 0.5) await leavesAFinger(guest);
  await guest.suffer((mishaps) => mishaps.hide(true));
  await guest.pause(3000);
  await guest.suffer((mishaps) => mishaps.hide(false));
}

async function looksElsewhere(guest: Guest): Promise<void> {
  await guest.suffer((mishaps) => mishaps.look(false));
  await guest.pause(2000);
  if (guest.random() < 0.3) await taps(guest);
  await guest.suffer((mishaps) => mishaps.look(true));
}

async function hasAnotherVoice(guest: Guest): Promise<void> {
  const manner = guest.oneOf(['as usual', 'late', 'endless', 'cut off'] as const);
  await guest.suffer((mishaps, manner) => mishaps.speak(manner), manner);
}

const isRung = (guest: Guest) => guest.suffer((mishaps) => mishaps.ring(true));

async function losesTheNetwork(guest: Guest): Promise<void> {
  await guest.suffer((mishaps) => mishaps.loseNetwork(true));
  await guest.pause(3000);
  await (guest.random() < 0.5 ? tapsTwice(guest) : taps(guest));
  await guest.suffer((mishaps) => mishaps.loseNetwork(false));
}

const hasADeadLine = (guest: Guest) => guest.suffer((mishaps) => mishaps.cut());
const opensAPanel = (guest: Guest) => guest.ask((player) => player.open());
const opensAField = (guest: Guest) => guest.ask((player) => player.openField());

/** The browser's back button, which may end the game if it is pressed too often. */
async function goesBack({ browser }: Guest): Promise<void> {
  await browser.run('void setTimeout(() => history.back())');
  await sleep(500);
}

/** The next place is the browser's own. Elsewhere the driver's clicks don't lead back. */
const pressesTab = ({ browser }: Guest) => browser.type('Tab');

async function losesTheFinger(guest: Guest): Promise<void> {
  await guest.touch('down', 5, await guest.button());
  if (guest.random() < 0.5) await guest.touch('move', 5, guest.somewhere());
  await guest.touch('cancel', 5, guest.somewhere());
}

async function leavesThePage(guest: Guest): Promise<void> {
  await guest.touch('down', 5, guest.somewhere());
  await guest.touch('move', 5, { x: guest.oneOf([-60, 360, 800]), y: guest.oneOf([-80, 1660]) });
  await guest.touch('up', 5, guest.somewhere());
}

async function turnsTheWheel(guest: Guest): Promise<void> {
  await guest.touch('move', 'mouse', guest.somewhere());
  await guest.chromium.page.mouse.wheel(0, guest.random() * 800 - 400);
}

/** Turns the phone, or opens the keyboard. */
async function hasAnotherSize(guest: Guest): Promise<void> {
  const { page } = guest.chromium;
  await page.setViewportSize(
    guest.oneOf([
      { width: upright.height, height: upright.width },
      { ...upright, height: 450 },
    ]),
  );
  await guest.pause(1500);
  if (guest.random() < 0.5) await taps(guest);
  await page.setViewportSize(upright);
}

async function enlargesThePage(guest: Guest): Promise<void> {
  const { devtools } = guest.chromium;
  await devtools.send('Emulation.setPageScaleFactor', { pageScaleFactor: 1 + guest.random() });
  if (guest.random() < 0.7) await taps(guest);
  await devtools.send('Emulation.setPageScaleFactor', { pageScaleFactor: 1 });
}

async function isFrozen(guest: Guest): Promise<void> {
  const { devtools } = guest.chromium;
  await devtools.send('Page.setWebLifecycleState', { state: 'frozen' });
  await guest.pause(4000);
  await devtools.send('Page.setWebLifecycleState', { state: 'active' });
}

/** The server lets a player into one tab only, and sends the other one away. */
async function opensAnotherTab(guest: Guest): Promise<void> {
  const tab = await guest.chromium.page.context().newPage();
  await tab.goto(guest.address.replace('istouch=0', 'istouch=1'));
  await tab.getByRole('button').click();
  const isOut = async () => {
    await tab.keyboard.press('Enter');
    return (await guest.ask((player) => player.place)).panel === 'ErrorDialog';
  };
  await vi.waitUntil(isOut, { timeout: 60_000, interval: 500 });
  await tab.close();
  await guest.come();
}

export const mess: Deeds = [
  [8, laysSeveralFingers],
  [2, leavesAFinger],
  [3, pressesLong],
  [4, clicks],
  [3, dragsByMouseAndFinger],
  [4, pressesAKey],
  [2, hasAKeyThatBounces],
  [4, holdsAKey],
  [3, isAway],
  [2, looksElsewhere],
  [3, hasAnotherVoice],
  [1, isRung],
  [2, losesTheNetwork],
  [1, hasADeadLine],
  [5, opensAPanel],
  // Nowhere else do browsers differ so much.
  [20, opensAField],
  [1, goesBack],
  [2, pressesTab, 'Chromium'],
  [3, losesTheFinger, 'Chromium'],
  [3, leavesThePage, 'Chromium'],
  [2, turnsTheWheel, 'Chromium'],
  [3, hasAnotherSize, 'Chromium'],
  [2, enlargesThePage, 'Chromium'],
  [1, isFrozen, 'Chromium'],
  [1, opensAnotherTab, 'Chromium'],
];
