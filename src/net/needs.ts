/** The operations of managers that the connection calls. */
export interface MessageManager {
  /** Hands a message to the managers that keep it. */
  handleServerMessage(id: number, record: object): void;
}

declare module '../core/needs.ts' {
  interface LoginManager {
    loginCallback(relink?: boolean): void;
    clearData(): void;
    forgetRoles(): void;
  }
  interface RoleManager {
    readonly rookieId: number;
  }
  interface ItemManager {
    /** How much of each thing the player has, as a text to compare. */
    readonly amounts: string;
  }
}

declare module '../core/game.ts' {
  interface Game {
    MessageManager: MessageManager;
  }
}
