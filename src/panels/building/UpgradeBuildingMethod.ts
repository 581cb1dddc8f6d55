import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill, snug } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { colored, entry, type FocusItem, soMany, spoken, text } from '../../core/words.ts';
import type { BuildingInfo } from '../../managers/town/buildingInfo.ts';
import { buildingPicture } from '../../managers/town/buildingType.ts';
import { demandsOf } from '../shared/allows.ts';
import { artOf, lackWords, owned } from '../shared/thing.ts';
import { levelRow, townValues } from './buildingLevels.ts';
import { isRanked, rewardsAt } from './IdleReward.ts';

type Level = Tables['BuildingLevel'];

/** The heights of a value, of the edges around them all, of the button, and of the condition above it. */
const VALUE = 44;
const EDGES = 32;
const FOOT = 88;
const CONDITION = 56;

/** The gains of the town by an upgrade, in the order of its values. */
const gains = [Say.tasteRises, Say.comfortRises, Say.joyRises];

export function stepOf(building: BuildingInfo): { now: Level; next: Level } | undefined {
  const [now, next] = [levelRow(building), levelRow(building, 1)];
  return now && next && { now, next };
}

const earningsOf = (building: BuildingInfo, level: Level) => (isRanked(building) ? rewardsAt(level) : []);

const costOf = ({ buildingId, level }: BuildingInfo) => game.BuildingManager.getCareerCostList(buildingId, level);

export class UpgradeBuildingMethod {
  static initUI(root: RootOf<'UpgradeBuilding'>, building: BuildingInfo): void {
    const step = stepOf(building);
    if (!step) return;
    const { now, next } = step;
    const isNew = next.imageId !== now.imageId;
    const values = [now, next].map((level) => UpgradeBuildingMethod.#valuesAt(building, level));
    const condition = UpgradeBuildingMethod.#condition(building, now);
    const box = root.find('Upgrade');
    fill(box, {
      Image: { visible: !isNew, skin: buildingPicture(now.imageId) },
      Image_1: { visible: isNew, skin: buildingPicture(now.imageId) },
      Image_2: { visible: isNew, skin: buildingPicture(next.imageId) },
      'Content.Values.Box_0.List': values[0] ?? [],
      'Content.Values.Box_1.List': values[1] ?? [],
      'Content.Values': { height: VALUE * Math.max(...values.map(({ length }) => length)) + EDGES },
      'Content.List_1': costOf(building).map((data) => ({ Image: artOf(data).Icon, Number: owned(data), data })),
      ...condition,
    });
    snug(box, 'Content', condition.Label_3.visible ? FOOT + CONDITION : FOOT);
  }

  static #valuesAt(building: BuildingInfo, level: Level) {
    const [earning] = earningsOf(building, level);
    return [
      ...townValues(level).flatMap(({ Icon, Name, value }) => (value ? { Icon, Name, Value: `${value}` } : [])),
      { Icon: uiPicture(Picture.score), Name: text(Show.score), Value: `${level.score}` },
      ...(earning
        ? [{ Icon: artOf(earning).Icon, Name: text(Show.earnsEvery, earning.count, earning.time), Value: '' }]
        : []),
    ];
  }

  /** The condition for the upgrade. The button looks disabled, but can be pressed to hear why. */
  static #condition({ buildingId, level }: BuildingInfo, now: Level) {
    const unmet = game.RoleManager.checkCondition(now);
    const [reached] = demandsOf(now);
    const words = unmet ? unmet !== true && unmet.text : reached && colored(reached.text);
    return {
      Label_3: { text: words || '', visible: !!words },
      'Label_3.Lock': uiPicture(unmet ? Picture.lock : Picture.doneCheck),
      UpgradeBtn: { gray: !!unmet || game.BuildingManager.getCareerCostConsume(buildingId, level).length > 0 },
    };
  }

  static initFirstListByA11y(building: BuildingInfo): FocusItem[] {
    const step = stepOf(building);
    if (!step) return [];
    const { now, next } = step;
    const unmet = game.RoleManager.checkCondition(now);
    return [
      entry(
        'UpgradeBtn',
        spoken(Say.upgradeBuilding),
        spoken(Say.toLevel, building.level + 1),
        ...next.index.flatMap((value, i) => (value ? spoken(gains[i] ?? 0, now.index[i], value) : [])),
        spoken(Say.scoreRises, now.score, next.score),
        ...earningsOf(building, next).map(({ time, count, table }) =>
          spoken(Say.earnsEvery, time, soMany(count, table)),
        ),
        spoken(Say.youNeed),
        game.ItemManager.getListTTSByItemList(costOf(building)),
        ...lackWords(costOf(building)),
        ...(unmet && unmet !== true ? [unmet.tts] : []),
        spoken(Say.tapToConfirm),
        spoken(Say.swipeUpToReturn),
      ),
    ];
  }
}
