import { game } from '../../core/game.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import type { CardRecord } from '../cards/CardManager.ts';
import type { CareerInfo } from '../careers/CareerManager.ts';
import type { Place } from './dots.ts';
import { due, news } from './news.ts';

const ofCard = ({ id }: CardRecord): Place[] => [
  { due: due(9, id), on: 'Info.Box_1.UpgradeBtn', look: { scale: 0.5 } },
  { due: due(10, id), on: 'Info.Box_1.StarBtn' },
  { due: due(11, id), on: 'Info.Box_2.RecruitBtn' },
];

const ofCareer = (career: CareerInfo): Place[] => [
  { due: due(40, career) || due(32, career.id), on: 'Main.Function.StudyBtn' },
  { due: due(41, career), on: 'Main.Function.PlayBtn' },
  { due: due(32, career.id), on: 'Study.Bg.OpenUpgradeBtn' },
  { due: due(31, [career.id]), on: 'Main.Function.FirstBtn' },
];

const ofRecipe = (id: number): Place[] => [
  { due: due(42, id), on: 'Main.Detail.Need.Box_3.ExeBtn', look: { layout: { right: 20, top: 0 } } },
];

function ofEntertainment(id: number): Place[] {
  const building = game.SceneManager.getBuildingInfoById(id);
  return [
    { due: !!building && game.SceneManager.hasEntertainmentReward(building), on: 'Box.Bg_2.RewardPageBtn' },
    { due: game.SceneManager.checkLevelUp(id), on: 'Box.OpenUpgradeBtn' },
  ];
}

/** The places of the dots outside lists. Some depend on what the panel shows, such as a card. */
export const panelPlaces: Partial<Record<PanelKey, (shown: never) => readonly Place[]>> = {
  MainUI: () => [
    { due: news.role(), on: 'LeftUI.RoleBox.Bottom.OpenRoleBtn', look: { layout: { right: 10, top: 10 } } },
  ],
  Role: () => [
    { due: news.looks(), on: 'RoleInfo.DecorationBtn' },
    { due: due(5), on: 'RoleInfo.LevelRewardBtn' },
    { due: due(6), on: 'RoleInfo.OpenUpgradeBtn' },
  ],
  CardInfo: (card?: CardRecord) => (card ? ofCard(card) : []),
  GoodsOrder: () => [{ due: due(16), on: 'Order.Button_DailyReward' }],
  Product: (building?: number) => (building ? [{ due: due(36, building), on: 'Production.OpenUpgradeBtn' }] : []),
  EntertainmentBuilding: (id = 0) => ofEntertainment(id),
  School: ([career, recipe]: readonly [career?: CareerInfo, recipe?: number] = []) => [
    ...(career ? ofCareer(career) : []),
    ...(recipe ? ofRecipe(recipe) : []),
  ],
  Invent: (career: number) => [
    { due: due(31, [career]), on: 'InventInfo.FirstOpen.FirstBtn' },
    { due: due(34, [career]), on: 'InventInfo.Album.AlbumBtn' },
    { due: due(32, career), on: 'InventInfo.Level.UpBtn' },
  ],
};
