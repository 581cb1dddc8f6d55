/** Names for the content of the game in tests. */

// Items
export const TIMBER = 101001;
export const STONE = 101002;
export const THREAD = 101004;
export const BRICKS = 101007;
export const BAMBOO = 101008;
export const RICE_BOWL = 102004;
export const PANCAKES = 102007;
export const RICE_BALL = 102009;
export const MOON_CAKES = 102017;
export const SWEET_POTATOES = 102021;
export const TICKET = 105002;
export const SAND = 107001;
export const MEDALS = 107003;
/** The tokens for the lotteries of the festival. */
export const TOKEN = 107004;
export const INVITATIONS = 107005;
export const LANTERN_TOKEN = 107007;
export const SMALL_GIFT = 201001;
export const MARKET_BASKET = 203001;
export const PICNIC_BASKET = 203002;
export const EGGS = 401001;
export const RICE = 401002;
export const CHILLIES = 401007;
export const GREENS = 401011;
export const FISH = 401021;
export const SHRIMP = 401022;

// Buildings
export const THEATRE = 1001;
export const ORDER_BOARD = 1004;
export const KITCHEN = 1008;
export const GARDEN = 1009;
export const SUGAR_BENCH = 1025;
export const SCHOOL = 1031;
export const PAVILION = 1043;
export const STALL = 1048;
export const LAMP = 1049;
export const FLOWERS = 1050;

// Helpers on cards, and one for hire
export const PLUM = 1001;
export const SWALLOW = 1003;
export const CHESTNUT = 1009;
export const COOK_FOR_HIRE = 2002;

// Townspeople
export const MAPLE = 1001;
export const PEPPER = 1002;

// Skills
export const PRESSING = 2;
export const POURING = 3;
export const BOILING = 4;
export const PATTERNS = 5;

// Recipes
export const RABBIT = 110002;
export const CARP = 110005;

// Cities
export const CHENGDU = 510100;
