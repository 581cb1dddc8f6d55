import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import { nameOf, spoken, text } from '../../core/words.ts';
import { priceOf } from '../../managers/items/prices.ts';
import { type GameTable, gameTable } from '../../rules/skillGames.ts';
import type { Actions, Hearing } from '../Panel.ts';
import { GuidedPanel } from '../shared/GuidedPanel.ts';
import { refuseForNow } from '../shared/waiting.ts';
import { type GameLevel, games, gamesOfCareer, levelsOf, type Skill } from './gameLevels.ts';
import { SelectGameMethod } from './SelectGameMethod.ts';

/** Without a career the last one stays. An unfinished game continues first, unless `resumes` is false. */
export type SelectGameArgs = readonly [career?: number, resumes?: boolean];

/** The levels of the spoken list. */
const TABS = 1;
const LEVELS = 2;
const ACTIONS = 3;

/** The games that train the skills of a craft, and their levels. */
export class SelectGameCtrl extends GuidedPanel<'SelectGame'> {
  protected override readonly foundIn = { List_2: 'ChooseBtn' };
  careerId = 0;
  subIndex = 0;
  /** The last level that was begun, and its skill. */
  levelId = 0;
  subAttType = 0;
  /** A level was begun or skipped since the list was drawn. */
  isPlaying = false;
  /** The last level that was chosen in play by ear. */
  gameIndex = -1;
  /** The player waits for the levels of the open tab. */
  openLevel = false;

  override onOpen(openArgs: SelectGameArgs = []): void {
    super.onOpen(openArgs);
    this.openLevel = false;
    const [career = this.careerId, resumes = true] = openArgs;
    if (career !== this.careerId) this.subIndex = 0;
    this.careerId = career;
    if (resumes && (this.#resumeArrowGame() || this.#resumeCardGame() || this.#resumeBubbleGame())) return;
    if (this.#has('FlopGame')) game.SenderService.C2S_FlopGame_Info();
    if (this.#has('DistractingGame')) game.SenderService.C2S_DistractingGame_Info();
    this.#draw();
    this.#focus();
    game.RookieManager.onInit(this);
  }

  get #skills(): Skill[] {
    return gamesOfCareer(this.careerId);
  }

  get #skill(): Skill | undefined {
    return this.#skills[this.subIndex];
  }

  get #table(): GameTable | undefined {
    return gameTable(this.#skill?.gameType ?? 0);
  }

  #has(table: GameTable): boolean {
    return this.#skills.some(({ gameType }) => gameTable(gameType) === table);
  }

  get #levels(): GameLevel[] {
    return this.#skill ? levelsOf(this.#skill) : [];
  }

  #draw(): void {
    SelectGameMethod.initTabs(this.panel, this.#skills, this.subIndex);
    SelectGameMethod.initCurrencyUI(this.panel);
    SelectGameMethod.initLevels(this.panel, this.#levels);
  }

  protected override readonly levels = [
    () => SelectGameMethod.initTabsByA11y(this.#skills),
    () => SelectGameMethod.initLevelsByA11y(this.#levels),
    () => {
      const level = this.#levels[this.gameIndex];
      return level ? SelectGameMethod.initActionsByA11y(level) : [];
    },
  ];

  /** After a game the next level gets the focus, else the tab. */
  #focus(): void {
    const hasPlayed = this.isPlaying || this.curLevel === ACTIONS;
    this.isPlaying = false;
    this.enter(TABS, this.subIndex);
    if (!hasPlayed) return this.firstTTS(undefined, Say.swipeToSelect, Say.tapToEnter);
    this.enterAloud(LEVELS, this.gameIndex + 1);
  }

  // ---- what was left unfinished ----

  #openGame(key: PanelKey, ...args: readonly unknown[]): void {
    game.PanelManager.openPanel(key, args, this);
  }

  #resumeArrowGame(): boolean {
    const begun = this.#has('MetronomeGame') && game.MiniGameManager.getMetronomeList().find(({ start }) => start);
    if (!begun) return false;
    this.#openGame('GameArrow', begun.currentId, begun.subAttType);
    return true;
  }

