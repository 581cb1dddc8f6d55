// Sounds that several screens share, rows of "ResourceMusic".

export const ACTIVATION = 10034;
export const REFUSAL = 10011;
/** The focus moves. */
export const STEP_LEFT = 10005;
export const STEP_RIGHT = 10009;
export const STEP_BACK = 10030;
export const TAB_TURNS = 10100;

export const REWARD_COMES = 10064;
/** A building, a product or a study is finished. */
export const WORK_DONE = 10171;
export const SPED_UP = 10053;
export const ITEM_SOLD = 10089;
