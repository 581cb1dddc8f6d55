import { service } from '../core/game.ts';
import { NumberPool } from '../managers/town/NumberPool.ts';

/** The people who walk through the town. */
export class CharacterManager {
  readonly homeCardPool = new NumberPool();

  /** Sends staff into the town until it is full. */
  addHomeCard(): void {}

  clearAll(): void {}
}

type Own = CharacterManager;
declare module '../managers/town/needs.ts' {
  interface CharacterManager extends Own {}
}
service('CharacterManager', () => new CharacterManager());
