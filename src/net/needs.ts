/** The operations of managers that the connection calls. */
export interface MessageManager {
  /** Hands a message to the managers that keep it. */
  handleServerMessage(id: number, record: object): void;
}

declare module '../core/needs.ts' {
  interface LoginManager {
    /** Continues with the player's role; after a lost connection, directly in the game. */
    loginCallback(relink?: boolean): void;
    /** Forgets the player: the connection has ended for good. */
    clearData(): void;
  }
  interface RoleManager {
    /** The step of the new-player guide; above 0 while it runs. */
    readonly rookieId: number;
  }
}

declare module '../core/game.ts' {
  interface Game {
    MessageManager: MessageManager;
  }
}
