/** The column `type` of "Building". */
export const PRODUCTION = 1;
export const FUNCTION = 2;
export const ENTERTAINMENT = 3;
export const DECORATION = 4;

/** Houses are those buildings in which players make things or have fun. Only they have levels. */
export const isHouse = (building?: { readonly type: number }): boolean =>
  building?.type === PRODUCTION || building?.type === ENTERTAINMENT;

// Rows of "Building" that have rules of their own.
export const THEATRE = 1001;
export const SECOND_KITCHEN = 1002;
export const WAREHOUSE_BUILDING = 1003;
export const ORDER_BOARD = 1004;
export const DOCK = 1005;
export const SUGAR_STUDIO = 1006;
export const DOUGH_WORKSHOP = 1007;
export const SCHOOL = 1031;
export const STALL = 1048;
