import { JSToNativeType, JsToNativeBySync } from '../../core/bridge.ts';
import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { LONG_LIST } from '../../core/PanelControl.ts';
import { entry, nameFor, soMany, spoken, text } from '../../core/words.ts';
import { clock, type List, listRow, Node, type Slider } from '../../engine/index.ts';
import { movingPrice } from '../../rules/homes.ts';
import { GEMS } from '../../rules/things.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { CountChoice } from '../shared/CountChoice.ts';
import { type Region, regionsOfApp, regionsToChoose } from '../shared/regions.ts';
import { SettingMethod } from './SettingMethod.ts';
import { type SoundSetting, soundSettings } from './soundSettings.ts';

/** The entries of the first level, in their order. */
enum Section {
  Sound = 0,
  Position = 1,
  Operation = 2,
}

/** In the last ten minutes of a day players can't move, because the ranks of the cities are settled then. */
const SETTLING = 600_000;

/** Settings for sound, home, the screen curtain, and the way out of the game. */
export class SettingCtrl extends Panel {
  /** The regions that players of this app can choose. */
  #regions: readonly Region[] = [];
  /** The places in the choice box, and the chosen one. */
  #places: readonly Region[] = [];
  #chosen = 0;
  /** The choice box lists the districts of the home city. */
  #isDistrict = false;
  /** The moves to another city that are left. Each login makes a new panel. */
  #moves = 1;
  readonly #sliders = new Map<SoundSetting, CountChoice>();
  /** The setting that swipes to the sides change, in place of the focus. */
  #setting?: SoundSetting;

  protected override ready(view: Node): void {
    for (const setting of soundSettings) {
      const slider = view.find(setting.slider) as Slider;
      this.#sliders.set(setting, new CountChoice(slider, () => this.#set(setting, slider.value), slider.min));
    }
  }

  override onOpen(openArgs?: unknown): void {
    const section = this.indexList[1];
    const wasMoving = this.curLevel > 1 && section === Section.Position;
    super.onOpen(openArgs);
    this.#setting = undefined;
    this.#regions = regionsOfApp();
    this.scrollTitleLabel(this.panel.find('Setting.Title') as Node, 10635);
    this.#closeChoice();
    this.#draw();
    if (wasMoving) {
      this.#enter(Section.Position);
      this.speakCurTTS();
    } else {
      this.enter(1, section ?? 0);
      this.firstTTS(undefined, 10865);
    }
  }

  /** The server knows only the home. At all other settings the player stays, and at the choice of a place. */
  override renew(): void {
    if (this.curLevel === 2 && this.indexList[1] === Section.Position) super.renew();
    else this.#draw();
  }

