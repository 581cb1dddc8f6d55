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

/** What the tasks of a day and of a week bring besides: points, which rewards list as currencies. */
export const DAY_POINTS = 116;
export const WEEK_POINTS = 117;
