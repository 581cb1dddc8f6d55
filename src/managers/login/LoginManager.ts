import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { game } from '../../core/game.ts';
import { Show, Sound } from '../../core/named.gen.ts';
import { ScreenAtlases } from '../../core/resourceLists.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { errorText, text } from '../../core/words.ts';
import { clock, loader, type Node, stage } from '../../engine/index.ts';
import type { C2S_EnterGameRequest, S2C_ErrorResponse, S2C_TutorialGuide } from '../../net/proto.gen.ts';
import { FEATURE } from '../../rules/features.ts';
import { checkFunctionOpen } from '../role/reach.ts';
import type { ServerEntry } from './account.ts';
import { clearData } from './clearData.ts';
import { serverAddress } from './home.ts';
import { askForCounts, awaitNewDay } from './newDay.ts';
import { StagedLoading } from './StagedLoading.ts';

export interface CreateRoleInfo {
  readonly serverId: number;
  readonly platformId: string;
  readonly accountId: number | string;
  readonly name: string;
  readonly imageId: number;
  readonly careerId: number;
}

const noRole: CreateRoleInfo = { serverId: 0, platformId: '', accountId: 0, name: '', imageId: 0, careerId: 0 };

/** The player's progress in the tutorial game. */
export interface PannockInfo {
  /** The last level that was won; 0 for none. */
  readonly guideId: number;
  readonly money: number;
  readonly platformId: string;
  readonly serverId: number;
  readonly serverTable?: Tables['ServerInfoConfig'];
  /** The coins after the next level, if the player has won it and the server doesn't know yet. */
  readonly won?: number;
}

/** Requests on entering, each sent only if its feature is open. */
const whenOpen = [
  [FEATURE.directPurchase, 'C2S_DirectPurchase_Open'],
  [FEATURE.bounties, 'C2S_GetBountyTask'],
  [FEATURE.consecutiveRecharge, 'C2S_GetContinuousTopUp'],
] as const;

/** The longest wait for the town's pictures, in milliseconds: a connection may stall without an error. */
const PATIENCE = 30_000;

/** How often to check whether all pictures have loaded, in milliseconds. */
const GLANCE = 50;

/** Milliseconds after a press by which the panel that it opens has begun to speak. */
const OPENING = 100;

const newDay = ['shop', 'closingShop', 'pedlar', 'recharge'] as const;

/** Errors that the panels answer themselves. */
const silent = [101, 105, 112];

/** Leads the player from the start-up string into the game, and back when no new connection is tried any more. */
export class LoginManager extends StagedLoading {
  #tempRole = noRole;
  #pannock: PannockInfo = { guideId: 0, money: 0, platformId: '', serverId: 0 };
  /** The player waits behind the veil until the server lets them in. */
  #isEntering = false;
  /** The way into a town, from the call to its server on. Another choice of the player ends it. */
  #way?: object;
  /** When the notices of a new day were given. */
  #lastNews = 0;

  readonly clearData = clearData;