  protected override readonly answers: Hearing = { S2C_UpdateLocation: () => this.#onMoved() };

  #draw(): void {
    SettingMethod.initSettingUI(this.panel, this.#regions);
  }

  protected override readonly levels = [() => SettingMethod.initFirstListByA11y()];

  readonly #entries = [
    () => SettingMethod.initSoundByA11y(),
    () => SettingMethod.initPositionByA11y(this.#regions),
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
    AllMusicBtn: () => {
      this.#enter(Section.Sound);
      this.firstTTS(undefined, 11078);
    },
    AllPositionBtn: () => {
      this.#enter(Section.Position);
      this.speakCurTTS();
    },
    AllOperationBtn: () => {
      this.#enter(Section.Operation);
      this.firstTTS(undefined, 11081, 11058);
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
    CityBtn: () => this.#openChoice(false),
    RegionBtn: () => this.#openChoice(true),
    CancelBtn: () => this.#closeChoice(),
    CloseButton: () => this.#closeChoice(),
    ConfirmBtn: () => this.#confirm(),
    BlackMaskButton: () => {
      game.AccessHandler.a11yMask = !game.AccessHandler.a11yMask;
      this.#enter(Section.Operation);
      this.speakCurTTS();
    },
    LogoutBtn: () => this.openOver('Dialog', [1, [text(10624), isByEar() ? spoken(10804) : text(10625)]]),
    NextBtn: () => this.openOver('Dialog', [1, [text(10647), isByEar() ? spoken(10851) : text(10655)], leaveGame]),
  };

  override onClick(target: { name: string }, extra?: object): void {
    const row = target instanceof Node ? listRow(target) : undefined;
    if (row) this.#choose(row.index);
    else super.onClick(target, extra);
  }

  override oneSwipeEvent(direction: Direction, speak?: boolean): void {
    if (this.counts(direction, 1)) return;
    this.#setting = undefined;
    if (direction === Direction.Up) this.#closeChoice();
    super.oneSwipeEvent(direction, speak);
    if (this.#isChoosing) this.#chooseFocused();
  }

  override oneTouchEvent(node: Node): void {
    const name = this.entryAt(node);
    const places = this.#entries.map((build) => build().findIndex(({ gameObj }) => gameObj.name === name));
    const section = places.findIndex((place) => place >= 0);
    if (section >= 0) this.#enter(section, places[section]);
    super.oneTouchEvent(node);
    if (listRow(node)) this.#choose(this.curIndex);
    if (node.name !== 'ConfirmBtn') return;
    // The entry tells the chosen place.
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
    this.firstTTS(spoken(setting.told, setting.read()), 10002);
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

  // ---- the place where the player lives ----

  /** Whether the player chooses a place in play by ear. */
  get #isChoosing(): boolean {
    return this.curLevel === 3 && !this.#setting;
  }

  #openChoice(isDistrict: boolean): void {
    this.#isDistrict = isDistrict;
    this.#places = regionsToChoose(this.#regions, isDistrict);
    this.#enter(Section.Position, Number(isDistrict));
    this.setButtonList(SettingMethod.initSelectListByA11y(this.#places));
    this.#chooseFocused();
    this.firstTTS(undefined, 11080, ...(this.#places.length > LONG_LIST ? [12702] : []), 11081);
  }

  #choose(index: number): void {
    this.#chosen = index;
    SettingMethod.initSelectList(this.panel, text(this.#isDistrict ? 10652 : 10651), this.#places, index);
  }

  #chooseFocused(): void {
    this.#choose(this.curIndex);
    (this.panel.find('Choose.List_1') as List).scrollTo(this.curIndex);
  }

  #closeChoice(): void {
    SettingMethod.closeSelectList(this.panel);
  }

  #confirm(): void {
    const place = this.#places[this.#chosen] as Region;
    this.#closeChoice();
    this.#enter(Section.Position, Number(this.#isDistrict));
    if (this.#isDistrict) return game.SenderService.C2S_UpdateLocation({ region_id: Number(place.id) });
    if (isSettling()) return this.refuse(text(10649), spoken(10843));
    if (this.#moves <= 0) return this.refuse(text(10650), spoken(10844));
    const question = text(10653, movingPrice, nameFor(movingPrice, gems()), text(place.nameId));
    this.openOver('Dialog', [1, ['', question], () => this.#move(place), undefined, true]);
  }

  #move({ id }: Region): void {
    if (game.ItemManager.getCurrencyCount(GEMS) >= movingPrice)
      return game.SenderService.C2S_UpdateLocation({ city_id: Number(id) });
    this.refuse(spoken(10884, soMany(movingPrice, gems())));
  }

  #onMoved(): void {
    this.#moves--;
    this.#closeChoice();
    this.#draw();
    this.#enter(Section.Position);
    this.sayFirst(spoken(10840));
  }
}

const isByEar = (): boolean => game.AccessHandler.isAccessibility;

const gems = () => game.JsonTool.getExcelData('CurrencyCfg', GEMS);

function isSettling(): boolean {
  const now = game.ServerTimeManager.serverTime;
  return clock.date(now).setHours(23, 59, 59, 999) - now <= SETTLING;
}

/** Ends the app, if a phone shell can do so. */
const leaveGame = (): void =>
  game.TTSManager.publicTTS(10852, () => void JsToNativeBySync(JSToNativeType.ExitGame, null));
