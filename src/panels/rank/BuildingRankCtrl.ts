import { game } from '../../core/game.ts';
import { spoken } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import type { RankInfo } from '../../managers/social/RankManager.ts';
import { BOARD } from '../../rules/ranks.ts';
import type { Actions } from '../Panel.ts';
import { BoardPanel } from './BoardPanel.ts';
import { BuildingRankMethod } from './BuildingRankMethod.ts';

const HELP = 2031;

/** Entries that the finger finds by nodes of other names. */
const found: Readonly<Record<string, string>> = {
  info1Button: 'MyRankButton',
  info2Button: 'QueryBtn',
  info3Button: 'BuildingBtn',
  info4Button: 'TipsBtn',
};

/** Who has the best building of a kind. */
export class BuildingRankCtrl extends BoardPanel {
  /** Opens with a kind of building; somebody's card brings back the board. */
  override onOpen(openArgs?: readonly number[]): void {
    super.onOpen(openArgs);
    BuildingRankMethod.showAreas(this.panel, ...Object.keys(found).map((area) => `Rank.${area}`));
    if (!this.board) return this.#ask(openArgs?.[0] ?? 0);
    BuildingRankMethod.initRankList(this.panel, this.board);
    this.enter(1);
    this.speakCurTTS();
    game.Utilities.checkGameIntro(this, HELP);
  }

  override onClose(): void {
    super.onClose();
    this.rankId = 0;
  }

  #ask(building_id: number): void {
    const board = game.SceneManager.getBuildingRankData(building_id);
    if (board) game.SenderService.C2S_GetRankList({ rank_type: board.rankType, rank_id: board.id, building_id });
    else this.refuse('', spoken(10551));
  }

  protected override onUpdateRankList(board: RankInfo): void {
    if (board.type !== BOARD.building) return;
    this.rankId = board.id;
    BuildingRankMethod.initRankList(this.panel, board);
    this.enter(1);
    this.speakCurTTS();
  }

  protected override readonly lineLevel = 2;
  protected override get returnArgs(): readonly number[] {
    return [this.rankId];
  }
  protected override readonly initLines = (board: RankInfo) => BuildingRankMethod.initRankListByA11y(board);

  protected override readonly levels = [
    () => (this.board ? BuildingRankMethod.initRankUIByA11y(this.board) : []),
    this.lineEntries,
  ];

  protected override readonly actions: Actions = {
    ...this.boardActions,
    BuildingBtn: () => this.speakCurTTS(),
    TipsBtn: () => {},
  };

  protected override entryAt(node: Node): string {
    return found[node.name] ?? super.entryAt(node);
  }
}
