import type { Named } from '../../core/named.gen.ts';

/** The steps that the town takes. The guide knows others too, by their numbers: they run once they have a row. */
export const STEP = {
  mainTask: 10001,
  toSchool: 10063,
  buildings: 20001,
  allBuildings: 10065,
  school: 10064,
  craft: 10067,
  lessons: 10069,
  study: 10070,
  studied: 10090,

  orderBoard: 10021,
  firstOrder: 10024,

  build: 10100,
  chooseKitchen: 10101,
  buildKitchen: 10102,
  kitchen: 10103,

  kitchenCooks: 10091,
  ordersPay: 10092,
  noHurry: 10093,

  staff: 10038,
  staffList: 10039,
  chestnut: 10040,
  aboutChestnut: 10041,
  invite: 10042,
  joined: 10043,
} as const satisfies Readonly<Record<string, keyof Named['Rookie']>>;

/** Between its parts the guide waits for a main task. */
export const WAITS = { forOrders: -6, forKitchen: -4, forTrade: -8, forStaff: -7 } as const;

export const OVER = -3;
