/** The size of a tile on the map. */
export const TILE = { width: 120, height: 60 } as const;
