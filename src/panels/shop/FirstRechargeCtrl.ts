import { game } from '../../core/game.ts';
import { FIRST_GIFT } from '../../rules/packs.ts';
import { type Actions, type Hearing, numbered, Panel } from '../Panel.ts';
import { details, FirstRechargeMethod } from './FirstRechargeMethod.ts';

/** A gift that can be bought once. */
export class FirstRechargeCtrl extends Panel<'FirstRecharge'> {
  protected override readonly foundIn = { RewardBox: 'ConfirmButton' };

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    if (game.ShopManager.getIsFirstBuyGift()) return this.back();
    FirstRechargeMethod.initUI(this.panel);
    this.enterAloud(1);
  }

  protected override readonly levels = [() => FirstRechargeMethod.initFirstListByA11y()];

  protected override readonly answers: Hearing = {
    /** The gift was bought, so the panel closes after the look at the reward. */
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this, 2),
  };

  protected override readonly actions: Actions = {
    ConfirmButton: () => game.RechargeManager.createRechargeOrderUnify(FIRST_GIFT),
    ...numbered('ButtonGood_', 3, (place) => this.showThing(details()[place - 1]), 1),
    Bg: () => this.back(),
    CloseLabel: () => this.back(),
  };
}
