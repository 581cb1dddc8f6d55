/** The town's heat shows how busy its people are: this many values a day, and none above the highest. */
export const HEAT = { daily: 144, most: 120 } as const;
