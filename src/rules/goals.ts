/** Goals that count what the player does from the start of the task on, as the column `taskType` numbers them. */
export const DEED = {
  studies: 2,
  deliveries: 4,
  products: 5,
  games: 7,
  spentEnergy: 8,
  earnedCoins: 9,
  bounties: 10,
  voyages: 11,
  mapEvents: 16,
  sales: 17,
  upgrades: 18,
  works: 19,
  /** A product of one building. */
  product: 28,
  lookAtBuilding: 67,
  lookAtPrivileges: 73,
} as const;

/** Goals that look at what the player has. */
export const STATE = {
  level: 1,
  recipes: 3,
  cards: 6,
  plots: 12,
  craftLevel: 13,
  buildingLevel: 15,
  story: 20,
  card: 21,
  cardLevel: 22,
  handOver: 30,
  cardStar: 60,
  staffedLines: 71,
} as const;

/** The goals of tasks. */
export const GOAL = { ...DEED, ...STATE } as const;

/** The main task with which every player begins. */
export const FIRST_TASK = 1_000_001;
