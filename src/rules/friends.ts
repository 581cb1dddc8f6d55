/** The most friends that a player can have, and the most blocked players. */
export const MOST_FRIENDS = 50;
export const MOST_BLOCKED = 50;

/** Requests for friendship that a player can send in a day. */
export const APPLICATIONS = 10;

/** Gifts that a player can send to friends in a day, and take from them. Privileges add to both. */
export const sendsADay = (privilege: number): number => 12 + privilege;
export const takesADay = (privilege: number): number => 10 + privilege;

/** The currency of the friends' shop, in "ShopCfg". */
export const HEARTS = 105;
export const FRIENDS_SHOP = 104;

/** A gift brings hearts to the sender, and energy for a skill game to the friend who takes it. */
export const HEARTS_A_GIFT = 2;
export const ENERGY_A_GIFT = 5;

export enum GiftState {
  Waiting = 0,
  Taken = 1,
}

/** Answers to a request for friendship. */
export enum Reply {
  Yes = 1,
  No = 2,
}

/** The relation between the player and the person on a card. */
export enum Relation {
  Stranger = 0,
  Friend = 1,
  /** The card only informs. */
  Other = 2,
}
