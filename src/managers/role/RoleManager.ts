import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { stage } from '../../engine/index.ts';
import type { Heard } from '../../net/heard.ts';
import {
  type S2C_PlotTaskList,
  type S2C_PushEnergyInfo,
  type S2C_PushMainTaskInfo,
  type S2C_PushScoreInfo,
  type S2C_Role_SetGuide,
  S2CMsgDefine,
} from '../../net/proto.gen.ts';
import { PRIVILEGE } from '../../rules/privileges.ts';
import { getBigLevelCondition } from './breakthrough.ts';
import { checkCondition, getCondition } from './conditions.ts';
import { levelUp } from './levelUp.ts';
import { imageAndHead, noRole, type RoleInfo, roleChange } from './roleInfo.ts';
import { type ChatBubbleEntry, chatBubble, type HeadFrameEntry, headFrame, isOwned } from './wardrobe.ts';

/** A part of the player's score; type 1 is the whole. */
export interface ScoreEntry {
  readonly type: number;
  readonly score: number;
}

export interface MainTaskInfo {
  readonly currTaskId: number;
  /** Above 0 once the task is finished. */
  readonly finishFlag: number;
  /** The player's progress with the task. */
  readonly currval: number;
  readonly MainTaskCfgData?: Tables['MainTaskCfg'];
  /** Private orders delivered. */
  readonly privateOrderCount: number;
  readonly finishPlotTask: readonly number[];
  /** Above 0 once the player was told that the task is finished. */
  readonly status: number;
}

/** This person represents the town until the player has chosen one. */
const FIRST_REFERRER = 101;
/** The look of a player who has chosen none. */
const FIRST_IMAGE = 101;

/** The names of the looks in "TextItem", by gender. */
const imageNames: Readonly<Record<number, number>> = { 1: 90001, 2: 90002 };

/** The player's role with its name, level and clothes, and the features that are open to it. */
export class RoleManager {
  #role: RoleInfo = noRole;
  /** The last role. A reset doesn't forget it, so that another one is noticed. */
  #last?: string;
  #energy = 0;
  #energyRecoverTime = 0;
  #scores: readonly ScoreEntry[] = [];
  #mainTask: MainTaskInfo | null = null;
  #plotTasks: readonly number[] = [];
  #recommendId = FIRST_REFERRER;

  readonly checkCondition = checkCondition;
  readonly getCondition = getCondition;
  readonly getBigLevelCondition = getBigLevelCondition;

  // ---- messages from the server ----

  updateRoleInfo(...heard: Heard): void {
    const { level, rookieId } = this.#role;
    this.#role = { ...this.#role, ...roleChange(this.#role, ...heard) };
    const [record, id] = heard;
    if (id === S2CMsgDefine.S2C_RoleInfoResponse) {
      this.#enter();
      // A part may be stored as done while its last steps are still under way. A break of the connection doesn't end them.
      const goesOn = game.RookieManager.isRookie() && record.guideId < 0 && record.guideId === rookieId;
      if (!goesOn) game.RookieManager.setCurRookieIndex(record.guideId);
    }
    if (id === S2CMsgDefine.S2C_UpdateRoleExp && record.level > level) levelUp(record.level);
  }

