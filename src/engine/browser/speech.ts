import { clock } from '../clock.ts';
import type { Speech } from '../device.ts';
import { partSentences } from '../sentences.ts';

/**
 * Some voices pause at a comma only if a space follows it, read "it.,Timber" as "it dot Timber" and "town!。" as "town
 * exclamation". English ones may not know Chinese punctuation.
 */
const withPauses = (text: string): string =>
  partSentences(text.replace(/\s*([.!?])?\s*[,，。：]+\s*/g, (_, end = ',') => `${end} `)).trim();

/** Voices for Chinese need its own marks: "12,3" may be one number to them, and a comma doesn't end a sentence. */
const withChinesePauses = (text: string): string =>
  text.replace(/[\s,，]*([。！？])[\s,，。]*/g, '$1').replace(/\s*[,，]+\s*/g, '，');

/** Said in place of nothing. An empty text silences Chromium on Linux, in all its windows, until it is closed. */
const NOTHING = ' ';

/** Milliseconds in which a browser finds its voices. Slow phones start the service first, and Linux lists thousands. */
const SEARCH = 20_000;

/** Milliseconds after which a voice that has fallen silent will no longer report its end. */
const SILENCE = 1000;

/** Whether the browser can speak at all; without a voice it would be silent. */
export async function canSpeak(): Promise<boolean> {
  const service = window.speechSynthesis as SpeechSynthesis | undefined;
  // The first call makes the browser look for its voices.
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
  service?.speak(new SpeechSynthesisUtterance(NOTHING));
  /** Without a reference here, the browser may forget an utterance before it reports its end. */
  let current: SpeechSynthesisUtterance | undefined;
  /** Speaks the present text anew. */
  let again = () => {};
  /** The browser may still find its voices. What it is given until then is said later. */
  let isSearching = true;
  void canSpeak().then(() => {
    isSearching = false;
  });

  const speech: Speech = {
    speak(text, language, done, manner) {
      again = () => speech.speak(text, language, done, manner);
      if (!service) return void clock.after(0, done);
      // WebKit reports the end of the last text during this call. It must not count as heard.
      speech.cancel();
      // A phone call may have stopped it.
      service.resume();
      const words = language.startsWith('zh') ? withChinesePauses(text) : withPauses(text);
      const utterance = Object.assign(new SpeechSynthesisUtterance(words || NOTHING), manner);
      const end = () => {
        if (current !== utterance) return;
        current = undefined;
        done();
      };
      utterance.lang = language;
      utterance.onend = utterance.onerror = () => {
        // For a text that is cut off before its first word, Firefox also drops the next one.
        if (current && current !== utterance && !service.speaking && !service.pending) again();
        else end();
      };
      current = utterance;
      // Of several speeches at once only the last one begins.
      clock.after(0, () => {
        if (current !== utterance) return;
        service.speak(utterance);
        /** The last time at which the service was at work. */
        let spoke = 0;
        const stop = clock.every(200, () => {
          if (current !== utterance) return stop();
          // A phone call may also come in the middle of a text.
          if (service.paused) service.resume();
          if (service.speaking || service.pending) spoke = clock.now;
          else if (spoke && clock.now - spoke > SILENCE) end();
        });
      });
      // Without a voice the browser reports the failure only after seconds.
      if (!isSearching && !service.getVoices().length) clock.after(0, end);
    },
    cancel() {
      current = undefined;
      service?.cancel();
    },
  };
  return speech;
}
