/** The tasks of the day, those that chance adds to them, and the tasks of the week. */
export enum Kind {
  Day = 1,
  Random = 2,
  Week = 3,
}

export enum State {
  Open = 0,
  Done = 1,
  Taken = 2,
}

/** Daily and weekly tasks also bring points. Rewards list them as currencies. */
export const DAY_POINTS = 116;
export const WEEK_POINTS = 117;
