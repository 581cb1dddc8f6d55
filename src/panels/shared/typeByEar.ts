import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { spoken } from '../../core/words.ts';
import { device, stage, type TextInput } from '../../engine/index.ts';

/** A panel with a field to type into. */
interface Typist extends PanelControl {
  readonly field: TextInput;
}

/** Lets a player type who doesn't see the panel's field: the system opens its own, which screen readers know. */
export function typeByEar(ctrl: Typist, prompt: number): void {
  stage.once('EventListener_InputCallback', onTyped, ctrl);
  game.TTSManager.openInput(prompt);
  if (device.system.name === 'android') game.TTSManager.publicTTS(10867);
}

/** On an iPhone players by sight type there too: a button lies over the panel's field. */
export const isFieldCovered = (): boolean => game.Utilities.isIOS() && !game.AccessHandler.isAccessibility;

function onTyped(this: Typist, text: string): void {
  this.field.text = text;
  game.TTSManager.TTSSpeak([text, spoken(11053)].join(','));
}
