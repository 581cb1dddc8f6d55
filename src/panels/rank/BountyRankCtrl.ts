import { game } from '../../core/game.ts';
import { spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import type { RankInfo } from '../../managers/social/RankManager.ts';
import { BOARD } from '../../rules/ranks.ts';
import type { Actions } from '../Panel.ts';
import { fill } from '../shared/fill.ts';
import type { Hearing } from '../shared/hear.ts';
import { leaveFor } from '../shared/routes.ts';
import { isUnlocked } from '../shared/unlocked.ts';
import { BoardPanel } from './BoardPanel.ts';
import { BountyRankMethod, endOf } from './BountyRankMethod.ts';

const HELP = 2031;

/** The feature in "FunctionOpen". */
const SHOP = 3;

/** Entries that the finger finds by nodes of other names. */
const found: Readonly<Record<string, string>> = {
  info1Button: 'MyRankButton',
  info2Button: 'QueryBtn',
  info3Button: 'QueryBtn_2',
  info4Button: 'TimeLabel',
};

/** Who has collected most bounty stars this week. */
export class BountyRankCtrl extends BoardPanel {
  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    BountyRankMethod.showAreas(this.panel, 'Rank.info1Button', 'Rank.info2Button');
    BountyRankMethod.showAreas(this.panel, 'Reward.info3Button', 'Reward.info4Button');
    fill(this.panel, { 'Title.Label': text(10628, text(10902)) });
    if (!this.board) return this.#ask();
    BountyRankMethod.initRankList(this.panel, this.board);
    if (this.openReward) {
      this.showRewards();
      this.enter(2, 0);
    } else this.enter(1);
    this.speakCurTTS();
    game.Utilities.checkGameIntro(this, HELP);
  }

  override onClose(): void {
    super.onClose();
    this.rankId = 0;
  }

  #ask(): void {
    const board = BountyRankMethod.getRankData();
    if (board) game.SenderService.C2S_GetRankList({ rank_type: board.rankType, rank_id: board.id, profession_id: 0 });
    else this.refuse('', spoken(10551));
  }

  protected override onUpdateRankList(board: RankInfo): void {
    if (board.type !== BOARD.week) return;
    this.rankId = board.id;
    BountyRankMethod.initRankList(this.panel, board);
    this.enter(1);
    this.speakCurTTS();
  }

  protected override readonly answers: Hearing = {
    ...this.boardAnswers,
    S2C_OpenMysteriousShop: ({ data }) => leaveFor('Shop', data),
    S2C_OpenActiveShop: ({ data }) => leaveFor('Shop', data),
  };

  protected override readonly lineLevel = 2;
  protected override get returnArgs(): readonly number[] {
    return [this.rankId];
  }
  protected override get end(): number {
    return endOf(this.rankId);
  }
  protected override readonly initLines = (board: RankInfo) => BountyRankMethod.initRankListByA11y(board);

  protected override readonly levels = [
    () => (this.board ? BountyRankMethod.initRankUIByA11y(this.board) : []),
    this.lineEntries,
  ];

  protected override readonly actions: Actions = {
    ...this.boardActions,
    ShopBtn: () => {
      if (isUnlocked(this, game.JsonTool.findRow('FunctionOpen', SHOP))) game.SenderService.C2S_OpenMysteriousShop();
    },
  };

  protected override closeRewards(): void {
    super.closeRewards();
    this.enter(1);
    this.speakCurTTS();
  }

  protected override entryAt(node: Node): string {
    return found[node.name] ?? super.entryAt(node);
  }
}
