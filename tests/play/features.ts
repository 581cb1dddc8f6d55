import { answers } from '../../server/host/answers.ts';
import type { Role } from '../../server/turn/role.ts';
import { isOpen } from '../../server/turn/standing.ts';
import { row, rows } from '../../server/turn/tables.ts';
import type { Answering, Turn } from '../../server/turn/turn.ts';
import type { Requests } from '../../src/net/proto.gen.ts';

/** Something that belongs to the game. */
interface Feature {
  /** The day by which everybody has met it. */
  readonly day: number;
  /** The requests of the feature; all of them have been granted. */
  readonly asks: readonly (keyof Requests)[];
  /** Its row in "FunctionOpen", if it isn't there from the beginning. */
  readonly opens?: number;
}

const features: Readonly<Record<string, Feature>> = {
  building: { day: 1, asks: ['C2S_BuildingConstruction'] },
  upgrades: { day: 2, asks: ['C2S_BuildingUpLevel'] },
  producing: { day: 1, asks: ['C2S_CardStationed', 'C2S_ProductProduction', 'C2S_ProductHarvest'] },
  orders: { day: 1, asks: ['C2S_OrdersReceiveReward'], opens: 13 },
  school: { day: 1, asks: ['C2S_LearnSubAttributes', 'C2S_FinishLearnSubAttributes', 'C2S_UnlockRecipe'] },
  'skill games': { day: 2, asks: ['C2S_MetronomeGame_Start', 'C2S_MetronomeGame_Update'], opens: 54 },
  staff: { day: 5, asks: ['C2S_Recruit_Card', 'C2S_CardUpLevel', 'C2S_CardUpStarLevel'], opens: 1 },
  'sign-in': { day: 2, asks: ['C2S_SignInSeven_Sign'], opens: 49 },
  mail: { day: 2, asks: ['C2S_MailReceiveReward'] },
  chat: { day: 4, asks: ['C2S_Chat'], opens: 7 },
  friends: { day: 4, asks: ['C2S_Friend_Apply', 'C2S_Friend_BatchSendCoin'], opens: 8 },
  ranks: { day: 4, asks: ['C2S_GetRankList'], opens: 9 },
  'daily and weekly tasks': {
    day: 4,
    asks: ['C2S_ReceiveCycleTaskReward', 'C2S_ReceiveCycleTaskActiveReward'],
    opens: 60,
  },
  'the free pack': { day: 4, asks: ['C2S_DirectPurchase_FreeBuy'], opens: 15 },
  'the raffle': { day: 5, asks: ['C2S_LimitLottery_Lottery'], opens: 61 },
  visitors: { day: 5, asks: ['C2S_VisitTask_Finish'] },
  stall: { day: 10, asks: ['C2S_PutGoods', 'C2S_ReceiveSaleReward'] },
  "the builder's yard": { day: 5, asks: ['C2S_ActiveShopBuy'], opens: 3 },
  bounties: { day: 5, asks: ['C2S_BountyTaskStart', 'C2S_BountyTaskReceiveReward'], opens: 53 },
  stories: { day: 10, asks: ['C2S_FinishPlotTask'] },
  land: { day: 10, asks: ['C2S_TerrainUnlock'] },
  ships: { day: 10, asks: ['C2S_Shipment', 'C2S_ShippingReceiveReward'], opens: 2 },
  'the exchange': { day: 20, asks: ['C2S_CommonShopBuy'], opens: 3 },
  'the big draw': { day: 10, asks: ['C2S_ActivityLottery'], opens: 61 },
};

const granted = new Set<string>();

/** Notes from now on what players are granted. */
export function watch(): void {
  granted.clear();
  for (const [name, answer] of Object.entries(answers) as [keyof Requests, (turn: Turn, request: object) => void][])
    Object.assign<Answering, object>(answers, {
      [name]: (turn: Turn, request: object) => {
        answer(turn, request);
        granted.add(name);
      },
    });
}

/** The features that a player should have met by a day, but hasn't. */
export const unmet = (role: Role, today: number): string[] =>
  Object.entries(features).flatMap(([name, { day, asks, opens }]) => {
    const missing = asks.filter((ask) => !granted.has(ask));
    if (day > today || !missing.length) return [];
    return `${name}: ${opens && !isOpen(role, row('FunctionOpen', opens)) ? 'never opened' : `the player never sent ${missing.join(', ')}`}`;
  });

/** All that is open to the player: features, houses and their lines, products, recipes, staff to invite, and chapters. */
export const opened = (role: Role): string[] => [
  ...(['FunctionOpen', 'Building', 'BuildingProduceLine', 'ProductsCostCfg', 'RecipeCfg', 'Card'] as const).flatMap(
    (table) => rows(table).flatMap((row) => (isOpen(role, row) ? `${table} ${row.id}` : [])),
  ),
  ...rows('MainTaskCfg').flatMap(({ id, endPlotId }) =>
    endPlotId && id < role.mainTask.currTaskId ? `chapter ${endPlotId}` : [],
  ),
];
