import { game } from '../../core/game.ts';
import type { BountyTaskInfo } from '../../net/proto.gen.ts';
import { OrderState } from '../../rules/orders.ts';
import type { OrderSlot } from './orderRecords.ts';

/** The request for the next order goes out this many milliseconds early, so that the order is there in time. */
const EARLY = 500;

/** After an answer that brought nothing new, the next request waits this long. */
export const PAUSE = 1000;

const slotTimer = (index: number): string => `GoodsOrderTimer_${index}`;

/** Sends a request at a time, or at once when it has passed. After an answer, it waits at least for the pause. */
function askAt(name: string, time: number, pause: number, ask: () => void): void {
  const wait = Math.max(time - game.ServerTimeManager.serverTime - EARLY, pause);
  if (wait > 0) game.TimerManager.addTimeout(name, wait, ask);
  else ask();
}

export const stopSlotTimer = (index: number): void => game.TimerManager.removeTask(slotTimer(index));

/** The next order of its place is requested already. An order that a friend has filled stays for the player. */
export const isLeaving = ({ state, cdTime }: OrderSlot): boolean =>
  state !== OrderState.Helped && cdTime - game.ServerTimeManager.serverTime <= EARLY;

/** Requests the next order of a place when it is due. */
export function handleGoodsOrderTimer({ index, seqId, state, cdTime }: OrderSlot, pause = 0): void {
  stopSlotTimer(index);
  if (state === OrderState.Helped) return;
  askAt(slotTimer(index), cdTime, pause, () => game.SenderService.C2S_GetOrder({ index, seq_id: seqId }));
}

/** Requests the successor of a bounty task, if there will be one. */
export function handleBountyTaskTimer({ task_index, seq_id, refresh_time }: BountyTaskInfo, pause = 0): void {
  const name = `BountyTaskTimer_${task_index}`;
  game.TimerManager.removeTask(name);
  if (!refresh_time) return;
  askAt(name, refresh_time * 1000, pause, () => game.SenderService.C2S_RefreshBountyTask({ task_index, seq_id }));
}
