import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { LONG_LIST } from '../../core/PanelControl.ts';
import { nameFor, soMany, spoken, text } from '../../core/words.ts';
import { nextDay } from '../../rules/days.ts';
import { MOVING_PRICE } from '../../rules/homes.ts';
import { GEMS } from '../../rules/things.ts';
import type { Actions, Hearing, Panel } from '../Panel.ts';
import { type Region, regionsOfApp, regionsToChoose } from '../shared/regions.ts';
import { SettingMethod } from './SettingMethod.ts';

/** In the last ten minutes of a day players can't move, because the ranks of the cities are settled then. */
const SETTLING = 600_000;

/** The place where the player lives: the box "Choose" for another one, and the move there. */
export class HomeChoice {
  /** The regions that players of this app can choose. */
  regions: readonly Region[] = [];
  /** The places in the box, and the chosen one. */
  #places: readonly Region[] = [];
  #chosen = 0;
  /** The box lists the districts of the home city. */
  #isDistrict = false;
  /** The moves to another city that are left. Each login makes a new panel. */
  #moves = 1;

  constructor(
    private readonly ctrl: Panel<'Setting'>,
    /** Goes to the entry of the city, or of the district. */
    private readonly enter: (isDistrict: boolean) => void,
  ) {}

  readonly answers: Hearing = { S2C_UpdateLocation: () => this.#onMoved() };

  readonly actions: Actions = {
    CityBtn: () => this.#open(false),
    RegionBtn: () => this.#open(true),
    CancelBtn: () => this.close(),
    CloseButton: () => this.close(),
    ConfirmBtn: () => this.#confirm(),
  };

  /** The settings have opened. */
  begin(): void {
    this.regions = regionsOfApp();
    this.close();
  }

  #open(isDistrict: boolean): void {
    const { ctrl } = this;
    this.#isDistrict = isDistrict;
    this.#places = regionsToChoose(this.regions, isDistrict);
    this.enter(isDistrict);
    ctrl.setButtonList(SettingMethod.initSelectListByA11y(this.#places));
    this.chooseFocused();
    ctrl.firstTTS(
      undefined,
      Say.lookThroughAndChoose,
      ...(this.#places.length > LONG_LIST ? [Say.twoFingersByTen] : []),
      Say.swipeUpToSettings,
    );
  }

  choose(index: number): void {
    this.#chosen = index;
    SettingMethod.initSelectList(
      this.ctrl.panel,
      text(this.#isDistrict ? Show.whichDistrict : Show.whereDoYouLive),
      this.#places,
      index,
    );
  }

  chooseFocused(): void {
    const { curIndex, panel } = this.ctrl;
    this.choose(curIndex);
    panel.find('Choose.List_1').scrollTo(curIndex);
  }

  close(): void {
    SettingMethod.closeSelectList(this.ctrl.panel);
  }

  #confirm(): void {
    const { ctrl } = this;
    const place = this.#places[this.#chosen] as Region;
    this.close();
    this.enter(this.#isDistrict);
    if (this.#isDistrict) return game.SenderService.C2S_UpdateLocation({ region_id: Number(place.id) });
    if (isSettling()) return ctrl.refuse(text(Show.noMovingNearMidnight), spoken(Say.noMovingNearMidnight));
    if (this.#moves <= 0) return ctrl.refuse(text(Show.justMoved), spoken(Say.justMoved));
    const question = text(Show.confirmMove, MOVING_PRICE, nameFor(MOVING_PRICE, gems()), text(place.nameId));
    ctrl.openOver('Dialog', [1, ['', question], () => this.#move(place), undefined, true]);
  }

  #move({ id }: Region): void {
    if (game.ItemManager.getCurrencyCount(GEMS) >= MOVING_PRICE)
      return game.SenderService.C2S_UpdateLocation({ city_id: Number(id) });
    this.ctrl.refuse(spoken(Say.notEnoughToMove, soMany(MOVING_PRICE, gems())));
  }

  #onMoved(): void {
    const { ctrl } = this;
    this.#moves--;
    SettingMethod.initSettingUI(ctrl.panel, this.regions);
    if (ctrl.hasGoneOn && ctrl.panel.find('Choose').visible) {
      // Another city has other districts.
      this.#open(this.#isDistrict);
      return ctrl.sayOutcome(spoken(Say.newHomeSet));
    }
    this.close();
    this.enter(false);
    ctrl.sayFirst(spoken(Say.newHomeSet));
  }
}

const gems = () => game.JsonTool.getExcelData('CurrencyCfg', GEMS);

function isSettling(): boolean {
  const now = game.ServerTimeManager.serverTime;
  return nextDay(now) - now <= SETTLING;
}
