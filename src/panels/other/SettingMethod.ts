import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { entry, type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import type { Node, Slider } from '../../engine/index.ts';
import { HOME_CITY } from '../../rules/homes.ts';
import { ownFigure } from '../shared/ownLook.ts';
import { type Region, regionName } from '../shared/regions.ts';
import { soundSettings } from './soundSettings.ts';

/** The names of the player's home. Only the home market's app knows the city with districts. */
function placesOfRole(regions: readonly Region[]) {
  const { RoleManager } = game;
  const city = regionName(regions, RoleManager.getCityId());
  const district = regionName(regions, RoleManager.getRegionId());
  return { city, district, isHome: city !== '' && RoleManager.getCityId() === HOME_CITY };
}

/** Draws the settings, and makes the spoken entries. */
export class SettingMethod extends PanelMethod {
  static initSettingUI(root: RootOf<'Setting'>, regions: readonly Region[]): void {
    const { SoundManager, TTSManager, AccessHandler } = game;
    const { city, district, isHome } = placesOfRole(regions);
    const areas = { visible: AccessHandler.isAccessibility };
    for (const { slider, read } of soundSettings) fill(root, { [slider]: { value: read() } });
    fill(root, {
      'Setting.VoidSetting.ttsMusicButton': areas,
      'Setting.VoidSetting.ttsSpeedButton': areas,
      'Setting.VoidSetting.Music.HBox.Num': text(Show.volume, SoundManager.getBGMVolume()),
      'Setting.VoidSetting.Effect.HBox.Num': text(Show.effectsVolume, SoundManager.getEffectVolume()),
      'Setting.VoidSetting.TTS_Volume_Num': text(Show.volume, TTSManager.getTTSVolume()),
      'Setting.VoidSetting.TTS_Speed_Num': TTSManager.getTTSSpeed(),
      'Setting.Area.City.Player': ownFigure(),
      'Setting.Area.City.Bottom.Label': city && text(Show.cityName, city),
      'Setting.Area.City.Bottom.None': { visible: !city },
      'Setting.Area.District': { visible: isHome },
      'Setting.Area.District.Bottom.Label': district && text(Show.districtName, district),
      'Setting.Area.District.Bottom.None': { visible: !district },
    });
    showSwitch(root, 'Music', !SoundManager.getBGMMuted());
    showSwitch(root, 'Effect', !SoundManager.getEffectMuted());
  }

  /** Shows the box for the choice of a place. */
  static initSelectList(root: RootOf<'Setting'>, title: string, places: readonly Region[], chosen: number): void {
    fill(root, { Choose: { visible: true }, 'Choose.Title.Label': title });
    const list = root.find('Choose.List_1');
    list.array = places.map(({ nameId }, i) => ({ Button_List_1: { label: text(nameId), selected: i === chosen } }));
  }

  static closeSelectList(root: RootOf<'Setting'>): void {
    fill(root, { Choose: { visible: false } });
  }

  static initFirstListByA11y(): FocusItem[] {
    return [
      entry('AllMusicBtn', spoken(Say.soundSettings)),
      entry('AllPositionBtn', spoken(Say.whereYouLive)),
      entry('AllOperationBtn', spoken(Say.curtainAndLeaving)),
    ];
  }

  static initSoundByA11y(): FocusItem[] {
    return soundSettings.map(({ button, told, read }) => ({
      gameObj: { name: button },
      get TTS() {
        return [spoken(told, read()), spoken(Say.tapToAdjust)].join(',');
      },
    }));
  }

  static initPositionByA11y(regions: readonly Region[]): FocusItem[] {
    const { city, district, isHome } = placesOfRole(regions);
    const told = (id: number, name: string) =>
      name ? [spoken(id, name), spoken(Say.tapToChangeHome)] : [spoken(Say.noPlaceChosenYet)];
    if (!isHome) return [entry('CityBtn', ...told(Say.youLiveIn, city))];
    return [
      entry('CityBtn', ...told(Say.youLiveIn, city), spoken(Say.swipeForDistrict)),
      entry('RegionBtn', ...told(Say.yourDistrict, district)),
    ];
  }

  static initOperationByA11y(): FocusItem[] {
    const curtain = game.AccessHandler.a11yMask ? Say.curtainOn : Say.curtainOff;
    const leaving = [entry('NextBtn', spoken(Say.leaveGame)), entry('LogoutBtn', text(Show.logOut))];
    return [entry('BlackMaskButton', spoken(curtain)), ...leaving];
  }

  static initSelectListByA11y(places: readonly Region[]): FocusItem[] {
    return places.map(({ nameId }, index) =>
      rowEntry('ConfirmBtn', index, undefined, spoken(Say.settingName, text(nameId))),
    );
  }
}

/** Muted sounds can't be set. */
function showSwitch(root: RootOf<'Setting'>, name: 'Music' | 'Effect', isOn: boolean): void {
  const box: Node = root.find(`Setting.VoidSetting.${name}`);
  const slider = box.find(`${name}Slider`) as Slider;
  fill(box, { [`HBox.${name}Btn.Gou`]: { visible: isOn } });
  slider.mouseEnabled = isOn;
  game.Utilities.setAllGray(slider, !isOn);
}
