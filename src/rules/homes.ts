/** The one city whose players may also choose their district, by its administrative code. */
export const homeCityCode = '510100';

/** What it costs to move to another city or country, in gems. */
export const movingPrice = 30;
