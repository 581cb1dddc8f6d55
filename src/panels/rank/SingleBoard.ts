import type { FocusItem } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import type { RankInfo } from '../../managers/social/RankManager.ts';
import { BoardPanel } from './BoardPanel.ts';

interface BoardView {
  initRankList(root: Node, board: RankInfo): void;
  initRankUIByA11y(board: RankInfo): FocusItem[];
  initRankListByA11y(board: RankInfo): FocusItem[];
}

/** A panel with a single board: the first level explains it, the second has its lines. */
export abstract class SingleBoard extends BoardPanel {
  protected abstract readonly type: number;
  protected abstract readonly view: BoardView;

  override onClose(): void {
    super.onClose();
    this.rankId = 0;
  }

  protected override onUpdateRankList(board: RankInfo): void {
    if (board.type !== this.type) return;
    this.rankId = board.id;
    this.view.initRankList(this.panel, board);
    this.enterAloud(1);
  }

  protected override readonly lineLevel = 2;
  protected override get returnArgs(): readonly number[] {
    return [this.rankId];
  }
  protected override readonly initLines = (board: RankInfo) => this.view.initRankListByA11y(board);

  protected override readonly levels = [
    () => (this.board ? this.view.initRankUIByA11y(this.board) : []),
    this.lineEntries,
  ];
}
