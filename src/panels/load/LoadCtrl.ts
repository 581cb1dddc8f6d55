import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Show, ShowEarly, Sound } from '../../core/named.gen.ts';
import { early, errorText, type FocusItem, spoken, text } from '../../core/words.ts';
import { frames, stage, type TextInput } from '../../engine/index.ts';
import type { LoadProgress } from '../../managers/login/StagedLoading.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { typeByEar } from '../shared/typeByEar.ts';
import { GameLoading } from './GameLoading.ts';
import { LoadMethod } from './LoadMethod.ts';
import { bringNotice } from './notice.ts';
import { type Server, suggestedServer } from './servers.ts';

enum Page {
  Created = 0,
  Login = 1,
  Loading = 2,
  Servers = 3,
  Name = 100,
}

const LOGIN_CHECK = 'LoadCtrl_HTTP_Check';
const PROGRESS_SPEECH = 'LoadCtrl_LoadingTTS';
const LOAD_DELAY = 'LoadCtrl_Load_Delay';
const NOTICE_SPEECH = 'LoadCtrl_NoticeTTS';
const ENTRY_SPEECH = 'LoadCtrl_EntryTTS';

/** Milliseconds for which the words of a notice are awaited before the list is read out. */
const NOTICE_WAIT = 2000;

/** Milliseconds without a word after which the player learns that the way into the game takes a while. */
const SILENCE = 800;
/** The same until they hear it again. */
const REMINDER = 5000;

/** The highest speed of speech; the lowest is 1. */
const FASTEST = 10;

/** The error of a name that is too short. */
const TOO_SHORT = 207;

/** Loads the game behind the notice of the day, and lets the player choose a server. It outlives all other panels. */
export class LoadCtrl extends Panel<'Load'> {
  override readonly comesNearer = false;
  protected override readonly isRepeated = false;

  #page = Page.Created;
  #isNoticeRead = false;
  #server?: Server;
  /** The player has chosen the server and waits for the next screen. */
  #isEntering = false;
  /** The notice that was requested before this panel opened. */
  #notice?: Promise<string | undefined>;
  readonly #loading = new GameLoading();

  protected override readonly answers: Hearing = {
    S2C_EnterGameResponse: () => game.PanelManager.closeAllPanel(),
    // A new role only lacks its career.
    S2C_GetProfessionStats: () => game.PanelManager.replacePanel(this, 'SelectCareer'),
    refused: () => {
      this.#isEntering = false;
    },
  };

  protected override ready(): void {
    LoadMethod.initConfigUI(this.panel);
  }

