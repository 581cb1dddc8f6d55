import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { spoken, text } from '../../core/words.ts';
import type { MainUICtrl } from './MainUICtrl.ts';
import { missingValues } from './mainTask.ts';
import { findPlace, pointAt } from './pointing.ts';

/** Tells what is missing, and where it can be done. A hand points there; in play by ear it gets the focus. */
function help(main: MainUICtrl, progress: number, task: Tables['MainTaskCfg']): void {
  const place = findPlace(main, task.guideId);
  const missing = missingValues(task, progress);
  const shown = text(task.errortextId, ...missing);
  const said = spoken(task.errorttsId, ...missing);
  if (!place) return main.refuse(shown, said);
  main.refuse(text(82902, place.label, shown), [said, spoken(82902, place.name)].join(','));
  if (game.AccessHandler.isAccessibility) main.goTo(place.way);
  pointAt(main, place);
  game.RookieManager.setJumpId(task.guideId);
}

/** Finishes the main task, or helps with its missing part. */
export function pressTask(main: MainUICtrl): void {
  const task = game.RoleManager.getMainTaskInfo();
  const row = task?.MainTaskCfgData;
  if (task?.finishFlag) return main.refuse(text(10485), spoken(10574));
  if (!task || !row) return main.refuse('');
  if (!game.TaskManager.isMainTaskFinish()) return help(main, task.currval, row);
  main.clickAudio = 0;
  const callback = () => game.SenderService.C2S_FinishMainTask();
  if (row.endPlotId) main.open('PlotDialog', { dialogId: row.endPlotId, callback });
  else callback();
}
