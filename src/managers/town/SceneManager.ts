import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import type { Heard } from '../../net/heard.ts';
import { type BuildingInfoMessage, S2CMsgDefine } from '../../net/proto.gen.ts';
import { SECOND_KITCHEN } from '../../rules/buildingKinds.ts';
import { levelId } from '../../rules/buildings.ts';
import { nextPlot, openPlots } from '../../rules/ground.ts';
import { FINISHED } from '../../rules/production.ts';
import { total } from '../../rules/total.ts';
import { canPay } from '../items/itemLists.ts';
import { careerPriceOf } from '../items/prices.ts';
import { isMet } from '../role/reach.ts';
import { type BuildingInfo, buildingInfo, finishedIn, isRuin } from './buildingInfo.ts';
import { getBuildingRankData, getBuildingRankTitleId } from './buildingRanks.ts';
import type { Building } from './needs.ts';
import * as production from './production.ts';
import { showChange } from './showChange.ts';

/** Keeps the player's buildings and the ground that is open to them, and shows on the map what has changed. */
export class SceneManager {
  readonly #buildings = new Map<number, BuildingInfo>();
  #terrain: readonly number[] = [];

  readonly getBuildingRankData = getBuildingRankData;
  readonly getBuildingRankTitleId = getBuildingRankTitleId;
  readonly getBuildingProduceQueueTable = production.getBuildingProduceQueueTable;
  readonly getProductListById = production.getProductListById;
  readonly checkExpand = production.checkExpand;
  readonly checkDispatch = production.checkDispatch;
  readonly checkExtraQueue = production.checkExtraQueue;
  readonly isBuildingProducing = production.isBuildingProducing;

  // ---- messages from the server ----

  updateSceneInfo(...[record, id]: Heard): void {
    const town = game.BuildingManager.getUtil('Home');
    switch (id) {
      case S2CMsgDefine.S2C_PushSceneInfo:
        this.#buildings.clear();
        for (const building of record.building_info) this.#set(building);
        this.#openTerrain(record.unlock_terrain_id_list);
        town?.updateBuildingList();
        break;
      case S2CMsgDefine.S2C_TerrainUnlock:
        this.#openTerrain(record.unlock_terrain_id_list);
        break;
      case S2CMsgDefine.S2C_PushBuildingInfo:
        for (const building of record.building_info)
          if (this.#buildings.has(building.building_seq_id)) this.#hearProducts(this.#set(building));
        break;
      case S2CMsgDefine.S2C_BuildingLevelReward: {
        const building = this.#change(record.building_seq_id, { rewardRecord: record.reward_record });
        if (building) game.BuildingManager.updateEntertainmentState(building.id, building);
        break;
      }
      case S2CMsgDefine.S2C_BuildingAFKReward:
        showChange(id, this.#change(record.building_seq_id, { lastReceiveTime: record.last_receive_time * 1000 }));
        break;
      case S2CMsgDefine.S2C_GetRankList:
        showChange(
          id,
          this.#change(this.getBuildingDataById(record.building_id)?.id, {
            buildingRanking: record.self_rank,
            buildingRankScore: record.self_rank_score,
            globalBuildingParams: record.global_building_params,
          }),
        );
        break;
      default: {
        if (!('building_info' in record) || !record.building_info) return;
        const building = this.#set(record.building_info);
        showChange(id, building);
        if (!('harvest_state' in record)) return;
        if (!record.harvest_state) this.#warnFull();
        // Only a part has found room. By ear the entry of the building says so.
        else if (building && finishedIn(building) && game.ItemManager.isWarehouseFull())
          game.TipsManager.showTip(Show.warehouseFull);
      }
    }
  }

  /** The player wants to speed up a building's production without being asked each time, or no longer. */
  chanageBuildingSpeedUpState(id: number, isSpeedUp: boolean): void {
    this.#change(id, { isSpeedUp });
  }

  // ---- the buildings ----

