import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { buildingName, colored, nameFor, nameOf, spoken, text } from '../../core/words.ts';
import { type Animator, tweens } from '../../engine/index.ts';
import { entriesOf } from '../../managers/items/prices.ts';
import { due } from '../../managers/redpoints/news.ts';
import type { MainTaskInfo } from '../../managers/role/RoleManager.ts';

import { CONDITION } from '../../rules/conditions.ts';
import { GOAL } from '../../rules/goals.ts';
import { refuseForNow } from '../shared/waiting.ts';
import type { MainUICtrl } from './MainUICtrl.ts';
import { findPlace, pointAt } from './pointing.ts';

type Task = Tables['MainTaskCfg'];

/** Names the thing of a task's value. `count` is the wanted amount. */
type Name = (id: number, count: number) => string;

const product: Name = (id, count) => {
  const row = game.JsonTool.getExcelData('ProductsCostCfg', id);
  return nameFor(count, row && game.JsonTool.getExcelData('ItemCfg', row.itemId));
};
const card: Name = (id) => nameOf(game.JsonTool.getExcelData('Card', id));
const story: Name = (id) => nameOf(game.JsonTool.getExcelData('PlotTaskCfg', id));

/** Values that are said by name, by the type of the task. */
const names: Readonly<Record<number, { readonly [K in 'param1' | 'param2' | 'param3']?: Name }>> = {
  [GOAL.buildingLevel]: { param2: buildingName },
  [GOAL.story]: { param1: story },
  [GOAL.card]: { param1: card },
  [GOAL.cardLevel]: { param2: card },
  [GOAL.product]: { param2: buildingName, param3: product },
  [GOAL.cardStar]: { param2: card },
  [GOAL.lookAtBuilding]: { param2: buildingName },
  [GOAL.staffedLines]: { param3: buildingName },
};

/** The values for the words of a task: the progress, and the things that it is about. */
function taskValues(task: Task, progress: number | string): (number | string)[] {
  const values = (['param1', 'param2', 'param3'] as const).map(
    (param) => names[task.taskType]?.[param]?.(task[param], task.param1) ?? task[param],
  );
  return [progress, ...values];
}

function goalWords(task: Task, progress: number): string {
  // For a task that asks for things, only those are said.
  if (task.taskType !== GOAL.handOver) return spoken(task.ttsDes, ...taskValues(task, progress));
  const things = entriesOf(task);
  return things.length ? spoken(task.ttsDes, game.ItemManager.getListTTSByItemList(things)) : '';
}

export function initMainTaskTTS(task: MainTaskInfo | null): string {
  if (!task?.MainTaskCfgData) return spoken(Say.mainTask);
  if (task.finishFlag) return [spoken(Say.mainTask), spoken(Say.allTasksDone)].join(',');
  const state = game.TaskManager.isMainTaskFinish()
    ? [spoken(Say.done), spoken(Say.tapToCollectReward)]
    : [spoken(Say.mainTaskNotDone)];
  return [spoken(Say.mainTask), goalWords(task.MainTaskCfgData, task.currval), ...state].filter(Boolean).join(',');
}

/** The words that lead players by ear to the main task; none for those who know the way, unless a reward waits there. */
export function leadToTask(): string {
  const task = game.RoleManager.getMainTaskInfo();
  if (!task || task.finishFlag || game.RookieManager.isRookie()) return '';
  if (game.TaskManager.isMainTaskFinish()) return spoken(Say.taskDoneSwipeLeft);
  return task.MainTaskCfgData?.isTips ? spoken(Say.swipeToMainTask) : '';
}

// ---- the box on the screen ----

/** The timed tasks of the box, in milliseconds: the chest shakes, and the hand shows for a while. */
const SHAKE = { task: 'MainTask_CanReceive', every: 2000, time: 1000 };
const HAND = { task: 'MainTask_HandTips', every: 33_000, stop: 'MainTask_HandTips_Stop', time: 3000 };

const DONE = '#597f39';
const OPEN = '#4e3715';

export function stopTaskTimers(): void {
  for (const task of [SHAKE.task, HAND.task, HAND.stop]) game.TimerManager.removeTask(task);
}

function showHand(hand: Animator, show: boolean): void {
  hand.visible = show;
  if (show) hand.play('Cursor_Hand_Loop');
  else hand.stop();
}

function point(hand: Animator): void {
  game.TimerManager.addInterval(HAND.task, HAND.every, () => {
    showHand(hand, true);
    game.TimerManager.removeTask(HAND.stop);
    game.TimerManager.addTimeout(HAND.stop, HAND.time, () => showHand(hand, false));
  });
}

