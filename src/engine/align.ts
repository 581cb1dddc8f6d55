/** The part of the free room that lies before an aligned thing. */
export const before = { left: 0, top: 0, center: 0.5, middle: 0.5, right: 1, bottom: 1 } as const;
