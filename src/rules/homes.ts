/** Only players of this city may also choose their district. The code is the administrative one. */
export const HOME_CITY = '510100';

/** Gems that it costs to move to another city or country. */
export const MOVING_PRICE = 30;
