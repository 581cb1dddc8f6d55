import { type Direction, isSideways } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { entry, spoken } from '../../core/words.ts';
import type { Node, Touch } from '../../engine/index.ts';
import { priceOf } from '../../managers/items/prices.ts';
import { GOAL } from '../../rules/goals.ts';
import { type Actions, Panel } from '../Panel.ts';
import { type Line, PlotDialogMethod } from './PlotDialogMethod.ts';
import { voiceOf } from './voiceOf.ts';

/** The opening arguments of a story. */
export interface PlotArgs {
  /** The first line. -1, -2 … are the stories of the townsperson who brought the player here. */
  readonly dialogId: number;
  /** Gets the last line and the player's answer to it. Isn't called if the player leaves before. */
  readonly callback?: (lastLine: number, option: number) => void;
  /** Called when the story covers the screen. */
  readonly initOverCB?: () => void;
  /** The story task, which may begin with things to hand over. */
  readonly taskInfo?: Tables['PlotTaskCfg'];
}

/** The part of its volume that the music keeps during a story. */
const MUSIC = 0.3;

/** Milliseconds before the first line. */
const PAUSE = 1000;
const PAUSE_TASK = 'PlotDialog_Pause';
const COVER_TASK = 'PlotDialog_Cover';

/** Plays a story line by line. */
export class PlotDialogCtrl extends Panel<'PlotDialog'> {
  protected override readonly isRepeated = false;
  override readonly takesNotices = false;

  callBack?: PlotArgs['callback'];
  initOverCB?: PlotArgs['initOverCB'];
  taskInfo?: PlotArgs['taskInfo'];
  nowDialogData?: Line;
  /** Plays the present part; also called when a panel over the story closes. */
  #play = (): void => {};

  override onOpen(openArgs: PlotArgs = this.openArgs): void {
    const isBack = this.isOpen && openArgs === this.openArgs;
    super.onOpen(openArgs);
    if (!isBack) this.#begin(openArgs);
    this.#play();
  }

  override get openSound(): number {
    return 0;
  }

  override get isSteady(): boolean {
    return true;
  }

  protected override closed(): void {
    this.callBack = undefined;
    this.taskInfo = undefined;
    this.nowDialogData = undefined;
    // Cuts the line off. Callbacks that waited for its end run now and must not go on.
    game.TTSManager.TTSSpeak(',');
    game.TimerManager.removeTask(PAUSE_TASK);
    game.SoundManager.stopAllEffects();
    game.SoundManager.restoreBGM();
    this.#tellThatOpen();
  }

  #begin({ dialogId, callback, initOverCB, taskInfo }: PlotArgs): void {
    this.callBack = callback;
    this.initOverCB = initOverCB;
    this.taskInfo = taskInfo;
    game.SoundManager.attenuateBGM(MUSIC);
    if (initOverCB) game.TimerManager.addTimeout(COVER_TASK, PAUSE, () => this.#tellThatOpen());
    const first = dialogId < 0 ? PlotDialogMethod.storyOfReferrer(-dialogId) : dialogId;
    this.#play = this.#isGiving ? () => this.#ask() : () => this.#announce(first);
  }