  override addListener(): void {
    super.addListener();
    stage.on('TempLogin_HttpLoginSuccess', this.openMainUI, this);
    stage.on('EventListener_HttpError', this.#onHttpError, this);
    stage.on('WebSocket_Unreachable', this.#onUnreachable, this);
    stage.on(game.LoginManager.LOAD_EVENT, this.#onProgress, this);
    if (game.LoginManager.isTestPlatform) return;
    game.TimerManager.addInterval(this.own(LOGIN_CHECK), 200, () => {
      if (game.LoginManager.isHttpLogined && this.#page === Page.Login) this.initLoadUI();
    });
  }

  override onOpen(notice?: Promise<string | undefined>): void {
    this.#notice = notice;
    // After a failed login, the first panel still waits below the error dialog.
    game.PanelManager.getPanelCtrl('Init')?.onClose();
    super.onOpen();
    game.BuildingManager.isHidden = true;
    if (game.LoginManager.getLoad()) this.#reopen();
    else if (game.LoginManager.isTestPlatform) this.initLoadUI();
    else this.#awaitLogin();
  }

  /** The player returns from the game, or from a refused login. */
  #reopen(): void {
    game.SoundManager.playBGM(Sound.townMusic);
    this.#goOn();
  }

  /** The first panel has logged the player in. If that failed, it is tried again here. */
  #awaitLogin(): void {
    this.#page = Page.Login;
    if (game.LoginManager.isHttpLogined) return;
    LoadMethod.openPage(this.panel, 'LoadPage');
    game.TTSManager.TTSSpeak(early(ShowEarly.loading));
    game.LoginManager.httpLogin();
  }

  // ---- loading ----

  initLoadUI(): void {
    this.#page = Page.Loading;
    game.TimerManager.removeTask(LOGIN_CHECK);
    game.SoundManager.playBGM(Sound.townMusic);
    LoadMethod.openPage(this.panel, 'LoadPage');
    void this.load();
    if (this.#isNoticeRead) this.#speakProgress();
    else void this.#openNotice((list) => this.#begin(list));
  }

  async load(): Promise<void> {
    LoadMethod.drawBar(this.panel, game.LoginManager.getLoadProgress());
    const isHere = await this.#loading.run();
    game.TimerManager.removeTask(PROGRESS_SPEECH);
    if (!isHere) return game.PanelManager.openPanel('ErrorDialog', 'RES_LOAD_FAILED');
    LoadMethod.drawBar(this.panel, 1);
    game.LoginManager.setLoad(true);
    LoadMethod.initOtherUI(this.panel);
    game.TimerManager.addTimeout(this.own(LOAD_DELAY), 200, () => this.#onLoaded());
  }

  #onLoaded(): void {
    // The end of a notice has already led on.
    if (this.#page === Page.Loading && (this.#isNoticeRead || game.LoginManager.isTestPlatform)) this.#goOn();
    void game.LoginManager.silentLoad();
  }

  /** All files are loaded. */
  #goOn(): void {
    if (game.LoginManager.isHttpLogined) this.openMainUI();
    else this.openTempLogin();
  }

  /** Tells the progress every three seconds. */
  #speakProgress(): void {
    game.TimerManager.removeTask(PROGRESS_SPEECH);
    game.TimerManager.addInterval(PROGRESS_SPEECH, 3000, () => {
      const percent = Math.round(100 * game.LoginManager.getLoadProgress());
      game.TTSManager.TTSSpeak(early(ShowEarly.percent, percent));
    });
    game.TTSManager.TTSSpeak(early(ShowEarly.loading));
    this.forgetAll();
  }

  /** A hundred files may arrive between two frames. Only the last of them is drawn. */
  #onProgress(told: LoadProgress): void {
    frames.once(0, this, this.#drawProgress, told);
  }

  #drawProgress(told: LoadProgress): void {
    LoadMethod.drawProgress(this.panel, told);
  }

  // ---- notice ----

  /** Shows the notice, and reads it out once its words are here, or can't be had. */
  async #openNotice(focus: (list: FocusItem[]) => void): Promise<void> {
    const coming = early(ShowEarly.stillLoading);
    const list = LoadMethod.initNoticeByA11y(coming);
    LoadMethod.initNoticeUI(this.panel, coming);
    focus(list);
    // The player may have left the notice by then.
    const read = () => this.curButtonList === list && this.speakCurTTS();
    game.TimerManager.addTimeout(this.own(NOTICE_SPEECH), NOTICE_WAIT, read);
    const brought = this.#notice;
    this.#notice = undefined;
    const notice = (await brought) ?? (await bringNotice()) ?? early(ShowEarly.noticeMissing);
    if (this.curButtonList !== list) return;
    game.TimerManager.removeTask(NOTICE_SPEECH);
    LoadMethod.initNoticeUI(this.panel, notice);
    list.splice(0, 1, ...LoadMethod.initNoticeByA11y(notice));
    read();
  }

