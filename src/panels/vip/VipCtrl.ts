import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { refuseStep } from './steps.ts';
import { type Level, levelState, levels, VipMethod } from './VipMethod.ts';

/** The rewards of the VIP levels. The server has no request for them yet, so they can't be collected. */
export class VipCtrl extends Panel<'Vip'> {
  protected override readonly help = 2029;
  protected override readonly found = { LevelBtn4A11y: 'Button_List_2' };
  protected override readonly follows = { Button_List_2: 'List_2' };

  protected override readonly levels = [() => VipMethod.initLevelsByA11y()];

  override rehearse(): void {
    VipMethod.initUI(this.panel);
  }

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    VipMethod.initUI(this.panel);
    const next = game.JsonTool.getExcelData('RoleVip')[game.VipManager.getVipFirstIndex()];
    // The first entry says the player's own level.
    this.enterAloud(1, levels().findIndex(({ level }) => level === next?.level) + 1);
    game.Utilities.checkGameIntro(this, this.help);
  }

  protected override readonly answers: Hearing = {
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  protected override readonly actions: Actions = {
    Button_List_1: this.showThing,
    Button_List_2: (row: Level) =>
      refuseStep(this, levelState(row), { shown: Show.guestRankTooLow, said: Say.guestRankTooLow }),
  };
}
