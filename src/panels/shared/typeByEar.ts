import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { type FocusItem, spoken } from '../../core/words.ts';
import { device, escapeText, stage, type TextInput } from '../../engine/index.ts';

/** A panel with a field to type into. */
interface Typist extends PanelControl {
  readonly field: TextInput;
}

/** The owner of the listener for the text. A new field replaces it. */
const waiting = {};

/** Opens the system's own text field, which screen readers know, for players who don't see the panel's. */
export function typeByEar(ctrl: Typist, prompt: number): void {
  stage.offAll(waiting);
  stage.once('EventListener_InputCallback', (text: string) => take(ctrl, text), waiting);
  game.TTSManager.openInput(prompt, ctrl.field);
  // The screen reader rests while the game speaks, so the game itself has to announce the field.
  const { name, hasTouch } = device.system;
  if (name !== 'desktop' || hasTouch) game.TTSManager.publicTTS(Say.textFieldOpen);
}

/** On an iPhone sighted players use that field, too: a button covers the panel's own. */
export const isFieldCovered = (): boolean => game.Utilities.isIOS() && !game.AccessHandler.isAccessibility;

/** Another panel may have come meanwhile, which is told then. A phone's own field may accept too long a text. */
function take(ctrl: Typist, text: string): void {
  if (ctrl.isOpen) ctrl.field.type(text);
  if (!ctrl.isInFront) return game.PanelManager.curCtrl?.tellCurrent();
  const { field } = ctrl;
  const { maxChars } = field;
  // Nothing was typed: the player hears the entry again, and how to type.
  if (!text) return ctrl.firstTTS(undefined, Say.tapToType);
  if (maxChars > 0 && text.length > maxChars)
    return ctrl.firstTTS([text, spoken(Say.textTooLong, text.length, maxChars)].join(','));
  // The last entry that says the text is the one that sends it.
  ctrl.selectButton(ctrl.curButtonList.findLastIndex(({ about }) => about === field.text));
  ctrl.speakCurTTS();
}

/** An entry that also says the text in the field. A double tap takes only a text that was heard; an empty field has none. */
export const typedEntry = (field: TextInput, name: string, ...words: string[]): FocusItem => ({
  get TTS() {
    return [words[0], escapeText(field.text), ...words.slice(1)].filter(Boolean).join(',');
  },
  gameObj: { name },
  get about() {
    return field.text || undefined;
  },
});
