import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { entry, type FocusItem, helpEntry, spoken, text } from '../../core/words.ts';
import { escapeText } from '../../engine/index.ts';
import type { RankInfo } from '../../managers/social/RankManager.ts';
import { STARS, weeklyBoard } from '../../rules/ranks.ts';
import { artOf } from '../shared/thing.ts';
import { BoardMethod, dayEnd, headOf, timeTo } from './BoardMethod.ts';

export function endOf(id: number): number {
  const board = game.JsonTool.findRow('RankConf', id);
  return board?.startTime ? board.endTime * 1000 : dayEnd();
}

export class BountyRankMethod extends BoardMethod {
  /** The board of this week, if there is one. */
  static getRankData(): Tables['RankConf'] | undefined {
    const { JsonTool, RoleManager, ServerTimeManager } = game;
    return weeklyBoard(JsonTool.getExcelData('RankConf'), RoleManager.getServerId(), ServerTimeManager.serverTime);
  }

  static initRankList(root: RootOf<'BountyRank'>, info: RankInfo): void {
    const star = artOf({ table: game.JsonTool.findRow('CurrencyCfg', STARS) }).Icon;
    const amount = (score: number) =>
      `<img src='${star}' width='32' height='37'/> ${game.StringUtil.formatNumber(score)}`;
    const hasRewards = BountyRankMethod.hasRewards(info.id);
    BountyRankMethod.initTopThreeUI(root, info.rankList, (line) => ({ Score: line ? amount(line.score) : '' }));
    fill(root, {
      'Rank.MyRank': BountyRankMethod.placeText(info),
      'Rank.Gain': text(Show.bountyStarsCollected) + amount(info.selfScore),
      'Rank.List_2': info.rankList.slice(3).map((line) => ({
        Head: headOf(line),
        Name: escapeText(line.name),
        Rank: String(line.rank),
        Score: amount(line.score),
        data: line,
      })),
      'Rank.Time': { visible: hasRewards },
      RewardBtn: { visible: hasRewards },
    });
    BountyRankMethod.drawTime(root, endOf(info.id));
  }

  static initRankUIByA11y(info: RankInfo): FocusItem[] {
    return [
      entry('RankListButton', spoken(Say.allPlaces)),
      entry('MyRankButton', ...BountyRankMethod.placeWords(info), spoken(Say.bountyStarsCollected, info.selfScore)),
      entry('TimeLabel', text(Show.closesIn) + timeTo(endOf(info.id))),
      entry('RewardBtn', spoken(Say.presentsByPlace)),
      entry('ShopBtn', spoken(Say.shop)),
      helpEntry(),
    ];
  }

  static initRankListByA11y({ rankList }: RankInfo): FocusItem[] {
    return rankList.map((line) =>
      BountyRankMethod.lineEntry(line, spoken(Say.placeWithScore, line.rank, escapeText(line.name), line.score)),
    );
  }
}
