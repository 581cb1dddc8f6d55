/** Each new name costs one of these cards. */
export const RENAME_CARD = 105001;

/** The most characters of a name. Names in the home market are Chinese, and shorter. */
export const longestName = (isInChina: boolean): number => (isInChina ? 6 : 16);
