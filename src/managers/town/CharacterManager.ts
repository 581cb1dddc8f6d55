import { service } from '../../core/game.ts';

/** The people who walk through the town. */
export class CharacterManager {
  clearAll(): void {}
}

declare module '../../core/game.ts' {
  interface Game {
    CharacterManager: CharacterManager;
  }
}
service('CharacterManager', () => new CharacterManager());
