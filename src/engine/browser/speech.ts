import { clock } from '../clock.ts';
import type { Speech } from '../device.ts';

declare global {
  interface Navigator {
    /** Of an iPhone. */
    readonly audioSession?: { type: string };
  }
}

/**
 * Some voices pause at a comma only if a blank follows it, read "it.,Timber" as "it dot Timber" and "town!。" as
 * "town exclamation".
 */
const withPauses = (text: string): string =>
  text
    .replace(/\s*([.!?])?\s*[,，。]+\s*/g, (_, end = ',') => `${end} `)
    .replace(/[!?](?=[^\s!?])|[a-z]\.(?=[A-Z])/g, '$& ')
    .trim();

/** A browser has found its voices by then, in milliseconds. */
const SEARCH = 3000;

/** Whether the browser can speak at all; without a voice it would be silent. */
export async function canSpeak(): Promise<boolean> {
  const service = window.speechSynthesis as SpeechSynthesis | undefined;
  // The first question makes the browser look for its voices.
  for (const end = clock.now + SEARCH; service && clock.now < end; ) {
    if (service.getVoices().length) return true;
    await new Promise<void>((resolve) => void clock.after(200, resolve));
  }
  return false;
}

/** The browser's speech service. Made while the player's first touch counts. */
export function browserSpeech(): Speech {
  const service = window.speechSynthesis as SpeechSynthesis | undefined;
  // An iPhone stays silent for good unless something is spoken while the player's first touch counts.
  service?.speak(new SpeechSynthesisUtterance(''));
  /** Held here, or the browser may forget an utterance before its end has been reported. */
  let current: SpeechSynthesisUtterance | undefined;

  return {
    speak(text, language, done, manner) {
      // Whoever listens needs the sounds, too: an iPhone whose bell is off would mute them, but not the voice.
      if (navigator.audioSession) navigator.audioSession.type = 'playback';
      if (!service) return void clock.after(0, done);
      service.cancel();
      // A phone call may have halted it.
      service.resume();
      const utterance = Object.assign(new SpeechSynthesisUtterance(withPauses(text)), manner);
      const end = () => {
        if (current !== utterance) return;
        current = undefined;
        done();
      };
      utterance.lang = language;
      utterance.onend = end;
      utterance.onerror = end;
      current = utterance;
      service.speak(utterance);
      // Without a voice the browser reports the failure only after seconds.
      if (!service.getVoices().length) clock.after(0, end);
    },
    cancel() {
      current = undefined;
      service?.cancel();
    },
  };
}
