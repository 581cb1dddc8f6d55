import { game } from '../../core/game.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import { stage } from '../../engine/index.ts';
import { type Requests, S2CMsgDefine } from '../../net/proto.gen.ts';
import { nextDay } from '../../rules/days.ts';

const TASK = 'New_Day';
const LATER = 'New_Day_Later';

/** The server's day has begun for certain by then, in milliseconds after midnight. */
const GRACE = 1000;

/** Counts of the day that the server tells only on request, by the panel that shows them. */
const counts: { readonly [K in PanelKey]?: readonly (keyof Requests)[] } = {
  GoodsOrder: ['C2S_GetOrdersList'],
  ShipOrder: ['C2S_GetShippingOrdersList'],
  HonorRank: ['C2S_GetRankFirstInfo'],
  Friend: ['C2S_Friend_OpenShop'],
};

/** Players who play past midnight find the new day wherever they are. */
export function awaitNewDay(begin: () => void): void {
  const now = game.ServerTimeManager.serverTime;
  game.TimerManager.removeTask(TASK);
  game.TimerManager.addTimeout(TASK, nextDay(now) - now + GRACE, () => {
    awaitNewDay(begin);
    // A line that died in the night would lose what it is asked. The next one answers in its place.
    whenAnswered(() => {
      begin();
      // From every card players ask for friendship, so many a day.
      game.SenderService.C2S_Friend_List();
      showNewDay();
    });
  });
}

/** A player who is in the middle of something finishes it first. */
function showNewDay(): void {
  if (game.RookieManager.isRookie()) return;
  const { curCtrl } = game.PanelManager;
  game.TimerManager.removeTask(LATER);
  if (curCtrl?.isSteady) return game.TimerManager.addTimeout(LATER, 1000, showNewDay);
  for (const request of (curCtrl && counts[curCtrl.name]) ?? []) game.SenderService[request]();
  whenAnswered(() => game.PanelManager.curCtrl?.renew());
}

/** The server answers in turn, so after a heartbeat all that was asked before is known. */
function whenAnswered(goOn: () => void): void {
  // After leaving the game there is no new day to wait for.
  const answered = () => game.TimerManager.hasTask(TASK) && goOn();
  stage.once(String(S2CMsgDefine.S2C_HeartbeatResponse), answered, game.LoginManager);
  game.SenderService.C2S_HeartbeatRequest({ ctime: Math.floor(game.ServerTimeManager.serverTime / 1000) });
}
