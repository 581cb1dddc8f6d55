import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { type Sweep, SwipeDetector } from '../../core/SwipeDetector.ts';
import { spoken, text } from '../../core/words.ts';
import { isWithin, type Node, random } from '../../engine/index.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { SelectCareerMethod } from './SelectCareerMethod.ts';

/** The sounds of the way to the next career, and to the last one. */
const sounds = { 1: Sound.nextPage, [-1]: Sound.previousPage } as const;

/** These nodes belong to the career that shows. */
const aboutCareer = ['TextPanel', 'CoverBox', 'ChooseButton'];

/** A new player chooses a career, later a second one. The panel closes only after the choice. */
export class SelectCareerCtrl extends Panel<'SelectCareer'> {
  protected override readonly deadEnds = [Direction.Up, Direction.Down];
  protected override readonly found = { Button_1: '', Button_2: '' };
  #isSliding = false;
  /** The last words were the greeting, which names a craft at its end. */
  #isGreeting = false;
  /** The career that shows at the first opening. */
  #first?: number;
  /** Resolves when the player has heard the choice. */
  #heard = Promise.resolve();

  /** New players see a random career first, so that not all take the same. */
  protected override ready(): void {
    this.#first = Math.floor(random() * this.#careers.length);
    const cover = this.panel.find('SelecCareer.CoverBox');
    new SwipeDetector(cover);
    cover.on('sweep', (way: Sweep) => this.#sweep(way));
  }

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    // Without careers to choose from, the panel could never close.
    if (!this.#careers.length) return this.back();
    this.#isSliding = false;
    this.enter(2, this.#first);
    this.#first = undefined;
    this.#draw();
    this.firstTTS(SelectCareerMethod.greeting(this.#careers[this.curIndex]));
    this.#isGreeting = game.AccessHandler.isAccessibility;
  }

  /** The first level is empty. */
  protected override readonly levels = [() => [], () => SelectCareerMethod.initCareerListByA11y(this.#careers)];

  protected override readonly actions: Actions = {
    Button_1: () => this.#slide(1),
    Button_2: () => this.#slide(-1),
    ChooseButton: () => this.#choose(),
  };

  protected override readonly answers: Hearing = {
    S2C_InitRoleProfession: () => void this.#heard.then(() => this.isInFront && game.LoginManager.createRole()),
    S2C_EnterGameResponse: () => game.PanelManager.closeAllPanel(),
    /** After a double press these numbers come twice. Then nothing has been chosen. */
    S2C_GetProfessionStats: () => {
      if (!this.isAsked) return;
      game.TipsManager.showTip(Show.newCraftLearnt);
      this.whenSaid(Say.newCraftLearnt, () => this.back());
    },
  };

  get #careers() {
    return SelectCareerMethod.getCareerListData();
  }

  #draw(): void {
    const careers = this.#careers;
    SelectCareerMethod.initCareerUI(this.panel, careers, this.curIndex);
    SelectCareerMethod.initTextUI(this.panel, careers[this.curIndex]);
  }

  #choose(): void {
    const career = this.#careers[this.curIndex];
    if (!career) return;
    // There is no way back, so nobody chooses a craft that the greeting hasn't named yet.
    if (this.#isGreeting && !game.TTSManager.hasSaid(text(career.nameId))) {
      this.clickAudio = Sound.refused;
      return this.speakCurTTS();
    }
    const words = [spoken(Say.craftChosen), text(career.nameId)].join(',');
    if (game.CareerManager.getCareerList().length) {
      this.isAsked = true;
      game.TTSManager.TTSSpeak(words);
      game.SenderService.C2S_UnlockProfession({ profession_id: career.id });
      return;
    }
    // The town speaks at once when it opens, so it waits for these words.
    this.#heard = new Promise((resolve) => game.TTSManager.lockTTS(words, () => resolve()));
    const { platformId } = game.LoginManager.getAccountInfo();
    game.LoginManager.setCreateRoleCareer(career.id);
    game.SenderService.C2S_InitRoleProfession({
      platform_id: platformId,
      server_id: game.LoginManager.serverId,
      profession: career.id,
    });
  }

  // ---- the carousel ----

  #slide(way: 1 | -1): void {
    if (this.#isSliding) return;
    this.#isSliding = true;
    this.clickAudio = sounds[way];
    this.switchButton(way, false);
    SelectCareerMethod.initTextUI(this.panel, this.#careers[this.curIndex]);
    SelectCareerMethod.slide(this.panel, way, () => {
      this.#isSliding = false;
      this.#draw();
    });
  }

  #sweep(way: Sweep): void {
    if (this.#isSliding || (way !== 'left' && way !== 'right')) return;
    this.#slide(way === 'left' ? 1 : -1);
    game.SoundManager.playEffectById(this.clickAudio);
  }

  // ---- play by ear ----

  override speakCurTTS(): void {
    this.#isGreeting = false;
    super.speakCurTTS();
  }

  override oneSwipeEvent(direction: Direction, speak = true): void {
    super.oneSwipeEvent(direction, speak);
    this.#draw();
  }

  override oneTouchEvent(node: Node): void {
    if (aboutCareer.some((part) => isWithin(node, part))) this.pointOut(node);
    else super.oneTouchEvent(node);
  }
}
