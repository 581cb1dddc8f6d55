import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod, snug } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { portrait } from '../../core/uiPicture.ts';
import { type FocusItem, nameOf, rowEntry, spoken, text } from '../../core/words.ts';
import type { VisitTaskInfo } from '../../managers/tasks/TaskManager.ts';
import { favourHearts, favourWords } from '../shared/favour.ts';

const personOf = ({ table }: VisitTaskInfo) => table && game.JsonTool.getExcelData('Profile', table.profileId);

/** The favour of a visitor; undefined for visitors who never order anything. */
function favourOf({ table }: VisitTaskInfo): number | undefined {
  if (!table?.mainBodyId) return;
  return game.OrderManager.getOrderNpcListData().find(({ npcId }) => npcId === table.mainBodyId)?.favorCount ?? 0;
}

function score(visit: VisitTaskInfo, favour: number): string {
  const most = game.JsonTool.getExcelData('OrderMainBodyCfg', visit.table?.mainBodyId ?? 0)?.favorabilityMax ?? 0;
  return text(Show.labelled, text(Show.favour), favourWords(favour, most));
}

export class VisitTaskListMethod extends PanelMethod {
  static initUI(root: RootOf<'VisitTaskList'>, visits: readonly VisitTaskInfo[]): void {
    fill(root, {
      'Main.List_1': visits.map((visit) => {
        const person = personOf(visit);
        const favour = favourOf(visit);
        return {
          Head: portrait(person?.picId),
          Name: nameOf(person),
          Score: favour === undefined ? '' : score(visit, favour),
          List_Heart: favour === undefined ? [] : favourHearts(favour),
          data: visit.positionId,
        };
      }),
    });
    snug(root.find('Main'), 'List_1');
  }

  static initFirstListByA11y(visits: readonly VisitTaskInfo[]): FocusItem[] {
    return visits.map((visit, index) => {
      const favour = favourOf(visit);
      const known = favour === undefined ? [] : [spoken(Say.favour, favour)];
      return rowEntry('Button_List_1', index, visit.positionId, nameOf(personOf(visit)), ...known);
    });
  }
}
