import { device } from '../device.ts';
import { hearAttention } from './attention.ts';
import { hearKeys } from './keyboard.ts';
import { browserMachine } from './machine.ts';
import { hearPointers } from './pointers.ts';
import { openScreen } from './screen.ts';
import { browserSpeaker } from './speaker.ts';
import { browserSpeech, canSpeak } from './speech.ts';
import { browserTyping } from './typing.ts';

/**
 * Puts the stage on the page's canvas, once the player has pressed the button that covers it:
 * before the first touch or key a browser neither speaks nor plays. A phone shell needs no such touch.
 * Resources can be loaded at once. `lacks` hears what the browser can't do.
 */
export async function startInBrowser(
  canvas: HTMLCanvasElement,
  button: HTMLButtonElement,
  lacks: (what: 'voice' | 'picture') => void = () => {},
): Promise<void> {
  Object.assign(device, browserMachine());
  void canSpeak().then((can) => can || lacks('voice'));
  if (!window.NativeShell) await pressed(button);
  button.remove();
  for (const hidden of [canvas, canvas.parentElement as HTMLElement]) hidden.hidden = false;
  canvas.focus();
  // Speech and sound come first: browsers allow them only right after a touch.
  Object.assign(device, { speech: browserSpeech(), sound: browserSpeaker() });
  const pixelsOfUnit = await openScreen(canvas, () => lacks('picture'));
  device.typing = browserTyping(canvas);
  hearPointers(canvas, pixelsOfUnit);
  hearKeys(canvas);
  hearAttention();
}

/** The button shows only when a press would count. A screen reader reads it at once. */
function pressed(button: HTMLButtonElement): Promise<unknown> {
  button.hidden = false;
  button.focus();
  return new Promise((resolve) => button.addEventListener('click', resolve, { once: true }));
}
