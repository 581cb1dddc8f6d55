import { game } from '../../core/game.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { LAG } from '../../core/ServerTimeManager.ts';
import { stage } from '../../engine/index.ts';
import { type Requests, S2CMsgDefine } from '../../net/proto.gen.ts';
import { nextDay } from '../../rules/days.ts';

const TASK = 'New_Day';
const LATER = 'New_Day_Later';

/** Milliseconds after midnight by which the server's day has surely begun. */
const GRACE = 1000;

type Lists = { readonly [K in PanelKey]?: readonly (keyof Requests)[] };

/** The server sends these without a request after a break of the connection, but not at midnight. */
const orders: Lists = { GoodsOrder: ['C2S_GetOrdersList'], ShipOrder: ['C2S_GetShippingOrdersList'] };

/** What the server sends only on request, by the panel that shows it. */
const counts: Lists = {
  HonorRank: ['C2S_GetRankFirstInfo'],
  Friend: ['C2S_Friend_List', 'C2S_Friend_OpenShop'],
};

/**
 * Brings the new day to players who play past midnight, on any panel. They know the day at the time `known`: whoever
 * comes back right after midnight, after a break of the connection, may still have yesterday's counts on the screen.
 */
export function awaitNewDay(begin: () => void, known = game.ServerTimeManager.serverTime - GRACE - LAG): void {
  const midnight = nextDay(known);
  game.TimerManager.removeTask(TASK);
  game.TimerManager.addTimeout(TASK, midnight + GRACE - game.ServerTimeManager.serverTime, () => {
    awaitNewDay(begin, Math.max(midnight, game.ServerTimeManager.serverTime));
    whenAlive(() => {
      // The clock of the device was set on, and midnight is still to come.
      if (game.ServerTimeManager.serverTime < midnight - LAG) return awaitNewDay(begin);
      begin();
      // Players can ask for friendship on any card, so the day's count is always needed.
      game.SenderService.C2S_Friend_List();
      showNewDay();
    });
  });
}

/** Calls back when the counts of the panel in front are here; at once if it shows none. */
export function askForCounts(then: () => void): void {
  if (ask(counts)) game.WebSocketManager.whenAnswered(then);
  else then();
}

/** Returns whether the panel in front has anything to ask for. */
function ask(lists: Lists): boolean {
  const { curCtrl } = game.PanelManager;
  const requests = (curCtrl && lists[curCtrl.name]) ?? [];
  for (const request of requests) game.SenderService[request]();
  return requests.length > 0;
}

/**
 * Players in the middle of something finish it first. What stays open under another panel follows as soon as it is in
 * front again.
 */
function showNewDay(under?: PanelControl): void {
  const { curCtrl } = game.PanelManager;
  game.TimerManager.removeTask(LATER);
  if (game.RookieManager.isRookie() || (under && !under.isOpen)) return;
  const later = (next?: PanelControl) => game.TimerManager.addTimeout(LATER, 1000, showNewDay, next);
  if (curCtrl?.isSteady || (under && under !== curCtrl)) return later(under);
  for (const lists of [orders, counts]) ask(lists);
  game.WebSocketManager.whenAnswered(() => game.PanelManager.curCtrl?.renew());
  if (curCtrl?.parent?.isOpen) later(curCtrl.parent);
}

/**
 * Calls back when the server has answered a heartbeat, on this connection or on the next one. A connection that died in
 * the night would lose all requests.
 */
function whenAlive(goOn: () => void): void {
  const { LoginManager, TimerManager, WebSocketManager } = game;
  const entered = String(S2CMsgDefine.S2C_EnterGameResponse);
  const ask = () => WebSocketManager.whenAnswered(() => {});
  const answered = () => {
    stage.off(entered, ask, LoginManager);
    if (TimerManager.hasTask(TASK)) goOn();
  };
  stage.once(String(S2CMsgDefine.S2C_HeartbeatResponse), answered, LoginManager);
  // This connection may close before the answer comes.
  stage.on(entered, ask, LoginManager);
  if (WebSocketManager.isConnected) ask();
}
