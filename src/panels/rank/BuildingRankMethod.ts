import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { accented, entry, type FocusItem, helpEntry, spoken, text } from '../../core/words.ts';
import { escapeText } from '../../engine/index.ts';
import type { RankInfo, RankItem } from '../../managers/social/RankManager.ts';
import { rankShare } from '../../rules/buildings.ts';
import { BoardMethod, headOf } from './BoardMethod.ts';

const titleRow = (place: number) => game.JsonTool.findRow('RankTitle', game.SceneManager.getBuildingRankTitleId(place));
const titleOf = (place: number): string => text(titleRow(place)?.titleId ?? 0);
const emblemOf = (place: number): string => uiPicture(titleRow(place)?.iconId ?? 0);

/** A player's part of all scores, in percent. Only with `isExact` it may be 0. */
function percent({ score }: RankItem, { globalBuildingParams: all }: RankInfo, isExact = false): string {
  return (isExact && all && !score ? 0 : rankShare(score, all)).toFixed(2);
}

function aboutOf({ buildingId }: RankInfo) {
  const row = game.JsonTool.findRow('Building', buildingId);
  const words = (id = 0) => (id ? game.StringUtil.getString('TextBuilding', id) : '');
  const picture = game.JsonTool.findRow('ResourceBuilding', row?.imageId ?? 0);
  return { name: words(row?.nameId), about: words(row?.desId), picture: picture?.url ?? '' };
}

export class BuildingRankMethod extends BoardMethod {
  static initRankList(root: RootOf<'BuildingRank'>, info: RankInfo): void {
    const { name, about, picture } = aboutOf(info);
    BuildingRankMethod.initTopThreeUI(root, info.rankList, (line, place) => ({
      Identity: titleOf(place),
      Score: line ? text(Show.percent, percent(line, info, true)) : '',
    }));
    fill(root, {
      'Rank.Building.Name': name,
      'Rank.Building.Name_Bg.Building': picture,
      'Rank.Des.Label': about,
      'Rank.MyRank': BuildingRankMethod.placeText(info, accented),
      'Rank.Identity': text(Show.yourTitle, game.StringUtil.getColorText(titleOf(info.selfRank), '#a0573f')),
      'Rank.Identity.Logo': emblemOf(info.selfRank),
      'Rank.List_2': info.rankList.slice(3).map((line) => ({
        Place: String(line.rank),
        Head: headOf(line),
        Rank: titleOf(line.rank),
        Logo: emblemOf(line.rank),
        Name: escapeText(line.name),
        Score: text(Show.percent, percent(line, info)),
        data: line,
      })),
    });
  }

  static initRankUIByA11y(info: RankInfo): FocusItem[] {
    const { name, about } = aboutOf(info);
    return [
      entry('BuildingBtn', spoken(Say.boardOfBuilding) + name, spoken(Say.aboutIt) + about),
      entry('RankListButton', spoken(Say.allPlaces)),
      entry('MyRankButton', ...BuildingRankMethod.placeWords(info, spoken(Say.withTitle, titleOf(info.selfRank)))),
      entry('TipsBtn', spoken(Say.whatShareMeans)),
      helpEntry(),
    ];
  }

  static initRankListByA11y(info: RankInfo): FocusItem[] {
    return info.rankList.map((line) => {
      const share = spoken(Say.sharePercent, percent(line, info, true));
      return BuildingRankMethod.lineEntry(
        line,
        spoken(Say.placeWithShare, line.rank, escapeText(line.name), titleOf(line.rank), share),
      );
    });
  }
}
