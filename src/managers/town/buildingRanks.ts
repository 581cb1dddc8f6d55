import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { rankBoard } from '../../rules/buildings.ts';

/** The board on which a kind of building has its place; most have none. */
export const getBuildingRankData = (buildingId: number): Tables['RankConf'] | undefined =>
  rankBoard(game.JsonTool.getExcelData('RankConf'), buildingId, game.RoleManager.getServerId());

/** The title that goes with a place on such a board, a row of "RankTitle"; without a place it is the last one. */
export function getBuildingRankTitleId(place: number): number {
  const titles = game.JsonTool.getExcelData('RankTitle');
  const holds = ({ range: [first = 0, last = 0] }: Tables['RankTitle']) =>
    place >= first && (last === -1 || place <= last);
  return (place > 0 ? titles.find(holds) : titles.at(-1))?.id ?? 0;
}