  #tellThatOpen(): void {
    game.TimerManager.removeTask(COVER_TASK);
    const tell = this.initOverCB;
    this.initOverCB = undefined;
    tell?.();
  }

  get #isGiving(): boolean {
    return this.taskInfo?.taskType === GOAL.handOver;
  }

  // ---- line by line ----

  /** In play by ear a story is announced first. */
  #announce(first: number): void {
    if (!game.AccessHandler.isAccessibility) return this.#show(first);
    PlotDialogMethod.cover(this.panel);
    game.TTSManager.lockTTS(`${spoken(Say.listen)},${spoken(Say.tapToContinue)}`, () =>
      this.#pause(() => {
        // The first line comes by itself, after words that ask for a double tap.
        this.isUnasked = true;
        this.#show(first);
      }),
    );
  }

  /** Meanwhile taps and gestures do nothing. A slow voice may take longer. */
  #pause(next: () => void): void {
    this.nowDialogData = undefined;
    this.curButtonList = [entry('IdleButton')];
    game.TimerManager.removeTask(PAUSE_TASK);
    game.TimerManager.addTimeout(PAUSE_TASK, PAUSE, () => {
      if (!this.isInFront) return;
      if (game.TTSManager.isBusy) this.#pause(next);
      else next();
    });
  }

  #show(id: number): void {
    const line = game.JsonTool.getExcelData('PlotDialogue', id);
    if (!line) return this.back();
    this.#play = () => this.#show(id);
    this.nowDialogData = line;
    PlotDialogMethod.drawLine(this.panel, line);
    // The next speaker is here at once.
    game.ResourceManager.prepare(PlotDialogMethod.nextPortraits(line));
    this.curButtonList = PlotDialogMethod.lineEntries(line);
    this.selectButton(0);
    this.#voice(line);
  }

  /** Plays the recorded voice of a line, if there is one. In Chinese that replaces the spoken words. */
  #voice(line: Line): void {
    const { SoundManager: sounds, TTSManager: speech } = game;
    const voice = voiceOf(line);
    const isEnough = voice > 0 && game.LanguageManager.isChinese;
    // Answers have no recorded voice.
    const done = () => isEnough && speech.TTSSpeak(PlotDialogMethod.answersOf(line));
    const begin = () => voice && sounds.playDialogueById(voice, done);
    sounds.stopAllDialogue();
    if (voice) speech.stopTTS();
    if (line.music) sounds.playDialogueById(line.music, begin);
    else begin();
    if (!isEnough) return super.speakCurTTS();
    // Only of spoken words is it known when they were heard.
    this.isUnasked = false;
  }

  override speakCurTTS(): void {
    if (!game.AccessHandler.isAccessibility) return;
    if (this.nowDialogData && this.curIndex === 0) return this.#voice(this.nowDialogData);
    game.SoundManager.stopAllDialogue();
    super.speakCurTTS();
  }

  #answer(option: number): void {
    const line = this.nowDialogData;
    if (!line) return;
    this.isUnasked = false;
    const next = line.nextTarget[option] ?? -1;
    if (next !== -1) return this.#show(next);
    const tell = this.callBack;
    this.#play = () => this.#end(() => this.backFor(() => tell?.(line.id, option)));
    this.#play();
  }

  /** In play by ear the end of a story is said. */
  #end(leave: () => void): void {
    if (!game.AccessHandler.isAccessibility) return leave();
    // From here on it can't be broken off.
    this.taskInfo = undefined;
    game.TTSManager.publicTTS(Say.theEnd);
    this.#pause(leave);
  }

  // ---- things to hand over ----

  #ask(): void {
    if (!this.taskInfo) return;
    PlotDialogMethod.drawWish(this.panel, this.taskInfo);
    this.curButtonList = PlotDialogMethod.wishEntries(this.taskInfo);
    this.firstTTS();
  }

  #give(): void {
    const task = this.taskInfo;
    if (task && !game.ItemManager.checkConsumeItem(priceOf(task)).length) this.#show(task.dialogueId);
    else this.back();
  }

  protected override readonly actions: Actions = {
    SureButton: () => this.#goOn(),
    List_Opt_Button: (option: number) => this.#answer(option),
    GiveButton: () => this.#give(),
    IdleButton: () => {
      this.clickAudio = 0;
    },
  };

  /** In play by ear the focus goes from a line to its first answer, so that no answer is chosen unheard. */
  #goOn(): void {
    if (this.curButtonList.length === 1) return this.#answer(0);
    this.selectButton(1);
    this.speakCurTTS();
  }

  /** A tap shows the narrator's words at once while they fade in. */
  override onClick(target: { name: string }, extra?: Touch): void {
    if (!PlotDialogMethod.finishFading(this.panel)) super.onClick(target, extra);
  }

  /** In play by ear only a story that began with a wish can be left. Swipes repeat the line or lead to its answers. */
  override oneSwipeEvent(direction: Direction, speak = true): void {
    const isChoice = this.curButtonList.length > 1;
    if (this.#isGiving || (isSideways(direction) && isChoice)) return super.oneSwipeEvent(direction, speak);
    if (!isSideways(direction)) return this.refuseSwipe();
    this.curButton = undefined;
    this.removeAccessibilityBorder();
    this.speakCurTTS();
  }

  /** The sheet behind the words belongs to the line or the wish. */
  protected override entryAt({ name }: Node): string {
    const isSheet = name.startsWith('Dialog_') || name === 'GiveButton';
    return (isSheet && this.curButtonList[0]?.gameObj.name) || name;
  }
}