  constructor() {
    super();
    stage.on('WebSocket_Lost', this.#tellLoss, this);
    stage.on('WebSocket_Back', this.#tellReturn, this);
  }

  // ---- to the server ----

  /** Connects to a server; without one, to the last again. */
  login(serverId?: number): void {
    const id = serverId || this.lastServerId;
    const server = serverRow(id);
    if (!server) return console.error('服务器信息表不存在');
    this.lastServerId = id;
    this.#way = {};
    const { host, port, secure } = serverAddress(server);
    game.WebSocketManager.StartConnect(host, port, () => this.loginCallback(), secure);
  }

  /** The player chooses a server anew. What the last one still answers leads nowhere. */
  turnBack(): void {
    this.#way = undefined;
    game.WebSocketManager.cancel();
  }

  /**
   * Continues with the account's role on this server. A complete role enters the game. After a lost connection, a
   * player who is creating a role stays at the same step.
   */
  loginCallback(relink = false): void {
    if (this.#enterWithRole(relink) || relink) return;
    const way = this.#way;
    this.renewAccount().then(
      () => way === this.#way && (this.#enterWithRole(relink) || this.#makeRole()),
      () => {},
    );
  }

  get #entry(): ServerEntry | undefined {
    return this.getAccountInfo().serverList.find(({ id }) => id === this.lastServerId);
  }

  #enterWithRole(relink: boolean): boolean {
    const entry = this.#entry;
    if (!entry?.roleName || !(entry.profession > 0)) return false;
    this.#enter(this.lastServerId, { relink, language: this.getPlatformInfo().language });
    return true;
  }

  /** Leads to the next step of a role that isn't complete. */
  #makeRole(): void {
    const server = this.lastServerId;
    const entry = this.#entry;
    const { platformId, accountId } = this.getAccountInfo();
    this.initCreateRoleInfo(server, platformId, accountId);
    this.setPannockInfo(serverRow(server), entry);
    if (!entry) return game.PanelManager.replacePanel('Load', 'SelectSkin');
    this.#recall(entry);
    const title = text(Show.yourName);
    if (!entry.roleName) return game.PanelManager.replacePanel('Load', 'Input', [1, [title, title, '']]);
    if (GlobalConfig.EnablePannock && hasLevel(this.#pannock.guideId + 1))
      return game.PanelManager.replacePanel('Load', 'Pannock', { type: 0 });
    console.log('通关了');
    game.SenderService.C2S_GetProfessionStats();
  }

  /** Enters the game with a role that has just got its career. */
  createRole(): boolean {
    this.#enter(this.#tempRole.serverId, { vemo_language: this.getPlatformInfo().language });
    return true;
  }

  /** The answer lifts the veil. After a short break of the connection a busy player goes on without one. */
  #enter(serverId: number, more: Partial<C2S_EnterGameRequest>): void {
    const { platformId, accountId } = this.getAccountInfo();
    const { appId, device, fct, ticket, country } = this.getPlatformInfo();
    game.BuildingManager.initHomeSenceView();
    if (!more.relink || !game.PanelManager.curCtrl?.isSteady) game.Utilities.showLoading(true);
    this.#isEntering = true;
    game.SenderService.C2S_EnterGameRequest({
      platform_id: platformId,
      account_id: String(accountId),
      server_id: serverId,
      login_type: 1,
      ai: appId,
      device,
      fct,
      ticket,
      country_code: country,
      version: GlobalConfig.UpgradeVersion,
      ...more,
    });
  }

  // ---- in the game ----

  /** The server has let the player in. The state of the role has arrived before. */
  onEnterGame(): void {
    this.#tellNewDay();
    game.SoundManager.playBGM(Sound.townMusic);
    this.#isEntering = false;
    game.BuildingManager.isHidden = false;
    void this.#showTown();
    this.onEnterGameProto();
    if (game.PanelManager.curCtrl?.name === 'CreateBuilding') game.BuildingManager.getUtil('Home')?.cancel();
    game.TaskManager.handleViewBuilding();
    stage.raise('Rookie_Running');
    game.RedPointManager.clearUseItemList();
    game.ResourceManager.recover();
    awaitNewDay(() => {
      this.#tellNewDay();
      this.onEnterGameProto();
    });
  }

  /** Lifts the veil once the town can be drawn whole; in play by ear at once. */
  async #showTown(): Promise<void> {
    const { AccessHandler, Main, PanelManager, ResourceManager, Utilities } = game;
    // After a short break of the connection everything is still there.
    if (Main.loading?.visible === false) return;
    if (AccessHandler.isAccessibility || PanelManager.getPanelCtrl('MainUI')) return Utilities.showLoading(false);
    // The guide's box, too, belongs to the town.
    const over = stage.find('root.Scene2D.Other') as Node;
    Main.canvas.visible = over.visible = false;
    const end = clock.now + PATIENCE;
    do await new Promise<void>((resolve) => void clock.after(GLANCE, resolve));
    while (!Main.canvas.visible && !Main.canvas.isComplete && clock.now < end);
    Main.canvas.visible = over.visible = true;
    Utilities.showLoading(false);
    await loader.whenQuiet();
    await ResourceManager.load([...this.getUrlsFromExcelTable('ResourceMusic', true), ...ScreenAtlases]).catch(
      () => {},
    );
  }

