/** The share of the free space that lies before an aligned node. */
export const before = { left: 0, top: 0, center: 0.5, middle: 0.5, right: 1, bottom: 1 } as const;
