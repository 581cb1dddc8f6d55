/** What a tile of the map is drawn on. */
export const TILE = { width: 120, height: 60 } as const;
