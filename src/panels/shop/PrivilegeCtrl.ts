import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';
import { GOAL } from '../../rules/goals.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { type Card, PrivilegeMethod } from './PrivilegeMethod.ts';

/** Cards for money, with a daily gift and many advantages. */
export class PrivilegeCtrl extends Panel<'Privilege'> {
  protected override readonly found = { Button_Buy_Touch: 'Button_Buy' };

  protected override readonly isTimed = true;
  protected override readonly levels = [() => PrivilegeMethod.initCardsByA11y()];

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    this.#draw();
    this.everySecond(() => PrivilegeMethod.drawTimes(this.panel));
    this.speakCurTTS();
    const { currTaskId: task_id = 0, MainTaskCfgData: task } = game.RoleManager.getMainTaskInfo() ?? {};
    if (task?.taskType === GOAL.lookAtPrivileges) game.SenderService.C2S_MainTaskView({ task_id });
  }

  #draw(): void {
    PrivilegeMethod.initUI(this.panel);
    this.enter(1);
  }

  protected override readonly answers: Hearing = {
    S2C_RechargeRecord: () => {
      game.Utilities.showLoading(false);
      this.#draw();
      const isWaiting = game.ActivityManager.getPrivilegeReceiveList().length > 0;
      if (isWaiting) game.PanelManager.openPanel('PrivilegeDaily', [true], this);
    },
    /** A card that was only extended opens nothing new. */
    S2C_PushRecharge: () => game.TTSManager.publicTTS(Say.youBoughtIt),
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  protected override readonly actions: Actions = {
    Button_Buy: ({ rechargeId }: Card) => game.RechargeManager.createRechargeOrderUnify(rechargeId),
  };
}
