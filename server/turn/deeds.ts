import type { PrivilegeFunctionInfo } from '../../src/net/proto.gen.ts';
import type { Thing } from '../../src/rules/things.ts';

/**
 * The events of a player that other features can hear, with their values. The feature where one happens calls `did`, as
 * in `did('harvest', product, count, building)`; listeners have an entry in `hears`.
 */
export interface Deeds {
  /** The new role is complete, and the game begins. */
  begin: [];
  /** A local day has begun. Days that the player was away come one by one. */
  newDay: [];
  /** The player comes in or is back, and is about to be told everything. */
  enter: [];
  /** The player is here again after the connection was lost for a moment. */
  back: [];
  /** The player has started the game and is let in. */
  come: [];
  /** The player sends a request, so all earlier messages have arrived. */
  ask: [];
  /** `pay` and `give` report these by themselves. */
  spend: [thing: Thing];
  gain: [thing: Thing];

  /** The player has finished a main task. */
  mainTask: [task: number];
  /** Items with an effect of their own were used. */
  use: [item: number, count: number];
  study: [skill: number];
  /** A skill game was played to its end. */
  play: [skill: number, won: boolean];
  /** An order was delivered. */
  deliver: [order: number];
  /** Finished products were collected: rows of "ProductsCostCfg" and "Building". */
  harvest: [product: number, count: number, building: number];
  /** A building has reached a level. */
  upgrade: [building: number, level: number];
  /** The player had a look at a building that she doesn't own yet. */
  view: [building: number];
  /** The player had a look at the privilege cards while the main task asks for it. */
  viewPrivileges: [];
  /** A ship has set sail. */
  sail: [ship: number];
  bounty: [task: number];
  mapEvent: [event: number];
  /** A townsperson has come to visit: a row of "OrderMainBodyCfg". */
  visitor: [person: number];
  /** A townsperson's visit ended well. */
  visit: [task: number];
  /** Something was bought with money: a row of "RechargeCfg". Its payment has just arrived. */
  buy: [offer: number];
  /** The privileges of the cards have changed; `before` are the last ones. */
  lend: [before: readonly PrivilegeFunctionInfo[]];
  /** The player has reached a stage. */
  stage: [stage: number];
  cardLevel: [card: number, level: number];
  cardStar: [card: number, star: number];
  /** The player is the first one who knows a recipe. */
  firstMaker: [recipe: number];
  /** The town, or one of its values, has reached a level with the player's help. */
  townLevel: [level: number];
  townValue: [value: number, level: number];
  /** A friend was sent a gift. */
  gift: [friend: number];
  /** Something was sold at the stall. */
  sell: [item: number, count: number];
}
