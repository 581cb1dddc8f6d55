/** What the link to the server asks of the managers. */
export interface MessageManager {
  /** Hands a message to the managers that keep it. */
  handleServerMessage(id: number, record: object): void;
}

declare module '../core/needs.ts' {
  interface LoginManager {
    /** Leads the player on where the role stands; after a lost connection straight back into the game. */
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
