import { JSToNativeType, JsToNativeBySync } from '../../core/bridge.ts';
import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { entry, spoken, text } from '../../core/words.ts';
import { listRow, Node, type Slider } from '../../engine/index.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { CountChoice } from '../shared/CountChoice.ts';
import { HomeChoice } from './HomeChoice.ts';
import { SettingMethod } from './SettingMethod.ts';
import { type SoundSetting, soundSettings } from './soundSettings.ts';

/** The entries of the first level, in their order. */
enum Section {
  Sound = 0,
  Position = 1,
  Operation = 2,
}

/** Settings for sound, home, the screen curtain, and the way out of the game. */
export class SettingCtrl extends Panel<'Setting'> {
  readonly #sliders = new Map<SoundSetting, CountChoice>();
  /** The setting that swipes to the sides change, in place of the focus. */
  #setting?: SoundSetting;
  readonly #home = new HomeChoice(this, (isDistrict) => this.#enter(Section.Position, Number(isDistrict)));

  protected override ready(): void {
    for (const setting of soundSettings) {
      const slider = this.panel.find(setting.slider) as Slider;
      this.#sliders.set(setting, new CountChoice(slider, () => this.#set(setting, slider.value), slider.min));
    }
  }

  override onOpen(openArgs?: unknown): void {
    const section = this.indexList[1];
    const wasMoving = this.curLevel > 1 && section === Section.Position;
    super.onOpen(openArgs);
    this.#setting = undefined;
    this.#home.begin();
    this.#draw();
    if (wasMoving) {
      this.#enter(Section.Position);
      this.speakCurTTS();
    } else {
      this.enter(1, section ?? 0);
      this.firstTTS(undefined, Say.tapToEnter);
    }
  }

  /** The server knows only the home. At all other settings the player stays, and at the choice of a place. */
  override renew(): void {
    if (this.curLevel === 2 && this.indexList[1] === Section.Position) super.renew();
    else this.#draw();
  }

  protected override readonly answers: Hearing = this.#home.answers;

  #draw(): void {
    SettingMethod.initSettingUI(this.panel, this.#home.regions);
  }

  protected override readonly levels = [() => SettingMethod.initFirstListByA11y()];

  readonly #entries = [
    () => SettingMethod.initSoundByA11y(),
    () => SettingMethod.initPositionByA11y(this.#home.regions),
    () => SettingMethod.initOperationByA11y(),
  ];

  protected override readonly foundIn = {
    Music: 'ChangeMusicBtn',
    Effect: 'ChangeEffectBtn',
    ttsMusicButton: 'ChangeVoiceBtn',
    ttsSpeedButton: 'ChangeSpeedBtn',
    City: 'CityBtn',
    District: 'RegionBtn',
  };

  /** Goes to an entry of a section from any place. */
  #enter(section: Section, index = 0): void {
    this.#setting = undefined;
    this.enter(1, section);
    this.setButtonList(this.#entries[section]?.(), index);
  }

  protected override readonly actions: Actions = {
    ...this.#home.actions,
    AllMusicBtn: () => {
      this.#enter(Section.Sound);
      this.firstTTS(undefined, Say.swipeToChooseSetting);
    },
    AllPositionBtn: () => {
      this.#enter(Section.Position);
      this.speakCurTTS();
    },
    AllOperationBtn: () => {
      this.#enter(Section.Operation);
      this.firstTTS(undefined, Say.swipeUpToSettings, Say.swipeToChoose);
    },
    MusicBtn: () => {
      game.SoundManager.setBGMMuted(!game.SoundManager.getBGMMuted());
      this.#draw();
    },
    EffectBtn: () => {
      game.SoundManager.setEffectMuted(!game.SoundManager.getEffectMuted());
      this.#draw();
    },
    ...Object.fromEntries(soundSettings.map((setting) => [setting.button, () => this.#adjust(setting)])),
    RepeatBtn: () => this.oneSwipeEvent(Direction.Up),
    BlackMaskButton: () => {
      game.AccessHandler.a11yMask = !game.AccessHandler.a11yMask;
      this.#enter(Section.Operation);
      this.speakCurTTS();
    },
    LogoutBtn: () =>
      this.openOver('Dialog', [
        1,
        [text(Show.logOut), isByEar() ? spoken(Say.townKeptOnServer) : text(Show.townKeptOnServer)],
      ]),
    NextBtn: () =>
      this.openOver('Dialog', [
        1,
        [text(Show.leaveGame), isByEar() ? spoken(Say.confirmLeave) : text(Show.confirmLeave)],
        leaveGame,
      ]),
  };

  override onClick(target: { name: string }, extra?: object): void {
    const row = target instanceof Node ? listRow(target) : undefined;
    if (row) this.#home.choose(row.index);
    else super.onClick(target, extra);
  }

  override oneSwipeEvent(direction: Direction, speak?: boolean): void {
    if (this.counts(direction, 1)) return;
    this.#setting = undefined;
    if (direction === Direction.Up) this.#home.close();
    super.oneSwipeEvent(direction, speak);
    // By ear the third level lists places.
    if (this.curLevel === 3) this.#home.chooseFocused();
  }

  override oneTouchEvent(node: Node): void {
    const name = this.entryAt(node);
    const places = this.#entries.map((build) => build().findIndex(({ gameObj }) => gameObj.name === name));
    const section = places.findIndex((place) => place >= 0);
    if (section >= 0) this.#enter(section, places[section]);
    super.oneTouchEvent(node);
    if (listRow(node)) this.#home.choose(this.curIndex);
    if (node.name !== 'ConfirmBtn') return;
    // The entry says the chosen place.
    this.pointOut(node);
  }

  /** In a list of places each entry confirms itself. */
  protected override entryAt(node: Node): string {
    return listRow(node) ? 'ConfirmBtn' : super.entryAt(node);
  }

  // ---- sound, by ear ----

  /** From now on swipes to the sides change this setting. */
  #adjust(setting: SoundSetting): void {
    this.#setting = setting;
    this.setButtonList([entry('RepeatBtn', '')]);
    this.firstTTS(spoken(setting.told, setting.read()), Say.swipeToAdjust);
  }

  protected override counts(direction: Direction, fingers: 1 | 2): boolean {
    const setting = this.#setting;
    if (!setting) return false;
    return !!this.#sliders.get(setting)?.swipe(this, direction, fingers, (value) => spoken(setting.told, value));
  }

  /** Also moves the slider. */
  #set(setting: SoundSetting, value: number): void {
    if (value === setting.read()) return;
    setting.write(value);
    this.#draw();
  }
}

const isByEar = (): boolean => game.AccessHandler.isAccessibility;

/** Ends the app, if a phone shell can do so. */
const leaveGame = (): void =>
  game.TTSManager.publicTTS(Say.goodbye, () => void JsToNativeBySync(JSToNativeType.ExitGame, null));
