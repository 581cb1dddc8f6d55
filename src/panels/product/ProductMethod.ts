import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { entry, type FocusItem, spoken, text } from '../../core/words.ts';
import { priceOf } from '../../managers/items/prices.ts';
import type { BuildingInfo } from '../../managers/town/buildingInfo.ts';
import { SECOND_KITCHEN } from '../../rules/buildingKinds.ts';
import { showBuilding } from '../building/buildingLevels.ts';
import { SpeedUpMethod } from '../common/SpeedUpMethod.ts';
import { lackWords, priceCells } from '../shared/thing.ts';
import { drawLines } from './drawLines.ts';
import { type Line, linesOf } from './productionLine.ts';

/** The pages over the building, each with a list to choose from. */
export type Page = 'ProductList' | 'Post';
/** The small boxes over all pages. */
export type Box = 'CapacityUp' | 'SpeedUp';

/** Draws a production building. Its lines, products and staff have files of their own. */
export class ProductMethod extends PanelMethod {
  static initMainInfoUI(root: RootOf<'Product'>, building: BuildingInfo): void {
    const { buildingId, level, score } = building;
    const lines = linesOf(building);
    const isWorking = lines.some((line) => line.isWorking);
    const step = game.SceneManager.getBuildingLevelTable(buildingId, level);
    const grows = !!game.SceneManager.getBuildingLevelTable(buildingId, level + 1);
    fill(root, {
      'Production.LevelLabel': buildingId === SECOND_KITCHEN ? '' : text(Show.level, level),
      'Production.Score.Label': score + text(Show.points),
      'Production.OpenUpgradeBtn': { visible: grows, gray: !!game.RoleManager.checkCondition(step) },
      'Production.SpineRenderZzz': { visible: !isWorking && !GlobalConfig.EnableLowPerformance },
    });
    showBuilding(root.find('Production'), building, isWorking ? 'Make' : 'Idle');
    drawLines(root, lines);
  }

  /** Shows a page over the building, and a box over both. Everything behind them is darkened. */
  static switchLayer(root: RootOf<'Product'>, page?: Page, box?: Box): void {
    for (const name of ['ProductList', 'Post']) fill(root, { [name]: { visible: name === page, zOrder: 20 } });
    for (const name of ['CapacityUp', 'SpeedUp']) fill(root, { [name]: { visible: name === box, zOrder: 30 } });
    fill(root, { Bg: { zOrder: box ? 29 : page ? 19 : 0 } });
  }

  /** The price of the next place in the queue. */
  static unlockPrice({ building, id, places }: Line): ReturnType<typeof priceOf> | undefined {
    const row = game.SceneManager.getBuildingProduceQueueTable(building.buildingId, places + 1, id);
    return row && priceOf(row);
  }

  static initCapUI(root: RootOf<'Product'>, line: Line): void {
    const price = ProductMethod.unlockPrice(line);
    fill(root, {
      'CapacityUp.HintLabel': text(Show.lineCanHold, line.places + 1),
      'CapacityUp.List_9': price ? priceCells(price) : [],
    });
  }

  static initBoxByA11y(box: Box, line: Line, left: number, count: number): FocusItem[] {
    if (box === 'SpeedUp') return SpeedUpMethod.initSpeedUpByA11y(left, count);
    const price = ProductMethod.unlockPrice(line);
    if (!price) return [];
    const things = game.ItemManager.getListByArray(price);
    const cost = [game.ItemManager.getListTTSByItemList(things), ...lackWords(things)];
    return [
      entry('CapConfirmBtn', spoken(Say.roomGrows, line.places, line.places + 1), ...cost, spoken(Say.confirmOrGoBack)),
    ];
  }
}
