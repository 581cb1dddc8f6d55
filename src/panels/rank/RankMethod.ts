import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, helpEntry, rowEntry, spoken, stageName, text } from '../../core/words.ts';
import { escapeText } from '../../engine/index.ts';
import type { RankInfo, RankItem } from '../../managers/social/RankManager.ts';
import { HOME_CITY } from '../../rules/homes.ts';
import { BOARD } from '../../rules/ranks.ts';
import { type Region, regionName } from '../shared/regions.ts';
import { BoardMethod, dayEnd, headOf, timeTo } from './BoardMethod.ts';

export type Board = Tables['RankConf'];

export const boardOf = (id: number): Board | undefined => game.JsonTool.findRow('RankConf', id);

/** The board itself or its counterpart: one has all players, the other those of the player's city. */
export const boardFor = (
  { rankType, profession, cityParamId }: Board,
  isRegional: boolean | undefined,
): Board | undefined =>
  game.JsonTool.getExcelData('RankConf').find(
    (row) =>
      row.rankType === rankType &&
      row.profession === profession &&
      row.cityParamId === cityParamId &&
      row.regional === !!isRegional,
  );

const ownCity = (regions: readonly Region[]): string => regionName(regions, game.RoleManager.getCityId());

/** Only players of the home city have a district. */
const districtOf = ({ cityId, regionId }: RankItem, regions: readonly Region[]): string =>
  cityId === HOME_CITY ? regionName(regions, regionId) : '';

/** A player's result: the stage of a career, or a number. */
function reached({ careerLevel, score }: RankItem, board: Board | undefined): string | undefined {
  if (board?.rankType !== BOARD.career) return;
  const row = game.CareerManager.getCareerLvDataByLvAndId(careerLevel, board.profession);
  return row ? stageName(row.nameId) : String(score);
}

/** A name without a district below it stands in the middle of its line. */
function placeName(cell: CellOf<'Rank', 'Rank.List_2'>): void {
  const [name, district] = [cell.find('Name'), cell.find('Region')];
  name.y = district.visible ? district.y - name.height : (cell.height - name.height) / 2;
}

/** The heights of a score above a district, and of one alone. */
const [ONE, TWO] = [58, 90];

/** The sizes of what the first three have reached. */
const [NAME, NUMBER] = [24, 30];

export class RankMethod extends BoardMethod {
  static initTypeList(root: RootOf<'Rank'>, boards: readonly number[]): void {
    const list = root.find('List_1');
    list.array = boards.map((id, data) => {
      const board = boardOf(id);
      return { Tab: uiPicture(board?.iconId ?? 0), Name: text(board?.chartsnameId ?? 0), data };
    });
  }

  static initRankList(root: RootOf<'Rank'>, info: RankInfo, regions: readonly Region[]): void {
    root.find('Rank.List_2').render = placeName;
    const board = boardOf(info.id);
    const isRegional = !!board?.regional;
    const score = (line: RankItem) => game.StringUtil.formatNumber(line.score);
    const region = (line: RankItem) => (isRegional ? districtOf(line, regions) : '');
    RankMethod.initTopThreeUI(root, info.rankList, (line) => {
      if (!line) return { Score: '', Region: '' };
      const stage = reached(line, board);
      const Region = region(line);
      return {
        Score: { text: stage ?? score(line), fontSize: stage ? NAME : NUMBER, height: Region ? ONE : TWO },
        Region,
      };
    });
    const hasRewards = RankMethod.hasRewards(info.id);
    fill(root, {
      'Rank.MyRank': RankMethod.placeText(info),
      'Rank.List_2': info.rankList.slice(3).map((line) => ({
        Head: headOf(line),
        Name: escapeText(line.name),
        Rank: String(line.rank),
        Score: score(line),
        Region: { text: region(line), visible: isRegional },
        data: line,
      })),
      'Rank.Time': { visible: hasRewards },
      'Rank.RewardBtn': { visible: hasRewards },
      'SeverBg.Label': isRegional ? text(Show.boardOf, ownCity(regions)) : text(Show.boardOfAllTowns),
    });
    RankMethod.drawTime(root, dayEnd());
  }

  static initFirstListByA11y(boards: readonly number[]): FocusItem[] {
    const tabs = boards.map((id, index) =>
      rowEntry('Button_List_1', index, index, text(boardOf(id)?.chartsnameId ?? 0)),
    );
    return [...tabs, helpEntry()];
  }

  /** The words for the board's players: all, or those of a city. */
  static scopeWords(board: Board | undefined, regions: readonly Region[]): string {
    return board?.regional ? spoken(Say.boardOfCity, ownCity(regions)) : spoken(Say.boardOfAllTowns);
  }

  static initRankUIByA11y(info: RankInfo, regions: readonly Region[]): FocusItem[] {
    const board = boardOf(info.id);
    const rewards = [
      entry('TimeLabel', text(Show.closesIn) + timeTo(dayEnd())),
      entry('RewardBtn', spoken(Say.presentsByPlace)),
    ];
    return [
      entry('RankListButton', spoken(Say.allPlaces)),
      entry('MyRankButton', ...RankMethod.placeWords(info)),
      ...(board?.reward ? rewards : []),
      entry(
        'ChangeBtn',
        spoken(Say.youHearBoard) + RankMethod.scopeWords(board, regions),
        spoken(Say.tapToChangeBoard),
      ),
    ];
  }

  static initRankListByA11y(info: RankInfo, regions: readonly Region[]): FocusItem[] {
    const board = boardOf(info.id);
    return info.rankList.map((line) => {
      const stage = reached(line, board);
      const words = stage
        ? spoken(Say.placeWithStage, line.rank, escapeText(line.name), stage)
        : spoken(Say.placeWithScore, line.rank, escapeText(line.name), line.score);
      const district = districtOf(line, regions);
      return RankMethod.lineEntry(line, words, ...(district ? [district] : []));
    });
  }
}
