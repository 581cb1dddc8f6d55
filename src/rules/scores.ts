type Scored = { readonly score: number } | undefined;

/** The kinds of score, as messages number them. */
export const SCORE = { total: 1, staff: 2, crafts: 3, stories: 4, buildings: 5 } as const;

/** What a building is worth at its level; one without levels is worth nothing. */
export const buildingScore = (building: Scored, level: Scored): number =>
  building && level ? building.score + level.score : 0;