  readonly getBuildingList = () => [...this.#buildings.values()];
  readonly getBuildingInfoById = (id: number) => this.#buildings.get(id);
  /** The first building of a kind. */
  readonly getBuildingDataById = (kind: number) => this.getBuildingList().find(({ buildingId }) => buildingId === kind);

  /** The first building of a kind, as it stands on the map. */
  getSceneBuildingById(buildingId: number): Building | undefined {
    const building = this.getBuildingDataById(buildingId);
    return building && game.BuildingManager.getUtil('Home')?.getBuildingById(building.id);
  }

  /** Nothing beyond the top level, and for buildings without levels. */
  readonly getBuildingLevelTable = (buildingId: number, level: number) =>
    game.JsonTool.findRow('BuildingLevel', levelId(buildingId, level));
  readonly getUnlockTerrainList = () => [...this.#terrain];
  /** The plot that can be opened next, if any is left. */
  readonly getNextPlot = () => nextPlot(game.JsonTool.getExcelData('TerrainUnlock'), this.#terrain);
  readonly getRewardedList = (id: number) => this.getBuildingInfoById(id)?.rewardRecord ?? [];

  /** The scores of all cards that work in a building. Hired staff has none. */
  getFollowScore(id: number): number {
    const staff = this.getBuildingInfoById(id)?.productionLine.flatMap(({ cardList }) => cardList) ?? [];
    return total(staff, (card) => (card.isHired ? 0 : game.CardManager.getCard(card.id).score));
  }

  // ---- what the player can do ----

  /** Some kinds can be built only when one of certain buildings stands. */
  checkPreBuilding(buildingId: number): boolean {
    const before = game.JsonTool.getExcelData('Building', buildingId)?.prePositionBuilding ?? [];
    return !before.length || this.getBuildingList().some((building) => before.includes(building.buildingId));
  }

  /** Whether the player can take a building to its next level now. */
  checkLevelUp(id: number): boolean {
    const building = this.getBuildingInfoById(id);
    if (!building) return false;
    const { buildingId, level } = building;
    if (buildingId === SECOND_KITCHEN || isRuin(building)) return false;
    const step = this.getBuildingLevelTable(buildingId, level);
    if (!step || !this.getBuildingLevelTable(buildingId, level + 1)) return false;
    return isMet(step) && canPay(careerPriceOf(step, game.BuildingManager.isSeconeCareerBuilding(buildingId)));
  }

  hasEntertainmentReward({ buildingId, level, rewardRecord }: BuildingInfo): boolean {
    for (let reached = 1; reached <= level; reached++) {
      const step = this.getBuildingLevelTable(buildingId, reached);
      if (!step) return false;
      if (step.storyRewardType.length && !rewardRecord.includes(reached)) return true;
    }
    return false;
  }

  /** The connection has ended. */
  clearAll(): void {
    this.#buildings.clear();
    this.#terrain = [];
  }

  /** Puts a building in the place of its last record, or adds it. */
  #set(message: BuildingInfoMessage): BuildingInfo | undefined {
    const building = buildingInfo(message);
    if (!building) return;
    const isSpeedUp = this.#buildings.get(building.id)?.isSpeedUp;
    const record = isSpeedUp ? { ...building, isSpeedUp } : building;
    this.#buildings.set(record.id, record);
    return record;
  }

  /** Changes a building's record in place, so that all lists which hold it show the change. */
  #change(id: number | undefined, change: Partial<BuildingInfo>): BuildingInfo | undefined {
    const building = this.#buildings.get(id ?? 0);
    return building && Object.assign(building, change);
  }

  #openTerrain(ids: readonly number[]): void {
    this.#terrain = openPlots(ids);
    const town = game.BuildingManager.getUtil('Home');
    town?.initPossibleGrids();
    town?.initUnlockWalkGrids();
    town?.initUnlockButton();
  }

  #hearProducts(building: BuildingInfo | undefined): void {
    if (!building) return;
    const isReady = building.productionLine.some((line) => line.productQueue.some(({ state }) => state === FINISHED));
    if (isReady) game.SoundManager.playEffectById(Sound.workDone);
    game.BuildingManager.updateBuilding(building.id);
  }

  /** The harvest failed because the warehouse is full. */
  #warnFull(): void {
    game.TTSManager.publicTTS(Say.warehouseFull);
    game.TipsManager.showTip(Show.warehouseFull);
    game.SoundManager.playEffectById(Sound.refused);
  }
}
