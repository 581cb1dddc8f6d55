/** The goals of tasks, as the column `taskType` numbers them. */
export const GOAL = {
  level: 1,
  studies: 2,
  recipes: 3,
  deliveries: 4,
  products: 5,
  cards: 6,
  games: 7,
  spentEnergy: 8,
  earnedCoins: 9,
  bounties: 10,
  voyages: 11,
  plots: 12,
  craftLevel: 13,
  buildingLevel: 15,
  mapEvents: 16,
  sales: 17,
  upgrades: 18,
  works: 19,
  story: 20,
  card: 21,
  cardLevel: 22,
  /** A product of one building. */
  product: 28,
  handOver: 30,
  cardStar: 60,
  lookAtBuilding: 67,
  staffedLines: 71,
  lookAtPrivileges: 73,
} as const;

/** The main task with which every player begins. */
export const FIRST_TASK = 1_000_001;
