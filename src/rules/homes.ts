/** Only players of this city may also choose their district. The code is the administrative one. */
export const homeCityCode = '510100';

/** Gems that it costs to move to another city or country. */
export const movingPrice = 30;
