import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { ServerVipMethod, serverTierState, type Tier } from './ServerVipMethod.ts';
import { refuseStep } from './steps.ts';

/** The rewards for the progress of all players of a server. */
export class ServerVipCtrl extends Panel<'ServerVip'> {
  protected override readonly help = 2025;
  protected override readonly found = { RewardBtn: 'ServerVipBtn', LevelBtn4A11y: 'Button_List_2' };

  protected override readonly levels = [ServerVipMethod.initMainByA11y, ServerVipMethod.initTiersByA11y];

  override rehearse(): void {
    ServerVipMethod.initUI(this.panel);
  }

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    ServerVipMethod.initUI(this.panel);
    if (!this.isBack) ServerVipMethod.scroll(this.panel);
    this.enter(1);
    const [tier] = ServerVipMethod.initTiersByA11y();
    this.firstTTS([this.getTTS(), tier?.TTS].join(','));
    game.Utilities.checkGameIntro(this, this.help);
  }

  protected override readonly answers: Hearing = {
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this, 2),
  };

  protected override readonly actions: Actions = {
    ServerVipBtn: () => {
      ServerVipMethod.scroll(this.panel);
      this.enterAloud(2);
    },
    Button_List_1: this.showThing,
    Button_List_2: (tier: Tier) =>
      refuseStep(this, serverTierState(tier), { shown: Show.townStepNotReached, said: Say.townStepNotReached }),
  };
}
