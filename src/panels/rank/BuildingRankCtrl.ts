import { game } from '../../core/game.ts';
import { BOARD } from '../../rules/ranks.ts';
import { SingleBoard } from './BoardPanel.ts';
import { BuildingRankMethod } from './BuildingRankMethod.ts';

/** The players with the best buildings of a type. */
export class BuildingRankCtrl extends SingleBoard<'BuildingRank'> {
  protected override readonly type = BOARD.building;
  protected override readonly view = BuildingRankMethod;
  protected override readonly found = {
    info1Button: 'MyRankButton',
    info2Button: 'QueryBtn',
    info3Button: 'BuildingBtn',
    info4Button: 'TipsBtn',
  };

  /** The type of building. */
  #building = 0;

  /** After a player's card, or a lost connection, there are no new arguments. */
  override onOpen(openArgs?: readonly number[]): void {
    super.onOpen(openArgs);
    this.#building = openArgs?.[0] ?? this.#building;
    const building_id = this.#building;
    if (!this.board) return this.ask(game.SceneManager.getBuildingRankData(building_id), { building_id });
    BuildingRankMethod.initRankList(this.panel, this.board);
    this.enterAloud(this.curLevel);
    game.Utilities.checkGameIntro(this, this.help);
  }

  protected override readonly actions = this.boardActions;
}
