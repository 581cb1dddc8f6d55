import type { Role } from './role.ts';

export interface Account {
  /** What the player logs in with. */
  readonly name: string;
  readonly id: number;
  /** The player last logged in from the home market's app. */
  readonly isInChina?: boolean;
  readonly lastServer: number;
  /** One for each game server on which the player has begun. */
  readonly roles: readonly Role[];
}
