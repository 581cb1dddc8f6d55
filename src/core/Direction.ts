/** The way a finger swept. */
export enum Direction {
  Up = 0,
  Down = 1,
  Left = 2,
  Right = 3,
}

export const isSideways = (direction: Direction): boolean =>
  direction === Direction.Left || direction === Direction.Right;
