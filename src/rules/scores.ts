type Scored = { readonly score: number } | undefined;

/** The kinds of score, as messages number them. */
export const SCORE = { total: 1, staff: 2, crafts: 3, stories: 4, buildings: 5 } as const;

/** The score of a building at its level; 0 for one without levels. */
export const buildingScore = (building: Scored, level: Scored): number =>
  building && level ? building.score + level.score : 0;
