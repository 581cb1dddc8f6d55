import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, nothing, PanelMethod } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import { entry, type FocusItem, helpEntry, rowEntry, spoken, text } from '../../core/words.ts';
import { escapeText } from '../../engine/index.ts';
import type { HonorRankInfo } from '../../managers/social/RankManager.ts';
import { CRAFT } from '../../rules/careers.ts';
import { HOME_CITY } from '../../rules/homes.ts';
import { BOARD, WORSHIPS } from '../../rules/ranks.ts';
import { type Region, regionName } from '../shared/regions.ts';
import { headOf } from './BoardMethod.ts';
import { boardOf } from './RankMethod.ts';

/** The distance between a city and its district. */
const GAP = 8;

export const worshipsLeft = (): number => Math.max(0, WORSHIPS - game.RankManager.getTotalWorshipNum());

export const isWorshipped = ({ rankId }: HonorRankInfo): boolean => game.RankManager.getWorshipNum(rankId) > 0;

/** What the leader of each board holds, who may lead several. */
const held: Readonly<Record<number, string>> = {
  [BOARD.experience]: 'map',
  [BOARD.score]: 'trophy',
  [CRAFT.sugar]: 'sugar_dragon',
  [CRAFT.dough]: 'dough_panda',
};

function heldBy({ rankId }: HonorRankInfo): string {
  const board = boardOf(rankId);
  return `resources/image/item/${held[board?.profession || board?.rankType || 0]}.png`;
}

const titleOf = ({ rankId }: HonorRankInfo): string => text(boardOf(rankId)?.honornameId ?? 0);

/** The city of a board, if it has one; for the home city also the district. */
function homeOf({ rankId, cityId, regionId }: HonorRankInfo, regions: readonly Region[]) {
  if (!boardOf(rankId)?.regional) return { City: '', Region: '' };
  const isHome = cityId === HOME_CITY;
  return {
    City: regionName(regions, cityId),
    Region: isHome ? regionName(game.JsonTool.getExcelData('RegionCityCfg'), regionId) : '',
  };
}

/** A name without a city stands in the middle, and so does a city without a district. */
function centre(cell: CellOf<'HonorRank', 'Honor.List_1'>): void {
  const [city, district] = [cell.find('City'), cell.find('Region')];
  fill(cell, { Name: { valign: city.text ? 'top' : 'middle' } });
  const end = district.text ? district.x - GAP : district.x + district.width;
  city.fill({ width: end - city.x, align: district.text ? 'right' : 'center' });
}

export class HonorRankMethod extends PanelMethod {
  static initRankList(root: RootOf<'HonorRank'>, regions: readonly Region[]): void {
    const leaders = game.RankManager.getHonorRankList();
    const list = root.find('Honor.List_1');
    list.render = centre;
    list.array = leaders.map((leader, i) => ({
      First: { visible: !i },
      Title: titleOf(leader),
      Level: String(leader.level),
      Name: escapeText(leader.name),
      // Neighbours look at each other.
      Image: { skin: headOf(leader), scale: { x: i % 2 ? -1 : 1, y: 1 } },
      Held: heldBy(leader),
      ...homeOf(leader, regions),
      Button_List_Worship: { gray: isWorshipped(leader) },
      data: leader,
    }));
    fill(root, {
      ...nothing('Honor.ShowText', leaders.length ? '' : text(Show.noFirstPlaces)),
      'Honor.Count': text(Show.praisesLeft, worshipsLeft(), WORSHIPS),
    });
  }

  static initRankListByA11y(): FocusItem[] {
    const leaders = game.RankManager.getHonorRankList().map((leader, index) =>
      rowEntry('Button_List_1', index, leader, spoken(Say.leaderTitle, titleOf(leader))),
    );
    return [...leaders, helpEntry()];
  }

  static initRankUIByA11y(leader: HonorRankInfo): FocusItem[] {
    const board = boardOf(leader.rankId);
    const who = spoken(Say.leaderAndResult, titleOf(leader), escapeText(leader.name), text(board?.chartsnameId ?? 0));
    const reached = board?.rankType === BOARD.career ? leader.careerLevel : leader.score;
    return [
      { ...entry('OpenRoleInfoButton', who, reached, spoken(Say.tapForTheirCard)), data: leader },
      {
        ...entry('Button_List_Worship', spoken(Say.praiseThem), spoken(Say.praisesLeft, worshipsLeft())),
        data: leader,
      },
    ];
  }
}
