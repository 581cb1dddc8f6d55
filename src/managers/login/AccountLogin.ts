import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { game } from '../../core/game.ts';
import type { PlatformInfo } from '../../core/needs.ts';
import { TouchType } from '../../core/TouchType.ts';
import { device, stage } from '../../engine/index.ts';
import type { Heard } from '../../net/heard.ts';
import { type AccountInfo, accountOf, entryChange, type LoginData, newEntry } from './account.ts';
import { home } from './home.ts';
import { platformOf, readStartUp, TEST_PLATFORM } from './platform.ts';

/** The row of "LoginChannelCfg" for players without a platform. */
const TEST_CHANNEL = 6;

/** Where this device keeps the name that was last let in, so that nobody has to know it by heart to find their town. */
const NAME_KEY = 'LoginManager_Name';

/** Players without a platform are never asked for their age. */
const TEST_AGE = 99;

interface LoginAnswer {
  readonly code?: unknown;
  readonly msg?: string;
  readonly data?: LoginData;
}

/** Knows the platform from which the client was started, and logs its account in. */
export class AccountLogin {
  #startUp: ReadonlyMap<string, string> = new Map();
  #platform: Partial<PlatformInfo> = {};
  #account = accountOf({});
  #typedName = '';
  /** If a player corrects the name at once, the last one counts, however late the first is answered. */
  #login?: Promise<LoginAnswer>;
  #isHttpLogined = false;
  #isNewPlayer = true;
  /** The game server; 0 until one is chosen. */
  protected lastServerId = 0;

  // ---- platform ----

  /** Takes the phone shell's start-up string, and with it the language and the way to play. */
  setPlatformInfo(text?: string | null): void {
    console.log('setPlatformInfo:', text?.replace(/ticket=[^&]*/g, 'ticket=***'));
    this.#startUp = readStartUp(text ?? '');
    const platform = platformOf(this.#startUp);
    this.#platform = platform;
    game.LanguageManager.initLanguage(platform.language);
    game.TouchHandler.operationMode = this.#startUp.get('istouch') === '1' ? TouchType.Accessibility : TouchType.Common;
    game.TTSManager.initFromStorage();
    if (device.system.name === 'android')
      game.TTSManager.android_setLanCode(`${platform.language}|${platform.country}`);
  }

  /** Empty until the start-up string has been read. */
  getPlatformInfo(): Partial<PlatformInfo> {
    return { ...this.#platform };
  }

  /** Players without a platform log in by a name of their own, once everything is loaded. */
  get isTestPlatform(): boolean {
    return this.#platform.sdkId === TEST_PLATFORM;
  }

  get isInChina(): boolean {
    return this.#platform.appId === 'pannock';
  }

  get isReview(): boolean {
    return this.#platform.isReview === true;
  }

  // ---- account ----

  get isHttpLogined(): boolean {
    return this.#isHttpLogined;
  }

  /** The account has no role on any server yet. */
  get isNewPlayer(): boolean {
    return this.#isNewPlayer;
  }

  get serverId(): number {
    return this.lastServerId;
  }

  /** The name that the player has typed to log in, in the player's own spelling. On a platform nobody types one. */
  get typedName(): string {
    return this.#typedName;
  }

  /** The name by which somebody has last played on this device. */
  get lastName(): string {
    return device.storage.get(NAME_KEY) ?? '';
  }

  /** Logs in; on the test platform by the name that the player typed. An event tells whether it failed. */
  httpLogin(name?: string): void {
    this.#typedName = name ?? '';
    const login = this.#ask(name);
    this.#login = login;
    login.then(
      (answer) => login === this.#login && this.#onAnswer(answer),
      () => {},
    );
  }

  /** The player may have come further on another device. Fails when the service can't be reached. */
  protected async renewAccount(): Promise<void> {
    const { code, data } = await this.#ask(this.isTestPlatform ? this.#account.platformId : undefined);
    if (code === 1) this.setAccountInfo(data);
  }

  async #ask(name?: string): Promise<LoginAnswer> {
    const platform = this.#platform;
    const url = this.#loginUrl();
    console.log('httpLogin:', url);
    const request = {
      login_type: 1,
      sdkId: platform.sdkId,
      platform_id: name,
      ai: platform.appId,
      vemo_language: platform.language,
      device: platform.device,
      fct: platform.fct,
      ticket: platform.ticket,
      version: GlobalConfig.UpgradeVersion,
      a11y: game.AccessHandler.isAccessibility,
    };
    return ((await game.HttpManager.post(url, request)) ?? {}) as LoginAnswer;
  }

  /** Keeps the account service's answer. False when the player may not come in. */
  setAccountInfo(data: LoginData | undefined): boolean {
    if (!data) return false;
    if (String(data.result) !== '1') {
      console.error('更新账号信息失败');
      return false;
    }
    const account = accountOf(data);
    this.#account = this.isTestPlatform ? { ...account, age: TEST_AGE } : account;
    return true;
  }

  /** Without a name or servers until the player has logged in. */
  getAccountInfo(): AccountInfo {
    // Since the login the player may have gone to another server.
    return { ...this.#account, lastServerId: this.lastServerId || this.#account.lastServerId };
  }

  /** The roles are gone, perhaps with their town. The next start asks the account service, which begins the account anew. */
  forgetRoles(): void {
    this.#account = { ...this.#account, serverList: [] };
  }

  /** A role on the current server has come further. */
  updateAccountInfo(...heard: Heard): void {
    if (!this.#isHttpLogined) return;
    const { serverList } = this.#account;
    const entry = serverList.find(({ id }) => id === this.lastServerId);
    if (entry) Object.assign(entry, entryChange(...heard));
    else serverList.push({ ...newEntry(this.lastServerId), ...entryChange(...heard) });
  }

  #onAnswer({ code, msg, data }: LoginAnswer): void {
    console.log('httpLogin code:', code);
    if (code !== 1 || !this.setAccountInfo(data)) {
      console.error('httpLogin refused:', code, msg);
      const refusal = { errorCode: 'EventListener_HttpFailed', errorMsg: code } as const;
      return game.PanelManager.openPanel('ErrorDialog', refusal);
    }
    this.#isHttpLogined = true;
    this.#isNewPlayer = !this.#account.serverList.length;
    if (!this.isTestPlatform) return;
    device.storage.set(NAME_KEY, this.#typedName);
    stage.raise('TempLogin_HttpLoginSuccess', { data: this.getAccountInfo() });
  }

  #loginUrl(): string {
    const { sdkId } = this.#platform;
    const id = this.isTestPlatform ? TEST_CHANNEL : sdkId;
    const row = game.JsonTool.getExcelData('LoginChannelCfg').find((row) => row.id === id);
    const channel = this.isTestPlatform || this.isReview ? row?.debugLoginUrl : row?.releaseLoginUrl;
    return this.#chosenUrl() ?? (channel || `${home}/login/accountLogin`);
  }

  /** The address of a plain page may choose another account service, but only a known one: it gets the login ticket. */
  #chosenUrl(): string | undefined {
    if (device.system.name !== 'desktop') return;
    const [host, port] = (this.#startUp.get('httpUrl') ?? '').split(':');
    const server = game.JsonTool.getExcelData('ServerInfoConfig').find(
      (row) => row.host === host && row.httpPort === Number(port),
    );
    return server && `http${server.https ? 's' : ''}://${host}:${port}/login/accountLogin`;
  }
}
