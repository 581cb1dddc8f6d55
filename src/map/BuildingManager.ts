import { game } from '../core/game.ts';
import { Node } from '../engine/index.ts';
import {
  getCareerCostConsume,
  getCareerCostList,
  getSecondCareerId,
  initBuildingByType,
  isSeconeCareerBuilding,
} from '../managers/town/catalogue.ts';
import { type TileMap, tilesOf } from '../rules/ground.ts';
import type { Building } from './Building.ts';
import { BuildingUtil } from './BuildingUtil.ts';
import { buildingFinish } from './buildingFinish.ts';
import { buildingClickAnim, getGridByName, longPress } from './buildingTouch.ts';
import { fetchWorkFigures } from './construction.ts';
import { DragHandler } from './DragHandler.ts';
import { GROUND, Ground } from './Ground.ts';
import { getHaveRankReward } from './idleRewards.ts';
import { Sight } from './Sight.ts';
import { TownLayer } from './TownLayer.ts';
import { updateBuilding, updateLevelUpState } from './updateBuilding.ts';
import {
  updateEntertainmentState,
  updateOrderBubbleState,
  updateOrderState,
  updateSchoolState,
  updateStallState,
} from './waitingSigns.ts';

/** The place of the layer of cells on the ground. */
const CELLS = { x: -4740, y: -160 } as const;

/** The first view of the map: all houses, between the purse and the buttons. */
const START = { scale: 0.62, middle: { x: 1634, y: 888 } } as const;

/** The scale at which the map shows a single house. */
const NEAR = 0.75;

/** Keeps the view of the town map, and the list of buildings that the player can build. */
export class BuildingManager {
  readonly utils = new Map<string, BuildingUtil>();
  /** The town's gains that will show with the next ones, by value. */
  gains: readonly number[] = [];
  #alpha = 1;

  readonly initBuildingByType = initBuildingByType;
  readonly getSecondCareerId = getSecondCareerId;
  readonly isSeconeCareerBuilding = isSeconeCareerBuilding;
  readonly getCareerCostConsume = getCareerCostConsume;
  readonly getCareerCostList = getCareerCostList;

  readonly updateBuilding = updateBuilding;
  readonly updateEntertainmentState = updateEntertainmentState;
  readonly updateOrderBubbleState = updateOrderBubbleState;
  readonly updateOrderState = updateOrderState;
  readonly updateSchoolState = updateSchoolState;
  readonly updateStallState = updateStallState;
  readonly getHaveRankReward = getHaveRankReward;

  readonly getGridByName = getGridByName;
  readonly longPress = longPress;
  readonly buildingClickAnim = buildingClickAnim;
  readonly buildingFinish = buildingFinish;

  /** The title page hides the town. One that is made meanwhile is drawn unseen, so that its pictures are ready. */
  set isHidden(isHidden: boolean) {
    this.#alpha = isHidden ? 1 / 255 : 1;
    this.getUtil('Home')?.getViewRoot().fill({ visible: !isHidden, alpha: 1 });
  }

  /** The root of the town map, below all panels. It is made when it is first asked for, and stays. */
  initHomeSenceView(): Node {
    return this.getUtil('Home')?.getViewRoot() ?? this.#open();
  }

  getUtil(map: 'Home'): BuildingUtil | undefined {
    return this.utils.get(map);
  }

  /** The first building of a kind, as it stands on the map. */
  getBuildingDataById(buildingId: number): Building | undefined {
    return this.getUtil('Home')?.getBuildingByDataId(buildingId);
  }

  /** Moves the map until a building is in the middle of the screen, also one that is still in hand. */
  setViewPortByBuildingId(buildingId: number, scale = NEAR): void {
    const town = this.getUtil('Home');
    const root = town?.getGridRoot().parentNode;
    const inHand = town?.getCurBuilding();
    const { sprite } = this.getBuildingDataById(buildingId) ?? (inHand?.data.id === buildingId ? inHand : {});
    if (town && root && sprite)
      town.getDragHandler().setScale(scale, { x: (root.x + sprite.x) * scale, y: (root.y + sprite.y) * scale });
  }

  /** Shows over every building whether it can rise to its next level. */
  updateAllBuildingState(): void {
    for (const building of game.SceneManager.getBuildingList()) updateLevelUpState(building);
  }

  clearAll(): void {
    game.TimerManager.removeTask('Stall_Revive_Timer');
    this.getUtil('Home')?.reset();
    this.gains = [];
  }

  #open(): Node {
    const [view, ground, clicks] = [node('HomeViewRoot'), node('BgRoot'), node('clickAnimRoot')];
    const [land, cells] = [node('Bg'), node('BuildingRoot', new TownLayer())];
    // The map is drawn as a group of its own, so moving it doesn't update its nodes.
    ground.enableRenderGroup();
    view.alpha = this.#alpha;
    ground.resize(GROUND.width, GROUND.height);
    ground.mouseThrough = false;
    Object.assign(cells, CELLS);
    for (const one of [land, cells, clicks]) ground.add(one);
    view.add(ground);
    game.Main.canvas.add(view).zOrder = -2;

    new Sight(ground, cells);
    const drag = view.attach(new DragHandler());
    drag.init('Home', view, ground, { isAllowScale: true, covers: true });
    drag.setScale(START.scale, START.middle);
    new Ground(ground, land);
    drag.fit();
    const map = game.JsonTool.getMapData('Home') as TileMap;
    const town = new BuildingUtil(cells, tilesOf(map, 'Base'), tilesOf(map, 'LimitWalk'), view, drag, clicks);
    this.utils.set('Home', town);
    town.initPossibleGrids();
    town.initUnlockWalkGrids();
    town.initUnlockButton();
    town.updateBuildingList();
    fetchWorkFigures();
    return view;
  }
}

const node = (name: string, made = new Node()): Node => Object.assign(made, { name });

type Own = BuildingManager;
declare module '../managers/town/needs.ts' {
  interface BuildingManager extends Own {}
}
