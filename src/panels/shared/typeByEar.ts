import type { FocusItem } from '../../core/FocusItem.ts';
import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { spoken } from '../../core/words.ts';
import { device, escapeText, stage, type TextInput } from '../../engine/index.ts';

/** A panel with a field to type into. */
interface Typist extends PanelControl {
  readonly field: TextInput;
  /** Leads on to what takes the text; unless told, to "confirm". */
  readonly afterTyping?: string;
}

/** Listens for the text. Who has given up typing waits no more once somebody types elsewhere. */
const waiting = {};

/** Lets a player type who doesn't see the panel's field: the system opens its own, which screen readers know. */
export function typeByEar(ctrl: Typist, prompt: number): void {
  stage.offAll(waiting);
  stage.once('EventListener_InputCallback', (text: string) => take(ctrl, text), waiting);
  game.TTSManager.openInput(prompt, ctrl.field);
  // There the player's screen reader rests while the game speaks, so nobody else tells of the field.
  const { name, hasTouch } = device.system;
  if (name !== 'desktop' || hasTouch) game.TTSManager.publicTTS(10867);
}

/** On an iPhone players by sight type there too: a button lies over the panel's field. */
export const isFieldCovered = (): boolean => game.Utilities.isIOS() && !game.AccessHandler.isAccessibility;

/** News may have opened over the panel meanwhile. A phone's own field may take more than there is room for. */
function take(ctrl: Typist, text: string): void {
  if (!ctrl.panel?.visible) return;
  const { field, afterTyping = spoken(11053) } = ctrl;
  const { maxChars } = field;
  field.text = text;
  if (game.PanelManager.curCtrl !== ctrl) return;
  const isTooLong = maxChars > 0 && text.length > maxChars;
  ctrl.firstTTS([text, isTooLong ? spoken(77152, text.length, maxChars) : afterTyping].join(','));
}

/** An entry that also tells what is in the field. A double tap takes no other text than the one that was heard. */
export const typedEntry = (field: TextInput, name: string, ...words: string[]): FocusItem => ({
  get TTS() {
    return [words[0], escapeText(field.text), ...words.slice(1)].filter(Boolean).join(',');
  },
  gameObj: { name },
  get about() {
    return field.text;
  },
});
