import { game } from './game.ts';
import { Sound } from './named.gen.ts';
import { TouchType } from './TouchType.ts';
import type { SpeechEnd } from './TTSManager.ts';
import type { FocusItem } from './words.ts';

/** The finger found something that is only read, such as a title. A double tap would choose nothing. */
export const ONLY_READ = { name: '', TTS: '…' };

/** Times run on, and numbers may change, while the entry stays the same. */
const withoutNumbers = (words: string): string => words.replace(/\d+[^,，]*/g, '');

/** The entries that the player hears. The first level is the panel's main list; entries open deeper ones. */
export class FocusList {
  #list: FocusItem[] = [];
  #index = 0;
  /** Counted from 1. */
  curLevel = 1;
  /** The list and the focus saved for each level. */
  buttons: FocusItem[][] = [];
  indexList: number[] = [];
  /** Moving past one end of the list leads to the other. */
  isLoop = true;

  /**
   * The on-screen button that the finger found, or `ONLY_READ`. The next double tap presses it, unless an entry was said
   * since.
   */
  curButton?: { readonly name: string; readonly TTS: string };

  get curButtonList(): FocusItem[] {
    return this.#list;
  }
  set curButtonList(list: FocusItem[]) {
    this.#list = list;
    this.#index = this.curIndex;
  }

  /** The focused entry. A list that got shorter keeps the focus on its last one. */
  get curIndex(): number {
    return Math.max(0, Math.min(this.#index, this.#list.length - 1));
  }
  set curIndex(index: number) {
    this.#index = index;
  }

  /** Moves the focus by some entries. */
  switchButton(delta: number, speak = true): void {
    const { length } = this.curButtonList;
    if (!length) return;
    const target = this.curIndex + delta;
    const beyond = target < 0 || target >= length;
    if (!beyond) this.selectButton(target);
    else if (this.isLoop) this.selectButton(target < 0 ? length - 1 : 0);
    if (speak) this.speakCurTTS();
    if (beyond && !this.isLoop) game.SoundManager.playEffectById(Sound.refused);
  }

  selectButton(index: number): void {
    if (this.curButtonList[index]) this.curIndex = index;
  }

  /** Saves the level's list and focus; with a list it then opens that one a level deeper. */
  setButtonList(list: FocusItem[] = [], index = 0): void {
    this.buttons[this.curLevel] = this.curButtonList;
    this.indexList[this.curLevel] = this.curIndex;
    if (!list.length) return;
    this.curLevel += 1;
    this.curButtonList = list;
    this.curIndex = index;
  }

  /** The entry of the current list that has this id. */
  findCurButtonListIndex(id: number): FocusItem | undefined {
    return this.curButtonList.find((item) => item.gameObj.id === id);
  }

  protected takeLevel(level: number): void {
    this.curLevel = level;
    this.curButtonList = this.buttons[level] ?? [];
    this.curIndex = this.indexList[level] ?? 0;
  }

  protected forgetLevel(level: number): void {
    delete this.buttons[level];
    delete this.indexList[level];
  }

  protected forgetAll(): void {
    this.buttons = [];
    this.indexList = [];
    this.takeLevel(1);
  }

  /** The words for the focused entry. */
  getTTS(): string {
    const focused = this.curButtonList[this.curIndex];
    return [focused?.TTS, focused?.RedPointTTS].filter(Boolean).join('，');
  }

  /** What a double tap would choose now. Nothing that is still untold. */
  get choice(): string {
    if (!this.curButton && this.isReplaced) return '';
    return withoutNumbers(this.curButton?.TTS ?? this.getTTS());
  }

  speakCurTTS(): void {
    if (game.AccessHandler.getTouchType() !== TouchType.None && this.curButtonList[this.curIndex])
      this.sayEntry(this.getTTS());
  }

  /** Says the focused entry, unless the player is just hearing it. */
  tellCurrent(): void {
    const isSame = withoutNumbers(this.getTTS()) === withoutNumbers(this.#words) && !this.isReplaced;
    if (!game.TTSManager.isBusy || !isSame || !game.TTSManager.isLast(this.#words)) this.speakCurTTS();
  }

  /** The last entry that was spoken: the thing that it was about, and its words. */
  #told?: unknown;
  #words = '';
  /** How often an entry was spoken. */
  tellings = 0;

  /** The focused entry is about another thing than the one that the player heard. */
  get isReplaced(): boolean {
    const about = this.curButtonList[this.curIndex]?.about;
    return about !== undefined && about !== this.#told;
  }

  #isSilent = false;

  /** Runs something that builds the lists anew, without saying an entry. */
  protected silently(run: () => void): void {
    const wasSilent = this.#isSilent;
    this.#isSilent = true;
    try {
      run();
    } finally {
      this.#isSilent = wasSilent;
    }
  }

  /** Says the focused entry in these words. From now on a double tap chooses it. */
  protected sayEntry(text: string, end?: SpeechEnd): void {
    if (this.#isSilent) return;
    this.curButton = undefined;
    this.tellings++;
    this.#told = this.curButtonList[this.curIndex]?.about;
    const words = this.getTTS();
    if (words !== this.#words) game.Perception.forget();
    this.#words = words;
    game.TTSManager.TTSSpeak(text, 0, end);
  }

  /** Returns to the entry that was spoken last, if it is still in the list. */
  protected returnToTold(): void {
    const place = this.#list.findIndex(({ about }) => about !== undefined && about === this.#told);
    if (this.isReplaced) this.selectButton(place);
  }

  /** The player had heard the price of the focused entry. */
  get isHeard(): boolean {
    const focused = this.curButtonList[this.curIndex];
    return !!focused && game.TTSManager.hasSaid(focused.price ?? focused.TTS);
  }

  /** Announces the panel: a text, or else the focused entry, and further texts by their ids. */
  firstTTS(text?: string, ...ids: number[]): void {
    const type = game.AccessHandler.getTouchType();
    if (type === TouchType.None || type === TouchType.Lock) return;
    const more = ids.map((id) => game.StringUtil.getString('TextTTS', id));
    this.sayEntry([text || this.getTTS(), ...more].filter(Boolean).join(','));
  }

  /** Says some news, then the focused entry, and further texts by their ids. */
  sayFirst(news: string, ...ids: number[]): void {
    this.firstTTS([news, this.getTTS()].filter(Boolean).join(','), ...ids);
    if (!this.#isSilent) game.Perception.report(news);
  }
}
