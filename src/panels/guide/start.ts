import { game, service } from '../../core/game.ts';
import { Guide } from './Guide.ts';
import type { Scenes } from './Scene.ts';
import { school } from './school.ts';
import { town } from './town.ts';
import { building, cardInfo, cardList, gameArrow, goodsOrder, selectGame, stall } from './visits.ts';

const scenes: Scenes = {
  MainUI: town,
  CreateBuilding: building,
  School: school,
  SelectGame: selectGame,
  GameArrow: gameArrow,
  GoodsOrder: goodsOrder,
  Stall: stall,
  CardList: cardList,
  CardInfo: cardInfo,
};

service('Guide', () => new Guide(scenes));

// On a slow connection the main screen may have opened before the guide was loaded.
const front = game.PanelManager.curCtrl;
if (front?.name === 'MainUI') {
  game.RookieManager.onInit(front);
  game.RookieManager.checkMainTaskCard(front);
}
