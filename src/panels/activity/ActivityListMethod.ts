import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { type FocusItem, spoken, text } from '../../core/words.ts';
import { FIRST_GIFT } from '../../rules/packs.ts';
import { type Activity, activities, hasOffer, Kind, lotteryEnd } from './activities.ts';

/** This many rows leave the town at the foot free. Between more of them scraps of its roofs would show. */
const ABOVE_TOWN = 7;

const inWords = (end: number): string =>
  game.Utilities.formatCountdownTwoUnits(end - game.ServerTimeManager.serverTime);

/** The time that the limited lotteries have left, if they end. */
export const timeCell = (end: number | undefined) => ({
  DescBg: { visible: end !== undefined },
  'DescBg.Label': end === undefined ? '' : inWords(end),
});

export class ActivityListMethod extends PanelMethod {
  /** There is one type of list, 0. */
  static initActivityData(type: number): Activity[] {
    return type === 0 ? activities() : [];
  }

  static initUI(root: RootOf<'ActivityList'>, entries: readonly Activity[]): void {
    fill(root, {
      Town: { visible: entries.length <= ABOVE_TOWN },
      'Main.List_1': entries.map(ActivityListMethod.handleMainUIList),
    });
  }

  static handleMainUIList(entry: Activity) {
    return {
      Name: text(entry.name ?? game.JsonTool.findRow('RechargeCfg', FIRST_GIFT)?.gamerechargenameId ?? 0),
      'Window.Icon': uiPicture(entry.banner),
      Lit: { visible: hasOffer(entry) },
      ...timeCell(entry.kind === Kind.LimitLottery ? lotteryEnd() : undefined),
      index: entry.kind,
      data: entry,
    };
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
    return end === undefined ? spoken(words) : [spoken(words), spoken(Say.timeLeft, inWords(end))].join(',');
  }
}
