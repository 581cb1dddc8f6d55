import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { game } from '../../core/game.ts';
import { fill } from '../../core/PanelMethod.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { text } from '../../core/words.ts';
import { type Animator, type Node, tweens } from '../../engine/index.ts';
import { taskValues } from './mainTask.ts';

/** The timed tasks of the box, in milliseconds: the chest shakes, and the hand shows for a while. */
const SHAKE = { task: 'MainTask_CanReceive', every: 2000, time: 1000 };
const HAND = { task: 'MainTask_HandTips', every: 33_000, stop: 'MainTask_HandTips_Stop', time: 3000 };

/** Pictures of the chest. */
const CLOSED = 10091;
const FULL = 10092;

const DONE = '#597f39';
const OPEN = '#4e3715';
const PROGRESS = '#de4f2e';

export function stopTaskTimers(): void {
  for (const task of [SHAKE.task, HAND.task, HAND.stop]) game.TimerManager.removeTask(task);
}

function showHand(hand: Animator, show: boolean): void {
  hand.visible = show;
  if (show) hand.play('Cursor_Hand_Loop');
  else hand.stop();
}

/** Lets the hand point at the box from time to time. */
function point(hand: Animator): void {
  game.TimerManager.addInterval(HAND.task, HAND.every, () => {
    showHand(hand, true);
    game.TimerManager.removeTask(HAND.stop);
    game.TimerManager.addTimeout(HAND.stop, HAND.time, () => showHand(hand, false));
  });
}

export function initMainTaskUI(root: Node): void {
  const task = game.RoleManager.getMainTaskInfo();
  if (!task) return;
  const box = root.find('BottomUI.TaskBox') as Node;
  const chest = box.find('Image') as Node;
  const hand = box.find('Cursor_Hand') as Animator;
  stopTaskTimers();
  tweens.stop(chest);
  showHand(hand, false);
  if (task.finishFlag) return fill(box, { Image: uiPicture(FULL), Label: { text: text(10485), color: OPEN } });
  const row = task.MainTaskCfgData;
  if (!row) return;

  const isDone = game.TaskManager.isMainTaskFinish();
  const progress = isDone ? task.currval : game.StringUtil.getColorText(String(task.currval), PROGRESS);
  const words = text(row.des, ...taskValues(row, progress));
  fill(box, { Image: uiPicture(isDone ? FULL : CLOSED), Label: { text: words, color: isDone ? DONE : OPEN } });
  if (GlobalConfig.EnableLowPerformance) return;
  if (isDone) game.TimerManager.addInterval(SHAKE.task, SHAKE.every, () => tweens.shake(chest, 5, SHAKE.time));
  if (row.isTips && !game.RookieManager.isRookie()) point(hand);
}
