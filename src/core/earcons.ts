/** Sounds that all screens share, rows of "ResourceMusic": something was refused, or the player goes a step back. */
export const REFUSAL = 10011;
export const STEP_BACK = 10030;
