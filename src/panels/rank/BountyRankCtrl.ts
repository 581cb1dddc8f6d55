import { game } from '../../core/game.ts';
import { Show } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import { text } from '../../core/words.ts';
import { FEATURE } from '../../rules/features.ts';
import { BOARD } from '../../rules/ranks.ts';
import type { Actions, Hearing } from '../Panel.ts';
import { allowsFeature } from '../shared/allows.ts';
import { leaveFor } from '../shared/routes.ts';
import { SingleBoard } from './BoardPanel.ts';
import { BountyRankMethod, endOf } from './BountyRankMethod.ts';

/** The players with the most bounty stars of this week. */
export class BountyRankCtrl extends SingleBoard<'BountyRank'> {
  protected override readonly type = BOARD.week;
  protected override readonly view = BountyRankMethod;
  protected override readonly found = {
    info1Button: 'MyRankButton',
    info2Button: 'QueryBtn',
    info3Button: 'QueryBtn_2',
    info4Button: 'TimeLabel',
  };

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    this.everySecond(() => this.#followWeek());
    fill(this.panel, { 'Title.Label': text(Show.boardOf, text(Show.weeklyBounty)) });
    if (!this.board) return this.#ask();
    BountyRankMethod.initRankList(this.panel, this.board);
    if (this.openReward) this.showRewards();
    this.enterAloud(this.curLevel);
    game.Utilities.checkGameIntro(this, this.help);
  }

  #ask(): void {
    this.ask(BountyRankMethod.getRankData(), { profession_id: 0 });
  }

  /** Players who stay beyond the end of the week get the next board, once they have left the places and the presents. */
  #followWeek(): void {
    const { id = this.rankId } = BountyRankMethod.getRankData() ?? {};
    if (!this.board || id === this.rankId || this.curLevel > 1) return BountyRankMethod.drawTime(this.panel, this.end);
    this.rankId = 0;
    this.#ask();
  }

  protected override readonly answers: Hearing = {
    ...this.boardAnswers,
    S2C_OpenMysteriousShop: ({ data }) => this.isLate('C2S_OpenMysteriousShop') || leaveFor('Shop', data),
    S2C_OpenActiveShop: ({ data }) => this.isLate('C2S_OpenActiveShop') || leaveFor('Shop', data),
  };

  protected override get end(): number {
    return endOf(this.rankId);
  }

  protected override readonly actions: Actions = {
    ...this.boardActions,
    ShopBtn: () => {
      if (allowsFeature(this, FEATURE.shops)) game.SenderService.C2S_OpenMysteriousShop();
    },
  };

  protected override closeRewards(): void {
    super.closeRewards();
    this.enterAloud(1);
  }
}