  /** Tells the news once a day. Players who come back after a break of the connection have seen it. */
  #tellNewDay(): void {
    const { isCrossDay } = game.Utilities;
    if (!isCrossDay(game.RoleManager.getRoleInfo().lastLoginTime) || !isCrossDay(this.#lastNews)) return;
    this.#lastNews = game.ServerTimeManager.serverTime;
    for (const notice of newDay) game.RedPointManager.addRedPointInfo(notice);
  }

  /** Requests the data for the main screen. */
  onEnterGameProto(): void {
    game.SenderService.C2S_GetMailList();
    game.SenderService.C2S_GetFirstProductsInfo();
    game.SenderService.C2S_GetGlobalCurrency();
    for (const [feature, request] of whenOpen) if (checkFunctionOpen(feature)) game.SenderService[request]();
  }

  /** Tells the player that their last step doesn't reach the server. */
  #tellLoss(): void {
    const words = text(Show.reconnecting);
    game.PanelManager.curCtrl?.refuse(words);
    // If the step opens a panel, its title would cut these words off.
    clock.after(OPENING, () => {
      if (!game.WebSocketManager.isConnected && !game.TTSManager.isLast(words)) game.TTSManager.TTSSpeak(words);
    });
  }

  /** A lost step of the player may be done or not, so they learn it at once. Lost questions can wait until it is quiet. */
  #tellReturn(isStep: boolean): void {
    const words = text(isStep ? Show.didLastStepWork : Show.connectedAgain);
    const tell = () => {
      game.PanelManager.curCtrl?.renew();
      game.TipsManager.showTip(words);
      game.TTSManager.TTSSpeak(words, 0, (end) => end && game.PanelManager.curCtrl?.speakCurTTS());
    };
    if (isStep) askForCounts(tell);
    else game.TTSManager.whenQuiet(this, tell);
  }

  /** Shows and says why the server refused. */
  onErrorCode({ error_code }: S2C_ErrorResponse): void {
    // A player who was not let in can try again.
    if (this.#isEntering) game.Utilities.showLoading(false);
    this.#isEntering = false;
    if (silent.includes(error_code) || game.WebSocketManager.isToldAgain) return;
    const why = errorText(error_code);
    game.TipsManager.showTip(why);
    game.TTSManager.TTSSpeak(why);
    game.SoundManager.playEffectById(Sound.refused);
  }

  // ---- a role being created ----

  readonly getCreateRoleInfo = () => this.#tempRole;

  initCreateRoleInfo(serverId: number, platformId: string, accountId: number | string): void {
    this.#tempRole = { ...noRole, serverId, platformId, accountId };
  }

  setCreateRoleImage(imageId: number): void {
    this.#tempRole = { ...this.#tempRole, imageId };
  }

  setCreateRoleName(name: string): void {
    this.#tempRole = { ...this.#tempRole, name };
  }

  setCreateRoleCareer(careerId: number): void {
    this.#tempRole = { ...this.#tempRole, careerId };
  }

  clear(): void {
    this.#tempRole = noRole;
    this.#isEntering = false;
    this.#lastNews = 0;
    // The town may still have been loading behind the veil, and the player has to see the reason for leaving.
    game.Main.canvas.visible = true;
  }

  /** Restores the choices for a role that isn't complete. */
  #recall({ imageId, npcId, roleName }: ServerEntry): void {
    if (imageId) {
      this.setCreateRoleImage(imageId);
      game.RoleManager.setImageAndHead(imageId);
    }
    if (roleName && npcId) game.RoleManager.setRecommendId(npcId);
  }

  // ---- the tutorial game ----

  readonly getPannockInfo = () => this.#pannock;

  /** A level that was won before the connection ended still counts, unless the player has come further meanwhile. */
  setPannockInfo(serverTable?: Tables['ServerInfoConfig'], entry?: ServerEntry): void {
    const last = this.#pannock;
    const guideId = Number(entry?.guideId ?? 0);
    const { platformId } = this.getAccountInfo();
    const serverId = serverTable?.serverId ?? 0;
    const isSame = entry && guideId === last.guideId && platformId === last.platformId && serverId === last.serverId;
    const won = isSame ? last.won : undefined;
    this.#pannock = { guideId, money: entry?.money ?? 0, platformId, serverId, serverTable, won };
  }

  updatePannockInfo({ guide_record: guideId, currency_count: money }: S2C_TutorialGuide): void {
    this.#pannock = { ...this.#pannock, guideId, money, won: undefined };
  }

  winPannock(won: number): void {
    this.#pannock = { ...this.#pannock, won };
  }
}

const serverRow = (id: number) => game.JsonTool.getExcelData('ServerInfoConfig').find((row) => row.serverId === id);

const hasLevel = (id: number) => game.JsonTool.getExcelData('PannockLevel').some((row) => row.id === id);
