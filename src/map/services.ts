import { type Made, register } from '../core/game.ts';
import { BuildingManager } from './BuildingManager.ts';
import { CharacterManager } from './CharacterManager.ts';

/** The services of this room. Each is made when it is first asked for. */
const services = {
  BuildingManager: () => new BuildingManager(),
  CharacterManager: () => new CharacterManager(),
};
register(services);

type Services = Made<typeof services>;
type Own<K extends keyof Services> = Services[K];

declare module '../core/game.ts' {
  interface Game extends Services {}
}
declare module '../managers/town/needs.ts' {
  interface BuildingManager extends Own<'BuildingManager'> {}
  interface CharacterManager extends Own<'CharacterManager'> {}
}
