/** Friends, and players whose letters are not wanted. */
export const MOST_FRIENDS = 50;
export const MOST_BLOCKED = 50;

/** How many players one can ask for their friendship in a day. */
export const APPLICATIONS = 10;

/** How many gifts a player can send friends in a day, and take from them. Privileges add to both. */
export const sendsADay = (privilege: number): number => 12 + privilege;
export const takesADay = (privilege: number): number => 10 + privilege;

/** The currency of the friends' shop, in "ShopCfg". */
export const HEARTS = 105;
export const FRIENDS_SHOP = 104;

/** What a gift brings: hearts to who sends it, energy to who takes it. */
export const HEARTS_A_GIFT = 2;
export const ENERGY_A_GIFT = 2;

/** A gift that waits, and one that was taken. */
export enum GiftState {
  Waiting = 0,
  Taken = 1,
}

/** What a player says to somebody who asks for friendship. */
export enum Reply {
  Yes = 1,
  No = 2,
}

/** What somebody on a card is to the player. */
export enum Relation {
  Stranger = 0,
  Friend = 1,
  /** A card that only informs. */
  Other = 2,
}
