import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { PanelControl } from '../../core/PanelControl.ts';
import type { Node } from '../../engine/index.ts';
import type { RewardInfo } from '../../net/proto.gen.ts';
import { isWithin } from '../shared/isWithin.ts';
import { recordOf } from '../shared/recordOf.ts';
import { RewardDialogMethod } from './RewardDialogMethod.ts';

/** Shows what was won. Any tap leads back, except on a thing, which shows its details. */
export class RewardDialogCtrl extends PanelControl {
  #reward: RewardInfo = { reward_currency: [], reward_item: [], reward_sub_attributes: [] };

  /** Coming back from the details brings no reward: it is still the same. */
  override onOpen(openArgs?: readonly [RewardInfo]): void {
    super.onOpen(openArgs);
    if (openArgs?.length) [this.#reward] = openArgs;
    RewardDialogMethod.initUI(this.panel, this.#reward);
    this.curButtonList = RewardDialogMethod.initFirstListByA11y(this.#reward);
    this.firstTTS();
  }

  override onClick(target: { name: string }, extra?: object): void {
    if (target.name === 'Button_List_1') this.openOver('Dialog', [5, [recordOf(target, extra)]]);
    else game.PanelManager.closePanelAndOpenParent(this);
  }

  override oneSwipeEvent(direction: Direction, speak = true): void {
    if (direction === Direction.Up) super.oneSwipeEvent(direction, speak);
    else this.refuseSwipe();
  }

  override oneTouchEvent(node: Node): void {
    super.oneTouchEvent(node);
    if (isWithin(node, 'RewardBox')) this.focusFound(node, 'ConfirmButton');
  }
}
