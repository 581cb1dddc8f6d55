import { JSToNativeType, JsToNativeBySync } from '../../core/bridge.ts';
import { TABLES_FAILED } from '../../core/builtInTexts.ts';
import { game } from '../../core/game.ts';
import { Picture, ShowEarly, Sound } from '../../core/named.gen.ts';
import { PanelConfig } from '../../core/PanelConfig.ts';
import { PanelControl } from '../../core/PanelControl.ts';
import { KIT, PREFABS } from '../../core/resourceLists.ts';
import { early } from '../../core/words.ts';
import { loader, stage } from '../../engine/index.ts';
import { gameName } from '../shared/gameName.ts';
import { bringNotice } from './notice.ts';

/** Milliseconds for which the makers' signs show at least. */
const HOME_TIME = 3000;
/** Milliseconds until players by ear first hear that it still loads, and from then on. */
const SILENCE = { first: 4500, next: 3000 };

const LOGIN_CHECK = 'InitCtrl_HTTP_Check';
const HOME_DELAY = 'InitCtrl_Home_Delay';
const LOADING_SPEECH = 'InitCtrl_LoadingTTS';

/** The first panel: it shows the makers' signs while the client logs the player in. */
export class InitCtrl extends PanelControl<'Init'> {
  override readonly comesNearer = false;
  /** The start-up string was read, and the next panels are loaded. */
  isLoad = false;
  /** The signs have shown long enough. */
  isCountDown = false;
  /** A file is missing that the player needs. */
  #hasFailed = false;
  #isSecondTry = false;
  /** The login has failed before the files were here. */
  #isRefused = false;
  /** The client knows the player, and whether they play by ear. */
  #isWelcome = false;
  /** The notice comes while the signs show, so that the next panel can read it at once. */
  #notice?: Promise<string | undefined>;

  /** There are no sounds yet. */
  override get openSound(): number {
    return 0;
  }

  override addListener(): void {
    stage.on('EventListener_HttpError', this.onHttpError, this);
    game.TimerManager.addInterval(this.own(LOGIN_CHECK), 200, () => {
      if (game.LoginManager.isHttpLogined && this.isLoad && this.isCountDown) this.openLoadUI();
    });
  }

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    this.panel.find('HomePage.Signs').play('come');
    void this.load();
    game.TimerManager.addTimeout(this.own(HOME_DELAY), HOME_TIME, () => {
      this.isCountDown = true;
      this.#openWithoutLogin();
    });
    this.#tellLoading(SILENCE.first);
  }

  #tellLoading(ms: number): void {
    game.TimerManager.addTimeout(this.own(LOADING_SPEECH), ms, () => {
      const isSilent = this.#isWelcome && !this.#hasFailed && this.isInFront;
      if (isSilent) game.TTSManager.TTSSpeak(early(ShowEarly.loading));
      this.#tellLoading(SILENCE.next);
    });
  }

  /** Until now the picture of the page has shown behind the signs. All other panels stand in the street of the stage. */
  protected override closed(): void {
    const street = stage.find('root.Scene2D.Bg');
    if (street) street.visible = true;
  }

  async load(): Promise<void> {
    this.#showFailure(false);
    if (!(await game.JsonTool.loadConfigJsonFiles())) return this.#showFailure(true);
    if (!this.#isWelcome) this.#welcome();
    const { LoginManager } = game;
    this.#isRefused = false;
    if (!LoginManager.isTestPlatform && !LoginManager.isHttpLogined) LoginManager.httpLogin();
    // The next screens' files are loaded while the signs show.
    loader.bring(PREFABS);
    // On a slow connection the sign over the next screen would be empty at first.
    game.ResourceManager.prepare([gameName()]);
    game.JsonTool.prepare();
    void LoginManager.prepare();
    // From the next panel on, the error dialog reports missing files.
    const screens = [PanelConfig.Load, PanelConfig.ErrorDialog, KIT];
    const next = await game.ResourceManager.load(screens).catch(() => [undefined]);
    this.isLoad = !next.includes(undefined);
    if (!this.isLoad) return this.#showFailure(true);
    game.PanelManager.prepare('Load');
    // Until now the files have kept a slow connection busy, or it was broken.
    if (this.#isRefused) LoginManager.httpLogin();
    this.#openWithoutLogin();
  }

  #welcome(): void {
    this.#isWelcome = true;
    const background = game.JsonTool.getExcelData('ResourceUI', Picture.startBackground)?.url;
    if (background) void game.ResourceManager.load(background);
    game.SoundManager.playEffectById(Sound.gameStarts);
    game.LoginManager.setPlatformInfo(JsToNativeBySync(JSToNativeType.Init));
    this.panel.find('HomePage.Signs.Board.Words').text = early(ShowEarly.eyeOrEar);
    this.#notice = bringNotice();
  }

  openLoadUI(): void {
    game.PanelManager.closePanel(this);
    game.PanelManager.openPanel('Load', this.#notice);
  }

  /** Without a network no files come either, but the network is what the player has to know about. */
  onHttpError(): void {
    this.#isRefused = !this.isLoad;
    if (this.#isRefused) return;
    game.PanelManager.openPanel('ErrorDialog', 'EventListener_HttpError');
  }

  /** Before the tables are loaded there are no sounds and no way to play. After a failure any tap tries again. */
  override onClick(): void {
    if (!this.isLoad) this.clickAudio = 0;
    if (!this.#hasFailed) return;
    this.#isSecondTry = true;
    void this.load();
  }

  /** A double tap does nothing here, so that a second try isn't refused with a sound. */
  override doubleClickEvent(): void {
    if (this.#hasFailed || !this.#isSecondTry) super.doubleClickEvent();
  }

  override oneSwipeEvent(): void {}

  /** Players without a platform log in later. */
  #openWithoutLogin(): void {
    if (game.LoginManager.isTestPlatform && this.isLoad && this.isCountDown) this.openLoadUI();
  }

  #showFailure(hasFailed: boolean): void {
    this.#hasFailed = hasFailed;
    const failure = this.panel.find('HomePage.Failure');
    failure.visible = hasFailed;
    this.panel.find('HomePage.Signs').visible = !hasFailed;
    this.curButtonList = hasFailed ? [{ TTS: TABLES_FAILED, gameObj: { name: 'Failure' } }] : [];
    if (!hasFailed) return;
    failure.text = TABLES_FAILED;
    this.speakCurTTS();
  }

  /** Also for a player who comes back to the game. The way to play may not be known yet. */
  override speakCurTTS(): void {
    if (this.#hasFailed) game.TTSManager.speakInAnyMode(TABLES_FAILED);
  }
}
