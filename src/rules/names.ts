/** The card that a new name costs. */
export const RENAME_CARD = 105001;

/** How many characters a name may have. The home market's names are Chinese, and shorter. */
export const longestName = (isInChina = false): number => (isInChina ? 6 : 16);
