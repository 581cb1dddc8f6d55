export interface Account {
  /** The name with which the player logs in. */
  readonly name: string;
  readonly id: number;
  /** The player last logged in from the home market's app. */
  readonly isInChina?: boolean;
  readonly lastServer: number;
  /** The numbers of the player's roles, one for each game server on which they have begun. */
  readonly roles: readonly number[];
}
