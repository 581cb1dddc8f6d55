import type { PanelControl } from './PanelControl.ts';
import type { Tables } from './tables.gen.ts';

/** The operations of higher rooms that the frame calls. The services complete these interfaces, and explain them. */
export interface LoginManager {
  getPlatformInfo(): Partial<PlatformInfo>;
  /** The home-market app. */
  readonly isInChina: boolean;
  getLoad(): boolean;
}

/** The client's platform and language, from the start-up string. */
export interface PlatformInfo {
  /** The login channel; 1 is the test platform. */
  sdkId: number;
  language: string;
}

export interface RoleManager {
  /** 0 until the player is in the game. */
  getRoleId(): number;
  /** The how-to-play groups that the player has seen. */
  getGameIntro(): readonly number[];
}

/** A thing given, with the data row that describes it. */
export interface RewardEntry {
  readonly id: number;
  readonly count: number;
  readonly table?: Tables['CurrencyCfg'] | Tables['ItemCfg'] | Tables['SubAttributeCfg'];
}

export interface ItemManager {
  getListByRewardInfo(reward: RewardInfo): readonly RewardEntry[];
}

/** A reward in an answer of the server. */
export interface RewardInfo {
  readonly reward_currency?: readonly unknown[];
  readonly reward_item?: readonly unknown[];
  readonly reward_sub_attributes?: readonly unknown[];
}

export interface RechargeManager {
  cancelPay(): void;
}

export interface WinningsManager {
  shown(note: number): void;
}

export interface RookieManager {
  /** A step is under way. */
  isRookie(): boolean;
  checkWeakGuide(ctrl: PanelControl): void;
}

export interface ChatManager {
  /** Takes the running notice off the screen. */
  closeSystemNotice(): void;
}

export interface EditorTool {
  /** Opens the developer panel, which has to be loaded first. */
  openLogPanel(): Promise<void>;
}

declare module './game.ts' {
  interface Game {
    ChatManager: ChatManager;
    EditorTool: EditorTool;
    RookieManager: RookieManager;
    LoginManager: LoginManager;
    RoleManager: RoleManager;
    ItemManager: ItemManager;
    RechargeManager: RechargeManager;
    WinningsManager: WinningsManager;
  }
}
