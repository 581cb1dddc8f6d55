import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { spoken, text } from '../../core/words.ts';
import type { RankInfo } from '../../managers/social/RankManager.ts';
import { dailyBoards } from '../../rules/ranks.ts';
import type { Actions } from '../Panel.ts';
import { type Region, regionsOfApp } from '../shared/regions.ts';
import { BoardPanel } from './BoardPanel.ts';
import { boardFor, boardOf, RankMethod } from './RankMethod.ts';

/** The board that opens first. */
const FIRST = 102;

const inOrder = (boards: readonly number[]): number[] => [FIRST, ...boards.filter((id) => id !== FIRST)];

/** The daily boards: a tab for each, with all players or those of the player's city. */
export class RankCtrl extends BoardPanel<'Rank'> {
  protected override readonly found = {
    info1Button: 'MyRankButton',
    info2Button: 'RewardBtn',
    info3Button: 'ChangeBtn',
    info4Button: 'QueryBtn_2',
    info5Button: 'TimeLabel',
  };

  override rankId = FIRST;
  rankTypeList: readonly number[] = [];
  /** For each tab, whether it shows the city's board; empty until the player has changed it. */
  stateList: readonly boolean[] = [];
  /** The player has changed between all and the city, and the answer hasn't come yet. */
  isChange = false;
  #tab = 0;
  /** The board on the screen, with its tab. `rankId` is already the next one while that is on its way. */
  #shown = { id: 0, tab: 0 };
  #regions: readonly Region[] = [];

  override rehearse(): void {
    const boards = dailyBoards(game.JsonTool.getExcelData('RankConf'));
    RankMethod.initTypeList(this.panel, inOrder(boards.map(({ id }) => id)));
  }

  override onOpen(openArgs?: readonly number[]): void {
    super.onOpen(openArgs);
    this.#regions = regionsOfApp();
    this.everySecond(() => RankMethod.drawTime(this.panel, this.end));
    if (openArgs?.length) this.rankTypeList = inOrder(openArgs);
    RankMethod.initTypeList(this.panel, this.rankTypeList);
    if (this.openReward) {
      this.showRewards();
      this.enter(this.lineLevel);
    } else {
      this.enter(this.curLevel);
      this.#ask(this.rankId);
    }
    this.speakCurTTS();
    RankMethod.lightTab(this.panel.find('List_1'), this.#tab);
    game.Utilities.checkGameIntro(this, this.help);
  }

  protected override closed(): void {
    super.closed();
    this.rankId = FIRST;
    this.rankTypeList = [];
    this.stateList = [];
    this.isChange = false;
    this.#tab = 0;
    this.#shown = { id: 0, tab: 0 };
  }

  protected override get board(): RankInfo | undefined {
    return game.RankManager.getRankInfo(this.#shown.id);
  }

  protected override get isAwaited(): boolean {
    return this.#shown.id !== this.rankId;
  }

  /** The player keeps the board that is on the screen, and can ask for the other one again. */
  protected override giveUp(): void {
    const { id, tab } = this.#shown;
    const shown = boardOf(id);
    if (!shown) return super.giveUp();
    this.rankId = id;
    if (this.isChange) this.stateList = this.rankTypeList.map(() => shown.regional);
    this.isChange = false;
    this.#tab = tab;
    RankMethod.lightTab(this.panel.find('List_1'), tab);
    this.tellAfterwards();
  }

  #ask(id: number): void {
    const board = boardOf(id);
    if (!board) return;
    this.hideRewards();
    this.rankId = id;
    game.SenderService.C2S_GetRankList({ rank_type: board.rankType, rank_id: id, profession_id: board.profession });
  }

  /** The first answer leaves the focus on the tab, which was already told. Later ones move it to the first line. */
  protected override onUpdateRankList(board: RankInfo): void {
    // The player has left this board meanwhile.
    if (board.id !== this.rankId) return;
    this.#shown = { id: board.id, tab: this.#tab };
    RankMethod.initRankList(this.panel, board, this.#regions);
    const isFirst = !this.isfirst;
    this.isfirst = true;
    if (this.openReward) return;
    const news = this.isChange && spoken(Say.nowYouHear, RankMethod.scopeWords(boardOf(board.id), this.#regions));
    this.isChange = false;
    if ((isFirst && !news) || this.hasGoneOn) {
      this.enter(this.curLevel);
      if (news) this.sayOutcome(news);
      return;
    }
    this.#goToLines();
    if (news) game.TTSManager.lockTTS(news, () => this.speakCurTTS());
    else this.speakCurTTS();
  }

  protected override readonly lineLevel = 3;
  protected override get rewardBoard(): number {
    return this.rankTypeList[this.#tab] ?? FIRST;
  }
  protected override readonly initLines = (board: RankInfo) => RankMethod.initRankListByA11y(board, this.#regions);

  protected override readonly levels = [
    () => RankMethod.initFirstListByA11y(this.rankTypeList),
    () => (this.board ? RankMethod.initRankUIByA11y(this.board, this.#regions) : []),
    this.lineEntries,
  ];

  protected override readonly actions: Actions = {
    ...this.boardActions,
    Button_List_1: (tab: number) => this.#choose(tab),
    ChangeBtn: () => this.#change(),
  };

  #choose(tab: number): void {
    this.#tab = tab;
    RankMethod.selectTab(this.panel.find('List_1'), tab);
    const own = boardOf(this.rankTypeList[tab] ?? 0);
    const board = own && this.stateList.length ? boardFor(own, this.stateList[tab]) : own;
    if (board) this.#ask(board.id);
  }

  /** Changes all tabs between the boards of the city and those of all players. */
  #change(): void {
    const shown = boardOf(this.rankId);
    const other = shown && boardFor(shown, !shown.regional);
    if (!other || game.RoleManager.getCityId() === '0') return this.refuse(text(Show.chooseCityFirst));
    this.isChange = true;
    this.stateList = this.rankTypeList.map(() => other.regional);
    this.#ask(other.id);
  }

  /** Returns from the rewards to the lines of the board. */
  protected override closeRewards(): void {
    super.closeRewards();
    this.#goToLines();
  }

  /** An empty board has no lines; then the focus stays a level above. */
  #goToLines(): void {
    this.enter(2, 0);
    if (this.board?.rankList.length) this.enter(3, 0);
  }
}
