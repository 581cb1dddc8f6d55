import { game } from '../../core/game.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { type FocusItem, spoken, text } from '../../core/words.ts';
import type { List, Node } from '../../engine/index.ts';
import { type Activity, activities, Kind, lotteryEnd } from './activities.ts';

const inWords = (end: number): string =>
  game.Utilities.formatCountdownTwoUnits(end - game.ServerTimeManager.serverTime);

export class ActivityListMethod extends PanelMethod {
  /** There is one type of list, 0. */
  static initActivityData(type: number): Activity[] {
    return type === 0 ? activities() : [];
  }

  static initUI(root: Node, entries: readonly Activity[]): void {
    const list = root.find('Main.List_1') as List;
    list.render = ActivityListMethod.handleMainUIList;
    list.array = entries.map((entry) => ({
      Name: text(entry.name),
      picture: uiPicture(entry.banner),
      index: entry.kind,
      data: entry,
    }));
  }

  static handleMainUIList(cell: Node): void {
    const { picture, index } = cell.dataSource;
    fill(cell, { 'Window.Icon': picture });
    ActivityListMethod.drawTimeLeft(cell, index === Kind.LimitLottery ? lotteryEnd() : undefined);
  }

  /** Shows the time that the limited lotteries have left, if they end. */
  static drawTimeLeft(cell: Node, end: number | undefined): void {
    fill(cell, { DescBg: { visible: end !== undefined }, 'DescBg.Label': end === undefined ? '' : inWords(end) });
  }

  static initMainUIByA11y(entries: readonly Activity[]): FocusItem[] {
    return entries.map((entry) => ({
      TTS: ActivityListMethod.updateButtonTTS(entry),
      gameObj: { name: 'Button_List_1', index: entry.kind, activeId: entry.activeId },
      data: entry,
    }));
  }

  static updateButtonTTS({ kind, spoken: words }: Activity): string {
    const end = kind === Kind.LimitLottery ? lotteryEnd() : undefined;
    return end === undefined ? spoken(words) : [spoken(words), spoken(10937, inWords(end))].join(',');
  }
}
