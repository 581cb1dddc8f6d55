import { clock, device, partSentences, type Stop, stage, type TypingField } from '../engine/index.ts';
import { JSToNativeType, JsToNativeBySync } from './bridge.ts';
import { game } from './game.ts';
import { Say } from './named.gen.ts';
import { readStored, writeStored } from './storedRecord.ts';
import { TouchType } from './TouchType.ts';

const STORAGE_KEY = 'audioTTS_settings';

/** The values count as on the sliders of the settings panel. */
interface Settings {
  volume: number;
  speed: number;
}
const defaults: Settings = { volume: 30, speed: 3 };

/** The factor by which each step of the speed makes a browser's voice faster. The default is its usual pace. */
const FASTER = 1.2;

/** The Android shell's voices; every other language has the phone's own voice. */
const vendorVoices: Readonly<Record<string, string>> = {
  zh: 'xiaoyan',
  en: 'catherine',
  fr: 'mariane',
  ja: 'xiaolin',
  ko: 'kim',
  ru: 'keshu',
  es: 'felisa',
};
const chineseCountries = ['CN', 'TW', 'HK', 'MO'];

/**
 * Milliseconds after which the end of a text will no longer be reported, even by the slowest voice. Numbers and Chinese
 * characters take longer than letters.
 */
const patience = (text: string): number => 5000 + 600 * text.length - 400 * (text.match(/[a-z ]/gi)?.length ?? 0);

/** Called once, with the request that ended, null when nothing was spoken, or nothing when newer speech came first. */
export type SpeechEnd = (end?: number | string | null) => void;

/** Speaks to players who play by ear; to all others it is silent. New speech takes the place of old. */
export class TTSManager {
  #waiting?: SpeechEnd;
  /** The last speech was stopped, so its end may never be reported. */
  #stopped = false;
  #isSpeaking = false;
  #stopWaiting?: Stop;
  /** Speeches that wait for silence, by the owner of the request. */
  readonly #next = new Map<unknown, () => void>();
  /** The player is in another app. */
  isAway = false;
  /** In a text field the player hears their screen reader. */
  isTyping = false;
  /** Number of the last request; the shell names it when the speech has ended. */
  #request = 10;
  #voice = { type: 'system', vcns3: 'system' };

  constructor() {
    // The shell's scripts know it by this name.
    Object.assign(globalThis, { TTSManager: this });
  }

  /** True while speech that can wait has to wait. */
  get isBusy(): boolean {
    return this.#isSpeaking || this.isAway || this.isTyping;
  }

  /** Whether the player had heard these words to their end when the touch began. */
  hasSaid(words: string): boolean {
    return game.Perception.hasHeard(plain(words));
  }

  /** Whether nothing else was said since these words, which may still be heard. */
  isLast(words: string): boolean {
    return game.Perception.isLast(plain(words));
  }

  get speeches(): number {
    return this.#request;
  }

  TTSSpeak(text: string, _priority = 0, callback?: SpeechEnd): void {
    if (!game.AccessHandler.isAccessibility || !text) callback?.(null);
    else this.speakInAnyMode(text, callback);
  }

  /** Speaks before it is known whether the client is played by ear. */
  speakInAnyMode(text: string, callback?: SpeechEnd): void {
    this.#end();
    // The callback of the older speech may begin to speak. The new speech cuts that off, too.
    const cut = this.#waiting;
    this.#waiting = cut
      ? (end) => {
          cut(end);
          callback?.(end);
        }
      : callback;
    this.#stopped = this.isAway;
    this.#send(plain(text));
  }

  /** Runs something once the player is here and the game is silent. An owner's new request replaces the last one. */
  whenQuiet(owner: unknown, run: () => void): void {
    this.#next.set(owner, run);
    this.goOn();
  }

