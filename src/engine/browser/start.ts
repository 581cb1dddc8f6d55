import { device } from '../device.ts';
import { stage, type Touch } from '../stage.ts';
import { hearAttention } from './attention.ts';
import { keepAwake } from './awake.ts';
import { hearKeys } from './keyboard.ts';
import { browserMachine } from './machine.ts';
import { hearPointers } from './pointers.ts';
import { openScreen } from './screen.ts';
import { browserSpeaker } from './speaker.ts';
import { browserSpeech, canSpeak } from './speech.ts';
import { browserTyping } from './typing.ts';

/** Steps back that the browser can take before it leaves the game. */
const STEPS = 3;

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
  Object.assign(device, { speech: browserSpeech(), sound: browserSpeaker() });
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
 * without meaning it. It leads to the same page, unless it comes more often in a row than they would try.
 */
function stay(): void {
  stage.on('release', ({ lost }: Touch) => {
    // Browsers pass over steps that a page has added without the player.
    if (!lost) for (let steps = history.state ?? 0; steps < STEPS; ) history.pushState(++steps, '');
  });
}

/** The button shows only when a press would count. A screen reader reads it at once. */
function pressed(button: HTMLButtonElement): Promise<unknown> {
  button.hidden = false;
  button.focus();
  return new Promise((resolve) => button.addEventListener('click', resolve, { once: true }));
}
