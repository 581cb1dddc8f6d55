/** The town's heat tells how busy its people are: so many values in a day, up to a highest one. */
export const HEAT = { daily: 144, most: 120 } as const;
