import { game, service } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { Heard } from '../../net/heard.ts';
import { type BuildingInfoMessage, type ProduceLineInfo, S2CMsgDefine } from '../../net/proto.gen.ts';

/** A building of the player's town. Times are milliseconds. */
export interface BuildingInfo {
  /** Tells two buildings of one kind apart. */
  readonly id: number;
  /** Its kind. */
  readonly buildingId: number;
  readonly level: number;
  readonly score: number;
  /** 0 standing, 1 under construction, 2 upgrading. */
  readonly state: number;
  readonly buildTime: number;
  /** How much of the construction was skipped. */
  readonly buildSpeedUpTime: number;
  /** Repaired. */
  readonly fixed: boolean;
  readonly table: Tables['Building'];
  /** Levels whose reward was taken. */
  readonly rewardRecord: readonly number[];
  readonly buildingRanking: number;
  readonly buildingRankScore: number;
  readonly globalBuildingParams: number;
  readonly lastReceiveTime: number;
}

/** The plots of ground that everybody has. */
const openTerrain = [1001, 1002];

/** Whether a product waits to be harvested. */
const hasFinished = ({ produce_queue }: ProduceLineInfo): boolean =>
  produce_queue.some(({ produce_state }) => produce_state === 2);

/** Keeps the player's buildings and the ground that is open to them. */
export class SceneManager {
  readonly #buildings = new Map<number, BuildingInfo>();
  #terrain: readonly number[] = [];

  updateSceneInfo(...[record, id]: Heard): void {
    switch (id) {
      case S2CMsgDefine.S2C_PushSceneInfo:
        this.#buildings.clear();
        for (const building of record.building_info) this.#set(building);
        this.#openTerrain(record.unlock_terrain_id_list);
        break;
      case S2CMsgDefine.S2C_TerrainUnlock:
        this.#openTerrain(record.unlock_terrain_id_list);
        break;
      case S2CMsgDefine.S2C_PushBuildingInfo:
        for (const building of record.building_info) {
          if (!this.#buildings.has(building.building_seq_id)) continue;
          this.#set(building);
          if (building.produce_line.some(hasFinished)) game.SoundManager.playEffectById(10171);
        }
        break;
      case S2CMsgDefine.S2C_BuildingLevelReward:
        this.#change(record.building_seq_id, { rewardRecord: record.reward_record });
        break;
      case S2CMsgDefine.S2C_BuildingAFKReward:
        this.#change(record.building_seq_id, { lastReceiveTime: record.last_receive_time * 1000 });
        break;
      case S2CMsgDefine.S2C_GetRankList:
        this.#change(this.getBuildingDataById(record.building_id)?.id, {
          buildingRanking: record.self_rank,
          buildingRankScore: record.self_rank_score,
          globalBuildingParams: record.global_building_params,
        });
        break;
      default:
        if ('building_info' in record && record.building_info) this.#set(record.building_info);
        if ('harvest_state' in record && !record.harvest_state) this.#warnFull();
    }
  }

  getBuildingList(): BuildingInfo[] {
    return [...this.#buildings.values()];
  }

  /** The first building of a kind. */
  getBuildingDataById(buildingId: number): BuildingInfo | undefined {
    return this.getBuildingList().find((building) => building.buildingId === buildingId);
  }

  getBuildingInfoById(id: number): BuildingInfo | undefined {
    return this.#buildings.get(id);
  }

  /** Nothing beyond the top level, and for buildings without levels. */
  getBuildingLevelTable(buildingId: number, level: number): Tables['BuildingLevel'] | undefined {
    return game.JsonTool.findRow('BuildingLevel', buildingId * 1000 + level);
  }

  /** Whether one of the buildings stands that this kind asks for. */
  checkPreBuilding(buildingId: number): boolean {
    const before = game.JsonTool.getExcelData('Building', buildingId)?.prePositionBuilding ?? [];
    return !before.length || this.getBuildingList().some((building) => before.includes(building.buildingId));
  }

  getUnlockTerrainList(): number[] {
    return [...this.#terrain];
  }

  clearAll(): void {
    this.#buildings.clear();
    this.#terrain = [];
  }

  /** Replaces the building in its place, or adds it. */
  #set(message: BuildingInfoMessage): void {
    const table = game.JsonTool.getExcelData('Building', message.building_id);
    if (!table) return;
    const level = this.getBuildingLevelTable(message.building_id, message.level);
    this.#buildings.set(message.building_seq_id, {
      id: message.building_seq_id,
      buildingId: message.building_id,
      level: message.level,
      score: level ? table.score + level.score : 0,
      state: message.state,
      buildTime: message.build_time * 1000,
      buildSpeedUpTime: message.speed_up_time * 1000,
      fixed: message.fixed,
      table,
      rewardRecord: message.reward_record,
      buildingRanking: message.building_ranking,
      buildingRankScore: message.building_ranking_score,
      globalBuildingParams: message.global_building_params,
      lastReceiveTime: message.last_receive_time * 1000,
    });
  }

  #change(id: number | undefined, change: Partial<BuildingInfo>): void {
    const building = this.#buildings.get(id ?? 0);
    if (building) this.#buildings.set(building.id, { ...building, ...change });
  }

  #openTerrain(ids: readonly number[]): void {
    this.#terrain = [...new Set([...ids, ...openTerrain])];
  }

  /** Nothing could be harvested, because the warehouse is full. */
  #warnFull(): void {
    game.TTSManager.publicTTS(10125);
    game.TipsManager.showTip(10134);
    game.SoundManager.playEffectById(10011);
  }
}

declare module '../../core/game.ts' {
  interface Game {
    SceneManager: SceneManager;
  }
}
service('SceneManager', () => new SceneManager());
