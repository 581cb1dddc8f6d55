import { clock } from '../clock.ts';
import { device } from '../device.ts';
import { stage, type Touch } from '../stage.ts';
import { hearAttention } from './attention.ts';
import { keepAwake } from './awake.ts';
import { hearKeys, swipe } from './keyboard.ts';
import { browserMachine } from './machine.ts';
import { hearPointers } from './pointers.ts';
import { openScreen } from './screen.ts';
import { browserSpeaker, silence } from './speaker.ts';
import { browserSpeech, canSpeak } from './speech.ts';
import { browserTyping } from './typing.ts';

/** Steps back that the browser can take before it leaves the game. By ear it takes one for each swipe from the edge. */
const STEPS = { bySight: 3, byEar: 10 };

/**
 * Puts the stage on the page's canvas, once the player has pressed the button that covers it:
 * before the first touch or key a browser neither speaks nor plays. A phone shell needs no such touch.
 * Resources can be loaded at once. `lacks` is called with what the browser can't do.
 */
export async function startInBrowser(
  canvas: HTMLCanvasElement,
  button: HTMLButtonElement,
  lacks: (what: 'voice' | 'picture') => void = () => {},
): Promise<void> {
  Object.assign(device, browserMachine());
  if (!window.NativeShell) {
    void canSpeak().then((can) => can || lacks('voice'));
    await pressed(button);
  }
  button.remove();
  for (const hidden of [canvas, canvas.parentElement as HTMLElement]) hidden.hidden = false;
  canvas.focus();
  // Speech and sound come first: browsers allow them only right after a touch.
  Object.assign(device, { speech: browserSpeech(), sound: window.AudioContext ? browserSpeaker() : silence });
  keepAwake();
  const pixelsOfUnit = await openScreen(canvas, () => lacks('picture'));
  device.typing = browserTyping(canvas);
  hearPointers(canvas, pixelsOfUnit);
  hearKeys(canvas);
  hearAttention(canvas);
  if (!window.NativeShell) stay();
}

/**
 * The browser's way back would end the game. On a phone it is a swipe from the edge, which players by ear often make
 * without meaning it. It leads to the same page, unless it comes more often in a row than they would try, and by ear it
 * counts as any other swipe.
 */
function stay(): void {
  /** The place from which the phone has taken a finger away. */
  let taken: number | undefined;
  let isBack = false;
  stage.on('release', ({ lost, x }: Touch) => {
    taken = lost ? x : undefined;
    // Browsers pass over all steps of a page that adds one without the player.
    if (lost || isBack) return;
    const most = stage.isByEar ? STEPS.byEar : STEPS.bySight;
    for (let steps = history.state ?? 0; steps < most; ) history.pushState(++steps, '');
  });
  window.addEventListener('popstate', () => {
    if (taken === undefined || !stage.isByEar) return;
    isBack = true;
    swipe(clock.now, [taken < stage.width / 2 ? 1 : -1, 0], 1);
    isBack = false;
  });
}

/** The button shows only when a press would count. A screen reader reads it at once. */
function pressed(button: HTMLButtonElement): Promise<unknown> {
  button.hidden = false;
  button.focus();
  return new Promise((resolve) => button.addEventListener('click', resolve, { once: true }));
}
