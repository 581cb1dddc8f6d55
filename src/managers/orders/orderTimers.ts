import { game } from '../../core/game.ts';
import type { BountyTaskInfo } from '../../net/proto.gen.ts';
import { OrderState } from '../../rules/orders.ts';
import type { OrderSlot } from './orderRecords.ts';

/** The next order is asked for so many milliseconds early, to be there in time. */
const EARLY = 500;

/** After an answer that brought nothing new, the server is left in peace for a while. */
export const PAUSE = 1000;

const slotTimer = (index: number): string => `GoodsOrderTimer_${index}`;

/** Asks when the time has come, or at once when it has passed; after an answer, not before the pause is over. */
function askAt(name: string, time: number, pause: number, ask: () => void): void {
  const wait = Math.max(time - game.ServerTimeManager.serverTime - EARLY, pause);
  if (wait > 0) game.TimerManager.addTimeout(name, wait, ask);
  else ask();
}

export const stopSlotTimer = (index: number): void => game.TimerManager.removeTask(slotTimer(index));

/** Asks for the next order of a place when it is due. One that a friend has filled waits for the player. */
export function handleGoodsOrderTimer({ index, seqId, state, cdTime }: OrderSlot, pause = 0): void {
  stopSlotTimer(index);
  if (state === OrderState.Helped) return;
  askAt(slotTimer(index), cdTime, pause, () => game.SenderService.C2S_GetOrder({ index, seq_id: seqId }));
}

/** Asks for what takes the place of a bounty task, if anything does. */
export function handleBountyTaskTimer({ task_index, seq_id, refresh_time }: BountyTaskInfo, pause = 0): void {
  const name = `BountyTaskTimer_${task_index}`;
  game.TimerManager.removeTask(name);
  if (!refresh_time) return;
  askAt(name, refresh_time * 1000, pause, () => game.SenderService.C2S_RefreshBountyTask({ task_index, seq_id }));
}