  updateMainTaskInfo(record: S2C_PushMainTaskInfo, id: number): void {
    const { currTaskId, finishFlag, currval, status } = record;
    this.#mainTask = {
      currTaskId,
      finishFlag,
      currval,
      MainTaskCfgData: game.JsonTool.getExcelData('MainTaskCfg', currTaskId),
      privateOrderCount: record.privateOrderNum,
      finishPlotTask: record.finishPlot,
      status,
    };
    if (id === S2CMsgDefine.S2C_FinishMainTask) game.TaskManager.handleViewBuilding();
    else game.TaskManager.handleMainTaskFinish();
  }

  updatePlotTaskInfo(record: S2C_PlotTaskList): void {
    this.#plotTasks = record.task_id_list;
  }

  updateEnergyInfo(record: S2C_PushEnergyInfo): void {
    this.#energy = record.energy;
    this.#energyRecoverTime = record.check_energy_time * 1000;
  }

  updateScoreInfo(record: S2C_PushScoreInfo): void {
    this.#scores = record.score_info.map(({ score_type: type, score }) => ({ type, score }));
  }

  /** The player got new clothes. Other messages list all that the player owns. */
  updateAppearanceInfo(...[record, id]: Heard): void {
    const { RedPointManager: news } = game;
    if (id === S2CMsgDefine.S2C_AddImage) news.addRedPointInfo('skin', record.image_id);
    if (id === S2CMsgDefine.S2C_AddeHeadImage) news.addRedPointInfo('head', record.head_image_id);
    if (id === S2CMsgDefine.S2C_AddHeadFrame) news.addRedPointInfo('frame', record.frame_image_id);
    if (id === S2CMsgDefine.S2C_AddChatBubble) news.addRedPointInfo('bubble', record.chat_bubble_id);
  }

  updateRookieId(record: S2C_Role_SetGuide): void {
    this.#role = { ...this.#role, rookieId: record.guideId };
  }

  updateOtherInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_ReferralNpc) this.#recommendId = record.npc_id;
  }

  // ---- a role being created ----

  setImageAndHead(imageId: number): void {
    this.#role = { ...this.#role, ...imageAndHead(imageId) };
  }

  setRecommendId(id: number): void {
    this.#recommendId = id;
  }

  // ---- the role ----

  readonly getRoleInfo = () => this.#role;
  readonly getServerId = () => this.#role.serverId;
  readonly getRoleId = () => this.#role.roleId;
  readonly getLevel = () => this.#role.level;
  readonly getName = () => this.#role.name;
  readonly getExp = () => this.#role.exp;
  /** The experience at which the level ends. */
  readonly getMaxExp = () => this.#role.maxExp;
  readonly getBigLevel = () => this.#role.bigLevel;
  readonly getLevelRewardRecord = () => this.#role.levelRewardRecord;
  readonly getLastChangeNameTime = () => this.#role.lastChangeNameTime;
  readonly getBuyEnergyNum = () => this.#role.buyEnergy;
  readonly getGameIntro = () => this.#role.gameIntro;
  readonly getCityId = () => this.#role.cityId;
  readonly getRegionId = () => this.#role.regionId;
  readonly getContribute = () => this.#role.contribute;
  readonly getEnergy = () => this.#energy;
  /** When the last point of energy came back. */
  readonly getEnergyRecoverTime = () => this.#energyRecoverTime;
  readonly getScoreList = () => this.#scores;
  /** Null until the server has sent a main task. */
  readonly getMainTaskInfo = () => this.#mainTask;
  /** No message contains it; a player's VIP level follows from the stage. */
  readonly getVipLevel = () => Math.max(this.#role.bigLevel - 1, 0);
  readonly hasLevelReward = (level: number) => this.#role.levelRewardRecord.includes(level);
  readonly getScoreByType = (type: number) => this.#scores.find((entry) => entry.type === type)?.score ?? 0;
  /** The story tasks that are open, in ascending order. */
  readonly getPlotTaskInfo = () => [...this.#plotTasks].sort((a, b) => a - b);

  get worldChatState(): boolean {
    return this.#role.worldChatState;
  }

  get systemChatState(): boolean {
    return this.#role.systemChatState;
  }

  get rookieId(): number {
    return this.#role.rookieId;
  }

  /** The character who brought the player to the town. */
  get recommendId(): number {
    return this.#recommendId;
  }

  // ---- what it wears ----

  readonly getImageId = () => this.#role.imageId;
  readonly getHeadId = () => this.#role.headId;
  readonly getFrameId = () => this.#role.frameId;
  readonly getBubbleId = () => this.#role.bubbleId;
  readonly getImageIdList = () => this.#role.imageIdList;
  readonly getHeadIdList = () => this.#role.headIdList;

  /** With those that a privilege lends. */
  getFrameIdList(): readonly HeadFrameEntry[] {
    const lent = game.ActivityManager.getPrivilegeFuncInfoWithTime(PRIVILEGE.frame);
    return [...this.#role.frameIdList, ...lent.map(({ id, expired_time }) => headFrame(id, expired_time))];
  }

  /** With those that a privilege lends. */
  getBubbleIdList(): readonly ChatBubbleEntry[] {
    const lent = game.ActivityManager.getPrivilegeFuncInfoWithTime(PRIVILEGE.bubble);
    return [...this.#role.bubbleIdList, ...lent.map(({ id, expired_time }) => chatBubble(id, expired_time))];
  }

  readonly hasImage = (id: number) => this.#role.imageIdList.includes(id);
  readonly hasHead = (id: number) => this.getHeadIdList().some((head) => head.headImageId === id && isOwned(head));
  readonly hasFrame = (id: number) => this.getFrameIdList().some((frame) => frame.frameId === id && isOwned(frame));
  readonly hasBubble = (id: number) =>
    this.getBubbleIdList().some((bubble) => bubble.bubbleId === id && isOwned(bubble));
  /** Null for one that was never owned; an ended one is found. */
  readonly getHeadImageInfo = (id: number) => this.getHeadIdList().find((head) => head.headImageId === id) ?? null;
  readonly getFrameImageInfo = (id: number) => this.getFrameIdList().find((frame) => frame.frameId === id) ?? null;
  readonly getBubbleImageInfo = (id: number) => this.getBubbleIdList().find((bubble) => bubble.bubbleId === id) ?? null;
  /** 1 male, 2 female. */
  readonly getCurrentGender = () => this.#look()?.gender ?? 1;

  getCurrentImageName(): string {
    const name = imageNames[this.#look()?.gender ?? 0];
    return name ? game.StringUtil.getString('TextItem', name) : '';
  }

  /** The connection has ended. */
  clearAll(): void {
    this.#role = noRole;
    this.#energy = 0;
    this.#energyRecoverTime = 0;
    this.#scores = [];
    this.#mainTask = null;
    this.#plotTasks = [];
    this.#recommendId = FIRST_REFERRER;
  }

  /** The look that is worn, or chosen for a role that is being created. */
  #look(): Tables['RoleDecoration'] | undefined {
    const id = this.#role.imageId || game.LoginManager.getCreateRoleInfo().imageId || FIRST_IMAGE;
    return game.JsonTool.getExcelData('RoleDecoration', id);
  }

  /** Tells a new role to the services that keep data for one role alone. */
  #enter(): void {
    const role = `${this.#role.serverId}_${this.#role.roleId}`;
    if (this.#last && this.#last !== role) stage.raise('RoleManager_OtherRole');
    this.#last = role;
  }
}