  /** Runs what waits, one after the other, as far as the game stays silent. */
  goOn(): void {
    for (const [owner, run] of this.#next) {
      if (this.isBusy || this.#stopped) return;
      this.#next.delete(owner);
      run();
    }
  }

  /** A reward that comes meanwhile is told after these words. */
  publicTTS(textId: Say, callback?: SpeechEnd, priority = 0): void {
    if (!game.AccessHandler.isAccessibility) return callback?.(null);
    if (device.system.name === 'desktop') console.log('TTSManager publicTTS-id:', textId);
    this.TTSSpeak(words(textId), priority, callback);
    game.Perception.report(words(textId));
  }

  /** Refuses every gesture until the text has been spoken. */
  lockTTS(text: Say | string, callback?: SpeechEnd): void {
    if (!game.AccessHandler.isAccessibility) return callback?.(null);
    if (device.system.name === 'desktop' && typeof text === 'number') console.log('TTSManager lockTTS-id:', text);
    game.AccessHandler.setTouchType(TouchType.Lock);
    const front = game.PanelManager.curCtrl;
    const panel = front?.panel;
    this.TTSSpeak(words(text), 0, (end) => {
      const { speeches } = this;
      // A panel that came meanwhile had to be silent.
      const isSilent = end !== undefined && game.PanelManager.curCtrl !== front;
      game.AccessHandler.setTouchType(TouchType.Accessibility);
      // The connection may have ended, and all panels with it.
      if (!panel?.destroyed) callback?.();
      if (isSilent && speeches === this.speeches) game.PanelManager.curCtrl?.speakCurTTS();
    });
  }

  /** The callback of the stopped speech runs with the next speech, or when the player is back. */
  stopTTS(): void {
    if (!game.AccessHandler.isAccessibility) return;
    this.#stopped = true;
    this.#isSpeaking = false;
    game.Perception.silence();
    this.#stopWaiting?.();
    if (device.system.name === 'android') JsToNativeBySync(JSToNativeType.StopTTSSpeak_Android);
    else if (device.system.name === 'ios') JsToNativeBySync(JSToNativeType.StopTTSSpeak_IOS);
    else device.speech.cancel();
  }

  /** The player is back and has heard no new speech: the callback of the stopped one runs. */
  endStopped(): void {
    if (this.#stopped) this.#end();
    // By sight no new speech would follow, and all that waits for silence would wait for ever.
    this.#stopped &&= game.AccessHandler.isAccessibility;
  }

  /** A speech has ended. Only the last one has a callback. */
  completed(request: number | string): void {
    console.log('TTS completed:', request);
    if (Number.parseInt(String(request), 10) !== this.#request) return;
    // The player left during the speech. Its callback waits until they are back.
    if (this.#stopped && this.isAway) return;
    this.#stopWaiting?.();
    this.#isSpeaking = false;
    game.Perception.silence(true);
    this.#end(request);
    this.goOn();
  }

  /** Opens the system's field for typing, with what was typed before. The text comes as the event "EventListener_InputCallback". */
  openInput(
    prompt: number | string,
    {
      text: typed = '',
      isProposed,
      maxChars = 0,
      place,
      fontSize,
    }: Partial<Pick<TypingField, 'text' | 'isProposed' | 'maxChars' | 'place' | 'fontSize'>> = {},
  ): void {
    const text = words(prompt);
    if (device.system.name === 'desktop') {
      this.isTyping = true;
      const closed = (typed?: string) => {
        if (typed !== undefined) return this.inputCallback(typed);
        this.isTyping = false;
        // For a player who typed nothing, the focused entry is said again.
        game.PanelManager.curCtrl?.speakCurTTS();
        this.goOn();
      };
      device.typing.open({ text: typed, isProposed, prompt: text, maxChars, digits: false, place, fontSize, closed });
    } else {
      // By sight nothing waits for the field, because no words follow whose end would let it go on.
      this.isTyping = game.AccessHandler.isAccessibility;
      // A shell reports nothing when a player gives the text up. A player who touches the game has left its field.
      stage.once('press', this.#leaveField, this);
      const labels = { surebtn: words(Say.confirm), canclebtn: words(Say.cancel) };
      JsToNativeBySync(JSToNativeType.OpenInputView, { text, ...labels });
    }
  }

  #leaveField(): void {
    this.isTyping = false;
  }

  inputCallback(text: string): void {
    console.log('输入框回调：', text.length);
    this.isTyping = false;
    stage.raise('EventListener_InputCallback', text);
    this.goOn();
  }

  /** Chooses the Android shell's voice, by "language|country". */
  android_setLanCode(code: string): void {
    const [language = '', country = ''] = code.split('|');
    console.log('android_setLanCode:', language, country);
    if (language === 'zh' && !chineseCountries.includes(country)) return;
    const voice = vendorVoices[language];
    this.#voice = voice ? { type: 'xf', vcns3: voice } : { type: 'system', vcns3: 'system' };
  }

  /** Tells the shell how the player wants to hear it. */
  initFromStorage(): void {
    const { volume, speed } = readStored(STORAGE_KEY, defaults) ?? defaults;
    if (volume !== undefined) this.setTTSVolume(volume);
    if (speed !== undefined) this.setTTSSpeed(speed);
  }

  readonly getTTSVolume = () => readStored(STORAGE_KEY, defaults)?.volume ?? defaults.volume;
  readonly getTTSSpeed = () => readStored(STORAGE_KEY, defaults)?.speed ?? defaults.speed;

  setTTSVolume(volume: number): void {
    if (device.system.name === 'android') JsToNativeBySync(JSToNativeType.SetTTSVolume_Android, { volume });
    if (device.system.name === 'ios') JsToNativeBySync(JSToNativeType.SetTTSVolume_IOS, { volume });
    writeStored(STORAGE_KEY, { ...readStored(STORAGE_KEY, defaults), volume });
  }

  setTTSSpeed(speed: number): void {
    if (device.system.name === 'android') {
      JsToNativeBySync(JSToNativeType.SetTTSSpeed_Android, { speed: 10 * speed });
      JsToNativeBySync(JSToNativeType.SetTTSTextScale_Android, { scale: 1 + Math.round(speed / 5) });
    }
    if (device.system.name === 'ios') JsToNativeBySync(JSToNativeType.SetTTSSpeed_IOS, { speed });
    writeStored(STORAGE_KEY, { ...readStored(STORAGE_KEY, defaults), speed });
  }

  #end(request?: number | string): void {
    const end = this.#waiting;
    this.#waiting = undefined;
    try {
      end?.(request);
    } catch (error) {
      // An error in the callback of an old speech must not stop the new one.
      console.error(error);
    }
  }

  #send(text: string): void {
    const request = ++this.#request;
    // The voice would speak over the other app. On the return the panel says what it shows.
    if (this.isAway) return;
    game.Perception.speak(text);
    this.#isSpeaking = true;
    this.#stopWaiting?.();
    this.#stopWaiting = clock.after(patience(text), () => this.completed(request));
    // The log leaves the words out, because they may be a player's own.
    console.log('TTS:', request);
    if (device.system.name === 'desktop') {
      const manner = {
        volume: Math.min(this.getTTSVolume() / defaults.volume, 1),
        rate: FASTER ** (this.getTTSSpeed() - defaults.speed),
      };
      return device.speech.speak(text, game.LanguageManager.ofWords, () => this.completed(request), manner);
    }
    // "Day 1,500 Coins" would have one number for a phone's voice.
    const msg = partSentences(text).replace(/(\d),(?=\d)/g, '$1, ');
    if (device.system.name === 'android')
      JsToNativeBySync(JSToNativeType.TTSSpeak_Android, {
        type: this.#voice.type,
        msg,
        vcns3: this.#voice.vcns3,
        ttsid: request,
      });
    else {
      const lan = game.LoginManager.getPlatformInfo().language ?? game.LanguageManager.currentLang;
      JsToNativeBySync(JSToNativeType.TTSSpeak_IOS, { lan, text: msg, ttsid: request });
    }
    // A speech that was never sent has no end, so it ends here.
    if (!device.shell) this.completed(request);
  }
}

/** The words of a text that is shown with markup. Some lists end with a comma before the one that joins them to what follows. */
const plain = (text: string): string =>
  text
    .replace(/<.*?>/g, '')
    .replace(/\\n|\n|&nbsp/g, '。')
    .replace(/,,+/g, ',')
    // Some voices read a comma at the beginning, or alone, as "comma".
    .replace(/^,$/, ' ')
    .replace(/^,/, '')
    .replace(/&lt;/g, '<')
    .replace(/&amp;/g, '&');

/** The spoken text of an id, or the text itself. */
const words = (text: number | string): string =>
  typeof text === 'number' ? game.StringUtil.getString('TextTTS', text) : text;
