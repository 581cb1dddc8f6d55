export const TILE = { width: 120, height: 60 } as const;
