import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { portrait } from '../../core/uiPicture.ts';
import { type FocusItem, nameOf, rowEntry, spoken, text } from '../../core/words.ts';
import { GOAL } from '../../rules/goals.ts';
import { wantedLines, wantedState, wantedWords } from '../shared/wanted.ts';

export type StoryTask = Tables['PlotTaskCfg'];

const portraitOf = ({ profileId }: StoryTask): string =>
  portrait(game.JsonTool.getExcelData('Profile', profileId)?.picId);

const personOf = ({ param: [id = 0] }: StoryTask): string => nameOf(game.JsonTool.getExcelData('Profile', id));

const descriptionOf = ({ des }: StoryTask): string => game.StringUtil.getString('TextItem', des);

export class TaskListMethod extends PanelMethod {
  static initUI(root: RootOf<'TaskList'>, tasks: readonly StoryTask[], selected?: number): void {
    fill(root, {
      'Bg.List_Task': tasks.map((task, index) => ({
        Head: portraitOf(task),
        Content: nameOf(task),
        Select: { visible: index === selected },
        data: task.id,
      })),
    });
  }

  static initDetailUI(root: RootOf<'TaskList'>, task: StoryTask): void {
    fill(root, {
      'Bg.Person': portraitOf(task),
      'Bg.Title_2': nameOf(task),
      'Bg.content': descriptionOf(task),
      'Bg.Bg_3.content': task.taskType === GOAL.handOver ? wantedLines(task) : text(Show.chatWith, personOf(task)),
    });
  }

  static initFirstListByA11y(tasks: readonly StoryTask[]): FocusItem[] {
    return tasks.map((task, index) => {
      const isTalk = task.taskType !== GOAL.handOver;
      const goal = isTalk ? spoken(Say.chatWith, personOf(task)) : spoken(Say.pleaseBring, wantedWords(task));
      const state = isTalk ? [] : [wantedState(task)];
      return rowEntry(
        'SureButton',
        index,
        task.id,
        nameOf(task),
        goal,
        ...state,
        descriptionOf(task),
        spoken(Say.tapToGoThere),
      );
    });
  }
}