export function initMainTaskUI(root: RootOf<'MainUI'>): void {
  const task = game.RoleManager.getMainTaskInfo();
  if (!task) return;
  const box = root.find('BottomUI.TaskBox');
  const chest = box.find('Image');
  const hand = box.find('Cursor_Hand');
  stopTaskTimers();
  tweens.stop(chest);
  showHand(hand, false);
  if (task.finishFlag)
    return fill(box, { Image: uiPicture(Picture.fullChest), Label: { text: text(Show.allTasksDone), color: OPEN } });
  const row = task.MainTaskCfgData;
  if (!row) return;

  const isDone = game.TaskManager.isMainTaskFinish();
  const progress = isDone ? task.currval : colored(task.currval, false);
  const words = text(row.des, ...taskValues(row, progress));
  fill(box, {
    Image: uiPicture(isDone ? Picture.fullChest : Picture.chest),
    Label: { text: words, color: isDone ? DONE : OPEN },
  });
  if (GlobalConfig.EnableLowPerformance) return;
  if (isDone) game.TimerManager.addInterval(SHAKE.task, SHAKE.every, () => tweens.shake(chest, 5, SHAKE.time));
  if (row.isTips && !game.RookieManager.isRookie()) point(hand);
}

// ---- a tap on it ----

/** The ways to the breakthrough and to the contribution for it: their words, and their places in "JumpPosition". */
const BREAKTHROUGH = { errortextId: Show.breakThroughToRise, errorttsId: Say.breakThroughToRise, guideId: 9004 };
const CONTRIBUTION = {
  errortextId: Show.breakthroughNeedsContribution,
  errorttsId: Say.breakthroughNeedsContribution,
  guideId: 1004,
};

/** Whether the player has to rise for a task, or for the house that it asks for. */
function asksForLevel({ taskType, param2: house }: Task): boolean {
  if (taskType !== GOAL.buildingLevel) return taskType === GOAL.level;
  const { JsonTool, RoleManager, SceneManager } = game;
  const { level = 0 } = SceneManager.getBuildingDataById(house) ?? {};
  const row = SceneManager.getBuildingLevelTable(house, level) ?? JsonTool.findRow('Building', house);
  return !!RoleManager.checkCondition(row, { type: CONDITION.level });
}

/** At the highest level of a stage no experience helps a task that asks for a level, only the breakthrough. */
export const needsBreakthrough = (task: Task): boolean =>
  game.RoleManager.getBigLevelCondition().some(({ type, state }) => type === CONDITION.level && state) &&
  asksForLevel(task);

/** The words and the place that help with a task. */
function hintFor(task: Task) {
  if (!needsBreakthrough(task)) return task;
  return due('nextStage') ? BREAKTHROUGH : CONTRIBUTION;
}

/** Tells what is missing, and where it can be done. A hand points there; in play by ear it gets the focus. */
function help(main: MainUICtrl, progress: number, task: Task): void {
  const { errortextId, errorttsId, guideId } = hintFor(task);
  const place = findPlace(main, guideId);
  // From here on another hand leads.
  showHand(main.panel.find('BottomUI.TaskBox.Cursor_Hand'), false);
  const missing = task.param1 - progress;
  const values = taskValues({ ...task, param1: missing }, missing);
  const shown = text(errortextId, ...values);
  const said = spoken(errorttsId, ...values);
  if (!place) return main.refuse(shown, said);
  const isNamed = shown.startsWith(place.label);
  main.refuse(
    isNamed ? shown : text(Show.placeAndHint, place.label, shown),
    [said, spoken(Say.tapAgainFor, place.name)].join(','),
  );
  if (game.AccessHandler.isAccessibility) main.goTo(place.way);
  pointAt(main, place);
  game.RookieManager.setJumpId(guideId);
}

/** Finishes the main task, or helps with its missing part. */
export function pressTask(main: MainUICtrl): void {
  const task = game.RoleManager.getMainTaskInfo();
  const row = task?.MainTaskCfgData;
  if (task?.finishFlag) return main.refuse(text(Show.allTasksDone), spoken(Say.allTasksDone));
  if (!task || !row) return main.refuse('');
  if (!game.TaskManager.isMainTaskFinish()) return help(main, task.currval, row);
  // The story that ends the task may have just been told, and the server still has to answer.
  if (game.WebSocketManager.awaits('C2S_FinishMainTask')) return refuseForNow(main);
  main.clickAudio = 0;
  const callback = () => game.SenderService.C2S_FinishMainTask();
  if (row.endPlotId) main.open('PlotDialog', { dialogId: row.endPlotId, callback });
  else callback();
}