  #confirmNotice(): void {
    this.#isNoticeRead = true;
    if (game.LoginManager.getLoad()) this.#goOn();
    else this.#speakProgress();
  }

  // ---- login by name, on the test platform ----

  openTempLogin(): void {
    this.#page = Page.Name;
    LoadMethod.initTempLoginUI(this.panel);
    this.field.text ||= game.LoginManager.lastName;
    if (this.#isNoticeRead) this.#listenToName();
  }

  #listenToName(): void {
    this.#listen(LoadMethod.initTempLoginByA11y(this.field), Say.swipeToSelect);
  }

  get field(): TextInput {
    return this.panel.find('TempLogin.TextInput');
  }

  #login(): void {
    const name = this.field.text.trim();
    if (name) return game.LoginManager.httpLogin(name);
    console.error('用户名不能为空');
    this.refuse(errorText(TOO_SHORT));
  }

  /** Without a platform the player can try again at once. */
  readonly #onHttpError = (): void => {
    // The login by a name that the player has corrected since may fail late.
    if (this.#page === Page.Servers && !this.#isEntering) return;
    if (game.LoginManager.isTestPlatform) return this.#onUnreachable();
    this.#isEntering = false;
    game.PanelManager.openPanel('ErrorDialog', 'EventListener_HttpError');
  };

  // ---- servers ----

  openMainUI(): void {
    this.#page = Page.Servers;
    game.LoginManager.prepareNext();
    this.#choose(suggestedServer());
    LoadMethod.openPage(this.panel, 'Main');
    const { age } = game.LoginManager.getAccountInfo();
    if (age < 1 || age > 17) return this.#listenToMain();
    LoadMethod.initAddictionUI(this.panel);
    this.#listen(LoadMethod.initAddictionByA11y(), Say.swipeToSelect);
  }

  #choose(server: Server | undefined): void {
    this.#server = server;
    this.#isEntering = false;
    game.LoginManager.turnBack();
    LoadMethod.closeAllDialog(this.panel);
    LoadMethod.initServerUI(this.panel, server);
  }

  #listenToMain(): void {
    this.#listen(LoadMethod.initMainByA11y(this.#server), Say.swipeToSelect, Say.tapToConfirm);
  }

  #start(): void {
    if (this.#server?.serverState !== 0) return this.refuse(spoken(Say.serverClosed));
    // Another attempt would end the first one, which may take a while on a slow connection.
    if (this.#isEntering) return game.TipsManager.askToWait();
    this.#isEntering = true;
    this.#tellWait(SILENCE);
    game.LoginManager.login(this.#server.serverId);
  }

  /** On a slow phone or connection the player would hear nothing between the server's name and the next screen. */
  #tellWait(ms: number): void {
    const say = () => {
      if (!this.#isEntering || !this.isInFront) return;
      // A swipe may just have brought the same words.
      const isTold = ms === SILENCE && game.TTSManager.isLast(spoken(Say.oneMoment));
      if (!isTold) game.TipsManager.askToWait();
      this.#tellWait(REMINDER);
    };
    game.TimerManager.addTimeout(this.own(ENTRY_SPEECH), ms, () => game.TTSManager.whenQuiet(this, say));
  }

  readonly #onUnreachable = (): void => {
    this.#isEntering = false;
    this.refuse(text(Show.serverUnreachable));
  };

  #take(serverId: number): void {
    const server = game.JsonTool.getExcelData('ServerInfoConfig').find((row) => row.serverId === serverId);
    if (server?.serverState !== 0) return this.refuse(spoken(Say.serverClosed));
    this.#choose(server);
    this.#listenToMain();
  }

  // ---- input ----

  protected override readonly actions: Actions = {
    Button_List_2: (serverId: number) => this.#take(serverId),
    StartBtn: () => this.#start(),
    ServerBtn: () => {
      LoadMethod.initServerListUI(this.panel);
      this.#goInto(LoadMethod.initServerListByA11y(), Say.swipeToSelect, Say.tapToConfirm);
    },
    RecBtn: () => LoadMethod.initServerListUI(this.panel),
    MyBtn: () => LoadMethod.initServerListUI(this.panel, true),
    AgreementBtn: () => {
      LoadMethod.initAgreementUI(this.panel);
      this.#goInto(LoadMethod.initAgreementByA11y(), Say.swipeToSelect);
    },
    PrivacyBtn: () => {
      LoadMethod.initPrivacyUI(this.panel);
      this.#goInto(LoadMethod.initPrivacyByA11y(), Say.swipeToSelect);
    },
    NoticeBtn: () => void this.#openNotice((list) => this.setButtonList(list)),
    AgeLogo: () => {
      LoadMethod.initAgeUI(this.panel);
      if (game.AccessHandler.isAccessibility) this.#goInto(LoadMethod.initAgeByA11y(), Say.swipeToSelect);
    },
    BackButton: () => this.#closeBox(),
    ConfirmButton: () => this.#closeBox(),
    // Only spoken: new players hear a long story before they reach the settings.
    SpeedBtn: () => {
      game.TTSManager.setTTSSpeed((game.TTSManager.getTTSSpeed() % FASTEST) + 1);
      this.speakCurTTS();
    },
    VersionBtn: () => this.speakCurTTS(),
    InputBtn: () => typeByEar(this, Say.typeYourName),
    LoginBtn: () => this.#login(),
  };

  /** Leaves a text or the list of servers. */
  #closeBox(): void {
    LoadMethod.closeAllDialog(this.panel);
    if (this.#page !== Page.Servers) this.#confirmNotice();
    else if (this.curLevel > 1) this.backLastPage();
    else this.#listenToMain();
  }

  override oneSwipeEvent(direction: Direction, speak = true): void {
    if (direction === Direction.Down || (direction === Direction.Up && this.curLevel === 1)) return this.refuseSwipe();
    if (direction === Direction.Up) LoadMethod.closeAllDialog(this.panel);
    super.oneSwipeEvent(direction, speak);
  }

  /** Replaces all lists by a new one. */
  #begin(list: FocusItem[]): void {
    this.forgetAll();
    this.curButtonList = list;
    this.setButtonList();
  }

  /** Replaces all lists by a new one, and reads out its first entry. */
  #listen(list: FocusItem[], ...more: number[]): void {
    this.#begin(list);
    this.firstTTS(undefined, ...more);
  }

  /** Opens a list one level deeper. */
  #goInto(list: FocusItem[], ...more: number[]): void {
    this.setButtonList(list);
    this.firstTTS(undefined, ...more);
  }
}
