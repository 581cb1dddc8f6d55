import { game } from '../../core/game.ts';
import { fill, snug } from '../../core/PanelMethod.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { colored, entry, type FocusItem, soMany, spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import type { BuildingInfo } from '../../managers/town/buildingInfo.ts';
import { buildingPicture } from '../../managers/town/buildingType.ts';
import { artOf, lackWords, owned } from '../shared/thing.ts';
import { townValues } from './townValues.ts';

type Level = Tables['BuildingLevel'];

// Signs in "ResourceUI".
const SCORE = 10420;
const LOCK = 10196;
const CHECK = 10236;

/** The heights of a value, of the edges around them all, of the button, and of the condition above it. */
const VALUE = 44;
const EDGES = 32;
const FOOT = 88;
const CONDITION = 56;

/** The gains of the town by an upgrade, in the order of its values, in "TextTTS". */
const gains = [11292, 11294, 11293];

/** The present level of a building, and the next one. */
export function stepOf({ buildingId, level }: BuildingInfo): { now: Level; next: Level } | undefined {
  const now = game.SceneManager.getBuildingLevelTable(buildingId, level);
  const next = game.SceneManager.getBuildingLevelTable(buildingId, level + 1);
  return now && next && { now, next };
}

/** The idle rewards at a level, each with its period in seconds. Only buildings with a rank board have some. */
function earningsOf({ buildingId }: BuildingInfo, level: Level) {
  if (!game.SceneManager.getBuildingRankData(buildingId)) return [];
  const { afkRewardType: types, afkRewardId: ids, afkRewardCount: counts, afkRewardTime: times } = level;
  return game.ItemManager.getListByArray({ types, ids, counts }).map((thing, i) => ({
    ...thing,
    time: game.Utilities.formatDurationBSeconds(times[i] ?? 0),
  }));
}

/** A last level has no words. */
const wordsOf = (unmet: ReturnType<typeof game.RoleManager.checkCondition>) =>
  typeof unmet === 'object' ? (unmet ?? undefined) : undefined;

const costOf = ({ buildingId, level }: BuildingInfo) => game.BuildingManager.getCareerCostList(buildingId, level);

/** Draws the advantages and the price of a building's next level, and makes the spoken entries. */
export class UpgradeBuildingMethod {
  static initUI(root: Node, building: BuildingInfo): void {
    const step = stepOf(building);
    if (!step) return;
    const { now, next } = step;
    const price = costOf(building).map((thing) => ({
      Image: artOf(thing).Icon,
      Number: owned(thing),
      data: thing,
    }));
    const isNew = next.imageId !== now.imageId;
    const values = [now, next].map((level) => UpgradeBuildingMethod.#valuesAt(building, level));
    const condition = UpgradeBuildingMethod.#condition(building, now);
    const box = root.find('Upgrade') as Node;
    fill(box, {
      Image: { visible: !isNew, skin: buildingPicture(now.imageId) },
      Image_1: { visible: isNew, skin: buildingPicture(now.imageId) },
      Image_2: { visible: isNew, skin: buildingPicture(next.imageId) },
      Label_1: text(10118, building.level),
      Label_2: text(10118, building.level + 1),
      'Content.Values.Box_0.List': values[0] ?? [],
      'Content.Values.Box_1.List': values[1] ?? [],
      'Content.Values': { height: VALUE * Math.max(...values.map(({ length }) => length)) + EDGES },
      'Content.List_1': price,
      ...condition,
    });
    snug(box, 'Content', condition.Label_3.visible ? FOOT + CONDITION : FOOT);
  }

  static #valuesAt(building: BuildingInfo, level: Level) {
    const [earning] = earningsOf(building, level);
    return [
      ...townValues(level).flatMap(({ Icon, Name, value }) => (value ? { Icon, Name, Value: `${value}` } : [])),
      { Icon: uiPicture(SCORE), Name: text(110027), Value: `${level.score}` },
      ...(earning ? [{ Icon: artOf(earning).Icon, Name: text(12162, earning.count, earning.time), Value: '' }] : []),
    ];
  }

  /** The condition for the upgrade. The button looks disabled, but can be pressed to hear why. */
  static #condition({ buildingId, level }: BuildingInfo, now: Level) {
    const unmet = game.RoleManager.checkCondition(now);
    const conditions = game.RoleManager.getCondition(now);
    const reached = typeof conditions === 'object' ? conditions?.[0] : undefined;
    const words = unmet ? wordsOf(unmet)?.text : reached && colored(reached.text);
    return {
      Label_3: { text: words ?? '', visible: !!words },
      'Label_3.Lock': uiPicture(unmet ? LOCK : CHECK),
      UpgradeBtn: { gray: !!unmet || game.BuildingManager.getCareerCostConsume(buildingId, level).length > 0 },
    };
  }

  static initFirstListByA11y(building: BuildingInfo): FocusItem[] {
    const step = stepOf(building);
    if (!step) return [];
    const { now, next } = step;
    const unmet = wordsOf(game.RoleManager.checkCondition(now));
    return [
      entry(
        'UpgradeBtn',
        spoken(10277),
        spoken(10278, building.level + 1),
        ...next.index.flatMap((value, i) => (value ? spoken(gains[i] ?? 0, now.index[i], value) : [])),
        spoken(11295, now.score, next.score),
        ...earningsOf(building, next).map(({ time, count, table }) => spoken(11660, time, soMany(count, table))),
        spoken(10642),
        game.ItemManager.getListTTSByItemList(costOf(building)),
        ...lackWords(costOf(building)),
        ...(unmet ? [unmet.tts] : []),
        spoken(10141),
        spoken(10094),
      ),
    ];
  }
}
