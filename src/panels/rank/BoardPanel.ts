import { game } from '../../core/game.ts';
import { Say, Sound } from '../../core/named.gen.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import type { RootOf } from '../../core/screens.ts';
import { errorText, type FocusItem, MOVING, spoken } from '../../core/words.ts';
import { isWithin, listRow, type Node } from '../../engine/index.ts';
import type { RankInfo, RankItem } from '../../managers/social/RankManager.ts';
import type { C2S_GetRankList } from '../../net/proto.gen.ts';
import { type Actions, type Hearing, numbered, Panel } from '../Panel.ts';
import { BoardMethod, dayEnd, isShown, timeTo } from './BoardMethod.ts';
import type { Board } from './RankMethod.ts';

const REWARD_HELP = 2032;

/** The common part of all rank boards: their lines, the cards of players, and the rewards. */
export abstract class BoardPanel<Key extends PanelKey> extends Panel<Key> {
  protected override readonly help = 2031;
  protected override readonly foundIn = { List_4: 'Present' };
  /** The last requested board; 0 for none. */
  rankId = 0;
  openReward = false;
  /** The server has answered since the panel opened. */
  protected isfirst = false;

  protected override readonly isTimed = true;

  /** The deepest level, which has the lines or the rewards. */
  protected abstract readonly lineLevel: number;
  /** The board whose rewards are shown. */
  protected get rewardBoard(): number {
    return this.rankId;
  }
  /** The time at which the board pays. */
  protected get end(): number {
    return dayEnd();
  }
  protected abstract readonly initLines: (board: RankInfo) => FocusItem[];
  protected abstract onUpdateRankList(board: RankInfo): void;

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    this.isfirst = false;
  }

  protected override closed(): void {
    this.hideRewards();
  }

  protected get board(): RankInfo | undefined {
    return game.RankManager.getRankInfo(this.rankId);
  }

  protected readonly boardAnswers: Hearing = {
    S2C_GetRankList: ({ data }) => {
      const board = game.RankManager.getRankInfo(data.rank_id);
      if (board) this.onUpdateRankList(board);
    },
    S2C_Role_Detail: this.showPlayer,
    refused: (isTold) => {
      if (!this.isAwaited) return;
      if (!isTold) this.refuse(errorText());
      this.giveUp();
    },
  };

  /** A board that was requested hasn't come yet. */
  protected get isAwaited(): boolean {
    return !this.board;
  }

  /** Without its first board the panel is empty. It closes after the words of the refusal. */
  protected giveUp(): void {
    game.TTSManager.whenQuiet(this, () => this.back());
  }

  protected override readonly answers: Hearing = this.boardAnswers;

  protected readonly lineEntries = (): FocusItem[] => {
    if (this.openReward) return BoardMethod.initRewardListByA11y(this.rewardBoard);
    return this.board ? this.initLines(this.board) : [];
  };

  #goThrough(board: RankInfo, focus: number): void {
    if (!board.rankList.length) return this.refuse('', spoken(Say.boardEmpty));
    this.hideRewards();
    this.enter(this.lineLevel, focus);
    this.firstTTS(undefined, Say.swipeForOtherPlaces);
  }

  #findOwn(board: RankInfo): void {
    if (!board.rankList.length || isShown(board)) this.#goThrough(board, board.selfRank - 1);
    else this.refuse('', this.getTTS());
  }

  #lookAt(line: RankItem | undefined): void {
    if (line) game.SenderService.C2S_Role_Detail({ targetId: line.roleId });
  }

  protected showRewards(): void {
    BoardMethod.initRewardList(this.panel, this.rewardBoard);
    BoardMethod.switchLayer(this.panel, true);
  }

  #openRewards(): void {
    this.openReward = true;
    this.showRewards();
    this.enter(this.lineLevel, 0);
    this.firstTTS(undefined, ...MOVING);
    game.Utilities.checkGameIntro(this, REWARD_HELP);
  }

  /** The finger may have gone from the rewards to the entries of the board. */
  protected hideRewards(): void {
    if (this.openReward) BoardMethod.switchLayer(this.panel, false);
    this.openReward = false;
  }

  protected closeRewards(): void {
    this.hideRewards();
  }

  override backLastPage(): void {
    if (!this.openReward) return super.backLastPage();
    game.SoundManager.playEffectById(Sound.back);
    this.closeRewards();
  }

  protected readonly boardActions: Actions = {
    RankListButton: () => this.board && this.#goThrough(this.board, 0),
    MyRankButton: () => this.board && this.#findOwn(this.board),
    Button_List_2: (line: RankItem) => this.#lookAt(line),
    ...numbered('DetailBtn_', 3, (place) => this.#lookAt(this.board?.rankList[place - 1]), 1),
    RewardBtn: () => this.#openRewards(),
    CloseButton: () => this.closeRewards(),
    QueryBtn_2: () => this.openOver('GamePlay', [REWARD_HELP]),
    RewardTimeBtn: () => game.TTSManager.TTSSpeak(spoken(Say.presentsArriveIn, timeTo(this.end))),
    Button_List_3: this.showThing,
  };

  /** A reward is found by the whole row of its places. Free places are said, too. */
  override oneTouchEvent(node: Node): void {
    const place = Number(/^DetailBtn_(\d)$/.exec(node.name)?.[1]);
    if (place && this.board && !this.board.rankList[place - 1])
      return game.TTSManager.TTSSpeak([spoken(Say.place, place), spoken(Say.stillFree)].join(','));
    const isPresent = isWithin(node, 'List_3');
    super.oneTouchEvent((isPresent && listRow(node)?.list.parentNode) || node);
  }
}

interface BoardView<Key extends PanelKey> {
  initRankList(root: RootOf<Key>, board: RankInfo): void;
  initRankUIByA11y(board: RankInfo): FocusItem[];
  initRankListByA11y(board: RankInfo): FocusItem[];
}

/** A panel with a single board: the first level explains it, the second has its lines. */
export abstract class SingleBoard<Key extends PanelKey> extends BoardPanel<Key> {
  protected abstract readonly type: number;
  protected abstract readonly view: BoardView<Key>;

  protected override closed(): void {
    super.closed();
    this.rankId = 0;
  }

  protected ask(board: Board | undefined, about: Partial<C2S_GetRankList>): void {
    if (board) game.SenderService.C2S_GetRankList({ rank_type: board.rankType, rank_id: board.id, ...about });
    else this.refuse('', spoken(Say.boardEmpty));
  }

  protected override onUpdateRankList(board: RankInfo): void {
    if (board.type !== this.type) return;
    this.rankId = board.id;
    this.view.initRankList(this.panel, board);
    this.enterAloud(1);
  }

  protected override readonly lineLevel = 2;
  protected override readonly initLines = (board: RankInfo) => this.view.initRankListByA11y(board);

  protected override readonly levels = [
    () => (this.board ? this.view.initRankUIByA11y(this.board) : []),
    this.lineEntries,
  ];
}