  #resumeCardGame(): boolean {
    const begun = game.MiniGameManager.getFlopGameList().find(({ st }) => st >= 0);
    if (begun) this.#openCardGame(begun.subAttType, begun.currentLevel);
    return begun !== undefined;
  }

  #openCardGame(skill: number, level: number): void {
    const time = game.MiniGameManager.getFlopGameList().find(({ subAttType }) => subAttType === skill)?.st ?? 0;
    const board = game.MiniGameManager.getGameStrByLevel(skill, level);
    this.#openGame('GameCard', this.careerId, skill, level, time, board);
  }

  #resumeBubbleGame(): boolean {
    const begun = game.MiniGameManager.getBubbleGameList().find(({ cost }) => cost);
    if (!begun) return false;
    const { currentLevelNumber: level, id, leveList } = begun;
    const results: boolean[] = [];
    for (const { rid, stat } of leveList.find((played) => played.id === level)?.rinfo ?? []) results[rid - 1] = stat;
    this.#openGame('GameBubble', level, id, results);
    return true;
  }

  protected override readonly answers: Hearing = {
    // An unfinished game may also remain after a loss of the connection.
    S2C_EnterGameResponse: () => this.openAnew(),
    S2C_MetronomeGameInfo: () => game.WebSocketManager.isReturning || this.#reopen(),
    S2C_CarveTapGame_Info: () => this.#showLevels('CarveTapGame'),
    S2C_FlopGame_Info: () => this.#resumeCardGame() || this.#showLevels('FlopGame'),
    S2C_DistractingGameInfo: () => this.#resumeBubbleGame() || this.#showLevels('DistractingGame'),

    S2C_MetronomeGame_Start: () => this.#openGame('GameArrow', this.levelId, this.subAttType),
    S2C_FlopGame_Cost: () => this.#openCardGame(this.subAttType, this.levelId),
    S2C_DistractingGame_Cost: ({ data }) => this.#openGame('GameBubble', data.currentLevelNumber, data.id, []),

    S2C_MetronomeGame_Sweep: () => this.#drawEnergy(),
    S2C_CarveTapGame_Sweep: () => this.#drawEnergy(),
    S2C_FlopGame_Sweep: () => this.#drawEnergy(),
    S2C_DistractingGame_Sweep: () => this.#drawEnergy(),
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  #reopen(): void {
    game.PanelManager.openPanel('SelectGame', [this.careerId], this);
  }

  #drawEnergy(): void {
    SelectGameMethod.initCurrencyUI(this.panel);
  }

  /** The levels of the open tab have come. Players who still wait for them are led there. */
  #showLevels(table: GameTable, isAwaited = this.openLevel && !this.hasGoneOn): void {
    if (table !== this.#table) return;
    SelectGameMethod.initLevels(this.panel, this.#levels);
    this.openLevel = false;
    if (!isAwaited) return;
    this.enter(LEVELS, 0);
    this.speakStep();
  }

  protected override readonly actions: Actions = {
    Button_List_1: (tab: number) => this.#openTab(tab),
    ChooseBtn: (level: GameLevel) => {
      this.gameIndex = level.index;
      if (level.isLocked) return this.refuse('', spoken(Say.gameNotOpen));
      this.enterAloud(ACTIONS, 0);
    },
    ChallengeBtn: (level: GameLevel) => this.#begin(level, 'play'),
    SweepBtn: (level: GameLevel) => this.#begin(level, 'sweep'),
    ItemBtn: this.showThing,
  };

  /** Only the levels of the first game are loaded at the start. */
  #openTab(tab: number): void {
    this.subIndex = tab;
    SelectGameMethod.selectTab(this.panel.find('List_1'), tab);
    this.openLevel = true;
    if (!this.#table) return console.warn(`Skill ${this.#skill?.id} has no game`);
    const { levels } = games[this.#table];
    if (levels) levels();
    else this.#showLevels(this.#table, true);
  }

  /** Begins a level, or takes its reward without playing, if the player can pay for it. */
  #begin({ skill, row }: GameLevel, how: 'play' | 'sweep'): void {
    // Until the levels of a tab have come, those of the one before are on the screen.
    if (skill.id !== this.#skill?.id) return refuseForNow(this);
    const table = gameTable(skill.gameType);
    // It was paid for. After a server that stayed silent the list doesn't lead back there by itself.
    if (table === 'MetronomeGame' && how === 'play' && this.#resumeArrowGame()) return;
    if (!table || !game.MiniGameManager.beginEnable(skill.gameType, row.levelNumber)) {
      const [{ table: missing } = {}] = game.ItemManager.checkConsumeItem(priceOf(row));
      // The description tells what brings more.
      const said = [
        spoken(Say.notEnoughToPlay, nameOf(missing)),
        game.StringUtil.getString('TextItem', missing?.desId ?? 0),
      ];
      return this.refuse(text(Show.notEnoughToPlay, nameOf(missing)), said.join(','));
    }
    // Another step that is under way may begin a level itself, or take the energy for this one.
    if (game.WebSocketManager.isStepUnderWay) return refuseForNow(this);
    const ask = games[table][how];
    Object.assign(this, { levelId: row.levelNumber, subAttType: skill.id, isPlaying: true });
    if (ask) ask(this.levelId, this.subAttType);
    else this.#openGame('GameClick', this.careerId, this.levelId, this.subAttType);
  }
}
