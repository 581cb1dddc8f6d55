import type { PrivilegeFunctionInfo } from '../src/net/proto.gen.ts';
import type { Thing } from '../src/rules/things.ts';

/**
 * What happens to a player that other features listen to, and what they are told of it. The feature where it happens
 * calls `did`, as in `did('harvest', product, count, building)`; who listens has an entry in `hears`.
 */
export interface Deeds {
  /** The new role is complete, and the game begins. */
  begin: [];
  /** A local day has begun. Days that the player was away come one by one. */
  newDay: [];
  /** The player is here again after the connection was lost for a moment. */
  back: [];
  /** The player has started the game and is let in. */
  come: [];
  /** The player asks for something, so what was told until now has arrived. */
  ask: [];
  /** `pay` and `give` tell these by themselves. */
  spend: [thing: Thing];
  gain: [thing: Thing];

  /** A main task was handed in. */
  mainTask: [task: number];
  /** Items were used that do something of their own, besides what comes out of them. */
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
  /** What privilege cards lend has changed; this is what it was. */
  lend: [before: readonly PrivilegeFunctionInfo[]];
  /** The player has reached a stage. */
  stage: [stage: number];
  cardLevel: [card: number, level: number];
  cardStar: [card: number, star: number];
  /** Nobody has known the recipe before. */
  firstMaker: [recipe: number];
  /** With the player's help all have brought the town, or one of its values, to a level. */
  townLevel: [level: number];
  townValue: [value: number, level: number];
  /** A friend was sent a gift. */
  gift: [friend: number];
  /** Something was sold at the stall. */
  sell: [item: number, count: number];
}
